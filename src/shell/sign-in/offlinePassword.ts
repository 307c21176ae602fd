import { pbkdf2Async } from '@noble/hashes/pbkdf2.js';
import { sha256 } from '@noble/hashes/sha2.js';
import { bytesToHex } from '@noble/hashes/utils.js';

import { randomText } from '@/platform/random';
import { secureStore } from '@/platform/secureStore';

// Slow on purpose: bearable for one password, costly for guessing thousands.
const ROUNDS = 10_000;
const place = 'offline-password';

const hashOf = async (userCode: string, password: string, salt: string) =>
  bytesToHex(await pbkdf2Async(sha256, `${userCode}:${password}`, salt, { c: ROUNDS, dkLen: 32 }));

/**
 * Keeps a hash of the last user's password, so that she can sign in without a network.
 * To be called with every password that the server has accepted.
 */
export async function keepOfflinePassword(userCode: string, password: string): Promise<void> {
  const salt = randomText();
  await secureStore.set(place, JSON.stringify({ salt, hash: await hashOf(userCode, password, salt) }));
}

export async function isOfflinePassword(userCode: string, password: string): Promise<boolean> {
  const kept = await secureStore.get(place);
  if (!kept) return false;
  const { salt, hash } = JSON.parse(kept);
  return hash === (await hashOf(userCode, password, salt));
}

export const forgetOfflinePassword = (): Promise<void> => secureStore.remove(place);
