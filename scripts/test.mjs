import { readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { buildForBrowser, environment, findOnPath, installMissing, run, tool } from './lib.mjs';

let passed = 0;
let failed = 0;

function count(name, status) {
  if (status === 0) passed += 1;
  else {
    failed += 1;
    console.error(`\n${name} failed.`);
  }
}

/** Types and lint count as one check each, the suites as their single tests. */
function suite(name, config, env = environment) {
  console.log(`\n${name}`);
  const report = join(tmpdir(), `zentimo-${process.pid}.json`);
  const status = run(
    tool('vitest'),
    ['run', '--config', config, '--reporter=default', '--reporter=json', `--outputFile.json=${report}`],
    { env },
  );
  let results = { numPassedTests: 0, numFailedTests: 0 };
  try {
    results = JSON.parse(readFileSync(report, 'utf8'));
  } catch {
    // Without a report the run itself broke, which the status below tells.
  }
  rmSync(report, { force: true });
  passed += results.numPassedTests;
  failed += results.numFailedTests;
  // A suite that could not be loaded has no failed test, and still failed.
  if (status !== 0 && results.numFailedTests === 0) count(name, status);
}

function findBrowser() {
  const find = () => findOnPath('chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable');
  const found = find();
  if (found) return found;
  if (process.getuid?.() === 0 && findOnPath('apt-get')) {
    console.log('\nInstalling Chromium …');
    run('apt-get', ['update', '-qq']);
    run('apt-get', ['install', '-y', '-qq', 'chromium']);
    return find();
  }
  return undefined;
}

installMissing();
console.log('Types');
count('Types', run(tool('tsc'), ['--noEmit']));
console.log('\nLint');
count('Lint', run(tool('biome'), ['check']));
count('Layers', run(process.execPath, ['scripts/layers.mjs']));
count('Engine', run(process.execPath, ['scripts/engine.mjs']));
suite('Unit tests', 'vitest.config.mts');

const browser = findBrowser();
if (browser) {
  buildForBrowser();
  suite('Browser tests', 'vitest.browser.config.mts', { ...environment, CHROMIUM: browser });
} else {
  failed += 1;
  console.error('\nThe browser tests need Chromium on the PATH. Install it and run the tests again.');
}

console.log(`\n${passed} passed, ${failed} failed`);
process.exit(failed === 0 ? 0 : 1);
