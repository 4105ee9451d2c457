// The browser's main path on the cloud service, for which Google's emulators stand in.
import { buildSettings, firebaseTool } from '../tests/cloud/browser/settings.mjs';
import { findFirestore } from '../tests/cloud/firestore.mjs';
import { buildForBrowser, environment, findBrowser, installMissing, run, runOrExit, tool } from './lib.mjs';

if (!findFirestore()) {
  console.error('This needs Java and `gcloud components install cloud-firestore-emulator`.');
  process.exit(1);
}
const env = { ...environment, ...buildSettings, CHROMIUM: findBrowser() };
installMissing();
const [npm, ...args] = firebaseTool;
runOrExit(npm, [...args, 'firebase', '--version']);
buildForBrowser({ env: { ...env, CI: '1' } }, 'dist/cloud');
process.exit(run(tool('vitest'), ['run', '--config', 'tests/cloud/browser/vitest.config.mts'], { env }));
