import { text } from '@/base/texts';
import { isAadhaarNumber } from '@/server/aadhaar';
import { ANOTHER_DEVICE, fieldsOf, isRefused, isSilent, isTurnedDown, type ApiReply } from '@/server/api';
import { isLongSince, longWait, timeLimit, whenItLeaves } from '@/server/client';
import { signedInUserCode } from '@/server/session';
import {
  giveId,
  isPhoneKey,
  noteAttempt,
  serverCopiesOf,
  serverCopyOf,
  visibleRow,
  type RecordRow,
} from '@/store/road';

import { isAlike, isNothing } from './alike';
import { BEGAN } from './answers';
import { askUncompared } from './askAbout';
import {
  asAccepted,
  attempt,
  attemptOfNew,
  endAttempt,
  hasGoneOut,
  mayBeAtWork,
  mayHaveArrived,
  noteSent,
  questionAbout,
  readAttempt,
  rowName,
  settleRow,
  type Going,
} from './attempts';
import { sendWhatComesFirst } from './before';
import { echoOf } from './compare';
import { lacksRows } from './corrections';
import { hasFailedForLong } from './failing';
import { identityOf, type AnyRecord, type RecordKind } from './kinds';
import { listsAfter, listWith, recordsChanged, tellLists, upToDate } from './lists';
import { wasListed } from './loaded';
import { copiedIn, withNumbers } from './needs';
import { isOnPlan, layOverNewest, type Seen } from './overNewest';
import { refusalOf } from './reason';
import { cameLast, hasBeen, isRecent, lastDecision, noteChange, readAt, type ListFailure } from './recent';
import { acceptedRecord, bodyToSend, isRefusal } from './request';
import { readRecord, rowOf, withGivenNumbers } from './rows';
import {
  follow,
  inTime,
  keptForNow,
  refuse,
  startTrip,
  staysForNow,
  staysUnanswered,
  stopAfter,
  toBeChecked,
  type Sent,
  type Step,
  type Trip,
} from './trip';

/** Looks whether a record has arrived whose answer was lost, and sends nothing. */
export async function lookFor(kind: RecordKind, rowKey: number, user: string): Promise<Sent> {
  const trip: Trip = { ...startTrip(user), onlyLooks: true };
  const found = await sendRow(trip, kind, rowKey);
  void follow(trip);
  return found;
}

// The same record is never on its way twice, whoever sends it.
const underWay = new Map<string, Promise<unknown>>();

/** Sends an unsent row, and before it the records that it belongs to. */
export function sendRow(trip: Trip, kind: RecordKind, rowKey: number): Promise<Sent> {
  const name = `${kind.entity}/${rowKey}`;
  const known = trip.sent.get(name);
  if (known) return known;
  const queue = rowName(kind, rowKey);
  if (trip.last?.has(queue)) return Promise.resolve({ ...staysUnanswered(), isPutOff: 'last' });
  const before = underWay.get(queue) ?? Promise.resolve();
  const sending = before
    .then(() => send(trip, kind, rowKey))
    // Only the phone's own store fails here, when it is full or unreadable.
    .catch((error): Sent => staysForNow(error instanceof Error ? error.message : ''))
    .then((outcome) => {
      if (outcome.state === 'waiting' && outcome.isPutOff) trip.sent.delete(name);
      return outcome;
    })
    .finally(() => {
      if (underWay.get(queue) === sending) underWay.delete(queue);
    });
  underWay.set(queue, sending);
  trip.sent.set(name, sending);
  return sending;
}

/** Notes what a record that the server has taken may have changed there. */
function outdate(trip: Trip, kind: RecordKind, record: AnyRecord, { rowKey, userCode: worker }: RecordRow) {
  const [own, ...others] = listsAfter(kind, record, worker);
  const names = others.map(({ name }) => name);
  noteChange(`${kind.entity}/${rowKey}`, names);
  // The screens fetch the list of a `serverOnly` kind themselves.
  for (const list of kind.serverOnly && record.id ? others : [own!, ...others])
    trip.outdated.set(list.name, list.refresh);
}

/** Whether the list that was requested at that time came without the record under an edit. */
async function hasLeftList(kind: RecordKind, row: RecordRow, requestedAt: number): Promise<boolean> {
  if (!kind.list || kind.partial || kind.harmlessTwice || !row.madeFrom || isPhoneKey(row.rowKey))
    return false;
  // Each list that holds the record renews the copy of it on the phone.
  const copy = await serverCopyOf(kind, row.rowKey);
  return !copy || copy.createdAt.getTime() < requestedAt;
}

/** Brings the list of an edit from an open form, where that may not have shown her the record as it is by now. */
async function renewFor(kind: RecordKind, row: RecordRow, record: AnyRecord, openedAt: number) {
  const copy = await serverCopyOf(kind, row.rowKey);
  // A list brings the details of a record only while that waits, so what her form read goes by its own age.
  const areOldDetails = !!kind.details && !isRecent(openedAt);
  // A list that holds some of the records alone may have come without this one.
  const isLeftOut =
    !!kind.partial && !!copy && ![copy.createdAt.getTime(), readAt(kind, record)].some(isRecent);
  const isOldCopy =
    areOldDetails ||
    isLeftOut ||
    copy?.createdAt.getTime() === 0 ||
    (!!copy && lacksRows(kind, readRecord(copy.json) ?? {}, readRecord(row.madeFrom) ?? {}));
  const since = isOldCopy || isOnPlan(kind, row) ? Infinity : undefined;
  const failure = await upToDate(kind, record, row.userCode, { since, openedAt });
  if (!failure) await lookForDecision(kind, row, record, openedAt);
  return failure;
}

/**
 * Brings the list where it is older than a decision of which the bell has told. That may be one on another record: where
 * the list does not come, or not in time, the edit goes as it would have without the bell.
 */
async function lookForDecision(
  kind: RecordKind,
  { userCode }: RecordRow,
  record: AnyRecord,
  openedAt: number,
) {
  const decidedAt = lastDecision(kind, userCode);
  // A time that is still to come is that of a clock which was set back since.
  if (!decidedAt || !hasBeen(decidedAt)) return;
  const looked = upToDate(kind, record, userCode, { since: decidedAt, openedAt });
  let timer: ReturnType<typeof setTimeout> | undefined;
  await Promise.race([looked, new Promise((resolve) => (timer = setTimeout(resolve, longWait())))]);
  clearTimeout(timer);
}

/** What the list tells with which a record is compared before it goes. */
interface Compared {
  /** The row as it is after that. */
  row: RecordRow;
  /** Why the list did not come. */
  failure?: ListFailure;
  /** It came without the record. */
  hasLeft: boolean;
  /** When it was requested. */
  requestedAt: number;
}

/**
 * Brings the list in which a record stands, and ends the way where that has to come first. Gives nothing where the
 * record need not be compared any more, or its open form has just shown it.
 */
async function compareWithList(
  trip: Trip,
  kind: RecordKind,
  before: RecordRow,
): Promise<Step<Compared> | undefined> {
  const record = await withNumbers(kind, readRecord(before.json) ?? {}, trip.user);
  if (!before.attempt && !Number(record.id)) return undefined;
  const { justTyped } = trip;
  const isJustTyped =
    !hasGoneOut(before) && justTyped?.kind.entity === kind.entity && justTyped.rowKey === before.rowKey;
  const listAt = () => cameLast(kind, record, before.userCode);
  const knownAt = listAt();
  const renew = () => upToDate(kind, record, before.userCode, { since: trip.begunAt, begunAt: trip.begunAt });
  const startedAt = Date.now();
  const problem = await (isJustTyped ? renewFor(kind, before, record, justTyped.openedAt) : renew());
  // Where the line broke at once, the next request may bring it. Else a record that alone waits for the list would wait
  // for the next upload.
  const mayComeNow = problem?.isLost && trip.isUpload && !isLongSince(startedAt);
  const failure = mayComeNow ? await renew() : problem;
  const isUntold = !!failure && !isRefused(failure.reply);
  if (isUntold) {
    const stop = stopAfter(failure.reply);
    const { name } = listWith(kind, record, before.userCode);
    const asks = !stop && ((await hasFailedForLong(name)) || (isJustTyped && justTyped.needsNetwork));
    if (!asks || trip.onlyLooks) {
      const untold = mayHaveArrived(before) ? 'record' : 'list';
      const message = stop ? failure.message : untold === 'record' ? toBeChecked : keptForNow;
      return { ends: { state: 'waiting', reason: { message }, stop, untold, isSilent: failure.isSilent } };
    }
  }
  const row = await visibleRow(kind, before.rowKey, trip.user);
  if (row?.sync_status !== 0) return undefined;
  // A record that only a report shows is in no list: from its open form it goes without a comparison.
  const cameAt = !isJustTyped || listAt() > knownAt ? listAt() : 0;
  const hasLeft = await hasLeftList(kind, row, cameAt);
  const isGone = failure ? failure.isEmpty : hasLeft;
  if (isJustTyped && !isUntold && !(isGone && wasListed(kind, record))) return undefined;
  return { row, failure, hasLeft, requestedAt: listAt() };
}

/**
 * Sees what the server has by now of a record that was sent before, or of an edit made on an old copy, and asks her
 * where that does not tell. Gives `early` while the server may still be at work on the last request.
 */
async function lookFirst(
  trip: Trip,
  kind: RecordKind,
  before: RecordRow,
): Promise<Sent | 'early' | undefined> {
  const compared = await compareWithList(trip, kind, before);
  if (!compared) return undefined;
  if ('ends' in compared) return compared.ends;
  if (trip.onlyLooks) return 'early';
  const { row, failure, hasLeft, requestedAt } = compared;
  const doubt = questionAbout(kind, row, !failure || failure.isEmpty);
  if (doubt) return refuse(kind, row, doubt);
  // Without a list nothing tells whether an edit has arrived, and what was decided on it since.
  const isUnlisted = !kind.list && hasGoneOut(row) && !kind.harmlessTwice;
  // A record that the server has planned is no edit. While it is the only one, the server may refuse the list.
  const isPlan = !row.madeFrom && !row.attempt;
  const isMissing = !!failure && !(isPlan && isTurnedDown(failure.reply));
  if (!attemptOfNew(row) && (isMissing || isUnlisted || hasLeft)) {
    const question = await askUncompared(trip, kind, row, failure);
    if (question) return question;
  }
  return (await mayBeAtWork(kind, row, failure ? trip.begunAt : requestedAt)) ? 'early' : undefined;
}

/** Sends a row: each step may find that the record need not go, or cannot yet. */
async function send(trip: Trip, kind: RecordKind, rowKey: number, isSecond = false): Promise<Sent> {
  const startedAt = Date.now();
  const seen = await seeIfThere(trip, kind, rowKey);
  if ('ends' in seen) return seen.ends;
  const { row } = seen;
  const laid = await layOverNewest(trip, kind, seen);
  if ('ends' in laid) return laid.ends;
  if ('there' in laid) return accept(trip, kind, row, laid.there);
  const linked = await sendWhatComesFirst(trip, kind, row, laid.body, sendRow);
  if ('ends' in linked) return linked.ends;
  // What follows from the worker's other records, as the number of an antenatal visit.
  const last = await kind.amongOthers?.(
    linked.body,
    () => recordsByNow(trip, kind, row),
    (readRecord(row.madeFrom) ?? readRecord(row.copied))?.[BEGAN] as AnyRecord | undefined,
  );
  const body = await bodyToSend(kind, last ?? linked.body);
  if (!body) return staysForNow(body === null ? keptForNow : notYetEncrypted);
  // The phone may have been put away since. Then others may have corrected the record, and it is compared once more,
  // but not a third time: on a slow line it would never go.
  if (!isSecond && !isRecent(startedAt)) return send(trip, kind, rowKey, true);
  const reply = await makeRequest(trip, kind, row, { ...laid, body });
  return settle(trip, kind, row, body, reply);
}

/** Reads the row, after a look whether the server has it by now. */
async function seeIfThere(trip: Trip, kind: RecordKind, rowKey: number): Promise<Step<Seen>> {
  let row = await visibleRow(kind, rowKey, trip.user);
  let isEarly = false;
  if (row?.sync_status === 0 && (row.attempt || Number(readRecord(row.json)?.id))) {
    const seen = await lookFirst(trip, kind, row);
    if (typeof seen === 'object') return { ends: seen };
    isEarly = seen === 'early';
    row = await visibleRow(kind, rowKey, trip.user);
  }
  if (!row || !kind.save) return { ends: staysForNow(text('This record is no longer on this phone.')) };
  const record = readRecord(row.json);
  if (!record) return { ends: await refuse(kind, row, { message: unreadable }) };
  return row.sync_status === 0 ? { row, record, isEarly } : { ends: { state: 'sent', record } };
}

/** A worker's records as the server has them by now, give or take ten minutes; nothing where it does not tell. */
async function recordsByNow(
  trip: Trip,
  kind: RecordKind,
  { json, userCode }: RecordRow,
): Promise<AnyRecord[] | undefined> {
  const came = upToDate(kind, readRecord(json) ?? {}, userCode, {
    begunAt: trip.begunAt,
    looksUp: true,
    isHurried: !trip.isUpload,
  }).then((failure) => !failure || failure.isEmpty);
  if (!(await inTime(trip, came))) return undefined;
  return (await serverCopiesOf(kind, { userCode })).flatMap<AnyRecord>((copy) => readRecord(copy.json) ?? []);
}

/** Makes the request, and notes it until its answer is there. */
async function makeRequest(trip: Trip, kind: RecordKind, row: RecordRow, going: Going): Promise<ApiReply> {
  const save = (trip.isUpload && kind.upload) || kind.save!;
  // An edit made while the record was on its way stands on the request that was accepted.
  const madeFrom = readRecord(row.madeFrom);
  const sent = readAttempt(row)?.lost.map(({ body }) => body) ?? [];
  const earlier = [...(madeFrom ? [madeFrom] : []), ...sent];
  // Until its answer is there, the server may do its work at any moment.
  const others = listsAfter(kind, going.body, row.userCode).slice(1);
  noteChange(
    `${kind.entity}/${row.rowKey}`,
    others.map(({ name }) => name),
    Date.now() + timeLimit.plain,
  );
  const reply = await attempt(kind, row, going, async (noteBody) => {
    // Somebody else may have signed in meanwhile, under whose name the record must not go.
    if ((await signedInUserCode()) !== trip.user) return { message: ANOTHER_DEVICE };
    const query = { userCode: trip.user, [whenItLeaves]: noteBody };
    return (earlier.length > 0 && kind.saveAgain?.(query, going.body, earlier)) || save(query, going.body);
  });
  // With the request went what the row had been refused for, or what she was asked.
  if (row.refusal) tellLists(kind, row.rowKey);
  return reply;
}

/** It does not say "try again": she would enter the record once more, though the phone keeps it. */
const notYetEncrypted = text(
  'The Aadhaar number could not be encrypted just now. This record is kept on this phone: press "Sync Data" later.',
);
const unreadable = text('This record cannot be read.');

/** Keeps a record as the server has taken it, or has had it already. */
async function accept(
  trip: Trip,
  kind: RecordKind,
  row: RecordRow,
  taken: AnyRecord,
  reply?: ApiReply,
): Promise<Sent> {
  const { rowKey, userCode } = row;
  // Neither the request nor its answer need tell the numbers that the server once gave.
  const record = withGivenNumbers(taken, (await serverCopyOf(kind, rowKey))?.json);
  const serverId = Number(record.id) || null;
  await settleRow(kind, rowKey, {
    sentJson: row.json,
    went: copiedIn(kind, row, taken),
    values: rowOf(kind, record, userCode),
    serverId,
    asAccepted,
  });
  outdate(trip, kind, record, row);
  (await trip.queued.get(kind.entity))?.delete(rowKey);
  if (trip.whenSent) {
    trip.whenSent(kind, userCode);
    tellLists(kind, rowKey);
  } else {
    await recordsChanged(kind, { worker: userCode, user: trip.user }, { ...record, rowKey });
  }
  return { state: 'sent', record, reply };
}

/** Reads the reply, and keeps what it says with the record. */
async function settle(
  trip: Trip,
  kind: RecordKind,
  row: RecordRow,
  body: AnyRecord,
  reply: ApiReply,
): Promise<Sent> {
  const { status } = fieldsOf(reply);
  const accepted = acceptedRecord(kind, body, reply);
  if (accepted) {
    // The list will tell the Aadhaar number, and the answer has its cipher alone. What is entered of the woman until
    // the list comes takes the number from here.
    const typed = readRecord(row.json) ?? {};
    const number = kind.aadhaar?.map((name) => typed[name]).find(isAadhaarNumber);
    if (number && isNothing(accepted.aadharNo)) accepted.aadharNo = number;
    noteSent(kind, row);
    return accept(trip, kind, row, accepted, reply);
  }

  const stop = stopAfter(reply);
  if (stop || isRefusal(kind, reply)) {
    // This request has left nothing on the server; an earlier one may have.
    await noteAttempt(kind, row.rowKey, row.attempt);
    if (stop) return { state: 'waiting', reason: refusalOf(reply), stop };
    const other = await takenBy(kind, row, body);
    if (other && kind.isFilledIn && !kind.needsNetwork?.(body)) {
      // She is asked which of them is to stay.
      await giveId(kind, row.rowKey, Number(other.id));
      return send(trip, kind, row.rowKey);
    }
    return refuse(kind, row, { ...refusalOf(reply), hint: other && takenMeanwhile });
  }
  // The answer was lost, or the server is in trouble: it may have the record all the same. Only an answer of its own
  // shows that the request has ended.
  if (status === 'OK' || Number(status) === 500) await endAttempt(kind, row.rowKey, trip.user);
  // From now on it may be there: nobody is to read that it was not sent, or to delete it.
  tellLists(kind, row.rowKey);
  return isSilent(reply) ? { ...staysUnanswered(), unanswered: 'silent' } : staysUnanswered();
}

const takenMeanwhile = text('Your list has this record by now. Open it there, and add what is missing.');

/** What somebody else has entered in a record's place, where the server takes one alone and she can open that. */
async function takenBy(
  kind: RecordKind,
  { userCode }: RecordRow,
  body: AnyRecord,
): Promise<AnyRecord | undefined> {
  const names = identityOf(kind, body);
  if (!kind.single || !kind.form || Number(body.id) || (await listWith(kind, body, userCode).refresh()))
    return undefined;
  const copies = await serverCopiesOf(kind, { userCode });
  return copies
    .map(({ json }) => echoOf(kind, readRecord(json) ?? {}))
    .find((listed) => names.every((name) => isAlike(body[name], listed[name])));
}
