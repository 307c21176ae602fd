import { registerFeatures, type Feature } from '@/routes/registry';

import { amb } from './amb';
import { assessments } from './assessment';
import { birthsDeaths } from './births-deaths';
import { calendar } from './calendar';
import { careReports } from './care-reports';
import { cbac } from './cbac';
import { claims } from './claims';
import { committees } from './committees';
import { content } from './content';
import { couples } from './couples';
import { diary } from './diary';
import { families } from './families';
import { grievances } from './grievances';
import { hbycHomeVisit } from './hbyc-home-visit';
import { homeSurveys } from './home-survey';
import { homeVisits } from './home-visits';
import { immunisation } from './immunisation';
import { maaMeetings } from './maa';
import { malnutrition } from './malnutrition';
import { meetings } from './meetings';
import { monthlyReports } from './monthly-reports';
import { ndd } from './ndd';
import { plaMeetings } from './pla';
import { plans } from './plans';
import { pregnancy } from './pregnancy';
import { profile } from './profile';
import { stock } from './stock';
import { supervision } from './supervision';
import { training } from './training';

/** Every feature, one to a line. Their records are downloaded and counted in this order. */
export const features: readonly Feature[] = [
  families,
  couples,
  birthsDeaths,
  immunisation,
  profile,
  plaMeetings,
  pregnancy,
  careReports,
  hbycHomeVisit,
  homeVisits,
  homeSurveys,
  malnutrition,
  maaMeetings,
  committees,
  meetings,
  assessments,
  plans,
  monthlyReports,
  diary,
  calendar,
  amb,
  supervision,
  training,
  claims,
  ndd,
  cbac,
  grievances,
  content,
  stock,
];

// Here and not in the shell: the background task speaks of records too, and never starts the shell.
registerFeatures(features);
