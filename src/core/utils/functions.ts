import { isArray } from './objects';

export const isFunction = (value: unknown): value is () => unknown => typeof value === 'function';

/** Calls every stop function in the list, and passes over whatever else it holds. */
export function unsubscribeArray(stops: unknown): void {
  if (!isArray(stops)) return;
  for (const stop of stops.filter(isFunction)) stop();
}
