import { installMissing, runOrExit, tool } from './lib.mjs';

installMissing();
runOrExit(tool('expo'), ['start', '--web', '--port', '8081', ...process.argv.slice(2)]);
