import { ecb } from '@noble/ciphers/aes.js';
import { sha1 } from '@noble/hashes/legacy.js';
import { bytesToHex, hexToBytes, utf8ToBytes } from '@noble/hashes/utils.js';

import { settings } from './settings';

// The server and the login records of installed apps fix this format: AES-128, block by block, under the
// first half of the pass phrase's digest, with a random start that makes equal texts look different.
const letters = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789';
const prefixLength = 8;

const cipher = () => ecb(sha1(utf8ToBytes(settings.PASS_PHRASE)).subarray(0, 16));

const orNothing = <Argument, Result>(operation: (argument: Argument) => Result) => {
  return (argument: Argument): Result | undefined => {
    try {
      return operation(argument);
    } catch {
      return undefined;
    }
  };
};

/** Encrypts a text; throws when given anything else. */
export function fnEncryptionLogin(plain: string): string {
  let prefix = '';
  while (prefix.length < prefixLength) prefix += letters[Math.floor(Math.random() * letters.length)];
  return bytesToHex(cipher().encrypt(utf8ToBytes(prefix + plain)));
}

/** Decrypts a text; fails where it was not encrypted under this build's pass phrase. */
export function fnDecrypt(encrypted: string): string {
  const bytes = cipher().decrypt(hexToBytes(encrypted));
  return new TextDecoder('utf-8', { fatal: true }).decode(bytes).slice(prefixLength);
}

export const fnEncryption = orNothing(fnEncryptionLogin);
export const fnDecryptLogin = orNothing(fnDecrypt);
