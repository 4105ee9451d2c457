import type { Timestamp } from '@/platform/documents/types';

/** No value unless the field holds a timestamp of the database. */
export function getCreatedAt(
  document: { readonly createdAt?: Timestamp | null } | null | undefined,
): Date | undefined {
  const createdAt = document?.createdAt;
  return typeof createdAt?.toDate === 'function' ? createdAt.toDate() : undefined;
}
