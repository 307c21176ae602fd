import type { RecordsParams } from '@/lists/RecordsScreen';
import type { Feature, FormParams } from '@/routes';

import { HbncFormsListPage, HbycFormsListPage } from './ListScreens';
import { HomeBasedChildContainer, HomeBasedChildScreen, HouseBaseScreen } from './ReportScreens';
import type { HbycReport } from './hbyc';
import hindi from './hi.json';
import { hbnc, hbyc } from './kinds';
import type { HbncReport } from './report';
import { samples } from './samples';

declare module '@/base/screens' {
  interface Screens {
    HbncFormsListPage: RecordsParams | undefined;
    HbycFormsListPage: RecordsParams | undefined;
    HouseBaseScreen: FormParams<HbncReport> | undefined;
    HomeBasedChildScreen: FormParams<HbycReport> | undefined;
    /** The HBYC report in its older layout. No tile opens it. */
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
    HomeBasedChildContainer: () => HomeBasedChildContainer,
  },
  samples: () => samples,
  ways: [
    { from: ['home', 'hub'], formId: 8, screen: 'HbncFormsListPage' },
    { from: ['home', 'hub'], formId: 10, screen: 'HbycFormsListPage' },
    { from: 'worker', formId: 8, screen: 'HouseBaseScreen' },
    { from: 'worker', formId: 10, screen: 'HomeBasedChildScreen' },
  ],
};
