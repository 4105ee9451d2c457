import { convertToValidDateFormat, isBeforeNow, isBeforeToday } from '@/core/dates';
import type { CalendarEvent, Plan, Task } from '@/core/documents';
import { isRecurring } from '@/core/getters/plan';
import { getUser } from '@/core/selectors';
import { isDeepEqual, isObjectEmpty, removeEmpty } from '@/core/utils';
import { RecurringEndType } from '@/core/vocabulary';
import {
  type ChangeSet,
  type Changes,
  createUpdateObject,
  type ServiceTexts,
  type UpdateObject,
} from '@/model/changes/changes';
import { createPatternFromRecurringComponentData } from '@/model/recurrence/pattern';
import { getMessageOfPattern } from '@/model/recurrence/ruleText';
import { manageItemAndInheritedPropsForSubTreeChanges } from '@/model/tree/cascade';
import type { Documents } from '@/platform/documents/types';
import {
  addEvent,
  addPlan,
  endsSeries,
  getDurationWith,
  getPlanAfter,
  getWorkAnew,
  listPlan,
  type PlanSetting,
} from './planSetting';

/** A plan that leaves the time to the scheduler: with dates, with a start alone, for any time, or recurring. */
export function manageDynamicPlans(setting: PlanSetting): ChangeSet & ServiceTexts {
  const { state, documents, task, storedPlan, otherPlans } = setting;
  const isRecurringPlan = setting.action === 'HAS_RECURRING_PLAN';
  const series = isRecurringPlan ? getRecurringProps(setting) : undefined;
  if (series?.error !== undefined) return { error: series.error };

  const update = storedPlan
    ? editPlan(setting, storedPlan, series?.plan)
    : addFlexiblePlan(setting, series?.plan);
  const plan = getPlanAfter(update);
  const hasFixedPlan = otherPlans.some(({ type }) => type === 'FIXED');
  const isNewPattern = series?.isNew || endsSeries(setting);
  const changes: Partial<Task> = {
    zentConfig: {
      ...(!storedPlan && listPlan(setting, plan.id)),
      recurringTask: isRecurringPlan,
      hasFixedPlan,
      ...(otherPlans.length > 0 && { noInheritance: true }),
    },
    ...getDurationWith(setting, plan),
    ...(isNewPattern && { recurrenceInfo: null }),
  };
  const isPassedDown = !storedPlan || isNewPattern;
  const tasks = isPassedDown
    ? manageItemAndInheritedPropsForSubTreeChanges(state, task, changes, {
        resetRecurrenceOf: isNewPattern ? plan.id : undefined,
      }).changes
    : { [task.id]: createUpdateObject(task, changes, 'UPDATE') };
  return { tasks, plans: { [plan.id]: update }, events: createFakeEventForPlan(documents, plan, task) };
}

function editPlan(setting: PlanSetting, plan: Plan, series: Partial<Plan> | undefined): UpdateObject<Plan> {
  const changes: Plan = {
    ...plan,
    ...(plan.duration && { duration: null }),
    ...getDuration(setting),
    type: 'DYNAMIC',
    start: setting.start,
    end: setting.end,
    planChange: null,
    suggestionInfo: null,
    ...(endsSeries(setting) && { recurrencePattern: null }),
    ...series,
  };
  return createUpdateObject(plan, changes, 'UPDATE');
}

export const addFlexiblePlan = (setting: PlanSetting, series?: Partial<Plan>): UpdateObject<Plan> =>
  addPlan(setting, { ...getDuration(setting), ...series });

/** No field where the default holds. */
function getDuration(setting: PlanSetting): Pick<Plan, 'duration'> {
  const duration = getWorkAnew(setting);
  return isObjectEmpty(duration) ? {} : { duration };
}

interface Series {
  readonly error?: undefined;
  readonly plan: Pick<Plan, 'start' | 'end' | 'recurrencePattern'>;
  /** What is known about the sessions so far doesn't apply to it. */
  readonly isNew: boolean;
}

export function getRecurringProps({
  state,
  storedPlan,
  recurrence,
}: PlanSetting): Series | { readonly error: string } {
  const { error, recurrencePattern } = createPatternFromRecurringComponentData(getUser(state), recurrence);
  if (error !== undefined) return { error };
  const { ruleText: _text, ...storedPattern } = storedPlan?.recurrencePattern ?? {};
  const isNew = !isDeepEqual(removeEmpty(recurrencePattern), storedPattern);
  const { start, endType, endValue } = recurrence ?? {};
  const isOver = endType === RecurringEndType.END_UNTIL_DATE && isBeforeNow(endValue);
  // The days that are past were those of the former rule.
  const startsToday =
    isRecurring(storedPlan) &&
    storedPattern.rule !== recurrencePattern.rule &&
    isBeforeToday(start) &&
    !isOver;
  return {
    isNew,
    plan: {
      start: startsToday ? convertToValidDateFormat() : start,
      end: null,
      recurrencePattern: isNew
        ? { ...recurrencePattern, ruleText: getMessageOfPattern(recurrencePattern) }
        : storedPlan?.recurrencePattern,
    },
  };
}

/** Stands on the last day of a plan until the scheduler finds a time for it. */
export function createFakeEventForPlan(documents: Documents, plan: Plan, task: Task): Changes<CalendarEvent> {
  if (!plan.end || isRecurring(plan)) return {};
  return addEvent(documents, {
    taskId: task.id,
    planId: plan.id,
    userId: plan.userId,
    name: task.name ?? null,
    hyperlink: task.hyperlink ?? null,
    captureType: task.captureType ?? null,
    type: 'UNSCHEDULED',
    start: plan.end,
    end: plan.end,
    allDay: true,
    dontShowOnCalendar: true,
    bundleId: null,
  });
}
