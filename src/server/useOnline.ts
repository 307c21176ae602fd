import { useEffect, useState } from 'react';

import { subscribe } from '@/base/events';

import { isConnectedToInternet } from './network';

/** Whether the phone has a network, also when that changes; unknown until it has told. */
export function useOnline(): boolean | undefined {
  const [isOnline, setOnline] = useState<boolean>();
  useEffect(() => {
    void isConnectedToInternet().then(setOnline);
    const ends = [
      subscribe('ONLINE_INITIATED', () => setOnline(true)),
      subscribe('OFFLINE_INITIATED', () => setOnline(false)),
    ];
    return () => ends.forEach((end) => end());
  }, []);
  return isOnline;
}
