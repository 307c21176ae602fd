import { text } from '@/base/texts';
import type { RecordsParams } from '@/lists/RecordsScreen';
import type { Feature, FeatureParams, FormParams } from '@/routes';

import { CBACFormScreen } from './CBACFormScreen';
import { CBACEditPage, CBACRegistrationPage } from './ChecklistScreens';
import { CBACFormFamilyListScreen } from './HomeScreen';
import { CBACFormListScreen, CBACHeadMemberListScreen } from './ListScreens';
import { RiskAssessmentScreen } from './RiskAssessmentScreen';
import { cbacChecklist, cbacRecordsOf, type CbacFamily, type CbacRecord, type Person } from './cbac';
import { cbacFixedForm, type FixedRecord } from './fixedRecord';
import hindi from './hi.json';
import { opensWith } from './opensWith';

declare module '@/base/screens' {
  interface Screens {
    CBACFormFamilyListScreen: RecordsParams | undefined;
    CBACHeadMemberListScreen: FeatureParams & { formData: CbacFamily };
    CBACRegistrationPage:
      (FeatureParams & { cbacfamilyformData?: Person; formData?: CbacRecord }) | undefined;
    /** With `isEditCbac` the record is corrected, without it a follow-up visit is recorded. */
    CBACEditPage: FeatureParams & { memberData: CbacRecord; isEditCbac: boolean };
    CBACFormListScreen: FeatureParams | undefined;
    CBACFormScreen: FormParams<FixedRecord> | undefined;
    RiskAssessmentScreen: { riskAssessment: readonly { id: number; cbacSubgrpQues?: string }[] };
  }
}

/** The risk checklist for adults. */
export const cbac: Feature = {
  kinds: () => [cbacChecklist, cbacFixedForm],
  pending: () => ({ cbac: cbacRecordsOf }),
  hindi,
  screens: {
    CBACFormFamilyListScreen: () => CBACFormFamilyListScreen,
    CBACHeadMemberListScreen: () => CBACHeadMemberListScreen,
    CBACRegistrationPage: () => CBACRegistrationPage,
    CBACEditPage: () => CBACEditPage,
    // No tile leads to these three: `CBACFormFamilyListScreen` leads to the checklist.
    CBACFormListScreen: () => CBACFormListScreen,
    CBACFormScreen: () => CBACFormScreen,
    RiskAssessmentScreen: () => RiskAssessmentScreen,
  },
  tiles: [
    {
      name: 'cbac',
      formId: 36,
      title: text('CBAC Form'),
      icon: 'CBAC_FORM',
      percentage: 68,
      inHub: { percentage: 50 },
    },
  ],
  ways: [{ from: ['home', 'hub'], formId: 36, screen: 'CBACFormFamilyListScreen' }],
  opensWith: () => opensWith,
};
