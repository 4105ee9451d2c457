import type { ListRow } from '@/core/store/state';
import type { Drop } from '@/ui/lists/draggable/types';

/** What a row stands for. Not its key: a drop gives the task another event. */
function getSubject({ task, event, isSection, date, sectionType }: ListRow): string {
  if (isSection) return `${date} ${sectionType}`;
  return task
    ? `${task.id} ${event?.sessionId?.start ?? ''} ${event?.sessionId?.number ?? ''}`
    : `${event?.id}`;
}

/** The new rows in the order of the dropped ones. No value once they stand for other items. */
export function getInDroppedOrder<Row extends ListRow>(
  rows: readonly Row[],
  dropped: readonly Row[],
): readonly Row[] | undefined {
  if (rows.length !== dropped.length) return undefined;
  const bySubject = new Map<string, Row[]>();
  for (const row of rows) {
    const subject = getSubject(row);
    bySubject.set(subject, [...(bySubject.get(subject) ?? []), row]);
  }
  const ordered = dropped.flatMap((row) => bySubject.get(getSubject(row))?.shift() ?? []);
  return ordered.length === rows.length ? ordered : undefined;
}

/** The index at which a dropped row comes to lie: just below the hovered one, or at the very top. */
export const getDestination = ({ fromIndex, toIndex, isDropAtFirst }: Drop): number =>
  fromIndex <= toIndex || isDropAtFirst ? toIndex : toIndex + 1;
