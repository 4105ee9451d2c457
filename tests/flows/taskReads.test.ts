import { startTestTab } from '@tests/support/tab';
import { expect, test } from 'vitest';
import { getFilteredTasks } from '@/core/selectors';
import { ActionType } from '@/core/store/actionTypes';
import { loadMoreCompletedTasksAndUpdateFilteredTasks } from '@/data/moreCompletedTasks';
import { loadPlansOfCompletion } from '@/queries/planHistory';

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
  const removedIds = ['p', 'q'];
  const ofCompletion = { ...history, taskId: 'walls', completedAt: 7, removedIds };
  batch.set('tasks/walls/planHistory/q', { ...ofCompletion, planId: 'q', updatedAt: 2 });
  batch.set('tasks/walls/planHistory/p', { ...ofCompletion, planId: 'p', updatedAt: 1 });
  // Written by a device whose clock is ahead.
  batch.set('tasks/walls/planHistory/o', { ...ofCompletion, planId: 'o', completedAt: 5, updatedAt: 9 });
  await batch.commit();

  const load = async (id: string, completedAt: number) =>
    (await loadPlansOfCompletion({ id, zentConfig: { completedAt } }, uid, documents))?.map(
      (entry) => entry.id,
    );
  expect([await load('roof', 5), await load('walls', 7), await load('walls', 8)]).toEqual([
    ['last'],
    ['p', 'q'],
    [],
  ]);

  const shown = { id: 'roof', name: 'as shown' };
  store.dispatch({ type: ActionType.SET_FILTER, payload: { filteredTasks: [shown] } });
  await store.dispatch(loadMoreCompletedTasksAndUpdateFilteredTasks(2000, 'house'));
  expect(getFilteredTasks(store.getState())).toEqual([shown, { id: 'walls', ...completed }]);
});
