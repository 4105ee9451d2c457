import type { SessionId } from '@/core/documents';

type MaybeSession = SessionId | null | undefined;

/** An id without a date names no session. */
export const isSession = (id: MaybeSession): id is SessionId & { readonly start: string } =>
  Boolean(id?.start);

/** Tells the sessions of one task apart. A session without a number is not the first of its day. */
export const getSessionKey = (id: MaybeSession): string => `${id?.start ?? ''}@${id?.number ?? ''}`;

export const isSameSession = (a: MaybeSession, b: MaybeSession): boolean =>
  getSessionKey(a) === getSessionKey(b);
