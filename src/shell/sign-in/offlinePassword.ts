import { pbkdf2Async } from '@noble/hashes/pbkdf2.js';
import { sha256 } from '@noble/hashes/sha2.js';
import { bytesToHex } from '@noble/hashes/utils.js';

import { randomText } from '@/platform/random';
import { secureStore } from '@/platform/secureStore';

// Slow on purpose: bearable for one password, costly for guessing thousands.
const ROUNDS = 10_000;
/** For how many milliseconds the hash works at a stretch: a phone lets it go on only with the next frame. */
const STRETCH = 50;
const place = 'offline-password';

const hashOf = async (userCode: string, password: string, salt: string) =>
  bytesToHex(
    await pbkdf2Async(sha256, `${userCode}:${password}`, salt, {
      c: ROUNDS,
      dkLen: 32,
      asyncTick: STRETCH,
    }),
  );

/** The hash that is being made, or was made last. On a cheap phone it takes seconds, and the sign-in does not wait. */
let newest: { salt: string; kept: Promise<void> } | undefined;

/**
 * Keeps a hash of the last user's password, so that she can sign in without a network.
 * To be called with every password that the server has accepted.
 */
export function keepOfflinePassword(userCode: string, password: string): Promise<void> {
  const salt = randomText();
  const kept = hashOf(userCode, password, salt).then(async (hash) => {
    // She may have signed out or changed her password in the meantime.
    if (newest?.salt === salt) await secureStore.set(place, JSON.stringify({ salt, hash }));
  });
  newest = { salt, kept };
  return kept;
}

export async function isOfflinePassword(userCode: string, password: string): Promise<boolean> {
  await newest?.kept.catch(() => undefined);
  const kept = await secureStore.get(place);
  if (!kept) return false;
  const { salt, hash } = JSON.parse(kept);
  return hash === (await hashOf(userCode, password, salt));
}

export function forgetOfflinePassword(): Promise<void> {
  newest = undefined;
  return secureStore.remove(place);
}
