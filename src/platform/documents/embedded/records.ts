import type { Write } from '@/platform/documents/batch';
import { encode, type PlainValue } from '@/platform/documents/encoding';
import type { DatabaseErrorCode, DocumentPath } from '@/platform/documents/types';
import { decodeFields } from './documentRecords';
import { type ReadableRecords, readStored, type WritableRecords } from './storage';

/**
 * How the database lies in its records:
 *   head                               where the database stands
 *   log/<version>                      what one transaction changed
 *   queue/<batch id>                   a batch that the server has not answered
 *   documents/<collection>//<group>    acknowledged documents
 */

/** A client's batch on its way to the server. */
export interface QueuedBatch {
  readonly id: string;
  readonly userId: string | null;
  readonly writes: readonly Write[];
}

export interface Refusal {
  readonly batchId: string;
  readonly code: DatabaseErrorCode;
  readonly message: string;
}

export interface Head {
  /** Counts the transactions that wrote. */
  readonly version: number;
  /** The ids of the unanswered batches, in the order in which they apply. */
  readonly queue: readonly string[];
  /** The latest refusals, for tabs that learn later what became of their batches. */
  readonly refusals: readonly Refusal[];
}

interface BatchRecord {
  readonly userId: string | null;
  readonly writes: readonly (
    | { readonly type: 'set' | 'update'; readonly path: DocumentPath; readonly fields: PlainValue }
    | { readonly type: 'delete'; readonly path: DocumentPath }
  )[];
}

/** A tab that slept through more transactions reads its collections anew. */
const keptLogEntries = 200;
const keptRefusals = 100;

export async function readHead(records: ReadableRecords): Promise<Head> {
  const head = readStored('head', await records.get('head'), JSON.parse);
  return head ?? { version: 0, queue: [], refusals: [] };
}

/** `changed` are the documents that changed with this version. */
export function writeHead(records: WritableRecords, head: Head, changed: readonly DocumentPath[]): void {
  const { version, refusals } = head;
  records.put('head', JSON.stringify({ ...head, refusals: refusals.slice(-keptRefusals) }));
  records.put(`log/${version}`, JSON.stringify(changed));
  records.delete(`log/${version - keptLogEntries}`);
}

/** The documents that changed after the version `since`; undefined when that is no longer recorded. */
export async function readLog(
  records: ReadableRecords,
  since: number,
  { version }: Head,
): Promise<readonly DocumentPath[] | undefined> {
  // A version before `since` means that the device's storage was emptied meanwhile.
  if (version < since || version - since > keptLogEntries) return undefined;
  const versions = Array.from({ length: version - since }, (_, index) => since + index + 1);
  const texts = await Promise.all(versions.map((each) => records.get(`log/${each}`)));
  return texts.flatMap((text): DocumentPath[] => (text === undefined ? [] : JSON.parse(text)));
}

export async function readBatch(records: ReadableRecords, id: string): Promise<QueuedBatch | undefined> {
  const key = `queue/${id}`;
  return readStored(key, await records.get(key), (text) => {
    const { userId, writes }: BatchRecord = JSON.parse(text);
    const decoded = writes.map((write) =>
      write.type === 'delete' ? write : { ...write, fields: decodeFields(write.fields) },
    );
    return { id, userId, writes: decoded };
  });
}

export function putBatch(records: WritableRecords, { id, userId, writes }: QueuedBatch): void {
  const encoded = writes.map((write) =>
    write.type === 'delete' ? write : { ...write, fields: encode(write.fields) },
  );
  const record: BatchRecord = { userId, writes: encoded };
  records.put(`queue/${id}`, JSON.stringify(record));
}

export function deleteBatch(records: WritableRecords, id: string): void {
  records.delete(`queue/${id}`);
}
