import { memo, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { AppOkAlert, AppOkCancelAlert } from '@/base/alerts';
import { DateHelper } from '@/base/dates';
import { text, useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { useLoading } from '@/components/frames/Loader';
import { AppText } from '@/components/theme/AppText';
import { radius, space, tone } from '@/components/theme/look';
import { actMeanwhile } from '@/records/acting';
import { sendAgain } from '@/records/attempts';
import { formOf } from '@/records/kinds';
import { enteredFor, waitingFor } from '@/records/needs';
import { readReason, reasonText, type Reason } from '@/records/reason';
import { nameOf } from '@/records/rows';
import { confirmArrived, discardRecord, lookForEarlier } from '@/records/save';
import { offered, type Offer } from '@/records/standing';
import { toBeChecked } from '@/records/trip';
import { storedWorkers } from '@/records/workers';
import { allKinds, correctWaiting, isBuilt, paramsOfWaiting, saysClosed } from '@/routes';

import { isDue, type WaitingRecord } from './useWaiting';

interface Props {
  waiting: WaitingRecord;
  /** Why the last upload left it behind. */
  reason?: Reason;
  user: string;
  onSendAgain: () => void;
}

const deleteNew = {
  none: text('This record is only on this phone. Delete it?'),
  notFound: text(
    'The app cannot tell for certain whether your list has this record. If it has, the record stays there. Delete it from this phone?',
  ),
  changedSince: text(
    'The app cannot tell for certain whether your list has this record. If it has, the record stays there as you first sent it. What you have changed since then will be lost. Delete it from this phone?',
  ),
};
const deleteEdit = {
  none: text('Your changes to this record will be lost. Delete them?'),
  notFound: text(
    'The app cannot tell for certain whether the server has your changes. If it has, they stay there. Delete them from this phone?',
  ),
  changedSince: text(
    'The app cannot tell for certain whether the server has what you first sent. What you have changed since then was never sent, and will be lost. Delete all of that from this phone?',
  ),
};
const notLooked = text(
  'The server may have this record already. Before you delete it, the app has to look there: please try again when there is a network.',
);
const mayBeTwice = text(
  'The server may have this record already. Sent again, it may be there twice. Send it again?',
);
const mayBeListed = text('An earlier request for it got no answer: it may be in your list already.');

/** One record that waits: what it is, why it was not taken, and what can be done about it. */
export const WaitingItem = memo(function WaitingItem({ waiting, reason, user, onSendAgain }: Props) {
  const { t } = useLanguage();
  const { kind, rowKey, owner, ownerName = owner, record, enteredAt, refusal, standing, isEdit } = waiting;
  const [looking, during] = useLoading();
  const form = formOf(kind, record);
  // What it waited for during the upload may have gone since, and the record behind it.
  const left = reason && (standing === 'unanswered' ? t(toBeChecked) : reasonText(reason));
  // A question stays until a request goes out. Once she has answered it, she reads why none did.
  const [answered, setAnswered] = useState<string>();
  const why = refusal && !(left && refusal === answered) ? readReason(refusal) : left;
  const mayCorrect = !!record && !!form && isBuilt(form);
  const name = nameOf(kind, record ?? {});
  /** Names the record: an upload may have moved its card under her finger. */
  const ask = (question: string, onYes: () => void) =>
    AppOkCancelAlert(question, onYes, undefined, name || undefined);
  const isInDoubt = standing === 'refusedInDoubt' || standing === 'refusedUnlisted';

  const discard = async () => {
    const earlier = standing === 'over' ? 'none' : await during(() => lookForEarlier(kind, rowKey, user));
    if (earlier === 'arrived') {
      return AppOkAlert(t('The server has it: {{name}}', { name }));
    }
    if (earlier === 'notLooked') return AppOkAlert(t(notLooked));
    const others = isEdit ? [] : await waitingFor(allKinds(), kind, rowKey, user);
    const question = t((isEdit ? deleteEdit : deleteNew)[earlier]);
    const because = isEdit ? [] : await enteredFor(allKinds(), kind, rowKey, user);
    const lines = [
      ...(others.length > 0 ? [t('This cannot be sent without it:'), ...others] : []),
      ...(because.length > 0
        ? [t('This was entered because of it, and will still be sent:'), ...because]
        : []),
    ];
    // An upload may send it while she reads the question. What is over is never sent.
    const only = standing === 'neverSent' ? 'neverSent' : standing === 'over' ? undefined : 'refused';
    ask([question, ...lines].join('\n'), async () => {
      if (!(await discardRecord(kind, rowKey, user, only)))
        AppOkAlert(t('This record may have been sent already.'));
    });
  };
  const arrived = () =>
    ask(
      t('Is it really in your list? Then it will not be sent again.'),
      () => void confirmArrived(kind, rowKey, user),
    );
  const correct = async () => {
    if (!form || !record || saysClosed(kind)) return;
    // The opened form, and the lists behind it, work for the worker whose record it is.
    const worker =
      owner === user
        ? undefined
        : ((await storedWorkers().catch(() => [])).find(({ userCode }) => userCode === owner) ?? {
            userCode: owner,
          });
    correctWaiting(form, paramsOfWaiting(kind, record), actMeanwhile(worker));
  };
  const again = () => {
    setAnswered(refusal);
    void sendAgain(kind, rowKey, user).then(onSendAgain);
  };
  // The question that she has answered said what it means to send the record again, and is not there any more.
  const againAfterAll = () => ask(t(mayBeTwice), again);
  const buttons: Record<Offer, readonly [title: string, press: () => void]> = {
    sendAgain: [t('Send again'), standing === 'stays' || standing === 'found' ? againAfterAll : again],
    sendAllTheSame: [t('Send all the same'), again],
    correct: [t('Correct'), () => void correct()],
    isInList: [t('It is in my list'), arrived],
    leave: [t('Leave it'), () => void confirmArrived(kind, rowKey, user)],
    delete: [t('Delete'), () => void discard()],
  };
  const offers = offered[standing].filter((offer) => offer !== 'correct' || mayCorrect);

  return (
    <View style={[styles.card, !!why && isDue(waiting) && styles.refused]}>
      <AppText preset="HEADING_B_14" color="black" tx={nameOf(kind, record ?? {})} />
      <AppText
        preset="PARAGRAPH_2R_12"
        style={styles.entered}
        tx={t('Entered on {{date}}', { date: DateHelper.formatToDateAMPM(enteredAt) })}
      />
      {owner !== user ? (
        <AppText preset="PARAGRAPH_2R_14" color="text" tx={t('Entered for {{name}}', { name: ownerName })} />
      ) : null}
      {why ? (
        <AppText preset="PARAGRAPH_2R_14" style={isDue(waiting) ? styles.why : undefined} tx={why} />
      ) : null}
      {isInDoubt ? <AppText preset="PARAGRAPH_2R_14" color="text" tx={t(mayBeListed)} /> : null}
      {offers.length > 0 ? (
        <View style={styles.buttons}>
          {offers.map((offer) => (
            <AppButton
              key={offer}
              title={buttons[offer][0]}
              kind="quiet"
              busy={offer === 'delete' && looking}
              onPress={buttons[offer][1]}
              style={styles.button}
            />
          ))}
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
