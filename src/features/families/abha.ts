import { AppOkAlert } from '@/base/alerts';
import { settings } from '@/base/settings';
import { t } from '@/base/texts';
import { sameId } from '@/components/pickers/items';
import type { Hand } from '@/forms/declaration';
import { acting } from '@/records/acting';
import { listRecords } from '@/records/lists';
import { openScreen } from '@/routes';
import { api, dataOf, isOk, messageOf, withWords } from '@/server/api';

import { family, type Family } from './family';

const userCode = () => acting().user?.userCode;

/** Opens the page on which a person gets an ABHA number. The form waits under it. */
export async function onCreateAbha(): Promise<void> {
  const request = { serviceName: 'abha', env: settings.ENVIRONMENT, userCode: userCode() };
  const reply = await api.user.createNewAbha(request);
  const targetUrl = dataOf<{ serviceURL?: string }>(reply)?.serviceURL;
  if (isOk(reply) && targetUrl) openScreen('AbhaScreen', { targetUrl });
  else AppOkAlert(messageOf(reply));
}

/**
 * Asks whether a typed ABHA number is known, and whose it is. A new family cannot keep the number of one that is in
 * the register already: emptied, the field offers to create one.
 */
export async function onVerifyAbha({ values, mode, set }: Hand<Family, unknown>): Promise<void> {
  const { abhaNumber } = values;
  const reply = await api.user.getVerifyAbha({ abhaNumber, userCode: userCode() });
  const holder = isOk(reply) && dataOf<{ familyMbrId?: number | null }>(reply)?.familyMbrId;
  const whose = holder ? ` ${t('with Family Member Id')} ${holder}` : '';
  const isTaken =
    holder &&
    mode === 'new' &&
    (await listRecords(family)).some(({ familyMbrId }) => sameId(familyMbrId, holder));
  const said = messageOf(holder ? withWords(reply, t('This ABHA number is already registered.')) : reply);
  AppOkAlert(said + whose, () => {
    // She may have typed another number while the server was asked.
    if (isTaken && values.abhaNumber === abhaNumber) set({ abhaNumber: null });
  });
}
