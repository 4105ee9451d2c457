import type { Links } from './types';

/** Addresses that run code of their own in this page. Tasks carry links that others wrote. */
const runsCode = /^(javascript|data|vbscript):/;

/** The hash of the page's address names the screen, wherever the app is served. */
const getUrl = () => (window.location.hash ? `zentimo://${window.location.hash}` : null);

export function createLinks(): Links {
  return {
    getInitialUrl: async () => getUrl(),
    subscribe(onUrl) {
      const report = () => onUrl(getUrl() ?? window.location.href);
      window.addEventListener('hashchange', report);
      return () => window.removeEventListener('hashchange', report);
    },
    async openUrl(url) {
      const { protocol, href } = new URL(url, window.location.href);
      if (runsCode.test(protocol)) throw new Error('This link cannot be opened.');
      window.open(href, '_blank', 'noopener');
    },
  };
}
