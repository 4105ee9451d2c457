/** Keeps values on the device: plain data in which database timestamps come back as timestamps. */
export interface ValueStorage {
  /** No value when nothing is stored under the key or when it cannot be read. */
  read(key: string): Promise<unknown>;
  write(key: string, value: unknown): Promise<void>;
  remove(key: string): Promise<void>;
}
