// What has to be on the server before a record:
// those that it belongs to, with their numbers, and what must not come after it.
import { t, text } from '@/base/texts';
import { isRefused } from '@/server/api';
import { isPhoneKey, serverIdOf, unsentRows, type RecordRow } from '@/store/road';

import { isNothing } from './alike';
import type { AnyRecord, Need, RecordKind } from './kinds';
import { upToDate } from './lists';
import { copiedNow, namesPhoneKey, numbersOf, rowOfOwner, withCopied, withNumbers } from './needs';
import { reasonText } from './reason';
import { nameOf, readRecord, recordIn } from './rows';
import { inTime, keptForNow, refuse, staysForNow, stopAfter, type Sent, type Step, type Trip } from './trip';

/** `sendRow` of `send.ts`. It is handed over, since that file imports this one. */
type SendRow = (trip: Trip, kind: RecordKind, rowKey: number) => Promise<Sent>;

const notThere = text('The record that this one belongs to is not on the server yet.');
const deleted = text('The record that this one belongs to was deleted.');

/** Sends the records that have to be there before this one, and gives it their numbers. */
export async function sendWhatComesFirst(
  trip: Trip,
  kind: RecordKind,
  row: RecordRow,
  request: AnyRecord,
  sendRow: SendRow,
): Promise<Step<{ body: AnyRecord }>> {
  const linked = { ...request };
  for (const need of kind.needs ?? []) {
    const problem = await takeOver(trip, need, linked, row, sendRow);
    if (problem?.state === 'refused') return { ends: await refuse(kind, row, problem.reason) };
    if (problem) return { ends: problem };
  }
  const copying = row.copied
    ? renewOwners(trip, kind, row, linked).then(() => copiedNow(kind, row, linked, trip.user))
    : undefined;
  const copied = (copying && (await inTime(trip, copying))) ?? {};
  const body = withCopied(kind, await withNumbers(kind, linked, trip.user), copied);
  if (namesPhoneKey(kind, body)) return { ends: staysForNow(notThere) };
  const problem =
    (await sendAhead(trip, kind, body, sendRow)) ??
    (await sendEarlier(trip, kind, row.rowKey, body, sendRow));
  return problem ? { ends: problem } : { body };
}

/**
 * Brings the lists of those from which a record has copied: it may be hours since the phone has heard of them, and its
 * couple may belong to another household by now. A list that never comes holds back nothing that is new.
 */
async function renewOwners(
  { begunAt, isUpload }: Trip,
  { needs = [] }: RecordKind,
  { userCode }: RecordRow,
  request: AnyRecord,
): Promise<void> {
  const owners = needs.flatMap(({ kind, copies }) => (copies && kind.list ? kind : []));
  const coming = owners.map(async (owner) => {
    const renew = () => upToDate(owner, request, userCode, { begunAt, looksUp: true, isHurried: !isUpload });
    if ((await renew())?.isLost) await renew();
  });
  await Promise.all(coming);
}

/**
 * Sends the record that this one belongs to, where only this phone knows it, and takes over its numbers. One that the
 * server has is not waited for, whatever becomes of its correction.
 */
async function takeOver(
  trip: Trip,
  need: Need<AnyRecord>,
  body: AnyRecord,
  { rowKey, userCode }: RecordRow,
  sendRow: SendRow,
): Promise<Sent | undefined> {
  const { kind, link } = need;
  if (!isPhoneKey(body[link]) && !lacksNumbers(need, body)) return undefined;
  const key = Number(body[link]);
  const row = await rowOfOwner(need, key, trip.user);
  let owner = (row && recordIn(row)) ?? {};
  let numbers = await numbersOf(need, key, trip.user);
  if (!numbers && row?.sync_status === 0 && !Number(owner.id)) {
    const sent = await sendFirst(trip, kind, row, sendRow);
    if (sent.state !== 'sent') return sent;
    owner = sent.record;
    numbers = await numbersOf(need, key, trip.user);
  }
  const lacks = (field: string) => isNothing(numbers?.[field]);
  if (!numbers || (need.takesAll && Object.keys(need.takes).some(lacks))) {
    // The answer to a save may tell the id alone: the other numbers stand in the server's list. After a sign-out the
    // phone has no copy that tells which record it is.
    const named = Object.entries(need.takes).map(([field, source]) => [source, body[field]]);
    const problem = await readNumbers(
      trip,
      kind,
      { ...Object.fromEntries(named), ...owner },
      userCode,
      `${rowKey}/${link}`,
    );
    if (problem) return problem;
    numbers = (await numbersOf(need, key, trip.user)) ?? numbers;
  }
  if (!numbers && !row && !(await serverIdOf(kind, key))) {
    return { state: 'refused', reason: { message: deleted } };
  }
  if (!numbers) return staysForNow(notThere);
  Object.assign(body, numbers);
  return undefined;
}

/** Whether a new record was entered when the phone knew the id alone of the one that it belongs to. */
const lacksNumbers = ({ link, takes, takesAll }: Need<AnyRecord>, body: AnyRecord): boolean =>
  !!takesAll &&
  !Number(body.id) &&
  takes[link] === 'id' &&
  !isNothing(body[link]) &&
  Object.keys(takes).some((field) => isNothing(body[field]));

/**
 * Reads a list for the numbers in it. In an upload, all that wait for them are put off until it is read once for all.
 */
async function readNumbers(
  trip: Trip,
  kind: RecordKind,
  owner: AnyRecord,
  worker: string,
  whoWaits: string,
): Promise<Sent | undefined> {
  if (trip.isUpload && !trip.isDue.has(whoWaits)) {
    trip.putOff.add(whoWaits);
    return { state: 'waiting', reason: { message: notThere }, isPutOff: true };
  }
  const since = trip.isUpload ? trip.roundAt : Infinity;
  const failure = await upToDate(kind, owner, worker, { since, begunAt: trip.roundAt, looksUp: true });
  if (!failure || isRefused(failure.reply)) return undefined;
  const stop = stopAfter(failure.reply);
  return { state: 'waiting', reason: { message: stop ? failure.message : keptForNow }, stop };
}

/** Sends a record that has to be there before another, which waits where it does not get there. */
async function sendFirst(trip: Trip, kind: RecordKind, row: RecordRow, sendRow: SendRow): Promise<Sent> {
  const sent = await sendRow(trip, kind, row.rowKey);
  if (sent.state === 'sent') return sent;
  // Of the record that waits behind it, no request has gone out: nobody is to read that it may have arrived.
  if (sent.state === 'waiting' && sent.untold !== 'record') return sent;
  const name = nameOf(kind, readRecord(row.json) ?? {});
  const message = t('Waits for {{name}}: {{reason}}', { name, reason: reasonText(sent.reason) });
  return { ...sent, state: 'waiting', reason: { message } };
}

/** Sends what must not reach the server after this record. */
async function sendAhead(
  trip: Trip,
  { after }: RecordKind,
  body: AnyRecord,
  sendRow: SendRow,
): Promise<Sent | undefined> {
  for (const { kind, when } of after?.(body) ?? []) {
    for (const row of await unsentRows(kind, trip.user)) {
      const other = await withNumbers(kind, readRecord(row.json) ?? {}, trip.user);
      if (!when(other, readRecord(row.madeFrom) ?? undefined)) continue;
      const sent = await sendFirst(trip, kind, row, sendRow);
      if (sent.state !== 'sent') return sent;
    }
  }
  return undefined;
}

/** Sends what was entered earlier of the same woman or child, where the server numbers her records as they come. */
async function sendEarlier(
  trip: Trip,
  kind: RecordKind,
  rowKey: number,
  body: AnyRecord,
  sendRow: SendRow,
): Promise<Sent | undefined> {
  const { numberedBy } = kind;
  if (!numberedBy || !isPhoneKey(rowKey) || isNothing(body[numberedBy])) return undefined;
  const queued = trip.queued.get(kind.entity) ?? newRows(kind, trip.user);
  trip.queued.set(kind.entity, queued);
  for (const [key, earlier] of await queued) {
    if (key >= rowKey) break;
    if (isPhoneKey(earlier.record[numberedBy]))
      earlier.record = await withNumbers(kind, earlier.record, trip.user);
    if (String(earlier.record[numberedBy]) !== String(body[numberedBy])) continue;
    // Those of another sort stand in no order with it, as a campaign visit beside the surveys. But a survey that tells of
    // illnesses is one, also where it names children of the campaign.
    const isAlone = [earlier.record, body].some((one) => !kind.parts?.(one)?.length);
    if (isAlone && kind.sortOf?.(earlier.record) !== kind.sortOf?.(body)) continue;
    const sent = await sendFirst(trip, kind, earlier.row, sendRow);
    if (sent.state !== 'sent') return sent;
  }
  return undefined;
}

async function newRows(kind: RecordKind, user: string) {
  const rows = (await unsentRows(kind, user)).filter(({ rowKey }) => isPhoneKey(rowKey));
  return new Map(rows.map((row) => [row.rowKey, { row, record: readRecord(row.json) ?? {} }]));
}
