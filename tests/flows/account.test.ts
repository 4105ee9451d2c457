/*
 * Takes a test app through sign-in, sign-out and changes of account, and checks what the store,
 * the device's storage and the shared values hold afterwards. Signing in and loading are separate
 * steps: followAccount is dispatched after the auth state has the user, and the tests wait until
 * the documents have reached the store. Some tests use the accounts service directly instead of
 * the operations, which is how a change from another tab or a restored sign-in looks to the app.
 * Each test has an app of its own.
 */
import { startTestApp } from '@tests/support/app';
import { beforeEach, expect, test, vi } from 'vitest';
import { getUser } from '@/core/selectors';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import { ActionType } from '@/core/store/actionTypes';
import {
  followAccount,
  hasUnsentWork,
  registerEmailAndSendEmail,
  signIn,
  signOut,
} from '@/operations/account';

let app: Awaited<ReturnType<typeof startTestApp>>;
beforeEach(async () => {
  app = await startTestApp();
});

const ann = { email: 'ann@example.com', password: 'a' };
const bob = { email: 'bob@example.com', password: 'b' };

/** Signs in and starts the first load, as the main component does once both sides know the user. */
async function enter(credentials = ann): Promise<string> {
  const { uid } = (await app.store.dispatch(signIn(credentials))).user;
  // The user's document and the auth state reach the store separately, so both are awaited before
  // the load starts.
  await vi.waitFor(() => {
    expect(getUser(app.store.getState())?.id).toBe(uid);
    expect(app.store.getState().firebase.auth.uid).toBe(uid);
  });
  app.store.dispatch(followAccount());
  await vi.waitFor(() => expect(ShareCodeValues.user?.id).toBe(uid));
  return uid;
}

/**
 * Writes through the service and not through an operation, so a new name gets into the store by
 * way of the listener.
 */
const rename = (uid: string, firstName: string) =>
  app.service.documents.batch().update(`users/${uid}`, { firstName }).commit();

test('the store follows the document of whoever is signed in', async () => {
  const uid = await enter();
  const { applicationReducer } = app.store.getState();
  expect(applicationReducer.priorityMasterList.map(({ name }) => name)).toEqual(['High', 'Med', 'Low']);
  await rename(uid, 'Ann');
  await vi.waitFor(() => expect(getUser(app.store.getState())?.firstName).toBe('Ann'));
});

test('a wrong password is in the store before the caller learns of it', async () => {
  await enter();
  await app.store.dispatch(signOut());
  const wrong = app.store.dispatch(signIn({ ...ann, password: 'wrong' }));
  // The store is read inside the handler, at the moment the rejection arrives. An error dispatched
  // any later would be missed.
  const seen = wrong.catch(() => app.store.getState().authReducer.authError);
  expect(await seen).toBe('Login failed');
});

test('signing out leaves nothing of the account behind', async () => {
  const uid = await enter();
  app.service.setOnline(false);
  // Not awaited, because the commit cannot be confirmed while the app is offline. It is the unsent
  // work that the next line looks for.
  rename(uid, 'Ann');
  expect(await app.store.dispatch(hasUnsentWork())).toBe(true);
  app.service.setOnline(true);
  await vi.waitFor(async () => expect(await app.store.dispatch(hasUnsentWork())).toBe(false));
  await app.persistor.flush();
  // Shows that the uid really was in the stored snapshot; without this, finding nothing after the
  // sign-out would prove little.
  expect(JSON.stringify([...app.stored])).toContain(uid);
  // Set by hand so that there is a value for the sign-out to reset.
  ShareCodeValues.defaultTimeMapId = 'hours';

  await app.store.dispatch(signOut());
  // At once, because a phone then leaves the app.
  expect([...app.stored]).toEqual([]);
  expect(getUser(app.store.getState())).toBeNull();
  expect(app.accounts.currentUser).toBeNull();
  expect(ShareCodeValues.unsubscribe.users).toBeNull();
  expect(ShareCodeValues.defaultTimeMapId).toBeNull();
});

test('a snapshot that cannot be removed is replaced, and does not stop the sign-out', async () => {
  const uid = await enter();
  await app.persistor.flush();
  // The old snapshot cannot be deleted now. The flush after the sign-out has to overwrite it with
  // a state that no longer contains the uid.
  app.storage.remove = () => Promise.reject(new Error('locked'));
  await app.store.dispatch(signOut());
  expect(getUser(app.store.getState())).toBeNull();
  await app.persistor.flush();
  expect(JSON.stringify([...app.stored])).not.toContain(uid);
});

test('after a refused sign-out the data comes back and the user reads why', async () => {
  const uid = await enter();
  vi.spyOn(app.accounts, 'signOut').mockRejectedValue(new Error('Not now.'));
  await expect(app.store.dispatch(signOut())).rejects.toThrow('Not now.');
  expect(app.store.getState().taskReducer.error).toMatchObject({ error: { message: 'Not now.' } });
  // The new name can arrive only if the user's document is being listened to again after the
  // refusal.
  await rename(uid, 'Ann');
  await vi.waitFor(() => expect(getUser(app.store.getState())?.firstName).toBe('Ann'));
});

test('nothing of an account whose sign-in ended elsewhere stays here or reaches the next one', async () => {
  const uid = await enter();
  // A recognisable value in a part of the store that is separate from the user's document; the
  // search at the end looks for it.
  const rootAndInboxList = [{ id: 'annsRoot' }];
  app.store.dispatch({ type: ActionType.UPDATE_ROOT_INBOX_LIST, payload: { rootAndInboxList } });
  // Ends the sign-in at the accounts service, past the operation signOut, so the app learns of it
  // from the change of the auth state alone.
  await app.accounts.signOut();
  await vi.waitFor(() => expect(getUser(app.store.getState())).toBeNull());
  await app.persistor.flush();
  expect(JSON.stringify([...app.stored])).not.toContain(uid);
  const { error } = app.store.getState().taskReducer;
  expect(error?.error?.message).toContain('You have been signed out');

  await enter(bob);
  // The whole state is searched as text, so a remnant is found wherever it sits.
  expect(JSON.stringify(app.store.getState())).not.toMatch(new RegExp(`${uid}|annsRoot`));
  expect(getUser(app.store.getState())?.email).toBe(bob.email);
});

test('another tab can change the account before the document of the first one is here', async () => {
  // The next watch never calls back, which keeps Ann's document outstanding while Bob signs in.
  // Watches after it work normally.
  vi.spyOn(app.service.documents, 'watchDocument').mockReturnValueOnce(() => {});
  await app.store.dispatch(signIn(ann));
  const { uid } = (await app.accounts.signInWithEmailAndPassword(bob.email, bob.password)).user;
  await vi.waitFor(() => expect(app.store.getState().firebase.auth.uid).toBe(uid));
  app.store.dispatch(followAccount());
  await vi.waitFor(() => expect(getUser(app.store.getState())?.id).toBe(uid));
});

test('a restored sign-in fetches a document that was not restored with it', async () => {
  // Without the operation signIn the store learns the uid but is not given the user's document,
  // and followAccount has to fetch it.
  const { uid } = (await app.accounts.signInWithEmailAndPassword(ann.email, ann.password)).user;
  await vi.waitFor(() => expect(app.store.getState().firebase.auth.uid).toBe(uid));
  app.store.dispatch(followAccount());
  await vi.waitFor(() => expect(getUser(app.store.getState())?.id).toBe(uid));
});

test('the registration e-mail goes out once for each signed-in user', async () => {
  const register = () => app.store.dispatch(registerEmailAndSendEmail(ann.email));
  const sent = () => app.getRequests('registerEmail').length;

  await enter();
  const refusal = { isSent: false, message: expect.stringContaining('No e-mail is sent here.') };
  // Two calls at the same time share one request, and both receive its refusal.
  expect(await Promise.all([register(), register()])).toEqual([refusal, refusal]);
  expect(sent()).toBe(1);

  // Nothing went out, so the next sign-in tries again.
  await app.store.dispatch(signOut());
  app.service.sendEmail(true);
  await enter();
  expect(await register()).toEqual({ isSent: true });
  await app.store.dispatch(signOut());
  await enter();
  expect(await register()).toEqual({ isSent: true });
  // Two requests in all: the refused one and the one that was sent. After the third sign-in the
  // answer comes without another request.
  expect(sent()).toBe(2);
});
