import { isArray, isObject } from './objects';

/** An item of a shared list: it carries one of the two keys. */
interface Keyed {
  readonly guid?: string;
  readonly id?: string;
}

export function getIndexOfObject(items: readonly Keyed[], key: string | undefined): number {
  if (key === undefined) return -1;
  return items.findIndex(({ guid, id }) => guid === key || id === key);
}

/** Each new item takes the place of the one with its key in the given list, or is appended. */
export function replaceOrAddObjects<Item extends Keyed>(
  items: readonly Item[],
  newItems: readonly Item[],
): Item[] {
  const result = [...items];
  for (const item of newItems) {
    const index = getIndexOfObject(items, item.guid ?? item.id);
    if (index < 0) result.push(item);
    else result[index] = item;
  }
  return result;
}

/** The same items when none has the item's `guid`. */
export function updateItemInItems<Item extends { readonly guid: string }>(
  items: readonly Item[],
  item: Item,
): Item[] {
  return items.map((other) => (other.guid === item.guid ? item : other));
}

export function removeItemsById<Item extends { readonly id: string }>(
  items: readonly Item[],
  ids: readonly string[],
): Item[] {
  const removed = new Set(ids);
  return items.filter(({ id }) => !removed.has(id));
}

/** The records of a map with their keys as `id`. A record's own `id` wins. */
export function mapDataToArray<Item extends object>(
  map: Readonly<Record<string, Item | null | undefined>> | null | undefined,
): (Item & { id: string })[] {
  return Object.entries(map ?? {}).flatMap(([id, record]) => (record ? [{ id, ...record }] : []));
}

export function isArrayEmpty(value: unknown): boolean {
  return isArray(value) && value.length === 0;
}

/** From the value at a dotted path, such as "event.id", to the item. The last item with a value wins. */
export function convertArrayToObject<Item>(
  items: readonly Item[] | null | undefined,
  keyPath: string,
): Record<string, Item> {
  if (!isArray(items)) return {};
  return Object.fromEntries(items.map((item) => [String(readPath(item, keyPath)), item]));
}

function readPath(item: unknown, path: string): unknown {
  return path
    .split('.')
    .reduce<unknown>((value, key) => (isObject(value) ? Reflect.get(value, key) : undefined), item);
}

export const isInReactNative = (): boolean => true;
export const isInWebEnv = (): boolean => false;
export const isFunction = (value: unknown): value is () => unknown => typeof value === 'function';

/** Calls every stop function in the list, and passes over whatever else it holds. */
export function unsubscribeArray(stops: unknown): void {
  if (!isArray(stops)) return;
  for (const stop of stops.filter(isFunction)) stop();
}
