import { stateWith } from '@tests/support/state';
import { expect, test } from 'vitest';
import type { Plan, Task, TimeMap, User } from '@/core/documents';
import type { DetailSnippetProps } from '@/core/store/viewModels';
import { getRecurringPlan } from '@/queries/planReadings';
import { prepareOnBoardingDetailOfTask } from './onBoardingDetail';
import { getTaskPropsForDetailSnippet } from './taskDetail';

const schedulingPrefs = { slotLength: 15, defaultMbl: 30, defaultTaskDuration: 60 };

interface Case extends Omit<Task, 'id'> {
  readonly preferences?: User['schedulingPrefs'];
  readonly timemaps?: readonly TimeMap[];
  readonly plans?: readonly Plan[];
  readonly isMultiSelect?: boolean;
}

function stateOf({ preferences, timemaps = [], plans = [] }: Case, tasks: readonly Task[]) {
  const state = stateWith({ tasks, timemaps, plans });
  const user = { id: 'user', schedulingPrefs: { ...schedulingPrefs, ...preferences } };
  return { ...state, authReducer: { ...state.authReducer, user } };
}

function describeTask({ isMultiSelect, ...given }: Case): DetailSnippetProps {
  const { preferences, timemaps, plans, ...fields } = given;
  const task = { id: 'task', ...fields };
  return getTaskPropsForDetailSnippet('task', stateOf(given, [task]), null, null, isMultiSelect);
}

const defaultMap = [{ id: 'other' }, { id: 'map', defaultTimeMap: true }];

test.each<{ readonly name: string; readonly task: Case; readonly shown: DetailSnippetProps }>([
  {
    name: 'nothing set',
    task: { timemaps: defaultMap },
    shown: {
      budgetZoneId: undefined,
      dontSchedule: undefined,
      completed: undefined,
      dueDate: undefined,
      plans: [],
      inheritance: { value: 'PARALLEL', inherited: false },
      timeMapIds: { value: ['map'], inherited: true },
      timeMapOperation: null,
      mbl: { value: 30, inherited: true, isDefault: true, defaultValue: 30 },
      duration: { task: { remainingTime: 60, inherited: true } },
      timeBlocked: null,
      noBuffer: { value: true, inherited: true, isDefault: true, defaultValue: true },
      postPone: { value: 'DISABLE', inherited: false, isDefault: false, defaultValue: false },
    },
  },
  {
    name: 'nothing set, for a multi-selection',
    task: { timemaps: defaultMap, isMultiSelect: true, preferences: { timeBlocked: true } },
    shown: { timeMapIds: null, mbl: undefined, timeBlocked: null },
  },
  {
    name: 'own settings before inherited ones',
    task: {
      zentConfig: {
        mbl: 50,
        dontSchedule: false,
        timeBlocked: false,
        timeMapIds: ['a', 'b'],
        completed: false,
      },
      inheritedConfigs: {
        mbl: 20,
        dontSchedule: true,
        budgetZoneId: 'zone',
        dueDate: '2025-03-05',
        completed: true,
      },
    },
    shown: {
      mbl: { value: 45, inherited: false, isDefault: false, defaultValue: 20 },
      dontSchedule: undefined,
      timeBlocked: { value: false, inherited: false, isDefault: false, defaultValue: undefined },
      timeMapIds: { value: ['a', 'b'], inherited: false },
      timeMapOperation: { value: 'OR', inherited: true },
      budgetZoneId: { value: 'zone', inherited: true },
      dueDate: { value: '2025-03-05', inherited: true },
      completed: { value: true, inherited: true, isDefault: true, defaultValue: true },
    },
  },
  {
    name: 'a block is at least one slot long',
    task: { inheritedConfigs: { mbl: 10 } },
    shown: { mbl: { value: 15, inherited: true, isDefault: true, defaultValue: 10 } },
  },
  {
    name: 'missed plans put off by the task, the others by nobody',
    task: {
      zentConfig: { autoPostponeMissed: true },
      preferences: {
        autoPostponeMissed: false,
        autoPostponeUnscheduled: false,
        bufferOptions: { type: 'FIXED' },
      },
    },
    shown: {
      postPone: { value: 'ENABLE_MISSED_PLAN', inherited: false, isDefault: false, defaultValue: false },
      noBuffer: { value: false, inherited: true, isDefault: true, defaultValue: false },
    },
  },
  {
    name: 'everything put off by the preferences',
    task: { preferences: { autoPostponeMissed: true, autoPostponeUnscheduled: true } },
    shown: { postPone: { value: 'ENABLE', inherited: true, isDefault: true, defaultValue: true } },
  },
])('$name', ({ task, shown }) => {
  expect(describeTask(task)).toMatchObject(shown);
});

test.each<
  Pick<Task, 'zentConfig' | 'inheritedConfigs'> & { readonly mode: string; readonly inherited?: boolean }
>([
  { zentConfig: { noInheritance: true, sequential: true }, mode: 'OFF' },
  { zentConfig: { sequential: true }, mode: 'SEQUENTIAL' },
  {
    zentConfig: { sequential: true },
    inheritedConfigs: { sequential: true, sequentialOAAT: true },
    mode: 'OAAT',
  },
  {
    zentConfig: { sequential: true, sequentialOAAT: false },
    inheritedConfigs: { sequential: true, sequentialOAAT: true },
    mode: 'SEQUENTIAL',
  },
  { zentConfig: { sequential: false }, inheritedConfigs: { sequential: true }, mode: 'PARALLEL' },
  { inheritedConfigs: { sequential: true }, mode: 'SEQUENTIAL', inherited: true },
  { inheritedConfigs: { sequential: true, sequentialOAAT: true }, mode: 'OAAT', inherited: true },
])('$zentConfig under $inheritedConfigs: $mode', ({ mode, inherited = false, ...task }) => {
  expect(describeTask(task).inheritance).toMatchObject({ value: mode, inherited });
});

test('plans: own ones with those that just arrived, else the inherited ones', () => {
  const planChange = { auto: true, from: '2025-03-01' };
  const stored: Plan = { id: 'a', taskId: 'task', duration: { remainingTime: 0 }, budgets: [{ zone: 'x' }] };
  const arrived: Plan = { id: 'b', taskId: 'task', duration: { remainingTime: 20 }, planChange };
  const task: Task = { id: 'task', zentConfig: { plans: ['a'] }, duration: { remainingTime: 45 } };
  const child: Task = {
    id: 'child',
    parent: 'task',
    ancestors: ['task'],
    inheritedConfigs: { plans: ['a'] },
  };
  const state = stateOf({ plans: [stored] }, [
    { ...task, zentConfig: { noInheritance: true, plans: ['a'] } },
    child,
  ]);
  expect(getTaskPropsForDetailSnippet('task', state, null, [arrived])).toMatchObject({
    plans: { value: ['a', 'b'], inherited: false },
    planBudgets: [{ zone: 'x', inherited: false, planId: 'a' }],
    autoDeferData: { b: planChange },
    duration: {
      a: { remainingTime: 0, inherited: false },
      b: { remainingTime: 20, inherited: false },
      task: { remainingTime: 45, inherited: false },
    },
  });
  expect(getTaskPropsForDetailSnippet('child', state)).toMatchObject({
    plans: { value: ['a'], inherited: true },
    planBudgets: [{ zone: 'x', inherited: true }],
    autoDeferData: {},
    duration: { a: { remainingTime: 60, inherited: true } },
  });
  expect(getTaskPropsForDetailSnippet('gone', state)).toEqual({ id: 'gone' });
});

test("a parent's plan takes as long as the open subtasks that follow it", () => {
  const follow = (id: string, fields?: Partial<Task>): Task => ({
    id,
    ancestors: ['task'],
    inheritedConfigs: { plans: ['plan'] },
    ...fields,
  });
  const plans = [{ id: 'plan', taskId: 'task' }];
  const parent = {
    id: 'task',
    ancestors: [],
    zentConfig: { plans: ['plan'] },
    duration: { remainingTime: 10 },
  };
  const timeOf = (...subtasks: readonly Task[]) =>
    getTaskPropsForDetailSnippet('task', stateOf({ plans }, [parent, ...subtasks])).duration?.plan;
  expect(
    timeOf(
      follow('a', { duration: { remainingTime: 30 } }),
      follow('b'),
      follow('c', { duration: { remainingTime: 45 } }),
      follow('done', { zentConfig: { completed: true } }),
      follow('own plan', { zentConfig: { plans: ['other'] } }),
    ),
  ).toEqual({ remainingTime: 135, inherited: true });
  expect(timeOf(follow('own plan', { zentConfig: { plans: ['other'] } }))).toEqual({
    remainingTime: 60,
    inherited: false,
  });
});

test('dependencies come with what they name, and say what is gone or done', () => {
  const dependOn = (entityId: string, entityType: 'TASK' | 'EVENT' = 'TASK') => ({
    entityId,
    entityType,
    gap: 5,
  });
  const state = stateWith({
    tasks: [
      {
        id: 'task',
        dependencies: [
          dependOn('open'),
          dependOn('deleted'),
          dependOn('gone'),
          dependOn('held', 'EVENT'),
          dependOn('skipped', 'EVENT'),
        ],
      },
      { id: 'open' },
      { id: 'deleted', inTrash: true },
    ],
    events: [
      { id: 'held', completed: true },
      { id: 'skipped', name: 'Skipped', temp: true },
    ],
  });
  expect(getTaskPropsForDetailSnippet('task', state).dependencies).toEqual([
    { gap: 5, task: { id: 'open' } },
    { gap: 5, task: { id: 'deleted', inTrash: true }, dependencyStatus: 'NOT_FOUND' },
    { gap: 5, task: { id: 'gone' }, dependencyStatus: 'NOT_FOUND' },
    { gap: 5, event: { id: 'held', completed: true }, dependencyStatus: 'COMPLETED' },
    { gap: 5, event: { id: 'skipped' }, dependencyStatus: 'NOT_FOUND' },
  ]);
});

test('the recurring plan is an own one, or without own plans an inherited one', () => {
  const recurrencePattern = { rule: 'FREQ=DAILY' };
  const plans = [
    { id: 'once', recurrencePattern: {} },
    { id: 'daily', recurrencePattern },
  ];
  const state = stateWith({ plans });
  const inheritedConfigs = { plans: ['once', 'daily'] };
  expect(getRecurringPlan({ id: 'a', zentConfig: { plans: ['once', 'daily'] } }, state)?.id).toBe('daily');
  expect(getRecurringPlan({ id: 'b', zentConfig: { plans: ['once'] }, inheritedConfigs }, state)).toBe(
    undefined,
  );
  expect(getRecurringPlan({ id: 'c', inheritedConfigs }, state)?.id).toBe('daily');
  expect(getRecurringPlan({ id: 'c', inheritedConfigs }, state, true)).toBe(undefined);
});

test('the tour shows what the user chose, else what is stored', () => {
  const plans = [
    { id: 'a', start: '2025-03-01', end: '2025-03-02' },
    { id: 'b', start: '2025-03-03' },
  ];
  const state = stateOf({ plans }, []);
  const task: Task = { id: 'task', name: 'Task', zentConfig: { plans: ['b', 'gone', 'a'] } };
  expect(prepareOnBoardingDetailOfTask(state, task)).toMatchObject({
    name: 'Task',
    plans: [
      { start: '2025-03-03', inherited: false },
      { start: '2025-03-01', end: '2025-03-02', inherited: false },
    ],
    duration: { remainingTime: 60, inherited: false },
  });
  expect(
    prepareOnBoardingDetailOfTask(state, task, { name: 'Chosen', start: null, remainingTime: 15 }),
  ).toMatchObject({
    name: 'Chosen',
    plans: [{ start: null, inherited: false }],
    duration: { remainingTime: 15, inherited: false },
  });
});
