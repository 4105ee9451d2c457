// @vitest-environment jsdom
import { act, renderHook, waitFor } from '@testing-library/react';
import { startTestTab } from '@tests/support/tab';
import { Provider } from 'react-redux';
import { expect, test } from 'vitest';
import { clearListenerFromRedux } from '@/data/listeners/registry';
import { loadTaskDetails } from '@/data/listeners/taskDetails';
import { addOrUpdateTaskDetail } from '@/operations/tasks';
import { useTaskNote } from './useTaskNote';

async function openNote(getTaskId: (uid: string) => string) {
  const { store, uid } = await startTestTab();
  await store.dispatch(addOrUpdateTaskDetail(null, { note: 'stored' }, `${uid}Inbox`, 'stored'));
  const editableNotes = new Set<string>();
  const { result } = renderHook(
    () => {
      const state = useTaskNote(getTaskId(uid));
      if (!state.isLoading) editableNotes.add(state.note);
      return state;
    },
    { wrapper: ({ children }) => <Provider store={store}>{children}</Provider> },
  );
  return { store, result, editableNotes };
}

test('a note is loading until its own listener has answered, whoever ends or takes that', async () => {
  const { store, result, editableNotes } = await openNote((uid) => `${uid}Inbox`);
  const waitForNote = () => waitFor(() => expect(result.current.isLoading).toBe(false));
  await waitForNote();
  for (const disturb of [clearListenerFromRedux('taskDetails'), loadTaskDetails('other', 'taskDetails')]) {
    act(() => store.dispatch(disturb));
    await waitForNote();
  }
  expect([...editableNotes]).toEqual(['stored']);
});

test('what a refused save did not store is back in the editor', async () => {
  const { result } = await openNote(() => 'gone');
  await act(() => result.current.save('<p>typed</p>'));
  expect(result.current.draft).toEqual({ html: '<p>typed</p>', isUnsaved: true });
});
