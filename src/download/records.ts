import { sideBySide } from '@/base/sideBySide';
import { t, text } from '@/base/texts';
import { kinds } from '@/features';
import { acting } from '@/records/acting';
import { isWorker, RoleId } from '@/records/chain';
import { isListed, type RecordKind } from '@/records/kinds';
import { refreshList } from '@/records/lists';
import { storedWorkers } from '@/records/workers';
import { isConnectedToInternet } from '@/server/network';
import { saveOfflineData } from '@/server/session';
import { loadLists, store, type LoginData } from '@/state';
import { clearServerCopies } from '@/store/road';

import { signInSteps } from './downloads';
import { prepareDownload, StopDownload, type Download, type DownloadStep } from './steps';

/** Whose records the phone of this user holds: her own, or those of the workers whom a Korvel Sathi guides. */
async function workersOf({ userCode, roleId }: LoginData): Promise<string[]> {
  const role = Number(roleId);
  if (role !== RoleId.KORVEL_SATHI_RURAL && role !== RoleId.KORVEL_SATHI_URBAN) return [userCode];
  const workers = await storedWorkers();
  return workers.filter(({ roleId: one }) => isWorker(Number(one))).map((worker) => worker.userCode);
}

const needsNetwork = async () => {
  if (!(await isConnectedToInternet())) throw new StopDownload(t('Please turn on your internet connection'));
};

function kindStep(kind: RecordKind, user: LoginData): DownloadStep {
  return {
    name: kind.title,
    async run(report) {
      const codes = kind.own ? [user.userCode] : await workersOf(user);
      const problems: string[] = [];
      let done = 0;
      await sideBySide(3, codes, async (code) => {
        await needsNetwork();
        const problem = await refreshList(kind, code);
        if (problem) problems.push(problem);
        report((done += 1) / codes.length);
      });
      if (problems[0]) throw new Error(problems[0]);
    },
  };
}

// The ANM decides on records and has none of her own.
const fetches = (kind: RecordKind, role: number) =>
  !!kind.list && role !== RoleId.ANM && (!kind.roles || kind.roles.includes(role));

/**
 * Everything that a user needs after she has signed in. What she has not sent yet stays as it is; the server's
 * copies are replaced list by list, each when the new one has come.
 */
export function dataDownload(user: LoginData): Download {
  const records = kinds.filter((kind) => fetches(kind, Number(user.roleId)));
  const steps = (some: readonly RecordKind[]) => some.map((kind) => kindStep(kind, user));
  const connection = { name: text('Internet connection'), run: needsNetwork };
  const ready = {
    name: text('Getting everything ready'),
    async run() {
      // The last user of the phone may have left without signing out.
      await clearServerCopies(kinds.filter(isListed), [user.userCode, ...(await workersOf(user))]);
    },
  };
  return prepareDownload([
    [connection],
    signInSteps(user),
    steps(records.filter(({ each }) => !each)),
    steps(records.filter(({ each }) => each)),
    [ready],
  ]);
}

/** What home needs, whatever came of the download: the lists that the phone holds, and a note that it was tried. */
export async function proceedToHome(): Promise<void> {
  await store.dispatch(loadLists());
  await saveOfflineData();
}

// What is listed for a worker at once: the lists of her single children and families come when they are opened.
const isOfWorker = (kind: RecordKind) => !!kind.list && !kind.own && !kind.each && kind.roles?.length !== 0;

/** Brings the records of a worker for whom a supervisor acts. What does not come is asked for when it is opened. */
export async function getDataonbehalfOfKorvel({ userCode }: { userCode: string }): Promise<void> {
  if (!(await isConnectedToInternet())) return;
  await sideBySide(4, kinds.filter(isOfWorker), (kind) => refreshList(kind, userCode));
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
