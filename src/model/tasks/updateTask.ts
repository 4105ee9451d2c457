/*
 * Turns one edit of a task into a change set that the caller gets back. updateTask works in
 * stages: typed text gives plans and fields, these are merged with the plain changes, then a
 * restored task is taken out of the trash and a typed parent moves it. Each later stage reads a
 * working state that holds the results so far, so the order matters. The functions that make a tag
 * or a zone build on updateTask and add the new document to its result.
 */
import type { Budget, Tag, Task } from '@/core/documents';
import { Logger } from '@/core/logging/logger';
import type { RootState } from '@/core/store/state';
import {
  addChangeSets,
  type ChangeSet,
  createUpdateObject,
  mergeChanges,
  type ServiceTexts,
} from '@/model/changes/changes';
import { getNewItem } from '@/model/changes/documents';
import { ServiceMessages } from '@/model/changes/messages';
import type { InLineParsingObject } from '@/model/plans/typedSettings';
import { wouldFinish } from '@/model/tree/openWork';
import { atTheEnd, handleTreeOrders } from '@/model/tree/placement';
import type { Documents } from '@/platform/documents/types';
import { withChanges } from '@/queries/index/workingState';
import { inTrashTask } from '@/queries/taskPredicates';
import { find } from '@/queries/tasks';
import { manageInLineParsing } from './inLineParsing';
import { manageTasksChanges } from './taskChanges';
import { removeFromTrash } from './trash';

export interface TaskEdit {
  readonly changes?: Partial<Task> | null;
  /** What was typed into the name. It counts more than the changes. */
  readonly parse?: InLineParsingObject | null;
  readonly warnsOfDependents?: boolean;
}

/** The edit of one task: its fields, and the settings, the plan and the place that its typed name asks for. */
export function updateTask(
  state: RootState,
  documents: Documents,
  givenTask: Task | null | undefined,
  { changes, parse, warnsOfDependents }: TaskEdit,
): ChangeSet & ServiceTexts {
  // The copy in the state goes first. The given one is used only when the state doesn't hold the
  // id.
  const task = find(givenTask?.id, state) ?? givenTask;
  if (!task) return {};
  const typed = parse && applyTyped(state, documents, task, parse);
  // Only plans and events are laid into the state here. The typed task fields go through
  // manageTasksChanges together with the plain ones.
  const planned: ChangeSet = typed ? { plans: typed.plans, events: typed.events } : {};
  // Typed fields come second in the merge and win. Settings are merged one by one: noBuffer from
  // the changes and plans from the typed text both end up in zentConfig.
  const edited = manageTasksChanges(withChanges(state, planned), documents, [task], {
    changes: mergeChanges<Partial<Task>>(changes ?? {}, typed?.taskChanges ?? {}),
    warnsOfDependents,
  });
  // Returns nothing but the error, so a plan just made for the task is dropped with the edit.
  if (edited.error) return { error: edited.error };

  // Needs the task's own flag from before the edit and an explicit false now. A task that is in
  // the trash only through its parent doesn't count.
  const isRestored = task.inTrash && edited.tasks?.[task.id]?.changes.inTrash === false;
  const changed = addChangeSets(planned, edited);
  const above = isRestored ? removeFromTrash(withChanges(state, changed), documents, [task]) : {};
  const result = addChangeSets(changed, above);
  const moved = parse?.parentId ? moveToEnd(withChanges(state, result), task, parse.parentId) : {};
  // Just one warning fits in the result: a refused move hides that of the edit, which hides that
  // of the parsing.
  const warning = moved.warning ?? edited.warning ?? typed?.warning;
  // An inTrash in the parse brings the info, whether it is true or false.
  return {
    ...addChangeSets(result, moved),
    ...(warning && { warning }),
    ...(parse?.inTrash !== undefined && { info: 'New task added.' }),
    ...(typed?.reducedFromSuggestion && { reducedFromSuggestion: typed.reducedFromSuggestion }),
  };
}

function applyTyped(state: RootState, documents: Documents, task: Task, parse: InLineParsingObject) {
  const { priorityLevel, ...others } = parse;
  const settings: InLineParsingObject = priorityLevel ? parse : others;
  const result = manageInLineParsing(state, documents, task, settings);
  const { inTrash } = parse;
  // Compares with undefined because false has to get through: it is what restores a draft.
  return inTrash === undefined ? result : { ...result, taskChanges: { ...result.taskChanges, inTrash } };
}

function moveToEnd(state: RootState, task: Task, parentId: string): ChangeSet & ServiceTexts {
  const parent = find(parentId, state);
  const warning = checkValidityOfSelectedTasksAndParent([task], parent);
  if (warning) return { warning };
  // The given task is from before the edit, so the edited one is looked up again.
  return { tasks: handleTreeOrders(state, [find(task.id, state) ?? task], parent, atTheEnd) };
}

/** Why the tasks can't be placed under the parent. */
export function checkValidityOfSelectedTasksAndParent(
  selectedTasks: readonly Task[],
  parent: Task | null | undefined,
): string | undefined {
  const ids = selectedTasks.map(({ id }) => id);
  const refuse = (name: string, text: string) => {
    const data = { parent: parent?.id, selectedTasks: ids };
    Logger.logError('checkValidityOfSelectedTasksAndParent', null, `data_integrity_error:_${name}`, { data });
    return text;
  };
  // A parent without ancestors has no known place in the tree and is treated as missing.
  if (!parent?.ancestors) {
    return refuse('parent_task_is_missing', 'Data Integrity Error: Parent task is missing');
  }
  if (ids.includes(parent.id)) {
    return refuse('the_parent_cannot_be_the_same_task.', ServiceMessages.errorSetParentWithSelf);
  }
  // Prevents a cycle: roof has the ancestors root and house, so house can't go below it.
  if (parent.ancestors.some((id) => ids.includes(id))) {
    return refuse(
      'move_parent_under_child',
      'The new parent title you selected is already a sub-title of your selected title(s).',
    );
  }
  if (inTrashTask(parent)) return refuse('move_under_trashed_parent', 'Cannot move to a trash item');
  // Unlike the cases above, this refusal isn't logged here. Undefined means that the tasks may be
  // placed.
  return wouldFinish(parent, selectedTasks) ? ServiceMessages.errorPlaceBelowCompletedTask : undefined;
}

/** Makes a tag and gives it to the task. */
export function addTagWithAssign(
  state: RootState,
  documents: Documents,
  taskId: string,
  fields: Partial<Tag>,
): ChangeSet & ServiceTexts {
  if (!fields.name) return { error: 'Tag name is missing' };
  const task = find(taskId, state);
  if (!task) return {};
  // Taken up front, because the new tag and the task's tagIds have to name the same id.
  const id = documents.newId();
  const tag = getNewItem(fields, state.firebase.auth.uid, documents.now());
  return {
    ...updateTask(state, documents, task, { changes: { tagIds: [...(task.tagIds ?? []), id] } }),
    tags: { [id]: createUpdateObject<Tag>({ id }, tag, 'ADD') },
  };
}

/** Makes a zone and moves the task there. */
export function addBudgetWithAssign(
  state: RootState,
  documents: Documents,
  taskId: string,
  fields: Partial<Budget>,
): ChangeSet & ServiceTexts {
  const task = find(taskId, state);
  if (!task) return {};
  const id = documents.newId();
  const budget = getNewItem(fields, state.firebase.auth.uid, documents.now());
  return {
    ...updateTask(state, documents, task, { changes: { zentConfig: { budgetZoneId: id } } }),
    budgets: { [id]: createUpdateObject<Budget>({ id }, budget, 'ADD') },
  };
}
