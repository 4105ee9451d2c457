import { initializeApp } from 'firebase/app';
import { disableNetwork, initializeFirestore, memoryLocalCache } from 'firebase/firestore';
import { expect, test, vi } from 'vitest';
import { createFirebaseDocuments } from './documents';
import { readClientError } from './errors';

const refusal = 'Missing or insufficient permissions.';

test.each([
  { code: 'permission-denied', message: refusal, reads: ['permission-denied', refusal] },
  { code: 'firestore/permission-denied', message: 'Not allowed.', reads: ['permission-denied', refusal] },
  { code: 'not-found', message: 'No document.', reads: ['not-found', `${refusal} No document.`] },
  { code: 'firestore/unavailable', message: 'Offline.', reads: ['unavailable', 'Offline.'] },
  { code: 'resource-exhausted', message: 'Quota.', reads: ['unknown', 'Quota.'] },
])('the client\'s "$code" reads $reads', ({ code, message, reads }) => {
  const error = readClientError(Object.assign(new Error(message), { code }));
  expect([error.code, error.message]).toEqual(reads);
});

test('a failed query reports later, is logged without a handler, and is silent once stopped', async () => {
  const firestore = initializeFirestore(initializeApp({ projectId: 'test' }), {
    localCache: memoryLocalCache(),
  });
  await disableNetwork(firestore);
  const documents = createFirebaseDocuments(firestore);
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  const noCollection = { collection: 'tasks/a' };
  const onError = vi.fn();

  documents.watchQuery(noCollection, () => {}, onError);
  documents.watchQuery(noCollection, () => {});
  const stop = documents.watchQuery(noCollection, () => {}, onError);
  stop();
  expect(onError).not.toHaveBeenCalled();

  await documents.readQuery({ collection: 'tasks' });
  expect(onError.mock.calls).toEqual([[expect.objectContaining({ code: 'invalid-argument' })]]);
  expect(log).toHaveBeenCalledTimes(1);
  await documents.close();
});
