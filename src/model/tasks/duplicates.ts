import type { Plan, Task, TaskDetails } from '@/core/documents';
import { noItems } from '@/core/getters/field';
import { AlertMessages } from '@/core/rest/messages';
import { getOnline } from '@/core/selectors';
import type { RootState } from '@/core/store/state';
import {
  addChangeSets,
  type ChangeSet,
  type Changes,
  createUpdateObject,
  type ServiceTexts,
} from '@/model/changes/changes';
import { getNewItem } from '@/model/changes/documents';
import { getPlaceOfSubtasks } from '@/model/tree/cascade';
import type { Documents } from '@/platform/documents/types';
import { findPlan } from '@/queries/plans';
import { sortWithLevelSorting } from '@/queries/taskPredicates';
import { getSubTree } from '@/queries/tasks';
import { fetchLongNote } from './longNotes';

/**
 * Copies tasks with all that is below them, their plans and their long notes, but not their events. A copy stands
 * behind its task, and names it in `oldId`. Long notes aren't kept on the device, so that they need a connection.
 */
export async function duplicateTasks(
  state: RootState,
  documents: Documents,
  tasks: readonly Task[],
  keepsNames = false,
): Promise<ChangeSet & ServiceTexts> {
  const ids = new Set(tasks.map(({ id }) => id));
  const trees = tasks
    .filter(({ parent }) => parent && !ids.has(parent))
    .sort(sortWithLevelSorting)
    .map((top) => [top, ...getSubTree(top.id, state)]);
  const idsWithNote = new Set(trees.flat().flatMap(({ id, shortNote }) => (shortNote ? id : [])));
  if (idsWithNote.size > 0 && !getOnline(state)) return { error: AlertMessages.offlineMessage };

  const { uid = '' } = state.firebase.auth;
  const notes = new Map(
    await Promise.all(
      [...idsWithNote].map(
        async (id) => [id, await fetchLongNote(documents, id, uid, 'duplicate_task')] as const,
      ),
    ),
  );
  return addChangeSets(...trees.map((tree) => duplicateTree(state, documents, tree, notes, keepsNames)));
}

/** The top of the tree comes first, and parents before their children. */
function duplicateTree(
  state: RootState,
  documents: Documents,
  tree: readonly Task[],
  notes: ReadonlyMap<string, readonly TaskDetails[]>,
  keepsNames: boolean,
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
    for (const plan of (task.zentConfig?.plans ?? noItems).flatMap((id) => findPlan(id, state) ?? [])) {
      plans.set(plan.id, { ...copy(plan), taskId: taskCopy.id });
    }
    for (const note of notes.get(task.id) ?? noItems) {
      taskDetails.set(note.id, { ...copy(note), taskId: taskCopy.id });
    }
    const parent = tasks.get(task.parent ?? '');
    tasks.set(task.id, {
      ...withPlansOfCopy(withoutTies(taskCopy), plans),
      order: (task.order ?? 0) + 100,
      ...(parent && { parent: parent.id, parentName: parent.name, ...getPlaceOfSubtasks(parent) }),
      ...(!parent && !keepsNames && { name: `Copy of ${task.name ?? ''}` }),
    });
  }
  return { tasks: toAdd(tasks, tree[0]?.id), plans: toAdd(plans), taskDetails: toAdd(taskDetails) };
}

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
