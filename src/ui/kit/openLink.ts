import { useCallback } from 'react';
import type { Links } from '@/platform/links/types';
import { useAlert } from './dialogs/useAlert';
import { usePlatform } from './platform';

const webOrMail = /^(?:https?:\/\/|mailto:)/i;

/**
 * Opens a web or mail address, and answers whether it did. Others write the links in tasks, notes and events,
 * and any other scheme could run code or start an action in some app.
 */
export async function openLink(
  links: Pick<Links, 'openUrl'>,
  url: string | null | undefined,
): Promise<boolean> {
  const address = url?.trim() ?? '';
  if (!webOrMail.test(address)) return false;
  return links.openUrl(address).then(
    () => true,
    () => false,
  );
}

/** `openLink`, with an alert for a link that is refused or that the device can't open. */
export function useOpenLink(): (url: string | null | undefined) => Promise<void> {
  const { links } = usePlatform();
  const { createSingleButtonAlert } = useAlert();
  return useCallback(
    async (url) => {
      if (await openLink(links, url)) return;
      createSingleButtonAlert(
        `Don't know how to open this URL: ${url ?? ''}`,
        undefined,
        'OK',
        undefined,
        true,
      );
    },
    [links, createSingleButtonAlert],
  );
}
