import { day } from '../calls';
import type { DemoFeature } from '../feature';
import { change, inherit, nameOf, withNames } from '../kinds';
import { both, table } from '../lists';
import { stageAt, type Put } from '../seeding';
import type { Row } from '../store';

const symptoms = table(
  'id symptomName symptomNameHn',
  `1 | Severe anaemia | खून की बहुत कमी
  2 | High blood pressure | हाई बीपी
  3 | Swelling of face and hands | चेहरे और हाथों में सूजन
  4 | Bleeding | खून जाना
  5 | High fever | तेज़ बुखार
  6 | Fits | दौरे
  7 | Previous caesarean | पहले बड़ा ऑपरेशन
  8 | Twins | जुड़वाँ
  9 | Height below 145 cm | कद 145 सेमी से कम
  29 | None | कोई नहीं`,
);

const bloodGroups = both(
  'bloodGroup',
  'A+ | ए+\nA- | ए-\nB+ | बी+\nB- | बी-\nAB+ | एबी+\nAB- | एबी-\nO+ | ओ+\nO- | ओ-\nNot known | पता नहीं',
);

const lists = {
  getAllBloodGroups: bloodGroups,
  getAllSymtoms: symptoms,
  getAncMaster: both(
    'ancPlace',
    `Health and wellness centre | हेल्थ एंड वेलनेस सेंटर
    Primary health centre | प्राथमिक स्वास्थ्य केंद्र
    Community health centre | सामुदायिक स्वास्थ्य केंद्र
    District hospital | ज़िला अस्पताल
    Village health and nutrition day | गाँव का स्वास्थ्य और पोषण दिवस`,
  ),
  getAllMastersAncVisits: both('ancVisit', 'First | पहली\nSecond | दूसरी\nThird | तीसरी\nFourth | चौथी'),
  getAllServicesReceived: table(
    'id serviceReceived serviceReceivedHn',
    `1 | Iron tablets | आयरन की गोली
    2 | Calcium tablets | कैल्शियम की गोली
    3 | Tetanus injection | टिटनेस का टीका
    4 | None | कोई नहीं
    5 | Blood test | खून की जाँच
    6 | Urine test | पेशाब की जाँच`,
  ),
};

const ANAEMIA = 1;
const NO_SYMPTOM = 29;

export const pregnancyDemo: DemoFeature = {
  lists,
  kinds: {
    pregnantWoman: {
      save: 'savePregnantWomenReg',
      lists: ['getPwListById'],
      needs: ['ecId'],
      refers: { ecId: ['eligibleCouple'] },
      complete: (record, store) => ({
        ...inherit(record, store.get('eligibleCouple', record.ecId), 'regNo', 'caseNo', 'familyMbrId'),
        pwStatus: record.pwStatus || 'Normal',
      }),
      show: (record) => ({
        ...nameOf(bloodGroups, record.bloodGroupId, 'bloodGroup', 'bloodGroupHn'),
        pwSymptomList: withNames(record.pwSymptomList, 'symptomId', symptoms, 'symptomName', 'symptomNameHn'),
      }),
    },
    anc: {
      save: 'saveAncReg',
      lists: ['getAncListById'],
      needs: ['pwId'],
      refers: { pwId: ['pregnantWoman'] },
      complete: (record, store) => ({
        ...inherit(record, store.get('pregnantWoman', record.pwId), 'regNo', 'caseNo', 'ecId', 'familyMbrId'),
        isDeliveryDone: store.all('delivery').some((one) => Number(one.pwId) === Number(record.pwId)),
      }),
      show: (record) => ({
        ancSymptomList: withNames(
          record.ancSymptomList,
          'symptomId',
          symptoms,
          'symptomName',
          'symptomNameHn',
        ),
        ancServiceReceivedList: withNames(
          record.ancServiceReceivedList,
          'serviceReceivedId',
          lists.getAllServicesReceived,
          'serviceReceived',
          'serviceReceivedHn',
        ),
      }),
      after({ pwId, ecId, isAborted }, store, before) {
        const isOver = isAborted === true;
        const wasOver = store.get('pregnantWoman', pwId)?.isAborted === true;
        if (isOver === (before?.isAborted === true) || isOver === wasOver) return;
        // The couple can be followed up again; a report that is taken back restores the pregnancy.
        change(store, 'pregnantWoman', pwId, { isAborted: isOver });
        const caseNo = Number(store.get('eligibleCouple', ecId)?.caseNo ?? 0) + (isOver ? 1 : -1);
        change(store, 'eligibleCouple', ecId, { isPregnant: !isOver, caseNo });
      },
    },
    delivery: {
      save: 'saveDeliveryDetailsReg',
      lists: ['getDeliveryListById'],
      refers: { pwId: ['pregnantWoman'] },
      complete: (record, store) =>
        inherit(record, store.get('pregnantWoman', record.pwId), 'regNo', 'caseNo', 'ecId', 'familyMbrId'),
      after({ pwId, ecId }, store, before) {
        if (!pwId || before) return;
        for (const visit of store.all('anc')) {
          if (Number(visit.pwId) === Number(pwId)) store.put('anc', { ...visit, isDeliveryDone: true });
        }
        change(store, 'pregnantWoman', pwId, { isDeliveryDone: true });
        // The couple can be followed up again; its next pregnancy is a new case.
        const couple = store.get('eligibleCouple', ecId);
        change(store, 'eligibleCouple', ecId, { isPregnant: false, caseNo: Number(couple?.caseNo ?? 0) + 1 });
      },
    },
  },
  perCouple({ store, put, woman, isPregnant, index }) {
    const couple = store.get('eligibleCouple', woman.ecId);
    if (!couple) return;
    if (isPregnant) seedPregnancy(put, couple, index, index % 6 === 3);
    // One woman is still to be registered, and another's child has just been born.
    if (index === 0) relativeOf(put, couple, 'Anita', 'Raju', -6);
    if (index === 1) seedPregnancy(put, relativeOf(put, couple, 'Savita', 'Manoj', -210), index, true);
  },
};

/** A young couple in the same household, whose wife was found pregnant some days from today. */
function relativeOf(put: Put, couple: Row, wife: string, husband: string, found: number): Row {
  const { familyMbrId, hofName, religionId, casteId, mobNo, year } = couple;
  const surname = String(couple.femaleName).split(' ').pop();
  const young = {
    femaleName: `${wife} ${surname}`,
    husbandName: `${husband} ${surname}`,
    aadharNo: String(Number(couple.aadharNo) + 11_000_000),
    dob: day(-8500),
    age: 23,
    isMarried: true,
    isHofHusband: false,
    marriageDate: day(-700),
  };
  const children = { survivingChild: 0, boyCount: 0, girlCount: 0 };
  const planning = { isPregnant: true, isFamilyPlanning: false, ecRegConMethodList: [] };
  const household = { familyMbrId, hofName, religionId, casteId, mobNo, year };
  const dates = { enrollmentDate: day(found), visitDate: day(found) };
  return put('eligibleCouple', { ...household, ...young, ...children, ...planning, ...dates }, 'approved');
}

/** Her registration and first antenatal visit, and where the pregnancy is over, her delivery. */
function seedPregnancy(put: Put, couple: Row, index: number, isOver: boolean): void {
  const { id: ecId, familyMbrId, femaleName, aadharNo, encrAadharNo } = couple;
  const { husbandName, religionId, casteId, dob, age, enrollmentDate, survivingChild } = couple;
  const lmpDate = day(isOver ? -290 : -120);
  const visitDate = day(80, lmpDate);
  const woman = { ecId, familyMbrId, femaleName, aadharNo, encrAadharNo, eddDate: day(280, lmpDate) };
  const body = { lmpDate, height: '152', weightKg: '48', weightGrm: '500' };

  const isAtRisk = index % 2 === 1 || index === 6;
  const person = { husbandName, religionId, casteId, dob, age, enrollmentDate, bloodGroupId: 3 };
  const before = { prevPregnancyNo: survivingChild, prevLiveBirthsNo: survivingChild };
  const risk = {
    pwStatus: isAtRisk ? 'High Risk' : 'Normal',
    pwSymptomList: [{ symptomId: isAtRisk ? ANAEMIA : NO_SYMPTOM }],
  };
  const registered = { ...woman, ...body, ...person, ...before, ...risk, visitDate, pregnancyWeeks: 11 };
  const { id: pwId } = put('pregnantWoman', registered, stageAt(index + 1));

  const ancDate = day(25, visitDate);
  const held = {
    ancNo: 1,
    pvisitDate: visitDate,
    visitDate: ancDate,
    ancDate,
    nextVisitDate: day(30, ancDate),
  };
  const answers = { isAborted: false, isAncDone: true, isPmsma: true, diabetic: false, fetalMoveId: 1 };
  const found = {
    systolic: '118',
    diastolic: '76',
    pwStatus: risk.pwStatus,
    ancSymptomList: risk.pwSymptomList,
  };
  const care = { instTypeId: 1, instId: 1, ancServiceReceivedList: [{ serviceReceivedId: 1 }] };
  put('anc', { ...woman, ...body, pwId, ...held, ...answers, ...found, ...care }, stageAt(index));
  if (!isOver) return;

  const place = { deliveryPlace: 'Institute', instTypeId: 1, govInstId: 2, privateInstName: '' };
  const outcome = { deliveryDate: day(-10), deliveryTypeId: 1, delOutcomeId: 1, deliveredOutcomeNo: 1 };
  put('delivery', { ...woman, pwId, visitDate, ...place, ...outcome });
}
