// Google's Firestore emulator, as `gcloud` has it. `scripts/test.mjs` asks for it before anything is installed.
import { spawn } from 'node:child_process';
import { existsSync, realpathSync } from 'node:fs';
import { createServer } from 'node:net';
import { join } from 'node:path';
import { findOnPath, root } from '../../scripts/lib.mjs';

const mainClass = 'com.google.cloud.datastore.emulator.firestore.CloudFirestore';
const longestStart = 60_000;

/** The emulator's program; no value on a machine that can't run it. */
export function findFirestore() {
  const gcloud = findOnPath('gcloud');
  if (!gcloud || !findOnPath('java')) return undefined;
  const jar = join(
    realpathSync(gcloud),
    '../../platform/cloud-firestore-emulator/cloud-firestore-emulator.jar',
  );
  return existsSync(jar) ? jar : undefined;
}

export async function findFreePort() {
  const probe = createServer();
  await new Promise((resolve, reject) => probe.once('error', reject).listen(0, '127.0.0.1', resolve));
  const { port } = probe.address();
  await new Promise((resolve) => probe.close(resolve));
  return port;
}

/** Waits for the end of its input, which comes with the end of whoever started it, and then ends its whole group. */
const keeper = '"$@" & read -r _; trap "" TERM; kill -- -$$; wait';

/**
 * Starts a server that ends with this process, however that ends. Resolves with the function that stops it once
 * the address answers.
 */
export async function startServer(command, address, options = {}) {
  const child = spawn('sh', ['-c', keeper, 'sh', ...command], {
    stdio: ['pipe', 'pipe', 'pipe'],
    detached: true,
    ...options,
  });
  let output = '';
  for (const stream of [child.stdout, child.stderr]) {
    stream.on('data', (text) => {
      output = (output + text).slice(-2000);
    });
  }
  const ended = new Promise((resolve) => child.once('close', resolve));
  const stop = () => {
    child.stdin.end();
    return ended;
  };
  for (const since = Date.now(); Date.now() - since < longestStart; ) {
    const isUp = await fetch(address).then(
      () => true,
      () => false,
    );
    if (isUp) return stop;
    await new Promise((resolve) => setTimeout(resolve, 100));
  }
  await stop();
  throw new Error(`${address} does not answer.\n${output}`);
}

/** With the rules that a project of its own gets. */
export async function startFirestore(port) {
  const program = ['java', '-cp', findFirestore(), mainClass, 'start', '--host=127.0.0.1', `--port=${port}`];
  return startServer([...program, `--rules=${join(root, 'firestore.rules')}`], `http://127.0.0.1:${port}/`);
}
