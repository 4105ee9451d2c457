/*
 * Checks what is left when priority numbers are taken away from a task, from one session or from
 * everything below a task. The tests share one state and look at the returned changes, which are
 * not applied to it.
 */
import { createTestDocuments } from '@tests/support/documents';
import { recurring } from '@tests/support/plans';
import { at, getNewNumbers, numbered, stateOf } from '@tests/support/priorities';
import { expect, test } from 'vitest';
import { cascadePriority, resetPriority } from './reset';

const documents = createTestDocuments();
const session = { sessionId: { start: '2026-06-08' }, priority: at(1, 1) };
/**
 * The plan on `a` matters: the numbers of sessions are cleared along with the task's only if it
 * has a recurring plan.
 */
const state = stateOf(
  {
    parent: numbered(at(4, 1)),
    child: numbered(at(2, 1), { parent: 'parent' }),
    grandchild: numbered(at(2, 2), { parent: 'child' }),
    last: numbered(at(3, 9)),
    a: numbered(at(2, 3), { zentConfig: { plans: ['p'] }, recurrenceInfo: { exceptions: [session] } }),
  },
  { plans: [recurring] },
);

// `child` falls back to the 4, 1 of its parent. `parent` inherits nothing and goes behind `last`,
// the largest in the default level: 9 plus a gap of 1000 gives 1009.
test.each([
  { id: 'child', expected: { child: at(4, 1) } },
  { id: 'parent', expected: { parent: at(3, 1009) } },
  { id: 'root', expected: {} },
])(
  '$id without its own number inherits one, or goes to the bottom of the default level',
  ({ id, expected }) => {
    expect(getNewNumbers(state, resetPriority(state, documents, { id }))).toEqual(expected);
  },
);

test('a session loses its number alone, or together with its task', () => {
  const recurrenceInfo = { exceptions: [{ ...session, priority: null }] };
  const changesOf = (item: Parameters<typeof resetPriority>[2]) =>
    resetPriority(state, documents, item).tasks?.a?.changes;
  // The strict comparison also proves that the task's own number stays. The second session passes
  // no number, so there is nothing to take away.
  expect(changesOf({ task: { id: 'a' }, sessionProps: session })).toEqual({ recurrenceInfo });
  expect(
    changesOf({ task: { id: 'a' }, sessionProps: { sessionId: { start: '2026-06-15' } } }),
  ).toBeUndefined();
  expect(changesOf({ id: 'a' })).toMatchObject({ recurrenceInfo, zentConfig: { priority: null } });
});

// `grandchild` loses its own number as well, so both show the one of `parent`, which is not
// changed itself.
test('a number is passed down to all levels', () => {
  const changes = cascadePriority(state, documents, { id: 'parent' });
  expect(getNewNumbers(state, changes)).toEqual({ child: at(4, 1), grandchild: at(4, 1) });
});
