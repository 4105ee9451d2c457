import type { Task } from '@/core/documents';
import { getInboxNodeId } from '@/core/selectors';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import type { Operation } from '@/core/store/operation';
import { getRandomUUID } from '@/core/utils';
import { addChangeSets, mergeChanges } from '@/model/changes/changes';
import type { InLineParsingObject } from '@/model/plans/typedSettings';
import { getNearestOpen } from '@/model/tree/openWork';
import { reportAs } from '@/operations/commands';
import { writeChanges } from '@/operations/frame';
import { handleMoveCardInKanBan } from '@/operations/priorities/cards';
import { createNewTaskDocuments, getInsertionChanges, type MaybeTask } from '@/operations/tasks/insertion';
import { manageDroppedItem } from '@/priorities/agenda/drop';
import type { DropRow } from '@/priorities/agenda/rows';
import { withChanges } from '@/queries/index/workingState';
import { find } from '@/queries/tasks';
import { withPlaceholder } from './drop';

/**
 * Makes a task, without a parent in the inbox, and drops it at the index of the agenda's rows. The typed settings
 * have to give it a plan. Answers the id that its row will have, or null where no task was made.
 */
export const addTaskInAgenda =
  (
    givenParent: MaybeTask,
    parse: InLineParsingObject,
    index: number,
    rows: readonly DropRow[],
  ): Operation<string | null> =>
  (dispatch, getState, { getFirestore }) => {
    const state = getState();
    const documents = getFirestore();
    const parent = getNearestOpen(givenParent ?? find(getInboxNodeId(state), state), state);
    const [task] = parent ? createNewTaskDocuments(state, documents, [{}], parent) : [];
    if (!task) return null;
    const inserted = getInsertionChanges(state, documents, { tasks: [task], parent, isNew: true, parse });
    const { tasks, plans = {} } = inserted;
    const planId = Object.keys(plans).find((id) => plans[id]?.method === 'ADD');
    if (!planId) return null;

    const row = { task, isLeaf: true, event: { id: '', taskId: task.id, planId } };
    const list = [...rows.slice(0, index), row, ...rows.slice(index)];
    // Where the drop is refused, the task is still listed on its day, as work without a time.
    const drop = manageDroppedItem(withChanges(state, { tasks, plans }), documents, index, list);
    const changes = addChangeSets(inserted, withPlaceholder(documents, drop));

    // The listeners may deliver the write before it returns.
    const rowId = getRandomUUID();
    ShareCodeValues.lastAddedInAgenda = { [task.id]: rowId };
    return dispatch(writeChanges(changes, reportAs('DROP_IN_AGENDA', [task.id]))) ? rowId : null;
  };

/** Makes a task at the top or the bottom of a level. Either way its card heads the column, where it is seen. */
export const addTaskInKanban =
  (
    name: string,
    givenParent: MaybeTask,
    level: number | null | undefined,
    addsAtBottom = false,
    typed: InLineParsingObject = {},
  ): Operation<{ readonly id: string; readonly parent: Task } | undefined> =>
  (dispatch, getState, { getFirestore }) => {
    const state = getState();
    const documents = getFirestore();
    const parent = getNearestOpen(givenParent ?? find(getInboxNodeId(state), state), state);
    const [task] = parent && level ? createNewTaskDocuments(state, documents, [{ name }], parent, level) : [];
    if (!parent || !level || !task) return undefined;
    const parse = { ...typed, priorityLevel: level, addToTop: !addsAtBottom, donotSetFlexiblePlan: true };
    const changes = getInsertionChanges(state, documents, { tasks: [task], parent, isNew: true, parse });
    const update = changes.tasks?.[task.id];
    if (update && dispatch(writeChanges(changes, reportAs('UPDATE_TASK', [task.id])))) {
      const added = mergeChanges(task, update.changes);
      const card = { ...added, priority: added.zentConfig?.priority || added.priority };
      dispatch(handleMoveCardInKanBan(card, { level, index: 0 }));
    }
    return { id: task.id, parent };
  };
