import { ONE_MINUTE } from '@/core/dates';
import type { User } from '@/core/documents';
import { noItems } from '@/core/getters/field';
import { collections } from '@/core/shared/collections';
import { SchedulingStatus } from '@/core/vocabulary';
import { isDynamic } from '@/queries/eventDisplay/kinds';
import { describeBlock, getTimes } from './blocks';
import type { Calendar, Kept } from './calendar';
import { isFixedPlan } from './outline';
import { isClosed } from './spans';
import type { Unit } from './units';
import type { Verdict } from './verdicts';
import type { Writes } from './writes';

/** Gives each fixed plan an event at its times, in the writes and in the calendar. Comes before any placing. */
export function alignFixedPlans(
  units: readonly Unit[],
  calendar: Calendar,
  user: User,
  writes: Writes,
): void {
  for (const unit of units) {
    const { range } = unit;
    if (!isFixedPlan(unit.plan) || !isClosed(range)) continue;
    const stored = calendar.kept.get(unit);
    const events = stored?.map((kept) => {
      if (!hasDrifted(kept, unit)) return kept;
      writes.update(collections.EVENTS, kept.event, getTimes(range));
      return { ...kept, ...range };
    }) ?? [{ ...range, event: { id: unit.key } }];
    if (!stored)
      writes.add(collections.EVENTS, { ...describeBlock(unit, [range], user), ...getTimes(range) });
    calendar.kept.set(unit, events);
    for (const kept of events) calendar.standing.set(kept.event.id, kept);
  }
}

/** The times of an imported event are those of its own calendar. */
function hasDrifted({ start, end, event }: Kept, { range, plan }: Unit): boolean {
  if (!isDynamic(event) || event.pinned || event.completed || event.allDay) return false;
  // The client stores an event that ends at 23:59 with an end at midnight.
  const leeway = plan.end?.includes('T23:59') ? ONE_MINUTE : 0;
  return start !== range.start || end < range.end || end > range.end + leeway;
}

export function judgeFixedPlan({ minutes, range }: Unit, events: readonly Kept[], now: number): Verdict {
  const open = events.filter((kept) => isClosed(kept) && !kept.event.completed);
  const kept = open.filter(({ end }) => end > now);
  const unplaced = { kept, placed: noItems, shortage: 0 };
  if (minutes === 0 || (open.length === 0 && range.end > now)) {
    return { ...unplaced, status: SchedulingStatus.BACKLOG, reason: 'ZERO_DURATION' };
  }
  return kept.length > 0
    ? { ...unplaced, status: SchedulingStatus.SCHEDULED }
    : { ...unplaced, status: SchedulingStatus.MISSED_PLAN, shortage: minutes };
}
