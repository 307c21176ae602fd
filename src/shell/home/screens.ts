import { settings } from '@/base/settings';
import type { Feature } from '@/routes';

import { EventsListPage } from '../events/EventsListPage';
import { PushNotification } from '../notifications/PushNotification';
import { ResetPasswordScreen } from '../password/ResetPasswordScreen';
import { AbhaScreen, TeleconsultationScreen } from '../web/WebScreen';

import { EntryFormPage } from './EntryFormPage';
import { HomeScreen } from './HomeScreen';

declare module '@/base/screens' {
  interface Screens {
    HomeScreen: undefined;
    EntryFormPage: undefined;
    PushNotification: undefined;
    EventsListPage: undefined;
    TeleconsultationScreen: undefined;
    ChangePasswordScreen: undefined;
    AbhaScreen: { targetUrl?: string };
  }
}

/** Home and the screens that the drawer leads to. */
export const home: Feature = {
  screens: {
    HomeScreen: () => HomeScreen,
    EntryFormPage: () => EntryFormPage,
    PushNotification: () => PushNotification,
    EventsListPage: () => EventsListPage,
    TeleconsultationScreen: () => TeleconsultationScreen,
    ChangePasswordScreen: () => ResetPasswordScreen,
    AbhaScreen: () => AbhaScreen,
  },
  // The real address comes from the server; any web page shows the screen.
  opensWith: () => ({ AbhaScreen: () => ({ targetUrl: settings.TELECONSULTATION_URL }) }),
};
