import {
  getDifferentWeeksBetween,
  getStartDateOfWeek,
  getStartOfThisWeek,
  getYearAndWeekNumbers,
} from '@/core/dates';
import type { TimeMap, WeekdayName, WeekTemplate } from '@/core/documents';
import { noItems } from '@/core/getters/field';
import { ServiceMessages } from '@/model/changes/messages';

/**
 * Which hours of a week belong to a time map. A regular template holds from its start week on, until a later
 * one takes over; an exception replaces the pattern of one week.
 */

export const weekdays: readonly WeekdayName[] = ['sun', 'mon', 'tue', 'wed', 'thu', 'fri', 'sat'];

/** A stored day has a character for each five minutes, an edited one for each half hour. */
const storedLength = 288;
const editedLength = 48;
const ratio = storedLength / editedLength;

export type WeekDays = Readonly<Partial<Record<WeekdayName, string | null>>>;
type MaybeTimeMap = Pick<TimeMap, 'templates' | 'exceptions'> | null | undefined;

/** An edited day without any time in the map. */
export const getEmptyDay = (): string => '0'.repeat(editedLength);
/** The same as stored. */
export const getEmptyRow = (): string => '0'.repeat(storedLength);

const everyDay = (day: string | null): WeekDays =>
  Object.fromEntries(weekdays.map((weekday) => [weekday, day]));

export const sortWithYearAndWeek = (a: WeekTemplate, b: WeekTemplate): number =>
  a.startYear - b.startYear || a.startWeek - b.startWeek;

/** The first days of January can belong to a week of the year before; a template has to start there. */
function getThisWeek() {
  const { yearNumber, weekNumber } = getYearAndWeekNumbers(getStartOfThisWeek());
  return { startYear: yearNumber, startWeek: weekNumber };
}

/** An interval that is absent fits no week. */
export function isUsableThisWeekInTemplate(template: WeekTemplate, year: number, week: number): boolean {
  const { startYear, startWeek, interval } = template;
  const firstDayOf = (...of: [number, number]) => getStartDateOfWeek(...of, 'YYYY-MM-DD');
  const weeks = getDifferentWeeksBetween(firstDayOf(startYear, startWeek), firstDayOf(year, week));
  return weeks % Number(interval) === 0;
}

/** Stops at a day of the wrong length and hands over those before it. */
function convertDays(days: WeekDays, length: number, convert: (day: string) => string) {
  const converted: Partial<Record<WeekdayName, string | null>> = {};
  for (const weekday of weekdays) {
    const day = days[weekday];
    if (day === undefined) continue;
    if (day && day.length !== length) return { days: converted, error: ServiceMessages.errorDataIntegrity };
    converted[weekday] = day && convert(day);
  }
  return { days: converted };
}

interface Converted<Template> {
  readonly template: Template;
  readonly error?: string;
}

/** To the editor's form. Each half hour takes the value of its first five minutes. */
export function convertTemplateToBigGranularity(
  template: WeekTemplate | null | undefined,
  startWeek: number,
  startYear: number,
  interval: number | null = 1,
): Converted<WeekTemplate> {
  if (!template) return { template: { startYear, startWeek, interval, ...everyDay(null) } };
  const { days, error } = convertDays(template, storedLength, (day) =>
    Array.from({ length: editedLength }, (_, slot) => day[slot * ratio]).join(''),
  );
  const { startYear: year, startWeek: week, interval: own } = template;
  return { template: { startYear: year, startWeek: week, interval: own, ...days }, error };
}

/** The days alone, in the stored form. */
export function convertTemplateToSmallGranularity(template: WeekDays): Converted<WeekDays> {
  const { days, error } = convertDays(template, editedLength, (day) =>
    [...day].map((slot) => slot.repeat(ratio)).join(''),
  );
  return { template: days, error };
}

/** The pattern of one week, as the editor shows it. */
export function getWeekTemplate(timeMap: MaybeTimeMap, year: number, week: number): WeekTemplate {
  const requested = { startYear: year, startWeek: week };
  const exception = timeMap?.exceptions?.find((other) => sortWithYearAndWeek(other, requested) === 0);
  if (exception) return convertTemplateToBigGranularity(exception, week, year).template;

  const regular = timeMap?.templates
    ?.filter((template) => sortWithYearAndWeek(template, requested) <= 0)
    .sort(sortWithYearAndWeek)
    .at(-1);
  const pauses =
    regular &&
    regular.interval !== null &&
    regular.interval !== 0 &&
    !isUsableThisWeekInTemplate(regular, year, week);
  return pauses
    ? convertTemplateToBigGranularity(null, week, year, regular.interval).template
    : convertTemplateToBigGranularity(regular, week, year).template;
}

export type TimeMapEditScope = 'ALL_WEEKS' | 'THIS_WEEK' | 'THIS_AND_FOLLOWING_WEEKS';

/** What the editor of a time map hands over. Without a scope the days are not applied. */
export interface TimeMapEdit
  extends Pick<TimeMap, 'name' | 'color' | 'ignoreHolidays' | 'defaultTimeMap'>,
    Pick<WeekTemplate, 'startYear' | 'startWeek' | 'interval'> {
  readonly days: WeekDays;
  readonly scope?: TimeMapEditScope | null;
}

/** The time map with the edit applied. The edit's days are in the stored form. */
export function updateTimeMapProps<Map extends Partial<TimeMap>>(timeMap: Map, edit: TimeMapEdit) {
  const { name, ignoreHolidays, defaultTimeMap, color } = edit;
  return {
    ...timeMap,
    name,
    ...(ignoreHolidays !== undefined && { ignoreHolidays }),
    ...(defaultTimeMap !== undefined && { defaultTimeMap }),
    ...(color !== undefined && { color }),
    ...applyDays(timeMap, edit),
  };
}

function applyDays(
  { templates = noItems, exceptions = noItems }: Partial<TimeMap>,
  { startYear, startWeek, interval, days, scope }: TimeMapEdit,
): Required<Pick<TimeMap, 'templates' | 'exceptions'>> {
  const template = { startYear, startWeek, interval, ...days };
  const isBefore = (other: WeekTemplate) => sortWithYearAndWeek(other, template) < 0;
  switch (scope) {
    case 'THIS_WEEK':
      return { templates, exceptions: manageExceptionTemplates(exceptions, template) };
    case 'THIS_AND_FOLLOWING_WEEKS':
      return {
        templates: [...templates.filter(isBefore).sort(sortWithYearAndWeek), template],
        exceptions: exceptions.filter(isBefore),
      };
    case 'ALL_WEEKS':
      return { templates: [{ ...template, ...getThisWeek() }], exceptions: [] };
    default:
      return { templates, exceptions };
  }
}

/** The new exception takes the place of those for the same week. */
export function manageExceptionTemplates(
  exceptions: readonly WeekTemplate[],
  exception: WeekTemplate,
): readonly WeekTemplate[] {
  const isSameWeek = (other: WeekTemplate) => sortWithYearAndWeek(other, exception) === 0;
  return exceptions.some(isSameWeek)
    ? exceptions.map((other) => (isSameWeek(other) ? exception : other))
    : [...exceptions, exception];
}

export function getEmptyTimeMapTemplate(interval = 1, startWeek?: number, startYear?: number): WeekTemplate {
  const thisWeek = getThisWeek();
  return {
    interval,
    startWeek: startWeek ?? thisWeek.startWeek,
    startYear: startYear ?? thisWeek.startYear,
    ...everyDay(getEmptyDay()),
  };
}

export function hasOnlyOneEmptyTemplate(timeMap: MaybeTimeMap): boolean {
  const [template, ...others] = timeMap?.templates ?? noItems;
  if (!template || others.length > 0 || timeMap?.exceptions?.length !== 0) return false;
  return weekdays.every((weekday) => template[weekday] === getEmptyRow());
}

export const hasPattern = (timeMap: MaybeTimeMap): boolean =>
  !hasOnlyOneEmptyTemplate(timeMap) && Boolean(timeMap?.templates?.length || timeMap?.exceptions?.length);
