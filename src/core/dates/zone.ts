import { Temporal } from 'temporal-polyfill';
import { ONE_DAY } from './constants';

/** A time in which a zone's clocks don't change. */
interface Stretch {
  readonly from: number;
  readonly to: number;
  readonly offset: number;
}

const nowhere: Stretch = { from: 0, to: 0, offset: 0 };

/** Dates reach this far from 1970, less a day on which neighbouring instants are still within their range. */
export const furthestInstant = 8.64e15 - ONE_DAY;

/**
 * A time zone as arithmetic on two numbers: an instant in epoch milliseconds, and a wall time, which is
 * what the clocks there show, written as if it were UTC. Asking the date library for an offset takes far
 * longer than the arithmetic, so it is asked once for each stretch between two clock changes.
 */
export class Zone {
  private readonly stretches: Stretch[] = [];
  private latest = nowhere;

  constructor(readonly name: string) {}

  /** Not a number for an instant out of the range of dates. */
  offsetAt(instant: number): number {
    if (instant >= this.latest.from && instant < this.latest.to) return this.latest.offset;
    if (!(Math.abs(instant) <= furthestInstant)) return Number.NaN;
    let stretch = this.stretches.find(({ from, to }) => instant >= from && instant < to);
    if (!stretch) {
      stretch = this.measure(instant);
      this.stretches.push(stretch);
    }
    this.latest = stretch;
    return stretch.offset;
  }

  wallTimeOf(instant: number): number {
    return instant + this.offsetAt(instant);
  }

  /**
   * The instant of a wall time. One that a clock change skips moves on by the length of the gap; of one
   * that occurs twice the first counts.
   */
  instantOf(wallTime: number): number {
    // No offset is as long as a day, so these two lie before and after any change around the wall time.
    const offsetBefore = this.offsetAt(wallTime - ONE_DAY);
    const earlier = wallTime - offsetBefore;
    if (this.offsetAt(earlier) === offsetBefore) return earlier;
    const offsetAfter = this.offsetAt(wallTime + ONE_DAY);
    const later = wallTime - offsetAfter;
    return this.offsetAt(later) === offsetAfter ? later : earlier;
  }

  /** The same, but of a wall time that occurs twice the second counts. */
  lastInstantOf(wallTime: number): number {
    const offsetAfter = this.offsetAt(wallTime + ONE_DAY);
    const later = wallTime - offsetAfter;
    return this.offsetAt(later) === offsetAfter ? later : this.instantOf(wallTime);
  }

  /**
   * Walks forward from a year earlier. Looking back for the last change would search to the first clocks in a
   * zone that has none, and on a phone each step of that is a call into the system.
   */
  private measure(instant: number): Stretch {
    const earlier = Math.max(Math.floor(instant) - 366 * ONE_DAY, -furthestInstant);
    let from = Temporal.Instant.fromEpochMilliseconds(earlier).toZonedDateTimeISO(this.name);
    let next = from.getTimeZoneTransition('next');
    while (next && next.epochMilliseconds <= instant) {
      from = next;
      next = from.getTimeZoneTransition('next');
    }
    return {
      from: from.epochMilliseconds,
      to: next?.epochMilliseconds ?? Number.POSITIVE_INFINITY,
      offset: from.offsetNanoseconds / 1e6,
    };
  }
}

const zones = new Map<string, Zone>();

/** The zone with an IANA name; no value when the date library doesn't know it. */
export function findZone(name: string): Zone | undefined {
  const known = zones.get(name);
  if (known) return known;
  try {
    const zone = new Zone(new Temporal.ZonedDateTime(BigInt(0), name).timeZoneId);
    zones.set(name, zone);
    return zone;
  } catch {
    return undefined;
  }
}

export function getDeviceZone(): Zone {
  return findZone(Temporal.Now.timeZoneId()) ?? new Zone('UTC');
}
