/*
 * Runs the embedded service as a whole on storage in memory and checks how its parts depend on one
 * another. The signed-in account decides which documents can be read, its token decides what the
 * server answers, and the e-mail and online switches decide whether a registration succeeds. Every
 * test builds its own service with start(), so no account or document carries over.
 */
import { expect, test } from 'vitest';
import { createMemoryStorage } from './documents/embedded/memoryStorage';
import { createEmbeddedService } from './embeddedService';
import type { ServerRequest } from './server/types';

function start() {
  return createEmbeddedService({
    documentStorage: createMemoryStorage(),
    accountStorage: createMemoryStorage(),
    // The service reads `users/<uid>` to tell whether an account has been prepared, so that path
    // has to be among these.
    newAccountDocuments: (uid, email) => ({
      [`users/${uid}`]: { email },
      [`tasks/${uid}Root`]: { userId: uid },
    }),
  });
}

const post = (path: string, token = ''): ServerRequest => ({
  method: 'POST',
  url: `https://api.zentimo.invalid/api${path}`,
  headers: { Authorization: `Bearer ${token}` },
  body: {},
  timeout: 1000,
});

test('whoever is signed in has documents, and only their own', async () => {
  const service = start();
  const ann = await service.app.auth().signInWithEmailAndPassword('ann@example.com', 'a');
  const annsTask = `tasks/${ann.user.uid}Root`;
  expect((await service.documents.readDocument(annsTask)).data).toEqual({ userId: ann.user.uid });

  // Signing in again replaces the current user, and the same `documents` object then answers for
  // Bob.
  await service.app.auth().signInWithEmailAndPassword('bob@example.com', 'b');
  await expect(service.documents.readDocument(annsTask)).rejects.toThrow('insufficient permissions');
});

test('the server knows its users by their tokens', async () => {
  const { app, server } = start();
  const { user } = await app.auth().signInWithEmailAndPassword('ann@example.com', 'a');
  const token = await user.getIdToken();
  // Other statuses arrive as a rejection, so both handlers reduce the outcome to a number that can
  // be compared.
  const statusOf = (request: ServerRequest) =>
    server.send(request).then(
      ({ status }) => status,
      ({ response }) => response.status,
    );

  expect(await statusOf(post('/v3/users/initialize?utm_source=mobile', token))).toBe(200);
  expect(await statusOf(post('/v3/users/initialize', 'guessed'))).toBe(401);
  expect(await statusOf(post('/v3/logs/event'))).toBe(401);
  expect(await statusOf(post('/v3/logs/usage'))).toBe(200);
  // The token is valid here, so the 404 comes from the unknown path alone.
  expect(await statusOf(post('/v3/scheduler/unknown', token))).toBe(404);
  // The token string stays the same, but signing out ends its use.
  await app.auth().signOut();
  expect(await statusOf(post('/v3/logs/event', token))).toBe(401);
});

test('a registration is refused until e-mail can be sent', async () => {
  const service = start();
  // A function, so that each call sends a new request under the switches as they then stand.
  const register = () => service.server.send(post('/users/registerEmailAndSendInfoEmail'));
  await expect(register()).rejects.toMatchObject({
    message: 'Request failed with status code 403',
    response: {
      status: 403,
      data: { message: 'No e-mail is sent here. Sign in with any address and password.' },
    },
  });
  service.sendEmail(true);
  await expect(register()).resolves.toMatchObject({ status: 200 });
  service.setOnline(false);
  await expect(register()).rejects.toThrow('Network Error');
});
