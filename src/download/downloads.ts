import { settings } from '@/base/settings';
import { text } from '@/base/texts';
import { showToast } from '@/base/toast';
import { saveMasterOfflineData } from '@/server/session';
import { loadLists, store, type LoginData } from '@/state';
import { DeviceInfoRepository } from '@/store';

import { placeSteps } from './places';
import { listSteps } from './referenceLists';
import { prepareDownload, type Download, type DownloadStep } from './steps';
import { workerSteps } from './workers';

let current: { of: string; download: Download } | undefined;

/** A download that is asked for again while it runs, or after it has stopped, goes on where it is. */
function goOn(of: string, prepare: () => Download): Download {
  const unfinished = current?.of === of && current.download.steps().some(({ state }) => state !== 'done');
  if (!current || !unfinished) current = { of, download: prepare() };
  return current.download;
}

/** What makes the lists that came usable. Only now does the app count them as downloaded. */
const ready = (also?: () => Promise<void>): DownloadStep => ({
  name: text('Getting everything ready'),
  async run() {
    await also?.();
    await store.dispatch(loadLists());
    await saveMasterOfflineData(true);
  },
});

/** The reference lists of a new phone. Nobody has signed in yet. */
export const firstDownload = (): Download =>
  goOn('first', () => prepareDownload([listSteps('first', showToast), [ready()]], 6, 'stop'));

/**
 * What a signed-in user needs beside her records, whatever her role: at each sign-in, and after an update of
 * the app. The steps do not wait for one another.
 */
export const signInSteps = (user: LoginData): DownloadStep[] => [
  ...placeSteps(user),
  ...workerSteps(user),
  ...listSteps('signIn', showToast),
];

/** Everything but the records, for a version of the app that may need more than the last one brought. */
export const updateDownload = (user: LoginData): Download =>
  goOn(`update ${user.userCode}`, () => {
    const settled = () =>
      DeviceInfoRepository.updateRows({ id: settings.ANDROID_VERSION_CODE }, { sync_status: 1 });
    return prepareDownload(
      [[...listSteps('update', showToast), ...signInSteps(user)], [ready(settled)]],
      6,
      'stop',
    );
  });

let refreshing: Promise<boolean> | undefined;

/**
 * Brings the reference lists up to date, for the background task: without a word on the screen, and ended
 * when the promise is. True when every list came.
 */
export const downloadingMasters = (): Promise<boolean> =>
  (refreshing ??= prepareDownload([listSteps('background')], 4, 'stop')
    .run()
    .finally(() => (refreshing = undefined)));
