import type { AskedSince, FilterObject } from '@/core/shared/shareCodeValues';
import { findCriterion, readCriteria } from './criteria';
import { CriteriaType } from './criterionKinds';
import { getTimeFrameOfRelativeDate } from './dateRanges';

/** From when on a filter has to know what is over, so that nothing of what it asks for is left out. */
export function getPastOfFilter(filterObject: FilterObject | null | undefined): Partial<AskedSince> {
  const criteria = readCriteria(filterObject);
  const getValue = (type: CriteriaType) => findCriterion(criteria, type)?.value;
  const startOf = (type: CriteriaType) => getTimeFrameOfRelativeDate(getValue(type)).startEpoch;
  const events = startOf(CriteriaType.SCHEDULE_BLOCKS);
  const isCompleted = getValue(CriteriaType.COMPLETED)?.boolean;
  const completedTasks = getValue(CriteriaType.COMPLETED_IN)
    ? startOf(CriteriaType.COMPLETED_IN)
    : isCompleted
      ? 0
      : events;
  return {
    ...(events !== undefined && { events }),
    ...(completedTasks !== undefined && isCompleted !== false && { completedTasks }),
  };
}
