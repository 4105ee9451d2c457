import { Logger } from '@/core/logging/logger';
import { recordOfDocument } from '@/core/selectors';
import type { StoredRecord } from '@/core/store/state';
import type { DocumentChange } from '@/platform/documents/types';

/** What a snapshot brought, as the store holds it. */
export interface DocumentChanges<Document> {
  readonly added: readonly Document[];
  readonly modified: readonly Document[];
  /** As they were before. */
  readonly removed: readonly Document[];
}

export function processDocChanges<Document extends StoredRecord>(
  changes: readonly DocumentChange[],
): DocumentChanges<Document> {
  const ofType = (type: DocumentChange['type']) =>
    changes
      .filter((change) => change.type === type)
      .map(({ document }) => recordOfDocument<Document>(document));
  return { added: ofType('added'), modified: ofType('modified'), removed: ofType('removed') };
}

export function logReadCount(
  collection: string,
  { added, modified, removed }: DocumentChanges<StoredRecord>,
): void {
  const [first, ...others] = [...added, ...modified, ...removed];
  const count = first ? 1 + others.length : 0;
  Logger.sendReadCount(collection, count, 'listener', count === 1 ? first?.id : null);
}
