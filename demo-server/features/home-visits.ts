import { day, readDate, Refusal, type Call } from '../calls';
import type { DemoFeature } from '../feature';
import { nameOf, show } from '../kinds';
import { approvalStates, both, table } from '../lists';
import { recordById } from '../records';
import { birthOf, type Put, type Stage } from '../seeding';
import { list, type Fields, type Row, type Store } from '../store';

import { ageInDays, childrenOf, hasDied } from './shared';

// Home visits to newborns (HBNC) and young children (HBYC). The forms know the questions by their ids.
const homeVisitQuestions = table(
  'id quesGrpId fieldType ques quesHn',
  `1 | 1 | Textbox | How many times did the mother eat in 24 hours? | माँ ने 24 घंटे में कितनी बार खाना खाया?
  2 | 1 | Radio Button | Is the mother bleeding too much? | क्या माँ को बहुत ज़्यादा खून जा रहा है?
  3 | 1 | Textbox | How many pads did she change in a day? | दिन में कितने पैड बदले?
  4 | 1 | Dropdown | How is the baby kept warm? | बच्चे को गरम कैसे रखा जा रहा है?
  5 | 1 | Textbox | How many times was the baby breastfed in 24 hours? | 24 घंटे में बच्चे को कितनी बार दूध पिलाया?
  6 | 1 | Radio Button | Does the baby cry all the time? | क्या बच्चा लगातार रोता है?
  7 | 1 | Textbox | How many times did the baby pass urine? | बच्चे ने कितनी बार पेशाब की?
  9 | 2 | Textbox | Temperature of the mother | माँ का तापमान
  10 | 2 | Radio Button | Does the mother have fever? | क्या माँ को बुखार है?
  11 | 2 | Radio Button | Does the discharge smell bad? | क्या सफ़ेद पानी से बदबू आती है?
  12 | 2 | Radio Button | Does she speak strangely or have fits? | क्या माँ अजीब बात करती है या दौरे आते हैं?
  13 | 2 | Radio Button | Is there too little milk? | क्या दूध कम आ रहा है?
  14 | 2 | Radio Button | Are the nipples cracked? | क्या निप्पल में दरार है?
  15 | 2 | Radio Button | Are the breasts hard and painful? | क्या स्तन कड़े और दर्द वाले हैं?
  16 | 2 | Radio Button | Does she take her iron tablets? | क्या माँ आयरन की गोली खा रही है?
  17 | 2 | Radio Button | Does she take her calcium tablets? | क्या माँ कैल्शियम की गोली खा रही है?
  18 | 2 | Radio Button | Was the mother referred? | क्या माँ को रेफ़र किया?
  19 | 3 | Radio Button | Are the baby's eyes swollen or with pus? | क्या बच्चे की आँखों में सूजन या मवाद है?
  20 | 3 | Textbox | Weight of the baby in grams | बच्चे का वज़न (ग्राम में)
  22 | 3 | Textbox | Temperature of the baby | बच्चे का तापमान
  23 | 3 | Radio Button | Is there pus on the skin? | क्या त्वचा पर मवाद वाले दाने हैं?
  25 | 3 | Radio Button | Are there cracks in the folds of the skin? | क्या त्वचा की सिलवटों में दरार है?
  26 | 3 | Radio Button | Are eyes or skin yellow? | क्या आँखें या त्वचा पीली है?
  27 | 3 | Radio Button | Is the navel dry and clean? | क्या नाभि सूखी और साफ़ है?
  28 | 3 | Radio Button | Were the vaccines at birth given? | क्या जन्म के टीके लगे?
  29 | 4 | Radio Button | Are all limbs limp? | क्या हाथ-पैर ढीले हैं?
  30 | 4 | Radio Button | Does the baby drink less or not at all? | क्या बच्चा कम दूध पी रहा है या बिल्कुल नहीं?
  31 | 4 | Radio Button | Is the cry weak or absent? | क्या रोना धीमा है या बंद है?
  32 | 4 | Radio Button | Is the belly swollen, or does the baby vomit? | क्या पेट फूला है या बच्चा उल्टी करता है?
  33 | 4 | Radio Button | Is the baby cold to the touch? | क्या बच्चा छूने पर ठंडा लगता है?
  34 | 4 | Radio Button | Is the chest drawn in? | क्या साँस लेते समय छाती धँसती है?
  35 | 4 | Radio Button | Is there pus on the navel? | क्या नाभि में मवाद है?
  36 | 4 | Textbox | Number of danger signs | खतरे के लक्षणों की संख्या
  37 | 4 | Radio Button | Was the baby referred? | क्या बच्चे को रेफ़र किया?
  108 | 4 | Dropdown | Where was the baby referred to? | बच्चे को कहाँ रेफ़र किया?
  109 | 4 | Radio Button | Was the mother referred for infection? | क्या माँ को इन्फ़ेक्शन के लिए रेफ़र किया?
  110 | 4 | Dropdown | Where was the mother referred to? | माँ को कहाँ रेफ़र किया?
  38 | 5 | Radio Button | Weight below 1,800 grams | वज़न 1,800 ग्राम से कम
  39 | 5 | Radio Button | Born before 8 months and 14 days | 8 महीने 14 दिन से पहले जन्म
  40 | 5 | Radio Button | Cannot drink | दूध नहीं पी पा रहा
  41 | 5 | Radio Button | Birth defect | जन्म से कोई कमी
  42 | 5 | Radio Button | Yellow skin after 14 days | 14 दिन के बाद पीलिया
  43 | 5 | Radio Button | Bleeding | खून बहना
  44 | 5 | Radio Button | Other reason | दूसरा कारण
  45 | 6 | Radio Button | Only breast milk for 6 months | 6 महीने तक सिर्फ़ माँ का दूध
  46 | 6 | Radio Button | Keeping the baby warm | बच्चे को गरम रखना
  47 | 6 | Radio Button | Care of the navel | नाभि की देखभाल
  48 | 6 | Radio Button | Food for the mother | माँ का खानपान
  49 | 6 | Radio Button | Spacing between births | दो बच्चों में अंतर
  50 | 7 | Radio Button | Washing hands | हाथ धोना
  51 | 7 | Radio Button | Holding the baby for breastfeeding | दूध पिलाते समय सही पकड़
  52 | 7 | Radio Button | Skin to skin care | कंगारू देखभाल
  53 | 7 | Radio Button | Wrapping the baby | बच्चे को लपेटना
  54 | 7 | Radio Button | Pressing out milk | दूध निकालना
  55 | 7 | Radio Button | Taking the temperature | तापमान लेना
  56 | 7 | Radio Button | Mixing ORS | ओआरएस घोल बनाना
  58 | 8 | Radio Button | Money for the delivery received | प्रसव की राशि मिली
  59 | 8 | Radio Button | Birth certificate received | जन्म प्रमाण पत्र मिला
  60 | 8 | Radio Button | Registered at the anganwadi | आंगनवाड़ी में नाम लिखा गया
  61 | 1 | Radio Button | Is the child breastfed? | क्या बच्चा माँ का दूध पीता है?
  62 | 1 | Radio Button | Does the child eat other food? | क्या बच्चा ऊपर का खाना खाता है?
  63 | 1 | Textbox | How many meals a day? | दिन में कितनी बार खाना?
  64 | 1 | Radio Button | Is iron syrup given? | क्या आयरन सिरप दिया जाता है?
  65 | 1 | Radio Button | Is ORS in the house? | क्या घर में ओआरएस है?
  66 | 1 | Radio Button | Was the child ill since the last visit? | क्या पिछली भेंट के बाद बच्चा बीमार हुआ?
  67 | 1 | Radio Button | Diarrhoea | दस्त
  68 | 1 | Radio Button | Cough or fast breathing | खाँसी या तेज़ साँस
  69 | 1 | Radio Button | Fever | बुखार
  70 | 1 | Radio Button | Was the child referred? | क्या बच्चे को रेफ़र किया?
  71 | 1 | Radio Button | Was the child weighed? | क्या बच्चे का वज़न लिया?
  73 | 1 | Dropdown | Colour on the weight chart | वज़न चार्ट में रंग
  74 | 1 | Radio Button | Was the length measured? | क्या लंबाई नापी?
  76 | 1 | Dropdown | Colour on the length chart | लंबाई चार्ट में रंग
  77 | 1 | Radio Button | Are all vaccines for the age given? | क्या उम्र के सब टीके लगे?
  78 | 1 | Radio Button | Was vitamin A given? | क्या विटामिन ए दिया?
  79 | 1 | Radio Button | Does the child play and talk for its age? | क्या बच्चा उम्र के हिसाब से खेलता-बोलता है?
  80 | 1 | Radio Button | Are hands washed before feeding? | क्या खिलाने से पहले हाथ धोते हैं?
  81 | 1 | Radio Button | Does the mother use a contraceptive? | क्या माँ गर्भनिरोधक अपनाती है?
  82 | 1 | Radio Button | Does the child sleep under a net? | क्या बच्चा मच्छरदानी में सोता है?
  83 | 1 | Radio Button | Does the child go to the anganwadi? | क्या बच्चा आंगनवाड़ी जाता है?
  84 | 1 | Radio Button | Was the mother advised? | क्या माँ को सलाह दी?`,
).map((question): Fields => {
  const isYoungChild = Number(question.id) >= 61 && Number(question.id) <= 84;
  return {
    ...question,
    quesFor: isYoungChild ? 'HBYC' : 'HBNC',
    isMandatory: Number(question.quesGrpId) <= 5,
  };
});

/** Days of life on which a child is visited; the last five belong to the young-child visits. */
export const visitDays = (isHighRisk: boolean) => [
  isHighRisk ? 2 : 1,
  3,
  7,
  14,
  21,
  28,
  42,
  90,
  180,
  270,
  365,
  455,
];

// 1 both are alive, 3 the mother is not alive, 4 the child is not alive.
const visitedStatuses = [1, 3, 4];

const homeVisitDays = [false, true]
  .flatMap((isHighRisk) =>
    visitedStatuses.flatMap((hvStatusId) =>
      visitDays(isHighRisk)
        .filter((day) => hvStatusId !== 4 || day <= 42)
        .map((day) => ({ visitDays: day, visitFor: day > 42 ? 'HBYC' : 'HBNC', hvStatusId, isHighRisk })),
    ),
  )
  .map((row, index) => ({ id: index + 1, ...row }));

const homeVisitMapping = () =>
  [1, 2, 3, 7, 14, 21, 28, 42, 90, 180, 270, 365, 455]
    .flatMap((days) =>
      visitedStatuses.flatMap((hvStatusId) =>
        homeVisitQuestions
          .filter(({ quesFor }) => (quesFor === 'HBYC') === days > 42)
          .map((question) => ({ quesId: question.id, days, hvStatusId })),
      ),
    )
    .map((row, index) => ({ id: index + 1, ...row }));

const lists = {
  getVisitSupervised: both(
    'roleName',
    `Korvel Sathi | कोरवेल साथी
    ANM | एएनएम
    CHO | सीएचओ
    BAF | बीएएफ
    Medical officer | मेडिकल ऑफ़िसर
    Anganwadi supervisor | आंगनवाड़ी सुपरवाइज़र
    Other | अन्य
    Nobody | कोई नहीं`,
  ),
  getAllHomeVisitQuestions: homeVisitQuestions,
  getAllHomeVisitDays: homeVisitDays,
  getAllHomeVisitMapping: homeVisitMapping,
  getAllHomeVisitQuestionsGroup: both(
    'quesGrp',
    `Questions to mother | माँ से सवाल
    Mother's check-up | माँ की जाँच
    Child's check-up | बच्चे की जाँच
    Diagnosis of infection | संक्रमण की पहचान
    Referral | रेफ़र
    Counselling | सलाह
    Demonstration | करके दिखाना
    Governmental benefits | सरकारी लाभ`,
  ),
  getAllHomeVisitStatus: both(
    'hvStatus',
    `Mother and child are alive | माँ और बच्चा जीवित हैं
    High risk | ज़्यादा जोखिम
    Mother is not alive | माँ जीवित नहीं
    Child is not alive | बच्चा जीवित नहीं
    Neither is alive | दोनों जीवित नहीं`,
  ),
  getAllMissedReasons: table(
    'Id reason reasonHn',
    `1 | Family was away | परिवार बाहर था
    2 | Mother is with her parents | माँ मायके में है
    3 | I was ill | मैं बीमार थी
    4 | Other | अन्य`,
  ),
  getAllWarmTypes: both(
    'warmType',
    'Skin to skin | माँ की छाती से लगाकर\nBlanket | कंबल\nCap and socks | टोपी और मोजे\nWarm room | गरम कमरा',
  ),
  getAllGovtInstitutes: both(
    'govInstitute',
    `Health and wellness centre | हेल्थ एंड वेलनेस सेंटर
    Primary health centre | प्राथमिक स्वास्थ्य केंद्र
    Community health centre | सामुदायिक स्वास्थ्य केंद्र
    District hospital | ज़िला अस्पताल
    Newborn care unit | नवजात देखभाल इकाई
    Nutrition centre | पोषण पुनर्वास केंद्र
    Other | अन्य`,
  ),
};

const isClosedByVisit = (store: Store, birth: Row) =>
  store.all('homeVisit').some((visit) => Number(visit.childId) === birth.id && visit.isCaseCloser === true);
const isCaseClosed = (store: Store, birth: Row) => isClosedByVisit(store, birth) || hasDied(store, birth);

const dateOf = (birth: Row, days: number) => day(days, readDate(birth.dob)?.toISOString());
/** The first day of life in a child's plan that is still to come. */
const dayToCome = (birth: Row) =>
  visitDays(birth.isHighRisk === true).find((days) => dateOf(birth, days) > day());

/** A child's home visits, planned from its birth and joined with those that were held. */
function schedule(store: Store, birth: Row): Fields[] {
  const visits = store.all('homeVisit').filter((visit) => Number(visit.childId) === birth.id);
  const isHighRisk = birth.isHighRisk === true;
  const isClosed = isCaseClosed(store, birth);
  const last = visits.filter((visit) => visit.hvStatusId).at(-1);
  const isDone = (days: number) => visits.some((one) => Number(one.visitDays) === days && !one.isPlanned);
  // The next visit is open before its day: she may know beforehand that she will miss it.
  const next = visitDays(isHighRisk).find((days) => !isDone(days));
  const toCome = dayToCome(birth);
  return visitDays(isHighRisk).map((days, index) => {
    const visit = visits.find((one) => Number(one.visitDays) === days);
    const isVisitDone = visit !== undefined && visit.isPlanned !== true;
    const state = approvalStates.find((one) => isVisitDone && one.id === visit.approvedLevelId);
    const visitDate = dateOf(birth, days);
    return {
      id: visit?.id ?? birth.id * 100 + index,
      childId: birth.id,
      visitNo: index + 1,
      visitDays: days,
      visitDate,
      hvStatusId: last?.hvStatusId ?? 1,
      isHighRisk,
      isVisitDone,
      approvalState: state?.approvalState ?? null,
      approvalStateHn: state?.approvalStateHn ?? null,
      isVisitAllowed: !isVisitDone && !isClosed && (visitDate <= day() || (days === next && days === toCome)),
    };
  });
}

function childRow(call: Call, birth: Row): Fields {
  const { store } = call;
  const visits = schedule(store, birth);
  const held = visits.filter((visit) => visit.isVisitDone);
  const newborn = held.filter((visit) => Number(visit.visitDays) <= 42);
  const young = held.length - newborn.length;
  const isCaseCloser = isCaseClosed(store, birth);
  // The phone sorts the children by this number: to 42 the newborn visits, above the young child's, 56 is the end.
  const isYoung = young > 0 || ageInDays(birth) >= 90;
  const totalVisits = isYoung ? Math.min(56, 43 + young * 3) : Number(newborn.at(-1)?.visitDays ?? 0);
  const owner = show('birth', birth, call);
  return {
    childId: birth.id,
    childName: birth.childName,
    childDOB: birth.dob,
    familyMbrId: birth.familyMbrId,
    motherName: birth.motherName,
    motherAadhaar: birth.motherAadhaar,
    motherMobNo: birth.mobNo,
    korvelId: owner.korvelId,
    korvelName: owner.korvelName,
    totalVisits,
    visitDone: held.length,
    isCaseCloser,
    nextVisit: (!isCaseCloser && visits.find((visit) => !visit.isVisitDone)?.visitDate) || null,
    birthType: birth.isHighRisk ? 'High Risk' : 'Normal',
    birthTypeHn: birth.isHighRisk ? 'ज़्यादा जोखिम' : 'सामान्य',
    hvDays: visits,
  };
}

const isBornAlive = (birth: Fields) =>
  !list(birth.birthStatusList).some((status) => Number(status.birthStatusId) === 6);

const NOT_FILLED = 18;
const kindOf = (days: number) => (days > 42 ? 'HBYC' : 'HBNC');

const warm = JSON.stringify([{ id: 2, answer: 'Blanket' }]);
const typed: Record<number, string> = {
  1: '3',
  3: '2',
  4: warm,
  5: '8',
  7: '6',
  9: '98.4',
  22: '98.6',
  36: '0',
  63: '4',
};
const answeredYes = [16, 17, 27, 28, 45, 46, 50, 58, 61, 62, 77];
const followUps = [67, 68, 69, 70, 73, 76, 108, 110];

/** Enters the visit of a day on which all was well. */
function putVisit(put: Put, birth: Row, days: number, stage: Stage, more: Fields = {}): void {
  const isHighRisk = birth.isHighRisk === true;
  const weightGram = Number(birth.brWeightGram) + days * 20;
  const homeVisitDetails = lists.getAllHomeVisitQuestions
    .filter(({ id, quesFor }) => quesFor === kindOf(days) && !followUps.includes(Number(id)))
    .map(({ id }) => ({
      quesId: id,
      answer: id === 20 ? weightGram : (typed[Number(id)] ?? answeredYes.includes(Number(id))),
      remarks: null,
    }));
  const visit = {
    childId: birth.id,
    familyMbrId: birth.familyMbrId,
    visitNo: visitDays(isHighRisk).indexOf(days) + 1,
    visitDays: days,
    visitDate: day(days, readDate(birth.dob)?.toISOString()),
    hvStatusId: 1,
    isHighRisk,
    isHVMissed: false,
    isMotherLive: true,
    isChildLive: true,
    isCaseCloser: false,
    isAwcPresent: true,
    supervisedById: 8,
    weightGram: days > 42 ? null : weightGram,
    homeVisitDetails,
  };
  put('homeVisit', { ...visit, ...more }, stage);
}

/** Children whose visits before today were all made. The last one's case is closed. */
const children: [child: string, mother: string, age: number, isHighRisk?: boolean][] = [
  ['Gudiya', 'Savita Dhruw', 1],
  ['Kanha', 'Anita Sori', 28],
  ['Pari', 'Durga Mandavi', 90],
  ['Golu', 'Hemlata Nag', 3, true],
  ['Tara', 'Basanti Korram', 50],
  ['Monu', 'Urmila Salam', 90],
];

export const homeVisitsDemo: DemoFeature = {
  lists,
  kinds: {
    homeVisit: {
      save: 'saveHomeVisit',
      lists: ['getHomeVisitListById'],
      needs: ['childId'],
      refers: { childId: ['birth'] },
      once: ['childId', 'visitDays'],
      complete(visit, store) {
        const birth = store.get('birth', visit.childId);
        const toCome = birth && dayToCome(birth);
        // Else she could report the whole plan at once.
        if (visit.isHVMissed === true && toCome && Number(visit.visitDays) > toCome) {
          throw new Refusal('An earlier visit is still to come.', 'इससे पहले की भेंट का दिन अभी नहीं आया है।');
        }
        return {
          isPlanned: false,
          ...(visit.isHVMissed === true && { approvedLevelId: NOT_FILLED }),
          homeVisitDetails: list(visit.homeVisitDetails).map((entry) => ({
            ...entry,
            answer: String(entry.answer),
            quesFor: kindOf(Number(visit.visitDays)),
          })),
        };
      },
      show(visit, store) {
        const birth = store.get('birth', visit.childId);
        return {
          childName: birth?.childName,
          childDOB: birth?.dob,
          motherName: birth?.motherName,
          motherMobNo: birth?.mobNo,
          ...nameOf(lists.getAllHomeVisitStatus, visit.hvStatusId, 'hvStatus', 'hvStatusHn'),
          ...nameOf(lists.getAllMissedReasons, visit.hvReasonId, 'reason', 'reasonHn'),
          isCaseCloser: !!birth && isClosedByVisit(store, birth),
        };
      },
    },
  },
  answers: {
    getChildListById: (call) =>
      childrenOf(call)
        .filter(isBornAlive)
        .map((birth) => {
          const { hvDays: _days, ...row } = childRow(call, birth);
          return row;
        }),
    getChildDetailById: (call) => childRow(call, recordById(call, 'birth', call.body.childId)),
    getHomeVisitListByChildId: (call) => {
      const birth = recordById(call, 'birth', call.id);
      const visits = call.store.all('homeVisit').filter((visit) => Number(visit.childId) === birth.id);
      return visits
        .filter((visit) => visit.isPlanned !== true)
        .map((visit) => show('homeVisit', visit, call));
    },
  },
  perCouple({ store, put, woman, index }) {
    const birth = birthOf(store, woman);
    if (!birth) return;
    putVisit(put, birth, visitDays(birth.isHighRisk === true)[0]!, index % 2 === 1 ? 'new' : 'approved');
  },
  perWorker({ store, worker, put }) {
    if (worker.userCode !== '61000001' && worker.userCode !== '62000001') return;
    const like = store.all('birth').find((one) => one.userCode === worker.userCode && !one.isHighRisk);
    for (const [place, [childName, motherName, age, isHighRisk = false]] of children.entries()) {
      const digits = String(worker.id * 100 + place).padStart(6, '0');
      const mother = {
        motherName,
        motherAadhaar: `700077${digits}`,
        mobNo: `9877${digits}`,
        motherRegNo: null,
        ecId: null,
      };
      const brWeightGram = isHighRisk ? 1750 : 2600;
      const child = { childName, genderId: place % 2 === 0 ? 2 : 1, dob: day(-age), visitDate: day(-age) };
      const weight = { isHighRisk, brWeightGram, brWeightKg: brWeightGram / 1000 };
      const birth = put('birth', { ...like, ...mother, ...child, ...weight }, 'approved');
      for (const days of visitDays(isHighRisk)) if (days < age) putVisit(put, birth, days, 'approved');
      const closing = { isChildLive: false, isCaseCloser: true, hvStatusId: 4, homeVisitDetails: [] };
      if (place === children.length - 1) putVisit(put, birth, age, 'approved', closing);
    }
  },
};
