import { AppOkAlert } from '@/base/alerts';
import { settings } from '@/base/settings';
import { t } from '@/base/texts';
import { acting } from '@/records/acting';
import { openScreen } from '@/routes';
import { api, dataOf, isOk, messageOf } from '@/server/api';

const userCode = () => acting().user?.userCode;

/** Opens the page on which a person gets an ABHA number. The form waits under it. */
export async function onCreateAbha(): Promise<void> {
  const request = { serviceName: 'abha', env: settings.ENVIRONMENT, userCode: userCode() };
  const reply = await api.user.createNewAbha(request);
  const targetUrl = dataOf<{ serviceURL?: string }>(reply)?.serviceURL;
  if (isOk(reply) && targetUrl) openScreen('AbhaScreen', { targetUrl });
  else AppOkAlert(messageOf(reply));
}

/** Asks whether a typed ABHA number is known, and whose it is. */
export async function onVerifyAbha(abhaNumber: string): Promise<void> {
  const reply = await api.user.getVerifyAbha({ abhaNumber, userCode: userCode() });
  const holder = isOk(reply) && dataOf<{ familyMbrId?: number | null }>(reply)?.familyMbrId;
  const whose = holder ? ` ${t('with Family Member Id')} ${holder}` : '';
  AppOkAlert(messageOf(reply) + whose);
}
