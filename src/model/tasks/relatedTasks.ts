import type { Tag, Task, TimeMap } from '@/core/documents';
import { noItems } from '@/core/getters/field';
import type { RootState } from '@/core/store/state';
import { type Changes, createUpdateObject } from '@/model/changes/changes';
import {
  getRelatedTaskForBudget,
  getRelatedTaskForTag,
  getRelatedTaskForTimeMap,
} from '@/queries/relatedTasks';
import { changeEachTask } from './taskChanges';

/** What deleting a tag does to the tasks that carry it. Subtasks don't take tags over, so it ends there. */
export const applyDeleteTagOnRelatedTasks = (state: RootState, { id }: Tag): Changes<Task> =>
  Object.fromEntries(
    getRelatedTaskForTag(id, state).map((task) => {
      const tagIds = (task.tagIds ?? noItems).filter((tagId) => tagId !== id);
      return [task.id, createUpdateObject<Task>(task, { tagIds }, 'UPDATE')];
    }),
  );

/** What deleting a zone does to its tasks and to the subtasks that take it over. */
export const applyDeletedBudgetOnRelatedTasks = (state: RootState, zoneId: string): Changes<Task> =>
  changeSettings(state, getRelatedTaskForBudget(zoneId, state), () => ({ budgetZoneId: null }));

/** What deleting a time map does to its tasks and to the subtasks that take it over. */
export const applyDeleteTimeMapOnRelatedTasks = (
  state: RootState,
  { id }: Pick<TimeMap, 'id'>,
): Changes<Task> =>
  changeSettings(state, getRelatedTaskForTimeMap(id, state), ({ zentConfig }) => ({
    timeMapIds: (zentConfig?.timeMapIds ?? noItems).filter((timeMapId) => timeMapId !== id),
  }));

const changeSettings = (
  state: RootState,
  tasks: readonly Task[],
  getSettings: (task: Task) => Task['zentConfig'],
): Changes<Task> =>
  changeEachTask(state, tasks, (task) => ({ taskChanges: { zentConfig: getSettings(task) } })).tasks ?? {};
