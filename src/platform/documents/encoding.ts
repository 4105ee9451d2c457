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
 * The reverse of `encode`. Parts that hold nothing to decode are handed back as they are: copying
 * 20,000 documents costs more than parsing their JSON.
 */
export function decode(value: PlainValue): DocumentValue {
  if (typeof value !== 'object' || value === null) return value;
  return isList(value) ? decodeList(value) : decodeFields(value);
}

function decodeList(items: readonly PlainValue[]): DocumentValue {
  let decoded: DocumentValue[] | undefined;
  items.forEach((item, index) => {
    const value = decode(item);
    if (value === item) return;
    decoded ??= [...items];
    decoded[index] = value;
  });
  return decoded ?? items;
}

function decodeFields(fields: PlainFields): DocumentValue {
  const keys = Object.keys(fields);
  if (keys.some((key) => key.startsWith('$'))) return decodeMarked(fields);
  let decoded: Record<string, DocumentValue> | undefined;
  for (const key of keys) {
    const item = fields[key] ?? null;
    const value = decode(item);
    if (value === item) continue;
    decoded ??= { ...fields };
    decoded[key] = value;
  }
  return decoded ?? fields;
}

function decodeMarked(fields: PlainFields): DocumentValue {
  const instant = fields[timestampKey];
  if (isList(instant)) return timestamp(Number(instant[0]), Number(instant[1]));
  const number = fields[numberKey];
  if (typeof number === 'string') return Number(number);
  return Object.fromEntries(
    Object.entries(fields).map(([key, item]) => [key.startsWith('$') ? key.slice(1) : key, decode(item)]),
  );
}

function isList(value: PlainValue | undefined): value is readonly PlainValue[] {
  return Array.isArray(value);
}
