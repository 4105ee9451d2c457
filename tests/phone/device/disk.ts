import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { Database } from 'node-sqlite3-wasm';

/** What a phone keeps of the app while it doesn't run. */
export function createDisk() {
  const folder = mkdtempSync(join(tmpdir(), 'zentimo-phone-'));
  const open = new Set<Database>();
  return {
    /** Texts by address. */
    files: new Map<string, string>(),
    /** The key-value storage. */
    values: new Map<string, string>(),
    openDatabase(path: string): Database {
      const database = new Database(join(folder, encodeURIComponent(path)));
      open.add(database);
      return database;
    },
    /** What was not committed is lost, as when the system ends the app. */
    letGo() {
      for (const database of open) if (database.isOpen) database.close();
      open.clear();
    },
    remove: () => rmSync(folder, { recursive: true, force: true }),
  };
}

export type Disk = ReturnType<typeof createDisk>;
