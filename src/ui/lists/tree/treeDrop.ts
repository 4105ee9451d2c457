import type { Task } from '@/core/documents';
import type { Tree, TreeItem } from '@/core/store/state';
import type { Drop } from '@/ui/lists/draggable/types';
import {
  findAfterItem,
  getAncestors,
  handleUpdateIndent,
  type InsertionPlace,
  type TreeRow,
} from './treeItems';

export interface TreeMove {
  readonly rows: readonly TreeRow[];
  readonly taskIds: readonly string[];
  readonly parent: Task;
  /** Neither of the two is one of the moving tasks. */
  readonly previous: Task | undefined;
  readonly next: Task | undefined;
}

interface Outline {
  readonly rows: readonly TreeRow[];
  readonly items: Tree['items'];
  readonly maxIndent: number;
  /** They move with the dragged task. */
  readonly selectedIds: readonly string[];
}

/** What a drop in the outline means. No value for one that changes nothing. */
export function getTreeMove(
  { rows, items, maxIndent, selectedIds }: Outline,
  { fromIndex, toIndex, dropIndent, isDropAtFirst }: Drop,
): TreeMove | undefined {
  const dragged = rows[fromIndex];
  const target = rows[toIndex];
  if (!dragged || !target) return undefined;
  const chosen = new Set([dragged.id, ...selectedIds]);
  const isBelowChosen = (item: TreeItem | undefined) =>
    item !== undefined && getAncestors(item).some((id) => chosen.has(id));
  const moving = new Set([...chosen].filter((id) => !isBelowChosen(items[id])));
  if (isBelowChosen(target)) return undefined;

  const parentOf = (item: TreeItem | undefined) => items[item?.data.fireStoreData.parent ?? ''];
  let insertion: InsertionPlace;
  let parent: TreeItem | undefined;
  let previous: TreeItem | undefined;
  if (isDropAtFirst && dropIndent === 0) {
    if (fromIndex === 0 && moving.size === 1) return undefined;
    insertion = { indent: 0 };
    parent = parentOf(target);
  } else if (dropIndent > target.indent) {
    insertion = { indent: target.indent + 1, targetId: target.id, asChild: true };
    parent = target;
    // Into an open task at the top, where the line was; into a closed one at the end.
    if (!target.isExpanded) previous = items[target.children.findLast((id) => !moving.has(id)) ?? ''];
  } else {
    const levelsUp = target.indent - dropIndent;
    previous = levelsUp === 0 ? target : items[getAncestors(target).at(-levelsUp) ?? ''];
    insertion = { indent: dropIndent, targetId: previous?.id };
    parent = parentOf(previous);
  }

  const newRows = handleUpdateIndent(moving, rows, insertion, maxIndent);
  if (!parent || !newRows) return undefined;
  return {
    rows: newRows,
    taskIds: [...moving],
    parent: parent.data.fireStoreData,
    previous: previous?.data.fireStoreData,
    next: findAfterItem(parent, previous, items, moving)?.data.fireStoreData,
  };
}
