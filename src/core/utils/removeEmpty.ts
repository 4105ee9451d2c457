import { isArray, isObject } from './objects';

/**
 * A copy without the keys that hold no value, at any depth, as the database refuses them. Null is a value.
 * `onRemoved` hears of each with the record that held it.
 */
export function removeEmpty<Value>(value: Value, onRemoved?: (record: object, key: string) => void): Value;
export function removeEmpty(value: unknown, onRemoved?: (record: object, key: string) => void): unknown {
  // Time stamps and the like are values, not records.
  if (!isArray(value) && !isPlainObject(value)) return value;
  const kept = Object.entries(value).filter(([key, field]) => {
    if (field === undefined) onRemoved?.(value, key);
    return field !== undefined;
  });
  const copy = kept.map(([key, field]) => [key, removeEmpty(field, onRemoved)] as const);
  return isArray(value) ? copy.map(([, field]) => field) : Object.fromEntries(copy);
}

/** Whether there is anything to remove. Looking costs a fraction of the copy. */
export function hasEmpty(value: unknown): boolean {
  if (isArray(value) || isPlainObject(value)) return Object.values(value).some(hasEmpty);
  return value === undefined;
}

function isPlainObject(value: unknown): value is object {
  if (!isObject(value)) return false;
  const prototype: unknown = Object.getPrototypeOf(value);
  return prototype === Object.prototype || prototype === null;
}
