import type { Task } from '@/core/documents';
import { getBoardData, getSelectedFilterObjectByPopup } from '@/core/selectors';
import type { FilterObject } from '@/core/shared/shareCodeValues';
import { setError } from '@/core/store/errors';
import type { Operation } from '@/core/store/operation';
import type { BoardCard, RootState } from '@/core/store/state';
import { isObjectEmpty } from '@/core/utils';
import { MessageType } from '@/core/vocabulary';
import { generateSessions } from '@/data/filters/preparation';
import { filter } from '@/data/filters/run';
import { findTasks } from '@/operations/commands';
import { updatePriorityMap } from '@/operations/priorities/cards';
import { type Board, getTaskOfCard, toTaskItem } from '@/priorities/board/cards';
import { getColumnsWith } from '@/priorities/board/moves';
import { splitGroup, splitTask } from '@/priorities/board/split';
import { getPriorityLevelOfItem, sortWithPriority } from '@/queries/priorities/items';
import { getSubTreeWithLevelSort } from '@/queries/subtasks';
import { find } from '@/queries/tasks';

/** What the card at the index stands for. Members that are to stay together come as one list within the list. */
export const split =
  (
    list: readonly BoardCard[] | null | undefined,
    index: number,
    asGroup = false,
  ): Operation<readonly BoardCard[] | readonly [readonly BoardCard[]]> =>
  (dispatch, getState) => {
    const state = getState();
    const card = list?.[index];
    if (!list || !card?.hasSubItems) return [];
    const members = findTasks(card.subTasks?.map(({ id }) => id) ?? [], state);
    if (asGroup || card.subSessions)
      return [members.length > 0 ? members.map(toTaskItem) : (card.subSessions ?? [])];
    const task = find(getTaskOfCard(card).id, state) ?? getTaskOfCard(card);
    if (members.length > 0) return splitGroup(state, task, members, list).sort(sortWithPriority);

    const chosen: FilterObject = getSelectedFilterObjectByPopup(state) || {};
    const cards = splitTask(
      state,
      task,
      isObjectEmpty(chosen) ? undefined : filterSubTree(state, task, chosen),
    );
    if (cards.length === 0) {
      const message = `There are no sub-tasks in ${chosen.name ?? ''}`;
      dispatch(setError({ error: { message }, type: MessageType.WARING }));
    }
    return cards.sort(sortWithPriority);
  };

function filterSubTree(state: RootState, task: Task, filterObject: FilterObject): readonly BoardCard[] {
  const tasks = new Set([task, ...getSubTreeWithLevelSort(task, state)]);
  return filter(state, () => generateSessions(state, (one) => tasks.has(one)), filterObject, true);
}

/** Puts what the card at the index of a column was split into on the board. Answers the columns that got items. */
export const handleSplitResult =
  (
    list: readonly BoardCard[] | null | undefined,
    index: number,
    subItems: readonly BoardCard[] = [],
    removesCard = false,
  ): Operation<Board> =>
  (dispatch, getState) => {
    const stored = getBoardData(getState());
    const card = list?.[index];
    const level = getPriorityLevelOfItem(card);
    const column = stored[level];
    if (!card || !column) return {};
    const board = removesCard ? { ...stored, [level]: column.filter((_, place) => place !== index) } : stored;
    const changed = getColumnsWith(board, subItems);
    dispatch(updatePriorityMap({ ...board, ...changed }));
    return changed;
  };
