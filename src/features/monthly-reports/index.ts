import { text } from '@/base/texts';
import type { Feature, FeatureParams } from '@/routes';

import { MPRApproveScreen } from './MPRApproveScreen';
import { MPRFormListHistoryAdditionalPage, MPRFormListHistoryPage, MPRFormsListPage } from './ReportLists';
import {
  MPRSCreenAdditionalPage,
  MPRSCreenPage,
  MPRSCreenPageNew,
  type ReportParams,
  type WorkParams,
} from './ReportScreens';
import hindi from './hi.json';
import { approvedPlans, mpr } from './kinds';
import { opensWith } from './opensWith';

declare module '@/base/screens' {
  interface Screens {
    MPRFormsListPage: FeatureParams | undefined;
    MPRFormListHistoryPage: FeatureParams | undefined;
    MPRFormListHistoryAdditionalPage: WorkParams | undefined;
    MPRSCreenPage: ReportParams | undefined;
    MPRSCreenPageNew: ReportParams | undefined;
    MPRSCreenAdditionalPage: WorkParams | undefined;
    MPRApproveScreen: FeatureParams | undefined;
  }
}

/** What a supervisor reports of her planned month. */
export const monthlyReports: Feature = {
  kinds: () => [mpr, approvedPlans],
  hindi,
  screens: {
    MPRFormsListPage: () => MPRFormsListPage,
    MPRFormListHistoryPage: () => MPRFormListHistoryPage,
    MPRFormListHistoryAdditionalPage: () => MPRFormListHistoryAdditionalPage,
    MPRSCreenPage: () => MPRSCreenPage,
    MPRSCreenPageNew: () => MPRSCreenPageNew,
    MPRSCreenAdditionalPage: () => MPRSCreenAdditionalPage,
    MPRApproveScreen: () => MPRApproveScreen,
  },
  tiles: [
    {
      name: 'mpr',
      formId: 14,
      title: text('MPR Registration Form'),
      icon: 'SURVEY_DONE',
      percentage: 68,
      counts: 'MPR',
      countsForAll: true,
      inHub: { icon: 'VACCINATION_DONE' },
    },
    { name: 'approveMpr', formId: 101, title: text('Approve MPR'), icon: 'SURVEY_DONE' },
  ],
  ways: [
    { from: 'home', formId: 14, screen: 'MPRFormsListPage' },
    { from: ['hub', 'worker'], formId: 14, screen: 'MPRSCreenPage' },
    { from: 'home', formId: 101, screen: 'MPRApproveScreen' },
  ],
  opensWith: () => opensWith,
};
