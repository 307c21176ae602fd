import { both, table } from './lists';
import type { Fields, Value } from './store';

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

// 1 mother and child are well, 3 the mother is not alive, 4 the child is not alive.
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

const hbycQuestions = both(
  'quesName',
  `Children due for a visit | जिन बच्चों की भेंट होनी थी
  Children visited | जिन बच्चों की भेंट हुई
  Children breastfed | माँ का दूध पीने वाले बच्चे
  Children who began other food | ऊपर का खाना शुरू करने वाले बच्चे
  Children with iron syrup | आयरन सिरप पाने वाले बच्चे
  Families with ORS | ओआरएस रखने वाले परिवार
  Children fully immunised for their age | उम्र के सब टीके लगे बच्चे
  Children weighed | जिन बच्चों का वज़न लिया
  Underweight children | कम वज़न वाले बच्चे
  Severely underweight children | बहुत कम वज़न वाले बच्चे
  Children found with delayed development | विकास में देरी वाले मिले बच्चे
  Children referred for delayed development | विकास में देरी पर रेफ़र किए बच्चे
  Korvels who made these visits | ये भेंट करने वाली कोरवेल`,
);

// The worker's diary: groups 1 and 2 belong to the cluster meeting, 3 to the health centre's, 4 to the block's.
export const headerQuestions = table(
  'id quesGrpId fieldType quesName quesNameHn',
  `1 | 1 | Radio Button | Were the home visits of the month held? | क्या महीने की गृह भेंट हुई?
  2 | 1 | Radio Button | Were all deliveries reported? | क्या सब प्रसव बताए गए?
  3 | 1 | Radio Button | Is the drug kit complete? | क्या दवा किट पूरी है?
  7 | 1 | Radio Button | Did a mother die this month? | क्या इस महीने किसी माँ की मृत्यु हुई?
  8 | 1 | Radio Button | Did a child die this month? | क्या इस महीने किसी बच्चे की मृत्यु हुई?
  11 | 2 | Radio Button | Did the Korvel Sathi look at the diary? | क्या कोरवेल साथी ने डायरी देखी?
  12 | 2 | Radio Button | Was a family visited together? | क्या साथ में किसी परिवार से मिले?
  13 | 2 | Textbox | Score | अंक
  21 | 3 | Radio Button | Was the due list made? | क्या ड्यू लिस्ट बनी?
  22 | 3 | Radio Button | Were the high-risk women discussed? | क्या जोखिम वाली महिलाओं पर बात हुई?
  23 | 3 | Textbox | Is any family refusing vaccines? | क्या कोई परिवार टीके से मना कर रहा है?
  31 | 4 | Radio Button | Did the medical officer take part? | क्या मेडिकल ऑफ़िसर आए?
  32 | 4 | Number Picker | Number of patients brought along | साथ लाए मरीज़ों की संख्या
  33 | 4 | Textbox | What was decided? | क्या तय हुआ?`,
);

// The risk checklist. The form picks its controls by these numbers.
export const cbacQuestions = table(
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

/** Answers to the methods that hand out questions and their choices, by the method's name. */
export const questionLists: Record<string, Value | (() => Value)> = {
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
    `Mother and child are well | माँ और बच्चा ठीक हैं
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
  getAllHbycQuestions: hbycQuestions,
  getAllHeaderQuestions: headerQuestions,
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

export const cbacPart = (part: number) => cbacQuestions.filter((question) => question.partId === part);
export const cbacGroup = (group: number) => cbacQuestions.filter((question) => question.subPartId === group);
