import { getNowEpoch } from '@/core/dates';
import type { Plan, Task } from '@/core/documents';
import { noItems } from '@/core/getters/field';
import { AlertMessages } from '@/core/rest/messages';
import { getUser } from '@/core/selectors';
import type { RootState } from '@/core/store/state';
import { UserAction } from '@/core/vocabulary';
import {
  addChanges,
  type ChangeSet,
  createUpdateObject,
  type ServiceTexts,
  type UpdateObject,
} from '@/model/changes/changes';
import { ServiceMessages } from '@/model/changes/messages';
import { handOverBlocks } from '@/model/plans/restorePlans';
import { settlePlans } from '@/model/plans/settlePlans';
import type { Documents } from '@/platform/documents/types';
import { indexOf } from '@/queries/index/sharedIndex';
import { withChanges } from '@/queries/index/workingState';
import { loadPlansOfCompletion } from '@/queries/planHistory';
import { isDirectCompleted } from '@/queries/settings';
import { isCompleteTask } from '@/queries/taskPredicates';
import { find, getSubTree } from '@/queries/tasks';
import { listMissingPlans } from '@/queries/unloaded';
import { manageTasksChanges, type PlansToRestore } from './taskChanges';

type MaybeTasks = readonly (Task | null | undefined)[];

const present = (tasks: MaybeTasks): Task[] => tasks.flatMap((task) => task ?? []);

/**
 * The tasks' own plans go; the history keeps them for the case that the completion is taken back. It can only keep
 * those that are here, so that one that is missing must be known to be gone.
 */
export function markComplete(
  state: RootState,
  documents: Documents,
  tasks: MaybeTasks,
  gonePlanIds: readonly string[] = noItems,
): ChangeSet & ServiceTexts {
  if (listMissingPlans(state, present(tasks)).some((id) => !gonePlanIds.includes(id))) {
    return { error: AlertMessages.offlineMessage };
  }
  const now = getTimeAfterDoneWork(state, present(tasks));
  const result = manageTasksChanges(state, documents, tasks, { action: UserAction.COMPLETE, now });
  if (result.error) return result;

  const plans: Record<string, UpdateObject<Plan>> = {};
  for (const given of present(tasks)) {
    const task = find(given.id, state) ?? given;
    for (const id of task.zentConfig?.plans ?? []) {
      plans[id] = createUpdateObject<Plan>({ id, taskId: task.id }, {}, 'DELETE');
    }
  }
  return settlePlans(state, { ...result, plans });
}

/** Blocks that were completed before their task stay so when that is taken back. Their time tells them apart. */
function getTimeAfterDoneWork(state: RootState, tasks: readonly Task[]): number {
  let latest = 0;
  for (const { id } of tasks) {
    for (const taskId of [id, ...getSubTree(id, state).map((task) => task.id)]) {
      for (const { completedAt } of indexOf(state).eventsOf(taskId)) {
        latest = Math.max(latest, completedAt ?? 0);
      }
    }
  }
  return Math.max(getNowEpoch(), latest + 1);
}

/** The plans that come back with each completed task: those that went together. */
export async function loadPlansToRestore(
  state: RootState,
  documents: Documents,
  tasks: MaybeTasks,
): Promise<PlansToRestore> {
  const userId = getUser(state)?.id ?? '';
  const entries = await Promise.all(
    // An open task has its plans back already, and the history doesn't forget.
    present(tasks)
      .filter(isDirectCompleted)
      .map(async (task) => [task.id, await loadPlansOfCompletion(task, userId, documents)] as const),
  );
  return new Map(entries);
}

/** Work that was completed on the calendar before its task stays on record. */
export function takeBackCompletion(
  state: RootState,
  documents: Documents,
  tasks: MaybeTasks,
  loadedPlans: PlansToRestore,
): ChangeSet & ServiceTexts {
  // A second tap may have opened a task while its plans were read.
  const completedIds = new Set(
    present(tasks)
      .filter(isDirectCompleted)
      .map(({ id }) => id),
  );
  const restoredPlans = new Map([...loadedPlans].filter(([id]) => completedIds.has(id)));
  if ([...restoredPlans.values()].includes(null)) return { error: AlertMessages.offlineMessage };
  const change = { action: UserAction.UNDO_COMPLETE, restoredPlans };
  const result = manageTasksChanges(state, documents, tasks, change);
  if (result.error) return result;
  // Below a task that stays completed, a plan would come back to work that stays so too.
  const reopened = withChanges(state, result);
  const open = present(tasks).filter(({ id }) => !isCompleteTask(find(id, reopened)));
  if (open.length < present(tasks).length) {
    return open.some(isCompleteTask)
      ? takeBackCompletion(state, documents, open, loadedPlans)
      : { error: ServiceMessages.errorReopenBelowCompletedTask };
  }
  const blocks = handOverBlocks(state, result.plans);
  return settlePlans(state, { ...result, events: addChanges(result.events ?? {}, blocks) });
}

/**
 * Both steps at once. A command that other changes can overtake reads the plans first, and the state after that.
 */
export const undoComplete = async (
  state: RootState,
  documents: Documents,
  tasks: MaybeTasks,
): Promise<ChangeSet & ServiceTexts> =>
  takeBackCompletion(state, documents, tasks, await loadPlansToRestore(state, documents, tasks));

/** The tasks keep their plans and events. */
export const onHold = (
  state: RootState,
  documents: Documents,
  tasks: readonly Task[],
): ChangeSet & ServiceTexts => manageTasksChanges(state, documents, tasks, { action: UserAction.ON_HOLD });

export const undoHold = (
  state: RootState,
  documents: Documents,
  tasks: readonly Task[],
): ChangeSet & ServiceTexts => manageTasksChanges(state, documents, tasks, { action: UserAction.UNDO_HOLD });

export const removeCompleted = (tasks: readonly Task[] | null | undefined): readonly Task[] =>
  (tasks ?? noItems).filter((task) => !isCompleteTask(task));
