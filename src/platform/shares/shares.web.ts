import type { Shares } from './types';

/** Nothing can be shared into a page. */
export const createShares = (): Shares => ({
  getInitialShare: async () => null,
  subscribe: () => () => {},
});
