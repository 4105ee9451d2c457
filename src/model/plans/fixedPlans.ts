import { extendDateWithDuration, isAfter, isStartOrEndOfDay } from '@/core/dates';
import type { CalendarEvent, Plan, Task } from '@/core/documents';
import { getBudgetById, getUser } from '@/core/selectors';
import { type ChangeSet, type Changes, createUpdateObject, type UpdateObject } from '@/model/changes/changes';
import { manageItemAndInheritedPropsForSubTreeChanges } from '@/model/tree/cascade';
import { getBudgetZone, getDefaultDuration } from '@/queries/taskPredicates';
import { getLength } from './appointments';
import {
  addEvent,
  addPlan,
  endsSeries,
  getDurationWith,
  getPlanAfter,
  getWork,
  getWorkAnew,
  listPlan,
  type PlanSetting,
} from './planSetting';
import { isWholeDays } from './wholeDays';

/** A plan at fixed times. Its task keeps the settings to itself from then on. */
export function manageFixedPlan(setting: PlanSetting): ChangeSet {
  const { state, task, storedPlan } = setting;
  const update = getPlanUpdate(setting);
  const plan = getPlanAfter(update);
  const isSeriesOver = endsSeries(setting);
  const changes: Partial<Task> = {
    zentConfig: {
      noInheritance: true,
      hasFixedPlan: true,
      ...(!storedPlan && listPlan(setting, plan.id)),
      ...(isSeriesOver && { recurringTask: false }),
    },
    ...getDurationWith(setting, plan),
    ...(isSeriesOver && { recurrenceInfo: null }),
  };
  const { changes: tasks } = manageItemAndInheritedPropsForSubTreeChanges(state, task, changes, {
    resetRecurrenceOf: isSeriesOver ? plan.id : undefined,
  });
  return { tasks, plans: { [plan.id]: update }, events: createEventOfPlan(setting, plan) };
}

function getPlanUpdate(setting: PlanSetting): UpdateObject<Plan> {
  const { storedPlan, start } = setting;
  const work = getWork(setting);
  const formerLength = storedPlan?.type === 'FIXED' ? getLength(storedPlan) : undefined;
  const end =
    setting.end && isAfter(setting.end, start)
      ? setting.end
      : extendDateWithDuration(start, getMinutes(setting, formerLength));
  const length = getLength({ start, end });
  // Part of an appointment can be done before it is moved.
  const remainingTime = length === formerLength ? (work.remainingTime ?? length) : length;
  const changes: Partial<Plan> = {
    type: 'FIXED',
    start,
    end,
    duration: { ...work, remainingTime },
    ...(endsSeries(setting) && { recurrencePattern: null }),
  };
  return storedPlan
    ? createUpdateObject(storedPlan, { ...changes, planChange: null, suggestionInfo: null }, 'UPDATE')
    : addPlan(setting, changes);
}

/** How long an appointment takes that comes without an end. */
function getMinutes(setting: PlanSetting, formerLength: number | undefined): number | undefined {
  const { state, storedPlan, start } = setting;
  const isOfDays = isWholeDays(storedPlan);
  if (isOfDays && isStartOrEndOfDay(start)) return formerLength;
  return (
    getWorkAnew(setting).remainingTime ||
    (isOfDays ? undefined : formerLength) ||
    getDefaultDuration(getUser(state))
  );
}

/** The block on the calendar, in the colour of the task's zone. */
function createEventOfPlan(
  { state, documents, task }: PlanSetting,
  { id, start, end }: Plan,
): Changes<CalendarEvent> {
  const budgetZoneId = getBudgetZone(task);
  const zoneColor = budgetZoneId && getBudgetById(state, budgetZoneId).color;
  return addEvent(documents, {
    name: task.name,
    ...(start && end && { start, end }),
    type: 'DYNAMIC',
    taskId: task.id,
    planId: id,
    userId: getUser(state)?.id,
    ...(budgetZoneId && { budgetZoneId }),
    ...(zoneColor && { zoneColor }),
  });
}
