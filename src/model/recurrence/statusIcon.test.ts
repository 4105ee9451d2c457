/*
 * Runs one table of cases through getIconShapeAndColor, which looks at the session first, then the
 * plan, then the task. Shape, colour and event start are joined into one text, so an empty text
 * means that no icon applies.
 */
import { expect, test } from 'vitest';
import type { Plan, SchedulingOutcome, SessionId, Task } from '@/core/documents';
import { getIconShapeAndColor } from './statusIcon';

/**
 * Has the plan itself, so even without an outcome it shows the dim calendar.
 */
const owner = (schedulingOutcome?: SchedulingOutcome): Task => ({
  id: 'owner',
  zentConfig: { plans: ['plan'] },
  schedulingOutcome,
});
/**
 * Has the plan from an ancestor, so it gets the chip shapes, and no icon until there is a status.
 */
const follower = (schedulingOutcome?: SchedulingOutcome): Task => ({
  id: 'follower',
  inheritedConfigs: { plans: ['plan'] },
  schedulingOutcome,
});
const planWith = (schedulingOutcome?: SchedulingOutcome): Plan => ({ id: 'plan', schedulingOutcome });
/**
 * The exception exists even without an outcome, which separates a stored session from one with a
 * verdict.
 */
const session = (schedulingOutcome?: SchedulingOutcome): Task => ({
  id: 'task',
  recurrenceInfo: { exceptions: [{ sessionId: { start: '2025-03-05' }, schedulingOutcome }] },
});
const outOfBudget = 'OUT_OF_BUDGET';

// A missing status is tested before `invalid`, hence plain grey for what isn't scheduled yet,
// while an invalid verdict with a status turns light grey whatever its slack. SCHEDULED has no
// shape for an exceeded budget, so that case ends with neither shape nor colour. An empty session
// id doesn't count as a session, and the task decides.
test.each<{ name: string; task?: Task; plan?: Plan; id?: SessionId; icon: string }>([
  {
    name: 'a task without plans',
    task: { id: 'task', schedulingOutcome: { status: 'SCHEDULED' } },
    icon: '',
  },
  { name: 'not scheduled yet', task: owner({ invalid: true }), icon: 'DIM_CALENDAR GREY' },
  { name: 'little room', task: owner({ status: 'SCHEDULED', slack: 'YELLOW' }), icon: 'CALENDAR YELLOW' },
  { name: 'unknown room', task: owner({ status: 'SCHEDULED' }), icon: 'CALENDAR' },
  {
    name: 'a flexible verdict out of date',
    task: owner({ status: 'SCHEDULED', slack: 'RED', flexible: true, invalid: true }),
    icon: 'FLEXIBLE LIGHT_GREY',
  },
  {
    name: 'no budget left',
    task: owner({ status: 'UNSCHEDULED', unscheduledReason: outOfBudget }),
    icon: 'HAND GREY',
  },
  { name: 'no time left', task: owner({ status: 'UNSCHEDULED' }), icon: 'BROKEN_CALENDAR RED' },
  {
    name: 'scheduled in spite of the budget',
    task: owner({ status: 'SCHEDULED', slack: 'GREEN', unscheduledReason: outOfBudget }),
    icon: '',
  },
  {
    name: "an ancestor's plan, scheduled",
    task: follower({ status: 'SCHEDULED', slack: 'GREEN', firstEventStartTime: '2025-03-05T09:00:00' }),
    icon: 'EVENT_CHIP GREEN 2025-03-05T09:00:00',
  },
  { name: "an ancestor's plan on hold", task: follower({ status: 'ON_HOLD' }), icon: 'UNSCHEDULED_CHIP RED' },
  { name: "an ancestor's plan, not scheduled yet", task: follower(), icon: '' },
  {
    name: 'a plan in the backlog',
    task: follower(),
    plan: planWith({ status: 'BACKLOG' }),
    icon: 'RIGHT_ARROW GREY',
  },
  { name: 'the plan of another task', task: { id: 'task' }, plan: planWith({ status: 'BACKLOG' }), icon: '' },
  {
    name: 'a session with a verdict',
    task: session({}),
    id: { start: '2025-03-05' },
    icon: 'CALENDAR GREEN',
  },
  { name: 'a session without one', task: session(), id: { start: '2025-03-05' }, icon: '' },
  { name: 'an empty session id', task: owner(), id: {}, icon: 'DIM_CALENDAR GREY' },
])('$name: "$icon"', ({ task, plan, id, icon }) => {
  // The start of the first event isn't passed, so it is taken from the task's own outcome.
  const { iconShapeValue, iconColorValue, eventStart } = getIconShapeAndColor(task, plan, id);
  expect([iconShapeValue, iconColorValue, eventStart].filter(Boolean).join(' ')).toBe(icon);
});
