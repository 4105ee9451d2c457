/*
 * Keeps a map from collection to stored documents in a closure and lets the app's store watch it.
 * The store registers its queries through watchQuery, which calls nobody back by itself; a
 * listener hears something when write replaces the map, or when a test calls deliver directly.
 * Both ways end in deliver, which runs the query on the former map and on the current one and
 * reports the difference.
 */
import { orderToData } from '@/core/selectors';
import { accountChanged } from '@/core/store/serviceSlices';
import type { Condition, DocumentFields, Documents, StoredDocument } from '@/platform/documents/types';
import { createTestStore } from './store';

type Watch = Parameters<Documents['watchQuery']>;

/** By collection and id. Null deletes the document. */
type Writes = Readonly<Record<string, Readonly<Record<string, DocumentFields | null>>>>;

/**
 * A missing field counts as null, so == null matches a document without the field, while the
 * ordering comparisons fail as soon as either side is null.
 */
const holds = ({ data }: StoredDocument, [field, comparison, value]: Condition): boolean => {
  const stored = data[field] ?? null;
  if (comparison === '==') return stored === value;
  if (stored === null || value === null) return false;
  return comparison === '>' ? stored > value : stored < value;
};

const notHere = (): never => {
  throw new Error('The test database only listens.');
};

/** For tests: the app's store on a database whose listeners hear of each write at once. */
export function createListeningStore() {
  let stored: Readonly<Record<string, readonly StoredDocument[]>> = {};
  const watches = new Set<Watch>();
  const documents: Documents = {
    needsNetwork: false,
    newId: notHere,
    now: notHere,
    batch: notHere,
    watchDocument: notHere,
    readDocument: notHere,
    readQuery: notHere,
    hasUnsentWrites: notHere,
    close: notHere,
    watchQuery(...watch) {
      watches.add(watch);
      // The argument tuple itself is the key, so the same query watched twice makes two entries,
      // and stopping one leaves the other.
      return () => watches.delete(watch);
    },
  };

  const resultOf = ([{ collection, where = [] }]: Watch, source: typeof stored) =>
    (source[collection] ?? []).filter((document) => where.every((condition) => holds(document, condition)));

  /** Tells a listener how the result differs from the former one; without one, all of it is new. */
  function deliver(watch: Watch, former: typeof stored = {}): void {
    const before = resultOf(watch, former);
    const after = resultOf(watch, stored);
    const beforeById = orderToData(before);
    const afterById = orderToData(after);
    // Documents are compared by identity, not by content: write builds a new object for whatever
    // it is given, so a rewrite with equal data is still reported as modified.
    watch[1]({
      documents: after,
      changes: [
        ...before
          .filter(({ id }) => !afterById[id])
          .map((document) => ({ type: 'removed' as const, document })),
        ...after
          .filter((document) => beforeById[document.id] !== document)
          .map((document) => ({
            type: beforeById[document.id] ? ('modified' as const) : ('added' as const),
            document,
          })),
      ],
    });
  }

  const store = createTestStore(() => documents);
  // The same id that write puts into a document as userId, unless the given fields name another.
  store.dispatch(accountChanged('ann'));
  return {
    ...store,
    watches,
    deliver,
    /** All listeners hear of the writes in the order in which they were started. */
    write(writes: Writes): void {
      const former = stored;
      stored = { ...stored };
      for (const [collection, documents] of Object.entries(writes)) {
        // A written document replaces the stored one whole, without merging fields. One given as
        // null is dropped here and not added again below.
        const others = (stored[collection] ?? []).filter(({ id }) => !(id in documents));
        const written = Object.entries(documents).flatMap(([id, data]) =>
          data ? { id, data: { userId: 'ann', ...data } } : [],
        );
        stored = {
          ...stored,
          [collection]: [...others, ...written].sort((a, b) => (a.id < b.id ? -1 : 1)),
        };
      }
      // Runs after the last collection is in place, so no listener sees half of the writes.
      for (const watch of watches) if (writes[watch[0].collection]) deliver(watch, former);
    },
  };
}
