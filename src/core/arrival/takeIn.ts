import { Logger } from '@/core/logging/logger';
import type { StoredDocument } from '@/platform/documents/types';
import { type Collected, kindOfCollection } from './table';

export type { Collected };

/**
 * An unchanged document keeps its record from one snapshot to the next: cheap redraws rest on that. Null for one
 * that was left out, so that it is logged once.
 */
const records = new WeakMap<StoredDocument, object | null>();

/**
 * A stored document as all readers get it: under the database's id, and without whatever is not of its field's
 * kind. Other clients and the server write these documents too, so every read of the database passes here.
 */
export function recordOfDocument<Name extends keyof Collected>(
  collection: Name,
  document: StoredDocument,
): Collected[Name] | undefined {
  let record = records.get(document);
  if (record === undefined) {
    record = check(collection, document);
    records.set(document, record);
  }
  return (record ?? undefined) as Collected[Name] | undefined;
}

/** Those that can be taken in, in their order. */
export function recordsOfDocuments<Name extends keyof Collected>(
  collection: Name,
  documents: readonly StoredDocument[],
): Collected[Name][] {
  const taken: Collected[Name][] = [];
  for (const document of documents) {
    const record = recordOfDocument(collection, document);
    if (record) taken.push(record);
  }
  return taken;
}

function check(collection: keyof Collected, { id, data }: StoredDocument): object | null {
  // Browsers copy the fields many times faster where nothing stands before them.
  const fields: { id?: string } = { ...data };
  fields.id = id;
  const record = kindOfCollection[collection](fields);
  if (record?.id === id) return record;
  Logger.logError('recordOfDocument', id, 'document_left_out', { collection });
  return null;
}
