import { decode, encode } from '@/platform/documents/encoding';
import type { ValueStorage } from './types';

export interface TextStore {
  getItem(key: string): Promise<string | null>;
  setItem(key: string, text: string): Promise<void>;
  removeItem(key: string): Promise<void>;
}

/** Keeps values as texts. */
export function keepValues(texts: TextStore): ValueStorage {
  return {
    async read(key) {
      try {
        const text = await texts.getItem(key);
        return text === null ? undefined : decode(JSON.parse(text));
      } catch {
        // The failure's own text may quote the value.
        console.warn(`The stored value "${key}" cannot be read.`);
        return undefined;
      }
    },
    async write(key, value) {
      await texts.setItem(key, JSON.stringify(encode(value)));
    },
    remove: (key) => texts.removeItem(key),
  };
}
