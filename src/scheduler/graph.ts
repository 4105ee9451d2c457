import { ONE_MINUTE } from '@/core/dates';
import type { Dependency } from '@/core/documents';
import { InheritanceType } from '@/core/vocabulary';
import { getSubtaskMode, type Node, type Outline } from './outline';

/** Why one thing comes after another. */
export type Cause = 'TASK' | 'EVENT' | 'SEQUENCE';

/** A dependency between two open tasks. */
export interface Link {
  /** The task on which it is stored. */
  readonly owner: Node;
  readonly dependency: Dependency;
  readonly earlier: Node;
  readonly later: Node;
}

export interface Edge {
  readonly from: Point;
  /** None for what only the tree's shape asks for. */
  readonly cause?: Cause;
  /** Milliseconds. */
  readonly gap: number;
  readonly link?: Link;
}

/** The start or the end of a task together with its subtasks. */
export interface Point {
  readonly node: Node;
  /** From all that has to come before. */
  inputs: Edge[];
}

export interface Member {
  readonly start: Point;
  readonly end: Point;
}

export const getGap = ({ gap }: Dependency): number => (gap && gap > 0 ? gap * ONE_MINUTE : 0);

export const isBinding = ({ disabled }: Dependency): boolean => !disabled;

/** Those with an open task on the other side, and unless others are asked for, only the ones that bind. */
export function listLinks(outline: Outline, isWanted = isBinding): Link[] {
  const links: Link[] = [];
  for (const owner of outline.values()) {
    for (const dependency of owner.task.dependencies ?? []) {
      const other = dependency.entityType === 'TASK' && outline.get(dependency.entityId ?? '');
      if (!other || !isWanted(dependency)) continue;
      const [earlier, later] = dependency.type === 'BEFORE' ? [owner, other] : [other, owner];
      links.push({ owner, dependency, earlier, later });
    }
  }
  return links;
}

/** What has to come before what. Holds only the tasks that were added, and those above them. */
export class Graph {
  readonly members = new Map<Node, Member>();

  /** Nothing above the task with `topId` has a say. */
  constructor(private readonly topId?: string) {}

  add(node: Node): Member {
    const known = this.members.get(node);
    if (known) return known;
    const start: Point = { node, inputs: [] };
    const member = { start, end: { node, inputs: [{ from: start, gap: 0 }] } };
    this.members.set(node, member);
    if (node.parent && node.task.id !== this.topId) {
      const parent = this.add(node.parent);
      start.inputs.push({ from: parent.start, gap: 0 });
      parent.end.inputs.push({ from: member.end, gap: 0 });
    }
    return member;
  }

  addLink(link: Link): void {
    const from = this.add(link.earlier).end;
    this.add(link.later).start.inputs.push({ from, cause: 'TASK', gap: getGap(link.dependency), link });
  }

  /**
   * Lines up the tasks added so far whose parent is sequential. Answers with those that wait for their turn,
   * because they or a task above them are taken one at a time.
   */
  addSequences(): ReadonlySet<Node> {
    const waiting = new Set<Node>();
    const latest = new Map<Node, Member>();
    for (const [node, member] of [...this.members].sort(([a], [b]) => a.place - b.place)) {
      const { parent } = node;
      if (!parent || !this.members.has(parent)) continue;
      const mode = getSubtaskMode(parent);
      const isSequence = mode === InheritanceType.SEQUENTIAL || mode === InheritanceType.OAAT;
      const previous = isSequence ? latest.get(parent) : undefined;
      if (previous) member.start.inputs.push({ from: previous.end, cause: 'SEQUENCE', gap: 0 });
      if (waiting.has(parent) || (previous && mode === InheritanceType.OAAT)) waiting.add(node);
      latest.set(parent, member);
    }
    return waiting;
  }

  /** Each point after all that have to come before it, or where there is no such order the edges of a cycle. */
  sort(): { readonly points: readonly Point[]; readonly cycle?: readonly Edge[] } {
    const points: Point[] = [];
    const done = new Set<Point>();
    for (const { end } of this.members.values()) {
      const cycle = walk(end, done, (point) => points.push(point));
      if (cycle) return { points, cycle };
    }
    return { points };
  }
}

/**
 * Visits all that has to come before the point, then the point, and adds them to those that are done. Stops at a
 * cycle and answers with its edges. Without recursion, as a sequence can have thousands of tasks.
 */
export function walk(
  last: Point,
  done: Set<Point>,
  visit: (point: Point) => void,
): readonly Edge[] | undefined {
  if (done.has(last)) return undefined;
  const path = [{ point: last, taken: 0 }];
  const depths = new Map([[last, 0]]);
  for (let step = path.at(-1); step; step = path.at(-1)) {
    const from = step.point.inputs[step.taken]?.from;
    step.taken += 1;
    if (!from) {
      path.pop();
      done.add(step.point);
      visit(step.point);
    } else if (!done.has(from)) {
      const depth = depths.get(from);
      if (depth !== undefined)
        return path.slice(depth).flatMap(({ point, taken }) => point.inputs[taken - 1] ?? []);
      depths.set(from, path.length);
      path.push({ point: from, taken: 0 });
    }
  }
  return undefined;
}
