import { useEffect } from 'react';
import { useDispatch } from 'react-redux';
import { Logger } from '@/core/logging/logger';
import type { AppDispatch } from '@/core/store/operation';
import type { Share } from '@/platform/shares/types';
import { usePlatform } from '@/ui/kit/platform';
import { decodeCharacters, encodeCharacters } from '@/ui/shared/note/characters';
import { openQuickAddFromOutside } from './openQuickAdd';

/** Turns a link that another app shares into a new task, named after the linked page. */
export function ZTShareMenu(): null {
  const { shares, previews } = usePlatform();
  const dispatch = useDispatch<AppDispatch>();

  useEffect(() => {
    let isMounted = true;
    async function take(share: Share | null) {
      if (share?.mimeType !== 'text/plain') return;
      const preview = await previews.getLinkPreview(share.data).catch(() => null);
      // After a sign-out the task would be offered to the next user.
      if (!preview || !isMounted) return;
      const link = encodeCharacters(share.data);
      const name = decodeCharacters(preview.titleHtml ?? '');
      dispatch(openQuickAddFromOutside(name, share.data, `<a href="${link}">${link}</a>`));
    }
    shares.getInitialShare().then(take, () => Logger.consoleLog('The share could not be read.'));
    const stop = shares.subscribe(take);
    return () => {
      isMounted = false;
      stop();
    };
  }, [shares, previews, dispatch]);
  return null;
}
