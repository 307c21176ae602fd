import type { Fields, Value } from './store';

const valueOf = (text: string): Value => {
  if (text === '') return null;
  if (text === 'true' || text === 'false') return text === 'true';
  return /^\d+$/.test(text) ? Number(text) : text;
};

/**
 * A list written as lines, its columns divided by "|". Where no column is an id, the lines are numbered.
 * An entry that has a Hindi name is also a choice of a pick list: it carries both names as its labels.
 */
export function table(columns: string, lines: string): Fields[] {
  const names = columns.split(' ');
  const hindi = names.findIndex((name) => name.endsWith('Hn'));
  return lines
    .trim()
    .split('\n')
    .map((line, index) => {
      const values = line.split('|').map((text) => valueOf(text.trim()));
      const id = names.some((name) => name.toLowerCase() === 'id') ? {} : { id: index + 1 };
      const labels = hindi > 0 ? { label: values[hindi - 1], labelHindi: values[hindi] } : {};
      return { ...id, ...Object.fromEntries(names.map((name, at) => [name, values[at] ?? null])), ...labels };
    });
}

/** A list in both languages, under the names that its readers use. */
export const both = (name: string, lines: string) => table(`${name} ${name}Hn`, lines);

// Years are numbered from 2021, so that a year's id does not change from one year to the next.
const firstYear = 2021;
export const yearId = (year: number) => year - firstYear + 1;
/** The calendar year in which the financial year of a date begins. */
export const financialYearOf = (date: Date) => date.getFullYear() - (date.getMonth() < 3 ? 1 : 0);

export const months = both(
  'monthName',
  `January | जनवरी
  February | फ़रवरी
  March | मार्च
  April | अप्रैल
  May | मई
  June | जून
  July | जुलाई
  August | अगस्त
  September | सितंबर
  October | अक्टूबर
  November | नवंबर
  December | दिसंबर`,
).map((month): Fields => ({ ...month, monthId: month.id }));

export const financialYears = (): Fields[] => {
  const years = new Date().getFullYear() - firstYear + 1;
  return Array.from({ length: years }, (_, index) => {
    const year = firstYear + index;
    const financialYear = `${year}-${String(year + 1).slice(2)}`;
    return { id: index + 1, financialYear, financialYearHn: financialYear, year };
  });
};
const yearsWithMonths = () =>
  financialYears().map(({ id, year }) => ({ id, financialYearId: id, year, monthList: months }));

const quarterNames = table(
  'quarterName quarterNameHn duration durationHn durationshortName from',
  `Quarter 1 | क्वार्टर 1 | April to June | अप्रैल से जून | Apr-Jun | 4
  Quarter 2 | क्वार्टर 2 | July to September | जुलाई से सितंबर | Jul-Sep | 7
  Quarter 3 | क्वार्टर 3 | October to December | अक्टूबर से दिसंबर | Oct-Dec | 10
  Quarter 4 | क्वार्टर 4 | January to March | जनवरी से मार्च | Jan-Mar | 1`,
);

/** The quarters of a financial year; those that have begun are open. */
export const quarters = (year: number): Fields[] =>
  quarterNames.map((quarter) => {
    const starts = new Date(quarter.id === 4 ? year + 1 : year, Number(quarter.from) - 1, 1);
    return {
      ...quarter,
      Id: quarter.id,
      quarterId: quarter.id,
      fnyearId: yearId(year),
      year,
      financialYear: `${year}-${String(year + 1).slice(2)}`,
      isActive: starts <= new Date(),
    };
  });

export const monthsOfQuarter = (quarter: number): Fields[] => {
  const from = Number(quarterNames[quarter - 1]?.from ?? 1);
  return months.slice(from - 1, from + 2);
};

const advanceWorks = table(
  'workName workNameHn isRural isUrban',
  `Home visit | गृह भेंट | true | true
  Village health and nutrition day | गाँव का स्वास्थ्य और पोषण दिवस | true | false
  Participatory meeting | पीएलए बैठक | true | false
  Cluster meeting | क्लस्टर बैठक | true | true
  Health centre meeting | स्वास्थ्य केंद्र की बैठक | true | true
  Escorting a delivery | प्रसव के लिए साथ जाना | true | true
  Immunisation session | टीकाकरण सत्र | true | true
  Survey of families | परिवारों का सर्वे | true | true
  Village health committee | ग्राम स्वास्थ्य समिति | true | false
  Training | ट्रेनिंग | true | true
  Ward health committee | वार्ड स्वास्थ्य समिति | false | true
  Other | अन्य | true | true`,
);

const visitPlaces = both(
  'placeName',
  `State headquarter | राज्य मुख्यालय
  District headquarter | ज़िला मुख्यालय
  Block headquarter | ब्लॉक मुख्यालय
  Cluster | क्लस्टर
  Village | गाँव
  Other | अन्य`,
);
const urbanVisitPlaces = visitPlaces.map((place) =>
  place.id === 5 ? { ...place, placeName: 'Ward', placeNameHn: 'वार्ड' } : place,
);

export const formStatuses = table(
  'id formStatus formStatusHn',
  `3 | Planned | योजना में
  5 | Rejected | नामंज़ूर
  13 | Pending | बाकी
  14 | Approved | मंज़ूर
  19 | Resolved | हल हो गई`,
);

export const approvalStates = table(
  'id approvalState approvalStateHn',
  `1 | Pending at Korvel Sathi | कोरवेल साथी के पास बाकी
  2 | Approved by Korvel Sathi | कोरवेल साथी ने मंज़ूर किया
  3 | Approved by BAF | बीएएफ ने मंज़ूर किया
  4 | Approved by DPC | डीपीसी ने मंज़ूर किया
  5 | Approved by DAF | डीएएफ ने मंज़ूर किया
  6 | Pending at ANM | एएनएम के पास बाकी
  7 | Approved by ANM/CHO | एएनएम/सीएचओ ने मंज़ूर किया
  8 | Approved | मंज़ूर
  9 | Rejected by Korvel Sathi | कोरवेल साथी ने नामंज़ूर किया
  10 | Rejected by BAF | बीएएफ ने नामंज़ूर किया
  11 | Rejected by DPC | डीपीसी ने नामंज़ूर किया
  12 | Rejected by STT | एसटीटी ने नामंज़ूर किया
  13 | Rejected by State | राज्य ने नामंज़ूर किया
  15 | Rejected by ANM | एएनएम ने नामंज़ूर किया
  16 | Pending at UCF | यूसीएफ के पास बाकी
  17 | Rejected by UCF | यूसीएफ ने नामंज़ूर किया
  18 | Not filled | नहीं भरा गया`,
);

export const conMethods = table(
  'conMethodsEng conMethodsHn',
  `Male Sterilization | पुरुष नसबंदी
  Female Sterilization | महिला नसबंदी
  Copper-T | कॉपर-टी
  Contraceptive Pill | गर्भनिरोधक गोली
  Condom | कंडोम
  Antara | अंतरा इंजेक्शन
  Chhaya | छाया गोली
  Emergency Pill | इमरजेंसी गोली
  Natural method | प्राकृतिक तरीका
  Other | अन्य
  None | कोई नहीं
  P.A. insertion (IUCD) | गर्भपात के बाद आईयूसीडी
  P.P. insertion (IUCD) | प्रसव के बाद आईयूसीडी`,
);

export const genders = both('genderType', 'Male | पुरुष\nFemale | महिला\nTransgender | ट्रांसजेंडर');

const blockTypes = table(
  'blockType blockTypeHn locationTypeId',
  `Rural block | ग्रामीण ब्लॉक | 1
  Urban body | नगर निकाय | 2`,
);

export const castes = both(
  'casteName',
  `Scheduled Tribe | अनुसूचित जनजाति
  Scheduled Caste | अनुसूचित जाति
  Other Backward Class | अन्य पिछड़ा वर्ग
  General | सामान्य`,
);

export const religions = both(
  'religion',
  'Hindu | हिंदू\nMuslim | मुस्लिम\nChristian | ईसाई\nSikh | सिख\nBuddhist | बौद्ध\nJain | जैन\nOther | अन्य',
);

export const disabilities = both(
  'disabilityType',
  `Blindness | दिखाई नहीं देता
  Low vision | कम दिखना
  Hearing impairment | सुनने में परेशानी
  Speech impairment | बोलने में परेशानी
  Locomotor disability | चलने-फिरने में परेशानी
  Intellectual disability | समझने में परेशानी
  Multiple disabilities | एक से ज़्यादा परेशानी`,
);

export const symptoms = table(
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

export const bloodGroups = both(
  'bloodGroup',
  'A+ | ए+\nA- | ए-\nB+ | बी+\nB- | बी-\nAB+ | एबी+\nAB- | एबी-\nO+ | ओ+\nO- | ओ-\nNot known | पता नहीं',
);

/** Vaccines with the days of life from which and until which each may be given. */
export const vaccines = table(
  'vaccineName vaccineNameHn vaccineRange from until',
  `BCG | बीसीजी | At birth | 0 | 365
  OPV 0 | ओपीवी 0 | At birth | 0 | 15
  Hepatitis B | हेपेटाइटिस बी | At birth | 0 | 1
  OPV 1 | ओपीवी 1 | 6 weeks | 42 | 1825
  Pentavalent 1 | पेंटावेलेंट 1 | 6 weeks | 42 | 365
  Rotavirus 1 | रोटावायरस 1 | 6 weeks | 42 | 365
  OPV 2 | ओपीवी 2 | 10 weeks | 70 | 1825
  Pentavalent 2 | पेंटावेलेंट 2 | 10 weeks | 70 | 730
  OPV 3 | ओपीवी 3 | 14 weeks | 98 | 1825
  Pentavalent 3 | पेंटावेलेंट 3 | 14 weeks | 98 | 730
  Measles Rubella 1 | खसरा रूबेला 1 | 9 to 12 months | 270 | 1825
  Vitamin A 1 | विटामिन ए 1 | 9 to 12 months | 270 | 1825
  Measles Rubella 2 | खसरा रूबेला 2 | 16 to 24 months | 480 | 1825
  DPT booster 1 | डीपीटी बूस्टर 1 | 16 to 24 months | 480 | 2555
  DPT booster 2 | डीपीटी बूस्टर 2 | 5 to 6 years | 1825 | 2555`,
);

const venues = table(
  'Id venueName venueNameHn meetingId isRural isUrban',
  `1 | Panchayat building | पंचायत भवन | 1 | true | true
  2 | Anganwadi centre | आंगनवाड़ी केंद्र | 1 | true | true
  3 | School | स्कूल | 1 | true | false
  4 | Community hall | सामुदायिक भवन | 1 | true | true
  5 | Others | अन्य | 1 | true | true
  6 | Health and wellness centre | हेल्थ एंड वेलनेस सेंटर | 2 | true | true
  7 | Community health centre | सामुदायिक स्वास्थ्य केंद्र | 3 | true | true
  8 | Ward office | वार्ड कार्यालय | 1 | false | true`,
);

export const otherMeetingTypes = table(
  'id meetingName meetingNameHn isRural isUrban',
  `1 | Village meeting | ग्राम सभा | true | false
  2 | Mothers' meeting | माताओं की बैठक | true | true
  3 | Adolescent girls' meeting | किशोरी बैठक | true | true
  4 | Ward meeting | वार्ड बैठक | false | true
  8 | Health and nutrition day | स्वास्थ्य और पोषण दिवस | true | true`,
);

const diseases = table(
  'diseaseTypeId diseaseType diseaseTypeHn',
  `3 | Malaria | मलेरिया
  3 | Tuberculosis | टीबी
  3 | Leprosy | कुष्ठ
  3 | High blood pressure | हाई बीपी
  3 | Sugar disease | शुगर की बीमारी
  1 | Mosquito nets handed out | मच्छरदानी बाँटी
  2 | Deworming | कृमि मुक्ति
  3 | Other | अन्य
  3 | Diarrhoea | दस्त`,
);

export const incentives = table(
  'id incentive incentiveHn isEditAllowed rural urban maxQty eligDistricts',
  `1 | Registration of a pregnancy | गर्भवती का पंजीयन | false | 100 | 80 | | null
  2 | Delivery in a health centre | स्वास्थ्य केंद्र में प्रसव | false | 300 | 200 | | null
  3 | Home visits to a newborn | नवजात की गृह भेंट | false | 250 | 250 | | null
  4 | Full immunisation | सभी टीके | false | 100 | 100 | | null
  5 | Village health committee meeting | ग्राम स्वास्थ्य समिति की बैठक | true | 150 | 150 | 1 | null
  6 | Participatory meeting | पीएलए बैठक | true | 100 | 120 | 2 | null
  7 | Malaria slide | मलेरिया की स्लाइड | true | 15 | 10 | 20 | []
  8 | Kala-azar spraying | कालाज़ार का छिड़काव | true | 100 | 100 | 2 | [999]`,
);
const incentiveModel = (from: number, to: number) =>
  incentives.slice(from, to).map(({ id, incentive, incentiveHn, isEditAllowed, eligDistricts }) => ({
    id,
    incentive,
    incentiveHn,
    isEditAllowed,
    eligDistricts,
    remarks: isEditAllowed ? 'Enter how many you did this month' : 'Counted from your records',
    remarksHn: isEditAllowed ? 'इस महीने जितने किए, वह संख्या लिखें' : 'आपके रिकॉर्ड से गिना जाता है',
    labelName: 'Count of the month',
    labelNameHn: 'महीने की संख्या',
  }));
const incentiveGroups: Value = {
  incentiveGrpModelList: [
    {
      id: 1,
      grp: 'Mother and child',
      grpHn: 'माँ और बच्चा',
      subGrpModel: [{ id: null, incentiveModel: incentiveModel(0, 4) }],
    },
    {
      id: 2,
      grp: 'Community',
      grpHn: 'समुदाय',
      subGrpModel: [
        { id: 1, subGrp: 'Meetings', subGrpHn: 'बैठकें', incentiveModel: incentiveModel(4, 6) },
        {
          id: 2,
          subGrp: 'Disease control',
          subGrpHn: 'बीमारियों की रोकथाम',
          incentiveModel: incentiveModel(6, 8),
        },
      ],
    },
  ],
};
export const incentiveMatrix = incentives.flatMap(({ id, rural, urban, maxQty }) =>
  [rural, urban].map((amtQty, place) => ({ incentiveId: id, locationTypeId: place + 1, amtQty, maxQty })),
);

/** The answers to methods that ask for a list and say no more, by the method's name. */
export const referenceLists: Record<string, Value | (() => Value)> = {
  getCastes: castes,
  getReligions: religions,
  getDisabilities: disabilities,
  getFinancialYear: financialYears,
  getHbycHbncFyear: financialYears,
  getMasterIncentivesfnyear: financialYears,
  getAllMonths: months,
  getAllMonthData: yearsWithMonths,
  // December plans for January.
  getAllAPRFinancialYear: () => {
    const years = yearsWithMonths();
    const id = years.length + 1;
    return [...years, { id, financialYearId: id, year: new Date().getFullYear() + 1, monthList: months }];
  },
  getMasterQuarterAll: quarterNames,
  getCurrentQuarters: () => quarters(financialYearOf(new Date())),
  getPreviousQuarters: () => quarters(financialYearOf(new Date()) - 1),
  getAllConMethods: conMethods,
  getFamilyStatus: table(
    'id familyStatus familyStatusHn',
    `1 | Single | अकेली
    2 | Divorcee | तलाकशुदा
    3 | Widow | विधवा
    4 | Old age | बुज़ुर्ग
    5 | Disease | बीमारी
    7 | None | कोई नहीं`,
  ),
  getIllnessType: both(
    'illnessType',
    `Jaundice | पीलिया
    Pneumonia | निमोनिया
    Infection | इन्फ़ेक्शन
    Birth defect | जन्म से कोई कमी`,
  ),
  getMasterIncentives: incentiveGroups,
  getAllIncentive: incentives,
  getAllIncentiveMatrixRecords: incentiveMatrix,
  getEducationLevel: both(
    'educationLevel',
    `Class 5 | पाँचवीं
    Class 8 | आठवीं
    Class 10 | दसवीं
    Class 12 | बारहवीं
    Graduate | स्नातक
    Postgraduate | स्नातकोत्तर`,
  ),
  getMaritalStatus: both(
    'maritalStatus',
    'Married | शादीशुदा\nUnmarried | शादी नहीं हुई\nWidow | विधवा\nDivorced | तलाकशुदा\nSeparated | पति से अलग',
  ),
  getAllVaccinations: vaccines.map((vaccine) => ({ ...vaccine, vaccineId: vaccine.id })),
  getAllFormApprovalStatus: formStatuses,
  getAllApprovalStatus: formStatuses,
  getAllServiceApprovalStatus: approvalStates,
  getAllServiceApprovalData: approvalStates,
  getBlockTypes: blockTypes,
  getLocationTypes: both('locationType', 'Rural | ग्रामीण\nUrban | शहरी'),
  getBirthStatus: both(
    'birthStatus',
    `Normal Birth | सामान्य जन्म
    Twins | जुड़वाँ
    Low birth weight | कम वज़न
    Preterm | समय से पहले जन्म
    Child with illness | बीमार बच्चा
    Still birth | मृत जन्म`,
  ),
  getDeathPlaces: both(
    'deathPlace',
    `Home | घर
    Health centre | स्वास्थ्य केंद्र
    Hospital | अस्पताल
    On the way | रास्ते में
    Other | अन्य`,
  ),
  getDeathReasons: table(
    'deathReason deathReasonHn',
    `During pregnancy | गर्भावस्था में
    During delivery | प्रसव के समय
    Within 42 days of delivery | प्रसव के 42 दिन के अंदर`,
  ),
  getDeathTypes: table(
    'deathTypeEn deathTypeHn',
    `Maternal Cause | गर्भ या प्रसव से जुड़ा कारण
    Accidental | दुर्घटना
    Natural | प्राकृतिक
    Medical Cause | बीमारी
    Animal Bite | जानवर के काटने से
    Other | अन्य`,
  ),
  getAllMastergenders: genders,
  getAllBloodGroups: bloodGroups,
  getAllMasterMeetingNames: table(
    'meetingName meetingNameHn mtypeId',
    `Health of mothers | माँ की सेहत | 1
    Care of the newborn | नवजात की देखभाल | 1
    Food for the young child | छोटे बच्चे का खाना | 1
    Clean water | साफ़ पानी | 2
    Preventing malaria | मलेरिया से बचाव | 2`,
  ),
  getAllMasterMeetingTypes: both('meetingType', 'Planned meeting | तय बैठक\nExtra meeting | अलग से हुई बैठक'),
  getAllSymtoms: symptoms,
  getAllActivityRoles: both(
    'roleName',
    `Self | खुद
    KS | कोरवेल साथी
    BAF | बीएएफ
    DAF | डीएएफ
    DPC | डीपीसी
    State | राज्य`,
  ),
  getAllActivityStatus: both(
    'activityName',
    `Not Started | शुरू नहीं हुआ
    Abundoned | छोड़ दिया
    Not Completed | पूरा नहीं हुआ
    Completed | पूरा हुआ`,
  ),
  getAllAdvWorks: advanceWorks,
  getAllVisitPlaces: visitPlaces,
  getAllAssessment: table(
    'assessment maxScore assessmentGrpId',
    `Newborns visited at home | 2 | 1
    Children fully immunised | 2 | 1
    Deliveries in a health centre | 2 | 1
    Meetings held | 2 | 2
    Families surveyed | 2 | 2`,
  ),
  getAllAshaCertResult: both('certResult', 'Passed | पास\nNot passed | पास नहीं\nNot taken | परीक्षा नहीं दी'),
  getAllKorvelBadges: table(
    'badgeName badgeNameHn score',
    'Gold | सोना | 90\nSilver | चाँदी | 75\nBronze | काँसा | 60\nWhite | सफ़ेद | 0',
  ),
  getAllPvtgsTypes: table(
    'pvtgsType pvtgsTypeHn casteId',
    'Forest people | वनवासी | 4\nHill people | पहाड़ी | 4\nOther | अन्य | 4',
  ),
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
  getAncMaster: both(
    'ancPlace',
    `Health and wellness centre | हेल्थ एंड वेलनेस सेंटर
    Primary health centre | प्राथमिक स्वास्थ्य केंद्र
    Community health centre | सामुदायिक स्वास्थ्य केंद्र
    District hospital | ज़िला अस्पताल
    Village health and nutrition day | गाँव का स्वास्थ्य और पोषण दिवस`,
  ),
  getAllMastersAncVisits: both('ancVisit', 'First | पहली\nSecond | दूसरी\nThird | तीसरी\nFourth | चौथी'),
  getAllDiseasesTypes: diseases,
  getAllMasterDiseasesTypes: both('name', 'Activity | गतिविधि\nProgram | कार्यक्रम\nDisease | बीमारी'),
  getMasterSubjectsAll: both(
    'subject',
    `Breastfeeding | स्तनपान
    Food during pregnancy | गर्भावस्था में खानपान
    Anaemia | खून की कमी
    Family planning | परिवार नियोजन`,
  ),
  getAllMaaMeetingPlaces: both(
    'placeName',
    `Anganwadi centre | आंगनवाड़ी केंद्र
    Health and wellness centre | हेल्थ एंड वेलनेस सेंटर
    Panchayat building | पंचायत भवन
    School | स्कूल
    Other | अन्य`,
  ),
  getAllServicesReceived: table(
    'id serviceReceived serviceReceivedHn',
    `1 | Iron tablets | आयरन की गोली
    2 | Calcium tablets | कैल्शियम की गोली
    3 | Tetanus injection | टिटनेस का टीका
    4 | None | कोई नहीं
    5 | Blood test | खून की जाँच
    6 | Urine test | पेशाब की जाँच`,
  ),
  getMeetingTypeaster: otherMeetingTypes,
  getOtherMeetingServiceMaster: table(
    'serviceName serviceNameHn',
    `Advice on food | खानपान की सलाह
    Weighing of children | बच्चों का वज़न
    Blood pressure check | बीपी की जाँच
    Other | अन्य`,
  ),
  getAllMeetingVenues: venues,
  getMeetingVenue: venues,
  getAllParticipants: both(
    'name',
    `Pregnant women | गर्भवती महिलाएँ
    Mothers | माताएँ
    Adolescent girls | किशोरियाँ
    Village leaders | गाँव के मुखिया
    Anganwadi worker | आंगनवाड़ी सेविका`,
  ),
  getAllWellnessActivity: both(
    'activityName',
    'Yoga | योग\nWalk | पैदल चलना\nGames | खेल\nHealth talk | सेहत की बात',
  ),
  getMeetingType: both(
    'meetingName',
    'Cluster meeting | क्लस्टर बैठक\nHSC/HWC meeting | एचएससी/एचडब्ल्यूसी बैठक\nCHC meeting | सीएचसी बैठक',
  ),
  getAllHeaderReportes: table(
    'grpName grpNameHn meetingId',
    `Work of the month | महीने का काम | 1
    Supervision | निगरानी | 1
    Health centre | स्वास्थ्य केंद्र | 2
    Community health centre | सामुदायिक स्वास्थ्य केंद्र | 3`,
  ),
  getAllDesignations: table(
    'desigName desigNameHn desigTypeId',
    `Sarpanch | सरपंच | 4
    Panch | पंच | 4
    Teacher | शिक्षक | 4
    Anganwadi worker | आंगनवाड़ी सेविका | 4
    Group member | समूह सदस्य | 4
    Clerk | क्लर्क | 1`,
  ),
  getAllMastersMtcSymptoms: table(
    'id mtcSymptoms mtcSymptomsHn',
    `1 | Swelling of both feet | दोनों पैरों में सूजन
    2 | No appetite | भूख न लगना
    3 | Vomiting | उल्टी
    4 | Diarrhoea | दस्त
    5 | Fever | बुखार
    11 | No symptoms | कोई लक्षण नहीं
    29 | Not examined | जाँच नहीं हुई`,
  ),
  getAllTrainingsType: both(
    'trainingName',
    'Induction | पहली ट्रेनिंग\nNewborn care | नवजात देखभाल\nNon-communicable diseases | एनसीडी (बीपी, शुगर)',
  ),
  getServiceProviders: both(
    'providerName',
    `Anganwadi worker | आंगनवाड़ी सेविका
    ANM | एएनएम
    Other providers | दूसरे लोग
    Nobody | कोई नहीं`,
  ),
  getResidential: both('trainingType', 'Residential | आवासीय\nNon-residential | गैर आवासीय\nVirtual | ऑनलाइन'),
  getAllGrievanceCategoriesByUserCode: both(
    'categoryName',
    `Late payment | पैसे मिलने में देर
    Drug kit | दवा किट
    App problem | ऐप की परेशानी
    Other | अन्य`,
  ),
};

/** Lists that depend on one value of the call. */
export const listsByValue: Record<string, (value: number) => Value> = {
  getAdvWorksByLocationTypeId: (type) =>
    advanceWorks
      .filter((work) => work[type === 2 ? 'isUrban' : 'isRural'])
      .map((work) => ({ ...work, locationTypeId: type })),
  getVisitPlaceByLocationTypeId: (type) => (type === 2 ? urbanVisitPlaces : visitPlaces),
  getBlockTypesForBoth: (type) => blockTypes.filter((one) => one.locationTypeId === type),
  getMonthsByQuarterId: monthsOfQuarter,
};

export const hierarchies = both(
  'hierarchyName',
  'Cluster | क्लस्टर\nHSC/HWC | एचएससी/एचडब्ल्यूसी\nWard | वार्ड\nUrban local body | नगर निकाय',
).map((one, index): Fields => ({ ...one, id: [5, 6, 10, 12][index] }));
