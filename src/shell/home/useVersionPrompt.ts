import { useEffect } from 'react';

import { AppOkAlert } from '@/base/alerts';
import { subscribe } from '@/base/events';
import { log } from '@/base/log';
import { settings } from '@/base/settings';
import { t } from '@/base/texts';
import { openScreen } from '@/routes';
import { isConnectedToInternet } from '@/server/network';
import { DeviceInfoRepository } from '@/store';

/** Whether this version still waits for the lists that it needs. */
async function getStatusDbUpdate(): Promise<boolean> {
  const id = settings.ANDROID_VERSION_CODE;
  const [version, isOnline] = await Promise.all([
    DeviceInfoRepository.findFirstRow({ id, sync_status: 0 }),
    isConnectedToInternet(),
  ]);
  return isOnline && version !== undefined;
}

/** Leads to the refresh after an update, once with each start, as soon as there is a network for it. */
export function useVersionPrompt(): void {
  useEffect(() => {
    let isAsked = false;
    const ask = async () => {
      if (isAsked || !(await getStatusDbUpdate()) || isAsked) return;
      isAsked = true;
      AppOkAlert(t('New Version installed.Please update data'), () =>
        openScreen('AllMastersDownloadContainer'),
      );
    };
    const tryAsking = () => void ask().catch(() => log('the version of the lists is not known'));
    tryAsking();
    return subscribe('ONLINE_INITIATED', tryAsking);
  }, []);
}
