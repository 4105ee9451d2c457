import { join } from 'node:path';
import { buildForBrowser, installMissing, root } from './lib.mjs';
import { serve } from './serve.mjs';

const port = 8081;

installMissing();
buildForBrowser();
try {
  await serve(join(root, 'dist', 'web'), port);
  console.log(`\nZentimo is ready: http://localhost:${port}\nPress Ctrl+C to stop.`);
} catch (error) {
  console.error(
    error.code === 'EADDRINUSE' ? `Port ${port} is in use. Stop what runs there and start again.` : error,
  );
  process.exit(1);
}
