/*
 * Checks that competitors are grouped, filtered and ordered as expected, against one shared state
 * of tasks and events. Known ids are mixed with `gone`, which exists nowhere, and results are
 * compared by key, so both the order and the grouping are pinned down.
 */
import { at, numbered, stateOf } from '@tests/support/priorities';
import { expect, test } from 'vitest';
import { getKeyOfItem } from '@/priorities/board/cards';
import { getCompetitorsForPrioritize } from './competitors';

const times = { start: '2026-06-10T09:00:00', end: '2026-06-10T09:45:00' };
/**
 * `planned` has a plan but no numbered ancestor, so it becomes a group around itself. Session `c`
 * has its own number and stands apart from `daily`.
 */
const state = stateOf(
  {
    target: numbered(at(2, 5)),
    parent: numbered(at(3, 1)),
    one: { parent: 'parent' },
    two: { parent: 'one' },
    planned: { zentConfig: { plans: ['plan'] }, priority: at(3, 2) },
    daily: numbered(at(2, 1), {
      recurrenceInfo: { exceptions: [{ sessionId: { start: 'c' }, priority: at(1, 1) }] },
    }),
  },
  {
    events: [
      { id: 'bundle', type: 'BUNDLE', bundleId: 'b', ...times },
      { id: 'member', type: 'DYNAMIC', bundleId: 'b', ...times },
      { id: 'empty', type: 'BUNDLE', bundleId: 'e', ...times },
    ],
  },
);

test('competitors stand under whoever decides their priority, and the target among them', () => {
  const competitors = [
    ...['member', 'bundle', 'empty', 'gone'].map((eventId) => ({ type: 'EVENT', eventId })),
    ...['one', 'planned', 'two', 'gone'].map((taskId) => ({ type: 'PLAN', taskId })),
    ...['a', 'b', 'c'].map((start) => ({ type: 'SESSION', taskId: 'daily', sessionId: { start } })),
  ];
  const { events, nonEvents } = getCompetitorsForPrioritize(state, 'target', {}, { competitors });
  // `member` is covered by its bundle, `empty` has no members and `gone` is unknown, which leaves
  // one event of 45 minutes.
  expect(events.map(({ event, duration }) => [event.id, duration])).toEqual([['bundle', 45]]);
  expect(
    nonEvents.map((item) => [
      getKeyOfItem(item),
      item.isTarget ?? (item.subTasks ?? item.subSessions)?.map(getKeyOfItem),
    ]),
  ).toEqual([
    ['dailyc', undefined],
    ['daily', ['dailya', 'dailyb']],
    ['target', true],
    ['parent', ['one', 'two']],
    ['planned', ['planned']],
  ]);
});

test('without a competing task there is no target', () => {
  // Neither entry yields an item: the null is filtered out and the unknown task is skipped.
  const competitors = [{ type: 'TASK', taskId: 'gone' }, null];
  expect(getCompetitorsForPrioritize(state, 'target', null, { competitors })).toEqual({
    events: [],
    nonEvents: [],
  });
});
