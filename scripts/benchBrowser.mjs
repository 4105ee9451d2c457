import { rmSync } from 'node:fs';
import { join } from 'node:path';
import { buildForBrowser, chooseEmbeddedService, findBrowser, installMissing, root } from './lib.mjs';

process.env.TZ = 'Europe/Berlin';
chooseEmbeddedService();
installMissing();
const { runnerImport } = await import('vite');
const { serve } = await import('./serve.mjs');
const { module: bench } = await runnerImport(join(root, 'bench/browser/index.ts'), {
  root,
  logLevel: 'error',
  resolve: { alias: { '@': join(root, 'src'), '@tests': join(root, 'tests') } },
});

const named = process.argv.slice(2).filter((argument) => !argument.startsWith('--'));
if (named.some((name) => !bench.groupNames.includes(name))) {
  console.error(`The groups are: ${bench.groupNames.join(', ')}.`);
  process.exit(1);
}
const browser = findBrowser();

// What the build prints must not get into the JSON.
if (!process.env.WEB_BUILD) buildForBrowser({ stdio: ['ignore', process.stderr, 'inherit'] });
const isShown = process.argv.includes('--serve');
// A profile's data belongs to one address, port included.
const server = await serve(process.env.WEB_BUILD ?? join(root, 'dist/web'), isShown ? 8082 : 0);
const address = `http://localhost:${server.address().port}`;
if (isShown) {
  const profile = join(root, 'dist/bench-profile');
  rmSync(profile, { recursive: true, force: true });
  await bench.show(browser, address, profile);
} else {
  // Another built app to compare with, such as that of an older commit.
  const other = process.env.OTHER_BUILD && (await serve(process.env.OTHER_BUILD, 0));
  const otherAddress = other && `http://localhost:${other.address().port}`;
  await bench.measure(browser, address, named.length > 0 ? named : bench.groupNames, otherAddress);
}
process.exit(0);
