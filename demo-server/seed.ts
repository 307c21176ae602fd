import type { RecordModeKey } from '@/records/chain';

import { day, readDate } from './calls';
import { financialYearOf, months, yearId } from './lists';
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
  for (const {
    clusterId,
    clusterName,
    clusterNameHn,
    blockId,
    wardId,
    wardCode,
    wardName,
    wardNameHn,
  } of places.ward) {
    store.put('wardTags', {
      ...{ clusterId, clusterName, clusterNameHn, blockId },
      ...{ wardId, wardCode, wardName, wardNameHn },
    });
  }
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
  for (const user of users)
    if (user.clusterName === 'Semariya' && user.roleId === 6) seedHouseholds(store, user, 8);

  // A worker whose profile still waits, one who forgot her password, and news for the first.
  store.put('users', { ...byCode('61000004'), statusId: 13, approvedLevelId: 1 });
  store.put('accounts', { id: byCode('61000101').id, attempts: 5 });
  store.put('notifications', {
    ...{
      UserId: whole.id,
      modeId: 2,
      modeName: 'FAMILY_REG',
      isRead: false,
      read: false,
      createdOn: Date.now(),
    },
    message: JSON.stringify({
      title: 'Approved by Korvel Sathi',
      body: 'Notification Sent Successfully...!',
    }),
  });
}

const placeOf = (worker: Row): Fields => {
  const { stateId, districtId, blockId, blockTypeId, locationTypeId, clusterId, hscHwcId, gpId } = worker;
  const { villageId, wardId, ulbId, uchcId, uphcId, hierarchyTypeId } = worker;
  const rural = {
    stateId,
    districtId,
    blockId,
    blockTypeId,
    locationTypeId,
    clusterId,
    hscHwcId,
    gpId,
    villageId,
  };
  return { ...rural, wardId, ulbId, uchcId, uphcId, hierarchyTypeId, requestTypeId: 1 };
};

/** Enters a record as the worker does and takes the decisions that bring it to its stage. */
function enter(store: Store, worker: Row, key: RecordModeKey, body: Fields, stage: Stage = 'new'): Row {
  const record = saveRecord(store, key, { ...placeOf(worker), ...body, id: 0 }, worker);
  if (stage === 'new') return record;
  const above = store.all('users').filter((user) => supervises(user, worker) && user.roleId !== 8);
  const first = above.find((user) => user.roleId === 5 || user.roleId === 13);
  const block = above.find((user) => user.roleId === 4 || user.roleId === 11);
  const decide = (user: Row | undefined, status: number, remark: string) =>
    user ? decided(user, worker, status, remark) : {};
  const change: Record<Exclude<Stage, 'new'>, () => Fields> = {
    first: () => decide(first, 14, 'Korvel Sathi Approved'),
    approved: () => ({ ...decide(first, 14, 'Korvel Sathi Approved'), approvedLevelId: 8, statusId: 14 }),
    rejected: () => decide(first, 5, 'मोबाइल नंबर फिर से देखें'),
    rejectedByBlock: () => decide(block, 5, 'तारीख सही नहीं है'),
    atAnm: () => ({ approvedLevelId: 6 }),
  };
  return store.put(key, { ...record, ...change[stage]() });
}

function seedHouseholds(store: Store, worker: Row, count: number): void {
  const put = (key: RecordModeKey, body: Fields, stage?: Stage) => enter(store, worker, key, body, stage);
  const thisYear = yearId(new Date().getFullYear());

  for (let index = 0; index < count; index++) {
    const [head, wife] = heads[index % heads.length] ?? heads[0];
    const surname = surnames[(index + worker.id) % surnames.length];
    const digits = String(worker.id * 100 + index).padStart(6, '0');
    const stage = stages[index % stages.length] ?? 'new';
    const people = { religionId: surname === 'Khan' ? 2 : 1, casteId: (index % 4) + 1 };
    const family = put(
      'family',
      {
        ...{
          modeId: 2,
          modeName: 'FAMILY_REG',
          name: `${head} ${surname}`,
          isHof: true,
          ...people,
          priority: 2,
        },
        ...{
          mobNo: `9876${digits}`,
          aadharNo: `700055${digits}`,
          encrAadharNo: null,
          abhaNumber: `91000000${digits}`,
        },
        ...{ totalMbrCounts: 4, fcounts: 1, mcounts: 1, transCount: 0, childs0to9: 2, mchild: 1, fchild: 1 },
        ...{ transChild: 0, adolescents: 0, madolescent: 0, fadolescent: 0, transAdolescent: 0 },
        ...{ isDisability: false, isMigrated: false, familyRegistrationStatus: [{ familyStatusId: 6 }] },
        ...{ houseNo: String(index + 1), tolaName: 'Upar Para', mohalla: '', year: thisYear },
        ...{ monthId: new Date().getMonth() + 1, nextSurveyDate: day(150), visitDate: day(-30 * index) },
      },
      stage,
    );
    const of = { familyMbrId: family.familyMbrId, ...people };
    put('familyMember', {
      ...{
        familyId: family.familyMbrId,
        isHof: false,
        name: `${wife} ${surname}`,
        genderId: 2,
        dob: '1992-04-12',
      },
      ...{ mobNo: `9876${digits}`, aadharNo: `700066${digits}` },
    });
    if (index % 4 === 3) continue;

    const isPregnant = index % 3 === 0;
    const couple = put(
      'eligibleCouple',
      {
        ...{
          modeId: 3,
          modeName: 'EC_REG',
          ...of,
          femaleName: `${wife} ${surname}`,
          husbandName: `${head} ${surname}`,
        },
        ...{
          hofName: family.name,
          isHofHusband: true,
          isMarried: true,
          marriageDate: '2015-05-10',
          dob: '1992-04-12',
        },
        ...{
          age: 34,
          aadharNo: `700066${digits}`,
          encrAadharNo: null,
          mobNo: family.mobNo,
          isFamilyPlanning: !isPregnant,
        },
        ...{
          isPregnant,
          boyCount: 1,
          girlCount: 1,
          survivingChild: 2,
          youngestChildAgeId: 2,
          childAgeGroup: '<=5',
        },
        ecChildBirthDetail: [5, 3].map((age, at) => ({
          noOfChild: at + 1,
          childDob: day(-365 * age),
          age,
          pregnant: false,
        })),
        ecRegConMethodList: isPregnant ? [] : [{ conMethodId: 5 }],
        ...{ enrollmentDate: day(-200), visitDate: day(-30 * index - 5), year: thisYear },
      },
      stages[(index + 1) % stages.length],
    );
    const woman = { ...of, ecId: couple.id, femaleName: couple.femaleName, aadharNo: couple.aadharNo };
    put(
      'ecTracking',
      {
        ...{
          modeId: 4,
          modeName: 'ECT',
          ...woman,
          visitDate: day(-20 * index - 3),
          isPregnant,
          isFamilyPlanning: !isPregnant,
        },
        ecTrackingConMethodList: isPregnant ? [] : [{ conMethodId: 5, conMethodDate: null }],
      },
      stages[(index + 2) % stages.length],
    );
    if (isPregnant) seedPregnancy(put, woman, index);
    else
      seedChild(
        put,
        store,
        { ...woman, tolaName: 'Upar Para', mobNo: family.mobNo },
        `${wife} ${surname}`,
        index,
      );
  }
}

type Put = (key: RecordModeKey, body: Fields, stage?: Stage) => Row;

function seedPregnancy(put: Put, woman: Fields, index: number): void {
  const isOver = index % 6 === 3;
  const lmpDate = day(isOver ? -290 : -120);
  const dates = { lmpDate, eddDate: day(280, lmpDate) };
  const pregnancy = put(
    'pregnantWoman',
    {
      ...{
        modeId: 5,
        modeName: 'PW_REG',
        ...woman,
        ...dates,
        visitDate: day(isOver ? -200 : -40),
        pregnancyWeeks: 11,
      },
      ...{
        height: '152',
        weightKg: '48',
        weightGrm: '500',
        bloodGroupId: 3,
        prevPregnancyNo: 2,
        prevLiveBirthsNo: 2,
      },
      ...{ pwStatus: index % 2 ? 'High Risk' : 'Normal', pwSymptomList: [{ symptomId: index % 2 ? 2 : 1 }] },
    },
    stages[(index + 1) % stages.length],
  );
  put(
    'anc',
    {
      ...{
        modeId: 6,
        modeName: 'ANC',
        ...woman,
        ...dates,
        pwId: pregnancy.id,
        ancNo: 1,
        visitDate: day(-15),
        ancDate: day(-15),
      },
      ...{
        isAborted: false,
        isAncDone: true,
        isPmsma: true,
        instTypeId: 1,
        instId: 1,
        systolic: '118',
        diastolic: '76',
      },
      ...{
        height: '152',
        weightKg: '50',
        weightGrm: '0',
        diabetic: false,
        fetalMoveId: 1,
        nextVisitDate: day(15),
      },
      ...{
        pwStatus: 'Normal',
        ancSymptomList: [{ symptomId: 1 }],
        ancServiceReceivedList: [{ serviceReceivedId: 2 }],
      },
    },
    stages[index % stages.length],
  );
  if (!isOver) return;
  put('delivery', {
    ...{
      modeId: 7,
      modeName: 'DELIVERY',
      ...woman,
      pwId: pregnancy.id,
      eddDate: dates.eddDate,
      deliveryDate: day(-10),
    },
    ...{
      visitDate: pregnancy.visitDate,
      instTypeId: 1,
      govInstId: 2,
      deliveryTypeId: 1,
      delOutcomeId: 1,
      deliveredOutcomeNo: 1,
    },
  });
}

function seedChild(put: Put, store: Store, mother: Fields, motherName: string, index: number): void {
  const born = day(index % 2 ? -25 : -400);
  const isHighRisk = index % 4 === 1;
  const birth = put(
    'birth',
    {
      ...{
        modeId: 8,
        modeName: 'CHILD_REG',
        ...mother,
        motherName,
        motherAadhaar: mother.aadharNo,
        fatherName: 'Ramesh',
      },
      ...{
        childName: index % 2 ? `Baby of ${motherName.split(' ')[0]}` : 'Arav',
        genderId: (index % 2) + 1,
        dob: born,
      },
      ...{
        brTime: '10:30',
        brPlace: 'Institute',
        instTypeId: 1,
        instName: 'Community health centre',
        isOrphan: false,
      },
      ...{
        brWeightKg: isHighRisk ? 1 : 2,
        brWeightGram: isHighRisk ? 1900 : 2800,
        isHighRisk,
        visitDate: born,
      },
      birthStatusList: [{ birthStatusId: 1, birthStatus: 'Normal Birth', birthStatusHn: 'सामान्य जन्म' }],
    },
    index === 1 ? 'atAnm' : stages[index % stages.length],
  );
  const child = { childId: birth.id, familyMbrId: birth.familyMbrId, ecId: birth.ecId };
  put(
    'childVaccination',
    {
      ...{
        modeId: 12,
        modeName: 'CHILD_VACC',
        ...child,
        beneficiaryName: birth.childName,
        genderId: birth.genderId,
      },
      ...{
        guardianName: motherName,
        mobNo: birth.mobNo,
        casteId: birth.casteId,
        religionId: birth.religionId,
        visitDate: born,
      },
      vaccinList: [1, 2, 3].map((vaccineId) => ({ vaccineId, vaccineStatusId: 1, vaccinationDate: born })),
    },
    index === 1 ? 'atAnm' : 'new',
  );
  const first = visitDays(isHighRisk)[0];
  put(
    'homeVisit',
    {
      ...{
        modeId: 34,
        modeName: 'HOME_VISIT',
        ...child,
        visitNo: 1,
        visitDays: first,
        visitDate: day(first, readDate(born)?.toISOString()),
      },
      ...{
        hvStatusId: 1,
        isHighRisk,
        isHVMissed: false,
        isMotherLive: true,
        isChildLive: true,
        isCaseCloser: false,
      },
      ...{ isAwcPresent: true, supervisedById: 8, weightGram: birth.brWeightGram },
      homeVisitDetails: [
        { quesId: 1, answer: '3' },
        { quesId: 5, answer: '8' },
        { quesId: 20, answer: '2800' },
      ],
    },
    index % 2 ? 'new' : 'approved',
  );
  if (index !== 2) return;
  const mtcVital = {
    addmDate: day(-60),
    addmWeight: 5200,
    dischargeDate: day(-45),
    dischargeWeight: 6100,
    symptoms: '[]',
  };
  put('mtc', {
    ...{
      modeId: 49,
      modeName: 'MTC',
      ...child,
      childName: birth.childName,
      motherName,
      dob: born,
      childAge: 13,
      caseNo: 1,
    },
    ...{ centerName: 'Belpani', samNo: '12', registerNo: '34', phoneNo: birth.mobNo, referralDate: day(-61) },
    ...{ genderId: birth.genderId, isAdmitted: true, isDischarged: true, mtcVital, mtcFollowup: [] },
  });
}

function seedMeetingsAndReports(store: Store, worker: Row): void {
  const put: Put = (key, body, stage) => enter(store, worker, key, body, stage);
  const today = new Date();
  const lastMonth = new Date(today.getFullYear(), today.getMonth() - 1, 1);
  const month = (date: Date): Fields => ({
    ...{ fnYearId: yearId(financialYearOf(date)), monthId: date.getMonth() + 1, year: date.getFullYear() },
    ...{ monthName: months[date.getMonth()]?.monthName, monthNameHn: months[date.getMonth()]?.monthNameHn },
  });
  const family = store.all('family').find((one) => one.userCode === worker.userCode);
  const member = store
    .all('familyMember')
    .find((one) => one.familyId === family?.familyMbrId && one.isHof === true);

  put('death', {
    ...{
      modeId: 13,
      modeName: 'DEATH_REG',
      familyMbrId: family?.familyMbrId,
      deceasedName: 'Dukhiram',
      age: 71,
      genderId: 1,
    },
    ...{
      dob: '1955-01-01',
      deathDate: day(-20),
      deathTime: '05:00',
      deathPlaceId: 1,
      deathTypeId: 1,
      religionId: 1,
      casteId: 4,
    },
  });
  put('pla', {
    ...{
      modeId: 25,
      modeName: 'PLA_MEETING',
      meetingNo: 1,
      mtypeId: 1,
      mtitleId: 1,
      meetingDate: day(-12),
      scheduledDate: day(-12),
    },
    ...{
      totalWomen: 14,
      menCounts: 2,
      totalParticipant: 16,
      spId: 0,
      plaMeetingProviderList: [],
      isBackLog: false,
    },
  });
  const planned = put('pla', {
    modeId: 25,
    modeName: 'PLA_MEETING',
    meetingNo: 2,
    mtypeId: 1,
    mtitleId: 2,
    scheduledDate: day(10),
  });
  store.put('pla', { ...planned, statusId: 3, approvedLevelId: 18 });

  const counts = {
    totalKorvel: 1,
    stillBirthCount: 0,
    mdrCount: 0,
    hvKorvel: 1,
    newbornReported: 2,
    newbornHvHbnc: 1,
  };
  put('hbnc', { modeId: 10, modeName: 'HBNC', ...month(lastMonth), ...counts });
  const ages = { mon3: 1, mon6: 1, mon9: 0, mon12: 1, mon15: 0, total: 3 };
  const hbycDetailsList = Array.from({ length: 13 }, (_, index) => ({ quesId: index + 1, ...ages }));
  put('hbyc', { modeId: 11, modeName: 'HBYC', ...month(lastMonth), hbycDetailsList });

  put('vhsnc', {
    ...{
      modeId: 24,
      modeName: 'VHSNC_REG',
      vhsncName: `${worker.villageName ?? worker.wardName} Samiti`,
      vhsncCons: '2020-01-15',
    },
    ...{
      presName: 'Sukhmati',
      presMob: '9876500011',
      presGenderId: 2,
      secName: worker.name,
      secMob: worker.mobile,
      secGenderId: 2,
    },
    vhsncMemberList: [{ mbrName: 'Dhaniram', mbrMob: 9876500012, mbrGenderId: 1, currentDesignationId: 2 }],
  });
  const illness = {
    diseaseTypeId: 3,
    diseaseId: 1,
    isServiceRec: true,
    serviceRecDate: day(-8),
    isFacVisited: true,
    facTypeId: 1,
  };
  const survey = {
    modeId: 31,
    modeName: 'KORVEL_HOME_SURVEY',
    surveyDate: day(-8),
    familyMbrId: member?.familyMbrId,
  };
  const surveyed = {
    ...survey,
    familyId: family?.familyMbrId,
    memberId: member?.id,
    bnfName: member?.name,
    isHof: true,
    genderId: 1,
  };
  put('homeSurvey', {
    ...surveyed,
    isDiarrhoeaCamp: false,
    homeSurveyDiseaseList: [{ ...illness, isCured: false }],
  });
  const ill = {
    name: 'Arav',
    age: 2,
    genderId: 1,
    isOrsMethodExp: true,
    isInfected: true,
    isReferred: false,
    isDiarrhoeaCamp: true,
  };
  put('homeSurvey', {
    ...surveyed,
    isDiarrhoeaCamp: true,
    diarrheaCampaignList: [ill],
    homeSurveyDiseaseList: [],
  });

  const quarter = {
    quarterId: Math.floor(((today.getMonth() + 9) % 12) / 3) + 1,
    fnYearId: yearId(financialYearOf(today)),
  };
  put('maa', {
    ...{
      modeId: 50,
      ...quarter,
      programDateTime: new Date(Date.now() - 5 * 86_400_000).toISOString(),
      meetingPlaceId: 1,
    },
    ...{
      subject: 'Breastfeeding',
      subjectHn: 'स्तनपान',
      totalMothersAttended: 6,
      pwLactatingAtt: 3,
      pwLactatingPerc: 50,
    },
    ...{ adlocentsGirls: 2, others: 1, totalParticipants: 9, isAnaemia: false, pwCount: 8, remarks: '' },
  });
  const given = {
    month6To59M: 4,
    month6To59F: 5,
    month6To59Total: 9,
    month6To59MDose: 3,
    month6To59FDose: 4,
    month6To59TotalDose: 7,
  };
  put('amb', {
    modeId: 51,
    modeName: 'IFA',
    ...month(lastMonth),
    ...given,
    batchNumbers: [{ batchNum: 'IFA-221' }],
  });

  const meeting = {
    entryDate: today.toISOString(),
    meetingDate: day(-6),
    meetingTime: '11:00:00',
    meridianType: 'AM',
  };
  const answers = [
    {
      quesId: 1,
      quesGrpId: 1,
      quesName: 'Were the home visits of the month held?',
      answer: 'Yes',
      reason: '',
    },
  ];
  put('diaryMeeting', {
    modeId: 43,
    ...meeting,
    meetingTypeId: 1,
    venueTypeId: 1,
    meetingAgenda: 'ड्यू लिस्ट',
    clusterMeetingList: answers,
  });
  put('otherMeeting', {
    ...{
      modeId: 44,
      modeName: 'OTHER_MEETING',
      ...meeting,
      meetingTypeId: 2,
      venueTypeId: 2,
      meetingAgenda: 'खानपान',
    },
    ...{ korvelOmParticipantList: [{ participantId: 1 }], korvelOmServiceList: [{ serviceId: 1 }] },
  });
  const wellness = {
    activityDate: day(-4),
    activityTime: '07:00:00',
    meridianType: 'AM',
    activityTypeId: 1,
    venueTypeId: 3,
  };
  put('wellness', {
    modeId: 45,
    ...wellness,
    activityAgenda: 'योग',
    wellnessActParticipantList: [{ participantId: 3 }],
  });

  const taken = {
    childName: 'Arav',
    ageyear: 2,
    dmMdGiven: true,
    childSchoolAnganWadi: 'Yes',
    motherName: 'Kamla',
    fatherName: 'Ramesh',
  };
  put('ndd', {
    modeId: 47,
    modeName: 'NATIONAL_DEWORMING_DAY',
    ...month(lastMonth),
    nddDetatils: [taken],
    anganwadiId: 801,
    isSurveyClosed: false,
  });
  put('cbac', {
    ...{
      modeId: 48,
      modeName: 'CBAC',
      familyId: family?.familyMbrId,
      familyMbrId: member?.familyMbrId,
      bnfName: member?.name,
    },
    ...{
      visitDate: day(-9),
      isHof: true,
      genderId: 1,
      dob: '1980-01-01',
      age: 46,
      partAScore: 3,
      partBScore: 0,
      partCScore: 0,
      partDScore: 1,
    },
    cbacDetailsList: [{ queNo: 3, questionId: 3, answer: 'true', partId: 1, score: 1 }],
  });

  const task = {
    date: day(-2),
    day: 'Monday',
    advncWorkId: 1,
    placeVisitId: 5,
    workDone: 'गृह भेंट',
    statusId: 13,
    approvedLevelId: 1,
  };
  put('apr', {
    modeId: 22,
    modeName: 'APR',
    ...month(today),
    aprTaskList: [task, { ...task, date: day(-1), advncWorkId: 7 }],
  });
  put('mpr', {
    modeId: 23,
    modeName: 'MPR',
    ...month(today),
    mprTaskModelList: [{ ...task, activityStatusId: 4 }],
    mprAdditionalWorkModelList: [],
  });
  const details = [
    {
      masterIncentivesId: 1,
      sysGenCount: 2,
      sysGenAmt: 200,
      claimedCount: null,
      claimedAmount: null,
      isOverridden: false,
    },
  ];
  put('incentive', {
    modeId: 29,
    modeName: 'INCENTIVES',
    ...month(lastMonth),
    userId: worker.id,
    incentiveAmount: 200,
    incentiveDetails: details,
  });
  put('assessment', {
    modeId: 30,
    modeName: 'ASSESSMENT',
    fromDate: day(-60),
    toDate: day(-30),
    totalScore: 24,
    assessmentDetailsList: [],
  });
  put('grievance', {
    modeId: 55,
    modeName: 'GRIEVANCE',
    grvnCategoryId: 1,
    complaintId: 1,
    description: 'पिछले महीने की राशि नहीं मिली',
    grvnResLevelId: 1,
  });
  const solved = put('grievance', {
    modeId: 55,
    modeName: 'GRIEVANCE',
    grvnCategoryId: 2,
    complaintId: 1,
    description: 'दवा किट अधूरी',
    grvnResLevelId: 1,
  });
  store.put('grievance', { ...solved, statusId: 19 });
}

function seedTrainings(store: Store, organiser: Row, trainer: Row): void {
  const { latitude, longitude } = { latitude: 22.1, longitude: 82.1 };
  const venue = store.put('venues', {
    ...{ venueName: 'Belpani training hall', venueNameHn: 'बेलपानी प्रशिक्षण भवन', latitude, longitude },
    ...{ districtName: organiser.districtName, blockName: organiser.blockName },
  });
  const batch = store.put('batches', { batchName: 'Belpani 1', batchSize: 30 });
  const training = {
    modeId: 52,
    modeName: 'TRAINING',
    isRefresher: false,
    fromTime: '10:00',
    toTime: '16:00',
    roleId: 4,
  };
  const held = {
    ...training,
    venueId: venue.id,
    batchId: batch.id,
    trainerList: [{ trainerId: trainer.id }],
  };
  enter(store, organiser, 'training', {
    ...held,
    name: 'Newborn care',
    topicId: 1,
    trainingModeId: 2,
    fromDate: day(),
    toDate: day(2),
  });
  enter(store, organiser, 'training', {
    ...{
      ...training,
      name: 'Risk checklist',
      topicId: 3,
      trainingModeId: 1,
      fromDate: day(-3),
      toDate: day(30),
    },
    ...{ trainingLink: 'https://example.org/training', trainerList: [] },
  });
}
