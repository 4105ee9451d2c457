import type { Dependency } from '@/core/documents';
import { collections } from '@/core/shared/collections';
import { compare, compareIds } from './account';
import { Graph, type Link, listLinks } from './graph';
import type { Outline } from './outline';
import type { Writes } from './writes';

/** The ids of its tasks, beginning with the one whose dependency was disabled. */
export type Cycle = readonly string[];

/** An earlier check has disabled it. */
const isBroken = ({ disabled, cycle }: Dependency): boolean => Boolean(disabled && cycle);

/**
 * Disables one dependency in each cycle and marks all others as accepted, by which the next check knows the new
 * ones. A dependency whose cycle is gone holds again. Answers with the cycles that it found, and the links that hold.
 */
export function breakCycles(
  outline: Outline,
  writes: Writes,
): { readonly cycles: readonly Cycle[]; readonly links: readonly Link[] } {
  const links = listLinks(outline);
  const graph = new Graph();
  for (const link of links) graph.addLink(link);
  const brokenLinks = listLinks(outline, isBroken);
  for (const node of brokenLinks.flatMap(({ earlier, later }) => [earlier, later])) graph.add(node);
  graph.addSequences();

  const broken = new Map<Dependency, Cycle>();
  for (let edges = graph.sort().cycle; edges; edges = graph.sort().cycle) {
    const [newest] = edges.flatMap(({ link }) => link ?? []).sort(compareLinks);
    if (!newest) throw new Error('The outline runs in a circle.');
    const { start } = graph.add(newest.later);
    start.inputs = start.inputs.filter(({ link }) => link !== newest);
    const ids = [...new Set(edges.map(({ from }) => from.node.task.id))];
    const first = ids.indexOf(newest.owner.task.id);
    broken.set(newest.dependency, [...ids.slice(first), ...ids.slice(0, first)]);
  }

  const stillBroken = new Set<Dependency>();
  // What was broken first may hold after all, now that others are.
  const newlyBroken = links.filter(({ dependency }) => broken.has(dependency));
  for (const link of [...newlyBroken, ...brokenLinks]) {
    graph.addLink(link);
    if (graph.sort().cycle) {
      const { start } = graph.add(link.later);
      start.inputs = start.inputs.filter((edge) => edge.link !== link);
      stillBroken.add(link.dependency);
    } else if (!broken.delete(link.dependency)) {
      links.push(link);
    }
  }

  for (const { task } of outline.values()) {
    if (!task.dependencies?.length) continue;
    const dependencies = task.dependencies.map((dependency): Dependency => {
      const cycle = broken.get(dependency);
      if (isBroken(dependency) && !stillBroken.has(dependency)) {
        const { cycle: _gone, ...restored } = dependency;
        return { ...restored, disabled: false };
      }
      return cycle ? { ...dependency, disabled: true, cycle } : { disabled: false, ...dependency };
    });
    writes.update(collections.TASKS, task, { dependencies });
  }
  return { cycles: [...broken.values()], links: links.filter(({ dependency }) => !broken.has(dependency)) };
}

const isAccepted = ({ dependency }: Link) => Number(dependency.disabled === false);

const compareLinks = (a: Link, b: Link): number =>
  isAccepted(a) - isAccepted(b) ||
  compareIds(a.owner.task, b.owner.task) ||
  compare(a.dependency.entityId ?? '', b.dependency.entityId ?? '');
