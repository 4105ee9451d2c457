import { startTestTab } from '@tests/support/tab';
import { expect, test } from 'vitest';
import { getFilteredTasks } from '@/core/selectors';
import { ActionType } from '@/core/store/actionTypes';
import { loadMoreCompletedTasksAndUpdateFilteredTasks } from '@/data/moreCompletedTasks';
import { loadLastPlanHistoryRelatedToTask } from '@/queries/planHistory';

test('what no listener holds is read from the database when it is asked for', async () => {
  const { store, service, uid } = await startTestTab();
  const { documents } = service;
  const completed = { userId: uid, completed: true, completedAt: 1000, parent: 'house' };
  const history = { userId: uid, taskId: 'roof' };
  const batch = documents.batch();
  batch.set('tasks/roof', completed);
  batch.set('tasks/walls', completed);
  batch.set('tasks/late', { ...completed, completedAt: 3000 });
  batch.set('tasks/other', { ...completed, parent: 'garden' });
  batch.set('tasks/roof/planHistory/first', { ...history, updatedAt: 1 });
  batch.set('tasks/roof/planHistory/last', { ...history, updatedAt: 3 });
  batch.set('tasks/roof/planHistory/second', { ...history, updatedAt: 2 });
  await batch.commit();

  const entries = await loadLastPlanHistoryRelatedToTask('roof', uid, documents);
  expect(entries).toEqual([{ id: 'last', ...history, updatedAt: 3 }]);
  expect(await loadLastPlanHistoryRelatedToTask('walls', uid, documents)).toEqual([]);

  const shown = { id: 'roof', name: 'as shown' };
  store.dispatch({ type: ActionType.SET_FILTER, payload: { filteredTasks: [shown] } });
  await store.dispatch(loadMoreCompletedTasksAndUpdateFilteredTasks(2000, 'house'));
  expect(getFilteredTasks(store.getState())).toEqual([shown, { id: 'walls', ...completed }]);
});
