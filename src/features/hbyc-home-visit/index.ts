import { text } from '@/base/texts';
import type { RecordsParams } from '@/lists/RecordsScreen';
import type { Feature, FormParams } from '@/routes';

import hindi from './hi.json';
import { HbycHomeVisitListScreen, HbycHomeVisitScreen } from './screens';
import type { HomeVisit } from './visit';

declare module '@/base/screens' {
  interface Screens {
    HbycHomeVisitScreen: FormParams<HomeVisit> | undefined;
    HbycHomeVisitListScreen: RecordsParams | undefined;
  }
}

/** The home visit to a young child. It has no kind of its own: it is stored and sent as a household. */
export const hbycHomeVisit: Feature = {
  hindi,
  screens: {
    HbycHomeVisitScreen: () => HbycHomeVisitScreen,
    HbycHomeVisitListScreen: () => HbycHomeVisitListScreen,
  },
  tiles: [
    {
      name: 'hbycHomeVisit',
      formId: 30,
      title: text('HBYC Home Visit by Household'),
      icon: 'HOME_VISIT_AND_KORVEL_SERVAY',
      ofWorkers: true,
    },
  ],
  ways: [{ from: ['home', 'worker'], formId: 30, screen: 'HbycHomeVisitListScreen' }],
};
