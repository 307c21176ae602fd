import { AppState } from 'react-native';

import { publish } from '@/base/events';
import { log } from '@/base/log';
import { t } from '@/base/texts';
import { showToast } from '@/base/toast';
import { rescuePicture } from '@/forms/lostPicture';
import { checkSecurityPatchLevel } from '@/platform/device';
import { clearCache } from '@/platform/files';
import { network } from '@/platform/network';
import { enableSecureMode } from '@/platform/secureScreen';
import { dropUnusedFiles } from '@/records/files';

import { followSignedInUser } from '../services';

import { checkVersionUpdate } from './forcedUpdate';

/** Tells every screen when the phone goes online or offline, and the user when it changes. */
function watchNetwork(): () => void {
  let wasOnline = true;
  return network.watch(({ connected, reachable }) => {
    // The phone is still finding out: to call it offline would be a guess.
    if (connected && reachable === undefined) return;
    const isOnline = connected && reachable === true;
    if (isOnline !== wasOnline) {
      showToast(isOnline ? t('Network is available') : t('Network is not available.App is in Offline mode'));
    }
    wasOnline = isOnline;
    if (isOnline) publish('ONLINE_INITIATED', { onlineStatus: true });
    else publish('OFFLINE_INITIATED', { offlineStatus: true });
  });
}

let cacheCleared: Promise<void> | undefined;
let filesDropped: Promise<void> | undefined;

/** What every start does beside showing its first screen. None of it is waited for, and none may stop it. */
export function startUp(): () => void {
  // The cache is cleared once in a process: when the activity is recreated, it may hold a photo that was just taken.
  cacheCleared ??= rescuePicture()
    .catch(() => log('a picture of the last start is lost'))
    .then(clearCache)
    .catch(() => log('the cache could not be cleared'));
  filesDropped ??= dropUnusedFiles().catch(() => log('unused files wait for the next start'));
  checkVersionUpdate().catch(() => log('no word about new versions'));
  enableSecureMode().catch(() => log('screens can be photographed'));
  checkSecurityPatchLevel().catch((error: Error) => console.warn('Security Risk:', error.message));
  const watched = AppState.addEventListener('change', (state) => log(`the app is ${state}`));
  const ends = [watchNetwork(), followSignedInUser(), () => watched.remove()];
  return () => ends.forEach((end) => end());
}
