import type { Grid } from './grid';
import type { Places } from './places';
import type { Search } from './search';
import { addUpMinutes, type Span } from './spans';
import type { Bound, Verdict } from './verdicts';

type Explanation = Pick<Verdict, 'reason' | 'conflictingTaskId' | 'isLimitedBySequence'>;

/**
 * Names what narrowed or took the time. Asked before the unit takes what was found: that would look like the blocks
 * of other tasks, as would its `own`, which it has already.
 */
export function explain(search: Search, own: readonly Span[], places: Places, grid: Grid): Explanation {
  const { ownRange, range, after, before, demand } = search;
  const { need } = demand;
  const hours = own.length > 0 ? grid.withoutSpans(search.hours, own) : search.hours;
  const room = grid.measure(range, hours);
  const finds = (changes: Partial<Search>) =>
    addUpMinutes(places.findEarliest({ ...search, ...changes })) === need;
  const wouldDo = (span: Span) =>
    room.all >= need ? finds({ range: span }) : span.end > grid.end || grid.measure(span, hours).all >= need;

  if (before && wouldDo({ ...range, end: ownRange.end })) return explainEnd(before);
  if (after && wouldDo({ ...ownRange, end: range.end })) return explainStart(after);
  if (before && after && wouldDo(ownRange)) return explainStart(after);
  if (room.all < need) return { reason: 'UNAVAILABLE_SPACE_IN_TIME_FRAME' };
  if (room.besideEvents < need) return { reason: 'NON_TASK_BLOCKED_SPACE' };
  if (room.free < need) {
    return { reason: 'OTHER_TASK_USED_SPACE', isLimitedBySequence: after?.cause === 'SEQUENCE' };
  }
  if (addUpMinutes(grid.findBlocks(range, hours, demand)) === need) return { reason: 'X_TIMES_SEQUENCE' };
  return grid.besideEvents(() => {
    if (finds({ hours })) return { reason: 'OTHER_TASK_USED_SPACE' };
    return { reason: finds({ hours, demand: { ...demand, buffer: 0 } }) ? 'BUFFER' : 'MBL' };
  });
}

function explainStart({ cause, taskId }: Bound): Explanation {
  if (cause === 'EVENT') return { reason: 'DEPENDENT_EVENTS_HAVE_A_CONFLICTING_PLAN' };
  return cause === 'SEQUENCE'
    ? { reason: 'UNAVAILABLE_SPACE_IN_TIME_FRAME', isLimitedBySequence: true }
    : { reason: 'DEPENDENT_TASKS_HAVE_A_CONFLICTING_PLAN', conflictingTaskId: taskId };
}

function explainEnd({ cause, taskId }: Bound): Explanation {
  if (cause === 'EVENT') return { reason: 'DEPENDENT_EVENTS_HAVE_A_CONFLICTING_PLAN' };
  return cause === 'SEQUENCE'
    ? { reason: 'SEQUENCE_INSUFFICIENT_TIME_BEFORE_NEXT' }
    : { reason: 'DEPENDENT_INSUFFICIENT_TIME_BEFORE_NEXT', conflictingTaskId: taskId };
}
