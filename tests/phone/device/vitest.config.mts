import { resolve } from 'node:path';
import { defineConfig } from 'vitest/config';

const root = resolve(import.meta.dirname, '../../..');

/** The phones' release bundles. */
export default defineConfig({
  root,
  resolve: { alias: [{ find: /^@\//, replacement: `${root}/src/` }] },
  test: {
    include: ['tests/phone/device/**/*.test.ts'],
    env: { TZ: 'Europe/Berlin' },
    testTimeout: 120_000,
  },
});
