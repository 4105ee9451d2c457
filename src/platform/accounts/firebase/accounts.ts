import type { Accounts, AccountUser, GoogleProfile, SignInResult } from '@/platform/accounts/types';
import * as sdk from './sdk';

/** Accounts kept by the cloud service. `sdk` holds what differs between the browser and phones. */
export function createFirebaseAccounts(auth: sdk.Auth): Accounts {
  const signedInUser = () => {
    if (!auth.currentUser) throw new Error('Nobody is signed in.');
    return auth.currentUser;
  };
  return {
    get currentUser(): AccountUser | null {
      return auth.currentUser;
    },
    onAuthStateChanged: (onChange) => sdk.onAuthStateChanged(auth, (user) => onChange(user)),
    fetchSignInMethodsForEmail: (email) => inWords(() => sdk.fetchSignInMethodsForEmail(auth, email)),

    signInWithEmailAndPassword: (email, password) =>
      signIn(() => sdk.signInWithEmailAndPassword(auth, email, password)),
    signInWithGoogle: () => signIn(() => sdk.signInWithGoogle(auth)),
    signInWithGoogleTokens: (idToken, accessToken) =>
      signIn(() => sdk.signInWithCredential(auth, sdk.GoogleAuthProvider.credential(idToken, accessToken))),
    signInWithGoogleRedirect: () => inWords(async () => void (await sdk.signInWithGoogleRedirect(auth))),
    signInWithCustomToken: (token) => signIn(() => sdk.signInWithCustomToken(auth, token)),
    signInAnonymously: () => signIn(() => sdk.signInAnonymously(auth)),
    createUserWithEmailAndPassword: (email, password) =>
      signIn(() => sdk.createUserWithEmailAndPassword(auth, email, password)),
    linkWithEmailAndPassword: (email, password) =>
      signIn(() => sdk.linkWithCredential(signedInUser(), sdk.EmailAuthProvider.credential(email, password))),
    linkWithGoogle: () => signIn(() => sdk.linkWithGoogle(signedInUser())),

    updateEmail: (email) => inWords(() => sdk.updateEmail(signedInUser(), email)),
    updatePassword: (password) => inWords(() => sdk.updatePassword(signedInUser(), password)),
    deleteAccount: () => inWords(() => sdk.deleteUser(signedInUser())),
    sendPasswordResetEmail: (email, url) => inWords(() => sdk.sendPasswordResetEmail(auth, email, { url })),
    signOut: () => inWords(() => sdk.signOut(auth)),
  };
}

function signIn(work: () => Promise<sdk.UserCredential>): Promise<SignInResult> {
  return inWords(async () => {
    const credential = await work();
    const info = sdk.getAdditionalUserInfo(credential);
    const additionalUserInfo = info && { isNewUser: info.isNewUser, profile: readProfile(info.profile) };
    return { user: credential.user, additionalUserInfo };
  });
}

function readProfile(claims: Readonly<Record<string, unknown>> | null): GoogleProfile | null {
  if (!claims) return null;
  const text = (claim: string) => {
    const value = claims[claim];
    return typeof value === 'string' ? value : undefined;
  };
  return {
    given_name: text('given_name'),
    family_name: text('family_name'),
    picture: text('picture'),
    email: text('email'),
  };
}

/** The client speaks of a "network AuthError". */
const offline = "You seem to be offline. Please try again when you're online.";

/**
 * The client wraps its sentences in codes ("Firebase: … (auth/…)." or "[auth/…] …"). Only the sentence and
 * the code go on: the original error can hold tokens and addresses, and errors end up in logs.
 */
async function inWords<T>(work: () => Promise<T>): Promise<T> {
  try {
    return await work();
  } catch (error) {
    const message = error instanceof Error ? error.message : String(error);
    const isOffline =
      error instanceof Error && 'code' in error && error.code === 'auth/network-request-failed';
    const sentence = (isOffline ? offline : message)
      .replace(/^Firebase: (.+) \([\w-]+\/[\w-]+\)\.?$/s, '$1')
      .replace(/^\[[\w-]+\/[\w-]+\] /, '');
    const code = error instanceof Error && 'code' in error ? { code: error.code } : {};
    throw Object.assign(new Error(sentence), code);
  }
}
