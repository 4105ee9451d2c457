export { openEmbeddedDatabase } from './database';
export { openDeviceStorage } from './deviceStorage';
export type { EmbeddedDatabase, EmbeddedDatabaseOptions, ServerAccess } from './types';
