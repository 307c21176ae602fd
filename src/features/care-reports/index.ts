import { text } from '@/base/texts';
import type { RecordsParams } from '@/lists/RecordsScreen';
import type { Feature, FormParams } from '@/routes';

import { HbncFormsListPage, HbycFormsListPage } from './ListScreens';
import { HomeBasedChildContainer, HomeBasedChildScreen, HouseBaseScreen } from './ReportScreens';
import type { HbycReport } from './hbyc';
import hindi from './hi.json';
import { hbnc, hbyc } from './kinds';
import { opensWith } from './opensWith';
import type { HbncReport } from './report';

declare module '@/base/screens' {
  interface Screens {
    HbncFormsListPage: RecordsParams | undefined;
    HbycFormsListPage: RecordsParams | undefined;
    HouseBaseScreen: FormParams<HbncReport> | undefined;
    HomeBasedChildScreen: FormParams<HbycReport> | undefined;
    HomeBasedChildContainer: FormParams<HbycReport> | undefined;
  }
}

/** The monthly reports on the care of newborns and young children. */
export const careReports: Feature = {
  kinds: () => [hbnc, hbyc],
  hindi,
  screens: {
    HbncFormsListPage: () => HbncFormsListPage,
    HbycFormsListPage: () => HbycFormsListPage,
    HouseBaseScreen: () => HouseBaseScreen,
    HomeBasedChildScreen: () => HomeBasedChildScreen,
    // The HBYC report in its older layout. No tile leads here: `HomeBasedChildScreen` has the new one.
    HomeBasedChildContainer: () => HomeBasedChildContainer,
  },
  opensWith: () => opensWith,
  tiles: [
    {
      name: 'hbnc',
      formId: 8,
      title: text('HBNC'),
      icon: 'HBNC',
      percentage: 68,
      counts: 'HBNC',
      onSathisHome: { icon: 'SURVEY_DONE' },
      inHub: { icon: 'VACCINATION_DONE', percentage: 78 },
      inSupervisorsHub: { percentage: 68 },
    },
    {
      name: 'hbyc',
      formId: 10,
      title: text('HBYC'),
      icon: 'HBYC',
      percentage: 68,
      counts: 'HBYC',
      onSathisHome: { icon: 'SURVEY_DONE' },
      inHub: { icon: 'VACCINATION_DONE', percentage: 78 },
      inSupervisorsHub: { percentage: 68 },
    },
  ],
  ways: [
    { from: ['home', 'hub'], formId: 8, screen: 'HbncFormsListPage' },
    { from: ['home', 'hub'], formId: 10, screen: 'HbycFormsListPage' },
    { from: 'worker', formId: 8, screen: 'HouseBaseScreen' },
    { from: 'worker', formId: 10, screen: 'HomeBasedChildScreen' },
  ],
};
