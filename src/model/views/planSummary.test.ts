/*
 * Checks the summary of tasks, plans, sessions and events against a small state built for each
 * case, with the clock held at noon on a Wednesday so that words such as "Tomorrow" come out the
 * same on each run. stateOf turns the few fields that a case names into a full state, and
 * getPlanSummary reads everything from there. The tables compare only the fields a case is about;
 * a few tests ask for exact equality or for a missing key. The last test covers the search for the
 * event at which the calendar opens.
 */
import { stateWith } from '@tests/support/state';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { CalendarEvent, Plan, SchedulingOutcome, SessionException, Task, User } from '@/core/documents';
import type { RootState } from '@/core/store/state';
import { getFirstEventForShowOnCalendar, getPlanSummary, type PlanSummary } from './planSummary';

/** A Wednesday. */
beforeEach(() => void vi.useFakeTimers({ now: new Date('2025-03-05T12:00:00') }));
// Without this the held clock would leak into whatever runs next in the same process.
afterEach(() => void vi.useRealTimers());

/**
 * The default of 60 minutes is what appears as "1 hr" for plans that have no duration of their
 * own.
 */
const user: User = { id: 'user', schedulingPrefs: { defaultTaskDuration: 60 } };
/**
 * Counts as up to date because it is there and not marked invalid; a plan or task without an
 * outcome does not.
 */
const fresh: SchedulingOutcome = { status: 'SCHEDULED', slack: 'GREEN' };
/**
 * Has neither start nor end, hence the text "Flexible".
 */
const flexible: Plan = { id: 'plan', taskId: 'task', type: 'DYNAMIC', schedulingOutcome: fresh };

/**
 * What a case sets; the rest comes from the defaults in stateOf.
 */
interface Given {
  /**
   * Laid over a task that has just an id and its plans.
   */
  readonly task?: Partial<Task>;
  /**
   * May include plans of other tasks, which the task then reaches only through its inherited
   * settings.
   */
  readonly plans?: readonly Plan[];
  readonly events?: readonly CalendarEvent[];
  /**
   * Stored as they are, so they must name their parent and ancestors themselves.
   */
  readonly subtasks?: readonly Task[];
}

function stateOf({ task, plans = [flexible], events = [], subtasks = [] }: Given): RootState {
  // Only plans with the task's own id become its direct plans. A plan of "parent" is in the state
  // but not in this list, which is what makes the inherited cases work.
  const zentConfig = { plans: plans.filter(({ taskId }) => taskId === 'task').map(({ id }) => id) };
  // The settings are merged one level deeper than the task, so that a case with onHold or a due
  // date does not lose the plan ids.
  const tasks = [{ id: 'task', ...task, zentConfig: { ...zentConfig, ...task?.zentConfig } }, ...subtasks];
  const state = stateWith({ tasks, plans, events });
  return { ...state, authReducer: { ...state.authReducer, user } };
}

/**
 * Belongs to the flexible plan unless the fields say otherwise, since they are spread last.
 */
const event = (id: string, start: string, fields?: Partial<CalendarEvent>): CalendarEvent => ({
  id,
  taskId: 'task',
  planId: 'plan',
  start,
  ...fields,
});

/**
 * Shared by a task and a session, which must give the same reason when they are out of range.
 */
const outOfReach = 'Will be scheduled later once it falls into the scheduling horizon.';
/**
 * Date, slack and reason have to be null here, not merely absent, although the task itself has a
 * good outcome.
 */
const waiting = { type: 'New-Waiting for Update Schedule', date: null, slack: null, reason: null };

// Each row names the fields that its case decides. Several rows set two causes at once to pin down
// which one wins: subtasks before sessions, "On hold" before "Backlog", the event named by the
// scheduler before an earlier one.
test.each<{ readonly name: string; readonly given: Given; readonly summary: PlanSummary }>([
  {
    name: 'scheduled: the event that the scheduler names, not the earliest',
    given: {
      task: {
        schedulingOutcome: {
          status: 'SCHEDULED',
          slack: 'YELLOW',
          firstEventStartTime: '2025-03-06T09:00:00',
        },
        zentConfig: { dueDate: '2025-03-31' },
      },
      events: [event('late', '2025-03-06T09:00:00'), event('early', '2025-03-05T09:00:00')],
    },
    summary: {
      type: 'Scheduled for',
      date: 'Tomorrow 9:00 am',
      slack: 'Not much room to defer',
      slackType: 'YELLOW',
      dueDate: '31 Mar',
      isValid: true,
      plans: [{ planId: 'plan', text: '1 hr Flexible' }],
      showDefer: true,
      showComplete: true,
      iconShapeValue: 'CALENDAR',
      iconColorValue: 'YELLOW',
      primaryAction: 'VIEW_ON_CALENDAR',
      eventId: 'late',
    },
  },
  {
    name: 'in part',
    given: {
      task: {
        schedulingOutcome: {
          status: 'UNSCHEDULED',
          partiallyScheduled: true,
          timeShortage: 90,
          unscheduledReason: 'MBL',
        },
      },
    },
    summary: {
      hot: 'Partially Scheduled',
      reason:
        'Could not schedule remaining 1 hr 30 min. Cannot find any time to schedule this task based on its required Minimum Block Length.',
      primaryAction: 'EDIT_PLAN',
    },
  },
  {
    name: 'troubles below the task come before those of its sessions',
    given: { task: { schedulingOutcome: { status: 'UNSCHEDULED', indirect: true, recurring: true } } },
    summary: { hot: 'Unscheduled', reason: 'One or more subtasks have an issue.', indirect: true },
  },
  {
    name: 'sessions without room',
    given: { task: { schedulingOutcome: { status: 'UNSCHEDULED', recurring: true } } },
    summary: {
      hot: 'Some Sessions unscheduled',
      reason: 'One or more sessions of this task are unscheduled.',
    },
  },
  {
    name: 'a backlog that the sequence causes, on hold',
    given: {
      task: {
        zentConfig: { onHold: true },
        schedulingOutcome: {
          status: 'BACKLOG',
          unscheduledReason: 'OTHER_TASK_USED_SPACE',
          sequentialLimit: true,
        },
      },
    },
    summary: {
      hot: 'On hold',
      reason:
        'Your task is in a sequence with limited time frame. There is not enough bandwidth to schedule this task given higher priority tasks.',
    },
  },
  {
    name: 'a reason without words',
    given: { task: { schedulingOutcome: { status: 'BACKLOG', unscheduledReason: 'TIGHT_SCHEDULE' } } },
    summary: { hot: 'Backlog', reason: null },
  },
  {
    name: 'far ahead',
    given: { task: { schedulingOutcome: { status: 'OUT_OF_RANGE' } } },
    summary: { hot: 'Out of Range', reason: outOfReach, iconShapeValue: 'RIGHT_ARROW' },
  },
  {
    name: 'one of two plans not seen by the scheduler yet',
    given: {
      task: { schedulingOutcome: fresh },
      plans: [flexible, { id: 'new', taskId: 'task', type: 'FIXED', end: '2025-03-07T17:00:00' }],
    },
    summary: {
      ...waiting,
      isValid: false,
      plans: [
        { planId: 'plan', text: '1 hr Flexible' },
        { planId: 'new', text: '1 hr to be completed Friday 5:00 pm' },
      ],
      primaryAction: 'DONE',
    },
  },
  {
    name: "the other task's plan is in the way",
    given: {
      task: {
        schedulingOutcome: {
          status: 'UNSCHEDULED',
          unscheduledReason: 'DEPENDENCY',
          conflictingDependencyOwner: 'other',
        },
      },
    },
    summary: { primaryAction: 'VIEW_CONFLICT', conflictingDependencyOwner: 'other' },
  },
  {
    name: 'its own plan is in the way',
    given: {
      task: {
        schedulingOutcome: {
          status: 'UNSCHEDULED',
          unscheduledReason: 'DEPENDENCY',
          conflictingDependencyOwner: 'task',
        },
      },
    },
    summary: { primaryAction: 'EDIT_PLAN' },
  },
  {
    name: "an ancestor's recurring plan",
    given: {
      task: { inheritedConfigs: { plans: ['daily'] } },
      plans: [{ id: 'daily', taskId: 'parent', recurrencePattern: { rule: 'X', ruleText: 'Every day' } }],
    },
    summary: {
      repeat: [{ planId: 'daily', text: 'Inherited: Every day' }],
      isRecurring: true,
      isValid: false,
      type: 'New-Waiting for Update Schedule',
      primaryAction: 'VIEW_SESSIONS',
    },
  },
  {
    name: 'a chip has no room',
    given: {
      task: { inheritedConfigs: { plans: ['plan'] }, schedulingOutcome: { status: 'ON_HOLD' } },
      plans: [{ ...flexible, taskId: 'parent' }],
    },
    summary: { iconShapeValue: 'BROKEN_CALENDAR', iconColorValue: 'RED' },
  },
])('$name', ({ given, summary }) => {
  // Fields that a row leaves out are not compared, but a list such as plans must match in length,
  // so a surplus line would fail.
  expect(getPlanSummary(stateOf(given), 'task')).toMatchObject(summary);
});

// The plan recurs, yet the task is no leaf because of its subtask. The action is therefore DONE,
// where the leaf with an inherited recurring plan above gets VIEW_SESSIONS.
test('the sessions of a parent are those of its subtasks', () => {
  const plans = [
    { id: 'daily', taskId: 'task', recurrencePattern: { rule: 'FREQ=DAILY', ruleText: 'Every day' } },
  ];
  // Both fields are set, as the subtask has to be found below the task.
  const subtasks = [{ id: 'sub', parent: 'task', ancestors: ['task'] }];
  const summary = getPlanSummary(stateOf({ plans, subtasks }), 'task');
  expect(summary.primaryAction).toBe('DONE');
  // A partial match would not notice a surplus type, so its absence is checked separately.
  expect(summary).not.toHaveProperty('type');
});

/**
 * Relative to the held clock: the day after it, and a day far enough away to be written as a date.
 */
const [tomorrow, nextMonth] = ['2025-03-06T00:00:00', '2025-04-10T00:00:00'];
// The wording turns on two questions: whether start and end fall on the same day, and whether that
// day is near enough to be named without "on". An end without a start always reads "by", even for
// tomorrow.
test.each<[string, Partial<Plan>]>([
  ['to be completed Tomorrow', { start: tomorrow, end: tomorrow }],
  ['to be completed on 10 Apr', { start: nextMonth, end: nextMonth }],
  ['to be completed by 10 Apr', { start: tomorrow, end: nextMonth }],
  ['to be completed by Tomorrow', { end: tomorrow }],
  ['to start from 10 Apr', { start: nextMonth, end: null }],
])('a plan "%s"', (text, period) => {
  // The plan's own 30 minutes take the place of the user's default of 60.
  const plans = [{ ...flexible, ...period, duration: { remainingTime: 30 } }];
  // Exact equality, so that no second line and no "Inherited: " can slip in.
  expect(getPlanSummary(stateOf({ plans }), 'task').plans).toEqual([
    { planId: 'plan', text: `30 min ${text}` },
  ]);
});

/**
 * A Friday, as the weekly rule below demands.
 */
const sessionId = { start: '2025-03-07' };
/**
 * Has no rule text, so the line expected under repeat can only come from the date of the session.
 */
const weekly: Plan = {
  id: 'weekly',
  taskId: 'task',
  schedulingOutcome: fresh,
  recurrencePattern: { rule: 'FREQ=WEEKLY;BYDAY=FR', optionType: 'WEEKLY_EVERY_SELECTED_DAYS' },
};
// The sessions differ in what is stored for them and in how far the scheduler got. In the case
// without room the stored outcome is also marked indirect, yet the reason speaks of the zero
// duration: a session has no subtasks to blame.
test.each<{
  readonly name: string;
  /**
   * Left out for a session that has nothing of its own.
   */
  readonly stored?: SessionException;
  /**
   * Start of the last session that was scheduled. The default, 14 March, lies after the session of
   * 7 March; 6 March lies before it and puts the session out of range.
   */
  readonly last?: string;
  readonly summary: PlanSummary;
}>([
  {
    name: 'scheduled',
    summary: {
      type: 'Scheduled for',
      date: '07 Mar',
      status: 'SCHEDULED',
      priorityLevel: { value: 3, inherited: true },
      isValid: true,
      repeat: [{ planId: 'weekly', text: '07 Mar' }],
      showSkip: true,
      primaryAction: 'DONE',
    },
  },
  {
    name: 'not reached by the scheduler',
    last: '2025-03-06',
    summary: { hot: 'Out of Range', reason: outOfReach, status: 'OUT_OF_RANGE', date: null },
  },
  {
    name: 'without room, and with a priority of its own',
    stored: {
      priority: 1e13 + 1,
      schedulingOutcome: { status: 'UNSCHEDULED', indirect: true, unscheduledReason: 'ZERO_DURATION' },
    },
    summary: {
      hot: 'Unscheduled',
      reason: "Your task has a 'zero' duration.",
      priorityLevel: { value: 1, inherited: false },
      iconShapeValue: 'BROKEN_CALENDAR',
    },
  },
  {
    name: 'skipped',
    stored: { status: 'SKIPPED', schedulingOutcome: fresh },
    summary: { hot: 'Skipped', status: null, date: null },
  },
])('a session: $name', ({ stored, last = '2025-03-14', summary }) => {
  // With an empty list the status has to come from the last session, not from a stored outcome.
  const exceptions = stored ? [{ sessionId, ...stored }] : [];
  const recurrenceInfo = { lastSession: { start: last }, exceptions };
  // This priority reads as level 3 and is inherited by a session without its own; the stored 1e13
  // + 1 reads as level 1.
  const task = { priority: 3e13 + 1, schedulingOutcome: fresh, recurrenceInfo };
  const state = stateOf({ task, plans: [weekly] });
  // Neither event nor plan is given, so the session id alone selects the description of a session.
  expect(getPlanSummary(state, 'task', null, null, sessionId)).toMatchObject(summary);
});

// The session ids disagree on purpose: the event says 7 March, the last argument 14 March, and the
// event has to win. Its start also replaces the plain date of the session, so "Friday 10:00 am"
// appears instead of "07 Mar".
test('an event speaks for its own session, also where the task is gone', () => {
  const given = event('e', '2025-03-07T10:00:00', { planId: 'weekly', sessionId });
  const state = stateOf({ task: { schedulingOutcome: fresh }, plans: [weekly], events: [given] });
  expect(getPlanSummary(state, 'task', given, null, { start: '2025-03-14' })).toMatchObject({
    sessionId,
    date: 'Friday 10:00 am',
    primaryAction: 'VIEW_ON_CALENDAR',
    eventId: 'e',
  });
  // For an unknown task nothing is described; what is left is the event and the fixed flag.
  expect(getPlanSummary(state, 'gone', given)).toEqual({ showComplete: true, event: given, eventId: 'e' });
});

// The hidden event of 1 March is passed over although it is the earliest. The member of 3 March is
// hidden too, but its bundle stands in for it and comes before the shown event of 4 March.
test('the calendar opens at the first event that it shows, or at the bundle of that one', () => {
  const events = [
    event('hidden', '2025-03-01', { dontShowOnCalendar: true }),
    event('shown', '2025-03-04', { planId: 'other' }),
    event('member', '2025-03-03', { dontShowOnCalendar: true, bundleId: 'b' }),
    { id: 'bundle', type: 'BUNDLE', bundleId: 'b' },
  ];
  // Without a plan id the events of all plans are searched.
  const find = (planId?: string) => getFirstEventForShowOnCalendar(events, 'task', planId)?.id;
  // A plan without events yields undefined, not an event of some other plan.
  expect([find(), find('other'), find('gone')]).toEqual(['bundle', 'shown', undefined]);
});
