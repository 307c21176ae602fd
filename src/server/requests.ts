// What the methods of the server take. Where each argument travels stands in `methods.ts`.
import type { Id } from '@/base/values';

type Ids = readonly (Id | undefined)[];

/** What most queries hold: who asks, or whose records are meant, and which page of a long list. */
export interface Query {
  userCode?: string;
  page?: number;
  size?: number;
}

/** The queries of the methods that take something else. */
export interface Queries {
  getFcmToken: { userId: Id };
  getIllnessType: { birthStatus?: string };
  getSubGoiBySlno: { slNo: number; goiNo: number };
  getFamilyListByIdNew: PeriodQuery;
  getEcListByIdNew: PeriodQuery;
}

interface PeriodQuery extends Query {
  isPayloadReq?: boolean;
  isPregnant?: boolean;
}

/** The records of a period, in its months or in its quarters. */
interface Period {
  financialYearIds?: Ids;
  monthIds?: Ids;
  isQuater?: boolean;
  conMethodIds?: Ids;
  statusIds?: Ids;
  approvedLevelIds?: Ids;
  isPaginationRequired?: boolean;
}

/** An area. The server reads the place that `hierarchyTypeId` names, and those above it. */
export interface Area {
  stateId?: Id;
  districtId?: Id;
  districtIds?: Ids;
  blockTypeId?: Id;
  blockId?: Id;
  blockIds?: Ids;
  locationTypeId?: Id;
  hierarchyTypeId?: Id;
  clusterId?: Id;
  clusterIds?: Ids;
  hscHwcId?: Id;
  hscHWCId?: Id;
  hscHwcIds?: Ids;
  gpId?: Id;
  gpIds?: Ids;
  villageId?: Id;
  villageIds?: Ids;
  ulbId?: Id;
  ulbIds?: Ids;
  uchcId?: Id;
  uchcIds?: Ids;
  uphcId?: Id;
  uphcIds?: Ids;
  wardId?: Id;
  blockFacilityType?: Id;
  getTaggedBlocks?: boolean;
  getTaggedClusters?: boolean;
}

/** People of some roles in an area. */
interface People {
  userCode?: string;
  roleIds: readonly number[];
  location: Area;
  search?: {
    name?: string | null;
    mobile?: string | null;
    userCode?: string | null;
    korvelName?: string | null;
    korvelCode?: string | null;
  };
}

/** A supervisor's decision on one record. Which keys name the record beside its id depends on its kind. */
export interface ApprovalRequest {
  id: number;
  regNo?: Id;
  hashCode?: string | null;
  familyMbrId?: Id;
  memberId?: Id;
  userCode?: string;
  status?: string | null;
  modeId: number;
  aprRemarks?: string | null;
  aprStatusId: number;
  approverRoleId: number;
}

/** The decision on all tasks of a month. The misspelt key is the server's. */
export interface BulkApprovalRequest {
  modeId: number;
  approverRoleId?: number;
  serviceDeatilsList: {
    id?: Id;
    hashCode: null;
    modeId: number;
    aprStatusId: number;
    aprRemarks: string;
  }[];
}

interface MonthOf {
  userId?: Id;
  fnYearId: Id;
  monthId: Id;
}

/** Days as "YYYY-MM-DD". */
interface Days {
  fromDate: string;
  toDate: string;
}

/**
 * What travels in the body of each method. Those of records are declared by the features that have them:
 *
 *     declare module '@/server/requests' {
 *       interface Bodies {
 *         saveFamilyReg: Family;
 *       }
 *     }
 */
export interface Bodies {
  signIn: {
    userCode: string;
    password?: string;
    captchaId?: string;
    captchaAnswer?: string;
    otpValidate: boolean;
    otp: number | null;
  };
  getReSendOtp: { userCode: string };
  logout: { userCode: string };
  saveResetPassword: { userCode: string; resettedBy: string };
  sendDeviceInfoData: {
    id: 0;
    mobile?: Id;
    apkVersion: string;
    ipAddress: string;
    totalMemory: string;
    os: string;
    apiLevel: number;
    isCamera: boolean;
  };
  saveFcmNotificationToken: { id: 0; userId: string; fcmToken: string };
  sendNotification: { title?: string; body: string; tokenList: readonly (string | undefined)[] };
  getNewEventListByUsercode: { roleIds: readonly number[] };
  saveEventClickCount: { id: 0; userId?: Id; eventId: number };

  sendFormApproval: ApprovalRequest;
  sendProfileApproval: ApprovalRequest;
  sendBulkApproval: BulkApprovalRequest;
  saveMprAdditionalWork: Pick<ApprovalRequest, 'aprRemarks' | 'aprStatusId' | 'approverRoleId'> & {
    ids: Ids;
  };
  getAllServicesListStatusParams: { modes: readonly number[]; location: Area };

  getFamilyListByIdNew: Period;
  getEcListByIdNew: Period;
  fetchRationCardDetails: { idNumber: string };
  fetchOTPByAadharId: { beneficiaryId: string; hasUserConsent: boolean };
  getEkycData: { beneficiaryId: string; mobileOtp: string; txnId: string; hasUserConsent: boolean };
  getVerifyAbha: { abhaNumber: string | null; userCode?: string };
  createNewAbha: { serviceName: string; env: string; userCode?: string };
  sendDecryptedAadharCode: { encodedData: string };

  getMonthsByYear: { userId?: Id; fnYearId: Id; userCode?: string };
  getVaccinesDueListCount: Days;
  getVaccinesDueListDetails: Days & { vaccineId: number };
  getVaccinesOverviewDetails: Days;
  getValidMonths: { yearId: number; monthId: number; id: number };
  getHbycmonths: { yearId: number; monthId: number; id: number };
  getChildDetailById: { childId: number };

  getKorvelList: People;
  doResetPassword: { userCode: string; resettedBy?: string };
  postUpdateUsersByUserCode: { userModel: readonly { roleId?: number; userId?: number }[] };
  saveClusterWardTagging: { wardIds: Ids; clusterId?: Id };
  releaseClusterWardTagging: { ids: readonly number[] };
  getAnganwadisByVillageIds: { villageIds: Ids };

  getMprDataBymonthyear: { monthId: number; year?: Id; isApproved: boolean };
  getAprListByIdMonth: { monthId: number; year: number; isApproved: boolean };
  getKorvelListByLocation: { modes: readonly number[]; location: Area };
  getSupportTeamAprData: Days & { userIds: readonly number[]; year?: Id; monthId?: Id };
  getUserListApr: { year?: Id; monthId?: Id; roleId: number };

  getAllIncentiveList: MonthOf;
  getIncentivaData: MonthOf;
  getIncentiveProjection: MonthOf;
  getMaaDataByFnYearAndQuarter: { fnYearId: number; quarterId: number };
  getNDDDataByFnYearAndMonth: MonthOf;

  postGetRopbyDetails: { slNoId: number; goiId: number; moduleId: number };
  postGetTrainingUsersList: Area & { roleId: number };
  getAllAssessmentRecords: { headTopicId: Id; trngTopicId: Id; fnYearId: Id; roleId?: number };
  /** Days as "DD-MM-YYYY". */
  getAssessmentPro: Days;
  postAssessmentQuations: { headTopicId?: number; trngTopicId?: number; trngModeId: number };
  postSaveParticipantAssessment: { id: number; trainingId: Id; userId: Id; roleId?: number };
  postForwardToState: {
    id?: Id;
    resDesc: string | null;
    grvnResLevelId: number;
    statusId?: Id;
    isTransferred: boolean;
  };

  getAllLocations: Area;
  getAllHscGpByVillageIds: { roleIds: readonly number[]; location: Area };
  getAllVillagesBAF: { roleIds: readonly number[]; location: Area };
  getAllFiles: { userId: number; isCertificateRequired: boolean; location: Area };
  updateReadandDelete: {
    id: number;
    userId?: Id;
    modeId?: number | null;
    isRead: boolean | null;
    isDeleted: boolean | null;
  };
  getTrainingModuleByUserCode: {
    approvedLevelId: number;
    statusId: number;
    fromDate: string | null;
    toDate: string | null;
    userId?: number;
  };
  getOnlineTrainingModuleByUserCode: {
    userId?: number;
    isActive: boolean;
    searchString: string;
    trngModeId: number;
    roleId?: number;
  };
}
