import { clearSharedPayloads, getSharedPayloads } from 'expo-sharing';
import { createLinks } from '@/platform/links/links';
import type { Share, Shares } from './types';

/** A share is announced by this link, and waits until it is cleared. */
const shareLink = /^[\w.+-]+:\/\/expo-sharing\b/;

function takeShare(): Share | null {
  const [payload] = getSharedPayloads();
  if (!payload) return null;
  clearSharedPayloads();
  // iOS hands over a page's address as a kind of its own.
  return { mimeType: payload.shareType === 'url' ? 'text/plain' : payload.mimeType, data: payload.value };
}

export const createShares = (): Shares => ({
  getInitialShare: async () => takeShare(),
  subscribe: (onShare) =>
    createLinks().subscribe((url) => {
      if (shareLink.test(url)) onShare(takeShare());
    }),
});
