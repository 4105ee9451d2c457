/*
 * Covers adding, reordering, removing and editing priority levels. Each case builds a state, runs
 * one operation and compares the error, the level list written to the user and the new numbers of
 * the tasks. The comparison of numbers matters because a change to the levels has to carry the
 * tasks along.
 */
import { createTestDocuments } from '@tests/support/documents';
import { at, getNewNumbers, levelsOf, numbered, stateOf } from '@tests/support/priorities';
import { expect, test } from 'vitest';
import type { ChangeSet } from '@/model/changes/changes';
import { ServiceMessages } from '@/model/changes/messages';
import {
  addPriorityToMasterList,
  dragAndDropInMasterList,
  removePriorityFromMasterList,
  updatePriorityInMasterList,
} from './masterList';

const documents = createTestDocuments();
const { errorDataIntegrity, errorDeleteForDefaultPriority } = ServiceMessages;
/**
 * The root sits in level 3, the default level in these states.
 */
const rootPriority = at(3, 1);

/**
 * Condenses the user's changes into text such as `1:L1 2:L2 3:L3*`, where the star marks the
 * default, plus the default level. Either part is undefined if it wasn't written.
 */
function describeLevels({ users }: ChangeSet) {
  const { priorityLevels, schedulingPrefs } = users?.ada?.changes ?? {};
  const names = priorityLevels?.map(
    ({ priorityLevel, name, isDefault }) => `${priorityLevel}:${name}${isDefault ? '*' : ''}`,
  );
  return [names?.join(' '), schedulingPrefs?.defaultPriorityLevel];
}

// With levels 9 and 3 there is no digit after 9, so all are renumbered: 3 becomes 1, 9 becomes 2
// and the new one gets 3. The task at 9 moves to 2, and the root follows the default to 1.
test.each([
  { levels: [1, 2, 3], name: 'Soon', expected: ['1:L1 2:L2 3:L3* 4:Soon', undefined], moved: {} },
  { levels: [9, 3], name: 'New', expected: ['1:L3* 2:L9 3:New', 1], moved: { root: at(1, 1), a: at(2, 7) } },
  { levels: [1, 2, 3], name: 'Later', error: errorDataIntegrity },
  { levels: [1, 2, 3], name: '', error: errorDataIntegrity },
  { levels: [1, 2, 3, 4, 5, 6, 7, 8, 9], name: 'New', error: errorDataIntegrity },
  { levels: [], name: 'New', error: errorDataIntegrity },
])(
  '"$name" is added to $levels',
  ({ levels, name, error, expected = [undefined, undefined], moved = {} }) => {
    const state = stateOf({ a: numbered(at(9, 7)) }, { levels: levelsOf(...levels), rootPriority });
    const result = addPriorityToMasterList(state, documents, name);
    expect([result.error, describeLevels(result), getNewNumbers(state, result)]).toEqual([
      error,
      expected,
      moved,
    ]);
  },
);

test('levels that trade places take their tasks along, and the default takes the root', () => {
  const state = stateOf(
    { a: numbered(at(1, 7)), b: numbered(at(3, 8)), c: { parent: 'a' }, d: {} },
    { rootPriority },
  );
  const result = dragAndDropInMasterList(state, documents, levelsOf(3, 2, 1));
  expect(describeLevels(result)).toEqual(['1:L3* 2:L2 3:L1', 1]);
  // `c` has no number of its own and follows `a`; `d` follows the root.
  expect(getNewNumbers(state, result)).toEqual({
    root: at(1, 1),
    a: at(3, 7),
    b: at(1, 8),
    c: at(3, 7),
    d: at(1, 1),
  });
});

test('a removed level keeps no task', () => {
  const state = stateOf(
    {
      parent: numbered(at(2, 5)),
      child: numbered(at(2, 6), { parent: 'parent' }),
      grandchild: { parent: 'child' },
      closed: numbered(at(1, 7), { zentConfig: { noInheritance: true } }),
      alone: numbered(at(2, 8), { parent: 'closed' }),
      unnumbered: { parent: 'closed', priority: at(2, 9) },
    },
    { rootPriority },
  );
  const result = removePriorityFromMasterList(state, documents, 2);
  expect(describeLevels(result)).toEqual(['1:L1 3:L3*', undefined]);
  // `parent` and its descendants fall back to the root's number. The two tasks under `closed`
  // inherit nothing, so they move to level 3 and keep their places 8 and 9 within it.
  expect(getNewNumbers(state, result)).toEqual({
    parent: rootPriority,
    child: rootPriority,
    grandchild: rootPriority,
    alone: at(3, 8),
    unnumbered: at(3, 9),
  });
  expect(removePriorityFromMasterList(state, documents, 3)).toEqual({ error: errorDeleteForDefaultPriority });
});

// A name that is too long blocks the whole edit. Switching off the default also returns an error,
// yet the new name `Low` is still written.
test.each([
  { level: 1, name: 'Top', isDefault: true, expected: ['1:Top* 2:L2 3:L3', 1], moved: { root: at(1, 1) } },
  {
    level: 1,
    name: 'Too long',
    isDefault: true,
    expected: ['1:L1 2:L2 3:L3*', 3],
    error: errorDataIntegrity,
  },
  { level: 3, name: 'Low', isDefault: false, expected: ['1:L1 2:L2 3:Low*', 3], error: errorDataIntegrity },
])(
  'level $level is edited to "$name", default $isDefault',
  ({ level, expected, error, moved = {}, ...edit }) => {
    const state = stateOf({}, { rootPriority });
    const result = updatePriorityInMasterList(state, documents, level, edit);
    expect([result.error, describeLevels(result), getNewNumbers(state, result)]).toEqual([
      error,
      expected,
      moved,
    ]);
  },
);
