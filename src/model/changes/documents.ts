import type { CalendarEvent, Plan } from '@/core/documents';
import { removeEmpty } from '@/core/utils';
import type { DocumentPath, Documents, Timestamp } from '@/platform/documents/types';

/** Names a document that is still to be written. */
export interface DocumentReference {
  readonly id: string;
  readonly path: DocumentPath;
}

export function getEmptyDoc(documents: Documents, collection: string): DocumentReference {
  const id = documents.newId();
  return { id, path: `${collection}/${id}` };
}

/** The device's time: the server fills in nothing, so that the document can be read at once. */
export const getServerTimeStamp = (documents: Documents): Timestamp => documents.now();

/** The body of a new document. Fields without a value are left out. */
export const getNewItem = <Item extends object>(
  item: Item | null | undefined,
  userId: string | undefined,
  createdAt: Timestamp,
) => ({ ...removeEmpty(item), createdAt, userId });

export const createPlan = (
  userId: string | undefined,
  taskId: string,
  start: Plan['start'],
  end: Plan['end'],
  id: string,
  type: Plan['type'],
  createdAt: Timestamp,
): Plan => ({ userId, createdAt, taskId, start, end, id, type });

/** The database stores the date of creation as a time stamp. */
export const createEvent = (
  userId: string | undefined,
  name: CalendarEvent['name'],
  type: CalendarEvent['type'],
  taskId: CalendarEvent['taskId'],
  planId: CalendarEvent['planId'],
  start: CalendarEvent['start'],
  end: CalendarEvent['end'],
  pinned: CalendarEvent['pinned'],
  id: string,
): Omit<CalendarEvent, 'createdAt'> & { readonly createdAt: Date } => ({
  userId,
  createdAt: new Date(),
  name,
  type,
  taskId,
  planId,
  start,
  end,
  pinned,
  id,
});
