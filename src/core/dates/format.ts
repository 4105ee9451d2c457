import { monthNames, weekdayNames } from './constants';

const twoDigits = (value: number) => (value < 10 ? `0${value}` : value);

const hourOf12 = (time: Date) => time.getUTCHours() % 12 || 12;

type Writer = (time: Date) => string | number | undefined;

const tokens: Readonly<Record<string, Writer>> = {
  YYYY: (time) => String(time.getUTCFullYear()).padStart(4, '0'),
  MMMM: (time) => monthNames[time.getUTCMonth()],
  MMM: (time) => monthNames[time.getUTCMonth()]?.slice(0, 3),
  MM: (time) => twoDigits(time.getUTCMonth() + 1),
  DD: (time) => twoDigits(time.getUTCDate()),
  dddd: (time) => weekdayNames[time.getUTCDay()],
  ddd: (time) => weekdayNames[time.getUTCDay()]?.slice(0, 3),
  dd: (time) => weekdayNames[time.getUTCDay()]?.slice(0, 2),
  HH: (time) => twoDigits(time.getUTCHours()),
  H: (time) => time.getUTCHours(),
  hh: (time) => twoDigits(hourOf12(time)),
  h: hourOf12,
  mm: (time) => twoDigits(time.getUTCMinutes()),
  ss: (time) => twoDigits(time.getUTCSeconds()),
  A: (time) => (time.getUTCHours() < 12 ? 'AM' : 'PM'),
  a: (time) => (time.getUTCHours() < 12 ? 'am' : 'pm'),
};

const partsOfPattern = /\[([^\]]*)\]|YYYY|MM(?:MM?)?|DD|dd(?:dd?)?|HH?|hh?|mm|ss|A|a|./gs;

/** The app has a handful of patterns and writes whole collections with them, so each is taken apart once. */
const knownPatterns = new Map<string, readonly (string | Writer)[]>();

function takeApart(pattern: string): readonly (string | Writer)[] {
  const parts = Array.from(
    pattern.matchAll(partsOfPattern),
    ([part, literal]) => literal ?? tokens[part] ?? part,
  );
  knownPatterns.set(pattern, parts);
  return parts;
}

/**
 * Writes a wall time with a pattern such as "ddd, DD MMM [at] h:mm a". Text in square brackets stays as it
 * is, and so does every character that belongs to no token. The names are English, as all texts of the app.
 */
export function formatWallTime(wallTime: number, pattern: string): string {
  if (Number.isNaN(wallTime)) return '';
  const time = new Date(wallTime);
  let text = '';
  for (const part of knownPatterns.get(pattern) ?? takeApart(pattern)) {
    text += typeof part === 'string' ? part : part(time);
  }
  return text;
}
