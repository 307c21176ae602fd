import { log } from '@/base/log';
import { keyValue } from '@/platform/keyValue';
import { push } from '@/platform/push';
import { putDatabaseAside } from '@/platform/sqliteSettings';
import { clearSession } from '@/server/session';
import { startDataSource } from '@/store';
import { DATABASE_FILE, KEY_IS_LOST } from '@/store/database';

import { forgetOfflinePassword } from '../sign-in/offlinePassword';

/** Why the store does not open, as a wording. */
export const whyClosed = (): Promise<string | undefined> =>
  startDataSource().then(
    () => undefined,
    (error: Error) => error.message,
  );

/** Makes this a new phone, but keeps the file that cannot be read. */
export async function beginWithoutOldData(): Promise<void> {
  // The key store may have recovered while she read the question.
  if ((await whyClosed()) !== KEY_IS_LOST) return;
  // The marks of finished downloads go first: they would claim that an empty database holds the lists and her records.
  await Promise.all([
    keyValue.clear(),
    clearSession(),
    forgetOfflinePassword(),
    push.forget().catch(() => log('the messages of the last user may still come')),
  ]);
  putDatabaseAside(DATABASE_FILE);
}
