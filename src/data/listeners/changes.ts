/*
 * Sorts the changes of a snapshot by kind, turns their documents into store records and reports
 * how many were read.
 */
import { type Collected, recordsOfDocuments } from '@/core/arrival/takeIn';
import { Logger } from '@/core/logging/logger';
import type { StoredRecord } from '@/core/store/state';
import type { DocumentChange } from '@/platform/documents/types';

/** What a snapshot brought, as the store holds it. */
export interface DocumentChanges<Document> {
  readonly added: readonly Document[];
  readonly modified: readonly Document[];
  /** As they were before. */
  readonly removed: readonly Document[];
}

export function processDocChanges<Name extends keyof Collected>(
  collection: Name,
  changes: readonly DocumentChange[],
): DocumentChanges<Collected[Name]> {
  // Filtering keeps the snapshot's order within each kind.
  const ofType = (type: DocumentChange['type']) =>
    recordsOfDocuments(
      collection,
      changes.filter((change) => change.type === type).map(({ document }) => document),
    );
  return { added: ofType('added'), modified: ofType('modified'), removed: ofType('removed') };
}

export function logReadCount(
  collection: string,
  { added, modified, removed }: DocumentChanges<StoredRecord>,
): void {
  // An empty snapshot leaves first undefined and counts as 0.
  const [first, ...others] = [...added, ...modified, ...removed];
  const count = first ? 1 + others.length : 0;
  // The id goes along only for a single document: two added and one removed give a count of 3 and
  // null.
  Logger.sendReadCount(collection, count, 'listener', count === 1 ? first?.id : null);
}
