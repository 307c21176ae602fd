import { text } from '@/base/texts';
import type { RecordsParams } from '@/lists/RecordsScreen';
import { forWorker } from '@/records/forWorker';
import type { Feature, FormParams } from '@/routes';

import type { Family } from '../families/family';

import { KorvelWACListScreen } from './KorvelWACListScreen';
import { KorvelWACScreen } from './KorvelWACScreen';
import hindi from './hi.json';

declare module '@/base/screens' {
  interface Screens {
    /** `formData` is the household for which a new record is begun. */
    KorvelWACScreen: FormParams<Family> | undefined;
    KorvelWACListScreen: RecordsParams | undefined;
  }
}

/** The weekly activity calendar: the topic of each working day. */
export const calendar: Feature = {
  hindi,
  screens: {
    KorvelWACScreen: () => KorvelWACScreen,
    KorvelWACListScreen: () => KorvelWACListScreen,
  },
  opensWith: () => ({ KorvelWACListScreen: () => forWorker(24) }),
  tiles: [
    {
      name: 'calendar',
      formId: 24,
      title: text('Korvel WAC Form'),
      icon: 'WEEKLY_ACTIVITY_CALANDER',
      ofWorkers: true,
      onSathisHome: { title: text('Weekly Activity Calender') },
    },
  ],
  ways: [
    { from: ['home', 'hub'], formId: 24, screen: 'KorvelWACScreen' },
    { from: 'worker', formId: 24, screen: 'KorvelWACListScreen' },
  ],
};
