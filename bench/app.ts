import { setTimeout as wait } from 'node:timers/promises';
import { ApiService } from '@/core/rest/apiService';
import { createAppStore } from '@/core/store/createAppStore';
import { loadAllData } from '@/data/listeners/load';
import type { Accounts, AccountUser } from '@/platform/accounts/types';
import type { ValueStorage } from '@/platform/storage/types';
import type { FirebaseApp } from '@/platform/types';
import { type Account, uid } from './account';
import { createFeed } from './feed';

const user: AccountUser = {
  uid,
  email: null,
  displayName: null,
  photoURL: null,
  getIdToken: async () => 'token',
};

const refuse = async (): Promise<never> => {
  throw new Error('The benchmark has no accounts service.');
};

const accounts: Accounts = {
  currentUser: user,
  onAuthStateChanged(onChange) {
    onChange(user);
    return () => {};
  },
  fetchSignInMethodsForEmail: refuse,
  signInWithEmailAndPassword: refuse,
  signInWithGoogle: refuse,
  signInWithGoogleTokens: refuse,
  signInWithGoogleRedirect: refuse,
  signInWithCustomToken: refuse,
  signInAnonymously: refuse,
  createUserWithEmailAndPassword: refuse,
  linkWithEmailAndPassword: refuse,
  linkWithGoogle: refuse,
  updateEmail: refuse,
  updatePassword: refuse,
  deleteAccount: refuse,
  sendPasswordResetEmail: refuse,
  signOut: refuse,
};

const app: FirebaseApp = {
  auth: () => accounts,
  analytics: () => ({ setUserId() {}, logEvent() {} }),
  files() {
    throw new Error('No files are kept here.');
  },
};

const storage: ValueStorage = { read: async () => undefined, write: async () => {}, remove: async () => {} };

/** The real store with its listeners running, and nothing delivered to them yet. */
export async function startApp(account: Account) {
  ApiService.connect({ send: async () => ({ status: 200, data: {} }) });
  const feed = createFeed(account, uid);
  const { store, persistor } = createAppStore({ app, documents: feed.documents, storage });
  await persistor.whenRestored;
  store.dispatch(loadAllData());
  // The user's document, the root and the inbox come first.
  await wait(5);
  return { store, ...feed };
}
