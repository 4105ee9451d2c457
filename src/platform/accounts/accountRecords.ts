import { bytesToHex, randomBytes } from '@noble/hashes/utils.js';
import type { ReadableRecords, RecordStorage, WritableRecords } from '@/platform/documents/embedded/storage';
import { isNamed, newerDataText } from '@/platform/documents/errors';
import type { PasswordHash } from './passwords';

export interface Account {
  readonly uid: string;
  /** Null, like the password, for an anonymous account. */
  readonly email: string | null;
  readonly password: PasswordHash | null;
}

const accountKey = (uid: string) => `account/${uid}`;
/** Holds the account's id. Every spelling of an address leads to the same account. */
const addressKey = (email: string) => `address/${email.replace(/\s/g, '').toLowerCase()}`;
/** Holds the id of the account that is signed in. */
const sessionKey = 'session';

async function get(records: ReadableRecords, uid: string | undefined): Promise<Account | undefined> {
  const text = uid && (await records.get(accountKey(uid)));
  return text ? JSON.parse(text) : undefined;
}

function put(records: WritableRecords, account: Account): Account {
  records.put(accountKey(account.uid), JSON.stringify(account));
  if (account.email) records.put(addressKey(account.email), account.uid);
  return account;
}

const newId = () => bytesToHex(randomBytes(14));

const blockedText = 'Zentimo cannot store anything on this device. Its storage is blocked or full.';

/** What a storage says of itself tells the user nothing. */
function inWords(cause: unknown): never {
  const isNewer = isNamed(cause, 'VersionError');
  throw new Error(isNewer ? newerDataText : blockedText, { cause });
}

/** The accounts on this device. Several tabs may work with them at once. */
export function createAccountRecords(device: RecordStorage) {
  const storage: Pick<RecordStorage, 'read' | 'write'> = {
    read: (work) => device.read(work).catch(inWords),
    write: (work) => device.write(work).catch(inWords),
  };
  return {
    subscribe: (onWrite: () => void) => device.subscribe(onWrite),

    find: (email: string) =>
      storage.read(async (records) => get(records, await records.get(addressKey(email)))),

    /** No value when the address has an account already. */
    open: (email: string, password: PasswordHash) =>
      storage.write(async (records) =>
        (await records.get(addressKey(email))) ? undefined : put(records, { uid: newId(), email, password }),
      ),

    openAnonymous: () =>
      storage.write(async (records) => put(records, { uid: newId(), email: null, password: null })),

    /** No value when the new address belongs to another account. */
    change: (account: Account) =>
      storage.write(async (records) => {
        const before = await get(records, account.uid);
        const owner = account.email && (await records.get(addressKey(account.email)));
        if (owner && owner !== account.uid) return undefined;
        if (before?.email) records.delete(addressKey(before.email));
        return put(records, account);
      }),

    delete: ({ uid, email }: Account) =>
      storage.write(async (records) => {
        for (const key of [accountKey(uid), sessionKey]) records.delete(key);
        if (email) records.delete(addressKey(email));
      }),

    getSignedIn: () => storage.read(async (records) => get(records, await records.get(sessionKey))),

    setSignedIn: (uid: string | null) =>
      storage.write(async (records) => {
        if (uid) records.put(sessionKey, uid);
        else records.delete(sessionKey);
      }),
  };
}
