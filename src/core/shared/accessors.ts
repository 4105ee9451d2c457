import { ShareCodeValues } from './shareCodeValues';

export const getShareCodeValuesRootNode = (): string | undefined => ShareCodeValues.user?.rootNode;

export const getShareCodeValuesInboxNode = (): string | undefined => ShareCodeValues.user?.inboxNode;

/** Minutes. */
export const getShareCodeValuesSlotLength = (): number | undefined =>
  ShareCodeValues.user?.schedulingPrefs?.slotLength;

export const getShareCodeValuesLastUpdateTimestampInData = (): number | null =>
  ShareCodeValues.lastUpdateTimestampInData;

/** Replaces the list, so that a reader who holds the old one keeps a consistent copy. */
export function addToDeletedItemIds(ids: string | readonly string[] | null | undefined): void {
  const given = [ids || []].flat();
  if (given.length === 0) return;
  ShareCodeValues.deletedItemIds = [...new Set([...ShareCodeValues.deletedItemIds, ...given])];
}

/** For deletions that were refused. */
export function removeFromDeletedItemIds(...ids: readonly string[]): void {
  const refused = new Set(ids);
  ShareCodeValues.deletedItemIds = ShareCodeValues.deletedItemIds.filter((id) => !refused.has(id));
}

/** Whether this client deleted the document earlier. */
export const itemIncludedOldDeleted = (id: string | null | undefined): boolean =>
  Boolean(id && ShareCodeValues.deletedItemIds.includes(id));
