import type { Task } from '@/core/documents';
import { getBoardData, getUser } from '@/core/selectors';
import type { BoardCard, RootState } from '@/core/store/state';
import { isActiveSession } from '@/model/recurrence/exceptions';
import { generateSessionIdsAndMergeWithRecurrenceInfo } from '@/model/recurrence/sessionList';
import { getRecurringPlan } from '@/queries/planReadings';
import { getFirstLevelSubItemsWithOrderSort, isLeaveWithCheckActiveSubTasks } from '@/queries/subtasks';
import { isActiveTask } from '@/queries/taskPredicates';
import { createBreadCrumbs } from '@/queries/tasks';
import {
  checkAndEditCardPros,
  getKeyOfItem,
  getKeysOfBoard,
  getTaskOfCard,
  toTaskGroup,
  toTaskItem,
} from './cards';

/** One level of a group: the members directly below its task, and a smaller group for each child above the others. */
export function splitGroup(
  state: RootState,
  task: Task,
  members: readonly Task[],
  list: readonly BoardCard[],
): BoardCard[] {
  const listed = new Set(list.map(getKeyOfItem));
  const groups = new Map<string, Task[]>();
  return members.flatMap((member): BoardCard | [] => {
    const child = createBreadCrumbs(member.id, state).find(({ parent }) => parent === task.id) ?? member;
    if (child.id === member.id) return listed.has(member.id) ? [] : toTaskItem(member);
    const known = groups.get(child.id);
    const subTasks = known ?? [];
    subTasks.push(toTaskItem(member));
    groups.set(child.id, subTasks);
    return known ? [] : { ...toTaskGroup(child, subTasks), rollUp: true };
  });
}

/**
 * The cards that the board doesn't hold yet for the sessions of a recurring leaf, or else for the task's children.
 * With the rows of a filter, only for those that are among the rows or above one.
 */
export function splitTask(state: RootState, task: Task, rows?: readonly BoardCard[]): BoardCard[] {
  const plan = isLeaveWithCheckActiveSubTasks(task, state) ? getRecurringPlan(task, state) : undefined;
  const listSessions = () =>
    rows?.filter((row) => 'task' in row && row.task.id === task.id) ??
    generateSessionIdsAndMergeWithRecurrenceInfo(
      task,
      plan,
      getUser(state),
      null,
      null,
      true,
      false,
      true,
    ).map((session) => ({ ...session, task }));
  const items: readonly BoardCard[] = plan
    ? listSessions().filter((row) => 'task' in row && isActiveSession(row))
    : listChildren(state, task, rows);
  const metKeys = getKeysOfBoard(getBoardData(state));
  return items
    .filter((item) => isActiveTask(getTaskOfCard(item)) && !metKeys.has(getKeyOfItem(item)))
    .map((item) => checkAndEditCardPros(state, item));
}

function listChildren(state: RootState, task: Task, rows: readonly BoardCard[] | undefined): readonly Task[] {
  const children = getFirstLevelSubItemsWithOrderSort(state, task);
  if (!rows) return children;
  const ids = new Set(rows.map(getTaskOfCard).flatMap(({ id, ancestors = [] }) => [id, ...ancestors]));
  return children.filter(({ id }) => ids.has(id));
}
