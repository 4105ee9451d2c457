import type { CalendarEvent } from '@/core/documents';
import { getBoardData, getZoneMetricMap } from '@/core/selectors';
import { type FilterObject, ShareCodeValues } from '@/core/shared/shareCodeValues';
import type { ApplicationState, BoardCard, ListRow, RootState } from '@/core/store/state';
import { isDeepEqual, isObjectEmpty } from '@/core/utils';
import { findCriterion, readCriteria } from '@/data/filters/criteria';
import { CriteriaType } from '@/data/filters/criterionKinds';
import { prepareDataForKanban } from '@/data/filters/engine';
import { hasMetricForFixedEvent, makeEventTest } from '@/data/filters/selectionRules';
import { PlanStatus, SortField, SortOrder } from '@/data/filters/vocabulary';
import { type Board, createEmptyKanban, getKeyOfEvent } from '@/priorities/board/cards';
import { fillBoard } from '@/priorities/board/placement';
import { getEventDuration } from '@/queries/eventDisplay/duration';
import { isUnscheduledEvent } from '@/queries/eventDisplay/kinds';
import { getAllEvents } from '@/queries/events';

const boardOrder = { sort: SortField.TREE_ORDER, sortOrder: SortOrder.DESC };

export const getDefaultFilterOfBoard = (): FilterObject => ({
  criteria: [
    { type: CriteriaType.STATUS, value: { string: PlanStatus.PLANNED } },
    { type: CriteriaType.COMPLETED, value: { boolean: false } },
  ],
  ...boardOrder,
});

export interface BoardData {
  readonly priorityMap: Board;
  readonly lastFilterObject: FilterObject;
  readonly zoneDurationMap: ApplicationState['zoneMetricMap'];
}

const isCard = (row: ListRow): row is ListRow & BoardCard => Boolean(row.task ?? row.id);

/** For the filter of the last time, unless it is forced, the board stays as it is and only gets the picked items. */
export function prepareKanbanList(
  state: RootState,
  filterObject: FilterObject | null | undefined,
  force = false,
): BoardData {
  const lastFilterObject = { ...filterObject, ...(filterObject?.criteria && boardOrder) };
  const isFresh = force || !isDeepEqual(lastFilterObject, ShareCodeValues.boardLastFilterObjectInShareCode);
  const stored = getBoardData(state);
  const isReused = !isFresh && !isObjectEmpty(stored);
  const { priorityMap, metKeys } = fillBoard(state, isReused ? stored : createEmptyKanban(state), () =>
    // A run of the engine takes its cache away from the list that is shown.
    isFresh && readCriteria(lastFilterObject).length > 0
      ? prepareDataForKanban(state, null, lastFilterObject).kanbanCandidates.filter(isCard)
      : [],
  );
  const zoneDurationMap = isReused
    ? getZoneMetricMap(state)
    : prepareMetricData(state, lastFilterObject, metKeys);
  return { priorityMap, lastFilterObject, zoneDurationMap };
}

/** Minutes. */
export interface ZoneMetric {
  readonly totalActiveDuration: number;
  readonly totalCompletedDuration: number;
}

export function calculateMetricForEvents(events: readonly CalendarEvent[]): ZoneMetric {
  const sum = (isCompleted: boolean) =>
    events
      .filter(({ completed }) => Boolean(completed) === isCompleted)
      .reduce((minutes, event) => minutes + getEventDuration(event), 0);
  return { totalActiveDuration: sum(false), totalCompletedDuration: sum(true) };
}

/** The scheduled time of the board's items by zone, and that of fixed events, on the days that the filter names. */
export function prepareMetricData(
  state: RootState,
  filterObject: FilterObject,
  metKeys: ReadonlySet<string> = new Set(),
): Readonly<Record<string, ZoneMetric>> {
  const criterion = findCriterion(readCriteria(filterObject), CriteriaType.SCHEDULE_BLOCKS);
  if (!criterion) return {};
  const events = getAllEvents(state);
  const isInTimeFrame = makeEventTest(criterion, true);
  const byZone = new Map<string, CalendarEvent[]>();
  for (const event of events) {
    if (isUnscheduledEvent(event) || !metKeys.has(getKeyOfEvent(event)) || !isInTimeFrame(event)) continue;
    const zone = event.budgetZoneId || 'noZone';
    const others = byZone.get(zone);
    if (others) others.push(event);
    else byZone.set(zone, [event]);
  }
  byZone.set(
    'fixedEvents',
    events.filter((event) => hasMetricForFixedEvent(event, criterion)),
  );
  return Object.fromEntries([...byZone].map(([zone, inZone]) => [zone, calculateMetricForEvents(inZone)]));
}
