import type { Task } from '@/core/documents';
import { noEntries, noItems } from '@/core/getters/field';
import type { ExpandedMap, Tree, TreeItem } from '@/core/store/state';
import { taskGroupings } from './index/groupings';
import { SortedGroups } from './index/sortedGroups';
import { changesBetweenLists } from './listChanges';
import { inTrashTask } from './taskPredicates';

type Trees = readonly Tree[];

/** What a tree is made of. Tasks in the trash are left out in any case. */
export interface TreeSource {
  readonly rootId: string;
  readonly tasks: readonly Task[];
  readonly expanded: ExpandedMap;
  /** Left out with all that lies below it. */
  readonly hiddenInboxId?: string | null;
  /** Left out by itself. */
  readonly hiddenTaskId?: string | null;
}

interface Growth extends TreeSource {
  readonly trees: Trees;
  readonly children: SortedGroups<Task>;
  /** The largest tree that was left by zooming in. Zooming out to it again carries on from there. */
  readonly outer: Growth | undefined;
}

/** How each tree came about, so that the next one can be carried on from it. */
const growths = new WeakMap<Trees, Growth>();

/**
 * The tree of the tasks by their parents. Only what differs from the former tree is worked out: with 20,000
 * tasks, making all items anew costs more than everything else that one arriving document sets off.
 */
export function buildTreeData(source: TreeSource, former: Trees | null | undefined): Trees {
  const { rootId, tasks, expanded, hiddenInboxId, hiddenTaskId } = source;
  const growth = former ? growths.get(former) : undefined;
  const last = [growth, growth?.outer].find(
    (each) => each && each.hiddenInboxId === hiddenInboxId && each.hiddenTaskId === hiddenTaskId,
  );
  const outer = last
    ? last.outer
    : [growth?.outer, growth].find((each) => each && each.tasks.length > tasks.length);

  const isShown = (task: Task) =>
    task.id !== hiddenTaskId && !inTrashTask(task) && isOutsideInbox(task, hiddenInboxId);
  const shown = former?.[0]?.items ?? noEntries;
  if (!last) return buildWholeTree(source, isShown, shown, outer);
  const changes = changesBetweenLists(last.tasks, tasks, isShown);
  const stale = new Set(differingKeys(last.expanded, expanded));
  for (const [id, { before, after }] of changes) {
    for (const staleId of [id, before?.parent, after?.parent]) if (staleId) stale.add(staleId);
  }
  const known = last.trees[0]?.items ?? noEntries;
  // What is on screen keeps its object, also where the outer tree has an equal one.
  if (last !== growth) for (const id in shown) if (shown[id] !== known[id]) stale.add(id);
  if (last.rootId === rootId && stale.size === 0) {
    // The next list will be in this one's order, which may be another than the former's.
    growths.set(last.trees, { ...last, ...source });
    return last.trees;
  }

  const children = last.children.with(changes.values());
  const items: Record<string, TreeItem> = {};
  // Half of what a spread costs is finding the keys, which the tasks name already.
  for (const { id } of tasks) {
    const item = known[id];
    if (item) items[id] = item;
  }
  for (const id of stale) {
    const task = changes.has(id) ? changes.get(id)?.after : items[id]?.data.fireStoreData;
    if (task) items[id] = toTreeDataItem(task, children.get(id), expanded, shown[id] ?? known[id]);
    else delete items[id];
  }
  const trees = [{ rootId, items }];
  growths.set(trees, { ...source, trees, children, outer });
  return trees;
}

/** Grown from single changes, the first tree of 20,000 tasks would cost half as much again. */
function buildWholeTree(
  source: TreeSource,
  isShown: (task: Task) => boolean,
  shown: Tree['items'],
  outer: Growth | undefined,
): Trees {
  // For a moment, both task listeners can hold a task.
  const listed = new Map<string, Task>();
  for (const task of source.tasks) if (isShown(task)) listed.set(task.id, task);
  const children = SortedGroups.of(taskGroupings.parent, listed.values());
  const items: Record<string, TreeItem> = {};
  for (const [id, task] of listed) {
    items[id] = toTreeDataItem(task, children.get(id), source.expanded, shown[id]);
  }
  const trees = [{ rootId: source.rootId, items }];
  growths.set(trees, { ...source, trees, children, outer });
  return trees;
}

/** Always true where no inbox is hidden. A task without a place in the tree counts as inside. */
export const isOutsideInbox = (task: Task, inboxId: string | null | undefined): boolean =>
  !inboxId || Boolean(!task.isInbox && task.ancestors && !task.ancestors.includes(inboxId));

function differingKeys(a: ExpandedMap, b: ExpandedMap): readonly string[] {
  if (a === b) return noItems;
  return [...Object.keys(a).filter((id) => !(id in b)), ...Object.keys(b).filter((id) => !(id in a))];
}

/** The known item where it says the same already. */
export function toTreeDataItem(
  task: Task,
  childTasks: readonly Task[],
  expanded: ExpandedMap,
  known: TreeItem | undefined,
): TreeItem {
  const ids = childTasks.map(({ id }) => id);
  const hasChildren = ids.length > 0;
  const isExpanded = hasChildren && task.id in expanded;
  const hasSameChildren =
    known?.children.length === ids.length && known.children.every((id, index) => id === ids[index]);
  if (known && hasSameChildren && known.isExpanded === isExpanded && known.data.fireStoreData === task) {
    return known;
  }
  return {
    id: task.id,
    hasChildren,
    isExpanded,
    isChildrenLoading: false,
    data: { hover: false, openDetails: false, fireStoreData: task },
    children: hasSameChildren ? known.children : ids,
  };
}
