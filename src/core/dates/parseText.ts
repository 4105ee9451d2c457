import { ONE_HOUR, ONE_MINUTE } from './constants';
import { getDaysInMonth, toWallTime } from './days';
import type { Zone } from './zone';

/** Captures only what has no fixed place; every capture costs time, and whole collections pass through here. */
const isoText = /^\d{4}-\d\d-\d\d(?:[T ]\d\d:\d\d(?::\d\d(?:\.(\d+))?)?(Z|[+-]\d\d(?::?\d\d)?)?)?$/;

/**
 * The instant of an ISO 8601 text, such as "2026-03-05" or "2026-03-05T10:00:00Z", in epoch milliseconds.
 * A text without an offset is a wall time of the zone. Not a number for anything else.
 */
export function parseText(text: string, zone: Pick<Zone, 'instantOf'>): number {
  const match = isoText.exec(text);
  if (!match) return Number.NaN;
  const fraction = match[1];
  const offset = match[2];
  const year = readDigits(text, 0, 4);
  const month = readDigits(text, 5, 7);
  const date = readDigits(text, 8, 10);
  const hasTime = text.length > 10;
  const hour = hasTime ? readDigits(text, 11, 13) : 0;
  const minute = hasTime ? readDigits(text, 14, 16) : 0;
  const second = text[16] === ':' ? readDigits(text, 17, 19) : 0;
  if (month < 1 || month > 12 || date < 1 || hour > 23 || minute > 59 || second > 59) return Number.NaN;
  if (date > 28 && date > getDaysInMonth(year, month - 1)) return Number.NaN;
  const milliseconds = fraction ? Number(fraction.slice(0, 3).padEnd(3, '0')) : 0;
  const wallTime = toWallTime(year, month - 1, date, hour, minute, second) + milliseconds;
  return offset ? wallTime - parseOffset(offset) : zone.instantOf(wallTime);
}

function readDigits(text: string, from: number, to: number): number {
  let value = 0;
  for (let index = from; index < to; index++) value = 10 * value + text.charCodeAt(index) - 48;
  return value;
}

function parseOffset(text: string): number {
  if (text === 'Z') return 0;
  const digits = text.replace(':', '');
  const length = Number(digits.slice(1, 3)) * ONE_HOUR + Number(digits.slice(3)) * ONE_MINUTE;
  return digits.startsWith('-') ? -length : length;
}
