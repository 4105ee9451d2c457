// @vitest-environment jsdom
import { createServer, type IncomingMessage } from 'node:http';
import type { AddressInfo } from 'node:net';
import { initializeApp } from 'firebase/app';
import { connectStorageEmulator, getStorage } from 'firebase/storage';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { Files } from '@/platform/files/types';
import { openFiles } from './files';

const stored = new Set<string>();

/**
 * Undefined becomes a 404. The path comes decoded from what follows `/o/`, so `U%2Fa%20b-5.txt`
 * gives `U/a b-5.txt`; a request without that part names the file in its `name` parameter. A POST
 * goes on to the last line and finds the path it has just added.
 */
function answer(request: IncomingMessage): object | undefined {
  const { pathname, searchParams } = new URL(request.url ?? '', 'http://host');
  const path = decodeURIComponent(pathname.split('/o/')[1] ?? '') || (searchParams.get('name') ?? '');
  if (request.method === 'POST') stored.add(path);
  if (request.method === 'DELETE') return stored.delete(path) ? {} : undefined;
  return stored.has(path) ? { name: path, bucket: 'bucket', downloadTokens: 'token' } : undefined;
}

/** The service's answers to the real client. */
const service = createServer((request, response) => {
  const allowed = { 'Access-Control-Allow-Origin': '*', 'Access-Control-Allow-Headers': '*' };
  const headers = { ...allowed, 'Access-Control-Allow-Methods': 'GET, POST, DELETE' };
  // The browser environment asks for permission before some requests to another origin. That
  // question must not reach answer(), which would look for a file.
  if (request.method === 'OPTIONS') return response.writeHead(204, headers).end();
  const found = answer(request);
  return response.writeHead(found ? 200 : 404, headers).end(JSON.stringify(found ?? {}));
});
let files: Files;

beforeAll(async () => {
  // Port 0 lets the system pick a free port, so the number is known only once the server listens.
  await new Promise<void>((done) => service.listen(0, '127.0.0.1', done));
  const app = initializeApp({ projectId: 'test', storageBucket: 'bucket' });
  // getStorage hands out one instance per app and bucket, so openFiles below gets the one already
  // connected here.
  connectStorageEmulator(getStorage(app), '127.0.0.1', (service.address() as AddressInfo).port);
  files = openFiles(app)();
});
afterAll(() => void service.close());

test('a file is uploaded, opened and deleted', async () => {
  const reports: number[] = [];
  await files.upload('U/a b-5.txt', new Blob(['text']), (percentage) => reports.push(percentage)).whenStored;
  expect([...stored]).toEqual(['U/a b-5.txt']);
  expect(reports.at(-1)).toBe(100);
  expect(await files.getDownloadUrl('U/a b-5.txt')).toContain('/o/U%2Fa%20b-5.txt?alt=media&token=token');
  await files.delete('U/a b-5.txt');
  await expect(files.getDownloadUrl('U/a b-5.txt')).rejects.toMatchObject({
    code: 'storage/object-not-found',
  });
});
