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
interface List<Document> {
  readonly members: Document[];
  isSorted: boolean;
}

/** A change of a group that is not worked into its list yet. */
interface Step<Document> {
  readonly removed: readonly Document[];
  readonly added: readonly Document[];
  readonly former: Step<Document> | undefined;
  /** How many documents this step and the former ones name. */
  readonly size: number;
}

/** The steps wait until the group is asked for: a command on all of a group's members would copy it for each. */
interface Group<Document> {
  list: List<Document>;
  lastStep?: Step<Document> | undefined;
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
    for (const [key, members] of listsOf(documents, grouping)) {
      groups.set(key, { list: { members, isSorted: false } });
    }
    for (const [key, { list }] of former?.groups.entries() ?? []) {
      const members = groups.get(key)?.list.members.sort(grouping.compare);
      const isSame =
        members?.length === list.members.length &&
        members.every((member, place) => member === list.members[place]);
      if (isSame && list.isSorted) groups.set(key, { list });
    }
    return new SortedGroups(grouping, VersionedMap.of(groups));
  }

  get(key: string): readonly Document[] {
    const group = this.groups.get(key);
    const list = group && this.takeSteps(group);
    if (!list || list.members.length === 0) return noItems;
    if (!list.isSorted) {
      list.members.sort(this.grouping.compare);
      list.isSorted = true;
    }
    return list.members;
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
    if (!group) return { list: { members: added, isSorted: false } };
    const { list, lastStep: former } = group;
    const size = (former?.size ?? 0) + removed.length + added.length;
    const changed = { list, lastStep: { removed, added, former, size } };
    // A group that nobody asks for must not keep outdated documents for ever.
    if (size > 2 * list.members.length) this.takeSteps(changed);
    return changed;
  }

  private takeSteps(group: Group<Document>): List<Document> {
    if (!group.lastStep) return group.list;
    const steps: Step<Document>[] = [];
    for (let step: Group<Document>['lastStep'] = group.lastStep; step; step = step.former) steps.push(step);
    const removed = new Set<Document>();
    const added = new Set<Document>();
    for (const step of steps.reverse()) {
      for (const document of step.removed) if (!added.delete(document)) removed.add(document);
      for (const document of step.added) added.add(document);
    }
    group.list = this.changeList(group.list, removed, added);
    group.lastStep = undefined;
    return group.list;
  }

  private changeList(
    { members: former, isSorted }: List<Document>,
    removed: ReadonlySet<Document>,
    added: ReadonlySet<Document>,
  ): List<Document> {
    if (!isSorted || removed.size + added.size > FEW_STEPS) {
      return { members: former.filter((member) => !removed.has(member)).concat([...added]), isSorted: false };
    }
    const members = former.slice();
    for (const document of removed) {
      const place = this.placeOf(document, members);
      if (members[place] === document) members.splice(place, 1);
    }
    for (const document of added) members.splice(this.placeOf(document, members), 0, document);
    return { members, isSorted };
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
