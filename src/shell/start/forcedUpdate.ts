import { BackHandler } from 'react-native';

import { AppForceUpdateAlert } from '@/base/alerts';
import { publish } from '@/base/events';
import { log } from '@/base/log';
import { settings } from '@/base/settings';
import { t } from '@/base/texts';
import { openLink } from '@/platform/links';
import { fetchRemoteFlags } from '@/platform/remoteConfig';
import { endSession } from '@/server/signOut';
import { DeviceInfoRepository, LoginRepository } from '@/store';

import { forgetMessages } from '../navigation/logout';
import { forgetOfflinePassword } from '../sign-in/offlinePassword';

/** Signs out whoever signed in with an older version. What she has not sent stays. */
async function getStoredVersion(announced: number): Promise<void> {
  const [login] = await LoginRepository.readAllRows(['code', 'versionCode']);
  if (!login?.code || announced <= Number(login.versionCode)) return;
  await Promise.all([
    LoginRepository.emptyTable(),
    forgetOfflinePassword(),
    forgetMessages().catch(() => log('her messages may still come')),
  ]);
  if (await endSession(login.code)) BackHandler.exitApp();
}

/** Notes that the reference data must be refreshed once the new version runs. */
async function storeInLocal(announced: number): Promise<void> {
  await DeviceInfoRepository.storeRow({
    id: announced,
    latestVersionCode: announced,
    oldVersionCode: settings.ANDROID_VERSION_CODE,
    createdAt: new Date(),
    sync_status: 0,
  });
  await getStoredVersion(announced);
}

function redirecttoDownloadApk(announced: number): void {
  AppForceUpdateAlert(
    t('There are new features available, please update your app by downloading and installing the apk'),
    () => {
      storeInLocal(announced).catch(() => log('the new version could not be noted'));
      publish('FORCE_UPDATE', { forceUpdateRequested: true });
      openLink(settings.STORE_URL).catch(() => log('there is no app store here'));
    },
    t('Update'),
    t('New version available'),
  );
}

export function callForceUpdate(announced: number): void {
  const isMeant = settings.ENVIRONMENT === 'QA' || settings.ENVIRONMENT === 'PRODUCTION';
  if (isMeant && announced > settings.ANDROID_VERSION_CODE) redirecttoDownloadApk(announced);
}

/** Asks whether this version may still be used. */
export async function checkVersionUpdate(): Promise<void> {
  const flags = await fetchRemoteFlags(settings.REMOTE_CONFIG_URL);
  if (flags.is_force_update_required) callForceUpdate(Number(flags.version_code));
}
