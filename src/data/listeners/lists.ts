import type { StoredRecord } from '@/core/store/state';
import { keepList } from '@/core/utils/equality';

/** What becomes of an arrived document: "update" replaces it where it is listed, and adds nothing. */
type Place = 'list' | 'update' | 'remove';

/**
 * Brings a list up to date: a listed document is replaced in its place, a new one appended. The same list where
 * nothing changed.
 */
export function updateList<Item extends StoredRecord>(
  list: readonly Item[],
  arrived: readonly Item[],
  placeOf: (item: Item) => Place,
): readonly Item[] {
  if (arrived.length === 0) return list;
  const isNew = (item: Item) => placeOf(item) === 'list';
  if (list.length === 0) return keepList(list, arrived.filter(isNew));
  const waiting = new Map(arrived.map((item) => [item.id, item]));
  const result: Item[] = [];
  for (const listed of list) {
    const item = waiting.get(listed.id);
    if (item) waiting.delete(listed.id);
    if (!item) result.push(listed);
    else if (placeOf(item) !== 'remove') result.push(item);
  }
  for (const item of waiting.values()) if (isNew(item)) result.push(item);
  return keepList(list, result);
}

/** The same list where none of its documents is among the given ones. */
export function withoutDocuments<Item extends StoredRecord>(
  list: readonly Item[],
  gone: readonly StoredRecord[],
): readonly Item[] {
  if (gone.length === 0) return list;
  const ids = new Set(gone.map(({ id }) => id));
  const result = list.filter(({ id }) => !ids.has(id));
  return result.length < list.length ? result : list;
}
