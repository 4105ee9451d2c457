/*
 * Checks the remembered deletions and the sign-out reset on the one shared object, which is not
 * restored between tests: "a" is already in the list when the second test adds it.
 */
import { expect, test } from 'vitest';
import { addToDeletedItemIds, itemIncludedOldDeleted } from './accessors';
import { clearSharedValuesAfterSignOut, getInboxNodeId, ShareCodeValues } from './shareCodeValues';

test('deleted ids are remembered once, in the order of their deletion', () => {
  for (const id of ['a', 'b', 'a', '', undefined]) addToDeletedItemIds(id);
  expect(ShareCodeValues.deletedItemIds).toEqual(['a', 'b']);
  expect(['b', 'c', '', undefined].map(itemIncludedOldDeleted)).toEqual([true, false, false, false]);
});

test('the next account finds nothing of the last one but the user and the deleted ids', () => {
  addToDeletedItemIds('a');
  ShareCodeValues.user = { id: 'u', inboxNode: 'inbox' };
  ShareCodeValues.defaultTimeMapId = 'work';
  ShareCodeValues.filterObject = { name: 'Urgent' };
  // Assigns the account's fields alone, so the user and the deleted ids set above stay in place.
  clearSharedValuesAfterSignOut();
  expect(ShareCodeValues).toMatchObject({ defaultTimeMapId: null, filterObject: {} });
  expect([getInboxNodeId(), itemIncludedOldDeleted('a')]).toEqual(['inbox', true]);
});
