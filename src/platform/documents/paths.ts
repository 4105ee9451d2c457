import { databaseError } from './errors';
import type { DocumentPath } from './types';

export interface DocumentLocation {
  /** "tasks", or "tasks/abc/planHistory" for a sub-collection. */
  readonly collection: string;
  readonly id: string;
}

/** Refuses what is no path of a document. */
export function locate(path: DocumentPath): DocumentLocation {
  const segments = segmentsOf(path);
  if (segments.length % 2 !== 0) throw databaseError('invalid-argument', `"${path}" is no document's path.`);
  const end = path.lastIndexOf('/');
  return { collection: path.slice(0, end), id: path.slice(end + 1) };
}

export function checkCollection(collection: string): void {
  if (segmentsOf(collection).length % 2 === 0) {
    throw databaseError('invalid-argument', `"${collection}" is no collection.`);
  }
}

/** The documents above one of a sub-collection, the closest first; none for one of the top level. */
export function ancestorsOf(path: DocumentPath): DocumentPath[] {
  const segments = path.split('/');
  const lengths = Array.from(
    { length: segments.length / 2 - 1 },
    (_, index) => segments.length - 2 * (index + 1),
  );
  return lengths.map((length) => segments.slice(0, length).join('/'));
}

function segmentsOf(path: string): string[] {
  const segments = path.split('/');
  if (segments.includes('')) throw databaseError('invalid-argument', `"${path}" has an empty segment.`);
  return segments;
}

const idCharacters = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789';

/** Twenty random characters, as the cloud database makes them. */
export function newDocumentId(): string {
  let id = '';
  while (id.length < 20) {
    for (const byte of crypto.getRandomValues(new Uint8Array(32))) {
      // The bytes above the last full round of characters would favour the first ones.
      if (byte < 248 && id.length < 20) id += idCharacters.charAt(byte % 62);
    }
  }
  return id;
}
