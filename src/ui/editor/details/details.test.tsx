// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { startTestTab } from '@tests/support/tab';
import { flushSync } from 'react-dom';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';
import { afterEach, expect, test, vi } from 'vitest';
import type { Task } from '@/core/documents';
import { closeAllPopups } from '@/core/popups/operations';
import { addDependentTask } from '@/operations/dependencies';
import { addTasks, getQuickAddTaskParent, markComplete, updateTaskWithSubTree } from '@/operations/tasks';
import type { Platform } from '@/platform/types';
import { find } from '@/queries/tasks';
import { openDetailsSheet } from '@/ui/editor/quickAdd/operations';
import { DialogHost } from '@/ui/kit/dialogs';
import { PlatformProvider } from '@/ui/kit/platform';
import { AddEditTaskDetailsPopUp } from './AddEditTaskDetailsPopUp';

// Unmounts the tree after each test, so that the next one does not find a former sheet through the
// shared screen queries.
afterEach(cleanup);

/** The sheet, closed, and what makes a task to open it on. */
async function renderSheet() {
  const { store } = await startTestTab();
  // jsdom measures no layout, and the provider holds its children back until it knows the insets.
  // Fixed metrics let the sheet render at once.
  const metrics = {
    frame: { x: 0, y: 0, width: 390, height: 844 },
    insets: { top: 0, right: 0, bottom: 0, left: 0 },
  };
  // The dialog host is needed for the action sheet that the removal test clicks in.
  render(
    <Provider store={store}>
      <PlatformProvider platform={{} as Platform}>
        <SafeAreaProvider initialMetrics={metrics}>
          <AddEditTaskDetailsPopUp />
          <DialogHost />
        </SafeAreaProvider>
      </PlatformProvider>
    </Provider>,
  );
  const addTask = async (task: Partial<Task>) => {
    // The parent is worked out by its own dispatch first. Adding hands back a list of ids, of
    // which the single task's is taken.
    const [id = ''] = store.dispatch(addTasks([task], store.dispatch(getQuickAddTaskParent(true))));
    // The id is there before the task can be relied on in the state, so callers get it once the
    // task can be found.
    await vi.waitFor(() => expect(find(id, store.getState())).toBeDefined());
    return id;
  };
  return { store, addTask };
}

test('a draft whose sheet closes before its name field is drawn is added all the same', async () => {
  const { store, addTask } = await renderSheet();
  const id = await addTask({ name: 'Paint', inTrash: true });

  // Inside act React would hold the renders back until the end, and opening and closing would
  // cancel out. Each flushSync forces one render, and the empty text between them proves that the
  // sheet was mounted without its field.
  act(() => {
    flushSync(() => store.dispatch(openDetailsSheet(id, false)));
    expect(screen.getByLabelText('Task details').textContent).toBe('');
    flushSync(() => store.dispatch(closeAllPopups()));
  });
  // No text was ever handed over by the field, so the name comes from the fallback to the stored
  // one when the sheet unmounts.
  await vi.waitFor(() => expect(find(id, store.getState())).toMatchObject({ name: 'Paint', inTrash: false }));
});

test('an open sheet tells what has become of the task that its own one waits for', async () => {
  const { store, addTask } = await renderSheet();
  const id = await addTask({ name: 'Paint' });
  const otherId = await addTask({ name: 'Buy paint' });
  store.dispatch(addDependentTask(id, otherId, null));
  act(() => store.dispatch(openDetailsSheet(id, true)));
  await screen.findByRole('link', { name: 'Buy paint' });

  // The sheet stays open from here on, so both new texts must reach it through the store. The void
  // keeps act from being handed the result of the dispatch, which it would await if it were a
  // promise.
  act(() => void store.dispatch(updateTaskWithSubTree(otherId, {}, { name: 'Buy red paint' })));
  await screen.findByRole('link', { name: 'Buy red paint' });
  act(() => void store.dispatch(markComplete([otherId], true)));
  // The matcher trims, so the space after the bracket in the row does not matter.
  await screen.findByText('[completed]');
});

// Both cases point to an id that no task or event has, which makes the row show its notice instead
// of a link.
test.each([
  { what: 'a task that is gone', other: { entityType: 'TASK', entityId: 'gone' } },
  { what: 'an event', other: { entityType: 'EVENT', entityId: 'gone' } },
] as const)('holding a dependency on $what offers to remove it', async ({ other }) => {
  const { store, addTask } = await renderSheet();
  const id = await addTask({ name: 'Paint', dependencies: [{ type: 'AFTER', ...other }] });
  act(() => store.dispatch(openDetailsSheet(id, true)));
  const row = await screen.findByText(/This dependency is either completed/);
  // Faked after the row is found, because the find queries poll with timers. Holding for 600 ms is
  // enough to count as a long press, and real timers must be back before the next query waits.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  fireEvent.mouseDown(row, { buttons: 1 });
  act(() => void vi.advanceTimersByTime(600));
  fireEvent.mouseUp(row);
  vi.useRealTimers();
  fireEvent.click(await screen.findByText('Remove Dependency'));
  await vi.waitFor(() => expect(find(id, store.getState())?.dependencies).toEqual([]));
});
