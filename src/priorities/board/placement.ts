import type { Task } from '@/core/documents';
import { isSession } from '@/core/getters/session';
import { Logger } from '@/core/logging/logger';
import { getCherryPickIds, getInboxNodeId, getRootNodeId } from '@/core/selectors';
import type { BoardCard, CherryPick, RootState, SessionCard } from '@/core/store/state';
import { isActiveSession } from '@/model/recurrence/exceptions';
import { findPlan } from '@/queries/plans';
import { getPriorityLevelOfItem, sortWithPriority } from '@/queries/priorities/items';
import { hasDefaultPriority } from '@/queries/settings';
import { hasDirectPlan, hasDirectPriority, hasPlan, isActiveTask } from '@/queries/taskPredicates';
import { find } from '@/queries/tasks';
import {
  type Board,
  checkAndEditCardPros,
  getKeyOfItem,
  getKeysOfBoard,
  getSessionCard,
  getTaskOfCard,
} from './cards';

/** A board while it is filled. */
interface Build {
  readonly state: RootState;
  readonly columns: Readonly<Record<string, BoardCard[]>>;
  /** Of the items that were dealt with, whichever card stands for them. */
  readonly metKeys: Set<string>;
  /** The tasks that have a card, or count as having one. */
  readonly placedIds: Set<string>;
}

const log = (name: string, details: object) => Logger.logError('prepareKanbanData', null, name, details);

/**
 * Adds to a board the items that were picked by hand, and for each of a filter's rows the card of whichever task
 * decides its priority. A failure costs only the cards that were still to come.
 */
export function fillBoard(
  state: RootState,
  board: Board,
  getRows: () => readonly BoardCard[],
): { readonly priorityMap: Board; readonly metKeys: ReadonlySet<string> } {
  const columns = Object.fromEntries(Object.entries(board).map(([level, cards]) => [level, [...cards]]));
  const build: Build = { state, columns, metKeys: getKeysOfBoard(board), placedIds: new Set() };
  try {
    const rows = getRows();
    for (const pick of getCherryPickIds(state)) placePick(build, pick);
    for (const row of rows) placeNumbered(build, row);
    for (const row of rows.filter(({ directPriority }) => !directPriority)) {
      try {
        placeUnnumbered(build, row);
      } catch {
        log('item_has_not_priority', { item: getKeyOfItem(row) });
      }
    }
    for (const column of Object.values(columns)) column.sort(sortWithPriority);
  } catch (error) {
    log('prepare_board_data_failed', { error });
  }
  return { priorityMap: columns, metKeys: build.metKeys };
}

const getColumn = ({ columns }: Build, item: BoardCard) => columns[getPriorityLevelOfItem(item)];

/** Answers whether there is a column for it. */
function addCard(build: Build, item: BoardCard, column = getColumn(build, item)): boolean {
  column?.push(checkAndEditCardPros(build.state, item));
  return column !== undefined;
}

/** Answers whether the task has got a card by this. */
function placeTask(build: Build, task: (Task & BoardCard) | undefined): boolean {
  if (!task?.priority || build.placedIds.has(task.id) || !addCard(build, task)) return false;
  build.placedIds.add(task.id);
  return true;
}

function placeActiveTask(build: Build, task: (Task & BoardCard) | undefined): void {
  if (task && isActiveTask(task) && placeTask(build, task)) build.metKeys.add(task.id);
}

function placePick(build: Build, { taskId, sessionId }: CherryPick): void {
  const task = find(taskId, build.state);
  if (!task || task.isRoot || task.isInbox) return;
  const session = isSession(sessionId) ? getSessionCard(task, sessionId) : undefined;
  const key = getKeyOfItem(session ?? task);
  const isActive = session ? isActiveSession(session) : isActiveTask(task);
  if (!isActive || build.metKeys.has(key) || !addCard(build, session ?? task)) return;
  build.metKeys.add(key);
  if (!session) build.placedIds.add(task.id);
}

function placeNumbered(build: Build, row: BoardCard): void {
  const isSessionRow = 'task' in row;
  if (!row.directPriority && !(isSessionRow && hasDirectPriority(row.task))) return;
  if (!isSessionRow) placeActiveTask(build, row);
  else if (isActiveSession(row)) placeSession(build, row);
  build.metKeys.add(getKeyOfItem(row));
}

/** A session without a number of its own is shown by the card of its task. */
function placeSession(build: Build, row: SessionCard & BoardCard): void {
  const { task } = row;
  const column = getColumn(build, row);
  if (row.directPriority && column) {
    if (!build.metKeys.has(getKeyOfItem(row))) addCard(build, row);
  } else if (!build.placedIds.has(task.id)) {
    build.placedIds.add(task.id);
    if (isActiveTask(task) && task.priority && column && addCard(build, task, column))
      build.metKeys.add(task.id);
  }
}

function placeUnnumbered(build: Build, row: BoardCard): void {
  const { state, metKeys, placedIds } = build;
  if (!getColumn(build, row)) {
    log('priority_level_does_not_exist_in_master', { priorityLevelOfItem: getPriorityLevelOfItem(row) });
    return;
  }
  const task = getTaskOfCard(row);
  metKeys.add(getKeyOfItem(row));
  if (placedIds.has(task.id)) return;

  if (hasDefaultPriority(task)) {
    if (task.ancestors?.some((id) => placedIds.has(id))) return;
    placeTask(build, hasPlan(task) ? findOwnerOfPlan(state, task) : findTopLevelTask(state, task));
    return;
  }
  const numbered = getActivePath(state, task).findLast((other) => other !== task && hasDirectPriority(other));
  if (numbered) placeActiveTask(build, { ...numbered, hasSubItems: true, isParent: true });
  else if (hasPlan(task)) placeActiveTask(build, findOwnerOfPlan(state, task));
}

/** The ancestors and the task, from the top down, without the root and the inbox. */
const getActivePath = (state: RootState, task: Task): Task[] =>
  [...(task.ancestors ?? []).flatMap((id) => find(id, state) ?? []), task].filter(
    (other) => isActiveTask(other) && !other.isRoot && !other.isInbox,
  );

const findTopLevelTask = (state: RootState, task: Task): Task | undefined =>
  getActivePath(state, task).find(
    ({ parent }) => parent === getRootNodeId(state) || parent === getInboxNodeId(state),
  );

const findOwnerOfPlan = (state: RootState, task: Task): Task | undefined =>
  hasDirectPlan(task) ? task : find(findPlan(task.inheritedConfigs?.plans?.[0], state)?.taskId, state);
