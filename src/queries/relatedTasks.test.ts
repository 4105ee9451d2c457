/*
 * Checks which tasks are found or counted for a plan, a budget zone or a time map, over one small
 * set of tasks. The second test turns to the defaults, for which withLimit copies the loaded state
 * and gives the user a daily limit.
 */
import { stateWith } from '@tests/support/state';
import { expect, test } from 'vitest';
import type { InheritedConfigs, Task, ZentConfig } from '@/core/documents';
import {
  countOfRelatedTasksForBudget,
  countOfRelatedTasksForTimeMap,
  getRelatedTaskForBudget,
  getTasksWithSpecialPlan,
} from './relatedTasks';

const task = (id: string, zentConfig: ZentConfig, inheritedConfigs: InheritedConfigs = {}): Task => ({
  id,
  zentConfig,
  inheritedConfigs,
});
const loaded = stateWith({
  tasks: [
    task('own', { plans: ['p'], budgetZoneId: 'home', timeMapIds: ['evening'] }),
    task('inherited', { timeMapIds: [] }, { plans: ['p'], budgetZoneId: 'home', timeMapIds: ['evening'] }),
    task('planned', { plans: ['q'] }),
    task('free', {}),
  ],
});
const withLimit = (maxDaily: number | null) => ({
  ...loaded,
  authReducer: {
    ...loaded.authReducer,
    user: { id: 'ann', schedulingPrefs: { defaultBudget: { maxDaily } } },
  },
});

test('tasks are found and counted by what they have or take over', () => {
  expect(getTasksWithSpecialPlan('p', loaded).map(({ id }) => id)).toEqual(['own', 'inherited']);
  // This search reads only the task's own zone, whereas the count below takes in the inherited one
  // too.
  expect(getRelatedTaskForBudget('home', loaded).map(({ id }) => id)).toEqual(['own']);
  expect(countOfRelatedTasksForBudget('home', loaded)).toBe(2);
  expect(countOfRelatedTasksForTimeMap({ id: 'evening' }, loaded)).toBe(2);
});

test('the defaults count for planned tasks without a choice', () => {
  // Only 'planned' counts: 'own' and 'inherited' have a time map, and 'free' has no plan.
  expect(countOfRelatedTasksForTimeMap({ id: 'day', defaultTimeMap: true }, loaded)).toBe(1);
  expect(countOfRelatedTasksForBudget(null, withLimit(60), true)).toBe(1);
  // With no limit set the result is undefined, not 0.
  expect(countOfRelatedTasksForBudget(null, withLimit(null), true)).toBeUndefined();
});
