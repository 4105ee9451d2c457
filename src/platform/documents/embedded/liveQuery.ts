import type { PreparedQuery } from '@/platform/documents/query';
import type { DocumentChange, QuerySnapshot, StoredDocument } from '@/platform/documents/types';
import type { ChangedDocument } from './replica';

/** From so many changes on, sorting anew is faster than moving single documents. */
const manyChanges = 50;

/** The result of a query, brought up to date by the documents that changed. */
export class LiveQuery {
  /** All that match, in order; the limit is applied when they are handed out. */
  private matching: readonly StoredDocument[] = [];

  constructor(private readonly query: PreparedQuery) {}

  first(documents: Iterable<StoredDocument>): QuerySnapshot {
    const { matches, compare } = this.query;
    this.matching = [...documents].filter(({ data }) => matches(data)).sort(compare);
    const result = this.limited();
    return { documents: result, changes: result.map((document) => ({ type: 'added', document })) };
  }

  /** No value when the result stays as it is. */
  next(changed: readonly ChangedDocument[]): QuerySnapshot | undefined {
    const { matches, limit } = this.query;
    const matching = (document: StoredDocument | undefined) =>
      document && matches(document.data) ? [document] : [];
    const leaving = changed.flatMap(({ before }) => matching(before));
    const entering = changed.flatMap(({ after }) => matching(after));
    if (leaving.length + entering.length === 0) return undefined;

    const previous = this.limited();
    this.matching = this.replace(leaving, entering);
    const documents = this.limited();
    const changes =
      limit === Infinity
        ? this.difference(leaving, entering)
        : this.difference(without(previous, documents), without(documents, previous));
    return changes.length === 0 ? undefined : { documents, changes };
  }

  private limited(): readonly StoredDocument[] {
    return this.query.limit < this.matching.length ? this.matching.slice(0, this.query.limit) : this.matching;
  }

  private replace(leaving: readonly StoredDocument[], entering: readonly StoredDocument[]): StoredDocument[] {
    if (leaving.length + entering.length >= manyChanges) {
      return [...without(this.matching, leaving), ...entering].sort(this.query.compare);
    }
    const result = [...this.matching];
    for (const document of leaving) result.splice(this.positionOf(document, result), 1);
    for (const document of entering) result.splice(this.positionOf(document, result), 0, document);
    return result;
  }

  /** Where the document stands, or where it belongs. No two documents are equal in order. */
  private positionOf(document: StoredDocument, sorted: readonly StoredDocument[]): number {
    let low = 0;
    let high = sorted.length;
    while (low < high) {
      const middle = (low + high) >>> 1;
      const other = sorted[middle];
      if (other && this.query.compare(other, document) < 0) low = middle + 1;
      else high = middle;
    }
    return low;
  }

  /** Removed documents first, then added and modified ones, each in the order of the query. */
  private difference(
    leaving: readonly StoredDocument[],
    entering: readonly StoredDocument[],
  ): readonly DocumentChange[] {
    const left = new Set(leaving.map(({ id }) => id));
    const entered = new Set(entering.map(({ id }) => id));
    const changes = (type: DocumentChange['type'], documents: readonly StoredDocument[]) =>
      [...documents].sort(this.query.compare).map((document) => ({ type, document }));
    return [
      ...changes(
        'removed',
        leaving.filter(({ id }) => !entered.has(id)),
      ),
      ...changes(
        'added',
        entering.filter(({ id }) => !left.has(id)),
      ),
      ...changes(
        'modified',
        entering.filter(({ id }) => left.has(id)),
      ),
    ];
  }
}

function without(
  documents: readonly StoredDocument[],
  excluded: readonly StoredDocument[],
): readonly StoredDocument[] {
  const set = new Set(excluded);
  return documents.filter((document) => !set.has(document));
}
