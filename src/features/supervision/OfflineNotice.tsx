import { useIsFocused } from '@react-navigation/native';
import { useEffect, useState } from 'react';

import { subscribe } from '@/base/events';
import { NoInternetModal } from '@/components/frames/NetworkModals';
import { useOnline } from '@/server/useOnline';

/** Says over the screen in front that there is no network. Once closed, it stays away until the next outage. */
export function OfflineNotice() {
  const isOnline = useOnline();
  const isInFront = useIsFocused();
  const [isClosed, setClosed] = useState(false);
  useEffect(() => subscribe('OFFLINE_INITIATED', () => setClosed(false)), []);
  return (
    <NoInternetModal
      visible={isOnline === false && isInFront && !isClosed}
      onRequestClose={() => setClosed(true)}
    />
  );
}
