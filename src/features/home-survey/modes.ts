import { text } from '@/base/texts';
import { defineMode } from '@/records/chain';

export const homeSurveyMode = defineMode({
  key: 'homeSurvey',
  modeId: 31,
  modeName: 'KORVEL_HOME_SURVEY',
  counts: ['homeSurveyRecords', 'approvalStatusHomeSurvey'],
  approval: { title: text('Korvel Home Survey'), formId: 23, list: 'HomeSurveyFamilyListScreen' },
});

/** Visits of the diarrhoea campaign. They have the number of home surveys: `isDiarrhoeaCamp` tells them apart. */
export const orsCampaignMode = defineMode({
  key: 'orsCampaign',
  modeId: 31,
  modeName: 'KORVEL_HOME_SURVEY',
  counts: null,
  approval: { title: text('ORS Diarrhea Module'), formId: 39, list: 'ORSDiarrheaModuleListScreen' },
});

export const familyMemberMode = defineMode({
  key: 'familyMember',
  modeId: 42,
  modeName: 'MEMBER_REGISTRATION',
});
