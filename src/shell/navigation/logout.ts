import { log } from '@/base/log';
import { kinds } from '@/features/kinds';
import { push } from '@/platform/push';
import { isListed } from '@/records/kinds';
import { forgetLists } from '@/records/lists';
import { forgetAllShown } from '@/records/shown';
import { goToSignIn } from '@/routes';
import { forgetDownload, saveMasterOfflineData } from '@/server/session';
import { endSession } from '@/server/signOut';
import { actions, store } from '@/state';
import { readLoginRecord } from '@/state/loginRecord';
import { CommonPregnantRepository, LoginRepository, MasterRepository } from '@/store';
import { emptyLog } from '@/store/database';
import { NOTIFICATIONS_ROW } from '@/store/names';
import { clearServerCopies } from '@/store/road';

import { forgetOfflinePassword } from '../sign-in/offlinePassword';

type Step = () => Promise<unknown>;

// What the server can give again. A row that its user has not sent yet stays, and stays hers. The marks of her download
// go first: the app may be closed in the middle of this, and what is left must not pass for all her records.
const records: Step = async () => {
  forgetAllShown();
  forgetLists();
  try {
    await forgetDownload();
  } finally {
    await clearServerCopies([...kinds.filter(isListed), CommonPregnantRepository]);
  }
};

const notices: Step = () => MasterRepository.updateRows(NOTIFICATIONS_ROW, { json: '{}' });

/** Has nobody else read a user's messages: neither those that have come nor those that would still come. */
export const forgetMessages: Step = () => Promise.all([push.forget(), notices()]);

/**
 * Clears what a user left here who never signed out, before another one sees it. Also behind a sign-out: the app may have
 * been closed in the middle of that, and without a network it could not unregister the phone.
 */
export async function makeRoomFor(userCode: string): Promise<void> {
  const last = store.getState().auth.loginData ?? (await readLoginRecord());
  if (last?.userCode === userCode) return;
  // Nobody has to wait for it.
  push.forget().catch(() => log('the messages of the last user may still come'));
  await notices();
  store.dispatch(actions.doLogoutActions());
  await records();
  await emptyLog();
}

const loginRecord: Step = () => Promise.all([LoginRepository.emptyTable(), forgetOfflinePassword()]);

let leaving: Promise<void> = Promise.resolve();

/** Resolves when the last user's data has been cleared: the next sign-in waits for it. */
export const lastUserIsGone = (): Promise<void> => leaving;

async function leave(userCode: string, clear: readonly Step[]): Promise<void> {
  store.dispatch(actions.doLogoutActions());
  const cleared = [...clear, notices].map((step) => step());
  // One step that fails does not keep the others from being done.
  const ended = await Promise.allSettled([
    ...cleared,
    Promise.allSettled(cleared).then(emptyLog),
    push.forget(),
    endSession(userCode),
  ]);
  if (ended.some(({ status }) => status === 'rejected')) log('the sign-out left something behind');
}

const afterTheLast = (userCode: string, clear: readonly Step[]): Promise<void> =>
  (leaving = leaving.then(() => leave(userCode, clear)));

/** Signs the user out: the sign-in shows at once, and the rest goes on behind it. */
export function LogoutUser(userCode: string): Promise<void> {
  goToSignIn();
  return afterTheLast(userCode, [records, loginRecord]);
}

/** Clears up after a sign-in that was refused or given up: the screen stays. */
export const LogoutUserTemp = (userCode: string): Promise<void> =>
  afterTheLast(userCode, [records, loginRecord]);

/** Also drops the reference lists, and keeps the login record. No caller in the app. */
export const LogoutFinal = (userCode: string): Promise<void> =>
  afterTheLast(userCode, [() => MasterRepository.emptyTable(), saveMasterOfflineData, records]);
