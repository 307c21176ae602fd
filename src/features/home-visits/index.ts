import { text } from '@/base/texts';
import type { RecordsParams } from '@/lists/RecordsScreen';
import { RoleId, workerRoles } from '@/records/chain';
import type { Feature, FeatureParams } from '@/routes';

import { HbncHomeVisitScreen, HbncHomeVisitScreenEditApproval } from './FormScreens';
import { HomeVisitChildDetail } from './HomeVisitChildDetail';
import { HbncHomeVisitListScreen, HomeVisitChildList, HomeVisitChildListSelect } from './ListScreens';
import { childDetails, childList } from './childKinds';
import type { ChildFacts, QuesFor, ScheduleEntry } from './children';
import hindi from './hi.json';
import { homeVisit, visitsOnServer } from './kinds';
import { loadChildren } from './loadChildren';
import { someChild, someDueVisit, someVisit } from './opensWith';
import type { Visit } from './visit';

declare module '@/base/screens' {
  interface Screens {
    HomeVisitChildListSelect: FeatureParams | undefined;
    /** Shows the visits of `childId`, or those that are handed over for a decision. Without either it is empty. */
    HbncHomeVisitListScreen: (RecordsParams & { childId?: number }) | undefined;
    HomeVisitChildList: (FeatureParams & { isBehindAdd?: boolean }) | undefined;
    /** With `isOverVisits`, the screen was opened over the child's visits, and leads back to them. */
    HomeVisitChildDetail: { formData: ChildFacts; isOverVisits?: boolean };
    /** Without a child and its planned visit, the screen leads to the children. */
    HbncHomeVisitScreen: { formData?: ChildFacts; selectedItem?: ScheduleEntry } | undefined;
    HbncHomeVisitScreenEditApproval: { formData: Visit; approval?: boolean; quesFor?: QuesFor };
  }
}

/** Visits to newborns and young children at home. */
export const homeVisits: Feature = {
  kinds: () => [childList, childDetails, homeVisit],
  pending: () => ({ homeVisit: visitsOnServer }),
  hindi,
  screens: {
    HomeVisitChildListSelect: () => HomeVisitChildListSelect,
    HbncHomeVisitListScreen: () => HbncHomeVisitListScreen,
    HomeVisitChildList: () => HomeVisitChildList,
    HomeVisitChildDetail: () => HomeVisitChildDetail,
    HbncHomeVisitScreen: () => HbncHomeVisitScreen,
    HbncHomeVisitScreenEditApproval: () => HbncHomeVisitScreenEditApproval,
  },
  opensWith: () => ({
    HomeVisitChildDetail: someChild,
    HbncHomeVisitScreen: someDueVisit,
    HbncHomeVisitScreenEditApproval: someVisit,
  }),
  tiles: [
    {
      name: 'homeVisit',
      formId: 29,
      title: text('HBNC Home Visit'),
      icon: 'HOME_VISIT_AND_KORVEL_SERVAY',
      counts: 'HomeVisit',
      ofWorkers: true,
    },
  ],
  ways: [
    {
      from: ['home', 'hub'],
      formId: 29,
      roles: workerRoles,
      screen: 'HomeVisitChildListSelect',
      isReady: () => loadChildren(),
    },
    // Entered under the code of an ANM, a visit could be approved by nobody.
    {
      from: 'hub',
      formId: 29,
      roles: [RoleId.ANM],
      screen: 'KorvelListPage',
      params: { isDirectFlow: true },
    },
    { from: ['home', 'hub'], formId: 29, screen: 'HomeVisitChildListSelect' },
    { from: 'worker', formId: 29, screen: 'HomeVisitChildListSelect', direct: 'HomeVisitChildList' },
  ],
};
