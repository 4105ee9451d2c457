import { noItems } from '@/core/getters/field';
import { addTo } from './account';
import type { Edge, Point } from './graph';
import { type Order, raise } from './order';
import type { Unit } from './units';

/** An edge as seen from what comes first. */
interface Output extends Pick<Edge, 'cause' | 'gap'> {
  readonly to: Point;
}

/** In a sequence of thousands most have no time yet, and walking past them all would take too long. */
const MAX_POINTS = 200;

/** Looks forward in an order, for work that moves after others were placed behind it. */
export class Followers {
  private known: Map<Point, Output[]> | undefined;

  constructor(private readonly order: Order) {}

  /** The next units that are placed, each with the time that has to lie between. No value where it is too far to see. */
  list(unit: Unit, isPlaced: (unit: Unit) => boolean): ReadonlyMap<Unit, number> | undefined {
    const followers = new Map<Unit, number>();
    const end = this.order.members.get(unit)?.end;
    const gaps = new Map<Point, number>(end && [[end, 0]]);
    for (const [point, before] of gaps) {
      if (gaps.size > MAX_POINTS) return undefined;
      for (const { to, gap } of this.outputs.get(point) ?? noItems) {
        const total = before + gap;
        // A task's own work lies between its start and its end.
        const work =
          to.node === point.node ? (this.order.units.get(to) ?? noItems).filter(isPlaced) : noItems;
        for (const next of work) followers.set(next, Math.max(total, followers.get(next) ?? 0));
        if (work.length > 0 || total <= (gaps.get(to) ?? -1)) continue;
        // Set anew, so that the walk passes here again.
        gaps.delete(to);
        gaps.set(to, total);
      }
    }
    return followers;
  }

  /** Tells those who have been reached already that the unit ends later. */
  postpone(unit: Unit, time: number): void {
    const { members, earliest, reached } = this.order;
    const end = members.get(unit)?.end;
    if (!end) return;
    raise(earliest, end, { time, taskId: unit.node.task.id });
    const changed = [end];
    for (let point = changed.pop(); point; point = changed.pop()) {
      const bound = earliest.get(point);
      if (!bound) continue;
      for (const { to, cause, gap } of this.outputs.get(point) ?? noItems) {
        const former = earliest.get(to);
        if (!reached.has(to)) continue;
        raise(earliest, to, { ...bound, time: bound.time + gap, cause: cause ?? bound.cause });
        if (earliest.get(to) !== former) changed.push(to);
      }
    }
  }

  private get outputs(): ReadonlyMap<Point, readonly Output[]> {
    if (this.known) return this.known;
    const outputs = new Map<Point, Output[]>();
    for (const to of this.order.points) {
      for (const { from, cause, gap } of to.inputs) addTo(outputs, from, { to, cause, gap });
    }
    this.known = outputs;
    return outputs;
  }
}
