let held: Promise<void> | undefined;

/**
 * The browser lets one page at a time use the file, and SQLite does not recover from finding it taken. So a
 * page takes a lock and holds it until it closes, first waiting briefly for a page that is just closing.
 */
function holdFile(): Promise<void> {
  held ??= new Promise<void>((resolve, reject) => {
    const heldForLife = () => {
      resolve();
      return new Promise<never>(() => undefined);
    };
    navigator.locks
      .request('sqlite', { signal: AbortSignal.timeout(5000) }, heldForLife)
      .catch(() => reject(new Error('the database is open in another window')));
  }).catch((error) => {
    held = undefined;
    throw error;
  });
  return held;
}

/** A browser's database has no key that could be lost. */
export function putDatabaseAside(_file: string): void {}

/** Whether an old browser lacks what the database needs. Over plain http each does: another one would not help. */
const isTooOld = () =>
  window.isSecureContext &&
  [navigator.locks, navigator.storage?.getDirectory, AbortSignal.timeout].some((one) => !one);

/**
 * What a new connection runs first. In a browser each write to a file costs far more than its size does:
 * large pages and a log that is emptied rarely make lists and single saves several times faster.
 */
export async function openingStatements(_file: string): Promise<string> {
  if (isTooOld()) throw new Error('the browser lacks what it needs for a database');
  await holdFile();
  // Short of space, a browser drops what a page has not asked it to keep, and with it all that is unsent.
  navigator.storage.persist().catch(console.warn);
  return `PRAGMA locking_mode = EXCLUSIVE; PRAGMA page_size = 65536; PRAGMA cache_size = -16000;
    PRAGMA journal_mode = WAL; PRAGMA wal_autocheckpoint = 100;`;
}
