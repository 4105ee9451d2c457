import { readFileSync } from 'node:fs';
import { resolve } from 'node:path';
import type { PhonePlatform } from './measures';

const folder = resolve(import.meta.dirname, '../../../dist/phones');

/** The code of a release, as `npm run build:phones` leaves it for the compiler of the phones' engine. */
export function findBundle(platform: PhonePlatform): string {
  const { fileMetadata } = JSON.parse(readFileSync(resolve(folder, 'metadata.json'), 'utf8'));
  return resolve(folder, fileMetadata[platform].bundle);
}
