import { applyWrite, type Write } from '@/platform/documents/batch';
import { databaseError, permissionText } from '@/platform/documents/errors';
import { ancestorsOf } from '@/platform/documents/paths';
import type { DocumentFields, DocumentPath, StoredDocument } from '@/platform/documents/types';
import { DocumentRecords, readCollection, type ServerDocument } from './documentRecords';
import type { WritableRecords } from './storage';

type Documents = ReadonlyMap<DocumentPath, ServerDocument | undefined>;

/**
 * The server half: the acknowledged documents as one storage transaction finds them, and the rights on
 * them. A user's own are the document users/<uid> and what lies below it, documents whose `userId` is theirs,
 * and documents without a `userId` below one of their own.
 */
export class Server {
  /** The paths that batches have changed. */
  readonly changed = new Set<DocumentPath>();
  private readonly unsaved = new Set<DocumentPath>();
  private readonly documents = new Map<DocumentPath, ServerDocument | undefined>();
  private readonly stored: DocumentRecords;

  constructor(private readonly records: WritableRecords) {
    this.stored = new DocumentRecords(records);
  }

  async read(path: DocumentPath): Promise<ServerDocument | undefined> {
    if (!this.documents.has(path)) this.documents.set(path, await this.stored.get(path));
    return this.documents.get(path);
  }

  /** With all that was applied so far. */
  async readOwned(userId: string, collection: string): Promise<readonly StoredDocument[]> {
    await this.save();
    const owned: StoredDocument[] = [];
    for (const [id, { owner, fields }] of await readCollection(this.records, collection)) {
      if (owner === userId) owned.push({ id, data: fields });
    }
    return owned;
  }

  async save(): Promise<void> {
    await Promise.all([...this.unsaved].map((path) => this.stored.put(path, this.documents.get(path))));
    this.unsaved.clear();
    await this.stored.save(this.records);
  }

  /** Applies all writes of a user's batch, or fails and applies none. */
  applyFor(userId: string | null, writes: readonly Write[]): Promise<void> {
    return this.apply(writes, (path, documents, after) => {
      const concerned = [documents.get(path), after, closestAncestor(path, documents)];
      const allowed = userId !== null && concerned.every((each) => !each || each.owner === userId);
      if (!allowed) throw databaseError('permission-denied', permissionText);
    });
  }

  /** The server's own writes: the same without a question of rights. */
  applyAsServer(writes: readonly Write[]): Promise<void> {
    return this.apply(writes, () => {});
  }

  private async apply(
    writes: readonly Write[],
    check: (path: DocumentPath, documents: Documents, after: ServerDocument | undefined) => void,
  ): Promise<void> {
    const concerned = new Set(writes.flatMap(({ path }) => [path, ...ancestorsOf(path)]));
    await Promise.all([...concerned].map((path) => this.read(path)));

    const documents = new Map([...concerned].map((path) => [path, this.documents.get(path)]));
    for (const write of writes) {
      const { path } = write;
      const before = documents.get(path);
      if (write.type === 'update' && !before) {
        // Whoever finds the refusal text writes again without the documents that are gone.
        throw databaseError('not-found', `${permissionText} There is no document ${path} to update.`);
      }
      const fields = applyWrite(before?.fields, write);
      const after = fields && { fields, owner: ownerOf(path, fields, documents) };
      check(path, documents, after);
      documents.set(path, after);
    }
    for (const { path } of writes) {
      this.documents.set(path, documents.get(path));
      this.changed.add(path);
      this.unsaved.add(path);
    }
  }
}

function ownerOf(path: DocumentPath, fields: DocumentFields, documents: Documents): string | null {
  const [collection, id] = path.split('/');
  if (collection === 'users') return id ?? null;
  if (typeof fields.userId === 'string') return fields.userId;
  return closestAncestor(path, documents)?.owner ?? null;
}

function closestAncestor(path: DocumentPath, documents: Documents): ServerDocument | undefined {
  for (const ancestor of ancestorsOf(path)) {
    const document = documents.get(ancestor);
    if (document) return document;
  }
  return undefined;
}
