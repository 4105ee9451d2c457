import type { Write } from '@/platform/documents/batch';
import { databaseError } from '@/platform/documents/errors';
import * as sdk from './sdk';
import { type ClientFields, fieldsToClient } from './values';

/** The server refuses a larger document, but only once whoever typed it has closed the editor. */
const longestText = 1_048_487;

export function checkSize(write: Write): void {
  if (write.type !== 'delete' && getTextSize(write.fields) > longestText) {
    throw databaseError(
      'invalid-argument',
      'This is too large to be saved. Please shorten it, or take a picture out.',
    );
  }
}

/** In bytes, where it can matter. */
function getTextSize(value: unknown): number {
  if (typeof value === 'string') {
    return value.length * 3 > longestText ? new TextEncoder().encode(value).length : value.length;
  }
  if (typeof value !== 'object' || value === null) return 0;
  return Object.values(value).reduce<number>((size, part) => size + getTextSize(part), 0);
}

/** Settles when the server has answered. The client tells of a refusal before it tells its listeners. */
export async function commitWrites(db: sdk.Firestore, writes: readonly Write[]): Promise<void> {
  const batch = sdk.writeBatch(db);
  for (const write of writes) {
    const document = sdk.doc(db, write.path);
    if (write.type === 'set') batch.set(document, fieldsToClient(write.fields));
    else if (write.type === 'update') updateFields(batch, document, fieldsToClient(write.fields));
    else batch.delete(document);
  }
  try {
    await batch.commit();
  } catch (error) {
    await listenersAreInSync(db);
    throw error;
  }
}

/** Should the client never say so, the refusal must be told all the same. */
const syncTimeout = 1000;

const listenersAreInSync = (db: sdk.Firestore) =>
  new Promise<void>((resolve) => {
    const timer = setTimeout(() => end(), syncTimeout);
    const stop = sdk.onSnapshotsInSync(db, () => end());
    const end = () => {
      clearTimeout(timer);
      stop();
      resolve();
    };
  });

/** What the clients refuse in the text of a field's path. */
const reserved = /[~*/[\]]/;

/**
 * The browser's client has a second form of a path without reserved characters, but on a phone that is
 * turned into text again. So fields with such names are removed and then merged in: merging takes a name as
 * it stands, and the removal keeps the old value from shining through. The update itself comes in any case,
 * because only an update refuses a missing document.
 */
function updateFields(batch: sdk.WriteBatch, document: sdk.DocumentReference, changes: ClientFields): void {
  const entries = Object.entries(changes);
  batch.update(document, Object.fromEntries(entries.filter(([key]) => !reserved.test(key))));
  const special = entries.filter(([key]) => reserved.test(key));
  if (special.length === 0) return;
  batch.set(document, nest(special.map(([key]) => [key, sdk.deleteField()])), { merge: true });
  batch.set(document, nest(special), { merge: true });
}

/** { "a.b": 1, "a.c": 2 } as { a: { b: 1, c: 2 } }. */
function nest(entries: readonly (readonly [key: string, value: unknown])[]): ClientFields {
  const fields: ClientFields = {};
  const below = new Map<string, [key: string, value: unknown][]>();
  for (const [key, value] of entries) {
    const [name = '', ...rest] = key.split('.');
    if (rest.length === 0) fields[name] = value;
    else below.set(name, [...(below.get(name) ?? []), [rest.join('.'), value]]);
  }
  for (const [name, group] of below) fields[name] = nest(group);
  return fields;
}
