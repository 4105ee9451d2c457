import { weakMapMemoize } from '@reduxjs/toolkit';
import type { Plan, Task } from '@/core/documents';
import { noItems } from '@/core/getters/field';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import type { ById, RootState } from '@/core/store/state';
import { isObjectEmpty } from '@/core/utils';
import { DeviceKind } from '@/core/vocabulary';
import { getAllDirectPlans } from './plans';
import { getTimeMaps, inTrashTask } from './taskPredicates';
import { getActiveTasksMap, getChildren, getCompletedTasksMap } from './tasks';

type TaskId = string | null | undefined;

/** On equal ids the completed task. */
export const getMapOfAllTasks = (state: RootState): ById<Task> =>
  mergeMaps(getActiveTasksMap(state), getCompletedTasksMap(state));

const mergeMaps = weakMapMemoize(
  (active: ById<Task>, completed: ById<Task>): ById<Task> =>
    isObjectEmpty(completed) ? active : Object.assign(Object.create(null), active, completed),
);

export const getLastChildItem = (taskId: TaskId, state: RootState): Task | undefined =>
  getChildren(taskId, state).at(-1);

export const isTrashed = inTrashTask;

/** The phone's client takes the web's branches wherever data access tells devices apart. */
export const getDevice = (_state?: RootState): DeviceKind => DeviceKind.WEB;

export function searchByTitleOrDescription(tasks: readonly Task[], term: string): readonly Task[] {
  if (!term.trim()) return noItems;
  const wanted = term.toLowerCase();
  return tasks.filter(({ name, shortNote }) =>
    [name, shortNote].some((text) => text?.toLowerCase().includes(wanted)),
  );
}

type MaybeTask = Task | null | undefined;

export const hasDirectRecurringPlan = (task: MaybeTask): boolean => Boolean(task?.zentConfig?.recurringTask);
export const isInheritedCompleted = (task: MaybeTask): boolean => Boolean(task?.inheritedConfigs?.completed);

/** The time maps that hold for the task: the default one where none is set. None until that one has arrived. */
export function getRelatedTimeMaps(task: MaybeTask): readonly string[] {
  const { defaultTimeMapId } = ShareCodeValues;
  if (!task || !defaultTimeMapId) return noItems;
  const timeMaps = getTimeMaps(task);
  return timeMaps.length > 0 ? timeMaps : [defaultTimeMapId];
}

export const getDirectDynamicPlans = (taskId: string, state: RootState): readonly Plan[] =>
  getAllDirectPlans(taskId, state).filter(({ type }) => type === 'DYNAMIC');

/** The task's plans among the given ones, which can be a command's working list. */
export const getTaskPlans = (task: Task, plans: readonly Plan[]): Plan[] =>
  plans.filter(({ taskId }) => taskId === task.id);
