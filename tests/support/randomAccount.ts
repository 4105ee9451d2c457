/*
 * Draws a whole account from a random source: events, a tree of tasks, their plans, settings and
 * dependencies. createRandomAccount passes the drafts to accountOf, adds placeholder events for
 * the plans that come back and gives the events their time stamps; changeRandomly takes such an
 * account and returns an altered copy. Choices come from the given Random while dates count from
 * the present, so a repeatable account needs the same draws and the same clock. Adding or moving a
 * draw changes what the later ones yield.
 */
import { convertToValidDateFormat, convertToValidDateTimeFormat, getMomentForDate } from '@/core/dates';
import type { CalendarEvent, Dependency, Plan, RecurrencePattern, ZentConfig } from '@/core/documents';
import { getEventFields } from '@/data/persistence/eventFields';
import { createUpdateObject } from '@/model/changes/changes';
import type { Account } from '@/scheduler';
import type { Random } from './contractCases';
import { accountOf, type Draft, timeMapOf } from './scheduler';

/** For the scheduler's tests: by id, from which hour to which, and on which days. The first is the default. */
export const randomTimeMaps: Readonly<Record<string, readonly [from: number, to: number, days: string]>> = {
  days: [8, 13, 'sun mon tue wed thu fri sat'],
  work: [11, 17, 'mon tue wed thu fri'],
  nights: [0, 4, 'sun sat'],
  late: [21, 24, 'sun fri sat'],
};

const patterns: readonly RecurrencePattern[] = [
  { rule: 'FREQ=DAILY;INTERVAL=1' },
  { rule: 'FREQ=DAILY;INTERVAL=3;COUNT=4', ignoreMissed: true },
  { rule: 'FREQ=WEEKLY;WKST=MO;BYDAY=TU,SA,SU', onAnySelectedDays: true, xTimes: 2, sessionWindow: 7 },
  { rule: 'FREQ=MONTHLY;BYMONTHDAY=1', optionType: 'MONTHLY_X_TIMES', xTimes: 3, ignoreUnscheduled: true },
  { rule: 'FREQ=HOURLY;INTERVAL=2', periodical: true },
];

/** An account with a bit of everything that the client can set, around the present time. */
export function createRandomAccount(random: Random): Account {
  const { below, chance, pick } = random;
  // someDay(-1, 8) lies between yesterday and six days from now.
  const someDay = (from: number, days: number) => getMomentForDate().add(from + below(days), 'day');
  const someHours = () => {
    const start = someDay(-1, 8).at(below(24), pick([0, 10, 32]));
    // The end may fall on the next day: 23:32 plus 300 minutes is 04:32.
    const end = start.add(pick([70, 120, 300]), 'minute');
    return { start: convertToValidDateTimeFormat(start), end: convertToValidDateTimeFormat(end) };
  };
  // The fields are worked out before chance is asked, so their own draws are used up even when
  // they are left out. Spreading the undefined adds nothing.
  const maybe = <Fields>(probability: number, fields: Fields) => (chance(probability) ? fields : undefined);

  // Each share applies to what the former checks let through: 12% are fixed, then 20% of the other
  // 88%, about 18% in all, recur where that is allowed.
  const createPlan = (mayRecur: boolean): Partial<Plan> => {
    if (chance(0.12)) return { type: 'FIXED', ...someHours() };
    if (mayRecur && chance(0.2)) {
      return {
        start: convertToValidDateFormat(someDay(-20, 25)),
        recurrencePattern: { ...pick(patterns), ruleText: 'Often' },
      };
    }
    // Has times like a fixed plan, but no type that says so.
    if (chance(0.1)) return someHours();
    const start = someDay(-3, 10);
    // Counted from the start, so the end can't come before it. Start and end are then kept
    // independently, and about 12% of these plans have neither.
    const end = start.add(pick([0, 0, 1, 4, 20]), 'day');
    return {
      ...maybe(0.6, { start: convertToValidDateFormat(start) }),
      ...maybe(0.7, { end: convertToValidDateFormat(end) }),
    };
  };
  const createSettings = (): ZentConfig => ({
    ...maybe(0.25, { sequential: chance(0.85), sequentialOAAT: chance(0.2) }),
    ...maybe(0.3, { mbl: pick([10, 50, 120]) }),
    ...maybe(0.25, { noBuffer: chance(0.3) }),
    ...maybe(0.4, { timeMapIds: [pick(mapIds), pick(mapIds)], timeMapOperation: chance(0.2) ? 'AND' : 'OR' }),
    ...maybe(0.15, { autoPostponeMissed: chance(0.7), autoPostponeUnscheduled: chance(0.7) }),
    ...maybe(0.1, { dueDate: convertToValidDateFormat(someDay(-1, 5)) }),
    ...maybe(0.08, pick([{ onHold: true }, { dontSchedule: true }, { completed: true }])),
  });

  // createSettings reads this when it is called, so it has to be set before the drafts are made.
  const mapIds = Object.keys(randomTimeMaps);
  const events = Array.from({ length: below(12) }, (_, index): CalendarEvent => {
    const day = convertToValidDateFormat(someDay(0, 14));
    return {
      id: `e${index}`,
      type: pick(['BLOCKED', 'IMPORTED']),
      ...(chance(0.1) ? { allDay: true, start: day, end: day } : someHours()),
      ...maybe(0.2, pick([{ free: true }, { sideLined: true }, { completed: true }, { inTrash: true }])),
    };
  });
  // Made before the tasks so that a dependency can name a task that comes later. Two times in
  // three there are 4 to 28 tasks, otherwise up to 93.
  const ids = Array.from({ length: 4 + below(pick([25, 25, 90])) }, (_, index) => `t${index}`);
  // The target is picked from all ids, so a task may wait for itself, and several may wait for
  // each other in a circle.
  const createDependency = (): Dependency => ({
    ...(events.length > 0 && chance(0.2)
      ? { entityType: 'EVENT', entityId: pick(events).id }
      : { entityType: 'TASK', entityId: pick(ids) }),
    type: chance(0.7) ? 'AFTER' : 'BEFORE',
    ...maybe(0.7, { gap: pick([7, 60, 1440]) }),
    ...maybe(0.4, { disabled: chance(0.2) }),
  });
  // A parent is one of the first six tasks and comes before its child: t3 can be under t0, t1 or
  // t2. This keeps circles out of the tree. Priorities have just four values, so ties are common.
  const drafts = ids.map((id, index): [string, Draft] => {
    const count = pick([0, 0, 1, 1, 1, 1, 2]);
    // A plan may recur only where it is the task's single one.
    const plans = Array.from({ length: count }, () => createPlan(count === 1));
    // Such a task gets its minutes for certain, while others go without in 15% of cases.
    const hasFixedPlan = plans.some(({ type }) => type === 'FIXED');
    return [
      id,
      {
        ...maybe(index > 0 ? 0.6 : 0, { parent: `t${below(Math.min(index, 6))}` }),
        ...maybe(hasFixedPlan ? 1 : 0.85, { minutes: pick([0, 7, 30, 45, 60, 100, 200, 500]) }),
        ...maybe(0.35, { dependencies: [createDependency()] }),
        ...maybe(0.05, pick([{ type: 'SECTION' }, { inTrash: true }])),
        priority: 2e13 + below(4),
        zentConfig: createSettings(),
        plans,
      },
    ];
  });
  const account = accountOf({
    tasks: Object.fromEntries(drafts),
    timeMaps: Object.entries(randomTimeMaps).map(([id, hours], index) => ({
      ...timeMapOf(id, ...hours),
      defaultTimeMap: index === 0,
    })),
    preferences: { slotLength: pick([5, 15, 30]), autoPostponeMissed: chance(0.5) },
  });
  // What the client leaves on the calendar with each new plan that has an end.
  const placeholders = account.plans.flatMap(({ id, taskId, type, end }) =>
    end && type !== 'FIXED'
      ? {
          id: `for ${id}`,
          type: 'UNSCHEDULED',
          taskId,
          planId: id,
          start: end,
          end,
          allDay: true,
          dontShowOnCalendar: true,
        }
      : [],
  );
  // Both kinds hold plain dates and times up to here, and the stamps are derived from them last.
  return { ...account, events: [...events, ...placeholders].map(withTimeStamps) };
}

/**
 * Passes the event off as newly added to get the derived fields, which replace those of the same
 * name.
 */
export const withTimeStamps = (event: CalendarEvent): CalendarEvent => ({
  ...event,
  ...getEventFields(createUpdateObject<CalendarEvent>({ id: event.id }, event, 'ADD')),
});

/** What a user does between two runs: pins blocks, completes them, skips sessions and dismisses suggestions. */
export function changeRandomly(account: Account, { chance, pick }: Random): Account {
  const { events, tasks } = account;
  const skip = (taskId: string) =>
    events.flatMap(({ sessionId, ...event }) =>
      sessionId && event.taskId === taskId && chance(0.1) ? { sessionId, status: 'SKIPPED' } : [],
    );
  // Pinning stands twice in the choices: of the DYNAMIC blocks about one in eight is pinned, and
  // one in sixteen each is completed or put in the trash.
  return {
    ...account,
    events: events.map((event) =>
      event.type === 'DYNAMIC' && chance(0.25)
        ? { ...event, ...pick([{ pinned: true }, { pinned: true }, { completed: true }, { inTrash: true }]) }
        : event,
    ),
    tasks: tasks.map((task) => {
      const { recurrenceInfo, schedulingOutcome } = task;
      // New skips go before the older exceptions. For a task without recurrenceInfo the draws are
      // made too, but the result is dropped.
      const exceptions = [...skip(task.id), ...(recurrenceInfo?.exceptions ?? [])];
      return {
        ...task,
        ...(recurrenceInfo && { recurrenceInfo: { ...recurrenceInfo, exceptions } }),
        ...(schedulingOutcome && {
          schedulingOutcome: { ...schedulingOutcome, invalid: true, dismiss: chance(0.1) },
        }),
      };
    }),
  };
}
