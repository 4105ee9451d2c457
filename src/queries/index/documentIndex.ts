import type { StoredRecord } from '@/core/store/state';
import { type Change, changesOfSources, documentsOf, type IndexChanges, type Sources } from './changes';
import { type Grouping, SortedGroups } from './sortedGroups';

/** Where an index gets what it has not worked out yet. */
export interface Origin<Document, Name> {
  readonly list: () => readonly Document[];
  readonly group: (name: Name) => SortedGroups<Document>;
}

/** A grouping as it once was, and the changes since then, the latest first. */
interface Carried<Document> {
  readonly groups: SortedGroups<Document>;
  readonly since?: Backlog<Document>;
}

interface Backlog<Document> {
  readonly changes: IndexChanges<Document>;
  readonly earlier: Backlog<Document> | undefined;
}

/** For each document what it was before the first of its changes, and what it is after the last. */
function sumUp<Document>(latest: Backlog<Document>): IndexChanges<Document> {
  if (!latest.earlier) return latest.changes;
  const sum = new Map<string, Change<Document>>();
  for (let backlog: Backlog<Document> | undefined = latest; backlog; backlog = backlog.earlier) {
    for (const [id, change] of backlog.changes) {
      const later = sum.get(id);
      sum.set(id, later ? { before: change.before, after: later.after } : change);
    }
  }
  return sum;
}

/** One version of a collection in several groupings, each worked out when it is first asked for. */
export class DocumentIndex<Document, Name extends string> {
  private list: readonly Document[] | undefined;

  constructor(
    private readonly origin: Origin<Document, Name>,
    private readonly groups: Map<Name, Carried<Document>> = new Map(),
  ) {}

  /** Every document once. */
  get documents(): readonly Document[] {
    this.list ??= this.origin.list();
    return this.list;
  }

  by(name: Name): SortedGroups<Document> {
    const carried = this.groups.get(name);
    if (carried && !carried.since) return carried.groups;
    const groups = carried?.since
      ? carried.groups.with(sumUp(carried.since).values())
      : this.origin.group(name);
    this.groups.set(name, { groups });
    return groups;
  }

  /** The next version. It carries on the groupings that this one has worked out. */
  with(changes: IndexChanges<Document>, origin: Origin<Document, Name>): DocumentIndex<Document, Name> {
    const next = this.withLater(changes, origin);
    for (const name of this.groups.keys()) next.by(name);
    return next;
  }

  /** The same for a version that is soon followed by another: a grouping takes in changes when it is asked for. */
  withLater(changes: IndexChanges<Document>, origin: Origin<Document, Name>): DocumentIndex<Document, Name> {
    const carried = new Map<Name, Carried<Document>>();
    this.groups.forEach(({ groups, since }, name) => {
      carried.set(name, { groups, since: changes.size > 0 ? { changes, earlier: since } : since });
    });
    return new DocumentIndex(origin, carried);
  }
}

/** Indexes each version of a collection, carrying on the index that it made last. */
export function createIndexer<Document extends StoredRecord, Name extends string>(
  groupings: Readonly<Record<Name, Grouping<Document>>>,
) {
  let lastSources: Sources<Document> = [];
  let last: DocumentIndex<Document, Name> | undefined;
  return (sources: Sources<Document>): DocumentIndex<Document, Name> => {
    if (last && sources.every(({ ordered }, place) => ordered === lastSources[place]?.ordered)) return last;
    const count = countOf(sources);
    // Nothing of an account outlives its documents.
    const former = count > 0 ? last : undefined;
    // On a first load, grouping all documents takes less than working them in one by one.
    const small = count > 2 * countOf(lastSources) ? former : undefined;
    const origin: Origin<Document, Name> = {
      list: () => documentsOf(sources),
      group: (name) => SortedGroups.of(groupings[name], index.documents, small?.by(name)),
    };
    const index: DocumentIndex<Document, Name> =
      !former || small
        ? new DocumentIndex(origin)
        : former.with(changesOfSources(lastSources, sources), origin);
    lastSources = sources;
    last = index;
    return index;
  };
}

const countOf = (sources: Sources<unknown>) =>
  sources.reduce((count, { ordered }) => count + ordered.length, 0);
