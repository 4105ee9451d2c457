import type { Plan, Task, TaskDetails } from '@/core/documents';
import { noItems } from '@/core/getters/field';
import { AlertMessages } from '@/core/rest/messages';
import { getOnline } from '@/core/selectors';
import type { RootState } from '@/core/store/state';
import { type ChangeSet, type Changes, createUpdateObject, type ServiceTexts } from '@/model/changes/changes';
import { Collector } from '@/model/changes/collector';
import { getNewItem } from '@/model/changes/documents';
import { ServiceMessages } from '@/model/changes/messages';
import { isFromDueDate } from '@/model/plans/dueDates';
import { getPlaceOfSubtasks } from '@/model/tree/cascade';
import { wouldFinish } from '@/model/tree/openWork';
import { handleTreeOrders } from '@/model/tree/placement';
import type { Documents } from '@/platform/documents/types';
import { findPlan } from '@/queries/plans';
import { sortWithLevelSorting } from '@/queries/taskPredicates';
import { find, getSubTree } from '@/queries/tasks';
import { findGonePlans, listMissingPlans } from '@/queries/unloaded';
import { listDependent } from './dependencies';
import { fetchLongNote } from './longNotes';

/** By task id. Null where the device is offline, and lacks notes or plans to copy. */
export type NotesToCopy = ReadonlyMap<string, readonly TaskDetails[]> | null;

function getTrees(state: RootState, tasks: readonly Task[]): readonly (readonly Task[])[] {
  const ids = new Set(tasks.map(({ id }) => id));
  return tasks
    .filter(({ parent }) => parent && !ids.has(parent))
    .sort(sortWithLevelSorting)
    .map((top) => [top, ...getSubTree(top.id, state)]);
}

/** The long notes of the tasks and of everything below them. */
export async function loadNotesToCopy(
  state: RootState,
  documents: Documents,
  tasks: readonly Task[],
): Promise<NotesToCopy> {
  const copied = getTrees(state, tasks).flat();
  // A copy would lack them.
  if (!(await findGonePlans(documents, listMissingPlans(state, copied)))) return null;
  const noted = new Set(copied.filter(({ shortNote }) => shortNote));
  if (noted.size > 0 && !getOnline(state)) return null;
  const { uid = '' } = state.firebase.auth;
  const fetch = (task: Task) => fetchLongNote(documents, task, uid, 'duplicate_task');
  const found = await Promise.all(Array.from(noted, async (task) => [task.id, await fetch(task)] as const));
  const notes = new Map(found.flatMap(([id, ofTask]) => (ofTask ? [[id, ofTask]] : [])));
  return notes.size < noted.size ? null : notes;
}

/**
 * Copies tasks with all that is below them, their plans and their long notes, but not their events. A copy stands
 * behind its task, and names it in `oldId`. To be pasted elsewhere, it keeps the name and gets no place yet.
 */
export function duplicateTasksWithNotes(
  state: RootState,
  documents: Documents,
  tasks: readonly Task[],
  notes: NotesToCopy,
  isPasted = false,
): ChangeSet & ServiceTexts {
  if (!notes) return { error: AlertMessages.offlineMessage };
  const trees = getTrees(state, tasks);
  // Another client can have left open work below finished work.
  if (!isPasted && trees.some(([top]) => top && wouldFinish(find(top.parent, state), [top])))
    return { error: ServiceMessages.errorPlaceBelowCompletedTask };
  const collector = new Collector(state);
  /** The ids of the copies, by task. */
  const copyIds = new Map<Task, string>();
  for (const tree of trees) {
    const copies = duplicateTree(state, documents, tree, notes, isPasted, copyIds);
    collector.add(copies);
    const top = Object.values(copies.tasks ?? {}).find(({ oldId }) => oldId);
    if (!isPasted && top) collector.add(placeBehind(collector.state, tree[0]?.id, top.original.id));
  }
  addDependenciesOfCopies(collector, copyIds);
  return collector.changes;
}

/** What was copied together waits for each other in the same way. On other tasks and on events a copy depends too. */
function addDependenciesOfCopies(collector: Collector, copyIds: ReadonlyMap<Task, string>): void {
  const idOfCopy = new Map(Array.from(copyIds, ([{ id }, copyId]) => [id, copyId]));
  for (const [{ dependencies = noItems, dependents = noItems }, id] of copyIds) {
    if (dependencies.length + dependents.length === 0) continue;
    const changes: Partial<Task> = {
      dependencies: dependencies.map((dependency) => {
        const entityId = idOfCopy.get(dependency.entityId ?? '') ?? dependency.entityId;
        return { ...dependency, entityId };
      }),
      dependents: dependents.flatMap((dependent) => idOfCopy.get(dependent) ?? []),
    };
    collector.add({ tasks: { [id]: createUpdateObject<Task>({ id }, changes, 'UPDATE') } });
    for (const dependency of dependencies) {
      const isOutside = !idOfCopy.has(dependency.entityId ?? '');
      if (isOutside && dependency.type === 'AFTER')
        collector.add(listDependent(collector.state, id, dependency, true));
    }
  }
}

function placeBehind(state: RootState, taskId: string | undefined, copyId: string): ChangeSet {
  const [beforeItem, copy] = [find(taskId, state), find(copyId, state)];
  if (!beforeItem || !copy) return {};
  return { tasks: handleTreeOrders(state, [copy], find(copy.parent, state), { beforeItem }) };
}

/**
 * Both steps at once. A command that other changes can overtake reads the notes first, and the state after that.
 */
export const duplicateTasks = async (
  state: RootState,
  documents: Documents,
  tasks: readonly Task[],
  isPasted = false,
): Promise<ChangeSet & ServiceTexts> =>
  duplicateTasksWithNotes(state, documents, tasks, await loadNotesToCopy(state, documents, tasks), isPasted);

/** The top of the tree comes first, and parents before their children. */
function duplicateTree(
  state: RootState,
  documents: Documents,
  tree: readonly Task[],
  notes: ReadonlyMap<string, readonly TaskDetails[]>,
  isPasted: boolean,
  copyIds: Map<Task, string>,
): ChangeSet {
  const createdAt = documents.now();
  const copy = <Document extends object>(document: Document) => ({
    ...getNewItem(document, state.firebase.auth.uid, createdAt),
    id: documents.newId(),
  });
  // By the id of what they copy.
  const tasks = new Map<string, Task>();
  const plans = new Map<string, Plan>();
  const taskDetails = new Map<string, TaskDetails>();

  for (const task of tree) {
    const taskCopy = copy(task);
    copyIds.set(task, taskCopy.id);
    for (const plan of (task.zentConfig?.plans ?? noItems).flatMap((id) => findPlan(id, state) ?? [])) {
      plans.set(plan.id, { ...copy(withoutFindings(plan)), taskId: taskCopy.id });
    }
    for (const note of notes.get(task.id) ?? noItems) {
      taskDetails.set(note.id, { ...copy(note), taskId: taskCopy.id });
    }
    const parent = tasks.get(task.parent ?? '');
    tasks.set(task.id, {
      ...withPlansOfCopy(withoutTies(taskCopy), plans),
      ...(parent && { parent: parent.id, parentName: parent.name, ...getPlaceOfSubtasks(parent) }),
      ...(!parent && !isPasted && { name: `Copy of ${task.name ?? ''}` }),
    });
  }
  return { tasks: toAdd(tasks, tree[0]?.id), plans: toAdd(plans), taskDetails: toAdd(taskDetails) };
}

/** The scheduler knows nothing of the copy yet. A plan that came with the due date still goes along with it. */
const withoutFindings = ({ schedulingOutcome, suggestionInfo, ...plan }: Plan): Plan => {
  const { planChange, ...others } = plan;
  return isFromDueDate(plan) ? plan : others;
};

/** What belongs to the task alone: its sessions, its place in the schedule and the event that it was made for. */
function withoutTies({ recurrenceInfo, schedulingOutcome, fixedEventId, isInbox, ...task }: Task): Task {
  const { captureType, ...others } = task;
  return captureType === 'FIXED_EVENT' ? others : task;
}

/** A plan that was not copied is an inherited one from above the tree, or one that is gone. */
function withPlansOfCopy(task: Task, copies: ReadonlyMap<string, Plan>): Task {
  const { zentConfig, inheritedConfigs } = task;
  return {
    ...task,
    ...(zentConfig?.plans && {
      zentConfig: { ...zentConfig, plans: zentConfig.plans.flatMap((id) => copies.get(id)?.id ?? []) },
    }),
    ...(inheritedConfigs?.plans && {
      inheritedConfigs: {
        ...inheritedConfigs,
        plans: inheritedConfigs.plans.map((id) => copies.get(id)?.id ?? id),
      },
    }),
  };
}

const toAdd = (
  copies: ReadonlyMap<string, { readonly id: string }>,
  namedId?: string,
): Changes<{ readonly id: string }> =>
  Object.fromEntries(
    [...copies].map(([oldId, copy]) => [
      copy.id,
      createUpdateObject({ id: copy.id }, copy, 'ADD', oldId === namedId ? oldId : null),
    ]),
  );
