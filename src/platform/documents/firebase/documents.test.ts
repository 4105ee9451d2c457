import { initializeApp } from 'firebase/app';
import {
  Bytes,
  disableNetwork,
  doc,
  GeoPoint,
  initializeFirestore,
  memoryLocalCache,
  setDoc,
} from 'firebase/firestore';
import { expect, test, vi } from 'vitest';
import { createFirebaseDocuments } from './documents';
import { readClientError } from './errors';

/** A server that takes connections and says nothing. */
const network = vi.hoisted(() => ({ disableNetwork: vi.fn(), enableNetwork: vi.fn() }));
vi.mock(import('./sdk'), async (load) => ({
  ...(await load()),
  ...network,
  getDocFromServer: () => new Promise<never>(() => {}),
}));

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

/** Offline, so that the client answers by itself. */
async function open() {
  const firestore = initializeFirestore(initializeApp({ projectId: 'test' }, crypto.randomUUID()), {
    localCache: memoryLocalCache(),
  });
  await disableNetwork(firestore);
  return { firestore, documents: createFirebaseDocuments(firestore) };
}

test('a failed query reports later, is logged without a handler, and is silent once stopped', async () => {
  const { documents } = await open();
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

test('a silent server is done without only until all that the device has is shown', async () => {
  const { firestore, documents } = await open();
  void setDoc(doc(firestore, 'users/ann'), {});
  const onTasks = vi.fn();
  documents.watchDocument('users/ann', () => documents.watchQuery({ collection: 'tasks' }, onTasks));
  await vi.waitFor(() => expect(network.disableNetwork).toHaveBeenCalled(), 2000);
  await vi.waitFor(() => expect(network.enableNetwork).toHaveBeenCalled(), 2000);
  expect(onTasks).toHaveBeenCalledWith({ documents: [], changes: [], isUnconfirmed: true });
  await documents.close();
});

test('a callback that throws goes on hearing, and what this app has no kind for comes as null', async () => {
  const { firestore, documents } = await open();
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  const onSnapshot = vi.fn().mockImplementationOnce(() => {
    throw new Error('Broken');
  });
  const place = doc(firestore, 'tasks/a');
  void setDoc(place, { first: true });
  documents.watchQuery({ collection: 'tasks' }, onSnapshot);
  await vi.waitFor(() => expect(log).toHaveBeenCalledTimes(1));

  const odd = { place, spot: new GeoPoint(1, 2), bytes: Bytes.fromUint8Array(new Uint8Array(2)) };
  void setDoc(place, { ...odd, list: [place], map: { name: 'A' } });
  const data = { place: null, spot: null, bytes: null, list: [null], map: { name: 'A' } };
  await vi.waitFor(() => expect(onSnapshot.mock.lastCall?.[0].documents).toEqual([{ id: 'a', data }]));
  await documents.close();
});

test.each([
  { note: 'a'.repeat(1_048_000), fits: true },
  { note: 'a'.repeat(1_049_000), fits: false },
  { note: '\u{1f600}'.repeat(262_200), fits: false },
])('$note.length characters fit into a document: $fits', async ({ note, fits }) => {
  const { documents } = await open();
  const write = () => documents.batch().set('taskDetails/a', { userId: 'ann', note });
  if (fits) write();
  else expect(write).toThrow('too large');
  await documents.close();
});
