import { noItems } from '@/core/getters/field';
import type { Change } from './changes';
import { VersionedMap } from './versionedMap';

/** How documents are put into groups. A document can belong to several. */
export interface Grouping<Document> {
  readonly keysOf: (document: Document) => readonly string[];
  /** Tells any two documents apart, so that a list comes out the same however it came about. */
  readonly compare: (a: Document, b: Document) => number;
}

/** Sorted when it is first asked for. From then on the list has been handed out and is never touched again. */
interface Group<Document> {
  readonly members: Document[];
  isSorted: boolean;
}

/** Up to here, single steps in a sorted list are cheaper than sorting it again. */
const FEW_STEPS = 32;

/** Documents by group. A change gives new groups, which share the lists that it didn't touch. */
export class SortedGroups<Document> {
  private constructor(
    private readonly grouping: Grouping<Document>,
    private readonly groups: VersionedMap<Group<Document>>,
  ) {}

  /** Takes over the lists of the former groups that come out the same. */
  static of<Document>(
    grouping: Grouping<Document>,
    documents: Iterable<Document>,
    former?: SortedGroups<Document>,
  ): SortedGroups<Document> {
    const groups = new Map<string, Group<Document>>();
    for (const [key, members] of listsOf(documents, grouping)) groups.set(key, { members, isSorted: false });
    for (const [key, group] of former?.groups.entries() ?? []) {
      const members = groups.get(key)?.members.sort(grouping.compare);
      const isSame =
        members?.length === group.members.length &&
        members.every((member, place) => member === group.members[place]);
      if (isSame && group.isSorted) groups.set(key, group);
    }
    return new SortedGroups(grouping, VersionedMap.of(groups));
  }

  get(key: string): readonly Document[] {
    const group = this.groups.get(key);
    if (!group || group.members.length === 0) return noItems;
    if (!group.isSorted) {
      group.members.sort(this.grouping.compare);
      group.isSorted = true;
    }
    return group.members;
  }

  with(changes: Iterable<Change<Document>>): SortedGroups<Document> {
    const former: Document[] = [];
    const current: Document[] = [];
    for (const { before, after } of changes) {
      if (before) former.push(before);
      if (after) current.push(after);
    }
    const removed = listsOf(former, this.grouping);
    const added = listsOf(current, this.grouping);
    const changed = new Map<string, Group<Document>>();
    for (const key of [...removed.keys(), ...added.keys()]) {
      if (changed.has(key)) continue;
      changed.set(key, this.change(this.groups.get(key), removed.get(key) ?? [], added.get(key) ?? []));
    }
    return changed.size > 0 ? new SortedGroups(this.grouping, this.groups.with(changed)) : this;
  }

  private change(
    group: Group<Document> | undefined,
    removed: readonly Document[],
    added: Document[],
  ): Group<Document> {
    if (!group) return { members: added, isSorted: false };
    if (removed.length + added.length > FEW_STEPS) {
      const gone = new Set(removed);
      const kept = group.members.filter((member) => !gone.has(member));
      return { members: kept.concat(added), isSorted: false };
    }
    const members = group.members.slice();
    for (const document of removed) {
      const place = group.isSorted ? this.placeOf(document, members) : members.indexOf(document);
      if (members[place] === document) members.splice(place, 1);
    }
    for (const document of added) {
      members.splice(group.isSorted ? this.placeOf(document, members) : members.length, 0, document);
    }
    return { members, isSorted: group.isSorted };
  }

  /** Where the document stands in a sorted list, or would have to stand. */
  private placeOf(document: Document, members: readonly Document[]): number {
    let from = 0;
    let to = members.length;
    while (from < to) {
      const middle = (from + to) >> 1;
      const member = members[middle];
      if (member !== undefined && this.grouping.compare(member, document) < 0) from = middle + 1;
      else to = middle;
    }
    return from;
  }
}

function listsOf<Document>(documents: Iterable<Document>, { keysOf }: Grouping<Document>) {
  const lists = new Map<string, Document[]>();
  for (const document of documents) {
    for (const key of keysOf(document)) {
      const list = lists.get(key);
      if (!list) lists.set(key, [document]);
      // A damaged document may name the same group twice.
      else if (list[list.length - 1] !== document) list.push(document);
    }
  }
  return lists;
}
