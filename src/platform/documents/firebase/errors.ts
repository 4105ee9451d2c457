import { databaseError, permissionText, storageText, toDatabaseError } from '@/platform/documents/errors';
import type { DatabaseError } from '@/platform/documents/types';

/** Phones put "firestore/" before the code, and have a wording of their own for a refusal. */
export function readClientError(error: unknown): DatabaseError {
  if (!(error instanceof Error && 'code' in error)) return toDatabaseError(error);
  const code = String(error.code).replace('firestore/', '');
  switch (code) {
    case 'permission-denied':
      return databaseError(code, permissionText, error);
    case 'not-found':
      // An update of a missing document. Whoever finds the refusal's text writes again without it.
      return databaseError(code, `${permissionText} ${error.message}`, error);
    case 'unavailable':
      return databaseError(
        code,
        /failed to persist/i.test(error.message) ? storageText : error.message,
        error,
      );
    case 'invalid-argument':
      return databaseError(code, error.message, error);
    default:
      return toDatabaseError(error);
  }
}
