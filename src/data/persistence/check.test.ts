/*
 * Checks findFault with a table of change sets, each held against the same fixed state. A row
 * without a third entry expects no fault; the others give the message that must come back. The
 * rows cover how plans and the tasks that name them must agree, and which values a single plan or
 * task may hold.
 */
import { stateWith } from '@tests/support/state';
import { expect, test } from 'vitest';
import type { Plan, Task } from '@/core/documents';
import { type ChangeSet, createUpdateObject, type FirestoreOperation } from '@/model/changes/changes';
import { ServiceMessages } from '@/model/changes/messages';
import { findFault, integrityError } from './check';

/**
 * That the task "done" is completed can be known only from here, since the changes below carry
 * just its id as the original.
 */
const state = stateWith({
  tasks: [
    { id: 'open', zentConfig: { plans: ['p'] } },
    { id: 'done', zentConfig: { completed: true } },
  ],
  plans: [{ id: 'p', taskId: 'open' }],
});

const task = (id: string, changes: Partial<Task>) => ({
  tasks: { [id]: createUpdateObject<Task>({ id }, changes, 'UPDATE') },
});
const plan = (method: FirestoreOperation, changes: Partial<Plan> = {}) => ({
  plans: { p: createUpdateObject<Plan>({ id: 'p', taskId: 'open' }, changes, method) },
});
/**
 * Gives the task "open" a whole new list: named() leaves it without plans, as the deletion of p
 * requires.
 */
const named = (...plans: string[]) => task('open', { zentConfig: { plans } });

// Deleting p passes only together with a change that gives "open" a list without p. Changing just
// its name is not enough, as the stored list still has p.
test.each<[name: string, changes: ChangeSet, fault?: string]>([
  ['a new plan that its task names', { ...plan('ADD'), ...named('p') }],
  ['a new plan that its task does not name', { ...plan('ADD'), ...named('q') }, integrityError],
  ['a deleted plan that its task no longer names', { ...plan('DELETE'), ...named() }],
  ['a deleted plan that its task still names', { ...plan('DELETE'), ...named('p') }, integrityError],
  [
    'a deleted plan whose task keeps its list',
    { ...plan('DELETE'), ...task('open', { name: 'A' }) },
    integrityError,
  ],
  ['a deleted plan without its task', plan('DELETE'), integrityError],
  ['a plan that ends as it starts', plan('UPDATE', { start: '2026-03-10', end: '2026-03-10T00:00:00' })],
  [
    'a plan that ends before its start',
    plan('UPDATE', { start: '2026-03-10', end: '2026-03-09' }),
    integrityError,
  ],
  ['a recurrence without a rule', plan('UPDATE', { recurrencePattern: { xTimes: 2 } }), integrityError],
  ['no recurrence', plan('UPDATE', { recurrencePattern: {} })],
  ['two inherited plans', task('open', { inheritedConfigs: { plans: ['p', 'q'] } }), integrityError],
  [
    'an inherited completion without its time',
    task('open', { inheritedConfigs: { completed: true } }),
    integrityError,
  ],
  [
    'a plan for a completed task',
    task('done', { zentConfig: { plans: ['p'] } }),
    ServiceMessages.errorSetPlanForCompletedTask,
  ],
  ['a plan for a task that is reopened', task('done', { zentConfig: { plans: ['p'], completed: false } })],
])('%s', (_name, changes, fault) => {
  expect(findFault(changes, state)).toBe(fault);
});
