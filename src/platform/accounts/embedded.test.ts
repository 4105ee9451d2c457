import { expect, test, vi } from 'vitest';
import { createMemoryStorage } from '@/platform/documents/embedded/memoryStorage';
import { createEmbeddedAccounts } from './embedded';
import type { AccountUser } from './types';

/** A device on which tabs can be opened. */
function createDevice() {
  const storage = createMemoryStorage();
  const prepareAccount = vi.fn(async (_uid: string, _email: string | null) => {});
  const device = { isOnline: true, prepareAccount };
  return Object.assign(device, {
    openTab: () => createEmbeddedAccounts({ storage, prepareAccount, isOnline: () => device.isOnline }),
    readAll: () => storage.read(async (records) => JSON.stringify(await records.list(''))),
  });
}

type Tab = ReturnType<ReturnType<typeof createDevice>['openTab']>;

/** Who is signed in once the tab knows. */
const getUser = (tab: Tab) =>
  new Promise<AccountUser | null>((resolve) => {
    const stop = tab.onAuthStateChanged((user) => {
      stop();
      resolve(user);
    });
  });

test('an address gets its account at its first sign-in and its password counts from then on', async () => {
  const device = createDevice();
  const tab = device.openTab();
  expect(await tab.fetchSignInMethodsForEmail('ann@example.com')).toEqual(['password']);

  const first = await tab.signInWithEmailAndPassword('Ann@example.com', 'correct horse');
  expect(first.additionalUserInfo?.isNewUser).toBe(true);
  expect(device.prepareAccount).toHaveBeenCalledWith(first.user.uid, 'Ann@example.com');
  await tab.signOut();

  await expect(tab.signInWithEmailAndPassword('ann@example.com', 'wrong')).rejects.toThrow('wrong');
  expect(tab.currentUser).toBeNull();

  const second = await tab.signInWithEmailAndPassword(' ann@EXAMPLE.com ', 'correct horse');
  expect(second.user.uid).toBe(first.user.uid);
  expect(second.additionalUserInfo?.isNewUser).toBe(false);
  expect(await device.readAll()).not.toContain('correct horse');
});

test('a password opens an account that was made when the blanks around it were cut off, and no other', async () => {
  const tab = createDevice().openTab();
  await tab.createUserWithEmailAndPassword('ann@example.com', 'horse');
  await tab.createUserWithEmailAndPassword('bob@example.com', 'horse ');
  const signIn = (name: string, password: string) =>
    tab.signInWithEmailAndPassword(`${name}@example.com`, password);
  await signIn('ann', ' horse ');
  await signIn('bob', 'horse ');
  await expect(signIn('bob', 'horse')).rejects.toThrow('wrong');
  await expect(signIn('ann', 'hor se')).rejects.toThrow('wrong');
  // Each of these is hashed slowly, on purpose.
}, 20_000);

test('a sign-in survives a reload, and its end reaches the other tabs', async () => {
  const device = createDevice();
  const { user } = await device.openTab().signInWithEmailAndPassword('ann@example.com', 'a');
  const reloaded = device.openTab();
  const other = device.openTab();
  expect((await getUser(reloaded))?.uid).toBe(user.uid);
  expect((await getUser(other))?.email).toBe('ann@example.com');

  const seen = vi.fn();
  other.onAuthStateChanged((present) => seen(present?.uid ?? null));
  const token = await reloaded.currentUser?.getIdToken();
  expect(reloaded.getOwnerOfToken(token ?? '')).toBe(user.uid);
  await reloaded.signOut();
  await vi.waitFor(() => expect(seen.mock.calls).toEqual([[user.uid], [null]]));
  expect(reloaded.getOwnerOfToken(token ?? '')).toBeNull();
  expect(await getUser(device.openTab())).toBeNull();
});

test('an interrupted opening is completed by the next sign-in', async () => {
  const device = createDevice();
  device.prepareAccount.mockRejectedValueOnce(new Error('The disk is full.'));
  const tab = device.openTab();
  await expect(tab.signInWithEmailAndPassword('ann@example.com', 'a')).rejects.toThrow('The disk is full.');
  expect(tab.currentUser).toBeNull();
  expect(await getUser(device.openTab())).toBeNull();

  const { user } = await tab.signInWithEmailAndPassword('ann@example.com', 'a');
  expect(device.prepareAccount.mock.calls).toEqual([
    [user.uid, 'ann@example.com'],
    [user.uid, 'ann@example.com'],
  ]);
});

test('two tabs that open the same address at once share the account', async () => {
  const device = createDevice();
  const results = await Promise.all(
    [device.openTab(), device.openTab()].map((tab) => tab.signInWithEmailAndPassword('ann@example.com', 'a')),
  );
  expect(results[0]?.user.uid).toBe(results[1]?.user.uid);
});

test('an account can change its address and password, and end', async () => {
  const device = createDevice();
  const tab = device.openTab();
  await tab.createUserWithEmailAndPassword('bob@example.com', 'b');
  await expect(tab.createUserWithEmailAndPassword('bob@example.com', 'b')).rejects.toThrow('already');

  const { user } = await tab.signInAnonymously();
  await expect(tab.linkWithEmailAndPassword('bob@example.com', 'a')).rejects.toThrow('already');
  await tab.linkWithEmailAndPassword('ann@example.com', 'a');
  await tab.updateEmail('ann@work.example');
  await tab.updatePassword('new');
  expect(tab.currentUser).toMatchObject({ uid: user.uid, email: 'ann@work.example' });

  await tab.signOut();
  await expect(tab.signInWithEmailAndPassword('ann@work.example', 'a')).rejects.toThrow('wrong');
  expect((await tab.signInWithEmailAndPassword('ann@work.example', 'new')).user.uid).toBe(user.uid);
  await tab.deleteAccount();
  expect(tab.currentUser).toBeNull();
  expect(await device.readAll()).not.toContain('ann@');
});

test('offline nobody can sign in, but out', async () => {
  const device = createDevice();
  const tab = device.openTab();
  await tab.signInWithEmailAndPassword('ann@example.com', 'a');
  device.isOnline = false;
  await tab.signOut();
  expect(tab.currentUser).toBeNull();
  await expect(tab.signInWithEmailAndPassword('ann@example.com', 'a')).rejects.toThrow('cannot be reached');
});
