import type { Files } from '@/platform/files/types';

/** The phone's client for files is not part of the app: no screen there attaches or opens any. */
export const openFiles = (_app: object) => (): Files => {
  throw new Error('Files are not available on phones.');
};
