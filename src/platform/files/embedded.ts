import type { RecordStorage } from '@/platform/documents/embedded/storage';
import type { Files } from './types';

export interface EmbeddedFilesOptions {
  readonly storage: RecordStorage;
  /** Who is signed in. */
  readonly getUserId: () => string | null;
  readonly isOnline: () => boolean;
}

/** Files on the device, each in a record of its own as the address under which it opens. */
export function createEmbeddedFiles({ storage, getUserId, isOnline }: EmbeddedFilesOptions): Files {
  /** The database's own records have other names. */
  function getKey(path: string): string {
    const userId = getUserId();
    if (!userId || !path.startsWith(`${userId}/`)) throw new Error('This file belongs to somebody else.');
    // The same requests would fail with a service on the network.
    if (!isOnline()) throw new Error('The server cannot be reached.');
    return `files/${path}`;
  }

  return {
    upload(path, file, onProgress) {
      let isCancelled = false;
      async function store(): Promise<void> {
        const key = getKey(path);
        const address = await toAddress(file);
        await storage.write(async (records) => {
          if (isCancelled) throw new Error('The upload was cancelled.');
          records.put(key, address);
        });
        onProgress(100);
      }
      return {
        whenStored: store(),
        cancel() {
          isCancelled = true;
        },
      };
    },
    async delete(path) {
      const key = getKey(path);
      await storage.write(async (records) => records.delete(key));
    },
    async getDownloadUrl(path) {
      const key = getKey(path);
      const address = await storage.read((records) => records.get(key));
      if (address === undefined) throw new Error('There is no such file.');
      return address;
    },
  };
}

/** How many bytes can be handed to one call. */
const CHUNK = 0x8000;

async function toAddress(file: Blob): Promise<string> {
  const bytes = new Uint8Array(await file.arrayBuffer());
  let text = '';
  for (let from = 0; from < bytes.length; from += CHUNK) {
    text += String.fromCharCode(...bytes.subarray(from, from + CHUNK));
  }
  return `data:${file.type || 'application/octet-stream'};base64,${btoa(text)}`;
}
