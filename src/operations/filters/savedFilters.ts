import type { AdvancedFilter, CalendarEvent, Task } from '@/core/documents';
import { getAdvancedFilterList, getAdvanceFilterById } from '@/core/selectors';
import { collections } from '@/core/shared/collections';
import type { FilterObject } from '@/core/shared/shareCodeValues';
import type { Operation } from '@/core/store/operation';
import { getEmptyDocId } from '@/core/uiState/actions';
import { checkFilterObjectBeforePersist } from '@/data/filters/validity';
import { type Changes, createUpdateObject } from '@/model/changes/changes';
import { getTag } from '@/model/tasks/smartTags';
import { writeChanges } from '@/operations/frame';
import { getAllEvents } from '@/queries/events';
import { searchByName } from '@/queries/search';
import { getRootOfBreadCrumbs, getTaskList } from '@/queries/tasks';

/** Answers at once with the new filter's id, also when a missing name keeps it from being written. */
export const createAdvanceFilter =
  (filterObject: FilterObject, isBoardFilter?: boolean): Operation<string> =>
  (dispatch, getState, { getFirestore }) => {
    const id = dispatch(getEmptyDocId(collections.ADVANCED_FILTERS));
    const { uid = '' } = getState().firebase.auth;
    const changes = {
      ...getTag(filterObject, uid, getFirestore().now()),
      ...(isBoardFilter && { isBoardFilter }),
    };
    const error = checkFilterObjectBeforePersist(filterObject);
    const filters = error ? {} : { [id]: createUpdateObject<AdvancedFilter>({ id }, changes, 'ADD') };
    dispatch(
      writeChanges(
        { filters, error },
        { successType: 'CREATE_ADVANCED_FILTER_SUCCESS', errorType: 'CREATE_ADVANCED_FILTER_ERROR' },
      ),
    );
    return id;
  };

/** Each given field replaces the stored one whole. */
export const updateAdvanceFilter =
  (id: string, given: FilterObject, isBoardFilter?: boolean): Operation =>
  (dispatch, getState) => {
    const stored = getAdvanceFilterById(getState(), id);
    if (!stored) return;
    const changes = { ...given, ...(isBoardFilter && { isBoardFilter }) };
    const error = checkFilterObjectBeforePersist({ ...stored, ...changes });
    const filters = error ? {} : { [id]: createUpdateObject(stored, changes, 'UPDATE') };
    dispatch(
      writeChanges(
        { filters, error },
        { successType: 'UPDATE_ADVANCED_FILTER_SUCCESS', errorType: 'UPDATE_ADVANCED_FILTER_ERROR' },
      ),
    );
  };

/** Takes the link from whatever points to the filter. */
const unlink = <Document extends Task | CalendarEvent>(
  documents: readonly Document[],
  filterId: string,
  cleared: Partial<Document>,
): Changes<Document> =>
  Object.fromEntries(
    documents
      .filter((document) => document.filterId === filterId)
      .map((document) => [document.id, createUpdateObject<Document>(document, cleared, 'UPDATE')]),
  );

export const deleteAdvanceFilter =
  (id: string | null | undefined): Operation<boolean> =>
  (dispatch, getState) => {
    const state = getState();
    const stored = getAdvanceFilterById(state, id);
    if (!stored) return false;
    const changes = {
      tasks: unlink(getTaskList(state), stored.id, { filterId: null }),
      events: unlink(getAllEvents(state), stored.id, { filterId: null }),
      filters: { [stored.id]: createUpdateObject(stored, {}, 'DELETE') },
    };
    return dispatch(
      writeChanges(changes, {
        successType: 'DELETE_ADVANCED_FILTER_SUCCESS',
        errorType: 'DELETE_ADVANCED_FILTER_ERROR',
      }),
    );
  };

export const getAdvancedFilter =
  (id: string | null | undefined): Operation<AdvancedFilter | null> =>
  (_dispatch, getState) =>
    getAdvanceFilterById(getState(), id);

/** The filters whose names come close to the term, the closest first. */
export const searchAdvancedFilters =
  (term: string, includeBoardFilters = false): Operation<readonly AdvancedFilter[]> =>
  (_dispatch, getState) =>
    searchByName(
      term,
      getAdvancedFilterList(getState()).filter(({ isBoardFilter }) => includeBoardFilters || !isBoardFilter),
    );

/** Where to go from a filter that is gone: to another one, else to the outline. */
export const getIdAfterDeletingFilter =
  (): Operation<{ readonly isFilter: boolean; readonly id: string | undefined }> => (_dispatch, getState) => {
    const [filter] = getAdvancedFilterList(getState());
    return filter
      ? { isFilter: true, id: filter.id }
      : { isFilter: false, id: getRootOfBreadCrumbs(getState())?.id };
  };
