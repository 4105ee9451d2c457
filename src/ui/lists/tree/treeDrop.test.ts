import { expect, test } from 'vitest';
import type { Task } from '@/core/documents';
import { buildTreeData } from '@/queries/treeGrowth';
import { getTreeMove } from './treeDrop';
import { getTreeItems } from './treeItems';

// A task's id is its path: a (open: a1, a2), b (closed: b1, b2), c.
const tasks = ['a', 'a1', 'a2', 'b', 'b1', 'b2', 'c'].map((id, index): Task => {
  const ancestors = id.length > 1 ? ['root', id.charAt(0)] : ['root'];
  return { id, name: id, order: index + 1, ancestors, parent: ancestors.at(-1) };
});
const expanded = { a: 'a' };
const root: Task = { id: 'root', isRoot: true, ancestors: [] };
const items = buildTreeData({ rootId: 'root', tasks: [root, ...tasks], expanded }, null)[0]?.items ?? {};
const layout = { width: 360, hasTagSnippet: () => false };
const rows = getTreeItems({ rootId: 'root', items, expanded, maxIndent: 3, layout });

function drop(from: string, to: string, dropIndent: number, selectedIds: string[] = []) {
  const indexOf = (id: string) => rows.findIndex((row) => row.id === id);
  const isDropAtFirst = to === 'top';
  const move = getTreeMove(
    { rows, items, maxIndent: 3, selectedIds },
    { fromIndex: indexOf(from), toIndex: isDropAtFirst ? 0 : indexOf(to), dropIndent, isDropAtFirst },
  );
  if (!move) return 'nothing';
  const shown = move.rows.map(({ id, indent }) => '.'.repeat(indent) + id).join(' ');
  return `${move.taskIds} in ${move.parent.id} after ${move.previous?.id} before ${move.next?.id}: ${shown}`;
}

test.each<[Parameters<typeof drop>, string]>([
  [['c', 'a', 0], 'c in root after a before b: a .a1 .a2 c b'],
  [['c', 'a', 1], 'c in a after undefined before a1: a .c .a1 .a2 b'],
  [['c', 'b', 1], 'c in b after b2 before undefined: a .a1 .a2 b'],
  [['a1', 'a1', 0], 'a1 in root after a before b: a .a2 a1 b c'],
  [['a', 'c', 0], 'a in root after c before undefined: b c a .a1 .a2'],
  [['c', 'top', 0], 'c in root after undefined before a: c a .a1 .a2 b'],
  // A neighbour is never one of the moving tasks, and a subtask travels with its parent.
  [['c', 'a', 0, ['b', 'b1']], 'c,b in root after a before undefined: a .a1 .a2 b c'],
  [['c', 'top', 0, ['a']], 'c,a in root after undefined before b: a .a1 .a2 c b'],
  [['a', 'a2', 1], 'nothing'],
  [['b', 'b', 0], 'nothing'],
  [['b', 'b', 1], 'nothing'],
  [['a', 'top', 0], 'nothing'],
])('dropping %j moves %s', (gesture, outcome) => {
  expect(drop(...gesture)).toBe(outcome);
});
