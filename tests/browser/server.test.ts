import { closeSync, mkdtempSync, openSync, rmSync, writeFileSync } from 'node:fs';
import { connect } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { serve } from '../../scripts/serve.mjs';

/** The system numbers open files, and gives a new one the lowest number that is free. */
function countOpenFiles(path: string): number {
  const file = openSync(path, 'r');
  closeSync(file);
  return file;
}

test('a download that is given up leaves no file open', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'zentimo-serve-'));
  const path = join(folder, 'big.bin');
  writeFileSync(path, Buffer.alloc(8_000_000));
  const server = await serve(folder, 0);
  onTestFinished(() => {
    server.close();
    rmSync(folder, { recursive: true });
  });
  const address = server.address();
  const port = typeof address === 'object' && address ? address.port : 0;

  const before = countOpenFiles(path);
  for (let i = 0; i < 100; i++) {
    await new Promise<void>((resolve) => {
      const socket = connect(port, 'localhost', () => {
        socket.write('GET /big.bin HTTP/1.1\r\nHost: test\r\n\r\n');
        setTimeout(() => socket.destroy(), 1);
      });
      socket.once('close', () => resolve());
    });
  }
  await expect.poll(() => countOpenFiles(path)).toBeLessThan(before + 20);
});
