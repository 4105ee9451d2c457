import type { Task } from '@/core/documents';
import { getDefaultPriorityLevel, getLastFilter } from '@/core/selectors';
import type { RootState } from '@/core/store/state';
import { UserAction, ViewFilter } from '@/core/vocabulary';
import {
  addChanges,
  type ChangeSet,
  type Changes,
  createUpdateObject,
  mergeChanges,
} from '@/model/changes/changes';
import { manageTasksChanges } from '@/model/tasks/taskChanges';
import { MAX_GAP } from '@/model/tree/treeOrder';
import type { Documents } from '@/platform/documents/types';
import { hasRecurringPlan } from '@/queries/planReadings';
import { getSessionOfItem, getTaskOfItem, type PriorityItem } from '@/queries/priorities/items';
import { getPriorityWithCreationDate } from '@/queries/priorities/numbers';
import { getLargeValueOfPriorityInSpecialLevel } from '@/queries/priorities/tasks';
import { hasDefaultPriority } from '@/queries/settings';
import { getSubTreeWithLevelSort, isLeaveWithCheckActiveSubTasks } from '@/queries/subtasks';
import { hasDirectPriority } from '@/queries/taskPredicates';
import { find } from '@/queries/tasks';
import { updatePriorityForItem } from './writes';

/** The task writes, where a task that is left with neither an own nor an inherited number goes to the level's bottom. */
export function handlePriority(state: RootState, { tasks = {} }: ChangeSet, level: number): Changes<Task> {
  const last = getLargeValueOfPriorityInSpecialLevel(state, level);
  return Object.fromEntries(
    Object.entries(tasks).map(([id, update]) => {
      const after = mergeChanges<Task>(update.original, update.changes);
      const priority =
        hasDefaultPriority(after) &&
        (last ? last + MAX_GAP : getPriorityWithCreationDate(level, after.createdAt));
      return [id, priority ? { ...update, changes: { ...update.changes, priority } } : update];
    }),
  );
}

/** Takes away the own number of a session, or that of a task together with those of its sessions. */
export function resetPriority(state: RootState, documents: Documents, item: PriorityItem): ChangeSet {
  const tasks = getRemoval(state, documents, item);
  return {
    tasks: getSessionOfItem(item) ? tasks : handlePriority(state, { tasks }, getDefaultPriorityLevel(state)),
  };
}

/** The same, but for the number that a task which inherits none has to get. */
export function getRemoval(state: RootState, documents: Documents, item: PriorityItem): Changes<Task> {
  const session = getSessionOfItem(item);
  const task = find(getTaskOfItem(item)?.id, state);
  if (!task || !(session ? session.priority : hasDirectPriority(task))) return {};
  const { tasks = {} } = updatePriorityForItem(state, documents, item, null);
  return session ? tasks : addChanges(tasks, resetSessions(state, task));
}

function resetSessions(state: RootState, task: Task): Changes<Task> {
  const stored = task.recurrenceInfo?.exceptions;
  if (!stored?.length || !isLeaveWithCheckActiveSubTasks(task, state) || !hasRecurringPlan(task, state))
    return {};
  const exceptions = stored.map((exception) =>
    exception.priority ? { ...exception, priority: null } : exception,
  );
  const recurrenceInfo = { ...task.recurrenceInfo, exceptions };
  return { [task.id]: createUpdateObject<Task>(task, { recurrenceInfo }, 'UPDATE') };
}

/** Takes away the own numbers of all tasks below the item, so that they follow it. */
export function cascadePriority(
  state: RootState,
  documents: Documents,
  item: PriorityItem,
): ChangeSet & { readonly needToRefreshKanbanBoard: boolean } {
  const numbered = getSubTreeWithLevelSort(getTaskOfItem(item), state).filter(hasDirectPriority);
  const changes = manageTasksChanges(state, documents, numbered, { action: UserAction.RESET_PRIORITY });
  return {
    tasks: handlePriority(state, changes, getDefaultPriorityLevel(state)),
    needToRefreshKanbanBoard: getLastFilter(state) === ViewFilter.BOARD && numbered.length > 0,
  };
}
