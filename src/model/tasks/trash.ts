import type { CalendarEvent, Plan, Task, TaskDetails } from '@/core/documents';
import { getUser } from '@/core/selectors';
import type { RootState } from '@/core/store/state';
import { UserAction } from '@/core/vocabulary';
import {
  addInto,
  applyChanges,
  type ChangeSet,
  type Changes,
  createUpdateObject,
  type ServiceTexts,
  type UpdateObject,
} from '@/model/changes/changes';
import { Collector } from '@/model/changes/collector';
import { settlePlans } from '@/model/plans/settlePlans';
import { getNearestOpen } from '@/model/tree/openWork';
import { handleParentInOldPosition } from '@/model/tree/parentFlags';
import { atTheEnd, handleTreeOrders } from '@/model/tree/placement';
import type { Documents } from '@/platform/documents/types';
import { findEvent } from '@/queries/events';
import { indexOf } from '@/queries/index/sharedIndex';
import { isCompleteTask, sortWithLevelSorting } from '@/queries/taskPredicates';
import { find, getSubTree } from '@/queries/tasks';
import { withOlderWork } from '@/queries/unloaded';
import { fetchLongNotesAndDelete } from './longNotes';
import { manageTasksChanges } from './taskChanges';

type TaskUpdates = Record<string, UpdateObject<Task>>;

/**
 * Their blocks go along and come back with them, as do plans and notes. An imported event is the other calendar's, so
 * that it is only released, unless that is the caller's concern.
 */
export function addToTrash(
  state: RootState,
  documents: Documents,
  tasks: readonly Task[],
  { withEvents = false }: { readonly withEvents?: boolean } = {},
): ChangeSet & ServiceTexts {
  const action = UserAction.ADD_TO_TRASH;
  const result = manageTasksChanges(state, documents, tasks, { action, warnsOfDependents: true });
  if (result.error) return result;
  const events: Record<string, UpdateObject<CalendarEvent>> = {};
  for (const event of withEvents ? tasks.flatMap((task) => findEvent(task.fixedEventId, state) ?? []) : []) {
    const released = { taskId: null, parent: null, parentName: null };
    events[event.id] = createUpdateObject<CalendarEvent>(event, released, 'UPDATE');
  }
  const changed = handleParentInOldPosition(state, tasks, result.tasks, action);
  return settlePlans(state, { ...result, tasks: changed, events });
}

/**
 * Whatever stands above the tasks comes back as well: below a task in the trash they would be nowhere. Open work
 * leaves what was completed since, and comes back above it.
 */
export function removeFromTrash(
  state: RootState,
  documents: Documents,
  tasks: readonly Task[],
): ChangeSet & ServiceTexts {
  const action = UserAction.REMOVE_FROM_TRASH;
  const above = tasks.flatMap((task) => {
    const ancestors = (task.ancestors ?? []).flatMap((id) => find(id, state) ?? []);
    return wasOpen(task) ? ancestors.filter((each) => !isCompleteTask(each) || wasOpen(each)) : ancestors;
  });
  const restored = [...new Set([...above.filter(({ inTrash }) => inTrash), ...tasks])];
  const result = manageTasksChanges(state, documents, restored, { action });
  if (result.error) return result;
  const changed = handleParentInOldPosition(state, restored, result.tasks, action);
  const collector = new Collector(state);
  collector.add({ ...result, tasks: changed });
  for (const { id } of restored.filter(wasOpen).sort(sortWithLevelSorting)) {
    const task = find(id, collector.state);
    // What lay below one of the others has followed it.
    if (!task || !isCompleteTask(task)) continue;
    const parent = getNearestOpen(task, collector.state);
    collector.add({ tasks: handleTreeOrders(collector.state, [task], parent, atTheEnd) });
  }
  return settlePlans(state, { ...result, ...collector.changes });
}

/** Whether the task was thrown away, or drafted, before what stands above it was completed. */
const wasOpen = ({ inTrash, trashedAt, zentConfig, inheritedConfigs }: Task): boolean =>
  Boolean(inTrash && inheritedConfigs?.completed && !zentConfig?.completed) &&
  (trashedAt ?? 0) < (inheritedConfigs?.completedAt ?? 0);

/** Parents after what stands below them. */
function getWithSubTrees(state: RootState, tasks: readonly Task[]): readonly Task[] {
  const all = new Map<string, Task>();
  for (const task of [...tasks].sort(sortWithLevelSorting)) {
    if (all.has(task.id)) continue;
    for (const each of [...getSubTree(task.id, state), task]) all.set(each.id, each);
  }
  return [...all.values()];
}

/** What deletes the long notes of the tasks and of everything below them. */
export async function loadNotesToDelete(
  state: RootState,
  documents: Documents,
  tasks: readonly Task[],
): Promise<Changes<TaskDetails>> {
  const userId = getUser(state)?.id ?? '';
  const working = withOlderWork(state, documents, tasks);
  return fetchLongNotesAndDelete(documents, getWithSubTrees(working, tasks), userId);
}

/** For good, with everything below them and all their plans. */
export function deleteTasksWithNotes(
  state: RootState,
  tasks: readonly Task[],
  taskDetails: Changes<TaskDetails>,
): ChangeSet {
  const changes: TaskUpdates = {};
  const plans: Record<string, UpdateObject<Plan>> = {};
  const deleted = getWithSubTrees(state, tasks);
  // All of them first, so that no link between two of them is mended.
  for (const task of deleted) changes[task.id] = createUpdateObject<Task>(task, {}, 'DELETE');
  for (const task of deleted) {
    for (const plan of indexOf(state).plansOf(task.id)) {
      plans[plan.id] = createUpdateObject<Plan>(plan, {}, 'DELETE');
    }
    releaseDependents(state, task, changes);
    removeFromDependents(state, task, changes);
  }
  return settlePlans(state, { tasks: changes, plans, taskDetails });
}

/** The same a while after the notes were read: a task that is spared by now keeps its note. */
export function deleteAfterLoading(
  state: RootState,
  documents: Documents,
  selected: readonly Task[],
  notes: Changes<TaskDetails>,
): ChangeSet {
  const working = withOlderWork(state, documents, selected);
  const { tasks = {}, ...others } = deleteTasksWithNotes(working, selected, {});
  const taskDetails: Changes<TaskDetails> = Object.fromEntries(
    Object.entries(notes).filter(([, { original }]) => tasks[original.taskId ?? '']?.method === 'DELETE'),
  );
  // A draft has flagged its parent although it lies in the trash.
  return { ...others, tasks: handleParentInOldPosition(state, selected, tasks), taskDetails };
}

/**
 * Both steps at once. A command that other changes can overtake reads the notes first, and the state after that.
 */
export async function deleteTasks(
  state: RootState,
  documents: Documents,
  tasks: readonly Task[],
): Promise<ChangeSet> {
  const notes = await loadNotesToDelete(state, documents, tasks);
  return deleteTasksWithNotes(withOlderWork(state, documents, tasks), tasks, notes);
}

/** Adds to the changes that the tasks which wait for a task or an event do so no more, because it goes. */
export function manageDependentItemInRemove(
  state: RootState,
  item: Pick<Task | CalendarEvent, 'id' | 'dependents'>,
  changes: Changes<Task> = {},
): Changes<Task> {
  const updates = { ...changes };
  releaseDependents(state, item, updates);
  return updates;
}

function releaseDependents(
  state: RootState,
  { id, dependents = [] }: Pick<Task | CalendarEvent, 'id' | 'dependents'>,
  updates: TaskUpdates,
): void {
  changeTasks(state, dependents, updates, ({ dependencies = [] }) => {
    const others = dependencies.filter(({ entityId }) => entityId !== id);
    return others.length < dependencies.length ? { dependencies: others } : undefined;
  });
}

/** The other side: nobody has to warn of a task that is gone. */
function removeFromDependents(state: RootState, { id, dependencies = [] }: Task, updates: TaskUpdates): void {
  const ids = dependencies.flatMap(({ entityId = [] }) => entityId);
  changeTasks(state, ids, updates, ({ dependents = [] }) =>
    dependents.includes(id) ? { dependents: dependents.filter((other) => other !== id) } : undefined,
  );
}

/** Tasks that aren't loaded or are on their way out are passed over. */
function changeTasks(
  state: RootState,
  ids: readonly string[],
  updates: TaskUpdates,
  getChanges: (task: Task) => Partial<Task> | undefined,
): void {
  for (const id of ids) {
    const task = updates[id]?.method === 'DELETE' ? undefined : find(id, state);
    const changed = task && getChanges(applyChanges(updates, task) ?? task);
    if (changed) addInto(updates, { [id]: createUpdateObject<Task>(task, changed, 'UPDATE') });
  }
}
