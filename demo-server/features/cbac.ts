import { day, readDate, type Call } from '../calls';
import type { DemoFeature } from '../feature';
import { show } from '../kinds';
import { both, table } from '../lists';
import { recordAnswers, recordsOf } from '../records';
import { userOf, workersOf } from '../rights';
import { reportMonth } from '../seeding';
import { list, type Fields, type Row, type Store, type Value } from '../store';

import { isVisible, membersOf, same, years } from './shared';

// The questions of the risk checklist. The form picks their controls by these numbers.
const cbacQuestions = table(
  'queNo partId subPartId answerType score genderId question questionHn',
  `1 | 1 | | dropdown | 0 | | What is your age? | आपकी उम्र क्या है?
  2 | 1 | | dropdown | 0 | | Do you smoke or use tobacco? | क्या आप बीड़ी-सिगरेट या तंबाकू लेते हैं?
  3 | 1 | | boolean | 1 | | Do you drink alcohol every day? | क्या आप रोज़ शराब पीते हैं?
  4 | 1 | | dropdown | 0 | | Measurement of the waist | कमर का नाप
  5 | 1 | | boolean | 1 | | Do you exercise less than 150 minutes a week? | क्या आप हफ़्ते में 150 मिनट से कम कसरत करते हैं?
  6 | 1 | | boolean | 2 | | Has anyone in the family high blood pressure, sugar or heart disease? | क्या परिवार में किसी को बीपी, शुगर या दिल की बीमारी है?
  7 | 2 | 1 | boolean | 0 | | Shortness of breath | साँस फूलना
  8 | 2 | 1 | boolean | 0 | | Cough for more than two weeks | दो हफ़्ते से ज़्यादा खाँसी
  9 | 2 | 1 | boolean | 0 | | Blood in the sputum | बलगम में खून
  10 | 2 | 1 | boolean | 0 | | Fever for more than two weeks | दो हफ़्ते से ज़्यादा बुखार
  11 | 2 | 1 | boolean | 0 | | Loss of weight | वज़न घटना
  12 | 2 | 1 | boolean | 0 | | Numb patch on the skin | त्वचा पर सुन्न दाग
  13 | 2 | 1 | boolean | 0 | | Mouth does not open fully | मुँह पूरा नहीं खुलता
  30 | 2 | 2 | boolean | 0 | 2 | Lump in the breast | स्तन में गाँठ
  31 | 2 | 2 | boolean | 0 | 2 | Bleeding between periods | माहवारी के बीच खून आना
  32 | 2 | 2 | boolean | 0 | 2 | Bad smelling discharge | बदबूदार सफ़ेद पानी
  40 | 2 | 3 | boolean | 0 | | Do you need help with everyday things? | क्या रोज़ के काम में मदद चाहिए?
  41 | 2 | 3 | boolean | 0 | | Do you forget names of your family? | क्या आप घरवालों के नाम भूल जाते हैं?
  57 | 3 | | multiselect | 0 | | Which fuel is used for cooking? | खाना किस ईंधन से बनता है?
  58 | 3 | | multiselect | 0 | | What are you exposed to at work? | काम में आपका सामना किससे होता है?
  59 | 4 | | dropdown | 0 | | Little interest or pleasure in doing things? | क्या काम में मन नहीं लगता?
  60 | 4 | | dropdown | 0 | | Feeling down or hopeless? | क्या उदासी या निराशा रहती है?`,
);

export const cbacPart = (part: number) => cbacQuestions.filter((question) => question.partId === part);

export const cbacGroup = (group: number) => cbacQuestions.filter((question) => question.subPartId === group);

const lists = {
  getAllCbacQuestions: cbacQuestions,
  getMasterAgeGroup: table(
    'age ageHn score',
    '0 to 29 years | 0 से 29 साल | 0\n30 to 39 years | 30 से 39 साल | 1\n40 to 49 years | 40 से 49 साल | 2\n50 to 59 years | 50 से 59 साल | 3\nOver 59 years | 59 साल से ज़्यादा | 4',
  ),
  getAllCbacDepress: table(
    'depressName depressNameHn score',
    'Not at all | बिल्कुल नहीं | 0\nSeveral days | कुछ दिन | 1\nMore than half the days | आधे से ज़्यादा दिन | 2\nNearly every day | लगभग रोज़ | 3',
  ),
  getCbacgutkaorKhaini: table(
    'consumeType consumeTypeHn score partId answerType',
    'Never | कभी नहीं | 0 | 1 | dropdown\nSometimes | कभी-कभी | 1 | 1 | dropdown\nEvery day | रोज़ | 2 | 1 | dropdown',
  ),
  getCbacMeasureMentofWaist: table(
    'measurement measurementHn score',
    '80 cm or less | 80 सेमी या कम | 0\n81 to 90 cm | 81 से 90 सेमी | 1\nMore than 90 cm | 90 सेमी से ज़्यादा | 2',
  ),
  getCbacCookingFuelQuests: both('fuelName', 'Firewood | लकड़ी\nCow dung | गोबर के कंडे\nCoal | कोयला\nGas | गैस'),
  getCbacOcupationExpQuests: table(
    'occupationalExposureName occupationalExposureNameHn score',
    'Burning of crop waste | फ़सल के अवशेष जलाना | 0\nSmoke of a factory | कारखाने का धुआँ | 0\nDust | धूल | 0\nNone | कोई नहीं | 0',
  ),
  getCbacCounsellingQuests: table(
    'counselling',
    `In case of individual answers Yes to any one of the above-mentioned symptoms, refer the patient immediately to the nearest facility where a Medical Officer is available
    Every individual needs to be screened irrespective of their scores.
    PHQ 2: Anyone with total score greater than 3 should be referred to CHO/ MO (PHC/UPHC)`,
  ),
};

const household = (store: Store, familyMbrId: Value) =>
  store.all('familyMember').filter(({ familyId }) => same(familyId, familyMbrId));

/** The member whom a checklist is about. It names only the family: the Aadhaar number or the birthday tells. */
function memberOf(record: Fields, store: Store): Row | undefined {
  const members = household(store, record.familyMbrId);
  return (
    members.find(({ aadharNo }) => aadharNo && same(aadharNo, record.aadharNo)) ??
    members.find(({ dob, genderId }) => dob === record.dob && same(genderId, record.genderId))
  );
}

const families = (call: Call): Fields[] => {
  const user = userOf(call, call.query.userCode);
  return workersOf(call.store, user)
    .flatMap((worker) => recordsOf(call.store, 'family', worker))
    .map((family) => ({ ...show('family', family, call), familyId: family.familyMbrId }));
};

const isTrue = (flag: Value) => String(flag) === 'true';

/** The method and the position of the chosen option, by the number of the question. */
const chosen: Record<number, [method: keyof typeof lists, place: number]> = {
  1: ['getMasterAgeGroup', 1],
  2: ['getCbacgutkaorKhaini', 1],
  4: ['getCbacMeasureMentofWaist', 0],
  57: ['getCbacCookingFuelQuests', 0],
  58: ['getCbacOcupationExpQuests', 2],
  59: ['getAllCbacDepress', 1],
  60: ['getAllCbacDepress', 0],
};

function answered(question: Fields, ageGroup: number): Fields {
  const queNo = Number(question.queNo);
  const row = { ...question, id: 0, questionId: queNo };
  const [method, place] = chosen[queNo] ?? [];
  if (!method) return { ...row, answer: String(queNo === 5), score: queNo === 5 ? 1 : 0 };
  const option = lists[method][queNo === 1 ? ageGroup : (place ?? 0)];
  return question.answerType === 'multiselect'
    ? { ...row, answer: JSON.stringify([option]), score: 0 }
    : { ...row, answer: JSON.stringify(option), score: option?.score };
}

function checklistOf(member: Row, daysAgo: number): Fields {
  const { familyId, aadharNo, mobNo, dob, genderId, isHof } = member;
  const age = years(dob) ?? 0;
  const cbacDetailsList = cbacQuestions.map((one) => answered(one, Math.min(4, Math.floor(age / 10) - 2)));
  const score = (part: number) =>
    cbacDetailsList.filter(({ partId }) => partId === part).reduce((sum, row) => sum + Number(row.score), 0);
  const visitDate = day(-daysAgo);
  const { fnYearId, monthId } = reportMonth(readDate(visitDate)!);
  return {
    familyId,
    familyMbrId: familyId,
    aadharNo,
    mobNo,
    dob,
    age,
    genderId,
    isHof,
    visitDate,
    fnYearId,
    monthId,
    isFollowup: false,
    cbacDetailsList,
    partAScore: score(1),
    partBScore: score(2),
    partCScore: score(3),
    partDScore: score(4),
  };
}

export const cbacDemo: DemoFeature = {
  lists,
  kinds: {
    cbac: {
      save: 'saveCbacFamilyReg',
      lists: ['getAllCBACByVillage'],
      complete: (record, store) => ({
        bnfName: memberOf(record, store)?.name ?? record.bnfName,
        visitNo: record.visitNo ?? 1,
        cbacNo: record.cbacNo || 300000 + record.id,
        isHof: isTrue(record.isHof),
        isStateHltInsScheme: isTrue(record.isStateHltInsScheme),
        isDisability: isTrue(record.isDisability),
      }),
      reply: () => null,
    },
  },
  answers: {
    saveCbacFamilyReg(call) {
      if (!('nameofkorvel' in call.body)) return recordAnswers().saveCbacFamilyReg?.(call);
      // The form with named fields has no rows of answers: it is kept apart, and its list tells only whose it is.
      const { userCode } = userOf(call, call.body.workForUserCode || call.query.userCode);
      const { id: _id, ...values } = call.body;
      const known = call.store.get('cbacFixedForms', call.body.id);
      const own = known?.userCode === userCode ? known : undefined;
      return { id: call.store.put('cbacFixedForms', { ...own, ...values, userCode }).id };
    },
    getAllCBACByVillage(call) {
      const rows = list(recordAnswers().getAllCBACByVillage?.(call) as Value);
      const { userCode } = userOf(call, call.query.userCode);
      const fixed = call.store.all('cbacFixedForms').filter((one) => one.userCode === userCode);
      const told = fixed.map(({ id, name, familyMbrId, dob, visitDate }) => ({
        id,
        bnfName: name,
        familyMbrId,
        dob,
        visitDate,
        userCode,
        cbacDetailsList: [],
      }));
      return [...rows, ...told];
    },
    getCbacFamilyListById: families,
    getCbacFamilyDetailsList: families,
    getCbacHeadMemberList(call) {
      const records = call.store.all('cbac').filter(({ familyMbrId }) => same(familyMbrId, call.id));
      return membersOf(call, call.id).map((member) => ({
        ...member,
        familyMbrId: member.familyId,
        approvedLevelId: records.findLast((one) => memberOf(one, call.store)?.id === member.id)
          ?.approvedLevelId,
      }));
    },
    getCbacAllQuestionList: ({ id }) => cbacPart(Number(id)),
    getCbacGroupQuestnsubQuests: ({ id }) => cbacGroup(Number(id)),
    getFollowUpByCBACId: (call) => {
      const record = call.store.get('cbac', call.id);
      const latest = call.store.all('cbac').findLast((one) => record && one.cbacNo === record.cbacNo);
      return latest && isVisible(call, latest) ? show('cbac', latest, call) : {};
    },
  },
  perWorker({ store, worker, put }) {
    const [first, second] = recordsOf(store, 'family', worker).filter((one) => one.approvedLevelId === 8);
    if (!first || !second) return;
    const [head] = household(store, first.familyMbrId);
    const [, wife] = household(store, second.familyMbrId);
    const name = `Aarti ${String(first.name).split(' ')[1]}`;
    const daughter = { name, dob: day(-8 * 365), genderId: 2, isHof: false };
    put('familyMember', { ...daughter, familyId: first.familyMbrId }, 'approved');
    if (wife) put('cbac', checklistOf(wife, 60), 'approved');
    if (head) put('cbac', checklistOf(head, 9));
  },
};
