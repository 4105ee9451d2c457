/*
 * Builds a state around one task, "a", runs a plan change on it and reduces the outcome to plain
 * objects that a test can compare. The function set does this in one call: stateOf makes the
 * state, setPlan works out the changes and describeResult flattens them. The sample plans share
 * the id "p", so a state can hold one of them at a time unless a test changes the id.
 */
import type { CalendarEvent, Plan, Task, User } from '@/core/documents';
import type { RootState } from '@/core/store/state';
import type { ChangeSet, Changes, ServiceTexts } from '@/model/changes/changes';
import { setPlan } from '@/model/plans/setPlan';
import type { PlanRequest } from '@/model/plans/typedSettings';
import type { RecurringComponentData } from '@/model/recurrence/wizardData';
import { createTestDocuments } from './documents';
import { stateWith } from './state';

export const user: User = {
  id: 'ada',
  schedulingPrefs: { defaultTaskDuration: 60 },
  calendarSettings: { startDayOfWeek: 'MON', timezone: 'Europe/Berlin' },
};

export interface Stored {
  /** Task "a" has the plans that name it, in this order. */
  readonly task?: Omit<Task, 'id'>;
  readonly others?: readonly Task[];
  readonly plans?: readonly Plan[];
  readonly events?: readonly CalendarEvent[];
}

export function stateOf({ task, others = [], plans = [], events = [] }: Stored): RootState {
  // With plan p of "a" and plan q of "b", this is ['p']. A plan list in the given zentConfig takes
  // its place.
  const own = plans.flatMap(({ id, taskId }) => (taskId === 'a' ? [id] : []));
  const a: Task = { id: 'a', name: 'Paint', ...task, zentConfig: { plans: own, ...task?.zentConfig } };
  const state = stateWith({ tasks: [a, ...others], plans, events });
  return { ...state, authReducer: { ...state.authReducer, user } };
}

/** The texts with the changes of each document. Null stands for a deletion. */
export function describeResult({ tasks = {}, plans = {}, events = {}, ...texts }: ChangeSet & ServiceTexts) {
  const changesOf = <Document extends { readonly id: string }>(updates: Changes<Document>) =>
    Object.fromEntries(
      Object.entries(updates).map(([id, { method, changes }]) => [id, method === 'DELETE' ? null : changes]),
    );
  // The method is dropped, so an added document and an updated one look alike here: both show
  // their changes.
  return { tasks: changesOf(tasks), plans: changesOf(plans), events: changesOf(events), ...texts };
}

/** Sets a plan of task "a". New documents are "new1" and so on. */
export const set = (stored: Stored, request: PlanRequest) =>
  describeResult(setPlan(stateOf(stored), createTestDocuments(), 'a', request));

export const daily: RecurringComponentData = {
  start: '2026-06-20',
  endType: 'NO_END',
  optionType: 'DAILY',
  interval: 1,
};

export const dated: Plan = { id: 'p', taskId: 'a', type: 'DYNAMIC', start: '2026-06-16', end: '2026-06-18' };
export const fixed: Plan = {
  id: 'p',
  taskId: 'a',
  type: 'FIXED',
  start: '2026-06-16T09:00:00',
  end: '2026-06-16T10:00:00',
  duration: { remainingTime: 60 },
};
/**
 * The start is itself a Monday, so it fits the rule, and the null end leaves the series open.
 */
export const recurring: Plan = {
  id: 'p',
  taskId: 'a',
  type: 'DYNAMIC',
  start: '2026-06-01',
  end: null,
  recurrencePattern: { rule: 'FREQ=WEEKLY;INTERVAL=1;BYDAY=MO', ruleText: 'Every week on Monday' },
};
