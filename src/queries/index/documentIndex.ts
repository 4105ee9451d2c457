import type { StoredRecord } from '@/core/store/state';
import { type Changes, changesOfSources, documentsOf, type Sources } from './changes';
import { type Grouping, SortedGroups } from './sortedGroups';

/** Where an index gets what it has not worked out yet. */
export interface Origin<Document, Name> {
  readonly list: () => readonly Document[];
  readonly group: (name: Name) => SortedGroups<Document>;
}

/** One version of a collection in several groupings, each worked out when it is first asked for. */
export class DocumentIndex<Document, Name extends string> {
  private list: readonly Document[] | undefined;

  constructor(
    private readonly origin: Origin<Document, Name>,
    private readonly groups: Map<Name, SortedGroups<Document>> = new Map(),
  ) {}

  /** Every document once. */
  get documents(): readonly Document[] {
    this.list ??= this.origin.list();
    return this.list;
  }

  by(name: Name): SortedGroups<Document> {
    const groups = this.groups.get(name) ?? this.origin.group(name);
    this.groups.set(name, groups);
    return groups;
  }

  /** The next version. It carries on the groupings that this one has worked out. */
  with(changes: Changes<Document>, origin: Origin<Document, Name>): DocumentIndex<Document, Name> {
    const groups = new Map<Name, SortedGroups<Document>>();
    for (const [name, former] of this.groups) groups.set(name, former.with(changes.values()));
    return new DocumentIndex(origin, groups);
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
