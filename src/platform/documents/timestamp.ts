import { databaseError } from './errors';
import type { Timestamp } from './types';

/** Instants of the years 1 to 9999: what the cloud database accepts. */
const firstSecond = -62_135_596_800;
const lastSecond = 253_402_300_799;

/** Frozen, and with nothing but its two numbers as own fields, so that deep comparisons work on it. */
class DatabaseTimestamp implements Timestamp {
  readonly seconds: number;
  readonly nanoseconds: number;

  constructor(seconds: number, nanoseconds: number) {
    this.seconds = seconds;
    this.nanoseconds = nanoseconds;
    Object.freeze(this);
  }

  toDate(): Date {
    return new Date(this.toMillis());
  }

  toMillis(): number {
    return this.seconds * 1000 + this.nanoseconds / 1e6;
  }

  isEqual(other: Timestamp): boolean {
    return this.seconds === other.seconds && this.nanoseconds === other.nanoseconds;
  }
}

/** `nanoseconds` counts forward from `seconds`, also before 1970: 0 to 999,999,999. */
export function timestamp(seconds: number, nanoseconds: number): Timestamp {
  const valid =
    Number.isInteger(seconds) &&
    seconds >= firstSecond &&
    seconds <= lastSecond &&
    Number.isInteger(nanoseconds) &&
    nanoseconds >= 0 &&
    nanoseconds < 1e9;
  if (!valid) throw databaseError('invalid-argument', `No timestamp: ${seconds} s, ${nanoseconds} ns`);
  return new DatabaseTimestamp(seconds, nanoseconds);
}

export function timestampFromMillis(milliseconds: number): Timestamp {
  const seconds = Math.floor(milliseconds / 1000);
  return timestamp(seconds, Math.floor((milliseconds - seconds * 1000) * 1e6));
}

export function isTimestamp(value: unknown): value is Timestamp {
  return value instanceof DatabaseTimestamp;
}
