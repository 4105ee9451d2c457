import { convertToValidDateFormat, convertToValidDateTimeFormat, type DateTime } from '@/core/dates';
import { type InLineParsingObject, PlanActionType } from '@/model/plans/typedSettings';
import { getMinutes } from './durations';
import { ENTITY_TYPES, type NameHighlight, sortHighlights } from './highlights';

/** The settings that the highlights stand for, and the name without them. */
export function inLineParsingTaskName(
  name: string,
  highlights: readonly NameHighlight[],
): InLineParsingObject {
  if (highlights.length === 0) return { name };
  let rest = '';
  let cursor = 0;
  let settings: InLineParsingObject = {};
  for (const highlight of sortHighlights(highlights)) {
    rest += name.slice(cursor, highlight.startIndex);
    cursor = Math.max(cursor, highlight.endIndex);
    if (/^[,;?!.)]/.test(name.slice(cursor))) rest = rest.trimEnd();
    settings = addSetting(settings, highlight);
  }
  return { ...settings, name: joinWords(rest + name.slice(cursor)) };
}

/** Without the blanks around the phrases, and the marks that only parted a phrase from the name: "Dentist, friday", "Tomorrow: call mom (1h)". */
const joinWords = (text: string): string =>
  text
    .replace(/\([\s,;]*\)/g, '')
    .replace(/\s+/g, ' ')
    .replace(/([,;]) ?(?=[,;])/g, '')
    .replace(/^ ?[,;:–-] /, '')
    .replace(/(?: [–:-]|[,;:])+ ?$/, '')
    .trim();

function addSetting(settings: InLineParsingObject, highlight: NameHighlight): InLineParsingObject {
  const withKind = (kind: PlanActionType) => ({
    ...settings,
    planActionTypes: [...new Set([...(settings.planActionTypes ?? []), kind])],
  });
  switch (highlight.type) {
    case ENTITY_TYPES.DURATION:
      return { ...settings, duration: getMinutes(highlight.hour, highlight.minute) };
    case ENTITY_TYPES.DUE_DATE:
      return {
        ...withKind(PlanActionType.HAS_DUE_DATE),
        dueDate: toText(highlight.dueDate, highlight.hasTime),
      };
    case ENTITY_TYPES.PLAN: {
      const { planStart, planEnd, planType, hasTime } = highlight;
      return {
        ...withKind(planType),
        ...(planStart?.isValid() && { start: toText(planStart, hasTime) }),
        ...(planEnd?.isValid() && { end: toText(planEnd, hasTime) }),
      };
    }
  }
}

const toText = (date: DateTime, hasTime: boolean) =>
  hasTime ? convertToValidDateTimeFormat(date) : convertToValidDateFormat(date);
