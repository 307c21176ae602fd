import { showAlert } from '@/base/alerts';
import { t } from '@/base/texts';
import { kinds } from '@/features/kinds';
import { waitingFiles } from '@/records/files';
import { allKinds, sendNow } from '@/routes';
import { isConnectedToInternet } from '@/server/network';
import { signedInUserCode } from '@/server/session';
import { dueRecords } from '@/sync/useWaiting';

import { LogoutUser } from './logout';

/** Asks before the user signs out, and offers to send first what waits. */
export async function askToSignOut(): Promise<void> {
  const userCode = (await signedInUserCode()) ?? '';
  const [isOnline, records, files] = await Promise.all([
    isConnectedToInternet(),
    dueRecords(kinds, userCode).catch(() => []),
    waitingFiles(allKinds(), userCode).catch(() => []),
  ]);
  const count = records.length;
  const lines = [
    count > 0 &&
      t('Records not sent yet: {{count}}. They stay on this phone until you sign in again.', { count }),
    files.length > 0 && t('Files waiting on this phone: {{files}}', { files: files.length }),
    !isOnline && t('There is no network now, and you need it to sign in again.'),
    t('Are you sure.You want to Sign-out?'),
  ];
  showAlert({
    title: t('Sign-out'),
    message: lines.filter(Boolean).join('\n\n'),
    buttons: [
      { label: t('Cancel') },
      ...(count + files.length > 0 && isOnline ? [{ label: t('Send now'), onPress: sendNow }] : []),
      { label: t('Confirm'), onPress: () => void LogoutUser(userCode) },
    ],
  });
}
