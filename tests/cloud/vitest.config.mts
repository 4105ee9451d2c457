import { mergeConfig } from 'vitest/config';
import flows from '../vitest.config.mts';

const config = mergeConfig(flows, {
  resolve: { alias: [{ find: '@tests/support/service', replacement: `${import.meta.dirname}/service.ts` }] },
  test: {
    globalSetup: ['tests/cloud/setup.ts'],
    setupFiles: ['tests/cloud/patience.ts'],
    testTimeout: 60_000,
    hookTimeout: 60_000,
    // On a busy machine the emulator now and then leaves a write without an answer, or a change untold.
    retry: 2,
    // Where connections break at random, a client of the emulator can miss a document for good.
    env: { WRITES_RUNS: '1', WRITES_STEPS: '100', WRITES_ONLINE: '1', WRITES_ANSWERS: 'one by one' },
  },
});

/** The flows that concern the database, a second time on a real Firestore server. */
const names = '{liveData,longAgo,writePath,writePathRandom,goneDocuments,taskReads,*Operations}';
config.test.include = [`tests/flows/${names}.test.ts`, 'tests/cloud/*.test.ts'];

export default config;
