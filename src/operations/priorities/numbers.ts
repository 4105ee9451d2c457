import type { Task } from '@/core/documents';
import { ActionType } from '@/core/store/actionTypes';
import type { Operation } from '@/core/store/operation';
import type { BoardCard, RootState } from '@/core/store/state';
import type { Outcome } from '@/data/persistence/outcome';
import type { Changes } from '@/model/changes/changes';
import { ServiceMessages } from '@/model/changes/messages';
import { getSessionProps } from '@/model/recurrence/exceptions';
import { type MaybeId, reportAs } from '@/operations/commands';
import { writeChanges } from '@/operations/frame';
import { checkAndEditCardPros, getTaskOfCard } from '@/priorities/board/cards';
import * as ordering from '@/priorities/ordering';
import * as reset from '@/priorities/reset';
import { type PriorityChange, updatePriorityForItem } from '@/priorities/writes';
import { getSessionOfItem, type PriorityItem } from '@/queries/priorities/items';
import { hasDependency, hasInheritedSequential } from '@/queries/settings';
import { find } from '@/queries/tasks';
import { handleMoveCardInKanBan, handleTaskChangesForBoardItem, setCardIsDragged } from './cards';

type MaybeLevel = number | null | undefined;

const writeNumbers = ({ needToCallServer, ...changes }: PriorityChange, outcome: Outcome) => {
  const warning = needToCallServer ? ServiceMessages.warningChangeSequenceMemberProperty : undefined;
  return writeChanges({ ...changes, warning }, outcome);
};

/** Puts the task at the bottom of the level. Without a level it loses its own number. */
export const updateTaskPriority =
  (taskId: MaybeId, level: MaybeLevel, referenceItem?: PriorityItem | null): Operation<boolean> =>
  (dispatch, getState, { getFirestore }) => {
    const state = getState();
    const task = find(taskId, state);
    if (!task) return false;
    const changes = level
      ? ordering.addToBottomOfPriorityLevel(state, getFirestore(), task, level, referenceItem)
      : updatePriorityForItem(state, getFirestore(), task, null);
    if (!changes || !dispatch(writeNumbers(changes, reportAs('UPDATE_TASK', [taskId])))) return false;
    if (level) dispatch(handleTaskChangesForBoardItem(changes.tasks));
    return true;
  };

export const addToTopOfPriorityLevel =
  (taskId: MaybeId, level: MaybeLevel): Operation<boolean> =>
  (dispatch, getState, { getFirestore }) => {
    const task = find(taskId, getState());
    const changes =
      task && level && ordering.addToTopOfPriorityLevel(getState(), getFirestore(), task, level);
    return changes ? dispatch(writeNumbers(changes, reportAs('UPDATE_TASK', [taskId]))) : false;
  };

/** Takes away the own number of a task or a session, and with it its card. */
export const removePriority =
  (item: BoardCard): Operation<boolean> =>
  (dispatch, getState, { getFirestore }) => {
    const changes = reset.resetPriority(getState(), getFirestore(), item);
    dispatch(handleMoveCardInKanBan(item));
    return dispatch(writeChanges(changes, reportAs('UPDATE_TASK', [getTaskOfCard(item).id])));
  };

type Cards = readonly BoardCard[];

/** Takes the list after the drop. With a level it is that level's column of the board. */
export const dragAndDropInPriorityList =
  (
    index: number,
    list: Cards | { readonly items: Cards } | null | undefined,
    level?: MaybeLevel,
  ): Operation<boolean> =>
  (dispatch, getState, { getFirestore }) => {
    const state = getState();
    const given = list && 'items' in list ? list.items : (list ?? []);
    const cards = level ? given.map((card) => refreshCard(state, card)) : given;
    const { droppedItem, ...changes } = ordering.moveTaskInPriorityList(
      state,
      getFirestore(),
      index,
      cards,
      level,
    );
    if (!droppedItem) return false;

    dispatch(setCardIsDragged(true));
    if (level) {
      const column = cards.map((card) => withNewNumber(card, changes.tasks));
      dispatch(handleMoveCardInKanBan(droppedItem, { level, column }, true));
    }
    const task = getTaskOfCard(droppedItem);
    const needToCallServer =
      changes.needToCallServer && (hasInheritedSequential(task) || hasDependency(task));
    return dispatch(
      writeNumbers(
        { ...changes, needToCallServer },
        {
          ...reportAs('UPDATE_TASK', [task.id]),
          successType: ActionType.KANBAN_ITEM_DRAG_AND_DROP_SUCCESS,
          followUp: setCardIsDragged(false),
        },
      ),
    );
  };

function refreshCard(state: RootState, card: BoardCard): BoardCard {
  const task = find(getTaskOfCard(card).id, state);
  if (!task) return card;
  if (!('task' in card)) return checkAndEditCardPros(state, { ...card, ...task });
  const sessionProps = getSessionProps(task, card.sessionProps?.sessionId).exception ?? card.sessionProps;
  return checkAndEditCardPros(state, { ...card, task, sessionProps });
}

function withNewNumber(card: BoardCard, tasks: Changes<Task> | undefined): BoardCard {
  const changes = tasks?.[getTaskOfCard(card).id]?.changes;
  const session = getSessionOfItem(card);
  if (session) {
    const { exception } = getSessionProps(changes, session.sessionId);
    return exception?.priority ? { ...card, sessionProps: exception } : card;
  }
  const priority = changes?.zentConfig?.priority;
  if (!priority) return card;
  return 'task' in card ? { ...card, task: { ...card.task, priority } } : { ...card, priority };
}
