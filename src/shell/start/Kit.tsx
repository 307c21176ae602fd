import { useMemo, type ReactNode } from 'react';

import { KitProvider } from '@/components/kit';
import { openItem, openOver } from '@/routes';
import { api, fieldsOf } from '@/server/api';
import { store, useAppSelector } from '@/state';
import { usePickList } from '@/state/pickLists';

import { callEventCountApi, events } from '../events/events';
import { notifications } from '../notifications/history';

const actions = {
  openNotifications: () => openOver('PushNotification'),
  openEvents: () => openItem('eventScreenStack'),
  onEventLink: callEventCountApi,
  decryptAadhaar,
};

async function decryptAadhaar(encodedData: string): Promise<string | undefined> {
  const { userCode } = store.getState().auth.loginData ?? {};
  const { decodedData } = fieldsOf(await api.user.sendDecryptedAadharCode({ userCode }, { encodedData }));
  return ['string', 'number'].includes(typeof decodedData) ? String(decodedData) : undefined;
}

/** Provides the shared components with the data and callbacks that they need on every screen. */
export function Kit({ children }: { children: ReactNode }) {
  const loginData = useAppSelector(({ auth }) => auth.loginData);
  const worker = useAppSelector(({ auth }) => auth.selectedKorvel);
  const locationTypesList = usePickList('locationTypesList');
  const blockTypesList = usePickList('blockTypesList');
  const notificationCount = notifications.use()?.count;
  const shownEvents = events.use();
  const values = useMemo(
    () => ({
      loginData,
      worker,
      locationTypesList,
      blockTypesList,
      notificationCount,
      ...actions,
      events: shownEvents,
    }),
    [loginData, worker, locationTypesList, blockTypesList, notificationCount, shownEvents],
  );
  return <KitProvider value={values}>{children}</KitProvider>;
}
