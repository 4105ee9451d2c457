import type { Links } from './types';

/** Addresses that run code of their own in this page. Tasks carry links that others wrote. */
const runsCode = /^(javascript|data|vbscript):/;

/**
 * The hash of the page's address names the screen, wherever the app is served. It is taken out of the address,
 * so that the same link can be followed again and a reload opens the start page.
 */
function takeUrl(): string | null {
  const { hash, pathname, search } = window.location;
  if (!hash) return null;
  window.history.replaceState(window.history.state, '', pathname + search);
  return `zentimo://${hash}`;
}

export function createLinks(): Links {
  return {
    getInitialUrl: async () => takeUrl(),
    subscribe(onUrl) {
      const report = () => {
        const url = takeUrl();
        if (url) onUrl(url);
      };
      window.addEventListener('hashchange', report);
      return () => window.removeEventListener('hashchange', report);
    },
    getPageAddress: () => window.location.origin + window.location.pathname,
    async openUrl(url) {
      const { protocol, href } = new URL(url, window.location.href);
      if (runsCode.test(protocol)) throw new Error('This link cannot be opened.');
      window.open(href, '_blank', 'noopener');
    },
  };
}
