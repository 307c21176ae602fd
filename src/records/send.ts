import { t, text } from '@/base/texts';
import { withOnly } from '@/base/values';
import { isAadhaarNumber } from '@/server/aadhaar';
import {
  ANOTHER_DEVICE,
  fieldsOf,
  isOffline,
  isRefused,
  isSentAway,
  isSignedOut,
  isSilent,
  isTurnedDown,
  type ApiReply,
} from '@/server/api';
import { timeLimit, whenItLeaves } from '@/server/client';
import { signedInRole, signedInUserCode } from '@/server/session';
import {
  giveId,
  noteAttempt,
  refuseRow,
  serverCopiesOf,
  serverCopyOf,
  serverIdOf,
  unsentRows,
  visibleRow,
  type RecordRow,
} from '@/store/road';

import { isAlike, isNothing } from './alike';
import {
  asAccepted,
  attempt,
  attemptOfEdit,
  attemptOfNew,
  endAttempt,
  hasGoneOut,
  mayBeAtWork,
  mayHaveArrived,
  noteQuestion,
  noteSent,
  questionAbout,
  readAttempt,
  rowName,
  settleRow,
  type Going,
} from './attempts';
import { isRejected, rejectRemark } from './chain';
import { echoOf } from './compare';
import { afterLost, BEGAN, lacksRows, laidOver, type Copies, type Laid, type Lost } from './corrections';
import {
  decidedSince,
  decisionOn,
  isAnotherPerson,
  isOnlyOfDecided,
  markOf,
  rowsDecidedSince,
} from './decisions';
import { hasFailedForLong } from './failing';
import { identityOf, type AnyRecord, type Need, type RecordKind } from './kinds';
import {
  cameLast,
  copyWithBlanks,
  followLists,
  listsAfter,
  listWith,
  noteChange,
  readAt,
  recordsChanged,
  tellLists,
  upToDate,
  wasListed,
} from './lists';
import {
  copiedIn,
  copiedNow,
  isPhoneKey,
  namesPhoneKey,
  numbersOf,
  rowOfOwner,
  withCopied,
  withNumbers,
} from './needs';
import { correctedByBoth, keepReason, reasonText, refusalOf, rejectedMeanwhile, type Reason } from './reason';
import { isRecent } from './recent';
import { acceptedRecord, bodyToSend, isRefusal } from './request';
import { dayOf, nameOf, readRecord, recordIn, rowOf, withGivenNumbers, withoutDecision } from './rows';

/** Why no further record would fare better just now. */
type Stop = 'offline' | 'busy' | 'signedOut';

function stopAfter(reply: ApiReply | undefined): Stop | undefined {
  if (isSignedOut(reply)) return 'signedOut';
  if (isSentAway(reply)) return 'busy';
  return isOffline(reply) ? 'offline' : undefined;
}

/** What became of a record that was to be sent. */
export type Sent =
  | { state: 'sent'; record: AnyRecord; reply?: ApiReply }
  /** The server has said no, or she is to be asked first. It waits with the reason, and each upload tries it again. */
  | { state: 'refused'; reason: Reason }
  /** The record waits for a later attempt. */
  | {
      state: 'waiting';
      reason: Reason;
      stop?: Stop;
      /** What the server has not told: whether it has the record, or only the list with which an edit is compared. */
      untold?: 'record' | 'list';
      /** The request went out and may have arrived: the line was cut, or the server was silent for a minute. */
      unanswered?: 'cut' | 'silent';
      /** Nothing went out: its turn comes again in the same trip, once a list was read for all that wait for it. */
      isPutOff?: true;
    };

/** One occasion of sending: a press on "Save", or an upload. A record is sent at most once in it. */
export interface Trip {
  /** The signed-in user. */
  readonly user: string;
  readonly sent: Map<string, Promise<Sent>>;
  /** When it began, and its present round: lists that were asked for since then will do. */
  readonly begunAt: number;
  roundAt: number;
  /** For each table whose records the server numbers as they come, the new ones that are still to be sent. */
  readonly queued: Map<string, Promise<Map<number, { row: RecordRow; record: AnyRecord }>>>;
  /** The record whose form is open, where it has not waited. Without a network its save would have kept nothing. */
  readonly justTyped?: { kind: RecordKind; rowKey: number; needsNetwork: boolean; openedAt: number };
  /** The trip sends all that waits, not the record of one form. */
  readonly isUpload?: true;
  /** Who was put off in this round of an upload, for numbers that stand in a list alone: "key/link". */
  readonly putOff: Set<string>;
  /** Who was put off in an earlier round, so that the list may be read now. */
  readonly isDue: Set<string>;
  /** Over once the save from an open form has waited long enough for lists in which it only looks something up. */
  patience?: Promise<void>;
  /** The lists that are out of date since the server has taken a record. `follow` fetches them. */
  readonly outdated: Map<string, () => Promise<unknown>>;
  /** Nothing is sent: the trip only sees whether a record has arrived whose answer was lost. */
  readonly onlyLooks?: true;
  /** Takes the place of `recordsChanged` after each record, for a caller who does that once for all. */
  readonly whenSent?: (kind: RecordKind, worker: string) => void;
}

export const startTrip = (user: string, justTyped?: Trip['justTyped']): Trip => ({
  user,
  justTyped,
  begunAt: Date.now(),
  roundAt: Date.now(),
  sent: new Map(),
  queued: new Map(),
  putOff: new Set(),
  isDue: new Set(),
  outdated: new Map(),
});

/** Fetches what follows from the records of a trip: each list once, however many of them were sent. */
export function follow(
  { outdated }: Pick<Trip, 'outdated'>,
  kinds: readonly RecordKind[] = [],
): Promise<void> {
  const lists = new Map(outdated);
  outdated.clear();
  return lists.size > 0 || kinds.length > 0 ? followLists(lists, kinds) : Promise.resolve();
}

/** Begins the round of an upload in which those that were put off have their turn. */
export function startRound(trip: Trip): void {
  for (const one of trip.putOff) trip.isDue.add(one);
  trip.putOff.clear();
  trip.roundAt = Date.now();
}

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
  const before = underWay.get(queue) ?? Promise.resolve();
  const sending = before
    .then(() => send(trip, kind, rowKey))
    // Only the phone's own store fails here, when it is full or unreadable.
    .catch((error): Sent => wait(error instanceof Error ? error.message : ''))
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

const wait = (message: string): Sent => ({ state: 'waiting', reason: { message } });
const waitForAnswer = (): Sent & { state: 'waiting' } => ({
  state: 'waiting',
  reason: { message: unanswered },
  untold: 'record',
  unanswered: 'cut',
});

/** Notes what a record that the server has taken may have changed there. */
function outdate(trip: Trip, kind: RecordKind, record: AnyRecord, { rowKey, userCode: worker }: RecordRow) {
  const [own, ...others] = listsAfter(kind, record, worker);
  const names = others.map(({ name }) => name);
  noteChange(`${kind.entity}/${rowKey}`, names);
  // The screens fetch the list of a `serverOnly` kind themselves.
  for (const list of kind.serverOnly && record.id ? others : [own!, ...others])
    trip.outdated.set(list.name, list.refresh);
}

/** Whether the list that was asked for at that time came without the record under an edit. */
async function hasLeftList(kind: RecordKind, row: RecordRow, askedAt: number): Promise<boolean> {
  if (!kind.list || kind.partial || kind.harmlessTwice || !row.madeFrom || isPhoneKey(row.rowKey))
    return false;
  // Each list that holds the record renews the copy of it on the phone.
  const copy = await serverCopyOf(kind, row.rowKey);
  return !copy || copy.createdAt.getTime() < askedAt;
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
  return upToDate(kind, record, row.userCode, { since, openedAt });
}

/** Whether a record fills in what the server has planned. Several people may do that, and a form shows none of them. */
const isOnPlan = (kind: RecordKind, { madeFrom }: RecordRow): boolean =>
  !!kind.isFilledIn && !kind.isFilledIn(readRecord(madeFrom) ?? {});

/**
 * Sees what the server has by now of a record that was sent before, or of an edit made on an old copy. Gives `early`
 * while the server may still be at work on the last request.
 */
async function lookFirst(
  trip: Trip,
  kind: RecordKind,
  before: RecordRow,
): Promise<Sent | 'early' | undefined> {
  const record = await withNumbers(kind, readRecord(before.json) ?? {}, trip.user);
  if (!before.attempt && !Number(record.id)) return undefined;
  const { justTyped } = trip;
  const isJustTyped =
    !hasGoneOut(before) && justTyped?.kind.entity === kind.entity && justTyped.rowKey === before.rowKey;
  const listAt = () => cameLast(kind, record, before.userCode);
  const knownAt = listAt();
  const failure = await (isJustTyped
    ? renewFor(kind, before, record, justTyped.openedAt)
    : upToDate(kind, record, before.userCode, { since: trip.begunAt, begunAt: trip.begunAt }));
  const isUntold = !!failure && !isRefused(failure.reply);
  if (isUntold) {
    const stop = stopAfter(failure.reply);
    const { name } = listWith(kind, record, before.userCode);
    const asks = !stop && ((await hasFailedForLong(name)) || (isJustTyped && justTyped.needsNetwork));
    if (!asks || trip.onlyLooks) {
      const untold = mayHaveArrived(before) ? 'record' : 'list';
      const message = stop ? failure.message : untold === 'record' ? unanswered : keptForNow;
      return { state: 'waiting', reason: { message }, stop, untold };
    }
  }
  const row = await visibleRow(kind, before.rowKey, trip.user);
  if (row?.sync_status !== 0) return undefined;
  // What only a report shows goes from its open form, though the server's list has nothing to compare it with.
  const cameAt = !isJustTyped || listAt() > knownAt ? listAt() : 0;
  const hasLeft = await hasLeftList(kind, row, cameAt);
  const isGone = failure ? failure.isEmpty : hasLeft;
  if (isJustTyped && !isUntold && !(isGone && wasListed(kind, record))) return undefined;
  if (trip.onlyLooks) return 'early';
  const doubt = questionAbout(kind, row, !failure || failure.isEmpty);
  if (doubt) return refuse(kind, row, doubt);
  // Without a list nothing tells whether an edit has arrived, and what was decided on it since.
  const isUnlisted = !kind.list && hasGoneOut(row) && !kind.harmlessTwice;
  // What the server has planned is no edit. Where it has no other record, it may refuse the list.
  const isPlan = !row.madeFrom && !row.attempt;
  const isMissing = !!failure && !(isPlan && isTurnedDown(failure.reply));
  if (!attemptOfNew(row) && (isMissing || isUnlisted || hasLeft)) {
    const message = isUntold ? listFails : notCompared;
    const question = await askAboutEdit(trip, kind, row, 'compared', { message });
    if (question) return question;
  }
  return (await mayBeAtWork(kind, row, failure ? trip.begunAt : listAt())) ? 'early' : undefined;
}

/** What a step of the way makes, or how the way ends there. */
type Step<Made> = Made | { ends: Sent };

/** Sends a row: each step may find that the record need not go, or cannot yet. */
async function send(trip: Trip, kind: RecordKind, rowKey: number, isSecond = false): Promise<Sent> {
  const startedAt = Date.now();
  const seen = await seeIfThere(trip, kind, rowKey);
  if ('ends' in seen) return seen.ends;
  const { row } = seen;
  const laid = await layOverNewest(trip, kind, seen);
  if ('ends' in laid) return laid.ends;
  const linked = await sendWhatComesFirst(trip, kind, row, laid.body);
  if ('ends' in linked) return linked.ends;
  const last = await kind.amongOthers?.(
    linked.body,
    () => recordsByNow(trip, kind, row),
    (readRecord(row.madeFrom) ?? readRecord(row.copied))?.[BEGAN] as AnyRecord | undefined,
  );
  const body = await bodyToSend(kind, last ?? linked.body);
  if (!body) return wait(notYetEncrypted);
  // Where the phone was put away since, others may have corrected what the list told. A line that slow gets no third look.
  if (!isSecond && !isRecent(startedAt)) return send(trip, kind, rowKey, true);
  const reply = await makeRequest(trip, kind, row, { ...laid, body });
  return settle(trip, kind, row, body, reply);
}

interface Seen {
  row: RecordRow;
  record: AnyRecord;
  /** The server may still be at work on the last request: nothing is sent yet. */
  isEarly: boolean;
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
  if (!row || !kind.save) return { ends: wait(text('This record is no longer on this phone.')) };
  const record = readRecord(row.json);
  if (!record) return { ends: await refuse(kind, row, { message: unreadable }) };
  return row.sync_status === 0 ? { row, record, isEarly } : { ends: { state: 'sent', record } };
}

/** Lays an edit over the server's newest copy, unless that shows it already, or what she is to read first. */
async function layOverNewest(
  trip: Trip,
  kind: RecordKind,
  { row, record: held, isEarly }: Seen,
): Promise<Step<Going>> {
  const early = { ends: waitForAnswer() };
  if (!Number(held.id)) return isEarly ? early : { body: held };
  const { lost, sentAt = 0 } = attemptOfEdit(row);
  // The server may have numbered the mother or the household since: under either key it is the same.
  const numbered = async (one: AnyRecord | undefined) => one && withNumbers(kind, one, trip.user);
  const [hers = held, madeFrom] = [await numbered(held), await numbered(readRecord(row.madeFrom))];
  // What the server has planned is listed under its id there, whatever key hers has on this phone.
  const copy = await serverCopyOf(kind, madeFrom ? row.rowKey : Number(hers.id));
  const newest = copy && copy.createdAt.getTime() > 0 ? copyWithBlanks(kind, copy) : undefined;
  // What was made from no copy is no correction: the server planned it, and she has filled it in.
  if (!madeFrom || !newest) {
    if (isEarly) return early;
    const question = newest && (await askAboutOther(trip, kind, row, newest));
    return question ? { ends: question } : { body: hers, isEdit: !!madeFrom };
  }

  const { opened, hasArrived, isUnchanged, isCorrected } = afterLost(kind.savedAs?.(held) ?? kind, lost, {
    opened: madeFrom,
    newest,
  });
  const copies = { opened, hers, newest };
  const laid = laidOver(kind, copies);
  // A copy from before her last request does not tell what became of it. Of a rejection she is to read why.
  const isTold = copy!.createdAt.getTime() >= sentAt;
  if ((hasArrived || isUnchanged) && isTold && !laid.isNews && !isRejected(newest)) {
    noteSent(kind, row);
    return { ends: await accept(trip, kind, row, newest) };
  }
  if (isEarly) return early;
  const question =
    (await askAboutDecision(trip, kind, row, copies, {
      madeFrom,
      changed: laid.changed,
      hasArrived,
      lost,
    })) ?? (await askAboutBoth(trip, kind, row, newest, { ...laid, isCorrected }));
  if (question) return { ends: question };
  if (isOnlyOfDecided(kind, { ...copies, hers: laid.body }, laid.changed))
    return { ends: await accept(trip, kind, row, newest) };
  const earlier = [madeFrom, ...lost.map(({ body }) => body)];
  return { body: kind.overNewest?.(laid.body, newest, earlier) ?? laid.body, isEdit: true, over: newest };
}

/** Asks her where somebody has changed what belongs together with hers, or corrected it since her request went out. */
async function askAboutBoth(
  trip: Trip,
  kind: RecordKind,
  row: RecordRow,
  newest: AnyRecord,
  { both, isCorrected, changed }: Pick<Laid, 'both' | 'changed'> & { isCorrected: boolean },
): Promise<Sent | undefined> {
  if (both.length === 0 && !isCorrected) return undefined;
  const now = isCorrected ? withOnly(echoOf(kind, newest), [...changed, 'entryDate']) : {};
  return askAboutEdit(trip, kind, row, `both/${markOf({ both, now })}`, { message: correctedByBoth });
}

/** Asks her where somebody else has filled in what was only planned when she began. */
async function askAboutOther(
  trip: Trip,
  kind: RecordKind,
  row: RecordRow,
  newest: AnyRecord,
): Promise<Sent | undefined> {
  if (!kind.isFilledIn?.(newest)) return undefined;
  const last = readAttempt(row)?.lost.at(-1);
  const maybe = last?.json === row.json ? maybeHers : maybeHersBefore;
  const hint = mayHaveArrived(row) ? maybe : undefined;
  const reason = {
    message: kind.filledInMeanwhile?.(newest),
    remark: rejectRemark(newest) || undefined,
    hint,
  };
  return askAboutEdit(trip, kind, row, `other/${decisionOn(newest)}/${markOf(newest)}`, reason);
}

/** Asks her where somebody has decided on the record, or on some of its rows, since she began her edit. */
async function askAboutDecision(
  trip: Trip,
  kind: RecordKind,
  row: RecordRow,
  copies: Copies,
  edit: {
    madeFrom: AnyRecord;
    changed: readonly string[];
    /** An earlier request of hers is there, and has taken back what was decided before it. */
    hasArrived: boolean;
    lost: readonly Lost[];
  },
): Promise<Sent | undefined> {
  const { hers, newest } = copies;
  const { madeFrom, changed, hasArrived, lost } = edit;
  const ownRequests = [hers, ...lost.map(({ body }) => body)];
  if (kind.person && isAnotherPerson(kind.person, madeFrom, newest, ownRequests)) {
    const names = kind.person.map((name) => newest[name]).join('/');
    return askAboutEdit(trip, kind, row, `person/${names}`, { message: anotherPerson });
  }
  const decided = decidedSince(kind, hasArrived ? withoutDecision(madeFrom) : madeFrom, newest, {
    role: await ownersRole(row),
    changed,
  });
  // What was decided row by row stays so: of the whole it would be wrong to say that it must be approved again.
  const rows = decided === 'rejected' ? [] : rowsDecidedSince(kind, copies);
  if (rows.length > 0) {
    const remark = rows.flatMap((one) => rejectRemark(one) || []).join(', ') || undefined;
    const about = rows.flatMap(({ date }) => (date ? dayOf(date) : []));
    const question = `rows/${rows.map((one) => one.id).join()}`;
    return askAboutEdit(trip, kind, row, question, { message: partlyDecided, remark, about });
  }
  if (decided) {
    const remark = (decided === 'rejected' && rejectRemark(newest)) || undefined;
    if (decided === 'rejected' && kind.overOnceRejected)
      return refuse(kind, row, { message: kind.overOnceRejected, remark, asks: 'over' });
    return askAboutEdit(trip, kind, row, decisionOn(newest), { message: decidedMeanwhile[decided], remark });
  }
  return kind.isFilledIn?.(madeFrom) === false && !hasArrived
    ? askAboutOther(trip, kind, row, newest)
    : undefined;
}

/** So long a save from an open form waits for lists in which it only looks something up. An upload waits for them. */
const PATIENCE = 3_000;

/** Gives what comes in time. */
function inTime<Value>(trip: Trip, coming: Promise<Value>): Promise<Value | undefined> {
  if (trip.isUpload) return coming;
  trip.patience ??= new Promise((resolve) => setTimeout(resolve, PATIENCE));
  return Promise.race([coming, trip.patience.then(() => undefined)]);
}

/**
 * Brings the lists of those from which a record has copied: it may be hours since the phone has heard of them, and its
 * couple may belong to another household by now. A list that never comes holds back nothing that is new.
 */
async function renewOwners(
  { begunAt }: Trip,
  { needs = [] }: RecordKind,
  { userCode }: RecordRow,
  request: AnyRecord,
): Promise<void> {
  const owners = needs.flatMap(({ kind, copies }) => (copies && kind.list ? kind : []));
  const coming = owners.map(async (owner) => {
    const renew = () => upToDate(owner, request, userCode, { begunAt, looksUp: true });
    if ((await renew())?.isLost) await renew();
  });
  await Promise.all(coming);
}

/** Sends the records that have to be there before this one, and gives it their numbers. */
async function sendWhatComesFirst(
  trip: Trip,
  kind: RecordKind,
  row: RecordRow,
  request: AnyRecord,
): Promise<Step<{ body: AnyRecord }>> {
  const linked = { ...request };
  for (const need of kind.needs ?? []) {
    const problem = await takeOver(trip, need, linked, row);
    if (problem?.state === 'refused') return { ends: await refuse(kind, row, problem.reason) };
    if (problem) return { ends: problem };
  }
  const copying = row.copied
    ? renewOwners(trip, kind, row, linked).then(() => copiedNow(kind, row, linked, trip.user))
    : undefined;
  const copied = (copying && (await inTime(trip, copying))) ?? {};
  const body = withCopied(kind, await withNumbers(kind, linked, trip.user), copied);
  if (namesPhoneKey(kind, body)) return { ends: wait(notThere) };
  const problem = (await sendAhead(trip, kind, body)) ?? (await sendEarlier(trip, kind, row.rowKey, body));
  return problem ? { ends: problem } : { body };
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

/** What waits for a list: an edit for the one that it is laid over, any record for the numbers that it takes. */
const keptForNow = text(
  'The server does not answer just now. What you have entered is kept on this phone and will be sent.',
);

/** What became of a record after she changed it. */
const decidedMeanwhile = {
  approved: text(
    'This record has been approved meanwhile. If you send your change, it must be approved again.',
  ),
  rejected: rejectedMeanwhile,
};
const maybeHers = text(
  'It may also be your own, which somebody has corrected since. If so, press "Delete" beside this one on the page "Sync Data".',
);
const maybeHersBefore = text(
  'It may also be your own, which somebody has corrected since. If so, press "Delete" beside this one on the page "Sync Data". That also deletes what you have changed since you first sent it: enter that in your list once more.',
);
const partlyDecided = text(
  'Some of what you changed was approved or rejected meanwhile, and stays as it was decided. If you have changed more, that can still be sent.',
);
const anotherPerson = text(
  'This profile has another person by now. If you send your change, it goes into the profile of that person.',
);
const notCompared = text(
  'The server does not show this record now. If you send your change, it may undo what others have changed.',
);
const listFails = text(
  'The list of these records does not come from the server. If you send your change, it may undo what others have changed.',
);
/** Told to try again, she would enter a record once more that is kept. */
const notYetEncrypted = text(
  'The Aadhaar number could not be encrypted just now. This record is kept on this phone: press "Sync Data" later.',
);
const unreadable = text('This record cannot be read.');
const deleted = text('The record that this one belongs to was deleted.');
export const unanswered = text(
  'The server did not say whether it has the record. It will be checked and sent later.',
);

async function refuse(kind: RecordKind, row: RecordRow, reason: Reason): Promise<Sent> {
  await refuseRow(kind, row.rowKey, row.json, keepReason(reason));
  tellLists(kind, row.rowKey);
  return { state: 'refused', reason };
}

/**
 * Has her say whether an edit is to go all the same. Once she has, or has corrected the record after reading the
 * question, it is not asked again; but her answer holds for this one alone.
 */
async function askAboutEdit(
  trip: Trip,
  kind: RecordKind,
  row: RecordRow,
  question: string,
  reason: Reason,
): Promise<Sent | undefined> {
  const { asked = [], state } = attemptOfEdit(row);
  // The last question stands open until she says something. Where the server has refused the record since, she had.
  const { asks } = (readRecord(row.refusal) ?? {}) as Reason;
  const answered = asks === 'anyway' && state === 'editAsked' ? asked.slice(0, -1) : asked;
  if (answered.includes(question)) return undefined;
  const refused = await refuse(kind, row, { ...reason, asks: 'anyway' });
  // A record that she has changed meanwhile has no refusal any more: she has not read the question.
  const { refusal } = (await visibleRow(kind, row.rowKey, trip.user)) ?? {};
  if (refusal) await noteQuestion(kind, row.rowKey, trip.user, [...answered, question]);
  return refused;
}

/** The role of the user whose record it is, where she is the one signed in. Supervisors have records of their own. */
const ownersRole = async ({ userCode }: RecordRow): Promise<unknown> =>
  userCode === (await signedInUserCode()) ? signedInRole() : undefined;

async function accept(
  trip: Trip,
  kind: RecordKind,
  row: RecordRow,
  taken: AnyRecord,
  reply?: ApiReply,
): Promise<Sent> {
  const { rowKey, userCode } = row;
  // The request need not repeat what the server once gave, and its answer need not tell it again.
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
    // The list will tell the number in place of its cipher. What is entered of the woman before that comes names her by
    // it, too.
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
  // The answer was lost, or the server is in trouble: it may have the record all the same. Only an answer of its
  // own shows that it is no longer at work on it.
  if (status === 'OK' || Number(status) === 500) await endAttempt(kind, row.rowKey, trip.user);
  // From now on it may be there: nobody is to read that it was not sent, or to delete it.
  tellLists(kind, row.rowKey);
  return isSilent(reply) ? { ...waitForAnswer(), unanswered: 'silent' } : waitForAnswer();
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

const notThere = text('The record that this one belongs to is not on the server yet.');

/**
 * Sends the record that this one belongs to, where only this phone knows it, and takes over its numbers. One that the
 * server has is not waited for, whatever becomes of its correction.
 */
async function takeOver(
  trip: Trip,
  need: Need<AnyRecord>,
  body: AnyRecord,
  { rowKey, userCode }: RecordRow,
): Promise<Sent | undefined> {
  const { kind, link } = need;
  if (!isPhoneKey(body[link]) && !lacksNumbers(need, body)) return undefined;
  const key = Number(body[link]);
  const row = await rowOfOwner(need, key, trip.user);
  let owner = (row && recordIn(row)) ?? {};
  let numbers = await numbersOf(need, key, trip.user);
  if (!numbers && row?.sync_status === 0 && !Number(owner.id)) {
    const sent = await sendFirst(trip, kind, row);
    if (sent.state !== 'sent') return sent;
    owner = sent.record;
    numbers = await numbersOf(need, key, trip.user);
  }
  const lacks = (field: string) => isNothing(numbers?.[field]);
  if (!numbers || (need.takesAll && Object.keys(need.takes).some(lacks))) {
    // The answer to a save may tell the id alone: the other numbers stand in the server's list. After a sign-out the phone
    // has no copy that tells which record it is.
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
  if (!numbers) return wait(notThere);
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

/** Reads a list for the numbers in it. In an upload, all that wait for them are put off until it is read once for all. */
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
async function sendFirst(trip: Trip, kind: RecordKind, row: RecordRow): Promise<Sent> {
  const sent = await sendRow(trip, kind, row.rowKey);
  if (sent.state === 'sent') return sent;
  // Of the record that waits behind it, no request has gone out: nobody is to read that it may have arrived.
  if (sent.state === 'waiting' && sent.untold !== 'record') return sent;
  const name = nameOf(kind, readRecord(row.json) ?? {});
  const message = t('Waits for {{name}}: {{reason}}', { name, reason: reasonText(sent.reason) });
  return { ...sent, state: 'waiting', reason: { message } };
}

/** Sends what must not reach the server after this record. */
async function sendAhead(trip: Trip, { after }: RecordKind, body: AnyRecord): Promise<Sent | undefined> {
  for (const { kind, when } of after?.(body) ?? []) {
    for (const row of await unsentRows(kind, trip.user)) {
      const other = await withNumbers(kind, readRecord(row.json) ?? {}, trip.user);
      if (!when(other, readRecord(row.madeFrom) ?? undefined)) continue;
      const sent = await sendFirst(trip, kind, row);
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
): Promise<Sent | undefined> {
  const { numberedBy } = kind;
  if (!numberedBy || !isPhoneKey(rowKey)) return undefined;
  const queued = trip.queued.get(kind.entity) ?? newRows(kind, trip.user);
  trip.queued.set(kind.entity, queued);
  for (const [key, earlier] of await queued) {
    if (key >= rowKey) break;
    if (isPhoneKey(earlier.record[numberedBy]))
      earlier.record = await withNumbers(kind, earlier.record, trip.user);
    if (String(earlier.record[numberedBy]) !== String(body[numberedBy])) continue;
    const sent = await sendFirst(trip, kind, earlier.row);
    if (sent.state !== 'sent') return sent;
  }
  return undefined;
}

async function newRows(kind: RecordKind, user: string) {
  const rows = (await unsentRows(kind, user)).filter(({ rowKey }) => isPhoneKey(rowKey));
  return new Map(rows.map((row) => [row.rowKey, { row, record: readRecord(row.json) ?? {} }]));
}
