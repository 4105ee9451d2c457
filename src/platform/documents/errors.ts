import type { DatabaseError, DatabaseErrorCode } from './types';

/** Callers look for this text in a refusal. */
export const permissionText = 'Missing or insufficient permissions.';

/** For a write that the device itself could not keep. */
export const storageText =
  "This device's storage is full or blocked, so nothing can be saved. Free some space and try again.";

/** For a device whose data a later version of the app has written. */
export const newerDataText =
  'A newer version of Zentimo has stored the data on this device. Please reload or update the app.';

class DocumentsError extends Error implements DatabaseError {
  override readonly name = 'DatabaseError';
  readonly code: DatabaseErrorCode;

  constructor(code: DatabaseErrorCode, message: string, cause?: unknown) {
    super(message, { cause });
    this.code = code;
  }
}

export function databaseError(code: DatabaseErrorCode, message: string, cause?: unknown): DatabaseError {
  return new DocumentsError(code, message, cause);
}

export function isDatabaseError(value: unknown): value is DatabaseError {
  return value instanceof DocumentsError;
}

/** For a browser's failures: those of a frame are no instances of this page's classes. */
export const isNamed = (error: unknown, name: string): boolean =>
  typeof error === 'object' && error !== null && Reflect.get(error, 'name') === name;

/** A database error as it is, and any other failure as the cause of an unknown one. */
export function toDatabaseError(error: unknown): DatabaseError {
  if (isDatabaseError(error)) return error;
  return databaseError('unknown', error instanceof Error ? error.message : String(error), error);
}
