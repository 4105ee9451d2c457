// @vitest-environment jsdom
import { act, cleanup, render, screen } from '@testing-library/react';
import { startTestTab } from '@tests/support/tab';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';
import { afterEach, expect, test, vi } from 'vitest';
import { openPopUp } from '@/core/popups/operations';
import { getPopUpIsOpen } from '@/core/selectors';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import { ServiceMessages } from '@/model/changes/messages';
import { deleteTasks } from '@/operations/tasks';
import { find } from '@/queries/tasks';
import { EditDetailsPopUp } from './EditDetailsPopUp';

afterEach(cleanup);

test('the sheet can always be left, and closes with a word once another client has deleted its task', async () => {
  const { store, reports } = await startTestTab();
  render(
    <Provider store={store}>
      <SafeAreaProvider>
        <EditDetailsPopUp />
      </SafeAreaProvider>
    </Provider>,
  );
  act(() => store.dispatch(openPopUp('EDIT_DETAILS', { taskIds: ['a', 'b'] })));
  await screen.findByRole('button', { name: 'Back' });
  const id = ShareCodeValues.taskIdOfFakeTaskInMultiSelect ?? '';
  await screen.findByText('2 tasks selected');
  expect(find(id, store.getState())).toBeDefined();

  store.dispatch(deleteTasks([id]));
  await vi.waitFor(() => expect(getPopUpIsOpen(store.getState(), 'EDIT_DETAILS')).toBe(false));
  expect(reports.map(({ error }) => error?.message)).toEqual([ServiceMessages.errorItemIsGone]);
});
