import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import type { TestProject } from 'vitest/node';
import { serve } from '../../../scripts/serve.mjs';
import { openServerAccess } from '../access';
import { startFirestore, startServer } from '../firestore.mjs';
import { startRestServer } from './restServer';
import { accountsPort, firebaseTool, firestorePort, project, serverPort } from './settings.mjs';

async function startAccounts() {
  const folder = mkdtempSync(join(tmpdir(), 'zentimo-accounts-'));
  const at = (port: number) => ({ host: '127.0.0.1', port });
  const emulators = {
    auth: at(accountsPort),
    hub: at(accountsPort + 2),
    logging: at(accountsPort + 3),
    ui: { enabled: false },
  };
  writeFileSync(join(folder, 'firebase.json'), JSON.stringify({ emulators }));
  // The tool would ask its maker for news; the dead proxy keeps it to itself.
  const quietly = ['env', 'HTTPS_PROXY=http://127.0.0.1:9'];
  const start = ['firebase', 'emulators:start', '--only', 'auth', '--project', project];
  const command = [...firebaseTool, ...quietly, ...start];
  const stop = await startServer(command, `http://127.0.0.1:${accountsPort}/`, { cwd: folder });
  return async () => {
    await stop();
    rmSync(folder, { recursive: true, force: true });
  };
}

/** Starts all that the cloud's build talks to, and serves that build. */
export default async function setup(testProject: TestProject) {
  const stops: (() => unknown)[] = [];
  const stopAll = () => Promise.all(stops.map((stop) => stop()));
  try {
    stops.push(await startFirestore(firestorePort));
    stops.push(await startAccounts());
    const documents = openServerAccess(project, `127.0.0.1:${firestorePort}`);
    const rest = await startRestServer(documents, serverPort);
    stops.push(() => rest.close());
    const page = await serve(resolve(import.meta.dirname, '../../../dist/cloud'), 0);
    stops.push(() => page.close());
    const address = page.address();
    if (!address || typeof address === 'string') throw new Error('The server has no port.');
    testProject.provide('address', `http://localhost:${address.port}`);
  } catch (error) {
    await stopAll();
    throw error;
  }
  return stopAll;
}
