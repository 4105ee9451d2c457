import type { WeekTemplate } from '@/core/documents';
import { getFirestoreDataByCollection } from '@/core/selectors';
import { collections } from '@/core/shared/collections';
import type { Operation } from '@/core/store/operation';
import { writeChanges } from '@/operations/frame';
import { countOfRelatedTasksForTimeMap } from '@/queries/relatedTasks';
import * as rules from '@/services/timeMaps';
import { getWeekTemplate } from '@/services/weekTemplates';

/** The hours of one week. None of these answers for a time map that isn't loaded. */
export const getTimeMapTemplate =
  (id: string, year: number, week: number): Operation<WeekTemplate | undefined> =>
  (_dispatch, getState) => {
    const timeMap = getFirestoreDataByCollection(getState(), collections.TIME_MAPS)[id];
    return timeMap && getWeekTemplate(timeMap, year, week);
  };

export const duplicateTimeMap =
  (id: string): Operation =>
  (dispatch, getState, { getFirestore }) => {
    const timeMap = getFirestoreDataByCollection(getState(), collections.TIME_MAPS)[id];
    if (!timeMap) return;
    const timeMaps = rules.duplicateTimeMap(timeMap, getFirestore().now(), getFirestore().newId());
    dispatch(
      writeChanges(
        { timeMaps },
        { successType: 'CREATE_TIME_MAP_SUCCESS', errorType: 'CREATE_TIME_MAP_ERROR' },
      ),
    );
  };

export const countOfRelatedTasks =
  (id: string): Operation<number | null> =>
  (_dispatch, getState) => {
    const timeMap = getFirestoreDataByCollection(getState(), collections.TIME_MAPS)[id];
    return timeMap ? countOfRelatedTasksForTimeMap(timeMap, getState()) : null;
  };
