import { noItems } from '@/core/getters/field';
import { compare } from './account';
import type { Point } from './graph';
import { lower, type Order } from './order';
import type { Placer } from './placer';
import { never } from './spans';
import type { Unit } from './units';

/** What is pinned or fixed limits all that has to come before it. */
export function passBackLatest({ points, latest }: Order): void {
  for (const point of [...points].reverse()) {
    const bound = latest.get(point);
    if (!bound) continue;
    for (const { from, cause, gap } of point.inputs) {
      lower(latest, from, { ...bound, time: bound.time - gap, cause: cause ?? bound.cause });
    }
  }
}

/** Until when each point has to be reached, so that nothing behind it becomes late. */
export function passBackDeadlines({ points, units }: Order, placer: Placer): ReadonlyMap<Point, number> {
  const deadlines = new Map<Point, number>();
  for (const point of [...points].reverse()) {
    const time = deadlines.get(point) ?? never;
    const starts = (units.get(point) ?? noItems).map((unit) => placer.getLatestStart(unit, time));
    for (const { from, gap } of point.inputs) {
      const end = Math.min(time, ...(from.node === point.node ? starts : noItems)) - gap;
      if (end < (deadlines.get(from) ?? never)) deadlines.set(from, end);
    }
  }
  return deadlines;
}

/** Of several predecessors, the one that leads to the foremost unit is taken first. */
export function putUrgentFirst(units: readonly Unit[], { points, members }: Order): void {
  const ranks = new Map<Point | undefined, number>();
  const rankOf = (point: Point | undefined) => ranks.get(point) ?? never;
  for (const [rank, unit] of units.entries()) {
    const end = members.get(unit)?.end;
    ranks.set(end, Math.min(rank, rankOf(end)));
  }
  for (const point of points) {
    point.inputs.sort((a, b) => compare(rankOf(a.from), rankOf(b.from)));
    ranks.set(point, Math.min(rankOf(point), rankOf(point.inputs[0]?.from)));
  }
}
