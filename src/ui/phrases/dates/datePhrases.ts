import { type DateInput, type DateTime, getMomentForDate } from '@/core/dates';
import { PART_OF_DAY, type PartOfDay } from './clockTimes';
import { type FoundDays, findDays, joins } from './days';
import { type DatePlace, findTime } from './placedTimes';
import { findKeyword, PlanKeyword } from './planKeywords';
import { getSpan, type TextSpan } from './spans';
import { findJoint, isMeant } from './ties';

/** A date in a text, with its keyword and its clock time. */
export interface DatePhrase extends TextSpan {
  readonly days: FoundDays;
  readonly keyword: PlanKeyword | undefined;
  /** Behind "due" or "deadline". */
  readonly isDue: boolean;
  readonly time: { readonly start: DateTime; readonly end: DateTime | undefined } | undefined;
  /** Only where the time stands apart from the date: "tomorrow call Bob at 3". */
  readonly timeSpan: TextSpan | undefined;
}

const DUE = /\b(?:is\s+|are\s+)?(?:deadline(?:\s+is)?|due(?:\s+back)?(?:\s+(?:to|by|on|in|before))?):?\s+$/i;

const opensLater: readonly PlanKeyword[] = [
  PlanKeyword.AFTER,
  PlanKeyword.NO_EARLIER_THAN,
  PlanKeyword.DELAY_UNTIL,
];

const partOfDayBehind = new RegExp(String.raw`^\s+${PART_OF_DAY}\b`, 'i');

/** The dates that a text names, from left to right. */
export function readPhrases(text: string, reference?: DateInput): readonly DatePhrase[] {
  const now = getMomentForDate(reference ?? undefined);
  const found = findDays(text, now.startOf('day'));
  const phrases: DatePhrase[] = [];
  for (const [i, days] of found.entries()) {
    const previous = phrases.at(-1);
    const between = previous && text.slice(previous.endIndex, days.startIndex);
    const isJoined = between !== undefined && joins.test(between);
    const place = {
      isJoined,
      from: previous?.endIndex ?? 0,
      until: found[i + 1]?.startIndex ?? text.length,
      isOnly: found.length === 1,
    };
    const phrase = readPhrase(text, days, now, place);
    const whole = isJoined && previous ? joinTimes(text, previous, phrase) : phrase;
    // "friday 5pm to sunday" is more than an appointment on friday, and "tuesday or thursday call" none on tuesday.
    if (isJoined || (!phrase && between && isChoice.test(between))) phrases.pop();
    if (whole) phrases.push(whole);
  }
  return phrases;
}

const isChoice = /^\s*(?:&|\/|and|or)\s*$/i;

/** "saturday 22:00 - sunday 6:00" */
function joinTimes(text: string, from: DatePhrase, to: DatePhrase | undefined): DatePhrase | undefined {
  const [start, end] = [from.time?.start, to?.time?.end ?? to?.time?.start];
  if (!start || !end || !to || to.timeSpan || !start.isBefore(end)) return undefined;
  return { ...from, ...getSpan(text, from.startIndex, to.endIndex), time: { start, end } };
}

type PhrasePlace = Pick<DatePlace, 'from' | 'until' | 'isOnly' | 'isJoined'>;

function readPhrase(
  text: string,
  days: FoundDays,
  now: DateTime,
  place: PhrasePlace,
): DatePhrase | undefined {
  const part = partOfDayBehind.exec(text.slice(days.endIndex));
  const partOfDay = (part?.[1]?.toLowerCase() as PartOfDay | undefined) ?? days.partOfDay;
  const dayEnd = days.endIndex + (part?.[0].length ?? 0);
  const time = findTime(text, { ...place, days, endIndex: dayEnd, partOfDay }, now);
  // "tomorrow evening" says more than a plan without a time can hold.
  if (part && !time) return undefined;

  const joined = time?.isApart ? undefined : time;
  const firstIndex = Math.min(days.startIndex, joined?.startIndex ?? days.startIndex);
  const endIndex = Math.max(dayEnd, joined?.endIndex ?? dayEnd);
  const before = text.slice(0, firstIndex);
  const due = DUE.exec(before);
  const found = due ? undefined : findKeyword(before, days);
  // "heating on at 6 tomorrow"
  const keyword = found?.keyword === PlanKeyword.ON && firstIndex < days.startIndex ? undefined : found;
  const namedIndex = keyword?.index ?? firstIndex;
  const startIndex = due?.index ?? findJoint(text.slice(0, namedIndex), text.slice(endIndex)) ?? namedIndex;
  const words = { days, isNamed: startIndex < firstIndex || place.isJoined, hasTime: time !== undefined };
  if (!isMeant(text, getSpan(text, startIndex, endIndex), firstIndex, words)) return undefined;

  const keywordOfTime = keyword?.keyword ?? time?.keyword;
  // No plan begins at a time of the day, and an appointment at two is not "after 2pm".
  if (time && keywordOfTime && opensLater.includes(keywordOfTime)) return undefined;

  const at = (minutes: number) => days.first.at(0, minutes);
  const weeksLater = time && days.isWeekday && at(time.start).isBefore(now) ? 1 : 0;
  return {
    ...getSpan(text, startIndex, endIndex),
    days,
    keyword: keywordOfTime,
    isDue: due !== null,
    time: time && {
      start: at(time.start).add(weeksLater, 'week'),
      end: time.end === undefined ? undefined : at(time.end).add(weeksLater, 'week'),
    },
    timeSpan: time?.isApart ? getSpan(text, time.startIndex, time.endIndex) : undefined,
  };
}
