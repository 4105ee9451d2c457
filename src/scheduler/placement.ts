import { noItems } from '@/core/getters/field';
import { SchedulingStatus } from '@/core/vocabulary';
import { compare } from './account';
import { type Point, walk } from './graph';
import { lower, type Order, raise } from './order';
import { isFixedPlan } from './outline';
import type { Placer } from './placer';
import { never } from './spans';
import type { Unit } from './units';
import type { Obstacle, Verdict } from './verdicts';

/** Takes the units in their order, each after whatever has to come before it. */
export function placeUnits(units: readonly Unit[], order: Order, placer: Placer): ReadonlyMap<Unit, Verdict> {
  passBackLatest(order);
  putUrgentFirst(units, order);
  const verdicts = new Map<Unit, Verdict>();

  function take(unit: Unit): void {
    const member = order.members.get(unit);
    if (!member || verdicts.has(unit)) return;
    const { start, end } = member;
    walk(start, order.reached, reach);
    const verdict = placer.place(unit, {
      earliest: order.earliest.get(start),
      latest: order.latest.get(end),
      obstacle: order.obstacles.get(start),
      isWaiting: order.waiting.has(unit),
    });
    verdicts.set(unit, verdict);
    noteVerdict(order, end, unit, verdict);
  }

  function reach(point: Point): void {
    for (const unit of order.units.get(point) ?? noItems) take(unit);
    for (const { from, cause, gap } of point.inputs) {
      const bound = order.earliest.get(from);
      if (bound)
        raise(order.earliest, point, { ...bound, time: bound.time + gap, cause: cause ?? bound.cause });
      const obstacle = order.obstacles.get(from);
      if (obstacle) obstruct(order, point, { ...obstacle, cause: cause ?? obstacle.cause });
    }
  }

  for (const unit of units) take(unit);
  for (const [unit, verdict] of verdicts) {
    if (!isFixedPlan(unit.plan)) verdicts.set(unit, { ...verdict, placed: placer.getPlaced(unit) });
  }
  return verdicts;
}

/** What is pinned or fixed limits all that has to come before it. */
function passBackLatest({ points, latest }: Order): void {
  for (const point of [...points].reverse()) {
    const bound = latest.get(point);
    if (!bound) continue;
    for (const { from, cause, gap } of point.inputs) {
      lower(latest, from, { ...bound, time: bound.time - gap, cause: cause ?? bound.cause });
    }
  }
}

/** Of several predecessors, the one that leads to the foremost unit is taken first. */
function putUrgentFirst(units: readonly Unit[], { points, members }: Order): void {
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

/** What the unit means for those that come after it. */
function noteVerdict(
  order: Order,
  end: Point,
  { plan }: Unit,
  { status, reason, kept, placed }: Verdict,
): void {
  const taskId = end.node.task.id;
  // An appointment that has taken place is behind us, whether or not it was ticked off.
  if (isFixedPlan(plan) && status === SchedulingStatus.MISSED_PLAN) return;
  if (status === SchedulingStatus.UNSCHEDULED || status === SchedulingStatus.MISSED_PLAN) {
    obstruct(order, end, { isOnHold: false, taskId });
  } else if (status === SchedulingStatus.OUT_OF_RANGE || reason === 'WAITING_OTHER_TASKS') {
    // Nothing is wrong with it, but nobody can tell when it will be done.
    raise(order.earliest, end, { time: never, taskId });
  } else {
    for (const block of [...kept, ...placed]) raise(order.earliest, end, { time: block.end, taskId });
  }
}

/** The user hears of a hold before anything else, and of a dependency before a sequence. */
const getWeight = ({ isOnHold, cause }: Obstacle) => 2 * Number(isOnHold) + Number(cause !== 'SEQUENCE');

function obstruct({ obstacles }: Order, point: Point, obstacle: Obstacle): void {
  const known = obstacles.get(point);
  if (!known || getWeight(obstacle) > getWeight(known)) obstacles.set(point, obstacle);
}
