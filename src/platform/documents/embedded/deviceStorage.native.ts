import { openDatabaseAsync } from 'expo-sqlite';
import { createSqliteStorage } from './sqliteStorage';
import type { RecordStorage } from './storage';

/** Records that stay on the device, under a name of their own. */
export function openDeviceStorage(name: string): RecordStorage {
  return createSqliteStorage(() => openDatabaseAsync(`${name}.db`));
}
