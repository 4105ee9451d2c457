/*
 * Defines what a card is made of and how it is told apart from others. A card is either a task
 * itself or a task with the properties of one session, and the helpers hide that difference. Keys
 * join the task id with the session, so cards, events and picks that stand for the same work can
 * be matched by string.
 */
import type { CalendarEvent, SessionException, SessionId, Task } from '@/core/documents';
import { getPriorityMasterList } from '@/core/selectors';
import type { ApplicationState, BoardCard, RootState, SessionCard } from '@/core/store/state';
import { getSessionProps } from '@/model/recurrence/exceptions';
import { hasRecurringPlan } from '@/queries/planReadings';
import { getSessionOfItem } from '@/queries/priorities/items';
import { hasChildren, isLeaveWithCheckActiveSubTasks } from '@/queries/subtasks';

/** From priority level to the cards of its column. */
export type Board = ApplicationState['priorityMap'];

export const getTaskOfCard = (card: BoardCard): Task => ('task' in card ? card.task : card);

/**
 * Without a stored exception the bare session id serves as the properties, so the card still has
 * its key.
 */
export const getSessionCard = (
  task: Task,
  sessionId: SessionId | undefined,
): SessionCard & { readonly sessionProps: SessionException } => ({
  task,
  sessionProps: getSessionProps(task, sessionId).exception ?? { sessionId },
});

export const toTaskItem = (task: Task): Task => ({ ...task, type: 'TASK' });

/** Tasks under the one that decides their priority. */
export const toTaskGroup = (task: Task, subTasks: readonly Task[]): BoardCard => ({
  ...toTaskItem(task),
  hasSubItems: true,
  subTasks,
});

/**
 * A task's key is its plain id. A session adds its start and number: a, 2026-06-15 and 2 give
 * a2026-06-152. A number of 0 adds nothing, so it equals a missing one.
 */
export const getCardKey = (taskId: string | null | undefined, sessionId?: SessionId | null): string =>
  `${taskId ?? ''}${sessionId?.start ?? ''}${sessionId?.number || ''}`;

/** Tells the cards of the whole board apart. */
export const getKeyOfItem = (card: BoardCard): string =>
  getCardKey(getTaskOfCard(card).id, getSessionOfItem(card)?.sessionId);

/** That of the card which the event belongs to. */
export const getKeyOfEvent = ({ taskId, sessionId }: CalendarEvent): string => getCardKey(taskId, sessionId);

export const getKeysOfBoard = (board: Board): Set<string> =>
  new Set(Object.values(board).flat().map(getKeyOfItem));

/**
 * The master list decides which levels exist; an item of another level finds no column.
 */
export const createEmptyKanban = (state: RootState): Board =>
  Object.fromEntries(getPriorityMasterList(state).map(({ priorityLevel }) => [priorityLevel, []]));

export const hasSplit = (state: RootState, task: Task): boolean =>
  !isLeaveWithCheckActiveSubTasks(task, state) || hasRecurringPlan(task, state);

/** The item with what a card has to know about it. */
export function checkAndEditCardPros(state: RootState, item: BoardCard): BoardCard {
  // A session isn't split further, so its hasSubItems comes from the item alone. Flags that the
  // item already has set to true are kept.
  const task = getSessionOfItem(item) ? undefined : getTaskOfCard(item);
  return {
    ...item,
    rollUp: true,
    hasSubItems: item.hasSubItems || Boolean(task && hasSplit(state, task)),
    isParent: item.isParent || hasChildren(state, task),
  };
}
