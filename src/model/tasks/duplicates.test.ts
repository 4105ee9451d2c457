import { createTestDocuments } from '@tests/support/documents';
import { stateOf, treeOf } from '@tests/support/tree';
import { expect, test } from 'vitest';
import { duplicateTasks } from './duplicates';

test.each([
  [1000, 1100],
  [9_999_950, 9_999_975],
  [9_999_999, 9_999_999],
])('the copy of order %i has %i', async (order, ofCopy) => {
  const tasks = treeOf({ a: { order } });
  const copies = await duplicateTasks(stateOf(tasks), createTestDocuments(), tasks.slice(1));
  expect(Object.values(copies.tasks ?? {}).map(({ changes }) => changes.order)).toEqual([ofCopy]);
});
