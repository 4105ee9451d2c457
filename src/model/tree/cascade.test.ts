/*
 * Feeds single changes into the cascade and compares the updates that come back, for the task
 * itself and for what lies below it. The table shows how far a change travels and where it stops.
 * The later tests cover refusals, outdated copies on subtasks, the warning, and changes built on
 * one another. Throughout, own marks what a task has set itself and taken what it holds from
 * above.
 */
import { type OwnFields, stateOf, treeOf } from '@tests/support/tree';
import { expect, test } from 'vitest';
import type { Task } from '@/core/documents';
import type { RootState } from '@/core/store/state';
import { addChanges } from '@/model/changes/changes';
import { ServiceMessages } from '@/model/changes/messages';
import { withChanges } from '@/queries/index/workingState';
import { find } from '@/queries/tasks';
import { manageItemAndInheritedPropsForSubTreeChanges } from './cascade';

type Chain = Partial<Record<'top' | 'a' | 'b' | 'c', OwnFields>>;

/** Changes task "a" of the chain top > a > b > c. */
function change(chain: Chain, changes: Partial<Task>, warnsOfDependents?: boolean) {
  // The fields of a case are spread last, so they override the default parent and order.
  const state = stateOf(
    treeOf({
      top: { order: 1, ...chain.top },
      a: { parent: 'top', order: 2, ...chain.a },
      b: { parent: 'a', order: 3, ...chain.b },
      c: { parent: 'b', order: 4, ...chain.c },
    }),
  );
  // The chain contains a, so the fallback is there only for the type that find returns.
  const task = find('a', state) ?? { id: 'a' };
  const result = manageItemAndInheritedPropsForSubTreeChanges(state, task, changes, { warnsOfDependents });
  const updates = Object.entries(result.changes).map(([id, update]) => [id, update.changes]);
  return { ...result, changes: Object.fromEntries(updates) };
}

const own = (zentConfig: Task['zentConfig']) => ({ zentConfig });
const taken = (inheritedConfigs: Task['inheritedConfigs']) => ({ inheritedConfigs });

/**
 * A subtask left out of below must get no update at all, and a field left out of its entry must
 * not appear in the update.
 */
type Case = [
  name: string,
  chain: Chain,
  changes: Partial<Task>,
  below: Partial<Record<'b' | 'c', Partial<Task>>>,
];

// In the order case each place is padded to seven digits and appended to the one above: top 1 and
// a 5 give b 00000010000005, and b's own 3 then completes the value of c. Where b has its own due
// date, b still records the new inherited one, but passes on 2026-06-01 as before, so the cascade
// ends there and c is absent.
test.each<Case>([
  ['a name', {}, { name: 'New' }, { b: { parentName: 'New' } }],
  ['a duration', {}, { duration: { remainingTime: 30 } }, {}],
  ['a setting that stays the same', { a: own({ mbl: 30 }) }, own({ mbl: 30 }), {}],
  [
    'an order',
    {},
    { order: 5 },
    { b: { parentTreeOrder: '00000010000005' }, c: { parentTreeOrder: '000000100000050000003' } },
  ],
  [
    'a due date',
    {},
    own({ dueDate: '2026-06-30' }),
    { b: taken({ dueDate: '2026-06-30' }), c: taken({ dueDate: '2026-06-30' }) },
  ],
  [
    'a due date above one that a subtask has itself',
    { b: own({ dueDate: '2026-06-01' }) },
    own({ dueDate: '2026-06-30' }),
    { b: taken({ dueDate: '2026-06-30' }) },
  ],
  [
    'a due date that uncovers an inherited one',
    { top: own({ dueDate: '2026-07-31' }), a: own({ dueDate: '2026-06-30' }) },
    own({ dueDate: null }),
    { b: taken({ dueDate: '2026-07-31' }), c: taken({ dueDate: '2026-07-31' }) },
  ],
  [
    'the trash, also below a task that keeps its settings',
    { b: own({ noInheritance: true }) },
    { inTrash: true },
    { b: taken({ inTrash: true }), c: taken({ inTrash: true }) },
  ],
  [
    'the way out of the trash',
    { a: { inTrash: true } },
    { inTrash: false },
    { b: taken({ inTrash: false }), c: taken({ inTrash: false }) },
  ],
  [
    'the way out of the trash below a trashed parent',
    { top: { inTrash: true }, a: { inTrash: true } },
    { inTrash: false },
    {},
  ],
  [
    'a completion',
    {},
    own({ completed: true, completedAt: 5 }),
    { b: taken({ completed: true, completedAt: 5 }), c: taken({ completed: true, completedAt: 5 }) },
  ],
  [
    'a completion taken back',
    { a: own({ completed: true, completedAt: 5 }) },
    own({ completed: false, completedAt: null }),
    { b: taken({ completed: false, completedAt: null }), c: taken({ completed: false, completedAt: null }) },
  ],
  [
    'its inheritance switched off',
    {
      a: own({ dueDate: '2026-06-30', plans: ['plan'], budgetZoneId: 'zone' }),
      b: own({ dueDate: '2026-06-01' }),
    },
    own({ noInheritance: true }),
    { b: taken({ dueDate: null, plans: [] }), c: taken({ plans: [] }) },
  ],
  [
    'its inheritance switched on',
    { top: own({ mbl: 30 }), a: own({ noInheritance: true, plans: ['plan'] }) },
    own({ noInheritance: false }),
    { b: taken({ plans: ['plan'], mbl: 30 }), c: taken({ plans: ['plan'], mbl: 30 }) },
  ],
  [
    'a second plan',
    { a: own({ plans: ['plan'], mbl: 30 }) },
    own({ plans: ['plan', 'other'] }),
    { b: taken({ plans: [], mbl: null }), c: taken({ plans: [], mbl: null }) },
  ],
])('%s', (_name, chain, changes, below) => {
  // Exact equality also proves what stays. With inheritance switched off, b loses the due date and
  // the plans, while c loses only the plans, because its due date comes from b. The zone is in
  // neither update, since it is passed on even then.
  expect(change(chain, changes).changes).toEqual({ a: changes, ...below });
});

// Both rows have a fixed plan, so the first one also shows that the number of plans is checked
// before it.
test.each([
  ['two plans', { plans: ['plan', 'other'], hasFixedPlan: true }, ServiceMessages.errorCascadeForMultiPlans],
  ['a fixed plan', { plans: ['plan'], hasFixedPlan: true }, ServiceMessages.errorCascadeForFixedPlan],
])('a task with %s cannot be made to pass its settings', (_name, settings, error) => {
  const chain = { a: own({ ...settings, noInheritance: true }) };
  // The refusal comes before any update is made, so not even the task's own change is returned.
  expect(change(chain, own({ noInheritance: false }))).toEqual({ changes: {}, error });
});

test('a task that loses its last plan is no longer told to be scheduled', () => {
  const chain = { a: own({ plans: ['plan'], dontSchedule: false }) };
  // The change names only plans. The false in dontSchedule belonged to them, so it is set to null
  // on the task, and the null then travels down like any other setting.
  expect(change(chain, own({ plans: [] })).changes).toEqual({
    a: own({ plans: [], dontSchedule: null }),
    b: taken({ plans: [], dontSchedule: null }),
    c: taken({ plans: [], dontSchedule: null }),
  });
});

test('a subtask that holds an outdated setting follows the next change', () => {
  const tasks = treeOf({ a: own({ plans: ['fixed'], hasFixedPlan: true }), b: { parent: 'a' } });
  // The old plan is put on b after treeOf has built the tree, so that b disagrees with its parent.
  const state = stateOf(
    tasks.map((task) => (task.id === 'b' ? { ...task, ...taken({ plans: ['old'] }) } : task)),
  );
  const task = find('a', state) ?? { id: 'a' };
  const { changes } = manageItemAndInheritedPropsForSubTreeChanges(state, task, own({ plans: ['new'] }));
  // A fixed plan isn't passed on, so a passes no plan before or after the change. b is still
  // cleared, because the passed settings are compared with what b holds and not only with what a
  // passed before.
  expect(changes.b?.changes).toEqual(taken({ plans: [] }));
});

test('the warning of dependents looks at every task that changes', () => {
  const chain = { c: { dependents: ['other'] } };
  const warning = ServiceMessages.warningDependentSideEffect;
  expect(change(chain, { inTrash: true }, true)).toMatchObject({ warning });
  // A new name reaches b as parentName and ends there. c, which has the dependents, gets no
  // update, so there is nothing to warn of.
  expect(change(chain, { name: 'New' }, true)).not.toHaveProperty('warning');
  expect(change(chain, { inTrash: true })).not.toHaveProperty('warning');
});

test('a change sees the ones before it, and is laid over them', () => {
  const state = stateOf(
    treeOf({ a: {}, b: { parent: 'a', ...own({ dueDate: '2026-06-01', mbl: 15 }) }, c: { parent: 'b' } }),
  );
  // Looks the task up in the state it is given, so a later change starts from the fields the
  // earlier one left.
  const changeIn = (current: RootState, id: string, changes: Partial<Task>) =>
    manageItemAndInheritedPropsForSubTreeChanges(current, find(id, current) ?? { id }, changes).changes;
  const first = changeIn(state, 'a', own({ dueDate: '2026-06-30' }));
  // The first change left 2026-06-30 on b, hidden by b's own date. Clearing that date uncovers it
  // for c. On the plain state b would hold no inherited date, and c would get null instead.
  const second = changeIn(withChanges(state, { tasks: first }), 'b', own({ dueDate: null }));
  // b is in both sets: its inherited date comes from the first and its cleared own date from the
  // second, and the sum must keep both.
  expect(addChanges(first, second)).toMatchObject({
    a: { changes: own({ dueDate: '2026-06-30' }) },
    b: { changes: { ...own({ dueDate: null }), ...taken({ dueDate: '2026-06-30' }) } },
    c: { changes: taken({ dueDate: '2026-06-30' }) },
  });
});

test('switching inheritance off also clears what the task no longer passes', () => {
  const [root, a, b] = treeOf({ a: own({ budgetZoneId: 'z' }), b: { parent: 'a' } });
  // Narrows the types, so that b can be spread below.
  if (!root || !a || !b) throw new Error('The tree is incomplete.');
  const outdated = { plans: ['p'], timeMapIds: ['m'], dueDate: '2025-03-10', mbl: 30, noBuffer: false };
  // b claims settings that a never had, so comparing a before and after the change would not find
  // them.
  const state = stateOf([root, a, { ...b, ...taken({ ...outdated, budgetZoneId: 'z' }) }]);
  const { changes } = manageItemAndInheritedPropsForSubTreeChanges(state, a, own({ noInheritance: true }));
  // Lists are cleared to an empty list and other settings to null, and a false is cleared as well.
  // The zone z is left out because a still passes it and b already holds it.
  expect(changes.b?.changes).toEqual(
    taken({ plans: [], timeMapIds: [], dueDate: null, mbl: null, noBuffer: null }),
  );
});
