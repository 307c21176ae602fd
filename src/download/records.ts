import { sideBySide } from '@/base/sideBySide';
import { t, text } from '@/base/texts';
import { kinds } from '@/features/kinds';
import { acting } from '@/records/acting';
import { asWhole, isListed, type RecordKind } from '@/records/kinds';
import { refreshList } from '@/records/lists';
import { isConnectedToInternet } from '@/server/network';
import { saveOfflineData } from '@/server/session';
import { loadLists, store, type LoginData, type Worker } from '@/state';
import { clearServerCopies } from '@/store/road';

import { onceAtStart } from './atStart';
import { dueBehindHome, goOnBehindHome } from './behindHome';
import { goOn, isUnderWay, leaveDownload, signInSteps } from './downloads';
import { followParents, handOverRecords } from './handOver';
import { listSteps } from './referenceLists';
import { noteRefused, passing, refusedAmong } from './refused';
import { isBehindHome, kindsFor, ownersOf, workersOf } from './scope';
import { isNo, prepareDownload, StopDownload, type Download, type DownloadStep } from './steps';
import { problemOf, tryRecords } from './tryTwice';
import { workerSteps } from './workers';

const needsNetwork = async () => {
  if (!(await isConnectedToInternet())) throw new StopDownload(t('Please turn on your internet connection'));
};

function kindStep(kind: RecordKind, user: LoginData, workers: readonly DownloadStep[]): DownloadStep {
  return {
    name: kind.title,
    after: kind.own ? [] : workers,
    async run(report) {
      const codes = await ownersOf(kind, user);
      const problems: Error[] = [];
      let done = 0;
      await sideBySide(3, codes, async (code) => {
        await needsNetwork();
        const failure = await tryRecords(kind, code);
        const problem = failure && problemOf(failure.reply, failure.message);
        // Each further list would wait just as long.
        if (problem instanceof StopDownload) throw problem;
        if (problem) problems.push(problem);
        else report((done += 1) / codes.length);
      });
      // What the server refuses is requested at the next start, the rest can be tried again at once.
      const worst = problems.find((problem) => !isNo(problem));
      if (problems[0]) throw worst ?? problems[0];
    },
  };
}

/** What is loaded before home opens. The records come after the workers whose they are. */
function stepsFor(user: LoginData) {
  const pass = passing(user);
  const workers = workerSteps(user, 'clear').map((step) => pass(step));
  const records = kindsFor(user).filter((kind) => !isBehindHome(kind));
  return {
    pass,
    workers,
    lists: signInSteps(user, workers).map((step) => (workers.includes(step) ? step : pass(step))),
    records: records.map((kind) => pass(kindStep(kind, user, workers))),
  };
}

/**
 * Everything that a user needs after she has signed in. What she has not sent yet stays as it is; the server's
 * copies are replaced list by list, each when the new one has come.
 */
function prepareRecords(user: LoginData): Download {
  const { workers, lists, records } = stepsFor(user);
  const connection = { name: text('Internet connection'), run: needsNetwork };
  const ready = {
    name: text('Getting everything ready'),
    after: workers,
    async run() {
      // The last user of the phone may have left without signing out.
      await clearServerCopies(kinds.filter(isListed), [user.userCode, ...(await workersOf(user))]);
    },
  };
  return prepareDownload([[connection], lists, records, [ready]]);
}

/** Loads what the server has refused, and what she went home without. */
export async function loadMissing(user: LoginData): Promise<void> {
  const { pass, workers, lists, records } = stepsFor(user);
  const ofUpdate = listSteps('update').map((step) => pass(step));
  const due = await refusedAmong(user, [...lists, ...ofUpdate, ...records]);
  if (due.length === 0) return;
  const behind = records.filter((step) => step.after?.some((one) => due.includes(one)));
  // The line may break, or the app be closed, once the workers have come and before their records.
  for (const { name } of behind) await noteRefused(user, name, true);
  await prepareDownload([
    due.filter((step) => !records.includes(step)),
    records.filter((step) => due.includes(step) || behind.includes(step)),
  ]).run();
  await store.dispatch(loadLists());
  if (workers.some((step) => due.includes(step))) await goOnBehindHome(user);
}

const nameOf = ({ userCode, jwt }: LoginData) => `records ${userCode} ${jwt}`;

/** Does so once at each start, when she is not in the middle of the download itself. */
export const loadMissingAtStart = (user: LoginData): (() => void) =>
  onceAtStart(
    () => loadMissing(user),
    () => isUnderWay(nameOf(user)),
  );

/** Android may close the screen, and show it anew while the download still runs. A new sign-in begins a new one. */
export const dataDownload = (user: LoginData): Download => goOn(nameOf(user), () => prepareRecords(user));

/** What home needs, whatever came of the download: the lists that the phone holds, and a note that it was tried. */
export async function proceedToHome(user: LoginData): Promise<void> {
  await store.dispatch(loadLists());
  // Nothing else would bring her villages, and without one she can register nobody.
  for (const name of leaveDownload()) await noteRefused(user, name, true);
  // Before the note that ends the download: else nothing would bring them where the app is closed in between.
  await dueBehindHome(user);
  await saveOfflineData();
  void goOnBehindHome(user);
}

// What is listed for a worker at once: the lists of her single children and families come when they are opened.
const isOfWorker = (kind: RecordKind) =>
  !!kind.list && !kind.own && !isBehindHome(kind) && kind.roles?.length !== 0;

/** Brings the records of a worker for whom a supervisor acts. What does not come is requested when it is opened. */
export async function getDataonbehalfOfKorvel(worker: Worker): Promise<void> {
  await handOverRecords(worker).catch(console.warn);
  if (!(await isConnectedToInternet())) return;
  await sideBySide(4, kinds.map(asWhole).filter(isOfWorker), (kind) => refreshList(kind, worker.userCode));
  // Her lists may hold children and families that did not name her.
  await followParents(worker).catch(console.warn);
}

/** Begins to bring the records of each worker whom a supervisor picks, and waits for nothing. */
export function followPickedWorker(): () => void {
  let known: string | undefined;
  return store.subscribe(() => {
    const { worker } = acting();
    if (worker && worker.userCode !== known) void getDataonbehalfOfKorvel(worker);
    known = worker?.userCode;
  });
}
