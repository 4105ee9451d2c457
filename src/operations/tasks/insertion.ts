import type { Task, TaskDetails } from '@/core/documents';
import { getDefaultPriorityLevel } from '@/core/selectors';
import type { Operation } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';
import { isObjectEmpty } from '@/core/utils';
import {
  addChangeSets,
  type ChangeSet,
  createUpdateObject,
  mergeChanges,
  type ServiceTexts,
} from '@/model/changes/changes';
import { getNewItem } from '@/model/changes/documents';
import type { InLineParsingObject } from '@/model/plans/typedSettings';
import { manageInLineParsing } from '@/model/tasks/inLineParsing';
import { checkValidityOfSelectedTasksAndParent, updateTask } from '@/model/tasks/updateTask';
import { getPlaceOfSubtasks } from '@/model/tree/cascade';
import { handleTreeOrders } from '@/model/tree/placement';
import { MAX_GAP } from '@/model/tree/treeOrder';
import { reportAs } from '@/operations/commands';
import { writeChanges } from '@/operations/frame';
import type { Documents } from '@/platform/documents/types';
import { withChanges } from '@/queries/index/workingState';
import { getPriorityWithCreationDate } from '@/queries/priorities/numbers';
import { getLargeValueOfPriorityInSpecialLevel } from '@/queries/priorities/tasks';
import { find } from '@/queries/tasks';

export type MaybeTask = Task | null | undefined;

/** A task with the HTML of its long note, which gets a document of its own. */
type NewTask = Task & { readonly longNote?: string | null };

/** What a new task starts with. */
export type TaskInput = Partial<NewTask>;

export interface Insertion {
  readonly tasks: readonly NewTask[];
  readonly parent: MaybeTask;
  /** The siblings above and below the place. Without either the tasks go to the end. */
  readonly beforeItem?: MaybeTask;
  readonly afterItem?: MaybeTask;
  /** The tasks are still to be stored. */
  readonly isNew?: boolean;
  /** What was typed for the new tasks. */
  readonly parse?: InLineParsingObject | null | undefined;
  /** Another task that is saved in the same write, with what was typed for it. */
  readonly taskToUpdate?: MaybeTask;
  readonly changesOfTaskToUpdate?: InLineParsingObject | null | undefined;
}

/** New tasks stand at the bottom of their priority level, in the order given. */
export function createNewTaskDocuments(
  state: RootState,
  documents: Documents,
  inputs: readonly TaskInput[],
  parent: Task,
  level = getDefaultPriorityLevel(state),
): NewTask[] {
  const createdAt = documents.now();
  const bottom =
    getLargeValueOfPriorityInSpecialLevel(state, level) ?? getPriorityWithCreationDate(level, createdAt);
  return inputs.map((input, index) => ({
    ...getNewItem(input, state.firebase.auth.uid, createdAt),
    id: documents.newId(),
    parent: parent.id,
    ancestors: getPlaceOfSubtasks(parent).ancestors,
    ...(bottom && { priority: bottom + MAX_GAP * (index + 1) }),
  }));
}

/** What placing the tasks changes. Nothing where the place is none, such as one beside the root. */
export function getInsertionChanges(
  state: RootState,
  documents: Documents,
  insertion: Insertion,
): ChangeSet & ServiceTexts {
  const { tasks, beforeItem, afterItem, isNew, parse, changesOfTaskToUpdate } = insertion;
  // A screen can have held the parent for a long time.
  const parent = find(insertion.parent?.id, state) ?? insertion.parent;
  const error = checkValidityOfSelectedTasksAndParent(tasks, parent);
  if (error) return { error };
  const placed = handleTreeOrders(state, tasks, parent, { beforeItem, afterItem: afterItem ?? null }, isNew);
  if (isObjectEmpty(placed)) return {};

  const added = (isNew ? tasks : []).flatMap((task) => {
    const update = placed[task.id];
    return update ? mergeChanges(task, update.changes) : [];
  });
  const inserted = addChangeSets(
    { tasks: placed },
    ...added.map((task) => (parse ? applyTyped(state, documents, task, parse) : {})),
    ...added.map((task) => addLongNote(documents, task)),
  );
  if (!changesOfTaskToUpdate || !find(insertion.taskToUpdate?.id, state)) return inserted;
  const edit = { parse: changesOfTaskToUpdate };
  const updated = updateTask(withChanges(state, inserted), documents, insertion.taskToUpdate, edit);
  return { ...updated, ...addChangeSets(inserted, updated) };
}

function applyTyped(
  state: RootState,
  documents: Documents,
  task: Task,
  parse: InLineParsingObject,
): ChangeSet {
  const { taskChanges, plans, events } = manageInLineParsing(state, documents, task, parse);
  return { tasks: { [task.id]: createUpdateObject(task, taskChanges, 'UPDATE') }, plans, events };
}

function addLongNote(documents: Documents, { id: taskId, userId, shortNote, longNote }: NewTask): ChangeSet {
  if (!shortNote) return {};
  const id = documents.newId();
  const details = getNewItem({ id, taskId, note: longNote }, userId, documents.now());
  return { taskDetails: { [id]: createUpdateObject<TaskDetails>({ id }, details, 'ADD') } };
}

/** Writes what `getInsertionChanges` has worked out. Answers whether the tasks have their place. */
export const writeInsertion =
  (changes: ChangeSet & ServiceTexts, tasks: readonly Task[]): Operation<boolean> =>
  (dispatch) => {
    const ids = tasks.map(({ id }) => id);
    return dispatch(writeChanges(changes, reportAs('INSERT_TASK', ids))) && changes.tasks !== undefined;
  };

export const insertTasksInTree =
  (insertion: Insertion): Operation<boolean> =>
  (dispatch, getState, { getFirestore }) =>
    dispatch(writeInsertion(getInsertionChanges(getState(), getFirestore(), insertion), insertion.tasks));
