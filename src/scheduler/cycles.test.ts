import { accountOf, applyWrites, type Draft } from '@tests/support/scheduler';
import { expect, test } from 'vitest';
import type { Dependency } from '@/core/documents';
import { timestampFromMillis } from '@/platform/documents/timestamp';
import { checkCycles } from './index';

const on = (entityId: string, more?: Dependency): Draft => ({
  dependencies: [{ entityType: 'TASK', entityId, type: 'AFTER', ...more }],
});
const accepted = { disabled: false };

/** Each cycle begins with the task whose dependency is disabled. */
test.each<{ name: string; tasks: Record<string, Draft>; cycles: string[][] }>([
  { name: 'a chain', tasks: { a: on('b'), b: on('c'), c: on('a', { type: 'BEFORE' }) }, cycles: [] },
  {
    name: 'the newest',
    tasks: { a: on('b', accepted), b: on('c'), c: on('a', accepted) },
    cycles: [['b', 'c', 'a']],
  },
  { name: 'equally new ones', tasks: { b: on('a'), a: on('b') }, cycles: [['a', 'b']] },
  { name: 'two cycles', tasks: { a: on('b'), b: on('a'), c: on('c') }, cycles: [['a', 'b'], ['c']] },
  { name: 'a task and its parent', tasks: { a: {}, b: { parent: 'a', ...on('a') } }, cycles: [['b', 'a']] },
  {
    name: 'a sequence',
    tasks: {
      p: { zentConfig: { sequential: true } },
      a: { parent: 'p', ...on('b', accepted) },
      b: { parent: 'p' },
    },
    cycles: [['a', 'b']],
  },
  {
    name: 'a cycle that is gone',
    tasks: { a: on('b', { disabled: true, cycle: ['a', 'b'] }), b: {} },
    cycles: [],
  },
  {
    name: 'a task in the trash',
    tasks: { a: on('b'), b: { inTrash: true, ...on('a', accepted) } },
    cycles: [],
  },
])('the check of $name', ({ tasks, cycles }) => {
  const sources = { now: timestampFromMillis(1), newId: () => '' };
  const account = accountOf({ tasks });
  const result = checkCycles(account, sources);
  expect(result.cycles).toEqual(cycles);

  const checked = applyWrites(account, result.writes);
  for (const { id, dependencies: [dependency] = [] } of checked.tasks) {
    const cycle = cycles.find(([first]) => first === id);
    if (dependency) expect(dependency).toMatchObject(cycle ? { disabled: true, cycle } : accepted);
  }
  // What is still disabled stays so, and is reported only once.
  expect(checkCycles(checked, sources)).toEqual({ cycles: [], writes: [] });
});
