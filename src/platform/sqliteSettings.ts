import { getRandomBytesAsync } from 'expo-crypto';
import { File } from 'expo-file-system';
import { defaultDatabaseDirectory } from 'expo-sqlite';

import { secureStore } from './secureStore';

const keyName = 'database-key';

const onDisk = (name: string) => new File(`file://${defaultDatabaseDirectory}/${name}`);

/**
 * Made only where no database exists. The secure store also gives nothing after a failure of the phone's key store,
 * and a new key would then shut the file for good.
 */
async function databaseKey(file: string): Promise<string> {
  const known = await secureStore.get(keyName);
  if (known) return known;
  if (onDisk(file).exists) throw new Error('the key of the database is lost');
  const bytes = await getRandomBytesAsync(32);
  const key = Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('');
  await secureStore.set(keyName, key);
  return key;
}

/** Renames a database that nobody has open, so that the next opening makes a new one. */
export function putDatabaseAside(file: string): void {
  const aside = `unreadable-${Date.now()}-${file}`;
  // The file itself goes last: if this breaks off, no new database meets the old one's log.
  for (const ending of ['-wal', '-shm', '']) {
    const part = onDisk(file + ending);
    if (part.exists) part.rename(aside + ending);
  }
}

/**
 * What a new connection runs first. The key goes before anything that reads the file. With a write-ahead log
 * a commit is written once, and FULL keeps it when the battery is pulled out. The background upload may hold
 * a connection of its own: each waits for the other.
 */
export const openingStatements = async (file: string): Promise<string> =>
  `PRAGMA key = "x'${await databaseKey(file)}'"; PRAGMA busy_timeout = 5000;
   PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL;`;
