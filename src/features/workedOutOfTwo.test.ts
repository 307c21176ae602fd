// What a form works out from an answer, where two people have given that another one: what she has reads as it did when she
// began, and is hers all the same.
import { RoleId } from '@/records/chain';
import { changedKeys, overNewest, withAnswersAbove, withBegan } from '@/records/edits';
import type { AnyRecord, RecordKind } from '@/records/kinds';
import { overtakenIn } from '@/records/unanswered';

import { birth, death } from './births-deaths/kinds';
import { cbacChecklist } from './cbac/cbac';
import { eligibleCouple } from './couples/couple';
import { family } from './families/family';
import { homeVisit } from './home-visits/kinds';
import { maa } from './maa/kinds';
import { nddRecord } from './ndd/kinds';
import { pla } from './pla/meeting';
import { anc } from './pregnancy/anc';
import { pregnantWoman } from './pregnancy/pregnantWoman';
import { korvelProfile, urbanProfile } from './profile/kinds';
import { trainingRecord } from './training/kinds';

jest.mock('@/base/log');

/** Her record as it is sent, and what she is asked before. */
function sent(kind: RecordKind, madeFrom: AnyRecord, theirs: object, hers: object) {
  const typed = { ...madeFrom, ...hers };
  const copies = { madeFrom, newest: { ...madeFrom, ...theirs }, sent: [] };
  const changed = changedKeys(kind, typed, madeFrom);
  const body = overNewest(kind, typed, changed, copies);
  const { called } = withAnswersAbove(kind, typed, copies, { changed, body });
  return { ...body, called };
}

const warm = (type: string, ...ids: number[]) => [
  { id: 71, quesId: 4, answer: JSON.stringify(ids.map((id) => ({ id }))), answerDropDownType: type },
];
const risk = (answer: string | null, score: number) => [
  { id: 81, questionId: 3, partId: 1, answerType: 'boolean', answer, score },
];
const child = (dmMdGiven: string | null, nddDate: string | null) => [{ id: 91, dmMdGiven, nddDate }];
const sevika = (awcSevikaName: string) => ({
  spId: 1,
  awcSevikaName,
  plaMeetingProviderList: [{ spId: 1, awcSevikaName }],
});

type Case = [what: string, kind: RecordKind, began: AnyRecord, theirs: AnyRecord, hers: AnyRecord];
test.each<Case>([
  [
    'the caste of the household to which she has moved a couple',
    eligibleCouple,
    { familyMbrId: 11, casteId: 2, hofName: 'Ramesh' },
    { familyMbrId: 12, casteId: 3, hofName: 'Budhram' },
    { familyMbrId: 13, casteId: 2, hofName: 'Ramesh' },
  ],
  [
    'the village of the household to which she has moved a birth',
    birth,
    { familyMbrId: 11, villageId: 4, villageName: 'Belpani' },
    { familyMbrId: 12, villageId: 5, villageName: 'Khamhi' },
    { familyMbrId: 13, villageId: 4, villageName: 'Belpani' },
  ],
  ...[korvelProfile, urbanProfile].map((kind): Case => [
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
    { homeVisitDetails: warm('single', 1) },
    { homeVisitDetails: warm('multiple', 1, 2) },
    { homeVisitDetails: warm('single', 3) },
  ],
])('hers stays: %s', (_, kind, began, theirs, hers) => {
  expect(sent(kind, began, theirs, hers)).toMatchObject({ ...hers, called: [] });
});

test.each([
  ['she takes out one of two, and somebody else has moved her away from both', 603, 602, [603]],
  ['each takes out another one of two', 601, 602, [601]],
  ['both move her', 603, 604, [604, 603]],
])("a worker's own village is one of her list, where %s", (_, theirs, hers, [now, ...others]) => {
  const own = (villageId?: number, ...rest: number[]) => ({
    villageId,
    villageList: [{ villageId, isPrimary: true }, ...rest.map((id) => ({ villageId: id, isPrimary: false }))],
  });
  const began = { roleId: RoleId.KORVEL_RURAL, ...own(601, 602) };
  const { villageId, villageList } = sent(korvelProfile, began, own(theirs), own(hers)) as AnyRecord;
  expect(villageId).toBe(now);
  expect(villageList).toHaveLength(1 + others.length);
  expect(villageList).toEqual(expect.arrayContaining(own(now, ...others).villageList));
});

test('a child without a dose has no date of one, where she has moved the deworming day', () => {
  const began = { nddDate: '2026-02-10', nddDetatils: child('Yes', '2026-02-10') };
  const hers = { nddDate: '2026-02-11', nddDetatils: child('Yes', '2026-02-11') };
  expect(sent(nddRecord, began, { nddDetatils: child('No', null) }, hers)).toMatchObject({
    nddDate: '2026-02-11',
    nddDetatils: child('No', null),
  });
});

test('a participatory meeting names the anganwadi worker of its list, whoever has written that', () => {
  expect(sent(pla, { menCounts: 4, ...sevika('Hemlata') }, sevika('Sunita'), { menCounts: 7 })).toMatchObject(
    {
      menCounts: 7,
      ...sevika('Sunita'),
    },
  );
});

test.each([
  ['both correct the designation', [['Ram', 'Sachiv']], [['Ram', 'Sarpanch']], [['Ram', 'Sarpanch']]],
  [
    'one corrects the name and one the designation',
    [['Rama', 'Panch']],
    [['Ram', 'Sarpanch']],
    [['Rama', 'Sarpanch']],
  ],
  [
    'one corrects him and one names another beside him',
    [['Rama', 'Panch']],
    [
      ['Ram', 'Panch'],
      ['Sita', 'Teacher'],
    ],
    [
      ['Rama', 'Panch'],
      ['Sita', 'Teacher'],
    ],
  ],
  [
    'each names another beside him',
    [
      ['Ram', 'Panch'],
      ['Gita', 'Teacher'],
    ],
    [
      ['Ram', 'Panch'],
      ['Sita', 'Teacher'],
    ],
    [
      ['Ram', 'Panch'],
      ['Gita', 'Teacher'],
      ['Sita', 'Teacher'],
    ],
  ],
  [
    'one names another in his place and one corrects a count',
    [['Gita', 'Teacher']],
    [['Ram', 'Panch']],
    [['Gita', 'Teacher']],
  ],
  [
    'each names another in his place',
    [['Gita', 'Nurse']],
    [['Leela', 'Teacher']],
    [
      ['Gita', 'Nurse'],
      ['Leela', 'Teacher'],
    ],
  ],
  [
    'both take out one who was not there, and one names another',
    [
      ['Hemlata', 'Teacher'],
      ['Sita', 'Nurse'],
    ],
    [['Hemlata', 'Teacher']],
    [
      ['Hemlata', 'Teacher'],
      ['Sita', 'Nurse'],
    ],
    [
      ['Hemlata', 'Teacher'],
      ['Ram', 'Panch'],
    ],
  ],
])(
  'who held a participatory meeting is there once, where %s',
  (_, theirs, hers, both, began = [['Ram', 'Panch']]) => {
    const held = (people: string[][], id?: number) => ({
      spId: 3,
      plaMeetingProviderList: people.map(([spName, spDesig]) => ({
        ...(id && { id }),
        spId: 3,
        spName,
        spDesig,
      })),
    });
    const laid = sent(pla, held(began, 5), held(theirs, 6), { menCounts: 7, ...held(hers) });
    const { plaMeetingProviderList: people } = laid as unknown as { plaMeetingProviderList: AnyRecord[] };
    expect(people.map(({ spName, spDesig }) => [spName, spDesig]).sort()).toEqual(both.sort());
  },
);

test('live births that somebody has put right stay, where her form has only brought them into line with the pregnancies', () => {
  const began = { prevPregnancyNo: 2, prevLiveBirthsNo: 2 };
  const hers = { prevPregnancyNo: 1, prevLiveBirthsNo: 1 };
  expect(sent(pregnantWoman, began, { prevLiveBirthsNo: 0 }, hers)).toMatchObject({
    prevPregnancyNo: 1,
    prevLiveBirthsNo: 0,
  });
  expect(sent(pregnantWoman, began, { prevLiveBirthsNo: 1 }, { prevLiveBirthsNo: 0 })).toMatchObject({
    prevPregnancyNo: 2,
    prevLiveBirthsNo: 0,
  });
});

test.each([
  ['a girl has died, and they are boys', [1, 1, 1, 2], [0, 2, 1, 2], [0, 1, 1], [0, 1, 1]],
  ['one has died, and they are boys', [2, 0, 1, 2], [0, 2, 1, 2], [1, 0, 1], [0, 1, 1]],
  ['they are boys, and a girl has died', [1, 1, 1, 2], [0, 1, 1], [0, 2, 1, 2], [0, 1, 1]],
  ['one of three has died, and two are boys', [2, 1, 1, 2, 3], [1, 2, 1, 2, 3], [1, 1, 1, 2], [0, 2, 1, 2]],
  ['a girl has died, and a boy was born', [1, 1, 1, 2], [1, 2, 1, 2, 3], [0, 1, 1], [0, 2, 1, 3]],
  ['a boy has died, and another one was born', [1, 1, 1, 2], [1, 2, 1, 2, 3], [1, 0, 1], [1, 1, 1, 3]],
  ['somebody had taken out all by mistake, and she counts one', [1, 1, 1, 2], [0, 0], [1, 0, 1], [1, 0, 0]],
])('a couple has as many children as are left, where %s', (_, began, theirs, hers, both) => {
  const of = ([girlCount = 0, boyCount = 0, ...ids]: number[]) => ({
    survivingChild: girlCount + boyCount,
    girlCount,
    boyCount,
    ecChildBirthDetail: ids.map((id) => ({ id, childDob: `201${id}-02-01` })),
  });
  const {
    survivingChild,
    girlCount,
    boyCount,
    ecChildBirthDetail: children,
  } = sent(eligibleCouple, of(began), of(theirs), of(hers)) as unknown as ReturnType<typeof of>;
  expect([girlCount, boyCount, ...children.map(({ id }) => id)]).toEqual(both);
  expect(survivingChild).toBe(children.length);
});

test.each([
  ['a girl has died, and both are boys', [1, 1, 0], [0, 2, 0], [0, 1, 0], [0, 1, 0]],
  ['both are boys, and a girl has died', [1, 1, 0], [0, 1, 0], [0, 2, 0], [0, 1, 0]],
  ['a boy is born, and both others are girls', [1, 1, 0], [2, 0, 0], [1, 2, 0], [2, 1, 0]],
  ['each has counted another child', [1, 1, 0], [2, 1, 0], [1, 2, 0], [2, 2, 0]],
  ['both have counted the same one', [1, 1, 0], [2, 1, 0], [2, 1, 0], [2, 1, 0]],
  ['each has put right another one of three', [1, 1, 1], [2, 1, 0], [1, 2, 0], [1, 2, 0]],
  ['somebody had counted three boys, and she counts one', [1, 1, 0], [0, 3, 0], [0, 1, 0], [0, 1, 0]],
  ['somebody had counted none, and she counts one', [1, 1, 0], [0, 0, 0], [0, 1, 0], [0, 1, 0]],
])('a household has as many children as were counted, where %s', (_, began, theirs, hers, both) => {
  const of = ([fchild = 0, mchild = 0, transChild = 0]: number[]) => {
    const childs0to9 = fchild + mchild + transChild;
    return { childs0to9, fchild, mchild, transChild, totalMbrCounts: 2 + childs0to9, fcounts: 1, mcounts: 1 };
  };
  expect(sent(family, of(began), of(theirs), of(hers))).toMatchObject(of(both));
});

test('live births that she puts back stay so, where her request with more of them has arrived', () => {
  const of = (prevPregnancyNo: number, prevLiveBirthsNo: number) => ({ prevPregnancyNo, prevLiveBirthsNo });
  const copies = { madeFrom: of(2, 2), newest: of(3, 3), sent: [of(3, 3)], typed: [of(3, 3)] };
  expect(overNewest(pregnantWoman, of(3, 2), Object.keys(of(0, 0)), copies)).toMatchObject(of(3, 2));
});

test('she is asked where a number of hers hangs on two answers that somebody has changed together', () => {
  const began = {
    dob: '2014-02-01',
    deathDate: '2026-02-01',
    age: 12,
    genderId: 2,
    deathTypeId: 2,
    rchNo: '122003456781',
  };
  const theirs = { genderId: 1, deathTypeId: 1, rchNo: null };
  expect(sent(death, began, theirs, { rchNo: '122003456782' })).toMatchObject({
    called: ['Type of Death', 'Gender'],
  });
});

test('two children whom nobody had told apart are two, where both have', () => {
  const of = (mchild: number, fchild: number) => ({ childs0to9: 2, mchild, fchild, transChild: 0 });
  expect(sent(family, of(0, 0), of(2, 0), of(0, 2))).toMatchObject(of(0, 2));
  expect(sent(family, of(0, 0), of(1, 1), { mobNo: '9876500001' })).toMatchObject(of(1, 1));
});

test('a child that somebody has taken out of a couple is not counted again, where she has corrected its year of birth', () => {
  const of = (...years: number[]) => ({
    survivingChild: years.length,
    girlCount: years.length,
    boyCount: 0,
    ecChildBirthDetail: years.map((year, place) => ({ id: place + 1, childDob: `${year}-02-01` })),
  });
  expect(sent(eligibleCouple, of(2019, 2021), of(2019), of(2019, 2022))).toMatchObject(of(2019));
  expect(sent(eligibleCouple, of(2019, 2021), of(2019), of(2018, 2021))).toMatchObject(of(2018));
});

test('the month that she has chosen herself is not lost without a word, where somebody else has moved the day', () => {
  const began = { programDateTime: '2026-10-05', monthId: 10 };
  const theirs = { programDateTime: '2026-11-07', monthId: 11 };
  expect(sent(maa, began, theirs, { monthId: 9 })).toMatchObject({ called: ['Program Date'] });
  expect(sent(maa, began, theirs, { subjectId: 2 })).toMatchObject({ ...theirs, called: [] });
});

test('she is asked about the means that she has ticked for a couple, where both have noted that the woman is not pregnant', () => {
  const began = { isPregnant: true, isFamilyPlanning: false, ecRegConMethodList: [] };
  const theirs = { isPregnant: false, isFamilyPlanning: true };
  const hers = { isPregnant: false, ecRegConMethodList: [{ conMethodId: 5 }] };
  const { called } = sent(eligibleCouple, began, theirs, hers);
  expect(called).toEqual(['Has the couple used any means of family planning?']);
});

test('she is asked about the mobile number that she has corrected in a birth, where somebody else has named its mother since', () => {
  const began = { familyMbrId: 11, ecId: null, motherName: 'Sita', mobNo: '9876500001' };
  const theirs = { ecId: 5, motherName: 'Sita Bai', mobNo: '9876500002' };
  expect(sent(birth, began, theirs, { mobNo: '9876500003' })).toMatchObject({ called: ['Mother Name'] });
  expect(sent(birth, began, theirs, { childName: 'Asha' })).toMatchObject({ ...theirs, called: [] });
});

test.each<[string, AnyRecord, AnyRecord, AnyRecord]>([
  [
    'the day of the marriage, where she answers that the woman is married',
    { isMarried: null, marriageDate: '2015-05-10' },
    { marriageDate: '2015-05-09' },
    { isMarried: true },
  ],
  [
    'the means of family planning, where she has only answered in the diary whether there are any',
    { isFamilyPlanning: true, ecRegConMethodList: [{ id: 7, conMethodId: 5 }] },
    { ecRegConMethodList: [{ id: 8, conMethodId: 4 }] },
    { isFamilyPlanning: false },
  ],
  [
    'the means of family planning that somebody has ticked first',
    { isFamilyPlanning: false, ecRegConMethodList: [] },
    { ecRegConMethodList: [{ id: 8, conMethodId: 4 }] },
    { isFamilyPlanning: true },
  ],
])('what somebody has corrected stays, and her form has left alone: %s', (_, began, theirs, hers) => {
  expect(sent(eligibleCouple, began, theirs, hers)).toMatchObject({ ...theirs, ...hers });
});

test('the means of family planning that she has taken out stay out, where somebody has answered in the diary that there are none', () => {
  const condom = { id: 7, conMethodId: 5 };
  const began = { isFamilyPlanning: true, ecRegConMethodList: [condom] };
  const answered = { isFamilyPlanning: false };
  expect(sent(eligibleCouple, began, answered, { ecRegConMethodList: [] })).toMatchObject({
    ...answered,
    ecRegConMethodList: [{ ...condom, isDeleted: true }],
  });
});

test('what her form has emptied with the answer above stays empty, whatever somebody has corrected in it', () => {
  const began = { isMarried: true, marriageDate: '2015-05-10' };
  const hers = { isMarried: false, marriageDate: null };
  expect(sent(eligibleCouple, began, { marriageDate: '2015-05-09' }, hers)).toMatchObject(hers);
});

test('the day of antenatal care that somebody has corrected stays, where she has answered "No" by mistake above it', () => {
  const began = { id: 7, isAncDone: true, ancDate: '2026-12-01', fetalMoveId: 1 };
  const corrected = { ancDate: '2026-12-11' };
  expect(sent(anc, began, corrected, { isAncDone: false })).toMatchObject({ isAncDone: false, ...corrected });
});

test('the costs of a training are blank, where two people have each changed a part of its line of the plan', () => {
  const began = { id: 7, moduleId: 7, slNoId: 102, goiId: 3, perUnitCost: '500' };
  const theirs = { moduleId: 6, perUnitCost: '600' };
  const hers = { slNoId: 101, goiId: 1, perUnitCost: '700' };
  expect(sent(trainingRecord, began, theirs, hers)).toMatchObject({ ...theirs, ...hers, perUnitCost: null });
  expect(sent(trainingRecord, began, {}, hers)).toMatchObject(hers);
  expect(sent(trainingRecord, began, theirs, { name: 'Basics' })).toMatchObject(theirs);
});

test('an answer of a home visit reads the same under its own key as in the list of answers', () => {
  const answers = (...all: (string | number)[]) =>
    all.map((answer, place) => ({ quesId: [1, 9, 20, 28][place], answer }));
  const began = {
    homeVisitDetails: answers(3, '98.6', 2400, 'false'),
    mother1_1: 3,
    mother2_9: '98.6',
    mother3_20: 2400,
    mother4_28: false,
  };
  const theirs = { homeVisitDetails: answers('3', '99.1', '2600', 'true') };
  const hers = { mother1_1: 4, homeVisitDetails: answers(4, '98.6', 2400, 'false') };
  expect(sent(homeVisit, began, theirs, hers)).toMatchObject({
    mother1_1: 4,
    mother2_9: '99.1',
    mother3_20: 2600,
    mother4_28: true,
  });
});

const alive = { isMotherLive: true, isChildLive: true, hvStatusId: 1, isCaseCloser: false };
// The list tells with each visit whether any of them closes the child's case.
test.each<[string, AnyRecord, AnyRecord, AnyRecord, AnyRecord]>([
  [
    'an earlier visit does not close the case of a child that was entered as dead by mistake since',
    { ...alive, visitDays: 42 },
    { isCaseCloser: true },
    { weightGram: 3200 },
    alive,
  ],
  [
    'a newborn is visited, whose death was a mistake, where somebody else has entered that of the mother',
    { ...alive, visitDays: 3, isChildLive: false, hvStatusId: 4 },
    { isMotherLive: false, hvStatusId: 5, isCaseCloser: true },
    { isChildLive: true, hvStatusId: 1 },
    { isMotherLive: false, isChildLive: true, hvStatusId: 3, isCaseCloser: false },
  ],
  [
    "a child's death that somebody else has entered closes its case, where another visit had done so before",
    withBegan({ ...alive, visitDays: 90, isCaseCloser: true }, { ...alive, isCaseCloser: true }),
    { isChildLive: false, hvStatusId: 4 },
    { weightGram: 3200, isCaseCloser: false },
    { isChildLive: false, isCaseCloser: true },
  ],
  [
    'a death that she takes back closes no case, where an earlier visit names it, too',
    { ...alive, visitDays: 90, isChildLive: false, hvStatusId: 4, isCaseCloser: true },
    {},
    { isChildLive: true, isCaseCloser: false },
    { isChildLive: true, hvStatusId: 4, isCaseCloser: false },
  ],
])('%s', (_, began, theirs, hers, expected) => {
  expect(sent(homeVisit, began, theirs, hers)).toMatchObject(expected);
});

test('she is asked where somebody else has taken back the "Yes" in a visit, under which she has corrected an answer', () => {
  const answers = (given: object) =>
    Object.entries(given).map(([quesId, answer]) => ({
      id: 70 + Number(quesId),
      quesId: Number(quesId),
      answer,
    }));
  const began = { 1: '3', 66: 'true', 67: 'true', 68: 'false', 109: 'true', 110: 'CHC' };
  const visit = (given: object) => ({ ...alive, homeVisitDetails: answers({ ...began, ...given }) });
  const theirs = {
    ...visit({}),
    homeVisitDetails: answers({ 1: '5', 66: 'false', 109: 'true', 110: 'PHC' }),
  };
  const above = (hers: object) => {
    const copies = { madeFrom: visit({}), newest: theirs };
    const typed = visit(hers);
    const changed = changedKeys(homeVisit, typed, copies.madeFrom);
    const laid = { changed, body: overNewest(homeVisit, typed, changed, copies) };
    const { called, body } = withAnswersAbove(homeVisit, typed, copies, laid);
    const rows = body.homeVisitDetails as { quesId: number; answer: unknown }[];
    return [called, Object.fromEntries(rows.map(({ quesId, answer }) => [quesId, String(answer)]))];
  };
  expect(above({ 68: 'true' })).toEqual([
    ['Questions to mother'],
    { 1: '5', 66: 'true', 67: 'true', 68: 'true', 109: 'true', 110: 'PHC' },
  ]);
  expect(above({ 1: '4' })).toEqual([[], { 1: '4', 66: 'false', 109: 'true', 110: 'PHC' }]);
});

test('a question of the risk checklist has one row, where the record had none and two people have corrected it', () => {
  const row = { questionId: 7, queNo: 7, question: 'Cough?', partId: 2, answerType: 'boolean' };
  const began = { partBScore: 0, cbacDetailsList: [] };
  const theirs = { partBScore: 1, cbacDetailsList: [{ ...row, id: 81, answer: 'true', score: 1 }] };
  const hers = { cbacDetailsList: [{ ...row, id: 0, answer: null, score: 0 }] };
  expect(sent(cbacChecklist, began, theirs, hers)).toMatchObject(theirs);
});

const counted = { survivingChild: 1, girlCount: 1, boyCount: 0 };
const village = (villageId: number, isPrimary: boolean, tolaName = 'Upper') => ({
  villageId,
  isPrimary,
  tolaName,
});

test('a child that was counted before is one, whichever year two people have filled in for it', () => {
  const child = (childDob: string, id?: number) => ({ ecChildBirthDetail: [{ id, childDob }] });
  const began = { ...counted, ecChildBirthDetail: [] };
  expect(sent(eligibleCouple, began, child('2017-02-01', 902), child('2018-02-01'))).toMatchObject({
    ...counted,
    ...child('2018-02-01', 902),
  });
});

test('a worker’s own village stays the one that her profile names, whichever is the first one in its list', () => {
  const began = { villageId: 602, villageList: [village(601, true), village(602, false)] };
  expect(sent(korvelProfile, began, {}, { fatherName: 'Ramlal' })).toMatchObject({ villageId: 602 });
});

test('a worker has a village left where two people have each taken out one, and in another one the hamlet that she has corrected', () => {
  const began = { tolaName: 'Upper', villageList: [village(601, true), village(602, false)] };
  const without601 = { villageList: [village(602, true)] };
  const without602 = { villageList: [village(601, true)] };
  expect(sent(korvelProfile, began, without601, without602)).toMatchObject(without601);
  const moved = { villageList: [village(603, true)] };
  const corrected = {
    tolaName: 'Lower',
    villageList: [village(601, true, 'Lower'), village(602, false, 'Lower')],
  };
  expect(sent(korvelProfile, began, moved, corrected)).toMatchObject({
    tolaName: 'Lower',
    villageList: [village(603, true, 'Lower')],
  });
});

test('a household and a birth have a status left where two people have each taken out one of two', () => {
  const statuses = (...ids: number[]) => ({
    familyRegistrationStatus: ids.map((familyStatusId) => ({ familyStatusId })),
  });
  expect(sent(family, statuses(1, 2), statuses(1), statuses(2))).toMatchObject(statuses(2));
  const born = (...ids: number[]) => ({
    birthStatusList: ids.map((birthStatusId) => ({ birthStatusId })),
    twinList: [],
  });
  expect(sent(birth, born(3, 4), born(3), born(4))).toMatchObject(born(4));
});

test('nobody has corrected the same where two people have each seen another danger sign in a newborn', () => {
  const signs = (limp: unknown, feeble: unknown, type?: string) => ({
    homeVisitDetails: [
      { id: 4, quesId: 4, answer: '[{"id":1}]', answerDropDownType: type },
      ...[limp, feeble].map((answer, place) => ({ id: 29 + place, quesId: 29 + place, answer })),
      { id: 36, quesId: 36, answer: [limp, feeble].filter((answer) => String(answer) === 'true').length },
    ],
  });
  const copies = { madeFrom: signs('false', 'false'), newest: signs('false', 'true', 'single') };
  const hers = signs(true, 'false', 'single');
  expect(overtakenIn(homeVisit, { body: hers }, ['homeVisitDetails'], copies, hers)).toBeUndefined();
});
