import { noItems } from '@/core/getters/field';
import { isFakeEvent } from '@/model/events/readings';
import { getSessionProps } from '@/model/recurrence/exceptions';
import { isDynamic } from '@/queries/eventDisplay/kinds';
import type { Calendar } from './calendar';
import { addUpMinutes, getSpan, never, type Span } from './spans';
import type { Unit } from './units';
import type { Share } from './verdicts';

/** The blocks ahead that a unit had before the run, without what has begun of them. */
export function listFormerBlocks(
  { replaceable, running }: Calendar,
  unit: Unit,
  begun: Span | undefined,
  now: number,
): readonly Span[] {
  const current = running.get(unit);
  const rest =
    current && begun && current.end > begun.end ? [{ start: begun.end, end: current.end }] : noItems;
  const others = (replaceable.get(unit) ?? noItems)
    .filter((event) => isDynamic(event) && !isFakeEvent(event))
    .map((event) => getSpan(event));
  return [...rest, ...others.filter(({ start }) => start >= now)];
}

export const areSameBlocks = (a: readonly Span[], b: readonly Span[]): boolean =>
  a.length === b.length &&
  a.every(({ start, end }, index) => start === b[index]?.start && end === b[index]?.end);

export const hasShare = (blocks: readonly Span[], share: Share | undefined): boolean =>
  addUpMinutes(blocks) === share?.minutes && (blocks.at(-1)?.end ?? never) <= share.end;

/** The user has changed it since the last run, such as its rank. */
export const isOutdated = ({ node: { task }, plan, sessionId }: Unit): boolean =>
  [task, plan, sessionId && getSessionProps(task, sessionId).exception].some(
    (item) => item?.schedulingOutcome?.invalid,
  );
