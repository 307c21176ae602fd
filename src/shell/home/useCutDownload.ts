import { useFocusEffect } from '@react-navigation/native';
import { useCallback } from 'react';

import { subscribe } from '@/base/events';
import { log } from '@/base/log';
import { navigationRef, routeActions } from '@/routes';
import { isConnectedToInternet } from '@/server/network';
import { getOfflineData } from '@/server/session';

// Leads to the download once in a start: a phone that cannot store its end would be led there again and again.
let hasLed = false;

/**
 * The app was closed during the download after her sign-in, and opened without a network. Once there is one, the rest
 * comes: without her villages she can register nobody.
 */
export function useCutDownload(): void {
  useFocusEffect(
    useCallback(() => {
      let isInFront = true;
      const goOn = async () => {
        if (hasLed || (await getOfflineData()) || !(await isConnectedToInternet()) || !isInFront) return;
        hasLed = true;
        navigationRef.dispatch(routeActions.startOnAuth('DataDownloadContainer'));
      };
      const tryIt = () => void goOn().catch(() => log('it is not known whether the download was complete'));
      tryIt();
      const end = subscribe('ONLINE_INITIATED', tryIt);
      return () => {
        isInFront = false;
        end();
      };
    }, []),
  );
}
