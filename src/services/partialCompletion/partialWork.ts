import { extendDateWithDuration } from '@/core/dates';
import type { Plan, SessionId, Task, WorkDuration } from '@/core/documents';
import { isRecurring } from '@/core/getters/plan';
import { isSession } from '@/core/getters/session';
import { getUser } from '@/core/selectors';
import type { RootState } from '@/core/store/state';
import {
  addChangeSets,
  type ChangeSet,
  createUpdateObject,
  type ServiceTexts,
} from '@/model/changes/changes';
import { ServiceMessages } from '@/model/changes/messages';
import { getDuration, updateTaskDurationInPlanChanges } from '@/model/plans/durations';
import { deletePlanOrDueDate } from '@/model/plans/removePlans';
import { getSessionProps } from '@/model/recurrence/exceptions';
import { replaceException } from '@/model/recurrence/replaceException';
import { replaceWorkOfSession } from '@/model/recurrence/sessionWork';
import { markComplete } from '@/model/tasks/completion';
import type { Documents } from '@/platform/documents/types';
import { withChanges } from '@/queries/index/workingState';
import { findPlan, getAllDirectPlans } from '@/queries/plans';
import { isLeaveWithCheckActiveSubTasks } from '@/queries/subtasks';
import { getDefaultDuration } from '@/queries/taskPredicates';
import { find } from '@/queries/tasks';
import { applyActionOnSelectedSessions } from '@/services/sessions/sessions';

type MaybeDuration = WorkDuration | null | undefined;

/** Moves minutes from what is to do to what is done, or back. */
export function applyCompletionTimeOnDuration(
  duration: MaybeDuration,
  minutes: number,
  isCompleting: boolean,
): WorkDuration {
  const done = isCompleting ? minutes : -minutes;
  return {
    remainingTime: Math.max(0, (duration?.remainingTime ?? 0) - done),
    completedTime: Math.max(0, (duration?.completedTime ?? 0) + done),
  };
}

export interface WorkDone {
  readonly planId?: string | null | undefined;
  readonly sessionId?: SessionId | null | undefined;
  readonly minutes: number;
  /** False takes the minutes back. */
  readonly isCompleting: boolean;
}

/** Does part of the work of a task, of one of its own plans or of a session. Parents have none of their own. */
export function partialComplete(
  state: RootState,
  task: Task,
  { planId, sessionId, minutes, isCompleting }: WorkDone,
): ChangeSet {
  if (!isLeaveWithCheckActiveSubTasks(task, state)) return { tasks: {}, plans: {}, events: {} };
  const defaultTime = getDefaultDuration(getUser(state));
  /** Where no time is set, the default is what there was to do. Only minutes that are there can move. */
  const move = (duration: MaybeDuration) => {
    const remainingTime = duration?.remainingTime ?? defaultTime;
    const there = (isCompleting ? remainingTime : duration?.completedTime) ?? 0;
    const moved = Math.min(minutes, there);
    return applyCompletionTimeOnDuration({ ...duration, remainingTime }, moved, isCompleting);
  };

  if (isSession(sessionId)) {
    const worked = move(getDuration(state, task.id, null, sessionId));
    return { ...replaceWorkOfSession(task, sessionId, worked, getUser(state)), plans: {}, events: {} };
  }
  const plans = getAllDirectPlans(task.id, state);
  const plan = findWorkedPlan(plans, planId, isCompleting);
  if (!plan || isRecurring(plan)) {
    return { ...setDurationOfTask(task, move(task.duration)), plans: {}, events: {} };
  }
  return { ...setDurationOfPlan(state, task, plan, move(plan.duration)), events: {} };
}

/** The plan for which a block was placed can be gone. Its work counts for another one then. */
const findWorkedPlan = (plans: readonly Plan[], planId: string | null | undefined, isCompleting: boolean) =>
  plans.find(({ id }) => id === planId) ??
  (isCompleting ? undefined : plans.find(({ duration }) => duration?.completedTime)) ??
  plans[0];

const setDurationOfTask = (task: Task, duration: WorkDuration): Required<Pick<ChangeSet, 'tasks'>> => ({
  tasks: { [task.id]: createUpdateObject<Task>(task, { duration }, 'UPDATE') },
});

/** And for the task what its plans add up to. */
function setDurationOfPlan(
  state: RootState,
  task: Task,
  plan: Plan,
  duration: WorkDuration,
): Required<Pick<ChangeSet, 'tasks' | 'plans'>> {
  const plans = getAllDirectPlans(task.id, state);
  const defaultTime = getDefaultDuration(getUser(state));
  const ofTask = updateTaskDurationInPlanChanges(task, defaultTime, plans, { ...plan, duration });
  return {
    ...setDurationOfTask(task, ofTask),
    plans: { [plan.id]: createUpdateObject<Plan>(plan, { duration }, 'UPDATE') },
  };
}

/** What the user says about the work on a task, on one of its own plans or on a session. In minutes. */
export interface ReportedWork {
  readonly planId?: string | null | undefined;
  readonly sessionId?: SessionId | null | undefined;
  readonly remaining: number | null | undefined;
  readonly completedToday?: number | null | undefined;
}

export function updateCompletedAndRemaining(
  state: RootState,
  documents: Documents,
  taskId: string,
  { planId, sessionId, remaining, completedToday = 0 }: ReportedWork,
): ChangeSet & ServiceTexts {
  const task = find(taskId, state);
  if (!task || !isNumber(remaining) || !isNumber(completedToday)) return {};
  if (!isLeaveWithCheckActiveSubTasks(task, state)) {
    return { error: ServiceMessages.errorUpdateDurationForParent };
  }
  const report = (duration: MaybeDuration): WorkDuration => ({
    ...addCompletedTodayToCompletedTime(completedToday, duration),
    remainingTime: remaining,
  });

  if (isSession(sessionId)) {
    if (remaining === 0) {
      const change = { status: 'COMPLETED', action: 'COMPLETE' } as const;
      return applyActionOnSelectedSessions(state, taskId, {
        ...change,
        planId,
        sessionIds: [sessionId],
        task,
      });
    }
    const { exception } = getSessionProps(task, sessionId);
    const { isOfTask: _given, ...duration } = report(exception?.duration);
    return replaceException(task, { sessionId, ...exception, duration });
  }

  const plans = getAllDirectPlans(taskId, state);
  const plan = plans.length > 1 ? plans.find(({ id }) => id === planId) : plans[0];
  if (plans.length > 1 && !plan) return { error: ServiceMessages.errorDataIntegrity };
  if (isRecurring(plan ?? findPlan(task.inheritedConfigs?.plans?.[0], state))) {
    return { error: ServiceMessages.errorUpdateDurationForRecurring };
  }
  if (!plan) return setDurationOfTask(task, report(task.duration));
  const isFixed = plan.type === 'FIXED';
  if (isFixed && remaining === 0) return finishPlan(state, task, plan, completedToday);
  const worked = setDurationOfPlan(state, task, plan, report(plan.duration));
  if (worked.tasks[taskId]?.changes.duration?.remainingTime === 0) {
    return markComplete(state, documents, [task]);
  }
  const end = isFixed && extendDateWithDuration(plan.start, remaining);
  return end
    ? addChangeSets(worked, { plans: { [plan.id]: createUpdateObject(plan, { end }, 'UPDATE') } })
    : worked;
}

/** A fixed plan is over when nothing is left to do for it. What was done stays with the task. */
function finishPlan(state: RootState, task: Task, plan: Plan, minutes: number): ChangeSet & ServiceTexts {
  const duration = addCompletedTodayToCompletedTime(minutes, plan.duration);
  const worked = minutes > 0 ? setDurationOfPlan(state, task, plan, duration) : {};
  const removed = deletePlanOrDueDate(withChanges(state, worked), task.id, { planId: plan.id });
  return removed.error ? removed : { ...removed, ...addChangeSets(worked, removed) };
}

const isNumber = (value: unknown): value is number => typeof value === 'number' && !Number.isNaN(value);

export function addCompletedTodayToCompletedTime(minutes: number, duration: MaybeDuration): WorkDuration {
  if (minutes <= 0) return { ...duration };
  return { ...duration, completedTime: (duration?.completedTime ?? 0) + minutes };
}
