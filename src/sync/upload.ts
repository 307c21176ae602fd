import { publish, subscribe } from '@/base/events';
import { text } from '@/base/texts';
import { rowName } from '@/records/attempts';
import { noteOwed, noteUnheard, unheardRecords } from '@/records/failing';
import { kindOf, lacksId, sendFiles, type FilesSent } from '@/records/files';
import type { RecordKind } from '@/records/kinds';
import { listWith, recordsChanged, whenFollowed } from '@/records/lists';
import type { Reason } from '@/records/reason';
import { readRecord } from '@/records/rows';
import { sendRow } from '@/records/send';
import { follow, startRound, startTrip, type Trip } from '@/records/trip';
import { allKinds } from '@/routes/registry';
import { signedInUserCode } from '@/server/session';
import { byKey, unsentRows, visibleRow, type RecordRow } from '@/store/road';

import { takeOverOlderRows } from './olderRows';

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

interface Waiting {
  kind: RecordKind;
  row: RecordRow;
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

let running: { user: string; report: Promise<UploadReport> } | undefined;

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
  if (running?.user === user && !isAnew) return running.report;
  const before = running?.report.catch(() => undefined) ?? Promise.resolve();
  const run = { user, report: before.then(() => upload(kinds, user, onProgress)) };
  run.report = run.report.finally(() => {
    if (running === run) running = undefined;
  });
  running = run;
  return run.report;
}

/** The list with which a record is compared before it goes: nothing where it is new, and has not gone out yet. */
function listBefore({ kind, row }: Waiting): string | undefined {
  const record = readRecord(row.json) ?? {};
  return row.attempt || Number(record.id) ? listWith(kind, record, row.userCode).name : undefined;
}

const silence = text('The server does not answer. Your records stay on this phone. Try again later.');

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
  const left: UploadReport['left'][number][] = [];
  let sent = 0;
  let stopped: Reason | undefined;
  /** It ended before each had its turn. */
  let isCut = false;
  let isUnanswered = false;
  let isSilent = false;
  const stopListening = subscribe('SERVER_SILENT', () => (isSilent = true));

  // One after the other: the server numbers visits in the order in which they come. Those that are put off for their
  // numbers follow in a further round, for which each list is read once. What met with silence before comes last, with
  // all that belongs to it.
  const unheard = await unheardRecords();
  const placeOf = ({ kind, row }: Waiting) => unheard.indexOf(rowName(kind, row.rowKey));
  const due = waiting.filter((one) => placeOf(one) < 0);
  const last = waiting.filter((one) => placeOf(one) >= 0).sort((one, other) => placeOf(one) - placeOf(other));
  trip.last = new Set(unheard);
  let round = due.length;
  let done = 0;
  let silences = 0;
  for (let place = 0; place < due.length || last.length > 0; place += 1) {
    if (place === due.length) {
      due.push(...last.splice(0));
      trip.last = undefined;
    }
    if (place === round) {
      round = due.length;
      startRound(trip);
    }
    const { kind, row } = due[place]!;
    if ((await signedInUserCode().catch(() => undefined)) !== user) break;
    isSilent = false;
    const outcome = await sendRow(trip, kind, row.rowKey);
    if (outcome.state === 'waiting' && outcome.isPutOff) {
      (outcome.isPutOff === 'last' ? last : due).push({ kind, row });
      continue;
    }
    if (outcome.state === 'sent') sent += 1;
    else {
      const { reason } = outcome;
      isUnanswered ||= outcome.state === 'waiting' && !!outcome.unanswered;
      if (outcome.state === 'waiting' && outcome.stop) {
        stopped = reason;
        isCut = true;
        break;
      }
      // What she has decided to leave has not failed.
      if (reason.asks !== 'stays') left.push({ kind, rowKey: row.rowKey, reason });
    }
    // Of a record that was sent, only a list was silent.
    const isUnheard = isSilent && outcome.state !== 'sent';
    await noteUnheard(rowName(kind, row.rowKey), isUnheard);
    // All others that wait for the same list would meet with the same silence, one after the other.
    if (isUnheard && trip.last && outcome.state === 'waiting' && outcome.untold && !outcome.unanswered) {
      const list = listBefore({ kind, row });
      for (const one of due.slice(place + 1).filter((other) => listBefore(other) === list)) {
        const name = rowName(one.kind, one.row.rowKey);
        trip.last.add(name);
        await noteUnheard(name, true);
      }
    }
    if (isUnheard) silences += 1;
    else if (outcome.state !== 'waiting') silences = 0;
    // A silent server would keep each further record waiting for a minute, too.
    if (silences > 1) {
      // Where all others have had their turn, it may be silent on these alone.
      isCut = !!trip.last;
      if (isCut || sent === 0 || place + 1 < due.length) stopped = { message: silence };
      break;
    }
    done += 1;
    onProgress?.(done / waiting.length);
  }
  stopListening();
  if (isUnanswered) publish('UNANSWERED', { isUpload: true });
  const withFiles = [...kinds, ...allKinds()];
  const sendDue = () => sendFiles(withFiles, user);
  let files = isCut ? undefined : await sendDue();
  const unnumbered = files?.left.filter(lacksId) ?? [];
  for (const file of unnumbered) {
    const kind = kindOf(withFiles, file)!;
    const row = await visibleRow(kind, file.rowKey, user);
    const { name, refresh } = listWith(kind, readRecord(file.record) ?? {}, row?.userCode ?? user);
    trip.outdated.set(name, refresh);
  }
  const refresh = async () => {
    for (const bringUpToDate of derived.values()) await bringUpToDate();
    // A server that no longer answers is asked by the next upload.
    if (isCut) await noteOwed([...trip.outdated.keys()]);
    else await follow(trip, withFiles);
    await whenFollowed();
  };
  const refreshed = refresh();
  if (files && unnumbered.length > 0) {
    await refreshed;
    const later = await sendDue();
    files = { sent: files.sent + later.sent, left: later.left };
  }
  return { sent, left, stopped, files, refreshed };
}
