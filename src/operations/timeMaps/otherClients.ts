import type { TimeMap, WeekTemplate } from '@/core/documents';
import { getFirestoreDataByCollection, getFirestoreOrderedByCollection } from '@/core/selectors';
import { collections } from '@/core/shared/collections';
import type { Operation } from '@/core/store/operation';
import { isObjectEmpty } from '@/core/utils';
import { createUpdateObject } from '@/model/changes/changes';
import { ServiceMessages } from '@/model/changes/messages';
import { applyDeleteTimeMapOnRelatedTasks } from '@/model/tasks/relatedTasks';
import { updateTask } from '@/model/tasks/updateTask';
import { writeChanges } from '@/operations/frame';
import { countOfRelatedTasksForTimeMap } from '@/queries/relatedTasks';
import { find } from '@/queries/tasks';
import * as rules from '@/services/timeMaps/timeMaps';
import { getWeekTemplate, type TimeMapEdit } from '@/services/timeMaps/weekTemplates';

/** The hours of one week. None of these answers for a time map that isn't loaded. */
export const getTimeMapTemplate =
  (id: string, year: number, week: number): Operation<WeekTemplate | undefined> =>
  (_dispatch, getState) => {
    const timeMap = getFirestoreDataByCollection(getState(), collections.TIME_MAPS)[id];
    return timeMap && getWeekTemplate(timeMap, year, week);
  };

/** A new time map can be given to a task at once. */
export const addOrUpdateTimeMap =
  (id: string, edit: TimeMapEdit, isNew: boolean, taskId?: string | null): Operation =>
  (dispatch, getState, { getFirestore }) => {
    const state = getState();
    const documents = getFirestore();
    const { uid = '' } = state.firebase.auth;
    const known = getFirestoreOrderedByCollection(state, collections.TIME_MAPS);
    const result = rules.addOrUpdateTimeMap(uid, documents.now(), known, id, edit, isNew);
    const { updateTimeMap: timeMaps, error } = result;
    if (!error && isObjectEmpty(timeMaps)) return;

    const task = isNew && !error ? find(taskId, state) : undefined;
    const timeMapIds = [...(task?.zentConfig?.timeMapIds ?? []), id];
    const assignment = updateTask(state, documents, task, { changes: { zentConfig: { timeMapIds } } });
    dispatch(
      writeChanges(
        { ...assignment, timeMaps, error },
        { successType: 'UPDATE_TIME_MAP_SUCCESS', errorType: 'UPDATE_TIME_MAP_ERROR' },
      ),
    );
  };

const deleting = { successType: 'DELETE_TIME_MAP_SUCCESS', errorType: 'DELETE_TIME_MAP_ERROR' } as const;

/** Also takes it from the tasks that are done in it. */
export const deleteTimeMap =
  (timeMap: TimeMap): Operation =>
  (dispatch, getState) => {
    if (timeMap.defaultTimeMap) {
      dispatch(writeChanges({ error: ServiceMessages.errorDeleteForDefaultTimeMap }, deleting));
      return;
    }
    const timeMaps = { [timeMap.id]: createUpdateObject(timeMap, {}, 'DELETE') };
    const tasks = applyDeleteTimeMapOnRelatedTasks(getState(), timeMap);
    dispatch(writeChanges({ tasks, timeMaps }, deleting));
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
