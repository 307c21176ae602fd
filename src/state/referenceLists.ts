import { text } from '@/base/texts';
import type { MasterAPI, UserAPI } from '@/server/api';
import {
  MasterRepository as master,
  MasterVillageBafRepository as blockPlaces,
  MasterVillageRepository as places,
} from '@/store';
import * as names from '@/store/names';

/** A method of the server's `master` group, or the one list that lies among the user's own. */
type Method = keyof MasterAPI | (keyof UserAPI & 'getAllAssessmentGroup');
/** What the server is asked, with a value where it needs one. */
export type Request = Method | readonly [Method, object | number];

/** The downloads: before the first sign-in, by the background task, after an update of the app, at each sign-in. */
export type Run = 'first' | 'background' | 'update' | 'signIn';

export interface ReferenceList {
  /** The table and the row that hold the list, whole. No two lists share a row. */
  table: typeof master | typeof places | typeof blockPlaces;
  id: number;
  /** The list's name in its row, for whoever looks into the database. The app goes by the id. */
  name: string;
  /** The field of an entry that a pick list shows, where the server sends no ready `label`. */
  shows?: string;
}

/** A list that is stored as the server sends it. */
export interface ServerList extends ReferenceList {
  /** The list's name on the download screen. */
  title: string;
  from: Request;
  /** The request that the downloads after the first one make instead. */
  laterFrom?: Request;
  /** The downloads that bring it. One of which the phone holds nothing is requested by every later one, too. */
  runs: readonly Run[];
}

const always: readonly Run[] = ['first', 'background', 'update'];
const later: readonly Run[] = ['background', 'update'];
const seldom: readonly Run[] = ['first', 'update'];
const once: readonly Run[] = ['first'];
const signIn: readonly Run[] = ['signIn'];

const sent = (
  id: number,
  name: string,
  title: string,
  from: Request,
  shows?: string,
  runs = always,
  laterFrom?: Request,
): ServerList => ({ table: master, id, name, title, from, shows, runs, laterFrom });

/**
 * Every reference list of the app, under the name by which screens find it in the state store.
 * Downloads take them in this order.
 */
// prettier-ignore
export const referenceLists = {
  statesList: sent(1, names.MASTER_STATE_LIST, text('States'), 'getStates'),
  disabilitiesList: sent(2, names.MASTER_DISABILITY_LIST, text('Disabilities'), 'getDisabilities', 'disabilityType'),
  castesList: sent(3, names.MASTER_CASTE_LIST, text('Castes'), 'getCastes', 'casteName'),
  religionsList: sent(4, names.MASTER_RELIGION_LIST, text('Religions'), 'getReligions', 'religion'),
  deathReasonsList: sent(5, names.MASTER_DEATH_REASONS_LIST, text('Death reasons'), 'getDeathReasons', 'deathReason'),
  deathTypesList: sent(6, names.MASTER_DEATH_TYPES_LIST, text('Death types'), 'getDeathTypes', 'deathTypeEn'),
  maritalStatusList: sent(7, names.MASTER_MARITAL_STATUS_LIST, text('Marital status'), 'getMaritalStatus', 'maritalStatus'),
  educationLevelsList: sent(8, names.MASTER_EDUCATION_LEVEL_LIST, text('Education levels'), 'getEducationLevel', 'educationLevel'),
  financialYearsList: sent(9, names.MASTER_FINANCIAL_YEAR_LIST, text('Financial years'), 'getFinancialYear', 'financialYear'),
  monthsList: sent(10, names.MASTER_MONTHS_LIST, text('Months'), 'getAllMonths', 'monthName'),
  vaccinationsList: sent(11, names.MASTER_VACCINATIONS_LIST, text('Vaccines'), 'getAllVaccinations', undefined, later),
  formApprovalsList: sent(12, names.MASTER_FORM_APPROVAL_STATUS, text('Form approval status'), 'getAllFormApprovalStatus', 'formStatus'),
  serviceApprovalsList: sent(13, names.MASTER_SERVICE_APPROVAL_STATUS, text('Service approval status'), 'getAllServiceApprovalStatus', 'approvalState'),
  // No server method sends this list: screens find it empty.
  matrixApprovalsList: { table: master, id: 14, name: names.MASTER_APPROVAL_MATRIX },
  blockTypesList: sent(15, names.MASTER_BLOCK_TYPE_LIST, text('Block types'), 'getBlockTypes', 'blockType'),
  locationTypesList: sent(16, names.MASTER_LOCATION_TYPE_LIST, text('Location types'), 'getLocationTypes', 'locationType'),
  familysStatusList: sent(17, names.MASTER_FAMILYSTATUS_LIST, text('Family status'), 'getFamilyStatus', 'familyStatus'),
  birthStatusesList: sent(18, names.MASTER_BIRTH_STATUS_LIST, text('Birth status'), 'getBirthStatus', 'birthStatus'),
  deathPlacesList: sent(19, names.MASTER_DEATH_PLACE_LIST, text('Death places'), 'getDeathPlaces', 'deathPlace'),
  gendersList: sent(20, names.MASTER_GENDERS_LIST, text('Genders'), 'getAllMastergenders', 'genderType'),
  illnessTypesList: sent(21, names.MASTER_ILLNESS_TYPES_LIST, text('Child illnesses'), ['getIllnessType', { birthStatus: 'Child with illness' }], 'illnessType'),
  bloodGroupsList: sent(22, names.MASTER_BLOOD_GROUPS, text('Blood groups'), 'getAllBloodGroups', 'bloodGroup'),
  monthsDetailsList: sent(23, names.MASTER_MONTH_DATA, text('Months of each year'), 'getAllMonthData'),
  meetingNamesList: sent(24, names.MASTER_MEETING_NAMES, text('Meeting names'), 'getAllMasterMeetingNames'),
  meetingTypesList: sent(25, names.MASTER_MEETING_TYPES, text('Meeting types'), 'getAllMasterMeetingTypes'),
  conMethodsList: sent(26, names.MASTER_CON_METHODS, text('Family planning methods'), 'getAllConMethods', 'conMethodsEng'),
  assessmentList: sent(28, names.MASTER_ASSESSMENT_LIST, text('Assessments'), 'getAllAssessment'),
  incentiveList: sent(29, names.MASTER_INCENTIVE_LIST, text('Incentives'), 'getAllIncentive'),
  symptomsList: sent(30, names.MASTER_SYMPTOMS_LIST, text('Symptoms'), 'getAllSymtoms', 'symptomName'),
  visitPlaceList: sent(31, names.MASTER_VISIT_PLACE, text('Visit places'), ['getVisitPlaceByLocationTypeId', 1], 'placeName', always, 'getAllVisitPlaces'),
  advWorkList: sent(32, names.MASTER_ADV_WORK, text('Planned works'), ['getAdvWorksByLocationTypeId', 1], 'workName', always, 'getAllAdvWorks'),
  activityStatusList: sent(33, names.MASTER_ACTIVITY_STATUS, text('Activity status'), 'getAllActivityStatus', 'activityName'),
  activityRolesList: sent(34, names.MASTER_ACTIVITY_ROLE, text('Activity roles'), 'getAllActivityRoles', 'roleName'),
  hbycQuesList: sent(60, names.MASTER_HBYC_QUES, text('HBYC questions'), 'getAllHbycQuestions', 'quesName'),
  korvelBadgesList: sent(61, names.MASTER_KORVEL_BADGES, text('Korvel badges'), 'getAllKorvelBadges', 'badgeName'),
  pvtgsTypes: sent(62, names.MASTER_PVTGS_TYPES, text('PVTG types'), 'getAllPvtgsTypes', 'pvtgsType'),
  ashaCertResultTypes: sent(63, names.MASTER_ASHA_CERTRESULT, text('Certificate results'), 'getAllAshaCertResult', 'certResult'),
  financialYearsListHbyc: sent(64, names.MASTER_HBYC_FYEAR, text('HBYC and HBNC years'), 'getHbycHbncFyear', 'financialYear'),
  homeVisitQuestionGroups: sent(66, names.MASTER_HV_QUES_GRP, text('Home visit question groups'), 'getAllHomeVisitQuestionsGroup'),
  homeVisitStatuses: sent(67, names.MASTER_HV_STATUS, text('Home visit results'), 'getAllHomeVisitStatus'),
  warmTypes: sent(68, names.MASTER_WARM_TYPES, text('Ways to keep a baby warm'), 'getAllWarmTypes', 'warmType'),
  govtInstitutes: sent(69, names.MASTER_GOVT_INST, text('Government hospitals'), 'getAllGovtInstitutes', 'govInstitute'),
  // The constants of these two read as if they were swapped; the lists and their rows are right.
  aprFinancialYears: sent(966, names.MASTER_ADV_WORK2, text('Work plan years'), 'getAllAPRFinancialYear'),
  urbanAdvWorkList: sent(111, names.MASTER_APR_YEAR_DATA, text('Planned works in towns'), ['getAdvWorksByLocationTypeId', 2], 'workName'),
  ancVisitsList: sent(222, names.MASTER_ANC_VISIT_LIST, text('ANC visits'), 'getAllMastersAncVisits', 'ancVisit', seldom),
  subjectsList: sent(223, names.MASTER_SUBJECTS, text('Meeting subjects'), 'getMasterSubjectsAll', 'subject', seldom),
  quartersList: sent(224, names.MASTER_QUARTERS, text('Quarters'), 'getMasterQuarterAll', 'quarterName', seldom),
  previousQuartersList: sent(225, names.MASTER_QUARTERS_PREV, text('Quarters of last year'), 'getPreviousQuarters', 'quarterName'),
  currentQuartersList: sent(226, names.MASTER_QUARTERS_CURR, text('Quarters of this year'), 'getCurrentQuarters', 'quarterName'),
  meetingPlacesList: sent(227, names.MASTER_MEETING_PLACES, text('Meeting places'), 'getAllMaaMeetingPlaces', 'placeName', once),
  servicesReceivedList: sent(228, names.MASTER_SERVICES_RECEIVED, text('Services received'), 'getAllServicesReceived', 'serviceReceived', once),
  urbanVisitPlaceList: sent(91, names.MASTER_VISIT_PLACE2, text('Visit places in towns'), ['getVisitPlaceByLocationTypeId', 2], 'placeName'),
  missedReasonsList: sent(70, names.MISSED_REASONS, text('Reasons for missed visits'), 'getAllMissedReasons', 'reason'),
  diseaseTypesList: sent(74, names.MASTER_DISEASES_TYPES, text('Diseases'), 'getAllDiseasesTypes', 'diseaseType', once),
  diseaseMasterTypesList: sent(75, names.DISEASES_MASTER_TYPES_LIST, text('Survey topics'), 'getAllMasterDiseasesTypes', 'name', once),
  incentiveGroupsList: sent(88, names.MASTER_INCENTIVE, text('Incentive groups'), 'getMasterIncentives', undefined, once),
  venuesList: sent(90, names.MASTER_VENUES, text('Meeting venues'), 'getAllMeetingVenues', 'venueName', once),
  diaryMeetingTypesList: sent(7205, names.MASTER_MEETING_TYPE, text('Diary meetings'), 'getMeetingType', 'meetingName', once),
  diaryQuestionsList: sent(7206, names.MASTER_ALL_HEADER_QUESTIONS, text('Diary questions'), 'getAllHeaderQuestions', 'quesName', once),
  participantsList: sent(93, names.MASTER_PARTICIPANTS, text('Meeting participants'), 'getAllParticipants', 'name', seldom),
  wellnessActivitiesList: sent(92, names.MASTER_WELLNESS_ACTIVITY, text('Wellness activities'), 'getAllWellnessActivity', 'activityName', once),
  designationsList: sent(1212, names.MASTER_DESIGNATIONS, text('Designations'), 'getAllDesignations', undefined, once),

  visitSupervisedRoles: sent(72, names.MASTER_VISITSUPERVISED_LIST, text('Supervisors of visits'), 'getVisitSupervised', 'roleName', signIn),
  placeofAncList: sent(73, names.MASTER_ANC_LIST, text('ANC places'), 'getAncMaster', undefined, signIn),
  otherMeetingTypesList: sent(80, names.MASTER_OTHERMEETING_LIST, text('Other meeting types'), 'getMeetingTypeaster', 'meetingName', signIn),
  otherMeetingServicesList: sent(81, names.MASTER_OTHERMEETING_SERVICE_LIST, text('Other meeting services'), 'getOtherMeetingServiceMaster', undefined, signIn),
  serviceProvidersList: sent(229, names.MASTER_SERVICE_PROVIDERS, text('Who takes part in meetings'), 'getServiceProviders', 'providerName', signIn),
  assessmentGroupsList: sent(230, names.MASTER_ASSESSMENT_GROUPS, text('Assessment groups'), 'getAllAssessmentGroup', 'assessmentGrp', signIn),

  // The user's own places are put together from several replies.
  wardsList: { table: master, id: 71, name: names.MASTER_WARD_LIST, shows: 'wardName' },
  villagesList: { table: places, id: 36, name: names.MASTER_VILLAGE_LIST },
  clustersList: { table: places, id: 37, name: names.MASTER_CLUSTER_LIST, shows: 'clusterName' },
  gpsList: { table: places, id: 38, name: names.MASTER_GRAMPANCH_LIST },
  hswsList: { table: places, id: 39, name: names.MASTER_HSW_HWC_LIST },
  anganwadisList: { table: places, id: 40, name: names.MASTER_ANGANWADI_LIST },
  blocksList: { table: places, id: 41, name: names.MASTER_BLOCK_LIST, shows: 'blockName' },
  districtsList: { table: places, id: 42, name: names.MASTER_DISTRICT_LIST, shows: 'districtName' },
  bafVillagesList: { table: blockPlaces, id: 35, name: names.MASTER_VILLAGES_BAF },
  bafClustersList: { table: blockPlaces, id: 50, name: names.MASTER_CLUSTERS_BAF },
  bafHscsList: { table: blockPlaces, id: 51, name: names.MASTER_HSC_BAF },
  bafGpsList: { table: blockPlaces, id: 52, name: names.MASTER_GP_BAF },
} satisfies Record<string, ReferenceList | ServerList>;

export type ReferenceName = keyof typeof referenceLists;
