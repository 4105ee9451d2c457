import type { Task } from '@/core/documents';
import { isSameSession } from '@/core/getters/session';
import { getFilteredTasks, getLastFilter, getToggleFilter } from '@/core/selectors';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import type { ListRow, RootState, ToggleFilter } from '@/core/store/state';
import { keepList } from '@/core/utils/equality';
import { ViewFilter } from '@/core/vocabulary';
import { byLevel } from '@/queries/index/groupings';
import { inTrashTask } from '@/queries/taskPredicates';
import { find, getRootOfBreadCrumbs } from '@/queries/tasks';
import { isTaskInView, passesToggleFilter } from '@/queries/views';
import { updateList, withoutDocuments } from './lists';

type Tasks = readonly Task[];

/** Favourites come from the active tasks alone. One that is completed stays; a deleted one goes a little later. */
export function updateFavoriteTasks(favorites: Tasks, arrived: Tasks): Tasks {
  const result = updateList(favorites, arrived, (task) =>
    task.favorite === true && !inTrashTask(task) ? 'list' : 'remove',
  );
  return result === favorites ? favorites : [...result].sort(byLevel);
}

export const updateSearchedTasks = (searched: Tasks, arrived: Tasks): Tasks =>
  searched.length > 0
    ? updateList(searched, arrived, (task) => (inTrashTask(task) ? 'remove' : 'update'))
    : searched;

export const refreshBreadCrumbs = (breadCrumbs: Tasks, arrived: Tasks): Tasks =>
  keepList(
    breadCrumbs,
    breadCrumbs.map((crumb) => arrived.find(({ id }) => id === crumb.id) ?? crumb),
  );

/** The quick filter that a list has been held against. */
const passedFilters = new WeakMap<Tasks, ToggleFilter>();

/** The tasks of the current view. */
export function updateFilteredTasks(state: RootState, arrived: Tasks, removed: Tasks): Tasks {
  const view = getLastFilter(state);
  const treeRoot = getRootOfBreadCrumbs(state);
  const listed = getFilteredTasks(state);
  // A task that leaves one query can be on its way into the other one. Only a deletion takes it off the list,
  // and elsewhere than in the trash that shows a little later.
  const deleted = view === ViewFilter.TRASH ? removed.filter(({ id }) => !find(id, state)) : [];
  const result = updateList(withoutDocuments(listed, deleted), arrived, (task) => {
    if (isTaskInView(task, view, treeRoot, state)) return 'list';
    // Nothing vanishes under the user's finger.
    return view === ViewFilter.SUGGESTION && ShareCodeValues.keepFilteredData ? 'update' : 'remove';
  });
  if (result === listed || view === ViewFilter.SUGGESTION) return result;
  const toggleFilter = getToggleFilter(state);
  // Of the tasks that have passed before, only a completed one can fail now: by growing old.
  const changed = passedFilters.get(listed) === toggleFilter ? new Set(arrived) : undefined;
  const passing = result.filter(
    (task) =>
      (changed && !task.completedAt && !changed.has(task)) ||
      passesToggleFilter(task, toggleFilter, view) ||
      (view === ViewFilter.TREE && task.id === treeRoot?.id),
  );
  const shown = keepList(listed, passing);
  passedFilters.set(shown, toggleFilter);
  return shown;
}

/** The rows of a filter that runs in a popup: tasks, and single sessions of recurring tasks. */
export function updateFilterRows(rows: readonly ListRow[], arrived: Tasks): readonly ListRow[] {
  if (rows.length === 0) return rows;
  const tasks = new Map(arrived.map((task) => [task.id, task]));
  const result = rows.flatMap((row) => {
    const task = tasks.get(row.task?.id ?? row.id ?? '');
    if (!task) return row;
    return inTrashTask(task) ? [] : updateRow(row, task);
  });
  return keepList(rows, result);
}

function updateRow(row: ListRow, task: Task): ListRow {
  if (!row.task) return task;
  const sessionProps = task.recurrenceInfo?.exceptions?.find(({ sessionId }) =>
    isSameSession(sessionId, row.sessionProps?.sessionId),
  );
  return { ...row, task, sessionProps: sessionProps ?? row.sessionProps };
}
