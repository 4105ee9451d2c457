/*
 * Checks the functions that build new documents, read a task's own settings against inherited
 * ones, and lay planned changes over a list. The cases pass literal objects and compare the
 * returned values, so no store state is set up. What recurs is the difference between null,
 * undefined and false.
 */
import { expect, test } from 'vitest';
import type { InheritedConfigs, Task, ZentConfig } from '@/core/documents';
import { applyChangesOnList, createUpdateObject } from '@/model/changes/changes';
import { getNewItem } from '@/model/changes/documents';
import { getPriorityLevelOfTask } from '@/model/views/readings';
import type { Timestamp } from '@/platform/documents/types';
import { hasDependency, hasInheritedSequential, hasSequential, isDueDateInherited } from '@/queries/settings';

/**
 * Equality goes by milliseconds. The seconds come out whole for multiples of 1000, as both times
 * used here are.
 */
const at = (milliseconds: number): Timestamp => ({
  seconds: milliseconds / 1000,
  nanoseconds: 0,
  toDate: () => new Date(milliseconds),
  toMillis: () => milliseconds,
  isEqual: (other) => other.toMillis() === milliseconds,
});

test('a new document has its owner and time, and no field without a value', () => {
  const now = at(1_700_000_000_000);
  // The userId and createdAt given here have to lose against the arguments 'u' and now. Undefined
  // must vanish inside zentConfig too, while null stays.
  const typed = {
    name: 'Call Ann',
    userId: 'somebody else',
    createdAt: at(0),
    shortNote: undefined,
    zentConfig: { dueDate: undefined, priority: null, plans: ['p'] },
  };
  const item = getNewItem(typed, 'u', now);
  expect(Object.keys(item)).not.toContain('shortNote');
  // Strict on purpose: toEqual would let a leftover "dueDate: undefined" pass.
  expect(item).toStrictEqual({
    name: 'Call Ann',
    zentConfig: { priority: null, plans: ['p'] },
    userId: 'u',
    createdAt: now,
  });
  expect(typed).toHaveProperty('shortNote');
});

// An own false beats an inherited true, whereas an own null leaves the decision to what is
// inherited. An own true with nothing inherited is not "by inheritance".
test.each<[string, (task: Task) => unknown, ZentConfig | undefined, InheritedConfigs | undefined, unknown]>([
  ['sequential', hasSequential, undefined, undefined, false],
  ['sequential', hasSequential, { sequential: null }, { sequential: true }, true],
  ['sequential', hasSequential, { sequential: false }, { sequential: true }, false],
  ['sequential', hasSequential, { sequential: true }, { sequential: null }, true],
  ['sequential by inheritance', hasInheritedSequential, { sequential: false }, { sequential: true }, false],
  ['sequential by inheritance', hasInheritedSequential, { sequential: true }, undefined, false],
  ['due by inheritance', isDueDateInherited, { dueDate: null }, { dueDate: '2026-06-30' }, true],
  ['due by inheritance', isDueDateInherited, { dueDate: '2026-06-29' }, { dueDate: '2026-06-30' }, false],
  ['due by inheritance', isDueDateInherited, { dueDate: '' }, { dueDate: null }, undefined],
])('%s: %o with %o and %o', (_name, read, zentConfig, inheritedConfigs, expected) => {
  expect(read({ id: 't', zentConfig, inheritedConfigs })).toBe(expected);
});

// An AFTER entry makes the task itself wait, so alone it doesn't count; a BEFORE entry or a
// dependent does.
test('only a task that something waits for has a dependency', () => {
  const tasks: Task[] = [
    { id: 't', dependents: [], dependencies: [{ type: 'AFTER' }] },
    { id: 't', dependencies: [{ type: 'AFTER' }, { type: 'BEFORE' }] },
    { id: 't', dependents: ['other'] },
  ];
  expect(tasks.map(hasDependency)).toEqual([false, true, true]);
});

// The level counts the 1e13s: 3e13 + 1 gives 3. The effective priority decides when neither the
// own nor the inherited one has a value, and is then marked as the default.
test.each([
  [{ priority: 3e13 + 1 }, { priority: 5e13 + 1 }, 7e13 + 1, { value: 3, inherited: false }],
  [{ priority: null }, { priority: 5e13 + 1 }, 7e13 + 1, { value: 5, inherited: true }],
  [undefined, { priority: null }, 7e13 + 1, { value: 7, inherited: true, isDefault: true }],
  [undefined, undefined, undefined, undefined],
])('own %o, inherited %o, effective %o: level %o', (own, inherited, effective, reading) => {
  expect(getPriorityLevelOfTask(own, inherited, effective)).toEqual(reading);
});

test('planned changes show on the documents, and leave the settings that they do not name', () => {
  const a: Task = { id: 'a' };
  const b: Task = { id: 'b', name: 'B', zentConfig: { onHold: true, plans: ['p'] } };
  const changes = { b: createUpdateObject<Task>(b, { name: 'C', zentConfig: { plans: [] } }, 'UPDATE') };
  const changed = applyChangesOnList(changes, [a, b]);
  // No change names this task, so the same object must come back, not an equal copy.
  expect(changed[0]).toBe(a);
  expect(changed[1]).toEqual({ id: 'b', name: 'C', zentConfig: { onHold: true, plans: [] } });
});
