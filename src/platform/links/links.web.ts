import type { Links } from './types';

/** Addresses that run code of their own in this page. Tasks carry links that others wrote. */
const runsCode = /^(javascript|data|vbscript):/;

/** The page's own address is the link that opened the app; its hash names the screen. */
export function createLinks(): Links {
  return {
    getInitialUrl: async () => window.location.href,
    subscribe(onUrl) {
      const report = () => onUrl(window.location.href);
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
