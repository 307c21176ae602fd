// What becomes of a record that two people correct, each from their own phone. Each row names answers of one kind that
// belong together: one rules another in or out, or is worked out from it.
import '../../testing/mocks';

import { isAlike } from '@/records/alike';
import { laidOver } from '@/records/corrections';
import type { AnyRecord, RecordKind } from '@/records/kinds';

import { both, desk, later, there, worker, type Any, type Handset } from '../../testing/twoPhones';

import { birth } from './births-deaths/kinds';
import { cbacChecklist } from './cbac/cbac';
import { eligibleCouple } from './couples/couple';
import { homeVisit } from './home-visits/kinds';
import { korvelProfile, urbanProfile } from './profile/kinds';

jest.mock('@/base/log');

interface Case {
  sample: string;
  /** What stands there at first, under the keys of the form. */
  began: Any;
  /** What somebody else corrects, and what she does: neither can stand beside the other. */
  theirs: Any;
  hers: Any;
  /** Another answer, which somebody else corrects as well. */
  beside: Any;
  /** Lists in which the other's row stays beside hers. */
  stands?: Any;
}

const cases: Record<string, Case> = {
  'the disability of a family': {
    sample: 'family',
    began: { isDisability: true, disabilityTypeId: 2 },
    theirs: { isDisability: false, disabilityTypeId: null },
    hers: { disabilityTypeId: 3 },
    beside: { tolaName: 'Naya Para' },
  },
  'the members of a family, and how many they are': {
    sample: 'family',
    began: { fcounts: 1, mcounts: 1, totalMbrCounts: 2, childs0to9: 0, mchild: 0, fchild: 0, adolescents: 0 },
    theirs: { fcounts: 2, totalMbrCounts: 3 },
    hers: { mcounts: 2, totalMbrCounts: 3 },
    beside: { tolaName: 'Naya Para' },
  },
  'the statuses of a family': {
    sample: 'family',
    began: { familyRegistrationStatus: [] },
    theirs: { familyRegistrationStatus: [{ familyStatusId: 1 }] },
    hers: { familyRegistrationStatus: [{ familyStatusId: 7 }] },
    beside: { tolaName: 'Naya Para' },
    stands: { familyRegistrationStatus: [{ familyStatusId: 1 }, { familyStatusId: 7 }] },
  },
  'the children of a couple': {
    sample: 'couple',
    began: { survivingChild: 0, girlCount: 0, boyCount: 0, ecChildBirthDetail: [], isPregnant: false },
    theirs: { survivingChild: 1, girlCount: 1, ecChildBirthDetail: [{ childDob: '2024-02-01' }] },
    hers: { survivingChild: 1, boyCount: 1, ecChildBirthDetail: [{ childDob: '2022-02-01' }] },
    beside: { mobNo: '9876500009' },
    stands: {
      survivingChild: 2,
      ecChildBirthDetail: [{ childDob: '2024-02-01' }, { childDob: '2022-02-01' }],
    },
  },
  'the marriage of a couple': {
    sample: 'couple',
    began: { isMarried: true, husbandName: 'Ramesh', isHofHusband: false, marriageDate: '2015-05-10' },
    theirs: { isMarried: false, husbandName: null, marriageDate: null },
    hers: { husbandName: 'Rajesh' },
    beside: { mobNo: '9876500009' },
  },
  'the means of family planning of a couple': {
    sample: 'couple',
    began: { isPregnant: false, isFamilyPlanning: true, ecRegConMethodList: [{ conMethodId: 5 }] },
    theirs: { isFamilyPlanning: false, ecRegConMethodList: [] },
    hers: { ecRegConMethodList: [{ conMethodId: 4 }] },
    beside: { mobNo: '9876500009' },
  },
  'the means of family planning at a visit': {
    sample: 'visit to a couple',
    began: { isPregnant: false, isFamilyPlanning: true, ecTrackingConMethodList: [{ conMethodId: 5 }] },
    theirs: { isFamilyPlanning: false, ecTrackingConMethodList: [] },
    hers: { ecTrackingConMethodList: [{ conMethodId: 4 }] },
    beside: { remarks: 'Away' },
  },
  'the weeks of a pregnancy': {
    sample: 'pregnancy',
    began: { lmpDate: '2026-03-01', eddDate: '2026-12-06', visitDate: '2026-06-01', pregnancyWeeks: 13 },
    theirs: { lmpDate: '2026-03-15', eddDate: '2026-12-20', pregnancyWeeks: 11 },
    hers: { visitDate: '2026-06-15', pregnancyWeeks: 15 },
    beside: { weightKg: 51 },
  },
  'the symptoms of a pregnant woman, and her risk': {
    sample: 'pregnancy',
    began: { pwSymptomList: [], pwStatus: 'Normal' },
    theirs: { pwSymptomList: [{ symptomId: 3 }], pwStatus: 'High Risk' },
    hers: { pwSymptomList: [{ symptomId: 11 }] },
    beside: { weightKg: 51 },
    stands: { pwSymptomList: [{ symptomId: 3 }, { symptomId: 11 }] },
  },
  'the care at an antenatal visit': {
    sample: 'antenatal visit',
    began: { isAborted: false, isAncDone: true, ancDate: '2026-10-01' },
    theirs: { isAncDone: false },
    hers: { ancDate: '2026-10-02' },
    beside: { diastolic: 81 },
  },
  'the place of a delivery': {
    sample: 'delivery',
    began: { deliveryPlace: 'Institute', instTypeId: 2, privateInstName: 'Apollo' },
    theirs: { deliveryPlace: 'home', instTypeId: '', privateInstName: '' },
    hers: { privateInstName: 'Asha' },
    beside: { deliveredOutcomeNo: 2 },
  },
  'the place of a birth': {
    sample: 'birth',
    began: { brPlace: 'Institute', instTypeId: 1, instName: 'Belpani' },
    theirs: { brPlace: 'home', instTypeId: null, instName: '' },
    hers: { instName: 'Amarpur' },
    beside: { childName: 'Munna' },
  },
  'the statuses of a newborn': {
    sample: 'birth',
    began: { birthStatusList: [{ birthStatusId: 1, birthStatus: 'Normal Birth' }] },
    theirs: { birthStatusList: [{ birthStatusId: 3, birthStatus: 'Premature' }] },
    hers: { birthStatusList: [{ birthStatusId: 4, birthStatus: 'Low weight' }] },
    beside: { childName: 'Munna' },
  },
  'the type of a death': {
    sample: 'death',
    began: {
      dob: '1990-02-01',
      deathDate: '2026-10-01',
      genderId: 2,
      deathTypeId: 2,
      deathReasonId: 1,
      rchNo: '122003456781',
    },
    theirs: { genderId: 1, deathTypeId: 1, deathReasonId: null, rchNo: null },
    hers: { rchNo: '122003456782' },
    beside: { placeDetails: 'At home' },
  },
  'the addresses of a death': {
    sample: 'death',
    began: { isCrPr: false, ctolaName: 'Upar Para', ptolaName: 'Naya Para' },
    theirs: { isCrPr: true },
    hers: { ptolaName: 'Purana Para' },
    beside: { placeDetails: 'At home' },
  },
  'the symptoms of a malnourished child': {
    sample: 'treatment of a child',
    began: { symptoms: [{ id: 1 }] },
    theirs: { symptoms: [{ id: 1 }, { id: 2 }] },
    hers: { symptoms: [{ id: 1 }, { id: 3 }] },
    beside: { dischargeHeight: 81 },
  },
  'the numbers at a participatory meeting': {
    sample: 'participatory meeting',
    began: { adosGirl_10_19: 4, menCounts: 2, totalWomen: 4, totalParticipant: 6 },
    theirs: { adosGirl_10_19: 5, totalWomen: 5, totalParticipant: 7 },
    hers: { menCounts: 3, totalParticipant: 7 },
    beside: { scCounts: 2 },
  },
  'who held a participatory meeting': {
    sample: 'participatory meeting',
    began: { spId: 3, otherServiceProviders: [{ spId: 3, spName: 'Ram', spDesig: 'Panch' }] },
    theirs: { otherServiceProviders: [{ spId: 3, spName: 'Sita', spDesig: 'Panch' }] },
    hers: { otherServiceProviders: [{ spId: 3, spName: 'Gita', spDesig: 'Panch' }] },
    beside: { scCounts: 2 },
  },
  'the numbers at a mothers’ meeting': {
    sample: "mothers' meeting",
    began: { totalMothersAttended: 10, pwLactatingAtt: 5 },
    theirs: { totalMothersAttended: 12 },
    hers: { pwLactatingAtt: 6 },
    beside: { subjectId: 2 },
  },
  'the month of a mothers’ meeting': {
    sample: "mothers' meeting",
    began: { programDateTime: '2026-10-05', monthId: 10 },
    theirs: { programDateTime: '2026-11-07', monthId: 11 },
    hers: { programDateTime: '2026-10-12' },
    beside: { subjectId: 2 },
  },
  'the venue of a meeting': {
    sample: 'other meeting',
    began: { venueTypeId: 5, others: 'School' },
    theirs: { venueTypeId: 1, others: '' },
    hers: { others: 'Shop' },
    beside: { meetingAgenda: 'Water' },
  },
  'the answers at a diary meeting of another type': {
    sample: 'diary meeting',
    began: { meetingTypeId: 1, meetingDate: '2026-10-28' },
    theirs: { meetingTypeId: 2, meetingDate: '2026-10-25' },
    hers: { meetingDate: '2026-10-29' },
    beside: { meetingAgenda: 'Water' },
  },
  'the counts of an anaemia report': {
    sample: 'anaemia report',
    began: { month6To59MDose: 4, month6To59FDose: 3, month6To59TotalDose: 7 },
    theirs: { month6To59MDose: 5, month6To59TotalDose: 8 },
    hers: { month6To59FDose: 4, month6To59TotalDose: 8 },
    beside: { ifa4To5FPink: 2, ifa4To5TotalPink: 2 },
  },
  'the centre of a deworming day': {
    sample: 'deworming day',
    began: { villageId: 601, anganwadiId: 1 },
    theirs: { villageId: 602, anganwadiId: 3 },
    hers: { anganwadiId: 2 },
    beside: { tolaName: 'Naya Para' },
  },
  'the counts of a care report': {
    sample: "worker's young child care report",
    began: { mon3_1: '4', mon6_1: '3' },
    theirs: { mon3_1: '5' },
    hers: { mon6_1: '4' },
    beside: { mon3_2: '2' },
  },
};

let phones: readonly [Handset, Handset] | undefined;

test.each(Object.keys(cases))('she is asked, and hers stands: %s', async (name) => {
  const { sample, began, theirs, hers, beside, stands } = cases[name]!;
  phones ??= await both();
  // The same two phones go on, an hour after the last case.
  later((1 + Object.keys(cases).indexOf(name)) * 3_600_000);
  for (const phone of phones) {
    phone.connected(true);
    await phone.signInAgain();
  }
  const table = phones[0].app.samples[sample]!.kind.mode!.key;
  const rows = await there(table);
  const record = rows.find(({ userCode }) => userCode === worker);
  Object.assign(record, { statusId: 13, approvedLevelId: 1 });
  await desk().demo('records', { kind: table, rows });

  /** Opens the record; gives what happens at a press, with these changes. */
  const open = async (phone: Handset) => {
    const { kind, start, finish, opens } = phone.app.samples[sample]!;
    await phone.refresh(table);
    const listed = await phone.find(table, record.id);
    const { formData }: Any = (await opens?.(listed))?.params ?? {};
    const { begun, press } = await phone.open(kind, start, { ...listed, ...formData });
    let values = begun;
    return {
      begun,
      async press(changes: Any) {
        values = { ...values, ...changes };
        return press((await finish?.(values)) ?? values);
      },
    };
  };
  const [her, other] = phones;
  const sent = { state: 'sent' };
  expect(await (await open(her)).press(began)).toMatchObject(sent);
  const [form, correction] = [await open(her), await open(other)];
  expect(await correction.press({ ...theirs, ...beside })).toMatchObject(sent);
  later(601_000);
  expect(await form.press(hers)).toMatchObject({
    message: expect.stringContaining('Somebody else has corrected the same as you'),
  });
  expect(await form.press({})).toMatchObject(sent);
  const { begun } = await open(other);
  const expected = Object.entries<unknown>({ ...began, ...hers, ...beside, ...stands });
  expect(expected.filter(([key, value]) => !isAlike(value, begun[key]))).toEqual([]);
});

const answer = (answerDropDownType: string, ...ids: number[]) => [
  { id: 71, quesId: 4, answer: JSON.stringify(ids.map((id) => ({ id }))), answerDropDownType },
];
const risk = (given: string | null, score: number) => [{ id: 81, questionId: 3, answer: given, score }];

test.each<[string, RecordKind, AnyRecord, AnyRecord, AnyRecord]>([
  [
    'the caste of the household to which both have moved a couple',
    eligibleCouple,
    { familyMbrId: 11, casteId: 2, hofName: 'Ramesh' },
    { familyMbrId: 12, casteId: 3, hofName: 'Budhram' },
    { familyMbrId: 13, casteId: 2, hofName: 'Ramesh' },
  ],
  [
    'the village of the household to which both have moved a birth',
    birth,
    { familyMbrId: 11, villageId: 4, villageName: 'Belpani' },
    { familyMbrId: 12, villageId: 5, villageName: 'Khamhi' },
    { familyMbrId: 13, villageId: 4, villageName: 'Belpani' },
  ],
  ...[korvelProfile, urbanProfile].map((kind): [string, RecordKind, AnyRecord, AnyRecord, AnyRecord] => [
    `the age in a profile (${kind.entity})`,
    kind,
    { dob: '1966-02-01', age: 60, isOld: true },
    { dob: '1996-02-01', age: 30, isOld: false },
    { dob: '1966-02-03', age: 60, isOld: true },
  ]),
  [
    'that her WhatsApp number is one',
    korvelProfile,
    { whatsappNo: '9876500001', isPrimaryWhatsapp: true },
    { whatsappNo: null, isPrimaryWhatsapp: null },
    { whatsappNo: '9876500002', isPrimaryWhatsapp: true },
  ],
  [
    'the points of an answer to the risk checklist',
    cbacChecklist,
    { partAScore: 0, cbacDetailsList: risk(null, 0) },
    { partAScore: 1, cbacDetailsList: risk('true', 1) },
    { partAScore: 0, cbacDetailsList: risk('false', 0) },
  ],
  [
    'whether she has named one way of keeping a newborn warm, or several',
    homeVisit,
    { homeVisitDetails: answer('single', 1) },
    { homeVisitDetails: answer('multiple', 1, 2) },
    { homeVisitDetails: answer('single', 3) },
  ],
])(
  'nobody is asked about the same answer, and what follows from hers goes with it: %s',
  (_, kind, base, theirs, hers) => {
    const { body, both } = laidOver(kind, {
      opened: base,
      hers: { ...base, ...hers },
      newest: { ...base, ...theirs },
    });
    expect(both).toEqual([]);
    expect(body).toMatchObject(hers);
  },
);
