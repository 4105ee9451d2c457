/** Lists count as objects. */
export function isObject(value: unknown): value is object {
  return typeof value === 'object' && value !== null;
}

export function isObjectEmpty(value: unknown): boolean {
  return isObject(value) && Object.keys(value).length === 0;
}

export function isArray(value: unknown): value is readonly unknown[] {
  return Array.isArray(value);
}
