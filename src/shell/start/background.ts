import { downloadingMasters } from '@/download/downloads';
import { isConnectedToInternet } from '@/server/network';
import { signedInUserCode } from '@/server/session';
import { actions, loadLists, store } from '@/state';
import { readSignedInUser } from '@/state/loginRecord';
import { startDataSource } from '@/store';
import { backgroundSync } from '@/sync/background';

async function work(): Promise<boolean> {
  const userCode = await signedInUserCode();
  if (!userCode || !(await isConnectedToInternet())) return false;
  await startDataSource();
  if (!store.getState().auth.loginData) {
    // The app was started only for this task, so no screen has restored the signed-in user.
    const user = await readSignedInUser();
    if (!user) return false;
    await store.dispatch(actions.doLoginActions(user));
  }
  await backgroundSync(userCode);
  await downloadingMasters();
  // Forms read the lists from the state store, and an app may stay open for weeks.
  await store.dispatch(loadLists());
  return true;
}

let running: Promise<boolean> | undefined;

/**
 * Sends what waits and brings the reference lists up to date, without a screen.
 * Once at a time. Gives whether there was a network.
 */
export const performBackgroundTask = (): Promise<boolean> =>
  (running ??= work().finally(() => (running = undefined)));
