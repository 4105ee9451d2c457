import type { Stop } from '@/platform/documents/types';

export interface StorageRecord {
  readonly key: string;
  readonly value: string;
}

export interface ReadableRecords {
  get(key: string): Promise<string | undefined>;
  /** The records whose keys begin with `prefix`, in the order of their keys, read in one go. */
  list(prefix: string): Promise<readonly StorageRecord[]>;
}

export interface WritableRecords extends ReadableRecords {
  put(key: string, value: string): void;
  delete(key: string): void;
}

/**
 * Records on the device, ordered by their keys. A transaction sees its own writes, all of them take effect or
 * none, and no other transaction writes meanwhile, in this tab or another. `work` may wait for nothing but the
 * records; when it fails, nothing is written.
 */
export interface RecordStorage {
  read<T>(work: (records: ReadableRecords) => Promise<T>): Promise<T>;
  write<T>(work: (records: WritableRecords) => Promise<T>): Promise<T>;
  /** Calls back after another tab has written, and perhaps after own writes. */
  subscribe(onWrite: () => void): Stop;
  close(): Promise<void>;
  /** Asks that nothing is thrown away when space runs short. Only browsers do that. */
  protect?(): void;
}

/** What a record holds. One that can't be read is reported, and costs no more than what it held. */
export function readStored<Stored, Read>(
  key: string,
  stored: Stored | undefined,
  read: (stored: Stored) => Read,
): Read | undefined {
  if (stored === undefined) return undefined;
  try {
    return read(stored);
  } catch (error) {
    console.error(`"${key}" cannot be read from this device, and is left out.`, error);
    return undefined;
  }
}

/** Where the range of the keys that begin with `prefix` ends. */
export function endOfPrefix(prefix: string): string {
  const last = prefix.length - 1;
  return prefix.slice(0, last) + String.fromCharCode(prefix.charCodeAt(last) + 1);
}
