/**
 * Every method of the programme's server, and where the arguments of a call travel.
 * The app builds its calls from these tables, the demo server its routes.
 */
import type { Bodies, Queries, Query } from './requests';

/**
 * - query: an object that becomes the query string
 * - id: what names one thing, bare or as an object that holds it under `id`; travels in the query as `id`
 * - number: a person's identity number; travels in the body as `number`, so that no address or log shows it
 * - body: the JSON body
 * - file: a multipart form
 * - lead: an object that callers pass first and no one reads; it may be left out
 */
export type Role = 'query' | 'id' | 'number' | 'body' | 'file' | 'lead';

const query = ['query'] as const;
const id = ['id'] as const;
const body = ['body'] as const;
const idQuery = ['id', 'query'] as const;
const queryId = ['query', 'id'] as const;
const numberQuery = ['number', 'query'] as const;
const queryBody = ['query', 'body'] as const;
const bodyQuery = ['body', 'query'] as const;
const queryFile = ['query', 'file'] as const;
const fileQuery = ['file', 'query'] as const;
const leadQuery = ['lead', 'query'] as const;
const record = ['lead', 'query', 'body'] as const;

export const userMethods = {
  // Sign-in, home and notifications
  signIn: record,
  captchaImg: query,
  getReSendOtp: body,
  logout: record,
  saveResetPassword: record,
  sendDeviceInfoData: queryBody,
  saveFcmNotificationToken: body,
  getFcmToken: leadQuery,
  sendNotification: body,
  getNewEventListByUsercode: record,
  saveEventClickCount: queryBody,
  getPLABacklogFlag: query,

  // Decisions on records
  sendFormApproval: record,
  sendBulkApproval: record,
  sendProfileApproval: record,
  saveMprAdditionalWork: queryBody,
  getAllServicesListStatusParams: record,

  // Households and identity
  saveFamilyReg: record,
  getFamilyListById: query,
  getFamilyListByIdNew: queryBody,
  getFamilyMembersById: id,
  saveFamilyMemberReg: record,
  fetchRationCardDetails: body,
  savePDSDetails: queryBody,
  fetchOTPByAadharId: body,
  getEkycData: body,
  saveAadharDetails: queryBody,
  saveEkycProfilePic: queryFile,
  getVerifyAbha: body,
  createNewAbha: body,
  sendDecryptedAadharCode: queryBody,

  // Couples
  getEcListByIdNew: queryBody,
  saveEligibleCoupleReg: record,
  getEcListById: query,
  getEcDetailsById: id,
  saveEligibleCoupleTrackingReg: record,
  getEcTrackingListById: query,

  // Pregnancies and deliveries
  savePregnantWomenReg: record,
  getPwListById: query,
  saveAncReg: record,
  getAncListById: query,
  saveDeliveryDetailsReg: record,
  getDeliveryListById: query,
  getMonthsByQuarterId: id,
  getMonthsByYear: queryBody,

  // Births and deaths
  saveChildBirthReg: record,
  getBirthListById: query,
  saveChildDeathReg: record,
  getDeathListById: query,

  // Vaccinations
  saveChildVaccinationReg: record,
  getChildVaccListById: query,
  getVaacinationListByChildId: id,
  getVaccinesDueListCount: queryBody,
  getVaccinesDueListDetails: queryBody,
  getVaccinesOverviewDetails: queryBody,

  // Newborn and young-child reports, home visits
  saveHbncReg: record,
  getHbncListById: query,
  getValidMonths: queryBody,
  saveHbycReg: record,
  getHbycListById: query,
  getHbycmonths: queryBody,
  saveHomeVisit: record,
  getHomeVisitListById: query,
  getHomeVisitListByChildId: queryId,
  getChildListById: query,
  getChildDetailById: queryBody,

  // Village committees and participatory meetings
  saveVhsncReg: record,
  getVhsncListById: query,
  savePlaReg: record,
  getPlaListById: query,
  getBacklogPlaListById: query,

  // Worker profiles
  createkorvelprofile: record,
  getProfileById: id,
  saveProfilePic: queryFile,
  getAbhaExists: numberQuery,
  getAdhaarExists: numberQuery,
  getEprnExists: numberQuery,
  getGoldenCardExists: numberQuery,

  // Files
  saveOtherMeetingUpload: queryFile,
  postGrievanceFilesUpload: fileQuery,
  postMaaFilesUpload: fileQuery,
  postNDDFilesUpload: fileQuery,
  postTrainingFilesUpload: fileQuery,

  // Supervision
  getKorvelList: record,
  doResetPassword: body,
  getNewPassword: query,
  postUpdateUsersByUserCode: queryBody,
  getClusterWardTagged: queryId,
  saveClusterWardTagging: queryBody,
  releaseClusterWardTagging: queryBody,
  getUrbanClustersByBlockId: queryId,
  getUrbanWardsByBlockId: queryId,
  getuchcuphcbyblockid: queryId,
  getAnganwadisByVillageIds: record,

  // Monthly reports and work plans
  saveMprRegNew: record,
  getMprListById: query,
  getMprDataBymonthyear: queryBody,
  getMprReportData: id,
  getKorvelListByLocation: record,
  getMonthsByUserCode: idQuery,
  saveAprReg: record,
  getAprListById: query,
  getAprListByIdMonth: record,
  getAprMonthData: query,
  getAprReportData: id,
  getSupportTeamAprData: queryBody,
  getUserListApr: queryBody,

  // Incentive claims
  saveIncentivesReg: record,
  getIncentivesListById: query,
  getAllIncentiveList: queryBody,
  getIncentivaData: queryBody,
  getIncentiveById: id,
  getIncentiveProjection: queryBody,

  // Diary, other meetings, wellness
  saveKorvelDiaryMeeting: queryBody,
  getKorvelDiaryMeetingByid: id,
  saveOtherMeetingReg: record,
  getOtherMeetingListByUserCode: query,
  saveWellnessActivity: record,
  getWellnessListById: query,

  // Home survey
  saveHomeSurveyReg: record,
  getHomeSurveyListById: query,
  getHomeSurveyByMemberId: id,
  getMemberDetailsById: id,

  // Malnutrition treatment, mothers' meetings, anaemia reports
  saveMTCReg: record,
  getMtcListById: query,
  getMtcById: id,
  getMtcListByChildId: queryId,
  saveMAAReg: record,
  getMaaListById: query,
  getMaaItemById: id,
  getMaaDataByFnYearAndQuarter: queryBody,
  getPregWomanCount: query,
  saveAMBReg: record,
  getAMBItemById: id,

  // Deworming day
  saveNDDForms: queryBody,
  getNDDDataByFnYearAndMonth: queryBody,
  getNDDJasperReport: idQuery,

  // Risk checklist
  saveCbacFamilyReg: record,
  getCbacFamilyListById: query,
  getCbacFamilyDetailsList: query,
  getCbacHeadMemberList: id,
  getCbacAllQuestionList: id,
  getCbacGroupQuestnsubQuests: id,
  getCbacCookingFuelQuests: query,
  getCbacCounsellingQuests: query,
  getCbacMeasureMentofWaist: query,
  getCbacOcupationExpQuests: query,
  getCbacgutkaorKhaini: query,
  getFollowUpByCBACId: idQuery,

  // Training and assessment
  getTrainings: query,
  getTrainingById: idQuery,
  saveTraining: queryBody,
  getTrainingTopics: query,
  getTrainingModes: query,
  getTrainingVenues: query,
  postTrainingSave: queryBody,
  getTrainingBatches: query,
  postTrainingBatchSave: queryBody,
  getTrainers: query,
  getDreModules: query,
  getAllSlno: query,
  getGoiBySlno: id,
  getSubGoiBySlno: query,
  getSchemeBySlno: id,
  postGetRopbyDetails: queryBody,
  postGetTrainingUsersList: queryBody,
  saveTrainingAttendance: queryBody,
  saveAssessmentReg: record,
  getAllAssessmentGroup: query,
  getAllAssessmentRecords: bodyQuery,
  getAssessmentPro: record,
  getByAssmentId: idQuery,
  postAssessmentQuations: queryBody,
  postSaveAssessmentDetails: queryBody,
  postSaveParticipantAssessment: queryBody,

  // Grievances and information content
  postSaveGrievanceData: queryBody,
  postForwardToState: queryBody,
  getByContTypeId: idQuery,
};

export const masterMethods = {
  // Reference lists that forms offer as choices
  getCastes: query,
  getReligions: query,
  getDisabilities: query,
  getFinancialYear: query,
  getAllConMethods: query,
  getFamilyStatus: query,
  getIllnessType: query,
  getAdvWorksByLocationTypeId: id,
  getVisitPlaceByLocationTypeId: id,
  getWards: id,
  getMasterIncentives: query,
  getStates: query,
  getEducationLevel: query,
  getMaritalStatus: query,
  getAllMonths: query,
  getAllMonthData: query,
  getAllVaccinations: query,
  getAllFormApprovalStatus: query,
  getAllServiceApprovalStatus: query,
  getBlockTypes: query,
  getLocationTypes: query,
  getBirthStatus: query,
  getDeathPlaces: query,
  getDeathReasons: query,
  getDeathTypes: query,
  getAllMastergenders: query,
  getAllBloodGroups: query,
  getAllMasterMeetingNames: query,
  getAllMasterMeetingTypes: query,
  getAllIncentive: query,
  getAllSymtoms: query,
  getAllActivityRoles: query,
  getAllActivityStatus: query,
  getAllAdvWorks: query,
  getAllAPRFinancialYear: query,
  getAllVisitPlaces: query,
  getAllAssessment: query,
  getAllAshaCertResult: query,
  getAllKorvelBadges: query,
  getAllPvtgsTypes: query,
  getHbycHbncFyear: query,
  getAllHbycQuestions: query,
  getAllHomeVisitQuestions: query,
  getAllHomeVisitQuestionsGroup: query,
  getAllHomeVisitStatus: query,
  getAllHomeVisitDays: query,
  getAllHomeVisitMapping: query,
  getAllMissedReasons: query,
  getAllWarmTypes: query,
  getAllGovtInstitutes: query,
  getVisitSupervised: query,
  getAncMaster: query,
  getAllMastersAncVisits: query,
  getAllDiseasesTypes: query,
  getAllMasterDiseasesTypes: query,
  getMasterQuarterAll: query,
  getCurrentQuarters: query,
  getPreviousQuarters: query,
  getMasterSubjectsAll: query,
  getAllMaaMeetingPlaces: query,
  getAllServicesReceived: query,
  getMeetingTypeaster: query,
  getOtherMeetingServiceMaster: query,
  getAllMeetingVenues: query,
  getAllParticipants: query,
  getAllWellnessActivity: query,
  getMeetingType: query,
  getAllHeaderQuestions: query,
  getAllDesignations: query,

  // Places
  getAllLocations: bodyQuery,
  getAllHscGpByVillageIds: queryBody,
  getAllVillagesBAF: queryBody,
  getAnganwadiByVillageId: id,
  getBlockTypesForBoth: id,
  getBlocks: query,
  getByBlockTypeULB: queryId,
  getClusters: query,
  getDistricts: query,

  // The signed-in user's own lists
  getAllFiles: queryBody,
  getPushNotificationData: query,
  updateReadandDelete: queryBody,
  getLockedUsersByUserCode: query,
  getAllMeetingList: query,
  getTrainingModuleByUserCode: record,
  getOnlineTrainingModuleByUserCode: record,
  getAMBCurrentQuarters: query,
  getAMBPreviousQuarters: query,
  getMasterIncentivesfnyear: query,
  getAllChildCountByUserCode: query,
  getAllCBACByVillage: query,
  getAllGrievanceCategoriesByUserCode: query,
  getAllGrievanceHistoryByUserCode: query,
  getAllMasterFollowupSurvery: query,
  getNDDList: query,

  // Lists that single screens fetch
  getAllApprovalStatus: query,
  getAllServiceApprovalData: query,
  getAllIncentiveMatrixRecords: query,
  getAllMastersMtcSymptoms: query,
  getAllTrainingsType: query,
  getAllCbacQuestions: query,
  getAllCbacDepress: query,
  getMasterAgeGroup: query,
  getMasterServiceAvlConfig: id,
  getMeetingVenue: query,
  getAllHeaderReportes: query,
  getServiceProviders: query,
  getResidential: query,
};

export const methods = { user: userMethods, master: masterMethods };

export type Group = keyof typeof methods;

/** The address of a method below the server's base address. */
export const pathOf = (group: Group, name: string): string => `${group}/${name}`;

/** What only asks is a GET; whatever carries a body is a POST. */
export const verbOf = (roles: readonly Role[]): 'GET' | 'POST' =>
  roles.some((role) => role === 'body' || role === 'file' || role === 'number') ? 'POST' : 'GET';

type Value = string | number;
interface Argument<Name> {
  query: Name extends keyof Queries ? Queries[Name] : Query;
  id: Value | { id: Value };
  number: Value;
  /** One that `Bodies` does not have cannot be sent. */
  body: Name extends keyof Bodies ? Bodies[Name] : never;
  file: FormData;
  lead: { id?: number };
}
type Given<Name, Roles extends readonly Role[]> = {
  -readonly [Place in keyof Roles]: Argument<Name>[Roles[Place]];
};

/** The arguments with which a method is called. A list without a filter needs none. */
export type Arguments<Name, Roles extends readonly Role[]> = Roles extends readonly [
  'lead',
  ...infer Rest extends Role[],
]
  ? Given<Name, Roles> | Given<Name, Rest>
  : Roles extends readonly ['query']
    ? [filter?: Argument<Name>['query']]
    : Given<Name, Roles>;
