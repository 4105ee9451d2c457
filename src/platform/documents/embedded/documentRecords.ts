import { decode, encode, type PlainValue } from '@/platform/documents/encoding';
import { databaseError } from '@/platform/documents/errors';
import { locate } from '@/platform/documents/paths';
import type { DocumentFields, DocumentPath } from '@/platform/documents/types';
import { isFields } from '@/platform/documents/values';
import { type ReadableRecords, readStored, type WritableRecords } from './storage';

/** A document that the server has acknowledged. */
export interface ServerDocument {
  /** The only user who may read and write it; null leaves it to the server. */
  readonly owner: string | null;
  readonly fields: DocumentFields;
}

/** Documents as JSON holds them, by their ids. */
type Group = Map<string, readonly [owner: string | null, fields: PlainValue]>;

/**
 * A browser takes more than twice as long to read 20,000 records as to read the same data in a tenth of them.
 * So a record holds a group of documents, small enough that writing one of them stays cheap.
 */
const groupsPerCollection = 2048;

/** How the numbers of all groups but group 1 begin: 0 and 2 to 19, each for about equally many. */
const shares = Array.from({ length: 20 }, (_, start) => String(start)).filter((start) => start !== '1');

/** The acknowledged documents as one transaction sees them. */
export class DocumentRecords {
  private readonly groups = new Map<string, Promise<Group>>();
  private readonly changed = new Set<string>();

  constructor(private readonly records: ReadableRecords) {}

  async get(path: DocumentPath): Promise<ServerDocument | undefined> {
    const { key, id } = placeOf(path);
    const stored = (await this.groupAt(key)).get(id);
    // The group keeps its own, to be saved again.
    return readStored(path, stored && JSON.stringify(stored), (text) => decodeDocument(JSON.parse(text)));
  }

  /** Takes effect with `save`. */
  async put(path: DocumentPath, document: ServerDocument | undefined): Promise<void> {
    const { key, id } = placeOf(path);
    const group = await this.groupAt(key);
    if (document) group.set(id, [document.owner, encode(document.fields)]);
    else group.delete(id);
    this.changed.add(key);
  }

  async save(records: WritableRecords): Promise<void> {
    for (const key of this.changed) {
      const group = await this.groupAt(key);
      if (group.size > 0) records.put(key, JSON.stringify([...group]));
      else records.delete(key);
    }
    this.changed.clear();
  }

  private groupAt(key: string): Promise<Group> {
    const group = this.groups.get(key) ?? this.records.get(key).then((text) => parseGroup(key, text));
    this.groups.set(key, group);
    return group;
  }
}

/** All documents of a collection, by their ids. */
export async function readCollection(
  records: ReadableRecords,
  collection: string,
): Promise<ReadonlyMap<string, ServerDocument>> {
  const documents = new Map<string, ServerDocument>();
  function take(key: string, text: string | undefined): void {
    for (const [id, stored] of parseGroup(key, text)) {
      const document = readStored(`${collection}/${id}`, stored, decodeDocument);
      if (document) documents.set(id, document);
    }
  }
  const first = keyOf(collection, '1');
  // One share is decoded while the storage still reads the next.
  await Promise.all([
    records.get(first).then((text) => take(first, text)),
    ...shares.map(async (start) => {
      for (const { key, value } of await records.list(keyOf(collection, start))) take(key, value);
    }),
  ]);
  return documents;
}

function placeOf(path: DocumentPath): { key: string; id: string } {
  const { collection, id } = locate(path);
  let hash = 0;
  for (let index = 0; index < id.length; index++) hash = (hash * 31 + id.charCodeAt(index)) | 0;
  return { key: keyOf(collection, String((hash >>> 0) % groupsPerCollection)), id };
}

/** The double slash keeps a collection's records apart from those of its sub-collections. */
function keyOf(collection: string, group: string): string {
  return `documents/${collection}//${group}`;
}

const parseGroup = (key: string, text: string | undefined): Group =>
  readStored(key, text, (value) => new Map(JSON.parse(value))) ?? new Map();

function decodeDocument([owner, plain]: readonly [owner: string | null, fields: PlainValue]): ServerDocument {
  return { owner, fields: decodeFields(plain) };
}

/** Takes the plain fields over. */
export function decodeFields(plain: PlainValue): DocumentFields {
  const fields = decode(plain);
  if (!isFields(fields)) throw databaseError('unknown', 'A stored document cannot be read.');
  return fields;
}
