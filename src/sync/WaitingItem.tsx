import { memo } from 'react';
import { StyleSheet, View } from 'react-native';

import { AppOkAlert, AppOkCancelAlert } from '@/base/alerts';
import { DateHelper } from '@/base/dates';
import { useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { AppText } from '@/components/theme/AppText';
import { radius, space, tone } from '@/components/theme/look';
import { actMeanwhile } from '@/records/acting';
import { sendAgain } from '@/records/attempts';
import { formOf } from '@/records/kinds';
import { waitingFor } from '@/records/needs';
import { readReason, reasonText, type Reason } from '@/records/reason';
import { nameOf } from '@/records/rows';
import { confirmArrived, discardRecord } from '@/records/save';
import { storedWorkers } from '@/records/workers';
import { allKinds, correctWaiting, isBuilt, paramsOfWaiting } from '@/routes';

import type { WaitingRecord } from './useWaiting';

interface Props {
  waiting: WaitingRecord;
  /** Why the last upload left it behind. */
  reason?: Reason;
  user: string;
  onSendAgain: () => void;
}

/** One record that waits: what it is, why it was not taken, and what can be done about it. */
export const WaitingItem = memo(function WaitingItem({ waiting, reason, user, onSendAgain }: Props) {
  const { t } = useLanguage();
  const { kind, rowKey, owner, record, enteredAt, refusal, asks, isEdit } = waiting;
  const form = formOf(kind, record);
  const why = refusal ? readReason(refusal) : reason && reasonText(reason);

  const isOver = asks === 'over';
  const mayBeThere = !!asks && !isOver && asks !== 'anyway';
  const mayCorrect = !mayBeThere && !isOver && !!record && !!form && isBuilt(form);

  // A new record of the wrong person can be taken back until its first request goes out.
  const neverSent = !refusal && !isEdit && !record?.unanswered;
  const discard = async () => {
    const others = isEdit ? [] : await waitingFor(allKinds(), kind, rowKey, user);
    const question = isEdit
      ? t('Your changes to this record will be lost. Delete them?')
      : t('This record is only on this phone. Delete it?');
    const lines = others.length > 0 ? [t('This cannot be sent without it:'), ...others] : [];
    // An upload may send it while she reads the question. What is over is never sent.
    const only = neverSent ? 'neverSent' : isOver ? undefined : 'refused';
    AppOkCancelAlert([question, ...lines].join('\n'), async () => {
      if (!(await discardRecord(kind, rowKey, user, only)))
        AppOkAlert(t('This record may have been sent already.'));
    });
  };
  const arrived = () =>
    AppOkCancelAlert(
      t('Is it really in your list? Then it will not be sent again.'),
      () => void confirmArrived(kind, rowKey, user),
    );
  const correct = async () => {
    if (!form || !record) return;
    // The opened form, and the lists behind it, work for the worker whose record it is.
    const worker =
      owner === user
        ? undefined
        : ((await storedWorkers().catch(() => [])).find(({ userCode }) => userCode === owner) ?? {
            userCode: owner,
          });
    correctWaiting(form, paramsOfWaiting(kind, record), actMeanwhile(worker));
  };
  const again = () => void sendAgain(kind, rowKey, user).then(onSendAgain);

  return (
    <View style={[styles.card, !!why && styles.refused]}>
      <AppText preset="HEADING_B_14" color="black" tx={nameOf(kind, record ?? {})} />
      <AppText
        preset="PARAGRAPH_2R_12"
        style={styles.entered}
        tx={t('Entered on {{date}}', { date: DateHelper.formatToDateAMPM(enteredAt) })}
      />
      {why ? <AppText preset="PARAGRAPH_2R_14" style={styles.why} tx={why} /> : null}
      {refusal || neverSent || mayCorrect ? (
        <View style={styles.buttons}>
          {asks && !isOver ? (
            <AppButton
              title={asks === 'anyway' ? t('Send all the same') : t('Send again')}
              kind="quiet"
              onPress={again}
              style={styles.button}
            />
          ) : null}
          {mayCorrect ? (
            <AppButton
              title={t('Correct')}
              kind="quiet"
              onPress={() => void correct()}
              style={styles.button}
            />
          ) : null}
          {asks === 'arrived' ? (
            <AppButton title={t('It is in my list')} kind="quiet" onPress={arrived} style={styles.button} />
          ) : null}
          {asks === 'unlisted' ? (
            <AppButton
              title={t('Leave it')}
              kind="quiet"
              onPress={() => void confirmArrived(kind, rowKey, user)}
              style={styles.button}
            />
          ) : null}
          {neverSent || (refusal && !mayBeThere) ? (
            <AppButton
              title={t('Delete')}
              kind="quiet"
              onPress={() => void discard()}
              style={styles.button}
            />
          ) : null}
        </View>
      ) : null}
    </View>
  );
});

const styles = StyleSheet.create({
  card: { padding: space.m, gap: space.xs, borderRadius: radius.m, backgroundColor: tone.surface },
  refused: { borderLeftWidth: 4, borderLeftColor: tone.wrong },
  entered: { color: tone.inkSoft },
  why: { color: tone.wrong },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: space.s, marginTop: space.xs },
  button: { flex: 1 },
});
