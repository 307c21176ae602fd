// The lists of each single child and family are thousands of requests for a supervisor. Home does not wait for them.
import { subscribe } from '@/base/events';
import { t } from '@/base/texts';
import { showToast } from '@/base/toast';
import { acting } from '@/records/acting';
import { isOfBlock } from '@/records/chain';
import type { RecordKind } from '@/records/kinds';
import { hasCome } from '@/records/loaded';
import type { ListFailure } from '@/records/recent';
import { isSignedOut } from '@/server/api';
import { isConnectedToInternet } from '@/server/network';
import { getLateLists, noted, saveLateLists } from '@/server/session';
import type { LoginData } from '@/state';
import { codesWithCopies, countRows } from '@/store/road';

import { namesInPassing, refusedAmong } from './refused';
import { isBehindHome, kindsFor, workersOf } from './scope';
import { tryRecords } from './tryTwice';
import { workerSteps } from './workers';

/** How far this download has come. It is kept with the session, so that the next start goes on there. */
interface Progress {
  user: string;
  /** "table/worker" */
  done: string[];
}

async function fetchFor(kind: RecordKind, worker: string, isOfAll: boolean) {
  // This list is requested parent by parent. Where she skipped the parents' list, that has to come first.
  const parent = kind.each?.kind;
  if (!parent) return tryRecords(kind, worker);
  // A block supervisor's copies may all stand under picked workers by now: her own list would take them back.
  const [held] = await countRows([parent], { worker: isOfAll ? null : worker, user: worker });
  // The phone may hold no more than what she has saved meanwhile.
  const isThere = held?.copies && (isOfAll || (await hasCome(parent, worker)));
  return (isThere ? undefined : await tryRecords(parent, worker)) ?? tryRecords(kind, worker);
}

async function fetchRest(user: LoginData): Promise<void> {
  const kept = await getLateLists();
  const progress = noted<Progress>(kept, { user: user.userCode, done: [] });
  if (!kept || progress.user !== user.userCode || !(await isConnectedToInternet())) return;
  // She may have signed out meanwhile, and in again: then all of these lists are due anew.
  const isHers = () => acting().user?.userCode === user.userCode && acting().user?.jwt === user.jwt;
  const workers = await workersOf(user);
  // With nobody on the phone nothing would seem to be missing: it waits for the list of her workers.
  if (workers.length === 0 && (await refusedAmong(user, workerSteps(user, 'keep'))).length > 0) return;
  const isOfAll = isOfBlock(user.roleId);
  const failed = new Set<string>();
  let isHopeless = false;
  for (const kind of kindsFor(user).filter(isBehindHome)) {
    // A block supervisor may have picked workers by now: their children and families stand under their codes.
    const picked = isOfAll && kind.each ? await codesWithCopies(kind.each.kind) : [];
    for (const worker of kind.own ? [user.userCode] : new Set([...workers, ...picked])) {
      const name = `${kind.entity}/${worker}`;
      if (progress.done.includes(name)) continue;
      const failure: ListFailure | undefined = isHopeless ? undefined : await fetchFor(kind, worker, isOfAll);
      if (!isHers()) return;
      // She is asked to sign in again, and then all that is missing comes.
      if (isSignedOut(failure?.reply)) return;
      isHopeless ||= !!failure?.isHopeless;
      if (failure || isHopeless) {
        failed.add(kind.title);
      } else {
        progress.done.push(name);
        await saveLateLists(JSON.stringify(progress));
      }
    }
  }
  if (failed.size === 0) await saveLateLists();
  else showToast(t('Not downloaded: {{names}}', { names: namesInPassing(failed) }));
}

let last: Promise<void> = Promise.resolve();

/** Brings what is still missing, one run after the other. It ends when she signs out. */
export const goOnBehindHome = (user: LoginData): Promise<void> =>
  (last = last.then(() => fetchRest(user)).catch((error: Error) => showToast(t(error.message))));

/** Notes that all of these lists have to be fetched again. */
export const dueBehindHome = ({ userCode }: LoginData): Promise<void> =>
  saveLateLists(JSON.stringify({ user: userCode, done: [] } satisfies Progress));

/** Goes on at each start, and when the network is back. */
export function finishDownload(user: LoginData): () => void {
  void goOnBehindHome(user);
  return subscribe('ONLINE_INITIATED', () => void goOnBehindHome(user));
}
