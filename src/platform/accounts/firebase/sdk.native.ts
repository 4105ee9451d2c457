import type { getApp } from '@react-native-firebase/app';
import {
  type Auth,
  connectAuthEmulator,
  GoogleAuthProvider,
  getAuth,
  linkWithCredential,
  signInWithCredential,
  type User,
  type UserCredential,
} from '@react-native-firebase/auth';
import { GoogleSignin, statusCodes } from '@react-native-google-signin/google-signin';
import { getGoogleTokens } from './googleTokens';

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
} from '@react-native-firebase/auth';

export function openAuth(app: ReturnType<typeof getApp>, googleWebClientId: string): Auth {
  GoogleSignin.configure({ webClientId: googleWebClientId, offlineAccess: false });
  const auth = getAuth(app);
  const emulator = process.env.EXPO_PUBLIC_AUTH_EMULATOR;
  if (emulator) connectAuthEmulator(auth, `http://${emulator}`);
  return auth;
}

export async function signInWithGoogle(auth: Auth): Promise<UserCredential> {
  return signInWithCredential(auth, await chooseGoogleAccount());
}

/** There is no page to leave on a phone, so this is the ordinary sign-in. */
export const signInWithGoogleRedirect: (auth: Auth) => Promise<unknown> = signInWithGoogle;

export async function linkWithGoogle(user: User): Promise<UserCredential> {
  return linkWithCredential(user, await chooseGoogleAccount());
}

async function chooseGoogleAccount() {
  const { idToken, accessToken } = await getGoogleTokens(GoogleSignin, statusCodes.SIGN_IN_REQUIRED);
  return GoogleAuthProvider.credential(idToken, accessToken);
}
