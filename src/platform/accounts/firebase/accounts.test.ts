import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { initializeApp } from 'firebase/app';
import { connectAuthEmulator, debugErrorMap, initializeAuth, inMemoryPersistence } from 'firebase/auth';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { Accounts, AccountUser } from '@/platform/accounts/types';
import { createFirebaseAccounts } from './accounts';

const part = (value: object) => Buffer.from(JSON.stringify(value)).toString('base64url');
const idToken = `${part({ alg: 'none' })}.${part({ sub: 'u1', iat: 1, exp: 4_000_000_000 })}.`;
const session = { localId: 'u1', idToken, refreshToken: 'r', expiresIn: '3600' };
const claims = { given_name: 'Ada', family_name: 'Lovelace', email: 'ada@example.org', locale: 'en' };

/** The service's answers to the real client, by the last part of the path. */
const answers: Record<string, (request: { readonly password?: string }) => object> = {
  signInWithPassword: ({ password }) =>
    password === 'right' ? session : { error: { code: 400, message: 'INVALID_PASSWORD' } },
  signInWithIdp: () => ({
    ...session,
    providerId: 'google.com',
    isNewUser: true,
    rawUserInfo: JSON.stringify(claims),
  }),
  lookup: () => ({ users: [{ localId: 'u1', email: 'ada@example.org' }] }),
  update: () => ({ error: { code: 400, message: 'CREDENTIAL_TOO_OLD_LOGIN_AGAIN' } }),
  createAuthUri: () => ({ signinMethods: ['password'] }),
};

const service = createServer(async (request, response) => {
  let body = '';
  for await (const chunk of request) body += chunk;
  const name = new URL(request.url ?? '', 'http://host').pathname.split(':')[1] ?? '';
  // The connection breaks.
  if (name === 'sendOobCode') return void response.destroy();
  const answer = answers[name]?.(JSON.parse(body)) ?? { error: { message: `UNKNOWN ${name}` } };
  response.writeHead('error' in answer ? 400 : 200).end(JSON.stringify(answer));
});
let accounts: Accounts;

beforeAll(async () => {
  await new Promise<void>((done) => service.listen(0, '127.0.0.1', done));
  const app = initializeApp({ apiKey: 'key', projectId: 'test' });
  const auth = initializeAuth(app, { persistence: inMemoryPersistence, errorMap: debugErrorMap });
  const { port } = service.address() as AddressInfo;
  connectAuthEmulator(auth, `http://127.0.0.1:${port}`, { disableWarnings: true });
  accounts = createFirebaseAccounts(auth);
});

afterAll(() => {
  service.closeAllConnections();
  service.close();
});

test('signs in and out, and reports each change', async () => {
  const seen: (string | null)[] = [];
  const stop = accounts.onAuthStateChanged((user: AccountUser | null) => seen.push(user?.uid ?? null));
  await expect(accounts.fetchSignInMethodsForEmail('ada@example.org')).resolves.toEqual(['password']);
  const { user } = await accounts.signInWithEmailAndPassword('ada@example.org', 'right');
  expect(user).toMatchObject({ uid: 'u1', email: 'ada@example.org' });
  expect(await accounts.currentUser?.getIdToken()).toBe(idToken);
  await accounts.signOut();
  expect(accounts.currentUser).toBeNull();
  expect(seen).toEqual([null, 'u1', null]);
  stop();
});

test('a Google account brings its profile', async () => {
  const { additionalUserInfo } = await accounts.signInWithGoogleTokens('id', 'access');
  const { locale: _, ...profile } = claims;
  expect(additionalUserInfo).toEqual({ isNewUser: true, profile });
  await accounts.signOut();
});

test('a failure is a sentence for the user and carries nothing but its code', async () => {
  const failure = await accounts
    .signInWithEmailAndPassword('ada@example.org', 'wrong')
    .catch((error) => error);
  expect(failure).toBeInstanceOf(Error);
  expect(failure.message).toBe('The password is invalid or the user does not have a password.');
  expect({ ...failure }).toEqual({ code: 'auth/wrong-password' });
  await expect(accounts.updatePassword('new')).rejects.toThrow('Nobody is signed in.');
  await accounts.signInWithEmailAndPassword('ada@example.org', 'right');
  // The app then offers to sign out.
  const code = 'auth/requires-recent-login';
  await expect(accounts.updatePassword('new')).rejects.toMatchObject({ code });

  await expect(accounts.sendPasswordResetEmail('ada@example.org', 'https://example.org')).rejects.toThrow(
    "You seem to be offline. Please try again when you're online.",
  );
});
