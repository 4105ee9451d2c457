/*
 * Checks the numbers that tasks receive when they are added to the edge of a level, dropped into a
 * list or spread over a stretch. Expected values hold only the numbers that change, so an empty
 * object means that nothing is written. Most cases vary the room between neighbours: with enough
 * of it one task changes, and without it the neighbours are renumbered too.
 */
import { createTestDocuments } from '@tests/support/documents';
import { at, getNewNumbers, numbered, stateOf } from '@tests/support/priorities';
import { afterEach, expect, test, vi } from 'vitest';
import type { RootState } from '@/core/store/state';
import { find } from '@/queries/tasks';
import { addToBottomOfPriorityLevel, addToTopOfPriorityLevel, moveTaskInPriorityList } from './ordering';
import { applyPriorityOnReorderList } from './spacing';

afterEach(() => void vi.useRealTimers());

const documents = createTestDocuments();
/**
 * Far enough from the start of level 2 that steps of 1000 fit on both sides.
 */
const p = at(2, 1_000_000);
const withNumbers = (numbers: Readonly<Record<string, number | undefined>>) =>
  stateOf(Object.fromEntries(Object.entries(numbers).map(([id, number = 0]) => [id, numbered(number)])));
const taskOf = (id: string, state: RootState) => find(id, state) ?? { id };

/**
 * A level that is numbered anew starts from the current time, so the clock is fixed to make the
 * results predictable.
 */
const now = 1_780_000_000_000;
/**
 * Only 500 short of the end of the level, which is less than one step of 1000.
 */
const last = at(3, 1e13 - 500);

// A given reference takes the place of the level's edge: `p + 7` leads to `p + 1007`. In the empty
// level 5 the task keeps its place 42, and level 0 changes nothing.
test.each([
  { add: addToBottomOfPriorityLevel, level: 2, a: p, expected: { x: p + 1000 } },
  { add: addToTopOfPriorityLevel, level: 2, a: p, expected: { x: p - 1000 } },
  { add: addToBottomOfPriorityLevel, level: 2, a: p, reference: p + 7, expected: { x: p + 1007 } },
  { add: addToBottomOfPriorityLevel, level: 5, a: p, expected: { x: at(5, 42) } },
  { add: addToBottomOfPriorityLevel, level: 1, a: p, expected: { x: at(1, 1042) } },
  { add: addToBottomOfPriorityLevel, level: 0, a: p, expected: {} },
  // Without room the level is numbered anew. In the default level the root takes up a step.
  {
    add: addToTopOfPriorityLevel,
    level: 2,
    a: at(2, 500),
    expected: { x: at(2, now), a: at(2, now + 1000) },
  },
  {
    add: addToBottomOfPriorityLevel,
    level: 3,
    a: last,
    expected: { x: at(3, now + 2000), a: at(3, now + 2000) },
  },
])('x goes to an edge of level $level, beside $a', ({ add, level, a, reference, expected }) => {
  vi.useFakeTimers({ now });
  const state = withNumbers({ x: at(1, 42), a });
  const changes = add(state, documents, taskOf('x', state), level, { id: 'other', priority: reference });
  expect(getNewNumbers(state, changes)).toEqual(expected);
});

/**
 * Outside level 2 on either side. They decide whether `x` arrives from above or from below, which
 * affects rounding and the choice between neighbours.
 */
const [high, low] = [at(1, 5), at(4, 5)];

// Between `p` and `p + 3` the middle is `p + 1.5`; arriving from below gives `p + 1`, from above
// `p + 2`. With a hidden task at `p + 600`, `x` goes to the far side of it from below, `p + 800`,
// and to the near side from above, `p + 300`. In the case with `h`, `i` and `j`, the first two
// move along with `x` at distances of 200, while `j` stays at `p + 900`.
test.each([
  { list: 'axb', numbers: { a: p, b: p + 1000, x: low }, expected: { x: p + 500 } },
  { list: 'axb', numbers: { a: p, b: p + 3, x: low }, expected: { x: p + 1 } },
  { list: 'axb', numbers: { a: p, b: p + 3, x: high }, expected: { x: p + 2 } },
  { list: 'axb', numbers: { a: p, b: p + 1000, x: p + 1 }, expected: {} },
  // Past a task that the list hides.
  { list: 'axb', numbers: { a: p, h: p + 600, b: p + 1000, x: low }, expected: { x: p + 800 } },
  { list: 'axb', numbers: { a: p, h: p + 600, b: p + 1000, x: high }, expected: { x: p + 300 } },
  // Between two levels it joins the one on its own side.
  { list: 'axb', numbers: { a: p, b: at(3, 5000), x: low }, expected: { x: at(3, 4000) } },
  { list: 'axb', numbers: { a: p, b: at(3, 5000), x: high }, expected: { x: p + 1000 } },
  { list: 'xa', numbers: { a: p, x: low }, expected: { x: p - 1000 } },
  { list: 'ax', numbers: { a: p, x: high }, expected: { x: p + 1000 } },
  { list: 'x', numbers: { a: p, x: high }, expected: { x: p + 1000 } },
  // Without room.
  { list: 'caxb', numbers: { c: p - 1000, a: p, b: p + 1, x: low }, expected: { x: p - 400, a: p - 700 } },
  { list: 'axb', numbers: { a: p, b: p, x: low }, expected: { x: p - 200, a: p - 300 } },
  { list: 'caxb', numbers: { c: high, a: p, b: p + 1, x: low }, expected: { x: p - 1100, a: p - 2100 } },
  { list: 'xb', numbers: { h: p, b: p + 1, x: low }, expected: { x: p - 1100, h: p - 2100 } },
  {
    list: 'ax',
    numbers: { a: p - 1, h: p, i: p + 50, j: p + 900, x: high },
    expected: { x: p + 300, h: p + 500, i: p + 700 },
  },
  // The item's former place is within the stretch.
  { list: 'xb', numbers: { x: p - 50, h: p, b: p + 1 }, expected: { x: p - 1100, h: p - 2100 } },
])('x is dropped in $list of $numbers', ({ list, numbers, expected }) => {
  const state = withNumbers(numbers);
  const items = [...list].map((id) => taskOf(id, state));
  // The index is where `x` stands after the drop. Level 2 matters when the list holds `x` alone:
  // it then goes behind `a`, to `p + 1000`.
  const changes = moveTaskInPriorityList(state, documents, list.indexOf('x'), items, 2);
  expect(getNewNumbers(state, changes)).toEqual(expected);
});

test('a stretch keeps the numbers of all sessions, writes the plans that it names, and stays in its level', () => {
  const state = stateOf({ daily: numbered(p), leaf: { priority: p }, outside: numbered(p) });
  // Both sessions belong to the same task, so the second number must be added to the first one's
  // change and not replace it.
  const session = (start: string) => ({
    task: taskOf('daily', state),
    sessionProps: { sessionId: { start } },
  });
  // The base is an upper bound, so the numbers run down from 3500 in steps of 1000: 2500, 1500 and
  // 500. The fourth would be -500, below the start of level 2, so `outside` is not written.
  const { tasks = {}, plans = {} } = applyPriorityOnReorderList(state, documents, {
    newReorderList: [
      session('2026-06-10'),
      session('2026-06-11'),
      taskOf('leaf', state),
      taskOf('outside', state),
    ],
    gap: 1000,
    basePriority: at(2, 3500),
    basePriorityIsMax: true,
  });
  expect(tasks.daily?.changes.recurrenceInfo?.exceptions?.map(({ priority }) => priority)).toEqual([
    at(2, 2500),
    at(2, 1500),
  ]);
  // Only `leaf` had no number of its own, so one plan is created, and the task's configuration
  // must name that same plan.
  expect(Object.keys(plans)).toHaveLength(1);
  expect(tasks.leaf?.changes.zentConfig).toMatchObject({ priority: at(2, 500), plans: Object.keys(plans) });
  expect(tasks.outside).toBeUndefined();
});
