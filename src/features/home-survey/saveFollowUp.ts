import { t } from '@/base/texts';
import { acting } from '@/records/acting';
import { reasonText } from '@/records/reason';
import { saveRecord, type Editor, type Outcome } from '@/records/save';
import { sendRow } from '@/records/send';
import { startTrip } from '@/records/trip';
import { isConnectedToInternet } from '@/server/network';
import { visibleRow } from '@/store/road';

import { followedUp, homeSurvey } from './kinds';
import type { Survey } from './record';

/**
 * Saves a follow-up. A correction of its survey that still waits goes first, by itself: the request of the follow-up
 * leaves out what that one holds.
 */
export async function saveFollowUp(values: Survey, opened: Survey, editor?: Editor): Promise<Outcome> {
  const notSent = (reason: string): Outcome => ({
    state: 'refused',
    message: `${reason}\n${t('What you typed stays on this phone, also when you leave the form.')}`,
    staysInDraft: true,
  });
  const user = acting().user?.userCode ?? '';
  if (!(await isConnectedToInternet())) return notSent(t('This can only be saved with a network.'));
  const held = await visibleRow(homeSurvey, Number(values.id), user);
  if (held?.sync_status === 0) {
    const sent = await sendRow(startTrip(user), homeSurvey, held.rowKey);
    if (sent.state !== 'sent') {
      const first = t('Your earlier change of this survey could not be sent, and has to go first:');
      // What was refused, or asks her something, waits for her there.
      const place = sent.state === 'refused' ? [t('You find it under Sync Data.')] : [];
      return notSent([first, reasonText(sent.reason), ...place].join('\n'));
    }
  }
  return saveRecord(followedUp, values, { ...opened, rowKey: Number(opened.id), sync_status: 1 }, editor);
}
