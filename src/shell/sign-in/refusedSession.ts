import { showAlert } from '@/base/alerts';
import { subscribe } from '@/base/events';
import { log } from '@/base/log';
import { t } from '@/base/texts';
import { showToast } from '@/base/toast';
import { kinds } from '@/features/kinds';
import { goToSignIn } from '@/routes';
import { isConnectedToInternet } from '@/server/network';
import { refusedToken } from '@/server/session';
import type { LoginData } from '@/state';
import { backgroundSync } from '@/sync/background';
import { dueRecords } from '@/sync/useWaiting';

/** Who was told that her records are sent after she signs in. */
let promisedTo: string | undefined;

/**
 * Another phone took the session over, or it is too old. What is on this phone stays and can be worked with;
 * sending needs a new sign-in, which the user starts when it suits her.
 */
export function noticeRefusedSession({ userCode }: LoginData): () => void {
  let told = false;
  return subscribe('SESSION_REFUSED', () => {
    promisedTo = userCode;
    if (told) return;
    told = true;
    showAlert({
      title: t('Please sign in again'),
      message: t(
        'You are signed in on another phone, or it was too long ago. Your records stay on this phone and are sent after you sign in.',
      ),
      buttons: [{ label: t('Later') }, { label: t('Sign in'), onPress: goToSignIn }],
    });
  });
}

/** Sends what waits once she has signed in again and is home. */
export async function sendAsPromised({ userCode, jwt }: LoginData): Promise<void> {
  if (promisedTo !== userCode || refusedToken.get() === jwt || !(await isConnectedToInternet())) return;
  promisedTo = undefined;
  try {
    const { sent, stopped } = await backgroundSync(userCode);
    const { length: count } = await dueRecords(kinds, userCode);
    if (stopped) promisedTo = userCode;
    else if (count > 0) showToast(t('{{count}} records are waiting on this phone', { count }));
    else if (sent > 0) showToast(t('Everything has been sent'));
  } catch {
    log('what waited was not sent after the sign-in');
  }
}
