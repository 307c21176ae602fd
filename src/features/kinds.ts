// The one list of all kinds of record. The download after sign-in, the upload, the background task and the
// Sync Data screen go through it in this order. A new feature names its kind here.
import type { RecordKind } from '@/records/kinds';

import { eligibleCouple } from './couples/couple';
import { ecTracking } from './couples/visit';
import { family } from './families/family';
import * as later from './laterKinds';

export const kinds: readonly RecordKind[] = [
  family,
  eligibleCouple,
  ecTracking,
  later.birth,
  later.death,
  later.childVaccination,
  later.korvelProfile,
  later.anmProfile,
  later.pla,
  later.pregnantWoman,
  later.delivery,
  later.anc,
  later.hbnc,
  later.hbyc,
  later.homeVisit,
  later.homeSurvey,
  later.familyMember,
  later.mtc,
  later.maa,
  later.vhsnc,
  later.otherMeeting,
  later.assessment,
  later.apr,
  later.mpr,
  later.approvedPlans,
  later.diaryMeeting,
  later.ambCurrentYear,
  later.ambPreviousYear,
  later.lockedUsers,
  later.trainingModules,
  later.childList,
  later.childDetails,
  later.birthWithTreatment,
  later.vaccinationOverview,
];
