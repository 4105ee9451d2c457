/*
 * Stops the clock at noon on 5 March 2025, so that which sessions are missed, open or still ahead
 * is fixed, and checks the rows built from a plan and the exceptions stored on a task. Small
 * builders supply both. Plans with dates set by a rule come first, then plans whose next session
 * counts from the last completion, then the labels and unusable start dates.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Plan, RecurrencePattern, SessionException, SessionId, Task } from '@/core/documents';
import { convertSessionIdToClearTextOfDate } from './labels';
import { getCurrentSessionOfPeriodicPattern } from './periodic';
import { generateSessionIdsAndMergeWithRecurrenceInfo, type SessionListItem } from './sessionList';

beforeEach(() => void vi.useFakeTimers({ now: new Date('2025-03-05T12:00:00') }));
afterEach(() => void vi.useRealTimers());

const planWith = (recurrencePattern: RecurrencePattern, start = '2025-01-01'): Plan => ({
  id: 'plan',
  taskId: 'task',
  start,
  recurrencePattern,
});
/**
 * The rule has no end, and a window of 1 lets each session be done on its own day only.
 */
const daily = planWith({ optionType: 'DAILY', rule: 'FREQ=DAILY;INTERVAL=1', xTimes: 1, sessionWindow: 1 });

/**
 * With 6 March as the last session that the scheduler reached, a later one without a verdict or a
 * user's status is out of range.
 */
const taskWith = (exceptions: readonly SessionException[], fields?: Partial<Task>): Task => ({
  id: 'task',
  priority: 5,
  recurrenceInfo: { exceptions, lastSession: { start: '2025-03-06' } },
  ...fields,
});

/**
 * Absent fields drop out, so a session that the user has dealt with reads as its bare date.
 */
const inWords = ({ sessionProps, status, iconShapeValue, isCurrent }: SessionListItem) =>
  [sessionProps.sessionId?.start, status, iconShapeValue, isCurrent && 'current'].filter(Boolean).join(' ');

/**
 * Asks for rows with the task in them, which is the path that keeps lists. The expected rows run
 * from 3 to 8 March, so neither bound has a row.
 */
const listWeek = (task: Task, onlyFuture = false) =>
  generateSessionIdsAndMergeWithRecurrenceInfo(
    task,
    daily,
    null,
    '2025-03-02',
    '2025-03-09',
    true,
    false,
    onlyFuture,
  );

test('generated sessions are merged with what is stored for them', () => {
  // The exception numbered 1 belongs to another session than the unnumbered one of 8 March, so its
  // status must not show there. Of the two sessions before the time frame, only the hot one is
  // added.
  const task = taskWith([
    { sessionId: { start: '2025-03-04' }, end: '2025-03-05', priority: 1 },
    { sessionId: { start: '2025-03-07' }, status: 'COMPLETED' },
    { sessionId: { start: '2025-03-08', number: 1 }, status: 'SKIPPED' },
    { sessionId: { start: '2025-02-20' }, schedulingOutcome: { hot: true, status: 'UNSCHEDULED' } },
    { sessionId: { start: '2025-02-21' }, schedulingOutcome: { status: 'UNSCHEDULED' } },
  ]);
  const rows = listWeek(task);
  // The session of 4 March was extended to the 5th, so it is still open today and takes the mark
  // before today's own session. That of 3 March ended before today and is missed.
  expect(rows.map(inWords)).toEqual([
    '2025-02-20 UNSCHEDULED BROKEN_CALENDAR',
    '2025-03-03 MISSED_PLAN BROKEN_ARROW',
    '2025-03-04 SCHEDULED CALENDAR current',
    '2025-03-05 SCHEDULED CALENDAR',
    '2025-03-06 SCHEDULED CALENDAR',
    '2025-03-07',
    '2025-03-08 OUT_OF_RANGE RIGHT_ARROW',
  ]);
  expect(rows[2]).toMatchObject({
    text: '04 Mar',
    task,
    priority: 1,
    directPriority: true,
    planStart: new Date('2025-03-04T00:00:00').getTime(),
    planEnd: new Date('2025-03-05T23:59:59.999').getTime(),
    hasExplicitTimeFrame: true,
  });
  expect(rows[3]).toMatchObject({ priority: 5, directPriority: false, hasExplicitTimeFrame: false });
  // The session that is open already keeps its mark although it is left out.
  expect(listWeek(task, true).map(inWords)).toEqual([
    '2025-03-05 SCHEDULED CALENDAR',
    '2025-03-06 SCHEDULED CALENDAR',
    '2025-03-07',
    '2025-03-08 OUT_OF_RANGE RIGHT_ARROW',
  ]);
});

test('a list is built again only when its task, its plan or the day changed', () => {
  const task = taskWith([]);
  const rows = listWeek(task);
  // The same array comes back only if the generator also returns the same session ids, since those
  // are compared by identity.
  expect(listWeek(task)).toBe(rows);
  // An equal id doesn't help here: the list is kept for the task object, and this is a new one.
  expect(listWeek(taskWith([{ sessionId: { start: '2025-03-05' }, status: 'SKIPPED' }]))[2]?.status).toBe(
    undefined,
  );
  // Midnight alone must make the kept list stale, as the task and the plan are still the same
  // objects.
  vi.setSystemTime(new Date('2025-03-06T00:00:00'));
  expect(listWeek(task).find(({ isCurrent }) => isCurrent)?.text).toBe('06 Mar');
});

test('the list of a single task says how long each session takes', () => {
  const task = taskWith([{ sessionId: { start: '2025-03-05' }, duration: { remainingTime: null } }]);
  const user = { id: 'user', schedulingPrefs: { defaultTaskDuration: 30 } };
  const [today, tomorrow] = generateSessionIdsAndMergeWithRecurrenceInfo(
    task,
    daily,
    user,
    '2025-03-04',
    '2025-03-07',
    false,
    true,
  );
  // A stored null counts as the session's own value. The next day has nothing stored and takes the
  // user's default of 30.
  expect(today).toMatchObject({ duration: { remainingTime: null, inherited: false }, isLeaf: true });
  expect(tomorrow).toMatchObject({ duration: { remainingTime: 30, inherited: true } });
  expect(
    generateSessionIdsAndMergeWithRecurrenceInfo(taskWith([], { zentConfig: { onHold: true } }), daily, user),
  ).toEqual([]);
});

const finished = (start: string, on?: string): SessionException => ({
  sessionId: { start },
  status: 'COMPLETED',
  statusChangedAt: on ? new Date(`${on}T18:00:00`).getTime() : null,
});

// The next session begins three days after the day of completion: finished on the 9th gives the
// 12th, on the 15th the 18th. It can't begin before the day after the finished session's start, so
// 10 March finished on the 5th gives the 11th, not the 8th. Without a completion day the start
// counts, 10 + 3 = 13, and the latest start decides, whatever the order of the exceptions. An
// UNTIL date is itself still allowed.
test.each<{ readonly end?: string; readonly exceptions: SessionException[]; readonly open?: string }>([
  { exceptions: [], open: '2025-03-01' },
  { exceptions: [finished('2025-03-10', '2025-03-09')], open: '2025-03-12' },
  { exceptions: [finished('2025-03-10', '2025-03-15')], open: '2025-03-18' },
  { exceptions: [finished('2025-03-10', '2025-03-05')], open: '2025-03-11' },
  { exceptions: [finished('2025-03-10'), finished('2025-03-07', '2025-03-07')], open: '2025-03-13' },
  { exceptions: [finished('2025-03-10')], open: '2025-03-13' },
  { exceptions: [{ sessionId: { start: '2025-03-10' }, status: null }], open: '2025-03-01' },
  { exceptions: [], end: ';UNTIL=20250301T000000Z', open: '2025-03-01' },
  { exceptions: [finished('2025-03-10', '2025-03-10')], end: ';UNTIL=20250312T000000Z' },
  { exceptions: [finished('2025-03-10', '2025-03-10')], end: ';COUNT=1' },
])('three days after $exceptions the session of $open is open', ({ end = '', exceptions, open }) => {
  const plan = planWith({ periodical: true, rule: `FREQ=HOURLY;INTERVAL=3${end}` }, '2025-03-01');
  expect(getCurrentSessionOfPeriodicPattern(plan, { exceptions })?.start).toBe(open);
  const rows = generateSessionIdsAndMergeWithRecurrenceInfo(taskWith(exceptions), plan, null);
  expect(rows.flatMap(({ isCurrent, sessionProps }) => (isCurrent ? sessionProps.sessionId : []))).toEqual(
    open ? [{ start: open }] : [],
  );
  // In none of these cases is the open session stored, so it adds exactly one row to those of the
  // exceptions.
  expect(rows).toHaveLength(exceptions.length + (open ? 1 : 0));
});

test.each<{ readonly pattern: RecurrencePattern; readonly id: SessionId; readonly text: string }>([
  {
    pattern: { optionType: 'DAILY', xTimes: 3 },
    id: { start: '2025-03-05', number: 3 },
    text: '05 Mar (3rd)',
  },
  { pattern: { optionType: 'PERIODICALLY' }, id: { start: '2026-03-05' }, text: '05 Mar 2026' },
  { pattern: { optionType: 'WEEKLY_ANY_SELECTED_DAYS' }, id: { start: '2025-03-03' }, text: 'wk of 03 Mar' },
  {
    pattern: { optionType: 'MONTHLY_X_TIMES', xTimes: 12 },
    id: { start: '2025-03-01', number: 11 },
    text: 'Mar 2025 (11th)',
  },
  { pattern: {}, id: { start: '2025-03-01' }, text: '' },
])('a session is called "$text"', ({ pattern, id, text }) => {
  expect(convertSessionIdToClearTextOfDate(id, pattern)).toBe(text);
});

test('a session without a number has no brackets', () => {
  // Parsing JSON yields an untyped value, so a null number can be passed in without a cast.
  const id = JSON.parse('{"start":"2025-03-10","number":null}');
  expect(convertSessionIdToClearTextOfDate(id, { optionType: 'DAILY', xTimes: 2 })).not.toContain('(');
});

test.each([undefined, '', '2025-13-45'])('a recurrence that starts on "%s" has no sessions', (start) => {
  // Periodical plans find their sessions in another way than the rest, so both ways have to cope
  // with such a start.
  for (const periodical of [false, true]) {
    const plan = { id: 'p', start, recurrencePattern: { rule: 'FREQ=DAILY', periodical } };
    expect(generateSessionIdsAndMergeWithRecurrenceInfo({ id: 'a' }, plan, null)).toEqual([]);
  }
});
