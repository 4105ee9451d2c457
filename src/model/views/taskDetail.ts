/*
 * Builds the object that a detail view shows for one task, with most settings paired with a mark
 * that tells inherited from own. The exported function picks the task, hands the own config, the
 * inherited config and, for some settings, the user's preferences to the reading helpers, and
 * spreads the plan part into the same object. The plan part decides once whether own or inherited
 * plans apply and derives budgets, defer data and times from that one list. It only reads the
 * state and dispatches nothing.
 */
import type { Plan, Task, User } from '@/core/documents';
import { noItems } from '@/core/getters/field';
import { getDefaultTimeMap, getUser } from '@/core/selectors';
import type { RootState } from '@/core/store/state';
import type { DetailSnippetProps, PlanBudget, RemainingTime } from '@/core/store/viewModels';
import { isObjectEmpty } from '@/core/utils';
import { getRemainingTime } from '@/model/plans/durations';
import { getDependentTasks } from '@/model/tasks/dependencies';
import {
  getAutoPostPoneFlagsForDetailSnippet,
  getTimeMapIds,
  readFlag,
  readInheritance,
  readMinimumBlockLength,
  readSetting,
} from '@/model/tree/settingValues';
import { findPlan } from '@/queries/plans';
import { getDefaultDuration } from '@/queries/taskPredicates';
import { find } from '@/queries/tasks';
import { getPriorityLevelOfTask } from './readings';

/**
 * What holds for a task and where it comes from, for the screens that show and edit its settings. Documents
 * that are on their way into the store can be given along; plans among them count as the task's own. In a
 * multi-selection the user's preferences don't fill in what the selected tasks leave open.
 */
export function getTaskPropsForDetailSnippet(
  taskId: string,
  state: RootState,
  givenTask?: Task | null,
  givenPlans?: Plan | readonly Plan[] | null,
  isMultiSelect = false,
): DetailSnippetProps {
  // The given task wins over the stored one, so a task can be described before the store holds it.
  // With neither, the result has just the id.
  const task = givenTask ?? find(taskId, state);
  if (!task) return { id: taskId };
  const { zentConfig: own = {}, inheritedConfigs: inherited = {} } = task;
  const user = getUser(state);
  const preferences = user?.schedulingPrefs;
  const timeMapIds = getTimeMapIds(own, inherited, getDefaultTimeMap(state), isMultiSelect);
  // An own `dontSchedule` of false beats an inherited true and leaves the field undefined; with no
  // own value, an inherited true gives `{ value: true, inherited: true }`. The time map operation
  // matters only from two time maps on, so with one it is null.
  return {
    id: taskId,
    budgetZoneId: readSetting(own.budgetZoneId, inherited.budgetZoneId),
    tagIds: task.tagIds ?? noItems,
    dontSchedule:
      (own.dontSchedule ?? inherited.dontSchedule)
        ? { value: true, inherited: !own.dontSchedule }
        : undefined,
    inheritance: readInheritance(own, inherited),
    ...readPlans(task, [givenPlans ?? []].flat(), state),
    timeMapIds: timeMapIds ?? null,
    timeMapOperation:
      timeMapIds && timeMapIds.value.length > 1
        ? (readSetting(own.timeMapOperation, inherited.timeMapOperation) ?? { value: 'OR', inherited: true })
        : null,
    dueDate: readSetting(own.dueDate, inherited.dueDate),
    mbl: readMinimumBlockLength(own, inherited, preferences, isMultiSelect),
    dependencies: getDependentTasks(state, task),
    timeBlocked:
      readFlag(own.timeBlocked, inherited.timeBlocked, preferences?.timeBlocked, { isMultiSelect }) ?? null,
    completed: readFlag(own.completed, inherited.completed, undefined, { isFalseUnset: true }),
    noBuffer: readFlag(own.noBuffer, inherited.noBuffer, !preferences?.bufferOptions?.type),
    priorityLevel: getPriorityLevelOfTask(own, inherited, task.priority),
    ...getAutoPostPoneFlagsForDetailSnippet(task, user),
  };
}

/** What the view model tells about the task's plans, or without any of its own about the inherited ones. */
function readPlans(
  storedTask: Task,
  givenPlans: readonly Plan[],
  state: RootState,
): Pick<DetailSnippetProps, 'plans' | 'planBudgets' | 'autoDeferData' | 'duration'> {
  // The set drops duplicates and keeps the stored ids first: stored a and b with given b and c
  // make a, b, c.
  const ownIds = [...new Set([...(storedTask.zentConfig?.plans ?? []), ...givenPlans.map(({ id }) => id)])];
  const inherited = ownIds.length === 0;
  // A single own plan hides all inherited ones; the two lists are never mixed.
  const ids = inherited ? (storedTask.inheritedConfigs?.plans ?? noItems) : ownIds;
  // A copy, so the stored task stays unchanged while the time calculation sees the given plans as
  // the task's own.
  const task = { ...storedTask, zentConfig: { ...storedTask.zentConfig, plans: ownIds } };
  const planBudgets: PlanBudget[] = [];
  const autoDeferData: Record<string, Readonly<Record<string, unknown>>> = {};
  const duration: Record<string, RemainingTime> = {};
  for (const planId of ids) {
    const given = givenPlans.find(({ id }) => id === planId);
    // A given plan replaces the stored one with the same id. If neither exists, the plan adds no
    // budgets but still gets an entry in `duration`.
    const plan = given ?? findPlan(planId, state);
    for (const budget of plan?.budgets ?? []) {
      planBudgets.push(inherited ? { ...budget, inherited } : { ...budget, inherited, planId });
    }
    if (!inherited && plan?.planChange?.auto) autoDeferData[planId] = plan.planChange;
    duration[planId] = getRemainingTime(task.id, planId, state, task, given);
  }
  const ownTime = getRemainingTime(task.id, null, state, task);
  // `duration` has one entry per plan id plus one under the task's own id for the time outside any
  // plan. An empty result there is replaced by the user's default duration, marked as inherited.
  duration[task.id] = isObjectEmpty(ownTime) ? getDefaultTime(getUser(state)) : ownTime;
  return {
    plans: ids.length > 0 ? { value: ids, inherited } : noItems,
    planBudgets,
    autoDeferData,
    duration,
  };
}

const getDefaultTime = (user: User | null): RemainingTime => ({
  remainingTime: getDefaultDuration(user),
  inherited: true,
});
