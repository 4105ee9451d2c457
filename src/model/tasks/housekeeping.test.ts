import { timestampOf } from '@tests/support/documents';
import { stateWith } from '@tests/support/state';
import { expect, test } from 'vitest';
import type { Plan, Task } from '@/core/documents';
import { getOldTrashedTasks, repairPlansOfTask } from './housekeeping';

test('what is old or empty leaves the trash, except for the task that is open', () => {
  const now = Date.parse('2025-04-05T12:00:00Z');
  // Across the change of the clocks, a day is still 24 hours here.
  const border = now - 14 * 86_400_000;
  const trashed = (id: string, fields: Partial<Task>): Task => ({ id, name: id, inTrash: true, ...fields });
  const state = stateWith({
    tasks: [
      trashed('old', { trashedAt: border - 1 }),
      trashed('at the border', { trashedAt: border }),
      trashed('undated', {}),
      trashed('void', { name: '', createdAt: timestampOf(now - 86_400_001) }),
      trashed('draft', { name: '', createdAt: timestampOf(now - 86_400_000) }),
      trashed('planned', { name: '', zentConfig: { plans: ['p'] } }),
      trashed('open', { trashedAt: 1 }),
      { id: 'not trashed itself', inheritedConfigs: { inTrash: true }, trashedAt: 1 },
    ],
  });
  const taskReducer = { ...state.taskReducer, taskPropsForDetailSnippet: { id: 'open' } };
  expect(getOldTrashedTasks({ ...state, taskReducer }, now).map(({ id }) => id)).toEqual(['old', 'void']);
});

const plan = (id: string, remainingTime?: number, fields?: Partial<Plan>): Plan => ({
  id,
  taskId: 'task',
  duration: { remainingTime },
  ...fields,
});

test.each<{
  readonly name: string;
  readonly task: Partial<Task>;
  readonly plans: readonly Plan[];
  readonly subtask?: Partial<Task>;
  readonly changes?: Partial<Task>;
}>([
  {
    name: 'all agrees, in another order',
    task: { zentConfig: { plans: ['b', 'a'] }, duration: { remainingTime: 90 } },
    plans: [plan('a', 30), plan('b')],
  },
  {
    name: 'a recurring plan is missing from the list',
    task: { zentConfig: { noInheritance: true } },
    plans: [plan('a', 30, { recurrencePattern: { rule: 'FREQ=DAILY' } })],
    changes: { zentConfig: { plans: ['a'], recurringTask: true } },
  },
  {
    name: 'a listed plan is gone, and a fixed one is there',
    task: { zentConfig: { plans: ['gone'] } },
    plans: [plan('a', 30, { type: 'FIXED' })],
    changes: { zentConfig: { plans: ['a'], noInheritance: true, hasFixedPlan: true } },
  },
  {
    name: 'the plans take longer',
    task: { zentConfig: { plans: ['a', 'b'] }, duration: { remainingTime: 45, completedTime: 5 } },
    plans: [plan('a', 30), plan('b')],
    changes: {
      zentConfig: { plans: ['a', 'b'], noInheritance: true },
      duration: { remainingTime: 90, completedTime: 5 },
    },
  },
  {
    name: 'the time of a parent is not that of its plans',
    task: { zentConfig: { plans: ['a'] }, duration: { remainingTime: 45 } },
    plans: [plan('a', 30)],
    subtask: {},
  },
  { name: 'a completed task', task: { zentConfig: { plans: ['gone'], completed: true } }, plans: [] },
])('$name', ({ task, plans, subtask, changes }) => {
  const below: Task[] = subtask ? [{ id: 'sub', parent: 'task', ancestors: ['task'], ...subtask }] : [];
  const state = stateWith({ tasks: [{ id: 'task', ...task }, ...below], plans });
  const user = { id: 'user', schedulingPrefs: { defaultTaskDuration: 60 } };
  const repair = repairPlansOfTask({ ...state, authReducer: { ...state.authReducer, user } }, 'task');
  expect(repair?.tasks.task?.changes).toEqual(changes);
});
