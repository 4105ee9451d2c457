import { isValidDate } from '@/core/dates';
import type { Task } from '@/core/documents';
import { Logger } from '@/core/logging/logger';
import { getInboxNodeId, getLastFilter } from '@/core/selectors';
import type { Operation } from '@/core/store/operation';
import { ViewFilter } from '@/core/vocabulary';
import type { InLineParsingObject } from '@/model/plans/typedSettings';
import { getNearestOpen } from '@/model/tree/openWork';
import { reportAs } from '@/operations/commands';
import { writeChanges } from '@/operations/frame';
import { find, getRootOfBreadCrumbs } from '@/queries/tasks';
import {
  createNewTaskDocuments,
  getInsertionChanges,
  type Insertion,
  insertTasksInTree,
  type MaybeTask,
  type TaskInput,
} from './insertion';

type Typed = InLineParsingObject | null | undefined;

/** New tasks go directly below the reference task, also where the list hides the sibling that follows it. */
type Placing = [
  referenceTask?: MaybeTask,
  afterItem?: MaybeTask,
  taskToUpdate?: MaybeTask,
  parse?: Typed,
  changesOfTaskToUpdate?: Typed,
];

const prepareInsertion =
  (
    inputs: readonly TaskInput[],
    givenParent: MaybeTask,
    [beforeItem, afterItem, taskToUpdate, parse, changesOfTaskToUpdate]: Placing,
  ): Operation<Insertion> =>
  (_dispatch, getState, { getFirestore }) => {
    const state = getState();
    const parent = beforeItem ? find(beforeItem.parent, state) : givenParent;
    const tasks = parent ? createNewTaskDocuments(state, getFirestore(), inputs, parent) : [];
    return {
      tasks,
      parent,
      beforeItem,
      afterItem,
      isNew: true,
      parse: parse && withoutInvalidDates(parse, tasks),
      taskToUpdate,
      changesOfTaskToUpdate,
    };
  };

/** The task is worth more than its plan. */
function withoutInvalidDates(parse: InLineParsingObject, tasks: readonly Task[]): InLineParsingObject {
  let valid = parse;
  for (const field of ['start', 'end'] as const) {
    const { [field]: date, planActionTypes, ...others } = valid;
    if (!date || isValidDate(date)) continue;
    const details = { field, planActionTypes, tasks: tasks.map(({ id }) => id) };
    Logger.logError('addTasks', null, 'invalid_date_inline_parsing', details);
    valid = others;
  }
  return valid;
}

/** Answers the ids of the new tasks, in the order given, also where their place was refused. */
export const addTasks =
  (inputs: readonly TaskInput[], parent: MaybeTask, ...placing: Placing): Operation<readonly string[]> =>
  (dispatch) => {
    const insertion = dispatch(prepareInsertion(inputs, parent, placing));
    dispatch(insertTasksInTree(insertion));
    return insertion.tasks.map(({ id }) => id);
  };

/** For callers that know the tasks by ids of their own. Answers the new tasks by those. */
export const addTasksWithMapOfReturnIds =
  (
    inputs: readonly (TaskInput & { readonly fakeId: string })[],
    parent: MaybeTask | string,
    ...placing: Placing
  ): Operation<Readonly<Record<string, Task>>> =>
  (dispatch, getState, { getFirestore }) => {
    const fields = inputs.map(({ fakeId, ...input }) => input);
    const parentTask = typeof parent === 'string' ? find(parent, getState()) : parent;
    const insertion = dispatch(prepareInsertion(fields, parentTask, placing));
    const { tasks } = insertion;
    const mapOfAddedTasksWithFakeId = Object.fromEntries(
      tasks.map((task, index) => [inputs[index]?.fakeId ?? task.id, task]),
    );
    const ids = tasks.map(({ id }) => id);
    const changes = getInsertionChanges(getState(), getFirestore(), insertion);
    dispatch(writeChanges(changes, { ...reportAs('CREATE_TASK', ids), mapOfAddedTasksWithFakeId }));
    return mapOfAddedTasksWithFakeId;
  };

/** What comes from outside the app goes to the inbox, whatever is shown. */
export const getQuickAddTaskParent =
  (forceInbox = false): Operation<Task | null> =>
  (_dispatch, getState) => {
    const state = getState();
    const view = getLastFilter(state);
    const isInOutline = !forceInbox && (view === ViewFilter.TREE || view === ViewFilter.INBOX);
    const parent = isInOutline ? getRootOfBreadCrumbs(state) : find(getInboxNodeId(state), state);
    return getNearestOpen(parent, state) ?? null;
  };
