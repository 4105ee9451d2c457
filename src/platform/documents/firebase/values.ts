import { isTimestamp, timestamp } from '@/platform/documents/timestamp';
import type { DocumentFields, DocumentValue } from '@/platform/documents/types';
import { Timestamp } from './sdk';

export type ClientFields = Record<string, unknown>;

/** Our timestamps become the client's own; everything else goes on as it is. */
export function fieldsToClient(fields: object): ClientFields {
  return Object.fromEntries(Object.entries(fields).map(([key, value]) => [key, toClient(value)]));
}

export function toClient(value: unknown): unknown {
  if (typeof value !== 'object' || value === null) return value;
  if (isTimestamp(value)) return new Timestamp(value.seconds, value.nanoseconds);
  return Array.isArray(value) ? value.map(toClient) : fieldsToClient(value);
}

export function fieldsFromClient(data: object): DocumentFields {
  const fields: Record<string, DocumentValue> = {};
  for (const [key, value] of Object.entries(data)) fields[key] = fromClient(value);
  return fields;
}

function fromClient(value: unknown): DocumentValue {
  switch (typeof value) {
    case 'string':
    case 'number':
    case 'boolean':
      return value;
    case 'object':
      if (value === null) return null;
      if (value instanceof Timestamp) return timestamp(value.seconds, value.nanoseconds);
      if (Array.isArray(value)) return value.map(fromClient);
      // A reference holds the whole client, and neither that nor a place or bytes are for this app.
      return Object.getPrototypeOf(value) === Object.prototype ? fieldsFromClient(value) : null;
    default:
      return null;
  }
}
