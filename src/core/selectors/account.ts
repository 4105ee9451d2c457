import type { FirebaseApp } from '@/platform/types';

type MaybeApp = FirebaseApp | null | undefined;

/** The pending request for the signed-in user's token, or no value while nobody is signed in. */
export const getIdToken = (app: MaybeApp): Promise<string> | undefined =>
  app?.auth()?.currentUser?.getIdToken();

export const getUserId = (app: MaybeApp): string | null => app?.auth()?.currentUser?.uid ?? null;
