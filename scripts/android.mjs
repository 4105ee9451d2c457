import { environment, installMissing, runOrExit, tool } from './lib.mjs';

installMissing();
runOrExit(tool('expo'), ['export', '--platform', 'android', '--output-dir', 'dist/android'], {
  env: { ...environment, CI: '1' },
});
