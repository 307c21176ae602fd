// Asking her for the camera and the position, in the app's own words.
import { askPermission } from '@/platform/permissions';
import { openPhoneSettings } from '@/platform/phoneSettings';

import { APP_NAME, AppYesNoAlert, showAlert } from './alerts';
import { t, text } from './texts';

export const offerSettings = (message: string): void =>
  AppYesNoAlert(message, () => void openPhoneSettings());

/** Says what a permission is for, and gives whether the phone may ask for it again. */
const explain = (what: 'camera' | 'location', needs: string) =>
  new Promise<boolean>((answer) =>
    showAlert({
      ...(what === 'camera'
        ? { title: t('Camera Permission'), message: t('App needs access to your camera') }
        : { title: `${APP_NAME} ${t(needs)}`, message: t('Please allow access to Location Permission.') }),
      buttons: [
        { label: t('Ask Me Later'), onPress: () => answer(false) },
        { label: t('Cancel'), onPress: () => answer(false) },
        { label: t('OK'), onPress: () => answer(true) },
      ],
    }),
  );

/** Asks for a permission, and offers the phone's settings where it is refused. */
export async function mayUse(
  what: 'camera' | 'location',
  refused: string,
  needs = text('Needs Location Permission'),
): Promise<boolean> {
  const permission = await askPermission(what, () => explain(what, needs)).catch(() => 'denied');
  if (permission !== 'granted') offerSettings(t(refused));
  return permission === 'granted';
}

export const mayLocate = () =>
  mayUse('location', text('Location Permission needs to be accepted in Settings'));
