import type { CalendarEvent, Plan, Task } from '@/core/documents';
import { noItems } from '@/core/getters/field';
import { getUser } from '@/core/selectors';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import type { RootState } from '@/core/store/state';
import { UserAction } from '@/core/vocabulary';
import {
  type ChangeSet,
  type Changes,
  createUpdateObject,
  mergeChanges,
  type ServiceTexts,
  type UpdateObject,
} from '@/model/changes/changes';
import { applyActionOnEvent } from '@/model/events/actions';
import { isPastCompletedEvent } from '@/model/events/readings';
import type { Documents } from '@/platform/documents/types';
import { isImported } from '@/queries/eventDisplay/kinds';
import { indexOf } from '@/queries/index/sharedIndex';
import { loadLastPlanHistoryRelatedToTask, type PlanHistoryEntry } from '@/queries/planHistory';
import { isDirectCompleted } from '@/queries/settings';
import { isCompleteTask, sortWithLevelSorting } from '@/queries/taskPredicates';
import { find } from '@/queries/tasks';
import { manageTasksChanges } from './taskChanges';

type MaybeTasks = readonly (Task | null | undefined)[];

const present = (tasks: MaybeTasks): Task[] => tasks.flatMap((task) => task ?? []);

type EventUpdates = Record<string, UpdateObject<CalendarEvent>>;

/** The tasks' own plans go; the history keeps them for the case that the completion is taken back. */
export function markComplete(
  state: RootState,
  documents: Documents,
  tasks: MaybeTasks,
): ChangeSet & ServiceTexts {
  const result = manageTasksChanges(state, documents, tasks, { action: UserAction.COMPLETE });
  if (result.error) return result;

  const events: EventUpdates = {};
  const plans: Record<string, UpdateObject<Plan>> = {};
  for (const given of present(tasks).sort(sortWithLevelSorting)) {
    const task = find(given.id, state) ?? given;
    Object.assign(events, completeEvents(state, task));
    for (const id of task.zentConfig?.plans ?? []) {
      plans[id] = createUpdateObject<Plan>({ id, taskId: task.id }, {}, 'DELETE');
    }
    const changes = result.tasks?.[task.id]?.changes;
    if (changes)
      ShareCodeValues.lastCompletedTask = mergeChanges(task, { zentConfig: changes.zentConfig ?? {} });
  }
  return { ...result, plans, events };
}

function completeEvents(state: RootState, task: Task): Changes<CalendarEvent> {
  const updates: EventUpdates = {};
  for (const event of indexOf(state).eventsOf(task.id)) {
    const update = applyActionOnEvent(event, 'COMPLETE')[event.id];
    if (!update) continue;
    const changes = isImported(event) ? { ...update.changes, planId: null } : update.changes;
    updates[event.id] = { ...update, changes };
  }
  return updates;
}

/**
 * By task id, the plan that comes back with each completed task: of those that went together, the one that ends
 * last.
 */
export async function loadPlansToRestore(
  state: RootState,
  documents: Documents,
  tasks: MaybeTasks,
): Promise<ReadonlyMap<string, PlanHistoryEntry>> {
  const userId = getUser(state)?.id ?? '';
  const entries = await Promise.all(
    // An open task has its plan back already, and the history doesn't forget.
    present(tasks)
      .filter(isDirectCompleted)
      .map(async ({ id }) => {
        const [entry] = await loadLastPlanHistoryRelatedToTask(id, userId, documents);
        return entry ? [[id, entry] as const] : [];
      }),
  );
  return new Map(entries.flat());
}

/** Work that was completed on the calendar and is over stays on record. */
export function takeBackCompletion(
  state: RootState,
  documents: Documents,
  tasks: MaybeTasks,
  loadedPlans: ReadonlyMap<string, PlanHistoryEntry>,
): ChangeSet & ServiceTexts {
  // A second tap may have opened a task while its plan was read.
  const completedIds = new Set(
    present(tasks)
      .filter(isDirectCompleted)
      .map(({ id }) => id),
  );
  const restoredPlans = new Map([...loadedPlans].filter(([id]) => completedIds.has(id)));
  const change = { action: UserAction.UNDO_COMPLETE, restoredPlans };
  const result = manageTasksChanges(state, documents, tasks, change);
  if (result.error) return result;

  const newPlanIds = new Map(
    Object.values(result.plans ?? {}).map(({ original, changes }) => [changes.taskId, original.id]),
  );
  const events: EventUpdates = {};
  for (const task of present(tasks)) {
    const planId = newPlanIds.get(task.id);
    for (const event of indexOf(state).eventsOf(task.id)) {
      const update = isPastCompletedEvent(event)
        ? undefined
        : applyActionOnEvent(event, 'UNDO_COMPLETE')[event.id];
      if (!update) continue;
      // The plan comes back under another id. Its events have to go along when it is moved or removed.
      const changes = planId && event.planId ? { ...update.changes, planId } : update.changes;
      events[event.id] = { ...update, changes };
    }
    if (ShareCodeValues.lastCompletedTask?.id === task.id) ShareCodeValues.lastCompletedTask = null;
  }
  return { ...result, events };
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
