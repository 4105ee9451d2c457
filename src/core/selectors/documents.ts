import { weakMapMemoize } from '@reduxjs/toolkit';
import type { AdvancedFilter, CalendarEvent, Task, TimeMap } from '@/core/documents';
import { noEntries, noItems } from '@/core/getters/field';
import { Logger } from '@/core/logging/logger';
import { collections } from '@/core/shared/collections';
import type { ById, RootState, StoredDocuments, StoredRecord } from '@/core/store/state';
import { findTask } from './findTask';

const trace = (selector: string) => Logger.consoleLog('called', 'selectors', selector);

export function getFirestoreDataByCollection<Key extends keyof StoredDocuments>(
  state: RootState,
  storeKey: Key,
): ById<StoredDocuments[Key]> {
  const data: ById<StoredDocuments[Key]> | null | undefined = state.firestore?.data?.[storeKey];
  return data || noEntries;
}

export function getFirestoreOrderedByCollection<Key extends keyof StoredDocuments>(
  state: RootState,
  storeKey: Key,
): readonly StoredDocuments[Key][] {
  const ordered: readonly StoredDocuments[Key][] | undefined = state.firestore?.ordered?.[storeKey];
  return ordered || noItems;
}

/** Whether it is certain that a document which the store key lacks doesn't exist. */
export const isConfirmed = ({ firestore }: RootState, storeKey: keyof StoredDocuments): boolean =>
  Boolean(firestore.ordered[storeKey]) && !firestore.unconfirmed?.[storeKey];

const dataOf =
  <Key extends keyof StoredDocuments>(storeKey: Key) =>
  (state: RootState) =>
    getFirestoreDataByCollection(state, storeKey);

const orderedOf =
  <Key extends keyof StoredDocuments>(storeKey: Key) =>
  (state: RootState) =>
    getFirestoreOrderedByCollection(state, storeKey);

export const getAllActiveTaskObject = dataOf(collections.TASKS);
export const getAllActiveTasksArray = orderedOf(collections.TASKS);
export const getAllCompletedTaskObject = dataOf(collections.COMPLETED_TASKS);
export const getAllCompletedTasksArray = orderedOf(collections.COMPLETED_TASKS);
export const getAdvancedFilterList = orderedOf(collections.ADVANCED_FILTERS);
export const getBudgetsData = dataOf(collections.BUDGETS);

const blankRecords = new Map<string, StoredRecord>();

/**
 * The document under the given id. Where there is none, a record of the id alone, which is a valid document
 * as every other field is optional. Callers get the same object each time, so that nothing redraws for it.
 */
export function withId<Document extends StoredRecord>(
  document: Document | null | undefined,
  id: string,
): Document {
  if (document) return document.id === id ? document : { ...document, id };
  const blank = blankRecords.get(id) ?? { id };
  blankRecords.set(id, blank);
  return blank as Document;
}

const byId =
  <Key extends keyof StoredDocuments>(selector: string, storeKey: Key) =>
  (state: RootState, id: string): StoredDocuments[Key] => {
    trace(selector);
    return withId(getFirestoreDataByCollection(state, storeKey)[id], id);
  };

/** These never answer null: a document that is not in the store is a record of its id alone. */
export const getPlanById = byId('getPlanById', collections.PLANS);
export const getTagById = byId('getTagById', collections.TAGS);
export const getTimeMapById = byId('getTimeMapById', collections.TIME_MAPS);
export const getBudgetById = byId('getBudgetById', collections.BUDGETS);

const getEventOrBlankById = byId('getEventById', collections.EVENTS);

/** Null for an event in the trash, but a record of the id alone for one that is not in the store. */
export function getEventById(state: RootState, id: string): CalendarEvent | null {
  const event = getEventOrBlankById(state, id);
  return event.inTrash ? null : event;
}

export function getTaskById(state: RootState, id: string | null | undefined): Task | null {
  trace('getTaskById');
  const task = findTask(state, id);
  return task && id ? withId(task, id) : null;
}

export function getAdvanceFilterById(state: RootState, id: string | null | undefined): AdvancedFilter | null {
  trace('getAdvanceFilterById');
  return (id && getFirestoreDataByCollection(state, collections.ADVANCED_FILTERS)[id]) || null;
}

export const getDefaultTimeMap = (state: RootState): TimeMap | false =>
  Object.values(getFirestoreDataByCollection(state, collections.TIME_MAPS)).find(
    (timeMap) => timeMap.defaultTimeMap,
  ) ?? false;

/**
 * The documents of the ids, in their order. Another client may delete a tag that tasks still name; they are shown
 * without it. The same list for the same ids and documents.
 */
export const getSelectedByIds = weakMapMemoize(
  <Document extends StoredRecord>(
    ids: readonly string[] | null | undefined,
    documents: ById<Document> | null | undefined,
  ): readonly Document[] => {
    if (!ids || !documents || Object.keys(documents).length === 0) return noItems;
    return ids.flatMap((id) => (documents[id] ? withId(documents[id], id) : []));
  },
);
