import { AppOkAlert } from '@/base/alerts';
import { publish, subscribe, type Topics } from '@/base/events';
import { t } from '@/base/texts';
import { showToast } from '@/base/toast';
import { kinds } from '@/features/kinds';
import { sendFiles } from '@/records/files';
import type { RecordKind } from '@/records/kinds';
import { isLeftBehind, withNumbers } from '@/records/needs';
import { reasonText } from '@/records/reason';
import { nameOf, readRecord } from '@/records/rows';
import { sendRow } from '@/records/send';
import { follow, startTrip, type Sent } from '@/records/trip';
import { lastAnswer, timeLimit } from '@/server/client';
import { isConnectedToInternet } from '@/server/network';
import { signedInUserCode } from '@/server/session';
import type { LoginData } from '@/state';
import type { RecordRow } from '@/store/road';

import { uploadAll, waitingRecords } from './upload';

interface Fate {
  name: string;
  sent: Sent;
}

/** Names the woman or member whose records of a kind go one after the other; blank where they need not. */
async function orderOf(kind: RecordKind, row: RecordRow, user: string): Promise<string> {
  if (!kind.numberedBy) return '';
  const record = await withNumbers(kind, readRecord(row.json) ?? {}, user);
  return `${kind.entity}/${String(record[kind.numberedBy])}`;
}

/**
 * Looks once more for the records whose answer was lost, and sends again what a complete list lacks. What could not go
 * before them, as the couple of a household or the next survey of a member, follows. What she is to be asked about stands
 * on Sync Data.
 */
export async function settleUnanswered(some: readonly RecordKind[], user: string): Promise<Fate[]> {
  const fates: Fate[] = [];
  const { outdated, begunAt } = startTrip(user);
  let isSilent = false;
  const gone = new Set<string>();
  for (const { kind, row } of await waitingRecords(some, user)) {
    const order = await orderOf(kind, row, user);
    const goesNow = row.attempt || gone.has(order) || (await isLeftBehind(kind, row, user));
    if (row.refusal || !goesNow) continue;
    if ((await signedInUserCode()) !== user) break;
    const sent = await sendRow({ ...startTrip(user), outdated, isUpload: true }, kind, row.rowKey);
    isSilent = sent.state === 'waiting' && lastAnswer.at < begunAt;
    const isEarly = sent.state === 'waiting' && sent.unanswered;
    if (!isEarly) fates.push({ name: nameOf(kind, readRecord(row.json) ?? {}), sent });
    if (sent.state !== 'sent') continue;
    if (order) gone.add(order);
    publish('SERVER_CHANGED', undefined);
  }
  void follow({ outdated }, some);
  // Files also follow records that an open list has found meanwhile. A silent server would hold up each for ten minutes.
  if (!isSilent) await sendFiles(some, user);
  return fates;
}

function tell(fates: readonly Fate[]): void {
  const lines = fates.map(({ name, sent }) =>
    sent.state === 'sent'
      ? t('The server has it: {{name}}', { name })
      : sent.state === 'refused'
        ? `${name}: ${reasonText(sent.reason)}`
        : t('Not known yet whether it has arrived: {{name}}. It stays on this phone.', { name }),
  );
  if (fates.some(({ sent }) => sent.state === 'refused')) {
    AppOkAlert([...lines, t('You find it under Sync Data.')].join('\n'));
  } else if (lines.length > 0) showToast(lines.join('\n'));
}

/** When the server can be at work no longer on what it did not answer, the app looks again and tells her. */
export function followUnanswered({ userCode }: LoginData): () => void {
  const timers: ReturnType<typeof setTimeout>[] = [];
  /** What is due, and cannot be seen before the network is back. */
  const due = new Set<() => Promise<unknown>>();
  /** After a sign-out nothing more is asked, and nobody else reads what a look under way has found. */
  let hasLeft = false;
  const lookNow = async (look: () => Promise<unknown>) => {
    const isOnline = await isConnectedToInternet();
    if (hasLeft) return;
    if (isOnline) await look();
    else due.add(look);
  };
  /** One after the other: what the first has found, the next does not tell again. */
  const lookAtDue = async () => {
    const looks = [...due];
    due.clear();
    for (const look of looks) await lookNow(look).catch(console.warn);
  };
  const later = (look: () => Promise<unknown>) =>
    void timers.push(setTimeout(() => void lookNow(look).catch(console.warn), timeLimit.plain + 1000));
  const lookLater = ({ isUpload }: Topics['UNANSWERED']) =>
    later(async () => {
      const fates = await settleUnanswered(kinds, userCode);
      if (hasLeft) return;
      tell(fates);
      // A silent server has ended the upload that she began: it goes on.
      if (isUpload && fates.some(({ sent }) => sent.state === 'sent')) await uploadAll(kinds, userCode);
    });
  // A request may have been on its way when the app was last ended.
  lookLater({ isUpload: false });
  const stops = [
    subscribe('UNANSWERED', lookLater),
    subscribe('ONLINE_INITIATED', () => void lookAtDue()),
    subscribe('LOOK_LATER', (look) =>
      later(() => look().then((fate) => fate && !hasLeft && AppOkAlert(fate))),
    ),
  ];
  return () => {
    hasLeft = true;
    for (const stop of stops) stop();
    timers.forEach(clearTimeout);
  };
}
