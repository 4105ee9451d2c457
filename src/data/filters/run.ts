import type { FilterObject } from '@/core/shared/shareCodeValues';
import type { RootState } from '@/core/store/state';
import { readCriteria } from './criteria';
import { makeSessionTest, makeTaskTest, type ParentChildMap, type SessionRow } from './itemTests';
import { type FilterRow, toSessionRow, toTaskRow } from './rows';
import { select } from './selection';
import { applySort } from './sorting';

/**
 * The tasks that meet the filter's criteria, then the sessions, and both sorted as the filter says. A recurring
 * task is listed either itself or by its sessions.
 */
export function filter(
  state: RootState,
  parentChildMap: ParentChildMap,
  allSessions: readonly SessionRow[],
  filterObject: FilterObject | null | undefined,
  defaultDuration?: number,
  defaultTimeBlocked?: boolean,
  defaultTimeMapId?: string | null,
  forKanban = false,
): readonly FilterRow[] {
  const criteria = readCriteria(filterObject);
  if (!filterObject || criteria.length === 0) return [];
  const context = { state, parentChildMap, defaultDuration, defaultTimeBlocked, defaultTimeMapId };
  const { reasons, ...selected } = select(state, allSessions, criteria, forKanban);

  const sessions = selected.sessions.filter(makeSessionTest(criteria, context));
  const listedIds = new Set(sessions.map(({ task }) => task.id));
  const isListed = makeTaskTest(criteria, context);
  const tasks = selected.tasks.filter((task) => {
    // For a moment, both task listeners can hold a task.
    if (!isListed(task) || listedIds.has(task.id)) return false;
    listedIds.add(task.id);
    return true;
  });

  const circumstances = { parentChildMap, defaultDuration, forBoard: forKanban };
  return applySort(filterObject, [
    ...tasks.map((task) => toTaskRow(task, reasons.get(task) ?? {}, circumstances)),
    ...sessions.map((session) => toSessionRow(session, reasons.get(session) ?? {}, circumstances)),
  ]);
}
