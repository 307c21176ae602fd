import { text } from '@/base/texts';
import type { IconName } from '@/components/theme/Icon';
import type { DrawerItem, ScreenName } from '@/routes';

interface Item {
  name: DrawerItem;
  label: string;
  icon: IconName;
  /** The screen that the item opens. */
  screen: ScreenName;
  /** Stands above the screen, beside the menu button; other screens draw their own head. */
  title?: string;
}

export const items: readonly Item[] = [
  { name: 'homeScreenStack', label: text('Home'), icon: 'home', screen: 'HomeScreen' },
  {
    name: 'TeleconsultationScreen',
    label: text('Teleconsultation'),
    icon: 'video',
    screen: 'TeleconsultationScreen',
  },
  { name: 'settingScreenStack', label: text('Entry Forms'), icon: 'edit', screen: 'EntryFormPage' },
  {
    name: 'uploadScreenStack',
    label: text('Sync Data'),
    icon: 'refresh-cw',
    screen: 'DataUploadContainer',
    title: text('Data syncing'),
  },
  { name: 'eventScreenStack', label: text('Events'), icon: 'calendar', screen: 'EventsListPage' },
  { name: 'rationCardEkyc', label: text('E-KYC'), icon: 'credit-card', screen: 'RationCardEKYCPage' },
  { name: 'PushNotification', label: text('Push Notifications'), icon: 'bell', screen: 'PushNotification' },
];
