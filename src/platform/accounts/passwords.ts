import { scryptAsync } from '@noble/hashes/scrypt.js';
import { bytesToHex, hexToBytes, randomBytes } from '@noble/hashes/utils.js';

export interface PasswordHash {
  /** The cost that the hash was made with, so that it can be raised for new ones. */
  readonly cost: number;
  readonly salt: string;
  readonly hash: string;
}

/**
 * Needs 8 MB and, in a phone's browser, about 0.2 s. The browser's own cryptography is absent on plain
 * http addresses, so this is pure JavaScript; it lets the screen work every few milliseconds.
 */
const presentCost = 2 ** 13;

export async function hashPassword(password: string): Promise<PasswordHash> {
  const salt = randomBytes(16);
  return { cost: presentCost, salt: bytesToHex(salt), hash: await derive(password, salt, presentCost) };
}

export async function isPassword(password: string, { cost, salt, hash }: PasswordHash): Promise<boolean> {
  return (await derive(password, hexToBytes(salt), cost)) === hash;
}

async function derive(password: string, salt: Uint8Array, cost: number): Promise<string> {
  return bytesToHex(await scryptAsync(password, salt, { N: cost, r: 8, p: 1, dkLen: 32 }));
}
