import { keepValues } from './keepValues';
import type { ValueStorage } from './types';

/** Other apps may be served from the same origin. */
const prefix = 'zentimo/';

export function createDeviceStorage(): ValueStorage {
  return keepValues({
    getItem: async (key) => localStorage.getItem(prefix + key),
    setItem: async (key, text) => localStorage.setItem(prefix + key, text),
    removeItem: async (key) => localStorage.removeItem(prefix + key),
  });
}
