import { ONE_DAY } from '@/core/dates';
import type { SessionException, Task } from '@/core/documents';
import { Logger } from '@/core/logging/logger';
import { getToggleFilter } from '@/core/selectors';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import type { RootState, ToggleFilter } from '@/core/store/state';
import { CompleteOption, PlanOption, SessionStatus, ViewFilter, ZoneOption } from '@/core/vocabulary';
import { hasPlan, inTrashTask, isActiveTask, isCompleteTask } from './taskPredicates';
import { getTaskList, isVoidTask } from './tasks';

export { isTaskStatusBarActive } from '@/core/getters/toggleFilter';

/** Whether the task belongs to the view. The quick filter is another matter. */
export function isTaskInView(
  task: Task | null | undefined,
  view: ViewFilter,
  treeRoot: Pick<Task, 'id'> | null | undefined,
  state: RootState,
): boolean {
  if (!task) return false;
  switch (view) {
    case ViewFilter.TREE:
      return Boolean(
        treeRoot && !inTrashTask(task) && (task.id === treeRoot.id || task.ancestors?.includes(treeRoot.id)),
      );
    case ViewFilter.TODAY:
    case ViewFilter.NEXT_7_DAYS:
      return !inTrashTask(task);
    case ViewFilter.TRASH:
      return Boolean(task.inTrash) && !isVoidTask(task, state);
    case ViewFilter.SUGGESTION:
      return Boolean(!inTrashTask(task) && task.schedulingOutcome?.hot && !task.schedulingOutcome.dismiss);
    default:
      return false;
  }
}

export function hasPlanToggleCondition(task: Task, { planOption }: ToggleFilter): boolean {
  if (planOption === PlanOption.SHOW_TASKS_WITH_PLANS) return hasPlan(task);
  if (planOption === PlanOption.SHOW_TASKS_WITHOUT_PLANS) return !hasPlan(task);
  return true;
}

/** Whether something shows, going by its completion. */
export function passesCompleteOption(
  completed: unknown,
  completedAt: number | null | undefined,
  { completeOption }: Pick<ToggleFilter, 'completeOption'>,
  showsUnknownTimes = true,
): boolean {
  if (!completed) return true;
  if (completeOption === CompleteOption.HIDE_ALL_COMPLETED) return false;
  if (completeOption !== CompleteOption.HIDE_OLD_COMPLETED) return true;
  // For an unknown time, the database can hold a number beyond the range of dates.
  const time = new Date(completedAt ?? Number.NaN).getTime();
  return Number.isNaN(time) ? showsUnknownTimes : time > Date.now() - ONE_DAY;
}

export const hasCompletedToggleCondition = (task: Task, toggleFilter: ToggleFilter): boolean =>
  passesCompleteOption(isCompleteTask(task), task.completedAt, toggleFilter, false);

export const hasSessionCompletedToggleCondition = (
  session: SessionException | null | undefined,
  toggleFilter: ToggleFilter,
): boolean =>
  passesCompleteOption(session?.status === SessionStatus.COMPLETED, session?.statusChangedAt, toggleFilter);

/** The trash hides nothing for its age alone: nobody could restore it. */
export function passesToggleFilter(task: Task, toggleFilter: ToggleFilter, view?: ViewFilter): boolean {
  const showsOld =
    view === ViewFilter.TRASH && toggleFilter.completeOption === CompleteOption.HIDE_OLD_COMPLETED;
  return (
    hasPlanToggleCondition(task, toggleFilter) &&
    (showsOld || hasCompletedToggleCondition(task, toggleFilter))
  );
}

export const hasToggleFilterHighlightZone = ({ zoneOption }: ToggleFilter): boolean =>
  zoneOption === ZoneOption.HIGHLIGHT_ZONE;

export const hasToggleFilterHighlightPriority = ({ zoneOption }: ToggleFilter): boolean =>
  zoneOption === ZoneOption.HIGHLIGHT_WITH_PRIORITY_COLOR;

/** The view's tasks. The tree view's come from zooming in. */
export const listTasksOfView = (
  view: ViewFilter,
  state: RootState,
  toggleFilter: ToggleFilter = getToggleFilter(state),
): readonly Task[] =>
  getTaskList(state).filter(
    (task) =>
      isTaskInView(task, view, null, state) &&
      (passesToggleFilter(task, toggleFilter, view) ||
        (view === ViewFilter.SUGGESTION && isActiveTask(task))),
  );

/** The view's tasks from scratch. */
export function doTaskFilter(
  _dispatch: unknown,
  lastFilter: ViewFilter,
  state: RootState,
  toggleFilter?: ToggleFilter,
): { readonly filteredTasks: readonly Task[]; readonly lastFilter: ViewFilter } {
  Logger.consoleLog('do tasks filtered called');
  const filteredTasks = listTasksOfView(lastFilter, state, toggleFilter);
  ShareCodeValues.keepFilteredData = false;
  return { filteredTasks, lastFilter };
}
