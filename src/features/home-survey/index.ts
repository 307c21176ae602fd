import { text } from '@/base/texts';
import type { RecordsParams } from '@/lists/RecordsScreen';
import type { Feature, FeatureParams, FormParams } from '@/routes';

import type { Family } from '../families/family';

import { ORSDiarrheaModuleListScreen } from './CampaignListScreen';
import { HomeSurveyFamilyListScreen, ORSFamilyListScreen } from './FamilyListScreens';
import {
  FollowUpEnteryScreen,
  HomeSurveyEntryScreen,
  MemberScreen,
  ORSDiarrheaRegistrationScreen,
} from './FormScreens';
import { KorvelHomeSurveyFormScreen, KorvelHomeSurveyListScreen } from './MemberListScreens';
import { HomeSurveyWardTagging } from './WardTaggingPopUp';
import hindi from './hi.json';
import { familyMember, homeSurvey, surveysOnServer } from './kinds';
import type { Member } from './member';
import { opensWith } from './opensWith';
import type { OpenedDisease, Survey } from './record';

interface OfMember {
  /** The member with all her details. */
  memberData?: Member;
  /** The member's family. */
  headData?: Family;
  /** 1 adds, 2 edits. */
  formType?: number;
}

declare module '@/base/screens' {
  interface Screens {
    HomeSurveyFamilyListScreen: RecordsParams | undefined;
    KorvelHomeSurveyFormScreen: FormParams<Family> | undefined;
    KorvelHomeSurveyListScreen:
      (FeatureParams & { memberId?: number; selectedMember?: Member; headData?: Family }) | undefined;
    MemberScreen: FormParams<Member> & OfMember;
    HomeSurveyEntryScreen: FormParams<Survey> & OfMember;
    FollowUpEnteryScreen: FeatureParams & { memberData?: OpenedDisease };
    HomeSurveyWardTagging: undefined;
    ORSDiarrheaModuleListScreen: RecordsParams | undefined;
    ORSFamilyListScreen: undefined;
    ORSDiarrheaRegistrationScreen: FormParams<Survey> & {
      /** The campaign visit to open. */
      memberData?: Survey;
      /** For a new visit: the family, and its head. */
      formList?: Family;
      familyFormData?: Member;
      /** The family, if the visit is opened from a member's surveys: the screen then leads back to them. */
      headData?: Family;
    };
  }
}

/** Home surveys, and the campaign against diarrhoea. */
export const homeSurveys: Feature = {
  kinds: () => [homeSurvey, familyMember],
  pending: () => ({ orsCampaign: surveysOnServer }),
  hindi,
  screens: {
    HomeSurveyFamilyListScreen: () => HomeSurveyFamilyListScreen,
    KorvelHomeSurveyFormScreen: () => KorvelHomeSurveyFormScreen,
    KorvelHomeSurveyListScreen: () => KorvelHomeSurveyListScreen,
    MemberScreen: () => MemberScreen,
    HomeSurveyEntryScreen: () => HomeSurveyEntryScreen,
    FollowUpEnteryScreen: () => FollowUpEnteryScreen,
    // No tile leads here: `ClusterWardTaggingPage` ties wards to clusters.
    HomeSurveyWardTagging: () => HomeSurveyWardTagging,
    ORSDiarrheaModuleListScreen: () => ORSDiarrheaModuleListScreen,
    ORSFamilyListScreen: () => ORSFamilyListScreen,
    ORSDiarrheaRegistrationScreen: () => ORSDiarrheaRegistrationScreen,
  },
  opensWith: () => opensWith,
  tiles: [
    {
      name: 'homeSurvey',
      formId: 23,
      title: text('Korvel Home Survey'),
      icon: 'HOME_VISIT_AND_KORVEL_SERVAY',
      ofWorkers: true,
    },
    { name: 'orsCampaign', formId: 48, title: text('ORS Diarrhea Module'), icon: 'SURVEY_DONE' },
  ],
  ways: [
    { from: ['home', 'hub', 'worker'], formId: 23, screen: 'HomeSurveyFamilyListScreen' },
    { from: ['home', 'hub'], formId: 48, screen: 'ORSDiarrheaModuleListScreen' },
  ],
};
