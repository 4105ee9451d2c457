import { bytesToHex, randomBytes } from '@noble/hashes/utils.js';
import type { RecordStorage } from '@/platform/documents/embedded/storage';
import { type Account, createAccountRecords } from './accountRecords';
import { hashPassword, isPassword, type PasswordHash } from './passwords';
import type { Accounts, AccountUser, SignInResult } from './types';

export interface EmbeddedAccountsOptions {
  /** For the accounts alone: what lies in the document database, its users could read. */
  readonly storage: RecordStorage;
  /** Completes the account's documents. Every sign-in runs it, which makes good an interrupted one. */
  readonly prepareAccount: (uid: string, email: string | null) => Promise<void>;
  readonly isOnline: () => boolean;
}

export interface EmbeddedAccounts extends Accounts {
  /** Whose ID token this is; null for one that was never given out or has ended. */
  getOwnerOfToken(token: string): string | null;
}

interface Session {
  readonly account: Account;
  readonly user: AccountUser;
  readonly token: string;
}

function createSession(account: Account, token = bytesToHex(randomBytes(32))): Session {
  const { uid, email } = account;
  const user = { uid, email, displayName: null, photoURL: null, getIdToken: async () => token };
  return { account, user, token };
}

const addressTaken = 'This e-mail address already belongs to an account.';

async function notHere(): Promise<never> {
  throw new Error('This is not available here. Sign in with any address and password.');
}

/** Accounts that live on this device. An address gets its account when it first signs in. */
export function createEmbeddedAccounts(options: EmbeddedAccountsOptions): EmbeddedAccounts {
  const records = createAccountRecords(options.storage);
  const reports = new Set<() => void>();
  let session: Session | null = null;
  let isRestored = false;

  function setAccount(account: Account | undefined): void {
    const isSameUser = isRestored && account?.uid === session?.account.uid;
    session = account ? createSession(account, isSameUser ? session?.token : undefined) : null;
    isRestored = true;
    if (!isSameUser) for (const report of reports) report();
  }

  /** One change after another, so that it is never open who is signed in. */
  let lastChange: Promise<unknown> = Promise.resolve();
  function inTurn<T>(change: () => Promise<T>): Promise<T> {
    const result = lastChange.then(change, change);
    lastChange = result;
    return result;
  }

  /** For what a real service could not do without a connection either. */
  function ask<T>(change: () => Promise<T>): Promise<T> {
    return options.isOnline() ? inTurn(change) : Promise.reject(new Error('The server cannot be reached.'));
  }

  async function restore(): Promise<void> {
    try {
      setAccount(await records.getSignedIn());
    } catch {
      // Signing in will meet the same fault and can tell the user.
      if (!isRestored) setAccount(undefined);
    }
  }

  function getSession(): Session {
    if (!session) throw new Error('Nobody is signed in.');
    return session;
  }

  /** The documents come first: whoever is signed in has them. */
  async function enter(account: Account, isNewUser = false): Promise<SignInResult> {
    await options.prepareAccount(account.uid, account.email);
    await records.setSignedIn(account.uid);
    setAccount(account);
    return { user: getSession().user, additionalUserInfo: { isNewUser, profile: null } };
  }

  async function signIn(email: string, password: string): Promise<SignInResult> {
    checkInput(email, password);
    if (!(await records.find(email))) {
      const opened = await records.open(email.trim(), await hashPassword(password));
      if (opened) return enter(opened, true);
    }
    const account = await records.find(email);
    if (!account?.password || !(await isAccepted(password, account.password))) {
      throw Object.assign(new Error('The password is wrong.'), { code: 'auth/wrong-password' });
    }
    return enter(account);
  }

  async function create(email: string, password: string): Promise<SignInResult> {
    checkInput(email, password);
    const account = await records.open(email.trim(), await hashPassword(password));
    if (!account) throw new Error(addressTaken);
    return enter(account, true);
  }

  async function change(changes: Partial<Account>): Promise<Account> {
    const account = await records.change({ ...getSession().account, ...changes });
    if (!account) throw new Error(addressTaken);
    setAccount(account);
    return account;
  }

  void inTurn(restore);
  // Another tab may sign out, or change the account.
  records.subscribe(() => inTurn(restore));

  return {
    get currentUser() {
      return session?.user ?? null;
    },
    getOwnerOfToken: (token) => (session?.token === token ? session.account.uid : null),
    onAuthStateChanged(onChange) {
      const report = () =>
        queueMicrotask(() => {
          if (reports.has(report)) onChange(session?.user ?? null);
        });
      reports.add(report);
      if (isRestored) report();
      return () => reports.delete(report);
    },
    fetchSignInMethodsForEmail: () => ask(async () => ['password']),
    signInWithEmailAndPassword: (email, password) => ask(() => signIn(email, password)),
    createUserWithEmailAndPassword: (email, password) => ask(() => create(email, password)),
    signInAnonymously: () => ask(async () => enter(await records.openAnonymous(), true)),
    linkWithEmailAndPassword: (email, password) =>
      ask(async () => {
        checkInput(email, password);
        if (getSession().account.password) throw new Error('This account has an e-mail address already.');
        return enter(await change({ email: email.trim(), password: await hashPassword(password) }));
      }),
    updateEmail: (email) =>
      ask(async () => {
        checkInput(email, getSession().account.password);
        await change({ email: email.trim() });
      }),
    updatePassword: (password) =>
      ask(async () => {
        checkInput(getSession().account.email, password);
        await change({ password: await hashPassword(password) });
      }),
    /** The account's documents stay, as they do in the cloud service. */
    deleteAccount: () =>
      ask(async () => {
        await records.delete(getSession().account);
        setAccount(undefined);
      }),
    signOut: () =>
      inTurn(async () => {
        await records.setSignedIn(null);
        setAccount(undefined);
      }),
    signInWithGoogle: notHere,
    signInWithGoogleTokens: notHere,
    signInWithGoogleRedirect: notHere,
    signInWithCustomToken: notHere,
    linkWithGoogle: notHere,
    sendPasswordResetEmail: notHere,
  };
}

/**
 * An earlier version cut off the blanks around a password before it got here, also around that of a new account. One
 * that has them is never opened without.
 */
const isAccepted = async (password: string, stored: PasswordHash): Promise<boolean> =>
  (await isPassword(password, stored)) ||
  (password !== password.trim() && (await isPassword(password.trim(), stored)));

/** Neither works without the other: an account needs both or, as an anonymous one, has none. */
function checkInput(email: string | null, password: unknown): void {
  if (!email?.trim() || !password) throw new Error('An account needs an e-mail address and a password.');
}
