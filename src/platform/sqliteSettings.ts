import { getRandomBytesAsync } from 'expo-crypto';

import { secureStore } from './secureStore';

const keyName = 'database-key';

/** Made on the first start. Without it the file can never be read again, so it is never replaced. */
async function databaseKey(): Promise<string> {
  const known = await secureStore.get(keyName);
  if (known) return known;
  const bytes = await getRandomBytesAsync(32);
  const key = Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('');
  await secureStore.set(keyName, key);
  return key;
}

/**
 * What a new connection runs first. The key goes before anything that reads the file. With a write-ahead log
 * a commit is written once, and FULL keeps it when the battery is pulled out. The background upload may hold
 * a connection of its own: each waits for the other.
 */
export const openingStatements = async (): Promise<string> =>
  `PRAGMA key = "x'${await databaseKey()}'"; PRAGMA busy_timeout = 5000;
   PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL;`;
