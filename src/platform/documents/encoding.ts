import { isTimestamp, timestamp } from './timestamp';
import type { DocumentValue } from './types';

/** What JSON can hold. */
export type PlainValue = null | boolean | number | string | readonly PlainValue[] | PlainFields;
export type PlainFields = { readonly [key: string]: PlainValue };

/**
 * A timestamp becomes { $timestamp: [seconds, nanoseconds] }, and a number that JSON has no word for
 * { $number: "NaN" }. A field of the data that begins with "$" gets a second one, so it never looks like these.
 */
const timestampKey = '$timestamp';
const numberKey = '$number';

/**
 * Turns document values, and whatever else JSON can hold, into plain data for JSON.
 * Like JSON it leaves out keys without a value.
 */
export function encode(value: unknown): PlainValue {
  return encodeValue(value) ?? null;
}

function encodeValue(value: unknown): PlainValue | undefined {
  switch (typeof value) {
    case 'string':
    case 'boolean':
      return value;
    case 'number':
      return Number.isFinite(value) && !Object.is(value, -0) ? value : encodeSpecialNumber(value);
    case 'object':
      if (value === null) return null;
      if (isTimestamp(value)) return { [timestampKey]: [value.seconds, value.nanoseconds] };
      return Array.isArray(value) ? value.map(encode) : encodeFields(value);
    default:
      return undefined;
  }
}

function encodeSpecialNumber(value: number): PlainValue {
  return { [numberKey]: Object.is(value, -0) ? '-0' : String(value) };
}

function encodeFields(fields: object): PlainValue {
  const entries: [string, PlainValue][] = [];
  for (const [key, value] of Object.entries(fields)) {
    const encoded = encodeValue(value);
    if (encoded !== undefined) entries.push([key.startsWith('$') ? `$${key}` : key, encoded]);
  }
  // Object.fromEntries also keeps a field named "__proto__", which an assignment would lose.
  return Object.fromEntries(entries);
}

/**
 * The reverse of `encode`. It takes the plain data over and changes it in place, since copying 20,000 documents costs
 * as much as parsing their JSON. The result is frozen: nobody who gets it can change it for the others.
 */
export function decode(value: PlainValue): DocumentValue {
  if (!isObject(value)) return value;
  if (isList(value)) return Object.freeze(value.some(isObject) ? value.map(decode) : value);
  for (const key in value) if (key.startsWith('$')) return decodeMarked(value);
  const decoded: Record<string, DocumentValue> = value;
  for (const key in value) {
    const item = value[key];
    if (isObject(item)) decoded[key] = decode(item);
  }
  return Object.freeze(decoded);
}

function decodeMarked(fields: PlainFields): DocumentValue {
  const instant = fields[timestampKey];
  if (isList(instant)) return timestamp(Number(instant[0]), Number(instant[1]));
  const number = fields[numberKey];
  if (typeof number === 'string') return Number(number);
  const entries = Object.entries(fields);
  return Object.freeze(
    Object.fromEntries(
      entries.map(([key, item]) => [key.startsWith('$') ? key.slice(1) : key, decode(item)]),
    ),
  );
}

function isObject(value: PlainValue | undefined): value is PlainFields | readonly PlainValue[] {
  return typeof value === 'object' && value !== null;
}

function isList(value: PlainValue | undefined): value is readonly PlainValue[] {
  return Array.isArray(value);
}
