import type { ById, StoredRecord } from '@/core/store/state';

/** What became of one document. Without `before` it is new, without `after` it is gone. */
export interface Change<Document> {
  readonly before?: Document | undefined;
  readonly after?: Document | undefined;
}

/** By document id. */
export type IndexChanges<Document> = ReadonlyMap<string, Change<Document>>;

/** A listener's result: the same documents twice. */
export interface Source<Document> {
  readonly data: ById<Document>;
  readonly ordered: readonly Document[];
}

/** Where a collection's documents are found. Of two with the same id, the one in the earlier source counts. */
export type Sources<Document> = readonly Source<Document>[];

export function documentsOf<Document extends StoredRecord>(sources: Sources<Document>): readonly Document[] {
  const lists = sources.map(({ ordered }, place) => {
    const earlier = sources.slice(0, place);
    return place === 0 ? ordered : ordered.filter(({ id }) => !earlier.some(({ data }) => data[id]));
  });
  const documents: Document[] = [];
  return documents.concat(...lists);
}

export function changesOfSources<Document extends StoredRecord>(
  former: Sources<Document>,
  current: Sources<Document>,
): IndexChanges<Document> {
  const changesBySource = current.map((source, place) => changesBetween(former[place] ?? source, source));
  const find = (sources: Sources<Document>, id: string, side: 'before' | 'after') => {
    for (let place = 0; place < sources.length; place += 1) {
      const change = changesBySource[place]?.get(id);
      const document = change ? change[side] : sources[place]?.data[id];
      if (document) return document;
    }
    return undefined;
  };
  const result = new Map<string, Change<Document>>();
  for (const changes of changesBySource) {
    for (const id of changes.keys()) {
      const before = find(former, id, 'before');
      const after = find(current, id, 'after');
      if (before !== after) result.set(id, { before, after });
    }
  }
  return result;
}

/**
 * A document that didn't change is the same object in both results, so one walk along the two lists finds the
 * others, at a fraction of what a copy costs.
 */
function changesBetween<Document extends StoredRecord>(
  former: Source<Document>,
  current: Source<Document>,
): IndexChanges<Document> {
  const changes = new Map<string, { before?: Document; after?: Document }>();
  if (former.ordered === current.ordered) return changes;
  const changeOf = ({ id }: Document) => {
    const change = changes.get(id) ?? {};
    changes.set(id, change);
    return change;
  };
  let i = 0;
  let j = 0;
  while (i < former.ordered.length || j < current.ordered.length) {
    const before = former.ordered[i];
    const after = current.ordered[j];
    if (before === after) {
      i += 1;
      j += 1;
    } else if (before && !current.data[before.id]) {
      // Past a document that only one list holds, only that list moves on, so that the two stay in step.
      changeOf(before).before = before;
      i += 1;
    } else if (after && !former.data[after.id]) {
      changeOf(after).after = after;
      j += 1;
    } else {
      if (before) changeOf(before).before = before;
      if (after) changeOf(after).after = after;
      i += 1;
      j += 1;
    }
  }
  return changes;
}
