// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { createTestStorages } from '@tests/support/service';
import { startTestTab, type TestTab } from '@tests/support/tab';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';
import { afterEach, expect, test, vi } from 'vitest';
import { closePopUp, openPopUp } from '@/core/popups/operations';
import { getPopUpArgs } from '@/core/selectors';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import { updateSelectedData } from '@/core/uiState/actions';
import { updateDuration } from '@/operations/plans';
import { addTasks, getQuickAddTaskParent, updateTaskWithSubTree } from '@/operations/tasks';
import type { Platform } from '@/platform/types';
import { find, getTaskList } from '@/queries/tasks';
import { PlatformProvider } from '@/ui/kit/platform';
import { AddEditTaskDetailsPopUp } from './details/AddEditTaskDetailsPopUp';
import { AddEditTaskPopUp } from './quickAdd/AddEditTaskPopUp';
import { openDetailsSheet } from './quickAdd/operations';
import { EditDetailsPopUp } from './selection/EditDetailsPopUp';

// Takes the popups of one case down before the next case renders its own.
afterEach(cleanup);

/**
 * No task id is passed in. The id of the draft is read from the popup's arguments in the store
 * once act has settled, and is empty if there is none.
 */
const openQuickAdd = ({ store }: TestTab) => {
  act(() => store.dispatch(openPopUp('QUICK_ADD_TASK', {})));
  return getPopUpArgs(store.getState()).QUICK_ADD_TASK?.taskId ?? '';
};

/** Each opens one of the popups that write to a task in the trash, and hands back the id of that. */
const openings: Readonly<Record<string, (tab: TestTab) => string>> = {
  'quick add': openQuickAdd,
  'the details of a new task': (tab) => {
    const id = openQuickAdd(tab);
    // The details open before quick add closes, so at no moment is the draft without a popup that
    // shows it.
    act(() => {
      tab.store.dispatch(openDetailsSheet(id, false));
      tab.store.dispatch(closePopUp('QUICK_ADD_TASK'));
    });
    return id;
  },
  'the details of several tasks': ({ store }) => {
    // Picks the task stored at the start of the test. The selection is set before the popup opens
    // on the same ids.
    const tasks = getTaskList(store.getState()).filter(({ name }) => name === 'Paint');
    act(() => {
      store.dispatch(updateSelectedData(tasks));
      store.dispatch(openPopUp('EDIT_DETAILS', { taskIds: tasks.map(({ id }) => id) }));
    });
    return ShareCodeValues.taskIdOfFakeTaskInMultiSelect ?? '';
  },
};

test.each(Object.entries(openings))('"Update Schedule" in another client spares %s', async (_name, open) => {
  // Both clients are started on the same storages, which is how the second comes to see what the
  // first one writes.
  const storages = createTestStorages();
  const tab = await startTestTab(storages);
  const { store } = tab;
  store.dispatch(addTasks([{ name: 'Paint' }], store.dispatch(getQuickAddTaskParent(true))));
  // Modules keep state of their own, so the second client needs fresh copies. Whatever it runs,
  // the reschedule operation included, is imported after the reset, while the imports at the top
  // stay with the first client.
  vi.resetModules();
  const { startTestTab: startSecond } = await import('@tests/support/tab');
  const { reschedule } = await import('@/operations/schedule');
  const second = await startSecond(storages);
  const metrics = {
    frame: { x: 0, y: 0, width: 390, height: 844 },
    insets: { top: 0, right: 0, bottom: 0, left: 0 },
  };
  // All three popups are mounted but closed, so one tree serves every case. It has to stand before
  // the opening function runs.
  render(
    <Provider store={store}>
      <PlatformProvider platform={{} as Platform}>
        <SafeAreaProvider initialMetrics={metrics}>
          <AddEditTaskPopUp />
          <AddEditTaskDetailsPopUp />
          <EditDetailsPopUp />
        </SafeAreaProvider>
      </PlatformProvider>
    </Provider>,
  );

  const id = open(tab);
  await vi.waitFor(() => expect(find(id, store.getState())).toBeDefined());
  // Gives the task in the trash settings that can be recognised later, through the same operations
  // for all cases.
  act(() => {
    store.dispatch(updateTaskWithSubTree(id, { tagIds: ['errand'] }));
    store.dispatch(updateDuration(id, null, 45));
  });
  const settings = { tagIds: ['errand'], duration: { remainingTime: 45 } };
  // The second client must know the task and its settings before it reschedules. Otherwise its run
  // could not touch them, and the test would pass without proving anything.
  await vi.waitFor(() => expect(find(id, second.store.getState())).toMatchObject(settings));
  await act(() => second.store.dispatch(reschedule()));

  // The query gives null where a popup has no text field, and then the name is left as it is.
  // Otherwise "Paint" is typed, as a new draft has no name yet.
  const field = screen.queryByRole('textbox');
  if (field) fireEvent.change(field, { target: { value: 'Paint' } });
  fireEvent.click(screen.getByRole('button', { name: /^Save/ }));
  // Some task outside the trash must carry the name together with both settings. The task added at
  // the start has the name alone, so it cannot satisfy this unless the settings were saved to it.
  await vi.waitFor(() =>
    expect(getTaskList(store.getState()).filter(({ inTrash }) => !inTrash)).toContainEqual(
      expect.objectContaining({ name: 'Paint', ...settings }),
    ),
  );
});
