// Every table that a repository keeps, with its columns in their order. One declaration gives the SQL
// table, the row's type and the way each value is stored.

/**
 * - `date` is a moment, kept in milliseconds
 * - `sent` keeps whatever kind of value the server's entry holds
 */
export type ColumnType = 'integer' | 'text' | 'boolean' | 'date' | 'sent';

export type Columns = Readonly<Record<string, ColumnType>>;

const row = { id: 'integer', createdAt: 'date', name: 'text', json: 'text' } as const;
const ownership = { userCode: 'text', sync_status: 'integer' } as const;
const record = { ...row, ...ownership } as const;
const master = { ...row, sync_status: 'integer' } as const;

export const entities = {
  Login: {
    id: 'integer',
    updatedOn: 'integer',
    name: 'text',
    json: 'text',
    code: 'text',
    versionCode: 'integer',
  },
  Master: master,
  MasterVillageBAF: master,
  MasterVillage: master,
  FamilyRegistration: { ...row, familyId: 'integer', ...ownership },
  KorvelDiaryMeeting: record,
  EligibleCoupleRegistration: {
    ...row,
    familyId: 'integer',
    ...ownership,
    regNo: 'integer',
    visitNo: 'integer',
    caseNo: 'integer',
    aadharNo: 'text',
    isPregnant: 'boolean',
  },
  EligibleCoupleTrackingRegistration: {
    ...record,
    regNo: 'integer',
    visitNo: 'integer',
    caseNo: 'integer',
    isPregnant: 'boolean',
    ecId: 'integer',
    visitDate: 'text',
  },
  PWRegistration: { ...record, regNo: 'integer', visitNo: 'integer', caseNo: 'integer' },
  ANCRegistration: {
    ...record,
    regNo: 'integer',
    ancNo: 'integer',
    caseNo: 'integer',
    pwId: 'integer',
    ancDate: 'text',
  },
  DeliveryDetails: { ...record, regNo: 'integer', caseNo: 'integer' },
  BirthRegistration: record,
  BirthRegistrationmtc: {
    ...record,
    isAdmitted: 'boolean',
    isDischarged: 'boolean',
    isCompleted: 'boolean',
    followUp: 'text',
    mtcVital: 'text',
  },
  DeathRegistration: record,
  ChildVaccination: record,
  ChildVaccinationOverview: {
    id: 'integer',
    createdAt: 'date',
    childId: 'integer',
    json: 'text',
    ...ownership,
  },
  CommonPregnant: {
    ...row,
    familyId: 'integer',
    userCode: 'text',
    ecId: 'integer',
    dob: 'text',
    aadharNo: 'text',
    encryptedaadharNo: 'text',
    sync_status: 'integer',
    regNo: 'integer',
    visitNo: 'integer',
    caseNo: 'integer',
    initialDate: 'text',
  },
  KorvelRegistration: { ...row, korvelId: 'integer', ...ownership },
  AnmRegistration: { ...row, anmId: 'integer', ...ownership },
  VhsncRegistration: record,
  APR: record,
  MPR: record,
  MPRHistory: record,
  PLA: record,
  HBYC: { ...record, monthId: 'integer', fnYearId: 'integer' },
  HBNC: record,
  Assessment: record,
  CBACForm: record,
  HomeVisitDays: {
    id: 'integer',
    visitDays: 'integer',
    visitFor: 'sent',
    hvStatusId: 'integer',
    isHighRisk: 'boolean',
    sync_status: 'integer',
  },
  QuesVisitMapping: {
    id: 'integer',
    quesId: 'integer',
    days: 'integer',
    hvStatusId: 'integer',
    sync_status: 'integer',
  },
  HomeVisit: { ...row, userCode: 'text', childId: 'integer', sync_status: 'integer' },
  NewMasterQues: {
    id: 'integer',
    ques: 'text',
    quesHn: 'text',
    quesGrpId: 'integer',
    quesFor: 'sent',
    fieldType: 'sent',
    isMandatory: 'sent',
  },
  DeviceInfo: {
    id: 'integer',
    latestVersionCode: 'integer',
    oldVersionCode: 'integer',
    createdAt: 'date',
    sync_status: 'integer',
  },
  ChildList: {
    id: 'integer',
    childId: 'integer',
    childName: 'text',
    motherMobNo: 'sent',
    childDOB: 'sent',
    familyMbrId: 'integer',
    motherName: 'text',
    motherAadhaar: 'sent',
    korvelId: 'integer',
    korvelName: 'text',
    totalVisits: 'integer',
    visitDone: 'sent',
    nextVisit: 'sent',
    birthType: 'text',
    birthTypeHn: 'text',
    isCaseCloser: 'boolean',
    ...ownership,
  },
  ChildListDetail: {
    id: 'integer',
    childId: 'integer',
    childName: 'text',
    childDOB: 'sent',
    familyMbrId: 'integer',
    motherName: 'text',
    motherAadhaar: 'sent',
    motherMobNo: 'sent',
    korvelId: 'integer',
    korvelName: 'text',
    hvDays: 'text',
    ...ownership,
  },
  HomeSurveyForm: record,
  OtherMeetingForm: { ...record, meetingType: 'integer', meetingDate: 'text', agendaofMeeting: 'text' },
  WellnessActivityForm: record,
  FamilyMembersData: {
    uid: 'integer',
    familyMbrId: 'integer',
    surveyDate: 'sent',
    ulbId: 'integer',
    dob: 'sent',
    isCured: 'sent',
    beneficiaryName: 'text',
    uchcId: 'integer',
    memberId: 'integer',
    totalMbrCounts: 'integer',
    uphcId: 'integer',
    genderType: 'sent',
    isHof: 'boolean',
    villageNameHn: 'text',
    familyId: 'integer',
    approvalState: 'sent',
    familyHeadName: 'text',
    wardNameHn: 'text',
    wardId: 'integer',
    villageId: 'integer',
    diseaseName: 'sent',
    wardName: 'text',
    id: 'integer',
    age: 'sent',
    statusId: 'integer',
    diseaseNameHn: 'sent',
    homeSurveyId: 'integer',
    visitDate: 'sent',
    genderTypeHn: 'sent',
    approvedLevelId: 'integer',
    villageName: 'text',
    ...ownership,
  },
  IncentiveForm: record,
  MTC: record,
  MAA: record,
  AMBCurrentDataList: record,
  AMBPreviousDataList: record,
  LockedUsersByUserCode: record,
  TrainingModuleUserCode: record,
  APRLocal: {
    id: 'integer',
    villageId: 'integer',
    blockId: 'integer',
    clusterId: 'integer',
    districtId: 'integer',
    date: 'text',
    day: 'text',
    advncWorkId: 'integer',
    placeVisitId: 'integer',
    advanceWorkInfo: 'text',
    formStatusInfo: 'text',
    workDone: 'text',
    monthId: 'text',
    year: 'text',
    createdAt: 'date',
    otherAdvncWrk: 'text',
    otherVisit: 'text',
    hscHwcId: 'integer',
    ulbId: 'integer',
    uchcId: 'integer',
    uphcId: 'integer',
    json: 'text',
    ...ownership,
  },
  // What is on its way of the kinds whose lists only the server keeps.
  ambReport: record,
  cbac: record,
  claim: record,
  grievance: record,
  ndd: record,
  olderProfile: record,
  testAnswers: record,
  training: record,
  trainingAttendance: record,
  trainingBatch: record,
  trainingVenue: record,
  urbanProfile: record,
} as const satisfies Record<string, Columns>;

/** Row types that have no table. No caller in the app. */
export const unregisteredEntities = {
  MasterClusterBAF: master,
  HomeSurvey: record,
} as const satisfies Record<string, Columns>;

export type EntityName = keyof typeof entities;
export type ColumnName<E extends EntityName> = keyof (typeof entities)[E] & string;

interface Values {
  integer: number;
  text: string;
  boolean: boolean;
  date: Date;
  sent: string | number | boolean;
}

/** Every writer fills these; any other column may be empty. */
type Filled = keyof typeof record | 'uid';

/** A stored row of an entity: one field for each column. */
export type Row<E extends EntityName> = {
  -readonly [C in ColumnName<E>]:
    Values[(typeof entities)[E][C] & ColumnType] | (C extends Filled ? never : null);
};

/**
 * What the road of records needs of every row that belongs to a user, in whichever table. Repositories
 * hand out and write only the columns that their entity declares.
 */
export const roadColumns = {
  createdAt: 'date',
  json: 'text',
  /** The user who entered an unsent row; `userCode` is the worker it is about. */
  enteredBy: 'text',
  /** Her name where an unsent row is somebody else's: she may have left the list of workers before it is sent. */
  ownerName: 'text',
  /** JSON of the whole server copy on which an unsent edit is based. */
  replaced: 'text',
  /** JSON of the record as it was when the edit was begun: what differs from it, she changed. */
  madeFrom: 'text',
  /** JSON of what a new record has copied from those that it belongs to: see records/needs.ts. */
  copied: 'text',
  /** Why the server refused the row. */
  refusal: 'text',
  /** How to recognise the record in the server's list, while it is unknown whether its request arrived. */
  attempt: 'text',
} as const satisfies Columns;

export function isOnRoad(entity: EntityName): boolean {
  const columns: Columns = entities[entity];
  return 'userCode' in columns && 'sync_status' in columns;
}
