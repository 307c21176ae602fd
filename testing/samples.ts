// One record of each sort that can wait on the phone, begun and opened again as its form does it.
import { DateHelper, DateUtils } from '@/base/dates';
import type { ScreenName } from '@/base/screens';
import { ambCurrentYear, ambReport } from '@/features/amb/kinds';
import { startOfReport as startOfAnaemiaReport } from '@/features/amb/report';
import { assessment, startOfAssessment } from '@/features/assessment/assessment';
import { startOfBirth } from '@/features/births-deaths/birth';
import { startOfDeath } from '@/features/births-deaths/death';
import { birth, death } from '@/features/births-deaths/kinds';
import { HouseBasedChildFormInitialValues, questionIds, withDetails } from '@/features/care-reports/hbyc';
import { hbnc, hbyc } from '@/features/care-reports/kinds';
import { HouseBasedFormInitialValues } from '@/features/care-reports/report';
import { cbacChecklist } from '@/features/cbac/cbac';
import { cbacFixedForm, CBACFormInitialValues } from '@/features/cbac/fixedRecord';
import { claim, newSheet, openedSheet, startOfClaim } from '@/features/claims/claim';
import * as incentive from '@/features/claims/registration/registration';
import { vhsnc, VHSNCRegistrationFormInitialValues } from '@/features/committees/committee';
import { eligibleCouple, startOfCouple } from '@/features/couples/couple';
import { ecTracking, startOfVisit } from '@/features/couples/visit';
import { kindOf, startOfDiaryCouple, variants } from '@/features/diary/diaryCouple';
import { diaryMeeting, startOfDiaryMeeting } from '@/features/diary/diaryMeeting';
import { rowsOfType } from '@/features/diary/masters';
import { MeetingType } from '@/features/diary/questions';
import { family, startOfFamily } from '@/features/families/family';
import { grievance, startOfGrievance } from '@/features/grievances/grievance';
import * as youngChild from '@/features/hbyc-home-visit/visit';
import { familyMember, homeSurvey } from '@/features/home-survey/kinds';
import { startOfMember, withDetails as withDetailsOf } from '@/features/home-survey/member';
import { newRow } from '@/features/home-survey/record';
import { startOfSurvey } from '@/features/home-survey/starts';
import { childDetails } from '@/features/home-visits/childKinds';
import { scheduleOf } from '@/features/home-visits/children';
import { homeVisit } from '@/features/home-visits/kinds';
import { questionsOf } from '@/features/home-visits/questions';
import { newVisit } from '@/features/home-visits/visit';
import { openedVisit, visitToSave } from '@/features/home-visits/visitForm';
import { childVaccination } from '@/features/immunisation/kinds';
import {
  ChildVaccinationFormInitialValues,
  takenFrom,
  withVaccine,
} from '@/features/immunisation/vaccination';
import { maa } from '@/features/maa/kinds';
import { monthOfDate, newMeeting, openedMeeting } from '@/features/maa/meeting';
import { mtc, referral } from '@/features/malnutrition/kinds';
import { newReferral, openedCase, withAllKeys } from '@/features/malnutrition/treatment';
import { otherMeeting, startOfOtherMeeting } from '@/features/meetings/otherMeeting';
import { startOfWellness, wellness } from '@/features/meetings/wellness';
import { mpr } from '@/features/monthly-reports/kinds';
import { newTaskRow, startOfReport } from '@/features/monthly-reports/report';
import { nddRecord } from '@/features/ndd/kinds';
import { newChild, startOfRecord as startOfDeworming } from '@/features/ndd/record';
import { pla, PLAFormInitialValues } from '@/features/pla/meeting';
import { apr } from '@/features/plans/kinds';
import { startOfPlan } from '@/features/plans/plan';
import { anc, startOfAnc } from '@/features/pregnancy/anc';
import { delivery, startOfDelivery } from '@/features/pregnancy/delivery';
import { pregnantWoman, startOfRegistration } from '@/features/pregnancy/pregnantWoman';
import { startOfAnm } from '@/features/profile/anmForm';
import { anmProfile, korvelProfile, urbanProfile } from '@/features/profile/kinds';
import { newestProfile } from '@/features/profile/opening';
import { startOfProfile } from '@/features/profile/ruralForm';
import { startOfUrban } from '@/features/profile/urbanForm';
import { drugStock, inventory } from '@/features/stock/entry';
import { drugStockForm, inventoryForm, startOfEntry } from '@/features/stock/forms';
import {
  testAnswers,
  trainingAttendance,
  trainingBatch,
  trainingModules,
  trainingRecord,
  trainingVenue,
} from '@/features/training/kinds';
import { allottedAssessments, detailsOf, pickLists } from '@/features/training/queries';
import { startOfBatch, startOfTraining } from '@/features/training/training';
import { noVenue } from '@/features/training/venueForm';
import { withItsState } from '@/lists/chain';
import { acting } from '@/records/acting';
import { RoleId } from '@/records/chain';
import type { AnyRecord, RecordKind } from '@/records/kinds';
import { listRecords } from '@/records/lists';
import { placesOfWork } from '@/records/newRecord';
import { api, dataOf, type ApiReply } from '@/server/api';

// eslint-disable-next-line @typescript-eslint/no-explicit-any -- the table holds records of all types
type Any = any;

/** Enters the record of another sample, and gives it as its list shows it. */
export interface Before {
  waiting(sample: string): Promise<Any>;
  sent(sample: string): Promise<Any>;
}

export interface Sample {
  /** The kind that the form saves with, which may be a variant: it then shares the table of a registered kind. */
  kind: RecordKind;
  /** The demo server's table with the record, where that is not the one of the kind's mode. */
  table?: string;
  /** Who enters the record. Unless told, a worker, and her supervisor for her. */
  by?: 'worker' | 'supervisor';
  /** The values with which the form opens. */
  start(opened?: Any): object | Promise<object>;
  /** What she types into a new record. */
  typed(before: Before): object | Promise<object>;
  /** What her first, second or third correction says: no other field of the record holds that. */
  mark(no: number): string | number;
  corrected(mark: Any, values: Any): AnyRecord;
  /** What the form makes of its values before it saves them. */
  finish?(values: Any): object | Promise<object>;
  /** What the correction changes in the real form, where that has fields of its own. */
  inForm?(mark: Any, values: Any): object;
  /** How its list opens the server's record, where it takes more than `formData`. */
  opens?(listed: Any): Promise<{ screen?: ScreenName; params: object }>;
  /** The server's record that she fills in, where she begins no new one. */
  planned?(before: Before): Promise<object | undefined>;
  /** Once the server has the record, it is not corrected without network. */
  isFinal?: true;
  /** The user code of who enters the record in the village, where she is neither the worker nor her supervisor. */
  user?: string;
}

const fetched = async (reply: Promise<ApiReply>) => dataOf(await reply);

let people = 0;
/** The server takes an Aadhaar number once. */
const nobodysNumber = () => String(234567890200 + (people += 1));

const today = DateUtils.getTodayDateNew();
const ago = (days: number) => DateUtils.addDays(today, -days);
/**
 * Half a year ago: the server has care reports of the last months, and one of the same month a year later looks alike.
 */
const monthWithoutReport = ((new Date().getMonth() + 6) % 12) + 1;
type Correction = Pick<Sample, 'mark' | 'corrected'>;
const into = (key: string, mark: Sample['mark']): Correction => ({
  mark,
  corrected: (value) => ({ [key]: value }),
});
const words = (no: number) => `Correction ${'ABC'[no - 1]}`;
const word = (key: string) => into(key, words);
const count = (key: string) => into(key, (no) => 98760 + no);
const mobile = into('mobNo', (no) => `987650000${no}`);
const inEachRow = (list: string, key: string): Correction => ({
  mark: words,
  corrected: (mark, values) => ({ [list]: values[list].map((row: Any) => ({ ...row, [key]: mark })) }),
});

const home = () => ({ villageId: placesOfWork().villageId, wardId: placesOfWork().wardId });

const household = () => ({ name: 'Ramesh', mobNo: '9876501234', encrAadharNo: '234567890124', fcounts: 2 });
const couple = async ({ waiting }: Before) => ({
  familyMbrId: (await waiting('family')).rowKey,
  femaleName: 'Kamla',
  husbandName: 'Ramesh',
  isMarried: true,
  dob: '1999-02-01',
  encrAadharNo: '234567890135',
  survivingChild: 1,
  ecChildBirthDetail: [{ childDob: '2022-02-01' }],
});
const ofWoman = ({ familyMbrId, femaleName, encrAadharNo }: Any) => ({
  familyMbrId,
  femaleName,
  encrAadharNo,
});
async function ofCouple({ waiting }: Before) {
  const hers = await waiting('couple');
  return { ...ofWoman(hers), ecId: hers.rowKey, visitDate: ago(9) };
}
async function ofPregnancy({ waiting }: Before) {
  const hers = await waiting('pregnancy');
  return { ...ofWoman(hers), ecId: hers.ecId, pwId: hers.rowKey, visitDate: ago(5) };
}

const firstDay = async () =>
  ({ questions: await questionsOf(1, 1, []).load(), quesFor: 'HBNC', isSaved: false }) as const;
const visitOn = (place: number): Sample => ({
  kind: homeVisit,
  start: async (opened) =>
    opened ? openedVisit(opened, await firstDay(), { warmTypes: [], govtInstitutes: [] }) : {},
  async typed({ sent }) {
    const [child] = await listRecords(childDetails, { childId: (await sent('birth')).id });
    return { ...newVisit(child!, scheduleOf(child!, [])[place]!), mother1_1: '3', mother1_2: false };
  },
  ...count('mother1_3'),
  finish: async (values) => visitToSave(values, values, await firstDay()),
  isFinal: true,
});

const stock = (
  register: typeof drugStock | typeof inventory,
  form: typeof drugStockForm,
  more: object,
): Sample => ({
  kind: delivery,
  start: (opened) => startOfEntry(register, form, opened),
  typed: () => ({ type_of_item: 'Medicine', item_name: 'Zinc', expiry_date: ago(-300), ...more }),
  ...word('batch'),
});

/** In the order of their ids. */
const vaccines = ['BCG', 'OPV 0', 'Hepatitis B', 'OPV 1'];

const plaMeeting: Sample = {
  kind: pla,
  start: (opened) => PLAFormInitialValues(opened),
  typed: () => ({
    meetingDate: ago(1),
    meetingName: 'Water',
    spId: 1,
    awcSevikaName: 'Hemlata',
    totalWomen: 20,
  }),
  ...count('menCounts'),
};

const youngChildReport: Sample = {
  kind: hbyc,
  start: (opened) => HouseBasedChildFormInitialValues(opened),
  typed: () => ({ fnYearId: 2, monthId: monthWithoutReport, mon3_1: '4' }),
  ...count('mon6_2'),
  finish: (values) => withDetails(values, questionIds),
};

export const samples: Record<string, Sample> = {
  family: {
    kind: family,
    start: (opened) => startOfFamily(opened, []),
    typed: household,
    ...word('name'),
  },
  'visit to a young child': {
    kind: youngChild.homeVisit,
    start: (opened) => youngChild.HbycHomeVisitFormInitialValues(opened, []),
    typed: household,
    ...count('mcpWeight'),
  },
  couple: { kind: eligibleCouple, start: startOfCouple, typed: couple, ...word('husbandName') },
  'couple of the diary': {
    kind: kindOf(variants.weekly),
    start: (opened) => startOfDiaryCouple(variants.weekly, opened),
    typed: couple,
    ...mobile,
  },
  'visit to a couple': {
    kind: ecTracking,
    start: startOfVisit,
    typed: async (before) => ({ ...(await ofCouple(before)), visitNo: 1, isPregnant: false }),
    ...into('visitDate', (no) => ago(no + 1)),
  },
  pregnancy: {
    kind: pregnantWoman,
    start: startOfRegistration,
    typed: async (before) => ({
      ...(await ofCouple(before)),
      lmpDate: ago(270),
      pwSymptomList: [{ symptomId: 1 }],
    }),
    ...count('weightKg'),
  },
  'antenatal visit': {
    kind: anc,
    start: startOfAnc,
    typed: async (before) => ({ ...(await ofPregnancy(before)), isAncDone: true, ancDate: ago(5) }),
    ...count('diastolic'),
  },
  delivery: {
    kind: delivery,
    start: startOfDelivery,
    typed: async (before) => ({
      ...(await ofPregnancy(before)),
      deliveryDate: ago(3),
      deliveryPlace: 'home',
    }),
    ...word('privateInstName'),
  },
  'drug stock': stock(drugStock, drugStockForm, { stock_quantity: '100', distribution_date: today }),
  inventory: stock(inventory, inventoryForm, { quantity: '2', procurement_date: today }),
  birth: {
    kind: birth,
    start: (opened) => startOfBirth({ birthStatusId: 1, birthStatus: 'Normal Birth' }, opened),
    async typed(before) {
      const { familyMbrId, ecId, femaleName: motherName, encrAadharNo } = await ofCouple(before);
      return {
        familyMbrId,
        ecId,
        motherName,
        encrAadharNo,
        childName: 'Munna',
        dob: ago(3),
        brWeightGram: 2800,
      };
    },
    ...word('childName'),
  },
  death: {
    kind: death,
    start: startOfDeath,
    typed: async ({ waiting }) => ({
      familyMbrId: (await waiting('family')).rowKey,
      deceasedName: 'Somaru',
      deathDate: ago(2),
    }),
    ...word('placeDetails'),
  },
  vaccination: {
    kind: childVaccination,
    start: ChildVaccinationFormInitialValues,
    async typed({ sent }) {
      const child = await sent('birth');
      const vaccinList = withVaccine([], { vaccineId: 1, vaccineName: 'BCG' }, today);
      return { ...takenFrom(child), childId: child.id, vaccinList };
    },
    mark: (no) => vaccines[no]!,
    corrected: (vaccineName, { vaccinList }) => ({
      vaccinList: withVaccine(
        vaccinList,
        { vaccineId: vaccines.indexOf(vaccineName) + 1, vaccineName },
        today,
      ),
    }),
  },
  'first home visit': visitOn(0),
  'later home visit': visitOn(1),
  referral: {
    kind: referral,
    start: (opened) => (opened ? openedCase({ ...opened, ...withAllKeys(opened) }) : {}),
    async typed({ waiting }) {
      const child = await waiting('birth');
      return { ...newReferral({ ...child, id: child.rowKey }), centerName: 'Belpani', addmDate: today };
    },
    ...count('addmHeight'),
  },
  'treatment of a child': {
    kind: mtc,
    start: (opened) => openedCase({ ...opened, ...withAllKeys(opened) }),
    planned: ({ sent }) => sent('referral'),
    typed: () => ({ dischargeDate: today }),
    ...count('dischargeHeight'),
  },
  member: {
    kind: familyMember,
    start: (opened) => startOfMember(null, opened),
    typed: async ({ waiting }) => ({
      familyId: (await waiting('family')).rowKey,
      name: 'Sita',
      dob: '2010-05-06',
      genderId: 2,
    }),
    ...mobile,
    opens: async (member) => ({ params: { formData: (await withDetailsOf(member)).member } }),
  },
  survey: {
    kind: homeSurvey,
    start: (opened) => (opened ? startOfSurvey(opened) : {}),
    typed: async ({ waiting }) => ({
      ...startOfSurvey(undefined, await waiting('member')),
      homeSurveyDiseaseList: [{ ...newRow(), diseaseTypeId: 1, diseaseId: 1 }],
    }),
    ...inEachRow('homeSurveyDiseaseList', 'remarks'),
  },
  'risk checklist': {
    kind: cbacFixedForm,
    table: 'cbacFixedForms',
    start: (opened) => CBACFormInitialValues(opened),
    typed: async ({ waiting }) => ({
      familyMbrId: (await waiting('family')).rowKey,
      name: 'Ramesh',
      visitDate: today,
    }),
    ...word('address'),
  },
  'participatory meeting': plaMeeting,
  'planned participatory meeting': { ...plaMeeting, planned: async () => (await listRecords(pla)).at(-1) },
  "mothers' meeting": {
    kind: maa,
    start: (opened) =>
      opened
        ? openedMeeting(opened, { places: [], subjects: [], months: [], quarters: [], years: [] })
        : newMeeting(),
    typed: () => ({
      fnYearId: 5,
      quarterId: 1,
      monthId: monthOfDate(ago(1)),
      programDateTime: ago(1),
      meetingPlaceId: 1,
      subjectId: 1,
    }),
    ...count('adlocentsGirls'),
  },
  'other meeting': {
    kind: otherMeeting,
    start: startOfOtherMeeting,
    typed: () => ({ meetingTypeId: 2, meetingDate: ago(1), korvelOmParticipantList: [{ participantId: 1 }] }),
    ...word('meetingAgenda'),
  },
  assessment: {
    kind: assessment,
    by: 'worker',
    start: startOfAssessment,
    typed: () => ({
      fromDate: DateHelper.formatToOnlyDate(ago(30)),
      toDate: DateHelper.formatToOnlyDate(today),
    }),
    ...into('fromDate', (no) => DateHelper.formatToOnlyDate(ago(30 + no))),
  },
  incentive: {
    kind: incentive.registration,
    by: 'worker',
    start: incentive.startOfRegistration,
    typed: () => ({}),
    ...count('achieved'),
  },
  'newborn care report': {
    kind: hbnc,
    by: 'supervisor',
    start: (opened) => HouseBasedFormInitialValues(opened, 2),
    typed: () => ({ fnYearId: 2, monthId: monthWithoutReport }),
    ...count('newbornReported'),
  },
  'young child care report': { ...youngChildReport, by: 'supervisor' },
  "worker's young child care report": youngChildReport,
  committee: {
    kind: vhsnc,
    by: 'supervisor',
    start: VHSNCRegistrationFormInitialValues,
    typed: () => ({
      vhsncName: 'Asha Samiti',
      villageId: 4,
      vhsncMemberList: [{ mbrName: 'Dhaniram', mbrMob: 9876500014 }],
    }),
    ...word('presName'),
  },
  'work plan': {
    kind: apr,
    by: 'supervisor',
    start: startOfPlan,
    typed: () => ({
      year: 2022,
      monthId: 5,
      aprTaskList: [{ id: 0, date: '2022-05-02', advncWorkId: 1, placeVisitId: 2 }],
    }),
    ...inEachRow('aprTaskList', 'workDone'),
  },
  'progress report': {
    kind: mpr,
    by: 'supervisor',
    start: (opened) => ({ ...startOfReport({ about: 'month' }), ...opened }),
    typed: () => ({ year: '2022', monthId: 5, mprTaskModelList: [{ ...newTaskRow(), date: '2022-05-02' }] }),
    ...inEachRow('mprTaskModelList', 'workDone'),
    isFinal: true,
  },
  "worker's profile": {
    kind: korvelProfile,
    table: 'users',
    by: 'supervisor',
    start: startOfProfile,
    typed: () => ({
      name: 'Rekha',
      aadharNo: nobodysNumber(),
      mobile: '9876501236',
      dob: '01-02-1990',
      villageList: [home()],
    }),
    ...word('motherName'),
  },
  'own profile': {
    kind: korvelProfile,
    table: 'users',
    by: 'worker',
    start: startOfProfile,
    planned: () => newestProfile(korvelProfile),
    typed: () => ({ mobile: '9876501237' }),
    ...word('motherName'),
  },
  grievance: {
    kind: grievance,
    start: startOfGrievance,
    typed: () => ({ grvnCategoryId: 1, complaintId: 1 }),
    ...word('description'),
    // One that is pending can only be read.
    opens: async (pending) => ({ params: { formData: { ...pending, statusId: 19 } } }),
  },
  claim: {
    kind: claim,
    start: async (opened) => ({
      ...startOfClaim(opened),
      ...(opened && {
        sheet: await openedSheet(opened.fnYearId, opened.monthId, opened.incentiveDetails, true).load(),
      }),
    }),
    typed: async () => ({ fnYearId: 2, monthId: 5, sheet: await newSheet(2, 5).load() }),
    // How many malaria slides she took.
    mark: (no) => `"claimedCount":${no + 10}`,
    corrected: (mark, { counts }) => ({ counts: { ...counts, '2/7': mark.split(':')[1] } }),
    opens: async (listed) => ({
      params: { formData: { ...listed, ...(await fetched(api.user.getIncentiveById(listed.id))) } },
    }),
  },
  'anaemia report': {
    kind: ambReport,
    table: 'amb',
    start: (opened) => startOfAnaemiaReport(opened),
    async typed() {
      const free = (await listRecords(ambCurrentYear)).filter(({ ifaId }) => !ifaId);
      const month = free.find(({ isActive }) => isActive) ?? free[0]!;
      return { fnYearId: month.fnyearId, monthId: month.monthId, quaterId: month.quarterId };
    },
    ...count('month6To59MDose'),
    opens: async ({ fnYearId, monthId, quaterId: quarterId, ...listed }) => ({
      params: {
        selectedItem: { fnYearId, monthId, quarterId },
        isViewOrUpdate: true,
        formData: withItsState((await fetched(api.user.getAMBItemById(listed.id))) ?? {}, listed),
      },
    }),
  },
  'deworming day': {
    kind: nddRecord,
    start: (opened) => startOfDeworming(opened, { fnYearId: 2, monthId: 5 }),
    typed: () => ({
      nddDate: ago(9),
      nddDetatils: [{ ...newChild(), childName: 'Munna', dmMdGiven: 'Yes' }],
    }),
    ...word('tolaName'),
  },
  'risk checklist with questions': {
    kind: cbacChecklist,
    table: 'cbac',
    start: () => ({ id: 0 }),
    typed: () => ({ familyMbrId: 2000001, dob: '1980-01-02', genderId: 2, visitDate: today }),
    ...word('schemeName'),
    inForm: (scheme) => ({ isStateHltInsScheme: true, scheme }),
    opens: async (memberData) => ({ params: { memberData, isEditCbac: true } }),
  },
  training: {
    kind: trainingRecord,
    by: 'supervisor',
    start: startOfTraining,
    typed: async () => ({
      fromDate: today,
      toDate: today,
      trainingModeId: 1,
      topicId: 1,
      trainerList: (await pickLists.trainers().load())
        .slice(0, 2)
        .map(({ id }) => ({ id: 0, trainerId: id })),
    }),
    ...word('name'),
    opens: async (training) => ({
      screen: 'TrainingModuleEditScreen',
      params: { formData: await detailsOf(training) },
    }),
  },
  batch: {
    kind: trainingBatch,
    table: 'batches',
    by: 'supervisor',
    start: startOfBatch,
    typed: () => ({ batchSize: 20 }),
    ...word('batchName'),
  },
  venue: {
    kind: trainingVenue,
    table: 'venues',
    by: 'supervisor',
    start: () => ({ ...noVenue, latitude: '22.1', longitude: '82.1' }),
    typed: () => ({}),
    ...word('venueName'),
  },
  'answers of a test': {
    kind: testAnswers,
    table: 'assessmentAnswers',
    start: () => ({}),
    typed: async () => ({ asmnntId: (await allottedAssessments().load()).pending[0]?.id }),
    mark: (no) => 98760 + no,
    corrected: (ansId, { asmnntId }) => ({ answers: [{ id: 0, asmnntId, quesId: 4, ansId }] }),
  },
  attendance: {
    kind: trainingAttendance,
    table: 'attendance',
    start: () => ({}),
    typed: async () => ({ training: (await listRecords(trainingModules))[0] }),
    mark: (no) => `22.${no}`,
    corrected: (latitude) => ({ position: { latitude, longitude: 82 } }),
  },
  "urban worker's profile": {
    kind: urbanProfile,
    table: 'users',
    user: '42000001',
    start: (opened) => startOfUrban(RoleId.KORVEL_URBAN, opened),
    typed: () => ({ name: 'Rekha', aadharNo: nobodysNumber(), mobile: '9876501238', dob: '1990-02-01' }),
    ...word('motherName'),
    opens: async ({ userCode }) => ({ screen: 'UrbanKorvelEditPage', params: { item: userCode } }),
  },
  'wellness activity': {
    kind: wellness,
    start: startOfWellness,
    typed: () => ({ activityTypeId: 1, activityDate: ago(1), activityTime: '10:00' }),
    ...word('activityAgenda'),
  },
  'diary meeting': {
    kind: diaryMeeting,
    start: startOfDiaryMeeting,
    typed: () => ({ meetingTypeId: 1, meetingDate: ago(1), meetingTime: '10:00' }),
    ...word('meetingAgenda'),
  },
  'meeting at the health centre': {
    kind: diaryMeeting,
    start: startOfDiaryMeeting,
    typed: async () => ({
      meetingTypeId: MeetingType.HscHwc,
      meetingDate: ago(1),
      // The last answer goes with its reason in it.
      hscHwcMeetingList: (await rowsOfType(MeetingType.HscHwc).load()).map((row) => ({
        ...row,
        reason: 'Rain',
      })),
    }),
    ...word('meetingAgenda'),
  },
  "ANM's profile": {
    kind: anmProfile,
    table: 'users',
    by: 'supervisor',
    start: startOfAnm,
    typed: () => ({
      name: 'Usha',
      userCode: `81${nobodysNumber().slice(-6)}`,
      aadharNo: nobodysNumber(),
      dob: '1990-02-01',
      villageId: 4,
      hscHwcId: acting().user?.hscHwcId,
    }),
    ...word('name'),
  },
};

/** Who enters a record in the village. */
export const userOf = ({ by = 'worker', user }: Sample): string =>
  user ?? { worker: '61000004', supervisor: '51000002' }[by];

/** What the form of a new record holds once she has given these answers. */
export const newRecord = async ({ start, typed }: Sample, answers: object = {}, before = {} as Before) => ({
  ...(await start()),
  ...(await typed(before)),
  ...answers,
});
