import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { installMissing, root, runOrExit } from './lib.mjs';

installMissing();
const { build } = await import('vite');
// A folder for each run, so that several can go on at once.
const outDir = mkdtempSync(join(tmpdir(), 'zentimo-bench-'));
process.on('exit', () => rmSync(outDir, { recursive: true, force: true }));
// Bundled, because modules that are loaded one by one call each other more slowly than the app's do.
await build({
  root,
  configFile: false,
  logLevel: 'error',
  resolve: {
    alias: [
      { find: /^@\//, replacement: `${join(root, 'src')}/` },
      { find: /^@tests\//, replacement: `${join(root, 'tests')}/` },
      { find: /^react-native$/, replacement: 'react-native-web' },
    ],
  },
  define: { __DEV__: 'false', 'process.env.NODE_ENV': '"production"' },
  ssr: { noExternal: true },
  build: { ssr: 'bench/index.ts', outDir, emptyOutDir: true, target: 'node20', minify: false },
});
runOrExit(process.execPath, [join(outDir, 'index.mjs'), ...process.argv.slice(2)], {
  env: { ...process.env, TZ: 'Europe/Berlin' },
});
