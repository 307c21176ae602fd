import { showAlert } from '@/base/alerts';
import { subscribe } from '@/base/events';
import { t } from '@/base/texts';
import { goToSignIn } from '@/routes';

/**
 * Another phone took the session over, or it is too old. What is on this phone stays and can be worked with;
 * sending needs a new sign-in, which the user starts when it suits her.
 */
export function noticeRefusedSession(): () => void {
  let told = false;
  return subscribe('SESSION_REFUSED', () => {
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
