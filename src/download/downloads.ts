import { settings } from '@/base/settings';
import { text } from '@/base/texts';
import { showToast } from '@/base/toast';
import { acting } from '@/records/acting';
import { api, dataOf, isOk } from '@/server/api';
import { saveMasterOfflineData } from '@/server/session';
import { loadLists, store, type LoginData } from '@/state';
import { referenceLists } from '@/state/referenceLists';
import { DeviceInfoRepository, MasterRepository } from '@/store';
import { NOTIFICATIONS_ROW, PUSH_NOTIFICATION_LIST } from '@/store/names';

import { placeSteps } from './places';
import { keepList, listSteps } from './referenceLists';
import { passing } from './refused';
import { prepareDownload, type Download, type DownloadStep } from './steps';
import { workerSteps } from './workers';

// Steps that run at once. A phone opens 5 or 6 connections to one server: the others store their lists meanwhile.
const atOnce = 12;

let current: { of: string; download: Download } | undefined;

/** A download that is requested again while it runs, or after it has stopped, goes on where it is. */
export function goOn(of: string, prepare: () => Download): Download {
  const unfinished = current?.of === of && current.download.steps().some(({ state }) => state !== 'done');
  if (!current || !unfinished) current = { of, download: prepare() };
  return current.download;
}

/** Whether this download was begun, and nobody has gone home from it yet. */
export const isUnderWay = (of: string): boolean => current?.of === of;

/** Ends the download, and gives the names of what did not come with it. */
export function leaveDownload(): string[] {
  const left = current?.download.steps().filter(({ state }) => state !== 'done') ?? [];
  current = undefined;
  return left.map(({ name }) => name);
}

/** The last step: loads the downloaded lists and marks the download as complete. */
const ready = (also?: () => Promise<void>): DownloadStep => ({
  name: text('Getting everything ready'),
  async run() {
    await also?.();
    await store.dispatch(loadLists());
    await saveMasterOfflineData(true);
  },
});

/** Stores an empty list of states where the server has none: the sign-in takes a missing one for a missing download. */
async function markStates(): Promise<void> {
  const { statesList } = referenceLists;
  if (!(await statesList.table.findFirstRow({ id: statesList.id }))) await keepList(statesList, []);
}

/** The reference lists of a new phone. Nobody has signed in yet. */
export const firstDownload = (): Download =>
  goOn('first', () => prepareDownload([listSteps('first', showToast), [ready(markStates)]], atOnce, 'stop'));

/** Keeps her notifications for when she has no network. The server may have none for her. */
const notificationStep = ({ userCode }: LoginData): DownloadStep => ({
  name: text('Notifications'),
  async run() {
    const reply = await api.master.getPushNotificationData({ userCode });
    if (!isOk(reply) || acting().user?.userCode !== userCode) return;
    const row = {
      id: NOTIFICATIONS_ROW,
      createdAt: new Date(),
      name: PUSH_NOTIFICATION_LIST,
      sync_status: 1,
    };
    await MasterRepository.storeRow({ ...row, json: JSON.stringify(dataOf(reply) ?? {}) });
  },
});

/**
 * What a signed-in user needs beside her records, whatever her role: at each sign-in, and after an update of
 * the app. The steps do not wait for one another.
 */
export const signInSteps = (user: LoginData, workers: readonly DownloadStep[]): DownloadStep[] => [
  ...placeSteps(user),
  ...workers,
  ...listSteps('signIn', showToast),
  notificationStep(user),
];

/** Everything but the records, for a version of the app that may need more than the last one brought. */
export const updateDownload = (user: LoginData): Download =>
  goOn(`update ${user.userCode}`, () => {
    const settled = () =>
      DeviceInfoRepository.updateRows({ id: settings.ANDROID_VERSION_CODE }, { sync_status: 1 });
    const pass = passing(user);
    const lists = listSteps('update', showToast).map((step) => pass(step));
    // Of these the phone has older copies.
    const ofUser = signInSteps(user, workerSteps(user, 'keep')).map((step) => pass(step, true));
    return prepareDownload([[...lists, ...ofUser], [ready(settled)]], atOnce, 'finishGroup');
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
