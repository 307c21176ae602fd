import { openLink, share } from '@/platform/links';

import { AppOkAlert } from './alerts';
import { log } from './log';
import { t } from './texts';

/** Opens a link in the app that is made for it; tells whether there was one. */
export async function OpenLinkToOtherApp(link: string): Promise<boolean> {
  try {
    await openLink(link);
    return true;
  } catch {
    log('no app opens this link');
    return false;
  }
}

/** Whether an address that came from the server leads to a web page: not to a call, a message or an app. */
export const isWebAddress = (address: string): boolean => /^https?:\/\/[^\s/]/i.test(address.trim());

/** Opens an address that came from the server, where it is a web page. */
export const openWebLink = async (address: string): Promise<boolean> =>
  isWebAddress(address) && OpenLinkToOtherApp(address.trim());

/** The same for a button: it says why nothing opens. `whenMissing` is an English wording, marked with `text()`. */
export async function openServerLink(address: string | null | undefined, whenMissing: string): Promise<void> {
  if (!address?.trim()) AppOkAlert(t(whenMissing));
  else if (!(await openWebLink(address))) AppOkAlert(t('The file could not be opened.'));
}

export async function makeCall(number: string): Promise<void> {
  if (await OpenLinkToOtherApp(`tel:${number}`)) return;
  AppOkAlert(t('Phone number is not available'), null, 'OK', t('Invalid Number'));
}

/** No caller in the app. */
export async function ShareToOtherApp(title: string, message: string): Promise<void> {
  await share(title, message).catch(() => log('nothing was shared'));
}
