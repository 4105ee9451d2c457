import type { CalendarEvent, Plan, Task, TimeMap, User } from '@/core/documents';
import type { Timestamp } from '@/platform/documents/types';

/** One user's documents, in any order. */
export interface Account {
  readonly user: User;
  readonly tasks: readonly Task[];
  readonly plans: readonly Plan[];
  readonly events: readonly CalendarEvent[];
  readonly timeMaps: readonly TimeMap[];
}

export interface Sources {
  readonly now: Timestamp;
  readonly newId: () => string;
}

/** For sorting, so that the order in which documents were read has no say. Open ends compare as well. */
export const compare = <Value extends string | number>(a: Value, b: Value): number =>
  Number(a > b) - Number(a < b);

export const compareIds = (a: { readonly id: string }, b: { readonly id: string }): number =>
  compare(a.id, b.id);

export function addTo<Key, Item>(groups: Map<Key, Item[]>, key: Key, item: Item): void {
  const group = groups.get(key);
  if (group) group.push(item);
  else groups.set(key, [item]);
}
