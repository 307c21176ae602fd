import type { RecordModes } from '@/records/chain';

import { ambMode } from './amb/modes';
import { assessmentMode } from './assessment/modes';
import { birthMode, deathMode } from './births-deaths/modes';
import { hbncMode, hbycMode } from './care-reports/modes';
import { cbacMode } from './cbac/modes';
import { incentiveMode } from './claims/modes';
import { vhsncMode } from './committees/modes';
import { eligibleCoupleMode, ecTrackingMode } from './couples/modes';
import { diaryMeetingMode } from './diary/modes';
import { familyMode, familyDiseasesMode } from './families/modes';
import { grievanceMode } from './grievances/modes';
import { homeSurveyMode, orsCampaignMode, familyMemberMode } from './home-survey/modes';
import { homeVisitMode } from './home-visits/modes';
import { childVaccinationMode } from './immunisation/modes';
import { maaMode } from './maa/modes';
import { mtcMode } from './malnutrition/modes';
import { otherMeetingMode, wellnessMode } from './meetings/modes';
import { mprMode } from './monthly-reports/modes';
import { nddMode } from './ndd/modes';
import { plaMode } from './pla/modes';
import { aprMode } from './plans/modes';
import { pregnantWomanMode, ancMode, deliveryMode } from './pregnancy/modes';
import { profileMode, korvelSathiProfileMode, bafProfileMode, anmProfileMode } from './profile/modes';
import { trainingMode } from './training/modes';

/** The numbers of every kind of record, which each feature declares in its `modes.ts`. */
export const RecordMode: RecordModes = {
  profile: profileMode,
  family: familyMode,
  eligibleCouple: eligibleCoupleMode,
  ecTracking: ecTrackingMode,
  pregnantWoman: pregnantWomanMode,
  anc: ancMode,
  delivery: deliveryMode,
  birth: birthMode,
  hbnc: hbncMode,
  hbyc: hbycMode,
  childVaccination: childVaccinationMode,
  death: deathMode,
  korvelSathiProfile: korvelSathiProfileMode,
  bafProfile: bafProfileMode,
  anmProfile: anmProfileMode,
  apr: aprMode,
  mpr: mprMode,
  vhsnc: vhsncMode,
  pla: plaMode,
  familyDiseases: familyDiseasesMode,
  incentive: incentiveMode,
  assessment: assessmentMode,
  homeSurvey: homeSurveyMode,
  orsCampaign: orsCampaignMode,
  homeVisit: homeVisitMode,
  familyMember: familyMemberMode,
  diaryMeeting: diaryMeetingMode,
  otherMeeting: otherMeetingMode,
  wellness: wellnessMode,
  ndd: nddMode,
  cbac: cbacMode,
  mtc: mtcMode,
  maa: maaMode,
  amb: ambMode,
  training: trainingMode,
  grievance: grievanceMode,
};
