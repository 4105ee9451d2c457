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
    settings = addSetting(settings, highlight);
  }
  return { ...settings, name: (rest + name.slice(cursor)).replace(/\s+/g, ' ') };
}

function addSetting(settings: InLineParsingObject, highlight: NameHighlight): InLineParsingObject {
  const withKind = (kind: PlanActionType) => ({
    ...settings,
    planActionTypes: [...(settings.planActionTypes ?? []), kind],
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
      const { planStart, planEnd, planType } = highlight;
      const hasTime = planType === PlanActionType.HAS_FIXED_PLAN;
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
