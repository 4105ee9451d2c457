import { stateWith } from '@tests/support/state';
import { expect, test } from 'vitest';
import type { Plan, PriorityLevel, SchedulingPrefs, Task } from '@/core/documents';
import type { RootState } from '@/core/store/state';
import {
  getDetailSnippetDataInMultiSelect,
  getPlanInMultiSelect,
  getValueOfAutoDeferInMultiSelect,
} from './multiSelect';
import { getTaskColorBgBasedOnBudget, getTaskColorBgFromPriority, getTaskProps } from './rowProps';

const withPreferences = (state: RootState, schedulingPrefs: SchedulingPrefs): RootState => ({
  ...state,
  authReducer: { ...state.authReducer, user: { id: 'user', schedulingPrefs } },
});

test('a row shows the first plan of each kind', () => {
  const plan = (id: string, type: Plan['type'], start: string, status?: string): Plan => ({
    id,
    taskId: 'task',
    type,
    start,
    end: `end of ${id}`,
    status,
  });
  const task: Task = {
    id: 'task',
    name: 'Pay',
    order: 12,
    parentTreeOrder: '0000003',
    zentConfig: { completedAt: 5 },
    inheritedConfigs: { budgetZoneId: 'work' },
  };
  const plans = [
    plan('late', 'DYNAMIC', '2025-03-06', 'LATE'),
    plan('early', 'DYNAMIC', '2025-03-05', 'EARLY'),
    plan('due', 'DUE_DATE', '2025-03-07'),
  ];
  expect(getTaskProps(task, stateWith({ plans }))).toEqual({
    id: 'task',
    name: 'Pay',
    createdAt: undefined,
    treeOrder: '00000030000012',
    zone: null,
    completedAt: 5,
    duedate: 'end of due',
    firstDirectPlanEndDate: 'end of early',
    status: 'EARLY',
  });
});

test("a row takes its zone's or its level's colour", () => {
  const color = { bg: 'red', sb: '', fg: '' };
  const state = stateWith({ budgets: [{ id: 'work', color }] });
  const colorOf = (budgetZoneId?: string) =>
    getTaskColorBgBasedOnBudget({ id: 'a', inheritedConfigs: { budgetZoneId } }, state);
  expect([colorOf('work'), colorOf('gone'), colorOf()]).toEqual(['red', undefined, null]);

  const priorityMasterList: PriorityLevel[] = [
    { name: 'H', priorityLevel: 1, color },
    { name: 'L', priorityLevel: 3 },
  ];
  const levels = { ...state, applicationReducer: { ...state.applicationReducer, priorityMasterList } };
  expect(getTaskColorBgFromPriority(1e13 + 5, levels)).toBe('red');
  expect(getTaskColorBgFromPriority(3e13 + 5, levels)).toBe('var(--primaryShade5-main)');
  expect(getTaskColorBgFromPriority(3e13 + 5, levels, false)).toBeNull();
  expect(getTaskColorBgFromPriority(null, levels)).toBeNull();
});

const both = (a: Partial<Task>, b: Partial<Task>, preferences: SchedulingPrefs = {}) => {
  const tasks = [
    { id: 'a', ...a },
    { id: 'b', ...b },
  ];
  // A row of a list names its task.
  const rows = tasks.map((task, place) => (place ? { id: 'row', task } : task));
  return { rows, state: withPreferences(stateWith({ tasks }), preferences) };
};

test('one selected task keeps its detail', () => {
  const task = { id: 'a', duration: { remainingTime: 45 }, tagIds: ['x'], zentConfig: { completed: true } };
  const detail = getDetailSnippetDataInMultiSelect([task], stateWith({ tasks: [task] }));
  expect(detail).toMatchObject({
    tagIds: ['x'],
    duration: { a: { remainingTime: 45, inherited: false } },
    multiSelectDuration: { remainingTime: 45, inherited: false },
  });
  for (const field of ['id', 'autoDeferData', 'completed']) expect(detail).not.toHaveProperty(field);
  expect(getDetailSnippetDataInMultiSelect([], stateWith({}))).toBeUndefined();
});

test('several selected tasks show what they have in common', () => {
  const { rows, state } = both(
    {
      tagIds: ['x', 'y'],
      duration: { remainingTime: 45 },
      zentConfig: { budgetZoneId: 'work', timeMapIds: ['m'], dontSchedule: true },
    },
    {
      tagIds: ['y', 'x'],
      duration: { remainingTime: 45 },
      zentConfig: { timeMapIds: ['m'] },
      inheritedConfigs: { budgetZoneId: 'work' },
    },
  );
  expect(getDetailSnippetDataInMultiSelect(rows, state)).toMatchObject({
    tagIds: null,
    budgetZoneId: null,
    timeMapIds: { value: ['m'], inherited: false },
    duration: null,
    multiSelectDuration: { remainingTime: 45, inherited: false },
    dontSchedule: { value: true, inherited: false },
  });
});

test('the common plan stands first in equal lists', () => {
  const planOf = (a: string[], b: string[]) =>
    getPlanInMultiSelect(both({ zentConfig: { plans: a } }, { zentConfig: { plans: b } }).rows);
  expect([planOf(['p', 'q'], ['p', 'q']), planOf(['p', 'q'], ['q', 'p']), planOf([], [])]).toEqual([
    'p',
    undefined,
    undefined,
  ]);
});

test('tasks that are put off in different ways show the preference', () => {
  const flags = { autoPostponeMissed: true, autoPostponeUnscheduled: true };
  const postPoneOf = (...[a, b]: Parameters<typeof both>) => {
    const { rows, state } = both(a, b, { autoPostponeMissed: false, autoPostponeUnscheduled: true });
    return getValueOfAutoDeferInMultiSelect(rows, state)?.postPone;
  };
  const own = { zentConfig: flags };
  expect(postPoneOf(own, own)).toMatchObject({ value: 'ENABLE', inherited: false });
  expect(postPoneOf(own, { inheritedConfigs: flags })).toMatchObject({
    value: 'ENABLE_UNSCHEDULE_BAND_WIDTH',
    inherited: true,
  });
});
