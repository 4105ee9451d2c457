import { databaseError } from './errors';
import { isTimestamp, timestampFromMillis } from './timestamp';
import type { DocumentFields, DocumentValue } from './types';

/** A map of fields, as opposed to a list or a timestamp. */
export function isFields(value: DocumentValue | undefined): value is DocumentFields {
  return typeof value === 'object' && value !== null && !Array.isArray(value) && !isTimestamp(value);
}

/** No field may have such a name. */
export function isReservedName(name: string): boolean {
  return name === '' || /^__.*__$/.test(name);
}

/**
 * A frozen copy of what a caller handed in, checked as the cloud database checks it. The caller may go on
 * changing its own objects, and nobody can change what the database holds.
 */
export function copyFields(fields: object, place: string): DocumentFields {
  if (!isPlainObject(fields)) throw unsupported('Only a plain object can be stored', place);
  const copy: [string, DocumentValue][] = Object.entries(fields).map(([name, value]) => {
    const fieldPlace = `${name} of ${place}`;
    if (isReservedName(name)) throw unsupported('This field name is reserved', fieldPlace);
    return [name, copyValue(value, fieldPlace)];
  });
  return Object.freeze(Object.fromEntries(copy));
}

/** `place` names the field for an error text, which never carries the value itself. */
export function copyValue(value: unknown, place: string): DocumentValue {
  switch (typeof value) {
    case 'string':
    case 'boolean':
    case 'number':
      return value;
    case 'object':
      if (value === null || isTimestamp(value)) return value;
      if (value instanceof Date) return timestampFromMillis(value.getTime());
      return Array.isArray(value) ? copyList(value, place) : copyFields(value, place);
    case 'undefined':
      throw unsupported('A field needs a value', place);
    default:
      throw unsupported(`A ${typeof value} cannot be stored`, place);
  }
}

function copyList(list: readonly unknown[], place: string): DocumentValue {
  // Array.from also visits the holes of a list.
  const copy = Array.from(list, (item) => {
    if (Array.isArray(item)) throw unsupported('A list cannot hold a list', place);
    return copyValue(item, place);
  });
  return Object.freeze(copy);
}

function isPlainObject(value: object): boolean {
  const prototype: unknown = Object.getPrototypeOf(value);
  return prototype === Object.prototype || prototype === null;
}

function unsupported(problem: string, place: string): Error {
  return databaseError('invalid-argument', `${problem}: ${place}`);
}

/** Deep equality: numbers by their exact value, timestamps by their instant, fields in any order. */
export function sameValue(a: DocumentValue | undefined, b: DocumentValue | undefined): boolean {
  if (Object.is(a, b)) return true;
  if (typeof a !== 'object' || typeof b !== 'object' || a === null || b === null) return false;
  if (isTimestamp(a) || isTimestamp(b)) return isTimestamp(a) && isTimestamp(b) && a.isEqual(b);
  if (Array.isArray(a) || Array.isArray(b)) {
    return (
      Array.isArray(a) &&
      Array.isArray(b) &&
      a.length === b.length &&
      a.every((item, index) => sameValue(item, b[index]))
    );
  }
  return isFields(a) && isFields(b) && sameFields(a, b);
}

function sameFields(a: DocumentFields, b: DocumentFields): boolean {
  const names = Object.keys(a);
  return (
    names.length === Object.keys(b).length &&
    names.every((name) => Object.hasOwn(b, name) && sameValue(a[name], b[name]))
  );
}
