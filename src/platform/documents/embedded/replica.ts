import { applyWrite, type Write } from '@/platform/documents/batch';
import { locate } from '@/platform/documents/paths';
import type { DocumentFields, DocumentPath, StoredDocument } from '@/platform/documents/types';
import { sameValue } from '@/platform/documents/values';
import type { ServerDocument } from './documentRecords';
import type { Reply } from './exchange';
import type { QueuedBatch } from './records';

export interface ChangedDocument {
  readonly id: string;
  readonly before: StoredDocument | undefined;
  readonly after: StoredDocument | undefined;
}

/** A collection as listeners see it. */
export interface HeldCollection {
  /** The acknowledged documents with the unanswered writes laid over them. */
  readonly visible: ReadonlyMap<string, StoredDocument>;
  /** The ids of documents that belong to others. Nothing else of them is kept. */
  readonly foreign: ReadonlySet<string>;
}

class Collection implements HeldCollection {
  readonly acknowledged = new Map<string, StoredDocument>();
  readonly visible = new Map<string, StoredDocument>();
  readonly foreign = new Set<string>();
  /** What was visible before the changes that no listener has heard of yet. */
  private before = new Map<string, StoredDocument | undefined>();

  constructor(
    private readonly userId: string | null,
    documents: ReadonlyMap<string, ServerDocument>,
  ) {
    for (const [id, { owner, fields }] of documents) {
      if (owner !== userId) {
        this.foreign.add(id);
        continue;
      }
      const document = Object.freeze({ id, data: fields });
      this.acknowledged.set(id, document);
      this.visible.set(id, document);
    }
  }

  acknowledge(id: string, document: ServerDocument | undefined): void {
    const isForeign = document !== undefined && document.owner !== this.userId;
    if (isForeign) this.foreign.add(id);
    else this.foreign.delete(id);
    if (!document || isForeign) this.acknowledged.delete(id);
    else this.acknowledged.set(id, this.keepObject(id, document.fields));
  }

  /** Lays the waiting writes over the acknowledged document. */
  refresh(id: string, writes: readonly Write[]): void {
    this.show(id, writes.reduce(applyWrite, this.acknowledged.get(id)?.data));
  }

  show(id: string, fields: DocumentFields | undefined): void {
    const before = this.visible.get(id);
    const after = fields && this.keepObject(id, fields);
    if (after === before) return;
    if (!this.before.has(id)) this.before.set(id, before);
    if (after) this.visible.set(id, after);
    else this.visible.delete(id);
  }

  takeChanges(): ChangedDocument[] {
    const taken = this.before;
    this.before = new Map();
    const changes = [...taken].map(([id, before]) => ({ id, before, after: this.visible.get(id) }));
    return changes.filter(({ before, after }) => before !== after);
  }

  /** An object that stands for the document already, when its fields are the same. */
  private keepObject(id: string, fields: DocumentFields): StoredDocument {
    const known = [this.before.get(id), this.visible.get(id), this.acknowledged.get(id)];
    return known.find((each) => each && sameValue(each.data, fields)) ?? Object.freeze({ id, data: fields });
  }
}

/**
 * The client half: the collections in use as one user sees them. It is thrown away when the user changes,
 * so that nothing of it can reach the next one.
 */
export class Replica {
  private readonly collections = new Map<string, Collection>();

  constructor(readonly userId: string | null) {}

  get held(): ReadonlySet<string> {
    return new Set(this.collections.keys());
  }

  get(collection: string): HeldCollection | undefined {
    return this.collections.get(collection);
  }

  /** Lays new writes over what is visible. */
  show(writes: readonly Write[]): void {
    for (const write of writes) {
      const { collection, id } = locate(write.path);
      const held = this.collections.get(collection);
      held?.show(id, applyWrite(held.visible.get(id)?.data, write));
    }
  }

  /** Takes in what the storage brought. `touched` are the paths of batches that were answered or turned up. */
  receive(
    { changes, collections }: Pick<Reply, 'changes' | 'collections'>,
    touched: Iterable<DocumentPath>,
    queue: readonly QueuedBatch[],
  ): void {
    const paths = new Set([...touched, ...changes.keys()]);
    const pending = new Map<DocumentPath, Write[]>();
    for (const write of queue.flatMap(({ writes }) => writes)) {
      const isRead = collections.has(locate(write.path).collection);
      if (isRead) paths.add(write.path);
      if (paths.has(write.path)) pending.set(write.path, [...(pending.get(write.path) ?? []), write]);
    }

    for (const [name, documents] of collections) {
      const collection = this.collections.get(name);
      if (!collection) {
        this.collections.set(name, new Collection(this.userId, documents));
        continue;
      }
      for (const id of new Set([...collection.acknowledged.keys(), ...documents.keys()])) {
        collection.acknowledge(id, documents.get(id));
        if (!pending.has(`${name}/${id}`)) collection.refresh(id, []);
      }
    }
    for (const path of paths) {
      const { collection, id } = locate(path);
      const held = this.collections.get(collection);
      if (changes.has(path)) held?.acknowledge(id, changes.get(path));
      held?.refresh(id, pending.get(path) ?? []);
    }
  }

  /** By collection, what changed since the last call. */
  takeChanges(): ReadonlyMap<string, readonly ChangedDocument[]> {
    return new Map([...this.collections].map(([name, collection]) => [name, collection.takeChanges()]));
  }
}
