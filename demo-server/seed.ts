import {
  ApprovalLevel,
  approvers,
  RecordMode,
  RecordStatus,
  RoleId,
  type RecordModeKey,
} from '@/records/chain';

import { day } from './calls';
import { financialYearOf, months, yearId } from './lists';
import { wardTag } from './people';
import { places } from './places';
import { visitDays } from './questions';
import { decided, saveRecord } from './records';
import { supervises } from './rights';
import { openStore, type Fields, type Row, type Store } from './store';
import { profiles } from './users';

const heads = [
  ['Ramesh', 'Kamla'],
  ['Suresh', 'Meera'],
  ['Budhram', 'Sonbai'],
  ['Mohan', 'Rukmini'],
  ['Dinesh', 'Poonam'],
  ['Ganesh', 'Laxmi'],
  ['Santosh', 'Rajkumari'],
  ['Prakash', 'Seema'],
] as const;
const surnames = ['Markam', 'Netam', 'Sahu', 'Yadav', 'Kosle', 'Baghel', 'Khan'];

/** How far a record has come: at its first approver, beyond her, at its end, or sent back. */
type Stage = 'new' | 'first' | 'approved' | 'rejected' | 'rejectedByBlock' | 'atAnm';
const stages: Stage[] = [
  'new',
  'approved',
  'first',
  'approved',
  'rejected',
  'approved',
  'rejectedByBlock',
  'new',
];

let filled: { on: string; store: Store } | undefined;

/** What somebody needs to look around: people, their records, a few things to decide. Made once a day. */
export function seeded(): Store {
  if (filled?.on !== day()) {
    filled = { on: day(), store: openStore() };
    seed(filled.store);
  }
  return filled.store;
}

function seed(store: Store): void {
  for (const profile of profiles()) {
    const user = store.put('users', profile);
    const serviceTypeId = ({ 6: 1, 5: 2, 4: 3 } as Record<number, number>)[Number(user.roleId)] ?? 1;
    const documentPath = `/files/portrait-${user.id}.png`;
    store.put('media', { userId: user.id, serviceTypeId, fileTypeId: 3, documentPath });
  }
  for (const ward of places.ward) store.put('wardTags', wardTag(ward, ward));
  const users = store.all('users');
  const byCode = (userCode: string) => users.find((user) => user.userCode === userCode) as Row;

  seedTrainings(store, byCode('41000001'), byCode('81000001'));
  const whole = byCode('61000001');
  seedHouseholds(store, whole, 8);
  seedMeetingsAndReports(store, whole);
  for (const [userCode, families] of [
    ['61000002', 5],
    ['61000003', 4],
    ['62000001', 5],
  ] as const) {
    seedHouseholds(store, byCode(userCode), families);
    seedMeetingsAndReports(store, byCode(userCode));
  }
  // The supervisor with many workers: enough for a long download.
  const first = byCode('61000101');
  seedHouseholds(store, first, 12);
  const isBeside = (user: Row) => user.clusterId === first.clusterId && user.roleId === first.roleId;
  for (const other of users) if (other !== first && isBeside(other)) copyHouseholds(store, first, other);

  // A worker whose profile still waits, one who forgot her password, and news for the first.
  store.put('users', { ...byCode('61000004'), statusId: 13, approvedLevelId: 1 });
  store.put('accounts', { id: first.id, attempts: 5 });
  const message = JSON.stringify({
    title: 'Approved by Korvel Sathi',
    body: 'Family details of Suresh Sahu',
  });
  const about = { UserId: whole.id, modeId: 2, modeName: 'FAMILY_REG', message };
  store.put('notifications', { ...about, isRead: false, read: false, createdOn: Date.now() });
}

const householdKinds: RecordModeKey[] = [
  'family',
  'familyMember',
  'eligibleCouple',
  'ecTracking',
  'pregnantWoman',
  'anc',
  'delivery',
  'birth',
  'childVaccination',
  'homeVisit',
  'mtc',
];

/** Gives another worker the same households: every number that the server made moves on by as much. */
function copyHouseholds(store: Store, from: Row, to: Row): void {
  const numbers = ['id', 'familyMbrId', 'familyId', 'ecId', 'pwId', 'childId', 'regNo'];
  const texts = ['mobNo', 'aadharNo', 'motherAadhaar', 'abhaNumber'];
  const rows = householdKinds.map((key) => store.all(key).filter((row) => row.userCode === from.userCode));
  const shift = store.nextId() - Math.min(...rows.flat().map((row) => row.id));
  for (const [index, key] of householdKinds.entries()) {
    for (const row of rows[index] ?? []) {
      const copy: Row = { ...row, userCode: to.userCode, villageId: to.villageId };
      for (const field of numbers) if (copy[field]) copy[field] = Number(copy[field]) + shift;
      for (const field of texts) if (copy[field]) copy[field] = String(Number(copy[field]) + shift);
      store.put(key, copy);
    }
  }
}

/** Where a worker's records belong. */
const placeOf = (worker: Row): Fields => {
  const { stateId, districtId, blockId, blockTypeId, locationTypeId, clusterId, hscHwcId, gpId } = worker;
  const { villageId, wardId, ulbId, uchcId, uphcId, hierarchyTypeId } = worker;
  const area = { stateId, districtId, blockId, blockTypeId, locationTypeId, clusterId, hierarchyTypeId };
  return { ...area, hscHwcId, gpId, villageId, wardId, ulbId, uchcId, uphcId, requestTypeId: 1 };
};

type Put = (key: RecordModeKey, body: Fields, stage?: Stage) => Row;

/** Enters records as the worker does, and takes the decisions that bring each to its stage. */
function entering(store: Store, worker: Row): Put {
  const place = placeOf(worker);
  const above = store.all('users').filter((user) => supervises(user, worker) && user.roleId !== RoleId.ANM);
  const first = above.find(
    (user) => approvers[Number(user.roleId)]?.level === ApprovalLevel.PendingKorvelSathi,
  );
  const block = above.find((user) => user !== first);
  const decide = (user: Row | undefined, status: number, remark: string) =>
    user ? decided(user, worker, status, remark) : {};
  const changes: Record<Stage, () => Fields> = {
    new: () => ({}),
    first: () => decide(first, 14, 'Korvel Sathi Approved'),
    approved: () => ({ ...decide(first, 14, 'Korvel Sathi Approved'), approvedLevelId: 8, statusId: 14 }),
    rejected: () => decide(first, 5, 'मोबाइल नंबर फिर से देखें'),
    rejectedByBlock: () => decide(block, 5, 'तारीख सही नहीं है'),
    atAnm: () => ({ approvedLevelId: 6 }),
  };
  return (key, body, stage = 'new') => {
    const { modeId, modeName } = RecordMode[key];
    const record = saveRecord(store, key, { modeId, modeName, ...place, ...body, id: 0 }, worker);
    return stage === 'new' ? record : store.put(key, { ...record, ...changes[stage]() });
  };
}

const stageAt = (index: number): Stage => stages[index % stages.length] ?? 'new';

function seedHouseholds(store: Store, worker: Row, count: number): void {
  const put = entering(store, worker);
  const monthId = new Date().getMonth() + 1;
  const year = yearId(new Date().getFullYear());

  for (let index = 0; index < count; index++) {
    const [head, wife] = heads[index % heads.length] ?? heads[0];
    const surname = surnames[(index + worker.id) % surnames.length];
    const digits = String(worker.id * 100 + index).padStart(6, '0');
    const [name, femaleName, mobNo] = [`${head} ${surname}`, `${wife} ${surname}`, `9876${digits}`];
    const group = { religionId: surname === 'Khan' ? 2 : 1, casteId: (index % 4) + 1 };

    const identity = {
      name,
      mobNo,
      aadharNo: `700055${digits}`,
      abhaNumber: `91000000${digits}`,
      isHof: true,
    };
    const adults = { totalMbrCounts: 4, fcounts: 1, mcounts: 1, transCount: 0 };
    const children = { childs0to9: 2, mchild: 1, fchild: 1, transChild: 0 };
    const adolescents = { adolescents: 0, madolescent: 0, fadolescent: 0, transAdolescent: 0 };
    const status = {
      isDisability: false,
      isMigrated: false,
      familyRegistrationStatus: [{ familyStatusId: 7 }],
    };
    const part = worker.locationTypeId === 2 ? { mohalla: 'Shiv Mandir' } : { tolaName: 'Upar Para' };
    const house = { houseNo: String(index + 1), tolaName: '', mohalla: '', ...part };
    const dates = { year, monthId, visitDate: day(-30 * index), nextSurveyDate: day(150) };
    const people = { ...identity, ...group, ...adults, ...children, ...adolescents };
    const { familyMbrId } = put('family', { ...people, ...status, ...house, ...dates }, stageAt(index));

    const woman = { aadharNo: `700066${digits}`, dob: '1992-04-12', mobNo };
    put('familyMember', { ...woman, familyId: familyMbrId, isHof: false, name: femaleName, genderId: 2 });
    if (index % 4 === 3) continue;

    const isPregnant = index % 3 === 0;
    const marriage = {
      husbandName: name,
      hofName: name,
      isHofHusband: true,
      isMarried: true,
      marriageDate: '2015-05-10',
    };
    const born = [5, 3].map((age, at) => ({
      noOfChild: at + 1,
      childDob: day(-365 * age),
      age,
      pregnant: false,
    }));
    const youngest = { youngestChildAgeId: 2, childAgeGroup: '<=5', ecChildBirthDetail: born };
    const living = { boyCount: 1, girlCount: 1, survivingChild: 2, ...youngest };
    const method = isPregnant ? [] : [{ conMethodId: 5 }];
    const planning = { isPregnant, isFamilyPlanning: !isPregnant, ecRegConMethodList: method };
    const enrolled = { enrollmentDate: day(-200), visitDate: day(-30 * index - 5), year };
    const couple = put(
      'eligibleCouple',
      {
        ...woman,
        ...group,
        familyMbrId,
        femaleName,
        age: 34,
        ...marriage,
        ...living,
        ...planning,
        ...enrolled,
      },
      stageAt(index + 1),
    );

    const mother = { ...group, familyMbrId, ecId: couple.id, femaleName, aadharNo: woman.aadharNo };
    const visit = { isPregnant, isFamilyPlanning: !isPregnant, ecTrackingConMethodList: method };
    put('ecTracking', { ...mother, ...visit, visitDate: day(-20 * index - 3) }, stageAt(index + 2));
    if (isPregnant) seedPregnancy(put, mother, index);
    else seedChild(put, { ...mother, tolaName: house.tolaName, mobNo }, index);
  }
}

function seedPregnancy(put: Put, woman: Fields, index: number): void {
  const isOver = index % 6 === 3;
  const isAtRisk = index % 2 === 1;
  const lmpDate = day(isOver ? -290 : -120);
  const dates = { lmpDate, eddDate: day(280, lmpDate) };
  const visitDate = day(isOver ? -200 : -40);
  const body = { height: '152', weightKg: '48', weightGrm: '500' };

  const before = { prevPregnancyNo: 2, prevLiveBirthsNo: 2, pregnancyWeeks: 11, bloodGroupId: 3 };
  const risk = {
    pwStatus: isAtRisk ? 'High Risk' : 'Normal',
    pwSymptomList: [{ symptomId: isAtRisk ? 2 : 1 }],
  };
  const registered = { ...woman, ...dates, ...body, ...before, ...risk, visitDate };
  const { id: pwId } = put('pregnantWoman', registered, stageAt(index + 1));

  const held = {
    ancNo: 1,
    visitDate: day(-15),
    ancDate: day(-15),
    nextVisitDate: day(15),
    instTypeId: 1,
    instId: 1,
  };
  const answers = { isAborted: false, isAncDone: true, isPmsma: true, diabetic: false, fetalMoveId: 1 };
  const found = { systolic: '118', diastolic: '76', pwStatus: 'Normal', ancSymptomList: [{ symptomId: 1 }] };
  const received = { ancServiceReceivedList: [{ serviceReceivedId: 2 }] };
  put(
    'anc',
    { ...woman, ...dates, ...body, pwId, ...held, ...answers, ...found, ...received },
    stageAt(index),
  );
  if (!isOver) return;

  const outcome = { deliveryDate: day(-10), instTypeId: 1, govInstId: 2, deliveryTypeId: 1, delOutcomeId: 1 };
  put('delivery', { ...woman, pwId, eddDate: dates.eddDate, visitDate, ...outcome, deliveredOutcomeNo: 1 });
}

function seedChild(put: Put, { femaleName: motherName, ...mother }: Fields, index: number): void {
  const isNewborn = index % 2 === 1;
  const isHighRisk = index % 4 === 1;
  const dob = day(isNewborn ? -25 : -400);
  const stage = index === 1 ? 'atAnm' : 'new';

  const child = { childName: isNewborn ? 'Baby' : 'Arav', genderId: isNewborn ? 2 : 1, dob, visitDate: dob };
  const parents = { motherName, motherAadhaar: mother.aadharNo, fatherName: 'Ramesh' };
  const place = { brTime: '10:30', brPlace: 'Institute', instTypeId: 1, instName: 'Community health centre' };
  const weight = { isHighRisk, brWeightKg: isHighRisk ? 1 : 2, brWeightGram: isHighRisk ? 1900 : 2800 };
  const birthStatusList = [{ birthStatusId: 1, birthStatus: 'Normal Birth', birthStatusHn: 'सामान्य जन्म' }];
  const birth = put(
    'birth',
    { ...mother, ...parents, ...child, ...place, ...weight, birthStatusList },
    index === 1 ? 'atAnm' : stageAt(index),
  );

  const { id: childId, familyMbrId, ecId, genderId, casteId, religionId, mobNo } = birth;
  const patient = { childId, familyMbrId, ecId, genderId, casteId, religionId, mobNo };
  const vaccinList = [1, 2, 3].map((vaccineId) => ({ vaccineId, vaccineStatusId: 1, vaccinationDate: dob }));
  const named = { beneficiaryName: birth.childName, guardianName: motherName };
  put('childVaccination', { ...patient, ...named, visitDate: dob, vaccinList }, stage);

  const firstDay = visitDays(isHighRisk)[0];
  const visit = { visitNo: 1, visitDays: firstDay, visitDate: day(firstDay, dob), hvStatusId: 1, isHighRisk };
  const alive = { isHVMissed: false, isMotherLive: true, isChildLive: true, isCaseCloser: false };
  const answers = { 1: '3', 5: '8', 20: '2800' };
  const homeVisitDetails = Object.entries(answers).map(([quesId, answer]) => ({
    quesId: Number(quesId),
    answer,
  }));
  const seen = { isAwcPresent: true, supervisedById: 8, weightGram: birth.brWeightGram, homeVisitDetails };
  put('homeVisit', { childId, familyMbrId, ...visit, ...alive, ...seen }, isNewborn ? 'new' : 'approved');
  if (index !== 2) return;

  const admitted = { addmDate: day(-60), addmWeight: 5200, dischargeDate: day(-45), dischargeWeight: 6100 };
  const mtcVital = { ...admitted, symptoms: '[]' };
  const centre = {
    centerName: 'Belpani',
    samNo: '12',
    registerNo: '34',
    phoneNo: mobNo,
    referralDate: day(-61),
  };
  const case1 = { caseNo: 1, isAdmitted: true, isDischarged: true, mtcVital, mtcFollowup: [] };
  put('mtc', { ...patient, childName: birth.childName, motherName, dob, childAge: 13, ...centre, ...case1 });
}

/** The month of a date, as reports name it. */
const monthOf = (date: Date): Fields => {
  const { monthName, monthNameHn } = months[date.getMonth()] ?? {};
  const fnYearId = yearId(financialYearOf(date));
  return { fnYearId, year: date.getFullYear(), monthId: date.getMonth() + 1, monthName, monthNameHn };
};

function seedMeetingsAndReports(store: Store, worker: Row): void {
  const put = entering(store, worker);
  const today = new Date();
  const thisMonth = monthOf(today);
  const lastMonth = monthOf(new Date(today.getFullYear(), today.getMonth() - 1, 1));
  const family = store.all('family').find((one) => one.userCode === worker.userCode);
  const familyId = family?.familyMbrId;
  const head = store.all('familyMember').find((one) => one.familyMbrId === familyId);
  const person = { familyId, familyMbrId: familyId, bnfName: head?.name, isHof: true, genderId: 1 };

  const death = { deceasedName: 'Dukhiram', age: 71, genderId: 1, dob: '1955-01-01', deathDate: day(-20) };
  put('death', {
    ...death,
    familyMbrId: familyId,
    deathPlaceId: 1,
    deathTypeId: 1,
    religionId: 1,
    casteId: 4,
  });

  // Meetings
  const counts = { totalWomen: 14, menCounts: 2, totalParticipant: 16 };
  const group = { mtypeId: 1, mtitleId: 1, spId: 0, plaMeetingProviderList: [], isBackLog: false };
  put('pla', { ...group, ...counts, meetingNo: 1, meetingDate: day(-12), scheduledDate: day(-12) });
  const planned = put('pla', { ...group, meetingNo: 2, scheduledDate: day(10) });
  store.put('pla', { ...planned, statusId: RecordStatus.Planned, approvedLevelId: ApprovalLevel.NotFilled });

  const president = { presName: 'Sukhmati', presMob: '9876500011', presGenderId: 2 };
  const secretary = { secName: worker.name, secMob: worker.mobile, secGenderId: 2 };
  const vhsncMemberList = [
    { mbrName: 'Dhaniram', mbrMob: 9876500012, mbrGenderId: 1, currentDesignationId: 2 },
  ];
  const vhsncName = `${worker.villageName ?? worker.wardName} Samiti`;
  put('vhsnc', { vhsncName, vhsncCons: '2020-01-15', ...president, ...secretary, vhsncMemberList });

  const quarterId = Math.floor(((today.getMonth() + 9) % 12) / 3) + 1;
  const mothers = {
    totalMothersAttended: 6,
    pwLactatingAtt: 3,
    pwLactatingPerc: 50,
    adlocentsGirls: 2,
    others: 1,
  };
  const topic = { subject: 'Breastfeeding', subjectHn: 'स्तनपान', meetingPlaceId: 1, isAnaemia: false };
  const held = {
    programDateTime: new Date(`${day(-5)}T05:30:00Z`).toISOString(),
    totalParticipants: 9,
    pwCount: 8,
  };
  put('maa', { fnYearId: thisMonth.fnYearId, quarterId, ...topic, ...mothers, ...held });

  const meeting = {
    meetingDate: day(-6),
    meetingTime: '11:00:00',
    meridianType: 'AM',
    entryDate: today.toISOString(),
  };
  const quesName = 'Were the home visits of the month held?';
  const clusterMeetingList = [{ quesId: 1, quesGrpId: 1, quesName, answer: 'Yes', reason: '' }];
  put('diaryMeeting', {
    ...meeting,
    meetingTypeId: 1,
    venueTypeId: 1,
    meetingAgenda: 'ड्यू लिस्ट',
    clusterMeetingList,
  });
  const guests = { korvelOmParticipantList: [{ participantId: 1 }], korvelOmServiceList: [{ serviceId: 1 }] };
  put('otherMeeting', { ...meeting, meetingTypeId: 2, venueTypeId: 2, meetingAgenda: 'खानपान', ...guests });
  const activity = {
    activityDate: day(-4),
    activityTime: '07:00:00',
    meridianType: 'AM',
    activityAgenda: 'योग',
  };
  const wellnessActParticipantList = [{ participantId: 3 }];
  put('wellness', { ...activity, activityTypeId: 1, venueTypeId: 3, wellnessActParticipantList });

  // Surveys and campaigns
  const illness = {
    diseaseTypeId: 3,
    diseaseId: 1,
    isCured: false,
    isServiceRec: true,
    serviceRecDate: day(-8),
  };
  const survey = { ...person, memberId: head?.id, surveyDate: day(-8) };
  put('homeSurvey', { ...survey, isDiarrhoeaCamp: false, homeSurveyDiseaseList: [illness] });
  const child = { name: 'Arav', age: 2, genderId: 1, isDiarrhoeaCamp: true };
  const diarrheaCampaignList = [{ ...child, isOrsMethodExp: true, isInfected: true, isReferred: false }];
  put('homeSurvey', { ...survey, isDiarrhoeaCamp: true, homeSurveyDiseaseList: [], diarrheaCampaignList });
  const scores = { partAScore: 3, partBScore: 0, partCScore: 0, partDScore: 1 };
  const cbacDetailsList = [{ queNo: 3, questionId: 3, answer: 'true', partId: 1, score: 1 }];
  put('cbac', { ...person, visitDate: day(-9), dob: '1980-01-01', age: 46, ...scores, cbacDetailsList });
  const taken = { childName: 'Arav', ageyear: 2, dmMdGiven: true, motherName: 'Kamla', fatherName: 'Ramesh' };
  put('ndd', { ...lastMonth, nddDetatils: [taken], anganwadiId: 801, isSurveyClosed: false });

  // Reports, plans and claims of a month
  const births = { stillBirthCount: 0, mdrCount: 0, newbornReported: 2, newbornHvHbnc: 1 };
  put('hbnc', { ...lastMonth, totalKorvel: 1, hvKorvel: 1, ...births });
  const ages = { mon3: 1, mon6: 1, mon9: 0, mon12: 1, mon15: 0, total: 3 };
  const hbycDetailsList = Array.from({ length: 13 }, (_, index) => ({ quesId: index + 1, ...ages }));
  put('hbyc', { ...lastMonth, hbycDetailsList });
  const infants = { month6To59M: 4, month6To59F: 5, month6To59Total: 9 };
  const doses = { month6To59MDose: 3, month6To59FDose: 4, month6To59TotalDose: 7 };
  put('amb', { ...lastMonth, ...infants, ...doses, batchNumbers: [{ batchNum: 'IFA-221' }] });

  const task = { date: day(-2), day: 'Monday', advncWorkId: 1, placeVisitId: 5, workDone: 'गृह भेंट' };
  const open = { ...task, statusId: RecordStatus.InChain, approvedLevelId: ApprovalLevel.PendingKorvelSathi };
  put('apr', { ...thisMonth, aprTaskList: [open, { ...open, date: day(-1), advncWorkId: 7 }] });
  const mprTaskModelList = [{ ...open, activityStatusId: 4 }];
  put('mpr', { ...thisMonth, mprTaskModelList, mprAdditionalWorkModelList: [] });
  const counted = {
    masterIncentivesId: 1,
    sysGenCount: 2,
    sysGenAmt: 200,
    claimedCount: null,
    claimedAmount: null,
  };
  put('incentive', { ...lastMonth, userId: worker.id, incentiveAmount: 200, incentiveDetails: [counted] });
  put('assessment', { fromDate: day(-60), toDate: day(-30), totalScore: 24, assessmentDetailsList: [] });

  put('grievance', { grvnCategoryId: 1, complaintId: 1, description: 'पिछले महीने की राशि नहीं मिली' });
  const solved = put('grievance', { grvnCategoryId: 2, complaintId: 1, description: 'दवा किट अधूरी' });
  store.put('grievance', { ...solved, statusId: 19 });
}

function seedTrainings(store: Store, organiser: Row, trainer: Row): void {
  const put = entering(store, organiser);
  const { districtName, blockName } = organiser;
  const hall = { venueName: 'Belpani training hall', venueNameHn: 'बेलपानी ट्रेनिंग भवन' };
  const venue = store.put('venues', { ...hall, districtName, blockName, latitude: 22.1, longitude: 82.1 });
  const batch = store.put('batches', { batchName: 'Belpani 1', batchSize: 30 });
  const hours = { isRefresher: false, fromTime: '10:00', toTime: '16:00' };
  const inPerson = {
    trainingModeId: 2,
    venueId: venue.id,
    batchId: batch.id,
    trainerList: [{ trainerId: trainer.id }],
  };
  put('training', {
    ...hours,
    ...inPerson,
    name: 'Newborn care',
    topicId: 1,
    fromDate: day(),
    toDate: day(2),
  });
  const online = { trainingModeId: 1, trainingLink: 'https://example.org/training', trainerList: [] };
  put('training', {
    ...hours,
    ...online,
    name: 'Risk checklist',
    topicId: 3,
    fromDate: day(-3),
    toDate: day(30),
  });
}
