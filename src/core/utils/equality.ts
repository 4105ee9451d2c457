import { isObject } from './objects';

/** Whether two stored values hold the same at any depth, in whatever order their fields stand. */
export function isDeepEqual(a: unknown, b: unknown): boolean {
  if (Object.is(a, b)) return true;
  if (a instanceof Date || b instanceof Date) {
    return a instanceof Date && b instanceof Date && Object.is(a.getTime(), b.getTime());
  }
  if (!isObject(a) || !isObject(b) || Array.isArray(a) !== Array.isArray(b)) return false;
  const fields = Object.keys(a);
  return (
    fields.length === Object.keys(b).length &&
    fields.every((field) => field in b && isDeepEqual(Reflect.get(a, field), Reflect.get(b, field)))
  );
}

/** The former list where the next one holds the same, so that nothing redraws for it. */
export const keepList = <List extends readonly unknown[]>(former: List, next: List): List =>
  former.length === next.length && former.every((item, index) => item === next[index]) ? former : next;
