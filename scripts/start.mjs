import { once } from 'node:events';
import { createServer } from 'node:net';
import { join } from 'node:path';
import { buildForBrowser, installMissing, root } from './lib.mjs';

const port = 8081;

/** Nobody should wait for a build only to learn that it cannot be served. */
async function tryPort() {
  const probe = createServer((socket) => socket.destroy()).listen(port, 'localhost');
  await once(probe, 'listening');
  await once(probe.close(), 'close');
}

try {
  await tryPort();
  installMissing();
  buildForBrowser();
  // Only now are its packages there.
  const { serve } = await import('./serve.mjs');
  const { loadProjectEnv } = await import('@expo/env');
  loadProjectEnv(root, { silent: true });
  await serve(join(root, 'dist', 'web'), port);
  const isCloud = process.env.EXPO_PUBLIC_SERVICE === 'firebase';
  console.log(`\nZentimo is ready: http://localhost:${port}
To sign in, choose "I ALREADY HAVE A ZENTIMO ACCOUNT".`);
  if (!isCloud) {
    console.log(
      'Then "Sign in with email": any address and password will do, and the first sign-in opens the account.',
    );
  }
  console.log('Press Ctrl+C to stop.');
} catch (error) {
  console.error(
    error.code === 'EADDRINUSE' ? `Port ${port} is in use. Stop what runs there and start again.` : error,
  );
  process.exit(1);
}
