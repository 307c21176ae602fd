import type { DemoFeature } from '../feature';
import { kinds } from '../kinds';

import { ambDemo } from './amb';
import { assessmentDemo } from './assessment';
import { birthsDeathsDemo } from './births-deaths';
import { careReportsDemo } from './care-reports';
import { cbacDemo } from './cbac';
import { claimsDemo } from './claims';
import { committeesDemo } from './committees';
import { contentDemo } from './content';
import { couplesDemo } from './couples';
import { diaryDemo } from './diary';
import { eventsDemo } from './events';
import { familiesDemo } from './families';
import { grievancesDemo } from './grievances';
import { homeSurveyDemo } from './home-survey';
import { homeVisitsDemo } from './home-visits';
import { immunisationDemo } from './immunisation';
import { maaDemo } from './maa';
import { malnutritionDemo } from './malnutrition';
import { meetingsDemo } from './meetings';
import { monthlyReportsDemo } from './monthly-reports';
import { nddDemo } from './ndd';
import { plaDemo } from './pla';
import { plansDemo } from './plans';
import { pregnancyDemo } from './pregnancy';
import { profilesDemo } from './profiles';
import { stockDemo } from './stock';
import { supervisionDemo } from './supervision';
import { trainingDemo } from './training';

/** In the order in which they are seeded: each after those that it stands on. */
export const features: readonly DemoFeature[] = [
  familiesDemo,
  couplesDemo,
  pregnancyDemo,
  birthsDeathsDemo,
  immunisationDemo,
  homeVisitsDemo,
  malnutritionDemo,
  plaDemo,
  committeesDemo,
  maaDemo,
  diaryDemo,
  meetingsDemo,
  homeSurveyDemo,
  cbacDemo,
  nddDemo,
  careReportsDemo,
  ambDemo,
  plansDemo,
  monthlyReportsDemo,
  claimsDemo,
  assessmentDemo,
  grievancesDemo,
  contentDemo,
  stockDemo,
  trainingDemo,
  eventsDemo,
  profilesDemo,
  supervisionDemo,
];

Object.assign(kinds, ...features.map((feature) => feature.kinds));
