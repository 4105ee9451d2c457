import { expect, test } from 'vitest';
import type { Task } from '@/core/documents';
import { toTreeDataItem } from '@/queries/treeGrowth';
import { calculateNumberOfLines, type RowLayout, type SizedRow } from './rowLayout';

const task = (fields: Partial<Task> = {}): Task => ({ id: 't', name: 'Call', ...fields });
const item = (fields?: Partial<Task>) => toTreeDataItem(task(fields), [], {}, undefined);
const results = { inFlatList: true, isInAdvancedFilter: true };

test.each<[string, SizedRow, Partial<RowLayout>, number]>([
  ['a plain task', item(), {}, 54],
  ['a task with chips', item({ shortNote: 'note' }), {}, 78],
  ['a section', item({ type: 'SECTION' }), {}, 72],
  ['a name of two lines', item({ name: 'x'.repeat(68) }), {}, 78],
  ['the same before the window is known', item({ name: 'x'.repeat(68) }), { width: 0 }, 54],
  ['a task with chips and larger texts', item({ shortNote: 'note' }), { fontScale: 1.5 }, 102],
  ['a name that larger texts break', item({ name: 'x'.repeat(46) }), { fontScale: 1.5 }, 102],
  ['a row of Today', { task: task() }, { inFlatList: true }, 97],
  ['a header', { isSection: true }, { inFlatList: true }, 48],
  ['a result', task(), results, 73],
  [
    'a session among the results',
    { task: task(), sessionProps: { sessionId: { start: '2026-03-02' } } },
    results,
    97,
  ],
])('the height of %s', (_name, row, layout, height) => {
  const hasTagSnippet = ({ shortNote }: Task) => Boolean(shortNote);
  expect(calculateNumberOfLines(row, { width: 360, hasTagSnippet, ...layout }).height).toBe(height);
});
