import { showAlert } from '@/base/alerts';
import { subscribe } from '@/base/events';
import { makeCall } from '@/base/links';
import { settings } from '@/base/settings';
import { t } from '@/base/texts';

/** Answers "Contact Us": whom to ask, and her number where the build knows one. */
export function showContact(): () => void {
  return subscribe('SHOW_CONTACT', () => {
    const number = settings.CONTACT_NUMBER;
    showAlert({
      title: t('Contact Us'),
      message: number
        ? t('Do you need help with the app? Call {{number}}.', { number })
        : t('Do you need help with the app? Ask your supervisor.'),
      buttons: [
        { label: t('Close') },
        ...(number ? [{ label: t('Call'), onPress: () => void makeCall(number) }] : []),
      ],
    });
  });
}
