/*
 * Gathers what the popup says about a task, taking either the path for a whole task or plan or the
 * path for one session of a recurring task. Both paths give a record of the same shape, from which
 * the primary action is then derived and laid over it. The records are built from spreads whose
 * order matters: a later entry replaces an earlier one, which is how "On hold" or "Skipped"
 * displaces another headline. The state is only read.
 */
import { getFormattedDate } from '@/core/dates';
import type { CalendarEvent, Plan, SchedulingOutcome, SessionId, Task, User } from '@/core/documents';
import { noEntries, noItems } from '@/core/getters/field';
import { isRecurring } from '@/core/getters/plan';
import { isSession } from '@/core/getters/session';
import { getUser } from '@/core/selectors';
import type { RootState } from '@/core/store/state';
import { isObjectEmpty } from '@/core/utils';
import { IconShapeValue, SchedulingStatus, SessionStatus, SlackColor } from '@/core/vocabulary';
import { ServiceMessages } from '@/model/changes/messages';
import { getFirstStart } from '@/model/plans/firstStarts';
import { getSessionProps } from '@/model/recurrence/exceptions';
import { convertSessionIdToClearTextOfDate } from '@/model/recurrence/labels';
import { getShapeAndStatusAccordingLastSessionInScheduling } from '@/model/recurrence/status';
import { getIconShapeAndColor } from '@/model/recurrence/statusIcon';
import { indexOf } from '@/queries/index/sharedIndex';
import { getRecurringPlan } from '@/queries/planReadings';
import { findPlan } from '@/queries/plans';
import { getLevelOfNumber } from '@/queries/priorities/numbers';
import { isLeaveWithCheckActiveSubTasks } from '@/queries/subtasks';
import { getTimeBlocked, hasDirectPlan, hasPlanInDirectPlan } from '@/queries/taskPredicates';
import { find } from '@/queries/tasks';
import { getPlanPropsForPlanSummery } from './planLine';
import { getPrimaryActionForPlanSummary } from './planSummaryAction';
import type { PlanLine, PlanSummary } from './planSummaryRecord';
import { getPriorityLevelOfTask } from './readings';
import { describeObstacle, missedPlan, type Obstacle, outOfRange } from './unscheduledReasons';

export { getFirstEventForShowOnCalendar } from './planSummaryAction';
export { type PlanSummary, PrimaryActionType } from './planSummaryRecord';

/** What the popup tells about a task, one of its plans, one of its events or one session. */
export function getPlanSummary(
  state: RootState,
  taskId: string | null | undefined,
  event?: CalendarEvent | null,
  plan?: Plan | null,
  givenSessionId?: SessionId | null,
): PlanSummary {
  // The session of the event comes first; an id that is no session is passed over.
  const sessionId = [event?.sessionId, givenSessionId].find(isSession);
  const task = find(taskId, state);
  // Without a task only the fields added below remain, so the caller still gets a record.
  const summary = task ? describe(state, task, event, plan, sessionId) : {};
  return {
    ...summary,
    showComplete: true,
    ...(event && { event, eventId: event.id }),
    // The chip has no room in the popup.
    ...(summary.iconShapeValue === IconShapeValue.UNSCHEDULED_CHIP && {
      iconShapeValue: IconShapeValue.BROKEN_CALENDAR,
    }),
  };
}

/**
 * The action needs the finished description, so it is worked out second, and its fields replace
 * those of the same name.
 */
function describe(
  state: RootState,
  task: Task,
  event: CalendarEvent | null | undefined,
  plan: Plan | null | undefined,
  sessionId: SessionId | undefined,
): PlanSummary {
  const known = sessionId
    ? getPlanSummeryOfRecurringSession(task, event, state, sessionId)
    : describeTask(state, task, plan);
  const events = indexOf(state).eventsOf(task.id);
  const isLeaf = isLeaveWithCheckActiveSubTasks(task, state);
  const summary = { ...known, ...getPrimaryActionForPlanSummary(events, known, sessionId, isLeaf) };
  // For a session evenStart is set only from an event. Its time is more exact than the date of the
  // session, "Friday 10:00 am" instead of "07 Mar", but a session with a headline keeps its empty
  // date.
  return sessionId && !summary.hot && summary.evenStart
    ? { ...summary, date: getFormattedDate(summary.evenStart) }
    : summary;
}

/**
 * A given plan supplies outcome and first start only if it is the task's own. For an inherited
 * plan those of the task are used, while the plan lines still show the given plan.
 */
function describeTask(state: RootState, task: Task, plan: Plan | null | undefined): PlanSummary {
  const { zentConfig: own = noEntries, inheritedConfigs: inherited = noEntries } = task;
  const isOwnPlan = hasPlanInDirectPlan(plan?.id, task);
  const outcome: SchedulingOutcome = (isOwnPlan ? plan : task)?.schedulingOutcome ?? noEntries;
  const firstStart = getFirstStart(state, task, isOwnPlan && plan ? plan : undefined);
  const { repeat, ...lines } = describePlans(state, task, plan, outcome);
  // The hold comes after success and obstacle: a task in the backlog then reads "On hold" but
  // keeps the reason for the backlog. With at least one recurring line, the defer flag and the
  // icon are left out.
  return {
    priorityLevel: getPriorityLevelOfTask(own, inherited, task.priority),
    taskId: task.id,
    ...(isOwnPlan && { planId: plan?.id }),
    schedulingOutcome: outcome,
    status: outcome.status,
    indirect: outcome.indirect ?? false,
    evenStart: firstStart,
    unscheduledReason: outcome.unscheduledReason,
    dueDate: (own.dueDate && getFormattedDate(own.dueDate)) || null,
    ...(outcome.status === SchedulingStatus.SCHEDULED
      ? describeSuccess(outcome, firstStart, task, getUser(state))
      : describeObstacle(outcome)),
    ...((own.onHold || inherited.onHold) && { hot: 'On hold' }),
    ...lines,
    repeat,
    ...(repeat.length > 0
      ? { isRecurring: true }
      : { showDefer: true, ...getIconShapeAndColor(task, plan, null, firstStart) }),
  };
}

const slackTexts: Readonly<Record<string, string>> = {
  [SlackColor.RED]: ServiceMessages.infoSlackRed,
  [SlackColor.GREEN]: ServiceMessages.infoSlackGreen,
  [SlackColor.YELLOW]: ServiceMessages.infoSlackYellow,
};

function describeSuccess(
  { slack }: SchedulingOutcome,
  firstStart: string | undefined,
  task: Task,
  user: User | null,
): PlanSummary {
  // A colour without a text gives a null slack and no slackType; without a colour both keys are
  // missing.
  const slackText = slackTexts[slack ?? ''];
  return {
    type: getTypeOfScheduled(task, user),
    date: (firstStart && getFormattedDate(firstStart)) || null,
    ...(slack && { slack: slackText ?? null }),
    ...(slackText && { slackType: slack }),
  };
}

const getTypeOfScheduled = (task: Task, user: User | null): string =>
  getTimeBlockValueForTask(task, user) ? 'Time Blocked' : 'Scheduled for';

/**
 * A false set on the task counts and beats a true preference of the user; the preference is asked
 * only where the task has no value.
 */
export const getTimeBlockValueForTask = (
  task: Task | null | undefined,
  user: User | null | undefined,
): boolean => getTimeBlocked(task) ?? user?.schedulingPrefs?.timeBlocked ?? false;

/**
 * A missing outcome is not up to date, an empty one is; describePlans deals with the empty one
 * itself.
 */
const isUpToDate = (outcome: SchedulingOutcome | null | undefined): boolean =>
  Boolean(outcome && !outcome.invalid);

/** The given plan, else the task's own ones, else those that it follows. */
function describePlans(
  state: RootState,
  task: Task,
  givenPlan: Plan | null | undefined,
  outcome: SchedulingOutcome,
): { readonly plans: readonly PlanLine[]; readonly repeat: readonly PlanLine[]; readonly isValid: boolean } {
  // Ids whose plan is not found drop out and do not count below.
  const listed = givenPlan ? [givenPlan] : getPlanIds(task).flatMap((id) => findPlan(id, state) ?? []);
  const plans: PlanLine[] = [];
  const repeat: PlanLine[] = [];
  // A recurring plan without rule text gets no line in either list, yet its outcome still bears on
  // isValid.
  for (const plan of listed) {
    const { recurring, normal } = getPlanPropsForPlanSummery(plan, task, state);
    if (recurring) repeat.push({ planId: plan.id, text: recurring });
    else if (normal) plans.push({ planId: plan.id, text: normal });
  }
  // An empty outcome is acceptable only where no plan is listed; with a plan it means that the
  // scheduler has not answered yet.
  const isKnown = isUpToDate(outcome) && (listed.length === 0 || !isObjectEmpty(outcome));
  // With a given plan the outcome passed in decides alone. Otherwise one new plan is enough to
  // make the whole summary invalid, even beside a plan that is up to date.
  const isValid =
    isKnown && (Boolean(givenPlan) || listed.every(({ schedulingOutcome }) => isUpToDate(schedulingOutcome)));
  return { plans, repeat, isValid };
}

/**
 * Own plans replace the inherited ones; the two are not mixed.
 */
const getPlanIds = (task: Task): readonly string[] =>
  (hasDirectPlan(task) ? task.zentConfig?.plans : task.inheritedConfigs?.plans) ?? noItems;

/**
 * Combines what is stored for this session with what its place relative to the last scheduled
 * session suggests. The stored outcome takes precedence for the status, the icon follows the
 * expectation.
 */
function getPlanSummeryOfRecurringSession(
  task: Task,
  event: CalendarEvent | null | undefined,
  state: RootState,
  sessionId: SessionId,
): PlanSummary {
  const plan = getRecurringPlan(task, state);
  const { exception } = getSessionProps(task, sessionId);
  // Undefined means that nothing is stored for the session, an empty record that something is
  // stored but without an outcome.
  const outcome = exception && (exception.schedulingOutcome ?? noEntries);
  const expected = plan && getShapeAndStatusAccordingLastSessionInScheduling(task, plan, sessionId);
  const isSkipped = exception?.status === SessionStatus.SKIPPED;
  // A skipped session has no status, even if its stored outcome says SCHEDULED, and so gets no
  // type below either.
  const status = isSkipped ? null : outcome?.status || expected?.status || SchedulingStatus.SCHEDULED;
  // The stored obstacle overlays the expected one, and "Skipped" replaces only the headline.
  const obstacle: Obstacle = {
    ...describeExpectation(expected?.status),
    // Sessions have neither subtasks nor sessions of their own.
    ...(outcome && describeObstacle({ ...outcome, indirect: false, recurring: false })),
    ...(isSkipped && { hot: 'Skipped' }),
  };
  const label = convertSessionIdToClearTextOfDate(sessionId, plan?.recurrencePattern);
  // Serves the repeat line alone, which appears only if the first listed plan recurs.
  const firstPlan = findPlan(getPlanIds(task)[0], state);
  // For isValid a session without a stored outcome is acceptable, but task and plan must each have
  // one that is not invalid. Any headline empties the date.
  return {
    taskId: task.id,
    sessionId,
    showDefer: true,
    showSkip: true,
    showComplete: true,
    priorityLevel: exception?.priority
      ? { value: getLevelOfNumber(exception.priority), inherited: false }
      : { value: task.priority ? getLevelOfNumber(task.priority) : null, inherited: true },
    iconShapeValue: expected?.iconShapeValue,
    iconColorValue: expected?.iconColorValue,
    ...(outcome && {
      schedulingOutcome: outcome,
      indirect: outcome.indirect ?? false,
      unscheduledReason: outcome.unscheduledReason,
    }),
    status,
    ...obstacle,
    isValid: !outcome?.invalid && isUpToDate(task.schedulingOutcome) && isUpToDate(plan?.schedulingOutcome),
    ...(status === SchedulingStatus.SCHEDULED && { type: getTypeOfScheduled(task, getUser(state)) }),
    date: obstacle.hot ? null : label,
    ...(event && { evenStart: event.start }),
    plans: noItems,
    repeat: firstPlan && isRecurring(firstPlan) ? [{ planId: firstPlan.id, text: label }] : noItems,
  };
}

/** For a session that the scheduler has not reached, or whose time is over. */
function describeExpectation(status: string | undefined): Obstacle {
  // Any other status, or none, adds nothing, which leaves the obstacle to the stored outcome.
  if (status === SchedulingStatus.OUT_OF_RANGE) return outOfRange;
  return status === SchedulingStatus.MISSED_PLAN ? missedPlan : {};
}
