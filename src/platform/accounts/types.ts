import type { Stop } from '@/platform/documents/types';

export interface AccountUser {
  readonly uid: string;
  readonly email: string | null;
  readonly displayName: string | null;
  readonly photoURL: string | null;
  getIdToken(): Promise<string>;
}

/** The claims of a Google account that the app reads. */
export interface GoogleProfile {
  readonly given_name?: string;
  readonly family_name?: string;
  readonly picture?: string;
  readonly email?: string;
}

export interface SignInResult {
  readonly user: AccountUser;
  readonly additionalUserInfo: {
    readonly isNewUser: boolean;
    readonly profile: GoogleProfile | null;
  } | null;
}

/**
 * Sign-in and accounts. Every failure is an `Error` whose `message` may be shown to the user. Its `code` is
 * "auth/requires-recent-login" when the account can be changed only after signing in anew, and one of
 * "auth/wrong-password", "auth/user-not-found" and "auth/invalid-credential" when address and password don't match.
 */
export interface Accounts {
  /** Null while nobody is signed in, and until the stored sign-in has been restored. */
  readonly currentUser: AccountUser | null;
  /** Calls back once the stored sign-in has been restored, then on every change. */
  onAuthStateChanged(onChange: (user: AccountUser | null) => void): Stop;
  fetchSignInMethodsForEmail(email: string): Promise<string[]>;
  signInWithEmailAndPassword(email: string, password: string): Promise<SignInResult>;
  /** The whole interactive sign-in: the account is chosen on the device or in a popup. */
  signInWithGoogle(): Promise<SignInResult>;
  signInWithGoogleTokens(idToken: string, accessToken: string): Promise<SignInResult>;
  /** Leaves the page; the result arrives through `onAuthStateChanged`. */
  signInWithGoogleRedirect(): Promise<void>;
  signInWithCustomToken(token: string): Promise<SignInResult>;
  signInAnonymously(): Promise<SignInResult>;
  createUserWithEmailAndPassword(email: string, password: string): Promise<SignInResult>;
  linkWithEmailAndPassword(email: string, password: string): Promise<SignInResult>;
  linkWithGoogle(): Promise<SignInResult>;
  updateEmail(email: string): Promise<void>;
  updatePassword(password: string): Promise<void>;
  deleteAccount(): Promise<void>;
  sendPasswordResetEmail(email: string, continueUrl: string): Promise<void>;
  signOut(): Promise<void>;
}
