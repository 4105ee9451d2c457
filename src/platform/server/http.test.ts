import { createServer, type Server as NodeServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { createHttpServer } from './http';
import type { ServerRequest } from './types';

const server = createHttpServer();
let host: NodeServer;
let origin: string;

beforeAll(async () => {
  host = createServer((request, response) => {
    const chunks: Buffer[] = [];
    request.on('data', (chunk: Buffer) => chunks.push(chunk));
    request.on('end', () => {
      const { method, url, headers } = request;
      if (url === '/echo') {
        const { authorization, 'content-type': contentType } = headers;
        const body = Buffer.concat(chunks).toString();
        response.end(JSON.stringify({ method, authorization, contentType, body }));
      } else if (url === '/text') response.end('plain words');
      else if (url === '/page') response.end('\n<!DOCTYPE html><html lang="en"></html>');
      else if (url === '/bytes') response.end(Buffer.from([0, 255, 128, 10]));
      else if (url === '/refused') response.writeHead(403).end('{"message":"Not yours."}');
      // The headers arrive in time and the body never does.
      else response.writeHead(200, { 'Content-Length': '10' }).write('a');
    });
  });
  await new Promise<void>((done) => host.listen(0, '127.0.0.1', done));
  origin = `http://127.0.0.1:${(host.address() as AddressInfo).port}`;
});

afterAll(() => {
  host.closeAllConnections();
  host.close();
});

const request = (path: string, more?: Partial<ServerRequest>): ServerRequest => ({
  method: 'GET',
  url: origin + path,
  headers: {},
  timeout: 5000,
  ...more,
});

test('sends headers and a JSON body, and reads the JSON answer', async () => {
  const body = { name: 'Zoë', list: [1, null] };
  const sent = request('/echo', { method: 'POST', headers: { Authorization: 'Bearer abc' }, body });
  expect(await server.send(sent)).toEqual({
    status: 200,
    data: {
      method: 'POST',
      authorization: 'Bearer abc',
      contentType: 'application/json',
      body: JSON.stringify(body),
    },
  });
  expect((await server.send(request('/echo'))).data).toEqual({ method: 'GET', body: '' });
});

test('hands over text that is no JSON, and raw bytes when they are asked for', async () => {
  expect((await server.send(request('/text'))).data).toBe('plain words');
  const { data } = await server.send(request('/bytes', { responseType: 'bytes' }));
  expect(data).toEqual(new Uint8Array([0, 255, 128, 10]));
});

test('a web page is no answer', async () => {
  const failure = await server.send(request('/page')).catch((error: unknown) => error);
  expect(failure).toMatchObject({ message: expect.stringContaining('A web page'), response: undefined });
});

test.each(['json', 'bytes'] as const)('a refusal carries the answer (%s)', async (responseType) => {
  await expect(server.send(request('/refused', { responseType }))).rejects.toMatchObject({
    response: { status: 403, data: { message: 'Not yours.' } },
  });
});

test('a missing answer is told apart from a missing connection', async () => {
  const late = await server.send(request('/stalls', { timeout: 50 })).catch((error: unknown) => error);
  expect(late).toMatchObject({ message: 'timeout of 50ms exceeded', response: undefined });

  const closed = createServer();
  await new Promise<void>((done) => closed.listen(0, '127.0.0.1', done));
  const { port } = closed.address() as AddressInfo;
  await new Promise((done) => closed.close(done));
  const url = `http://127.0.0.1:${port}/`;
  const lost = await server.send(request('/', { url })).catch((error: unknown) => error);
  expect(lost).toMatchObject({ message: 'Network Error', response: undefined });
});
