import { downloadingMasters } from '@/download/downloads';
import { isConnectedToInternet } from '@/server/network';
import { signedInUserCode } from '@/server/session';
import { actions, loadLists, store } from '@/state';
import { readSignedInUser } from '@/state/loginRecord';
import { startDataSource } from '@/store';
import { backgroundSync } from '@/sync/background';

async function work(): Promise<void> {
  const userCode = await signedInUserCode();
  if (!userCode || !(await isConnectedToInternet())) return;
  await startDataSource();
  if (!store.getState().auth.loginData) {
    // The app was started only for this task, so no screen has restored the signed-in user.
    const user = await readSignedInUser();
    if (!user) return;
    await store.dispatch(actions.doLoginActions(user));
  }
  await backgroundSync(userCode);
  await downloadingMasters();
  // Forms read the lists from the state store, and an app may stay open for weeks.
  await store.dispatch(loadLists());
}

let running: Promise<void> | undefined;

/** Sends what waits and brings the reference lists up to date, without a screen. Once at a time. */
export const performBackgroundTask = (): Promise<void> =>
  (running ??= work().finally(() => (running = undefined)));
