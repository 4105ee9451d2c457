/*
 * Checks how a number is written to a task and to sessions of a recurring one. The first test
 * covers rounding, the plan that an unplanned task gets and the flag for dependent tasks. The
 * second applies two writes in a row and merges them.
 */
import { createTestDocuments } from '@tests/support/documents';
import { stateOf, treeOf } from '@tests/support/tree';
import { expect, test } from 'vitest';
import { withChanges } from '@/queries/index/workingState';
import { find } from '@/queries/tasks';
import { handleChanges, updatePriorityForItem } from './writes';

const level = 3e13;
/**
 * The status is there to show that a new number keeps the other fields of an exception.
 */
const first = { sessionId: { start: '2026-03-10' }, priority: level + 1, status: 'SKIPPED' } as const;
const second = { sessionId: { start: '2026-03-11' }, priority: level + 2 };
const state = stateOf(
  treeOf({
    parent: {},
    leaf: { parent: 'parent', dependents: ['other'] },
    daily: { recurrenceInfo: { exceptions: [first, second] } },
  }),
);
const taskOf = (id: string, from = state) => find(id, from) ?? { id };

// The half is rounded up to `level + 1`. `leaf` has no plan, so a number brings one, while null
// brings none and needs no server call despite the dependents. `parent` has an active subtask and
// therefore gets no plan.
test.each([
  { id: 'leaf', priority: level + 0.5, own: level + 1, plans: 1, needToCallServer: true },
  { id: 'leaf', priority: null, own: null, plans: 0, needToCallServer: false },
  { id: 'parent', priority: level + 3, own: level + 3, plans: 0, needToCallServer: false },
])('$id with the number $priority gets $plans plans', ({ id, priority, own, plans, needToCallServer }) => {
  const documents = createTestDocuments();
  // The working state holds the number 5 while the task handed over below does not: the update
  // looks the task up by its id.
  const task = { ...taskOf(id), zentConfig: { priority: 5 } };
  const known = withChanges(state, { tasks: { [id]: { original: task, changes: task, method: 'UPDATE' } } });
  const result = updatePriorityForItem(known, documents, taskOf(id), priority);
  expect(result.tasks?.[id]?.changes.zentConfig?.priority).toBe(own);
  expect(Object.keys(result.plans ?? {})).toHaveLength(plans);
  expect(result.needToCallServer).toBe(needToCallServer);
});

test('numbers of several sessions add up, each behind the others and with what else is known of it', () => {
  const documents = createTestDocuments();
  const row = (sessionId: { readonly start: string }) => ({
    task: taskOf('daily'),
    sessionProps: { sessionId },
  });
  const one = updatePriorityForItem(state, documents, row(first.sessionId), level + 7);
  const added = { start: '2026-03-12' };
  // The second write has to start from the first one's result, since it returns the whole list of
  // exceptions and would otherwise bring back the old number of `first`.
  const two = updatePriorityForItem(withChanges(state, one), documents, row(added), null);
  // `second` is untouched and moves to the front, `first` follows with its new number and old
  // status, and the unknown session is appended with null.
  expect(handleChanges(two, handleChanges(one)).daily?.changes).toEqual({
    recurrenceInfo: {
      exceptions: [second, { ...first, priority: level + 7 }, { sessionId: added, priority: null }],
    },
  });
});
