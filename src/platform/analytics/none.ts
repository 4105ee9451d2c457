import type { Analytics } from './types';

export function noAnalytics(): Analytics {
  throw new Error('This service measures nothing.');
}
