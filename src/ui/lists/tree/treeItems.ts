import { noItems } from '@/core/getters/field';
import type { ExpandedMap, Tree, TreeItem } from '@/core/store/state';
import { calculateNumberOfLines, type RowLayout, type RowSize } from '@/ui/lists/layout/rowLayout';

export interface TreeRow extends TreeItem, RowSize {
  /** 0 for a child of the list's root. */
  readonly indent: number;
}

export interface TreeView extends Tree {
  readonly expanded: ExpandedMap;
  /** The deepest level that has rows. A task there counts as closed. */
  readonly maxIndent: number;
  readonly layout: RowLayout;
}

/** An unchanged item keeps its row, and so is neither sized nor drawn again. */
const knownRows = new WeakMap<RowLayout, WeakMap<TreeItem, TreeRow>>();

/** The tree of favourites has no item for its root: there the tasks that are nobody's child stand at the top. */
export function getTopIds({ items, rootId }: Tree): readonly string[] {
  const root = items[rootId];
  if (root) return root.children;
  const childIds = new Set(Object.values(items).flatMap(({ children }) => children));
  return Object.keys(items).filter((id) => !childIds.has(id));
}

/** The rows below the root, in one pass over the open part of the tree. */
export function getTreeItems(view: TreeView): readonly TreeRow[] {
  const { items, expanded, maxIndent, layout } = view;
  const known = knownRows.get(layout) ?? new WeakMap<TreeItem, TreeRow>();
  knownRows.set(layout, known);
  const rows: TreeRow[] = [];
  const addRows = (ids: readonly string[], indent: number) => {
    for (const id of ids) {
      const item = items[id];
      if (!item) continue;
      const isExpanded = item.hasChildren && indent < maxIndent && Object.hasOwn(expanded, id);
      let row = known.get(item);
      if (row?.indent !== indent || row.isExpanded !== isExpanded) {
        row = { ...(row ?? { ...item, ...calculateNumberOfLines(item, layout) }), indent, isExpanded };
        known.set(item, row);
      }
      if (!item.data.fireStoreData.isInbox) rows.push(row);
      if (isExpanded) addRows(item.children, indent + 1);
    }
  };
  addRows(getTopIds(view), 0);
  return rows;
}

export const getAncestors = (item: TreeItem): readonly string[] =>
  item.data.fireStoreData.ancestors ?? noItems;

/** The index of the first row that is not below the given one. */
function findEndOfSubtree(rows: readonly TreeRow[], index: number): number {
  const indent = rows[index]?.indent ?? 0;
  let end = index + 1;
  while ((rows[end]?.indent ?? indent) > indent) end += 1;
  return end;
}

export interface InsertionPlace {
  readonly indent: number;
  /** Without one the rows go to the very top. */
  readonly targetId?: string;
  readonly asChild?: boolean;
}

/** The rows as a drop leaves them, to be shown until the stored tree says the same. */
export function handleUpdateIndent(
  draggedIds: ReadonlySet<string>,
  rows: readonly TreeRow[],
  { indent, targetId, asChild }: InsertionPlace,
  maxIndent: number,
): readonly TreeRow[] | undefined {
  const moved: TreeRow[] = [];
  const others: TreeRow[] = [];
  let top: TreeRow | undefined;
  for (const row of rows) {
    if (!top || row.indent <= top.indent) top = draggedIds.has(row.id) ? row : undefined;
    if (top) moved.push({ ...row, indent: indent + row.indent - top.indent });
    else others.push(row);
  }
  const shown = moved.filter((row) => row.indent <= maxIndent);
  if (!targetId) return [...shown, ...others];

  const index = others.findIndex(({ id }) => id === targetId);
  const target = others[index];
  if (!target) return undefined;
  if (asChild && !target.isExpanded) return others.with(index, { ...target, hasChildren: true });
  const place = asChild ? index + 1 : findEndOfSubtree(others, index);
  return [...others.slice(0, place), ...shown, ...others.slice(place)];
}

/** The child that follows another one, or without one the first. Those to be passed over are moving away. */
export function findAfterItem(
  parent: TreeItem,
  item: TreeItem | undefined,
  items: Tree['items'],
  passedOver: ReadonlySet<string>,
): TreeItem | undefined {
  const following = parent.children.slice(item ? parent.children.indexOf(item.id) + 1 : 0);
  return items[following.find((id) => !passedOver.has(id)) ?? ''];
}
