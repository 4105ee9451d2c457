import { join } from 'node:path';
import { installMissing, root, runOrExit } from './lib.mjs';

installMissing();
const { build } = await import('vite');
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
  build: { ssr: 'bench/index.ts', outDir: 'dist/bench', emptyOutDir: true, target: 'node20', minify: false },
});
runOrExit(process.execPath, [join(root, 'dist/bench/index.mjs'), ...process.argv.slice(2)], {
  env: { ...process.env, TZ: 'Europe/Berlin' },
});
