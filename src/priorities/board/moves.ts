import type { Task } from '@/core/documents';
import type { BoardCard } from '@/core/store/state';
import type { Changes, UpdateObject } from '@/model/changes/changes';
import { getPriorityLevelOfItem, getPriorityOfItem, sortWithPriority } from '@/queries/priorities/items';
import { getLevelOfNumber } from '@/queries/priorities/numbers';
import { hasDirectPriority } from '@/queries/taskPredicates';
import { type Board, getKeyOfItem, getTaskOfCard } from './cards';

/** The index is -1 where the column of the item's level doesn't hold it, and absent without such a column. */
export function findOldPosition(
  item: BoardCard | null | undefined,
  board: Board | null | undefined,
): { readonly oldPriorityLevel?: number; readonly oldIndex?: number } {
  if (!item || !board) return {};
  const oldPriorityLevel = getPriorityLevelOfItem(item);
  const key = getKeyOfItem(item);
  return {
    oldPriorityLevel,
    oldIndex: board[oldPriorityLevel]?.findIndex((card) => getKeyOfItem(card) === key),
  };
}

/** With the given cards where the item's stood. The same board where it has none. */
export function replaceCard(board: Board, item: BoardCard, ...cards: readonly BoardCard[]): Board {
  const { oldPriorityLevel: level = 0, oldIndex = -1 } = findOldPosition(item, board);
  const column = board[level];
  if (!column || oldIndex < 0) return board;
  return { ...board, [level]: column.flatMap((card, index) => (index === oldIndex ? cards : card)) };
}

/** Without the cards of the tasks themselves: those of their sessions stay. The same board where it has none. */
export function removeTaskCards(board: Board, taskIds: readonly string[]): Board {
  const ids = new Set(taskIds);
  const stays = (card: BoardCard) => !ids.has(getKeyOfItem(card));
  if (Object.values(board).every((cards) => cards.every(stays))) return board;
  return Object.fromEntries(Object.entries(board).map(([level, cards]) => [level, cards.filter(stays)]));
}

/** Without a level the card leaves the board. */
export interface CardTarget {
  readonly level?: number | null | undefined;
  readonly index?: number;
  /** The level's new column, with the card in its place. */
  readonly column?: readonly BoardCard[];
}

export function moveCard(board: Board, card: BoardCard, { level, index = -1, column }: CardTarget): Board {
  const rest = replaceCard(board, card);
  if (!level) return rest;
  if (column) return { ...rest, [level]: [...column] };
  const cards = rest[level];
  const key = getKeyOfItem(card);
  if (!cards || index < 0 || cards.some((other) => getKeyOfItem(other) === key)) return rest;
  return { ...rest, [level]: [...cards.slice(0, index), card, ...cards.slice(index)] };
}

function getNewNumber({ original, changes, method }: UpdateObject<Task>, former: number): number | undefined {
  if (method !== 'UPDATE') return undefined;
  const numbers = [
    changes.zentConfig?.priority,
    hasDirectPriority(original) ? null : changes.inheritedConfigs?.priority,
  ];
  return numbers.find((priority) => priority && priority !== former) ?? undefined;
}

/** Cards follow their tasks to the end of another level's column. The same board where none does. */
export function followTaskChanges(board: Board, tasks: Changes<Task>): Board {
  const columns = Object.fromEntries(Object.keys(board).map((level) => [level, [] as BoardCard[]]));
  const arrivals: (readonly [BoardCard[], BoardCard])[] = [];
  for (const [level, cards] of Object.entries(board)) {
    for (const card of cards) {
      const update = tasks[getTaskOfCard(card).id];
      const former = update?.original.priority;
      const priority =
        former && getPriorityOfItem(card) === former ? getNewNumber(update, former) : undefined;
      const column = priority && columns[getLevelOfNumber(priority)];
      if (!priority || !column || column === columns[level]) columns[level]?.push(card);
      else
        arrivals.push([
          column,
          'task' in card ? { ...card, task: { ...card.task, priority } } : { ...card, priority },
        ]);
    }
  }
  for (const [column, card] of arrivals) column.push(card);
  return arrivals.length > 0 ? columns : board;
}

/** The columns that get items, with these in their places. An item that is there already is added all the same. */
export function getColumnsWith(board: Board, items: readonly BoardCard[]): Board {
  return Object.fromEntries(
    Object.entries(board).flatMap(([level, cards]) => {
      const added = items.filter((item) => getPriorityLevelOfItem(item) === Number(level));
      return added.length > 0 ? [[level, [...cards, ...added].sort(sortWithPriority)]] : [];
    }),
  );
}
