import { locate } from '@/platform/documents/paths';
import type { ServerDocument } from './documentRecords';
import type { Reply } from './exchange';

type News = Pick<Reply, 'changes' | 'collections'>;

/**
 * Collections that were read before anybody listened to them, and are kept up to date until somebody does: the
 * storage reads for long, and the app has its first screen to draw meanwhile.
 */
export class EarlyCollections {
  private readonly kept = new Map<string, Map<string, ServerDocument>>();

  get names(): Iterable<string> {
    return this.kept.keys();
  }

  take(wanted: ReadonlySet<string>): News['collections'] {
    const taken = [...this.kept].filter(([name]) => wanted.has(name));
    for (const [name] of taken) this.kept.delete(name);
    return new Map(taken);
  }

  /** Keeps what nobody uses yet. The rest of the news is for those who use these collections. */
  sort({ changes, collections }: News, used: ReadonlySet<string>): News {
    for (const [name, documents] of collections) {
      if (!used.has(name)) this.kept.set(name, new Map(documents));
    }
    // They can concern a collection of the same news: it was read before the server answered.
    for (const [path, document] of changes) {
      const { collection, id } = locate(path);
      if (document) this.kept.get(collection)?.set(id, document);
      else this.kept.get(collection)?.delete(id);
    }
    const known = [...this.take(used), ...collections].filter(([name]) => used.has(name));
    return { changes, collections: new Map(known) };
  }
}
