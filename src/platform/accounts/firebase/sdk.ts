import type { FirebaseApp } from 'firebase/app';
import {
  type Auth,
  browserLocalPersistence,
  browserPopupRedirectResolver,
  connectAuthEmulator,
  debugErrorMap,
  GoogleAuthProvider,
  indexedDBLocalPersistence,
  initializeAuth,
  linkWithPopup,
  onAuthStateChanged,
  signInWithPopup,
  signInWithRedirect,
  type User,
  type UserCredential,
} from 'firebase/auth';

export {
  type Auth,
  createUserWithEmailAndPassword,
  deleteUser,
  EmailAuthProvider,
  fetchSignInMethodsForEmail,
  GoogleAuthProvider,
  getAdditionalUserInfo,
  linkWithCredential,
  onAuthStateChanged,
  sendPasswordResetEmail,
  signInAnonymously,
  signInWithCredential,
  signInWithCustomToken,
  signInWithEmailAndPassword,
  signOut,
  type UserCredential,
  updateEmail,
  updatePassword,
} from 'firebase/auth';

const signedInKey = 'zentimo-signed-in';

/** A browser that blocks its storage throws, and remembers nobody. */
function withStorage<T>(use: (storage: Storage) => T): T | undefined {
  try {
    return use(localStorage);
  } catch {
    return undefined;
  }
}

/** In the browser Google's own window asks for the account; the client id belongs to the project. */
export function openAuth(app: FirebaseApp, _googleWebClientId: string): Auth {
  const auth = initializeAuth(app, {
    persistence: [indexedDBLocalPersistence, browserLocalPersistence],
    // On a phone the client first loads Google's scripts for it, and whoever is signed in would wait for them.
    popupRedirectResolver: withStorage((storage) => storage.getItem(signedInKey))
      ? undefined
      : browserPopupRedirectResolver,
    // Without it a failure reads "Error (auth/…)", which tells a user nothing.
    errorMap: debugErrorMap,
  });
  const emulator = process.env.EXPO_PUBLIC_AUTH_EMULATOR;
  if (emulator) connectAuthEmulator(auth, `http://${emulator}`, { disableWarnings: true });
  hurryStart(auth);
  onAuthStateChanged(auth, (user) => {
    withStorage((storage) => (user ? storage.setItem(signedInKey, 'yes') : storage.removeItem(signedInKey)));
  });
  return auth;
}

const longestCheck = 1000;

/**
 * The client names the stored user only after it has asked the cloud about them, and waits half a minute for an
 * answer. Without one it takes them as they are, and so it does once its request fails here.
 */
function hurryStart(auth: Auth): void {
  const { fetch } = globalThis;
  globalThis.fetch = (...request) => {
    const isAboutUser = /identitytoolkit|securetoken/.test(String(request[0]));
    const timeout = new Promise<never>((_resolve, reject) => {
      if (isAboutUser) setTimeout(reject, longestCheck, new Error('The accounts service does not answer.'));
    });
    return Promise.race([fetch(...request), timeout]);
  };
  void auth.authStateReady().finally(() => {
    globalThis.fetch = fetch;
  });
}

export function signInWithGoogle(auth: Auth): Promise<UserCredential> {
  return signInWithPopup(auth, googleProvider(), browserPopupRedirectResolver);
}

export function signInWithGoogleRedirect(auth: Auth): Promise<unknown> {
  return signInWithRedirect(auth, googleProvider(), browserPopupRedirectResolver);
}

export function linkWithGoogle(user: User): Promise<UserCredential> {
  return linkWithPopup(user, googleProvider(), browserPopupRedirectResolver);
}

function googleProvider(): GoogleAuthProvider {
  const provider = new GoogleAuthProvider();
  provider.addScope('profile');
  provider.addScope('email');
  return provider;
}
