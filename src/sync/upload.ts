import { publish, subscribe } from '@/base/events';
import { text } from '@/base/texts';
import { noteOwed } from '@/records/failing';
import { kindOf, lacksId, sendFiles, type FilesSent, type WaitingFile } from '@/records/files';
import type { RecordKind } from '@/records/kinds';
import { listWith, recordsChanged, whenFollowed } from '@/records/lists';
import type { Reason } from '@/records/reason';
import { readRecord } from '@/records/rows';
import { sendRow } from '@/records/send';
import { follow, startTrip, type Sent, type Trip } from '@/records/trip';
import { allKinds } from '@/routes/registry';
import { lastAnswer } from '@/server/client';
import { signedInUserCode } from '@/server/session';
import { byKey, unsentRows, visibleRow } from '@/store/road';

import { takeOverOlderRows } from './olderRows';
import { silentBefore, Turns, type Waiting } from './turns';

/** What came of an upload, for the user to read. */
export interface UploadReport {
  sent: number;
  /** What stays on the phone, and why. */
  left: readonly { kind: RecordKind; rowKey: number; reason: Reason }[];
  /** Why the upload ended before every record was tried. */
  stopped?: Reason;
  /** The files that followed their records. */
  files?: FilesSent;
  /** Settled when the lists of the sent records have been fetched again. Nobody has to wait for it. */
  refreshed: Promise<void>;
}

/** What the user has entered and the server does not have yet, in the order of the keys: a clock can be set back. */
export async function waitingRecords(kinds: readonly RecordKind[], user: string): Promise<Waiting[]> {
  if (!user) return [];
  const found = await Promise.all(
    kinds
      .filter(({ save }) => save)
      .map(async (kind) => (await unsentRows(kind, user)).map((row) => ({ kind, row }))),
  );
  return found.flat().sort((one, other) => byKey(one.row.rowKey, other.row.rowKey));
}

let running: { user: string; report: Promise<UploadReport>; watch: ((share: number) => void)[] } | undefined;

/** Whether an upload of hers is under way: `uploadAll` joins it. */
export const isUploading = (user: string): boolean => running?.user === user;

/**
 * Sends everything that the user has waiting. There is one upload at a time in the whole app: a second call,
 * from a screen or from the background, gets the outcome of the one that runs. With `isAnew` another follows that one,
 * which may have passed what she has just answered.
 */
export function uploadAll(
  kinds: readonly RecordKind[],
  user: string,
  onProgress?: (share: number) => void,
  isAnew = false,
): Promise<UploadReport> {
  const watch = onProgress ? [onProgress] : [];
  if (running?.user === user && !isAnew) {
    running.watch.push(...watch);
    return running.report;
  }
  const before = running?.report.catch(() => undefined) ?? Promise.resolve();
  const tell = (share: number) => watch.forEach((one) => one(share));
  const run = { user, watch, report: before.then(() => upload(kinds, user, tell)) };
  run.report = run.report.finally(() => {
    if (running === run) running = undefined;
  });
  running = run;
  return run.report;
}

/** What became of the records of an upload. */
interface RecordsSent extends Pick<UploadReport, 'sent' | 'stopped'> {
  left: UploadReport['left'][number][];
  /** A record was sent, and no answer came. */
  isUnanswered?: true;
  /** Nothing else would get through just now: files and lists wait, too. */
  isCut?: boolean;
}

/** How a request got no answer: after a long wait, or at once. */
type Silence = 'long' | 'short';

/** Sends one record. Tells whether a request got no answer meanwhile, be it for the record or for a list that it needs. */
async function sendOne(trip: Trip, { kind, row }: Waiting): Promise<{ outcome: Sent; silence?: Silence }> {
  let silence: Silence | undefined;
  const stopListening = subscribe('SERVER_SILENT', ({ wasLong }) => {
    silence = wasLong ? 'long' : (silence ?? 'short');
  });
  const outcome = await sendRow(trip, kind, row.rowKey);
  stopListening();
  // Of a record that was sent, only a list was silent.
  return outcome.state === 'sent' ? { outcome } : { outcome, silence };
}

/**
 * Whether an upload ends after these records in a row. Behind long waits, each further one would keep her waiting, too. A
 * line that breaks at once costs no time, and may break for one request and not for the next.
 */
const isEnough = (inRow: readonly Silence[]): boolean =>
  inRow.length > 4 || inRow.filter((one) => one === 'long').length > 1;

function count(records: RecordsSent, { kind, row }: Waiting, outcome: Sent): void {
  const waits = outcome.state === 'waiting' ? outcome : undefined;
  if (waits?.unanswered) records.isUnanswered = true;
  if (waits?.stop) {
    records.stopped = waits.reason;
    records.isCut = true;
  } else if (outcome.state === 'sent') records.sent += 1;
  // What she has decided to leave has not failed.
  else if (outcome.reason.asks !== 'stays')
    records.left.push({ kind, rowKey: row.rowKey, reason: outcome.reason });
}

const noAnswer = text('The server does not answer. Your records stay on this phone. Try again later.');

/** Says why the upload ends after records that got no answer. */
function endInSilence(records: RecordsSent, turns: Turns, hasAnswered: boolean): void {
  // Where all others have had their turn, the server may be silent on these alone: then it has answered something else.
  records.isCut = !turns.areLast || !hasAnswered;
  if (records.isCut || records.sent === 0 || turns.rest.length > 0) records.stopped = { message: noAnswer };
}

/** Gives each record its turn, until nothing gets through any more. */
async function sendRecords(
  trip: Trip,
  waiting: readonly Waiting[],
  onProgress?: (share: number) => void,
): Promise<RecordsSent> {
  const records: RecordsSent = { sent: 0, left: [] };
  const turns = new Turns(trip, waiting, await silentBefore());
  let done = 0;
  let inRow: Silence[] = [];
  /** The server was silent on a list, also where that was waited for only a moment. */
  let isListSilent = false;
  for (let one = turns.next(); one; one = turns.next()) {
    if ((await signedInUserCode().catch(() => undefined)) !== trip.user) break;
    const { outcome, silence } = await sendOne(trip, one);
    // The app may be closed before these lists follow: then the next upload requests them.
    await noteOwed([...trip.outdated.keys()]);
    const waits = outcome.state === 'waiting';
    if (waits && outcome.isPutOff) {
      turns.putOff(one, outcome.isPutOff);
      continue;
    }
    count(records, one, outcome);
    if (records.isCut) break;
    isListSilent ||= waits && !!outcome.isSilent;
    await turns.noteSilence(one, !!silence, outcome);
    if (silence) inRow.push(silence);
    else if (!waits) inRow = [];
    if (isEnough(inRow)) break;
    done += 1;
    onProgress?.(done / waiting.length);
  }
  const nothingGoes = records.sent === 0 && inRow.length > 1;
  const hasAnswered = lastAnswer.at >= trip.begunAt;
  const isDead = !hasAnswered && (isListSilent || inRow.includes('long'));
  if (!records.isCut && (isEnough(inRow) || nothingGoes || isDead)) endInSilence(records, turns, hasAnswered);
  return records;
}

/** Has the lists come, too, that tell the numbers of records whose files wait for them. */
async function addListsOf(files: readonly WaitingFile[], trip: Trip, kinds: readonly RecordKind[]) {
  for (const file of files) {
    const kind = kindOf(kinds, file)!;
    const row = await visibleRow(kind, file.rowKey, trip.user);
    const { name, refresh } = listWith(kind, readRecord(file.record) ?? {}, row?.userCode ?? trip.user);
    trip.outdated.set(name, refresh);
  }
}

async function upload(
  kinds: readonly RecordKind[],
  user: string,
  onProgress?: (share: number) => void,
): Promise<UploadReport> {
  await takeOverOlderRows(kinds, user).catch(console.warn);
  const waiting = await waitingRecords(kinds, user);
  const derived = new Map<string, () => Promise<void>>();
  const trip: Trip = {
    ...startTrip(user),
    isUpload: true,
    whenSent: (kind, worker) =>
      derived.set(`${kind.entity}/${worker}`, () => recordsChanged(kind, { worker, user })),
  };
  const { isUnanswered, isCut, ...records } = await sendRecords(trip, waiting, onProgress);
  if (isUnanswered) publish('UNANSWERED', { isUpload: true });

  const withFiles = [...kinds, ...allKinds()];
  const refreshLists = async () => {
    for (const bringUpToDate of derived.values()) await bringUpToDate();
    // A server that no longer answers is asked by the next upload.
    if (!isCut) await follow(trip, withFiles);
    await whenFollowed();
  };
  if (isCut) return { ...records, refreshed: refreshLists() };

  const files = await sendFiles(withFiles, user);
  const unnumbered = files.left.filter(lacksId);
  await addListsOf(unnumbered, trip, withFiles);
  const refreshed = refreshLists();
  if (unnumbered.length === 0) return { ...records, files, refreshed };
  await refreshed;
  const later = await sendFiles(withFiles, user);
  return { ...records, files: { sent: files.sent + later.sent, left: later.left }, refreshed };
}
