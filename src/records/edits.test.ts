import { testPhone } from '../../testing/testPhone';

import type { RecordModeKey } from './chain';
import { changedKeys, decidedSince, overNewest, saysTheSame, standingOnBoth, withBegan } from './edits';
import type { AnyRecord, RecordKind } from './kinds';
import { hasArrived } from './unanswered';

jest.mock('@/base/log');

const numbered = (id: number) => ({ id, name: `Row ${id}`, mobile: 1 });
const [a, b, c] = [numbered(1), numbered(2), numbered(3)];
const hers = { id: 0, name: 'Hers' };
const arrived = { ...hers, id: 9 };
const second = { id: 0, name: 'Second' };
const renamed = { ...a, name: 'New' };

test.each<[string, AnyRecord[], AnyRecord[], AnyRecord[] | undefined, AnyRecord[]]>([
  ['both add a row', [a, b, hers], [a, b, c], undefined, [a, b, c, hers]],
  [
    'both change one row, each another field',
    [renamed, b],
    [{ ...a, mobile: 2 }, b],
    undefined,
    [{ ...renamed, mobile: 2 }, b],
  ],
  [
    'both change the same field: hers stays',
    [renamed, b],
    [{ ...a, name: 'Theirs' }, b],
    undefined,
    [renamed, b],
  ],
  ['she takes a row out', [b], [a, b, c], undefined, [b, c]],
  ['another takes one out', [renamed, b], [a], undefined, [renamed]],
  ['another takes out the one she changed', [renamed, b], [b], undefined, [renamed, b]],
  [
    'the server has numbered all anew, as somebody else has changed one',
    [renamed, b],
    [
      { ...a, id: 7 },
      { ...b, mobile: 2, id: 8 },
    ],
    undefined,
    [
      { ...renamed, id: 7 },
      { ...b, mobile: 2, id: 8 },
    ],
  ],
  [
    'her new row has arrived unanswered',
    [a, b, hers],
    [a, b, c, arrived],
    [a, b, c, hers],
    [a, b, c, arrived],
  ],
  ['hers has not arrived, but another has', [a, b, hers], [a, b, c], [a, b, hers], [a, b, c, hers]],
  ['she takes out what has arrived unanswered', [a, b], [a, b, arrived], [a, b, hers], [a, b]],
  [
    'she corrects one of two that have arrived unanswered',
    [a, b, hers, { ...second, name: 'Corrected' }],
    [a, b, { ...second, id: 8 }, arrived],
    [a, b, hers, second],
    [a, b, arrived, { ...second, id: 8, name: 'Corrected' }],
  ],
  ['she changes back what has arrived unanswered', [a, b], [renamed, b], [renamed, b], [a, b]],
  ['she takes out the last of hers, and another adds one', [], [arrived, c], [hers], [c]],
])('inner rows, where %s', (_, own, now, sent, expected) => {
  const kind = { rows: { list: 'id' } } as unknown as RecordKind;
  const typed = sent && [{ list: sent.filter((one) => one !== c) }];
  const copies = {
    madeFrom: { list: [a, b] },
    newest: { list: now },
    unanswered: sent && [{ list: sent }],
    typed,
  };
  expect(overNewest(kind, { list: own }, ['list'], copies)).toEqual({ list: expected });
});

test('of a row that she corrects while the record waits, only what she has changed counts as read in the report', () => {
  const kind = { title: 'Records', entity: 'FamilyRegistration', rows: { list: 'id' } } as RecordKind;
  const [began, read] = [a, { ...a, name: 'Theirs' }].map((row) => ({ id: 5, list: [row, b] }));
  const typed = { id: 5, list: [{ ...a, name: 'Theirs', mobile: 2 }, b] };
  expect(standingOnBoth(kind, began!, read!, typed).list).toEqual([b, a]);
});

test('the year of a new child that somebody else has corrected stays, where she corrects another value', () => {
  const kind = { rows: { children: 'id' } } as unknown as RecordKind;
  const madeFrom = { day: 1, children: [{ id: 0, year: 2022 }] };
  const newest = { day: 1, children: [{ id: 7, year: 2023 }] };
  expect(overNewest(kind, { ...madeFrom, day: 2 }, ['day'], { madeFrom, newest })).toEqual({
    ...newest,
    day: 2,
  });
});

test.each<[string, AnyRecord, AnyRecord, AnyRecord]>([
  [
    'that somebody else has corrected in a form without a cipher stays',
    { aadharNo: '234567890124', encrAadharNo: '234567890124', mobNo: '2' },
    { aadharNo: '345678901238', encrAadharNo: null, mobNo: '1' },
    { aadharNo: '345678901238', encrAadharNo: '345678901238', mobNo: '2' },
  ],
  [
    'that she has corrected there does not go beside the cipher of the old one',
    { aadharNo: '345678901238', encrAadharNo: null, mobNo: '1' },
    { aadharNo: '234567890124', encrAadharNo: 'Cipher==', mobNo: '2' },
    { aadharNo: '345678901238', encrAadharNo: null, mobNo: '2' },
  ],
])('an Aadhaar number %s', (_, typed, newest, expected) => {
  const kind = { aadhaar: ['encrAadharNo'] } as unknown as RecordKind;
  const madeFrom = { aadharNo: '234567890124', encrAadharNo: null, mobNo: '1' };
  const changed = typed.mobNo === '2' ? ['mobNo'] : ['aadharNo'];
  expect(changedKeys(kind, typed, withBegan(madeFrom, madeFrom))).toEqual(changed);
  expect(overNewest(kind, typed, changed, { madeFrom, newest })).toEqual(expected);
});

test('where both have put the same answer right, what one of them has entered below it stays', () => {
  const kind = { follows: [{ from: ['isHead'], gives: ['name'] }] } as unknown as RecordKind;
  const madeFrom = { isHead: true, name: 'Somaru' };
  const newest = { isHead: false, name: 'Budhram' };
  const laid = (typed: AnyRecord, ...sent: AnyRecord[]) =>
    overNewest(kind, typed, Object.keys(typed), { madeFrom, newest, sent });
  expect(laid({ isHead: false, name: '' })).toEqual(newest);
  expect(laid({ isHead: false, name: 'Mohan' })).toEqual({ isHead: false, name: 'Mohan' });
  // After a lost answer the newest may be her own, which she corrects.
  expect(laid({ isHead: false, name: '' }, newest)).toEqual({ isHead: false, name: '' });
  expect(laid({ isHead: false, name: '' }, madeFrom)).toEqual(newest);
});

test('a server that keeps rows is told which she took out, also when none is left of those that she opened', () => {
  const kind = { rows: { list: 'id' }, keepsRows: ['list'] } as unknown as RecordKind;
  const typed = [{ list: [hers] }];
  const copies = { madeFrom: { list: [a, b] }, newest: { list: [arrived, c] }, unanswered: typed, typed };
  expect(overNewest(kind, { list: [] }, ['list'], copies)).toEqual({
    list: [{ ...arrived, isDeleted: true }, c],
  });
});

test('an answer without an id, of which the server has heard unanswered, takes over the id that it has there', () => {
  const kind = { rows: { answers: 'quesId' } } as unknown as RecordKind;
  const typed = [{ answers: [{ quesId: 4, answer: 'Yes' }] }];
  const newest = { answers: [{ id: 77, quesId: 4, answer: 'Yes' }] };
  const copies = { madeFrom: { answers: [] }, newest, unanswered: typed, typed };
  expect(overNewest(kind, { answers: [{ quesId: 4, answer: 'No' }] }, ['answers'], copies)).toEqual({
    answers: [{ id: 77, quesId: 4, answer: 'No' }],
  });
});

const then = { topic: 'Water', list: [a, b] };
const earlier = { ...a, followUps: [{ no: 1 }, { no: 2 }] };
test.each<[string, boolean, AnyRecord, AnyRecord]>([
  ['shows her change, and does not tell another', true, { topic: 'Food', time: '10:00' }, { topic: 'Food' }],
  ['does not tell what she changed', false, { time: '10:00' }, {}],
  [
    'shows one change, and not the other',
    false,
    { topic: 'Food', place: 'School' },
    { topic: 'Food', place: null },
  ],
  ['is as it was, and she has changed nothing', true, {}, {}],
  ['is rejected', false, { topic: 'Food' }, { topic: 'Food', statusId: 5 }],
  ['writes her "no" as a word', true, { held: false }, { held: 'false' }],
  ['has her row, and that of another', true, { list: [a, b, hers] }, { list: [a, b, c, arrived] }],
  ['lacks her row', false, { list: [a, b, hers] }, { list: [a, b, c] }],
  [
    'has more in her row than she sent',
    true,
    { list: [{ ...a, followUps: [{ no: 2 }] }, b] },
    { list: [earlier, b] },
  ],
  [
    'does not tell what she changed in a row',
    false,
    { list: [{ ...a, remark: 'Ill' }, b] },
    { list: [a, b] },
  ],
  ['lacks the row that she took out', true, { list: [a] }, { list: [a] }],
  [
    'still has the row that she took out',
    false,
    { list: [{ ...a, mobile: 2 }] },
    { list: [{ ...a, mobile: 2 }, b] },
  ],
])('an edit without an answer, where the list %s, has arrived: %s', (_, expected, changes, there) => {
  const kind = { rows: { list: 'id' } } as unknown as RecordKind;
  const body = { ...then, ...changes };
  const copies = { madeFrom: then, newest: { ...then, ...there } };
  expect(hasArrived(kind, body, Object.keys(changes), copies, { body })).toBe(expected);
});

const untold = { time: '10:00' };
test.each<[string, AnyRecord, AnyRecord, AnyRecord, AnyRecord?]>([
  ['what another had changed before', then, { ...then, topic: 'Food' }, untold],
  [
    'what an earlier request of hers had brought',
    then,
    { ...then, topic: 'Food' },
    { topic: 'Food', ...untold },
  ],
  ['what she has changed back', then, then, { topic: 'Water', ...untold }],
  [
    'a row that another had added',
    then,
    { ...then, list: [a, b, c] },
    { list: [{ ...a, remark: 'Ill' }, b, c] },
  ],
  ['a blank where she has said "no"', { ...then, held: null }, { ...then, held: null }, { held: false }],
  [
    'her "no" where she has taken it back',
    { ...then, held: false },
    { ...then, held: false },
    { held: null },
  ],
  [
    'a blank where she has said "no" in a row',
    { ...then, list: [{ ...a, held: null }] },
    { ...then, list: [{ ...a, held: null }] },
    { list: [{ ...a, held: false }] },
  ],
])('that the list shows %s does not prove that an edit has arrived', (_, madeFrom, over, changes) => {
  const kind = { rows: { list: 'id' } } as unknown as RecordKind;
  const body = { ...over, ...changes };
  const sent = { body, over };
  expect(hasArrived(kind, body, Object.keys(changes), { madeFrom, newest: over }, sent)).toBe(false);
});

test.each<[string, AnyRecord[], AnyRecord[]]>([
  ['that was there', [{ ...a, mobile: 2, remark: 'Ill' }, b], [{ ...a, mobile: 2 }, b]],
  ['that is new', [a, b, { ...arrived, remark: 'Ill' }], [a, b, arrived]],
])(
  'a change in a row %s, made since the request, has not arrived where the list does not tell it',
  (_, list, there) => {
    const kind = { rows: { list: 'id' } } as unknown as RecordKind;
    const copies = { madeFrom: then, newest: { ...then, list: there } };
    expect(hasArrived(kind, { ...then, list }, ['list'], copies)).toBe(false);
    expect(hasArrived(kind, { ...then, list: there }, ['list'], copies)).toBe(true);
  },
);

test.each([
  ['the same number', '234567890135', '234567890135', true],
  ['a number that was put right', '345678901238', '234567890135', false],
  ['two ciphers, which may be of the same number', 'q8Zt==', 'x1Lp==', true],
])('a copy on the phone with %s', (_, aadharNo, before, isSame) => {
  const kind = { title: 'Checklist', entity: 'FamilyRegistration' } as RecordKind;
  expect(saysTheSame(kind, { mobNo: '9', aadharNo }, { mobNo: '9', aadharNo: before })).toBe(isSame);
});

test('what her form had filled in where nothing stood, and she has taken out, is her change', () => {
  const kind = {} as RecordKind;
  const opened = withBegan({ id: 1, topic: null }, { topic: 'Water' });
  expect(changedKeys(kind, { topic: 'Water' }, opened)).toEqual([]);
  expect(changedKeys(kind, { topic: null }, opened)).toEqual(['topic']);
  const ticked = withBegan({ id: 1, held: null }, { held: true });
  expect(changedKeys(kind, { held: false }, ticked)).toEqual(['held']);
});

describe('on the road', () => {
  const one = testPhone();

  const woman = { dob: '1990-01-01', deathDate: '2026-01-01', age: 36, genderId: 2, deathTypeId: 2 };
  const here = { isCrPr: true, ctolaName: 'Upper', ptolaName: 'Upper', cmohalla: 'A', pmohalla: 'A' };
  const twins = {
    birthStatusList: [{ birthStatusId: 2, birthStatus: 'Twins' }],
    childName2: 'Munni',
    brWeightGram2: 2500,
    brWeightKg2: 2.5,
    twinList: [{ id: 1, birthStatus: 'Normal', childName: 'Munni', brWeightGram: 2500 }],
  };
  const visits = (first: number, second: number) => ({
    mon3_1: String(first),
    mon6_1: String(second),
    hbycDetailsList: [
      { quesId: 1, mon3: first, mon6: second, mon9: 0, mon12: 0, mon15: 0, total: first + second },
    ],
  });
  const children = (...days: string[]) => days.map((childDob, place) => ({ id: place + 1, childDob }));
  test.each<[string, RecordModeKey, AnyRecord, AnyRecord, AnyRecord, AnyRecord]>([
    [
      'a child of 1,950 g is at high risk',
      'birth',
      { brWeightGram: 1900, isHighRisk: true },
      { brWeightGram: 1950 },
      { brWeightGram: 2300, isHighRisk: false },
      { brWeightGram: 1950, isHighRisk: true },
    ],
    [
      'a twin weighs the same in both places',
      'birth',
      twins,
      { childName2: 'Mona', twinList: [{ ...twins.twinList[0], childName: 'Mona' }] },
      { brWeightGram2: 2100, brWeightKg2: 2.1, twinList: [{ ...twins.twinList[0], brWeightGram: 2100 }] },
      {
        childName2: 'Mona',
        twinList: [expect.objectContaining({ childName: 'Mona', brWeightGram: 2100, brWeightKg: 2.1 })],
      },
    ],
    [
      'a woman of 70 is no maternal death',
      'death',
      { ...woman, deathTypeId: 1 },
      { deathTypeId: 2 },
      { dob: '1955-01-01', age: 71 },
      { age: 71, deathTypeId: 1 },
    ],
    [
      'the permanent address is as the other left it, who had named one',
      'death',
      here,
      { cmohalla: 'B', pmohalla: 'B' },
      { isCrPr: false, ctolaName: 'Lower', ptolaName: 'Far' },
      { isCrPr: false, cmohalla: 'B', pmohalla: 'A', ptolaName: 'Far' },
    ],
    [
      'the permanent address is the one that she has named',
      'death',
      here,
      { isCrPr: false, ptolaName: 'Far' },
      { ctolaName: 'Lower', ptolaName: 'Lower', cmohalla: 'B', pmohalla: 'B' },
      { isCrPr: false, ctolaName: 'Lower', cmohalla: 'B', pmohalla: 'A', ptolaName: 'Far' },
    ],
    [
      'a child born at home has no institute',
      'birth',
      { brPlace: 'Institute', instTypeId: 1, instName: 'A' },
      { instName: 'B' },
      { brPlace: 'home', instTypeId: null, instName: null },
      { brPlace: 'home', instTypeId: null, instName: null },
    ],
    [
      'a delivery at home has no institute',
      'delivery',
      { deliveryPlace: 'Institute', instTypeId: 1, govInstId: 4, privateInstName: '' },
      { govInstId: 5 },
      { deliveryPlace: 'home', instTypeId: null, govInstId: null },
      { deliveryPlace: 'home', instTypeId: '', govInstId: '' },
    ],
    [
      "a delivery in a private hospital has none of the government's",
      'delivery',
      { deliveryPlace: 'Institute', instTypeId: 1, govInstId: 4, privateInstName: '' },
      { govInstId: 5 },
      { instTypeId: 2, govInstId: null, privateInstName: 'Care' },
      { instTypeId: 2, govInstId: '', privateInstName: 'Care' },
    ],
    [
      'the permanent address follows the current one',
      'death',
      { ...here, isCrPr: false, ptolaName: 'Far' },
      { isCrPr: true, ptolaName: 'Upper' },
      { ctolaName: 'Lower' },
      { isCrPr: true, ctolaName: 'Lower', ptolaName: 'Lower' },
    ],
    [
      'a family to which each of two people has added a child has both',
      'family',
      { fcounts: 2, childs0to9: 2, mchild: 1, fchild: 1, transChild: 0, totalMbrCounts: 4 },
      { childs0to9: 3, mchild: 2, totalMbrCounts: 5 },
      { childs0to9: 3, fchild: 2, totalMbrCounts: 5 },
      { childs0to9: 4, mchild: 2, fchild: 2, totalMbrCounts: 6 },
    ],
    [
      'a family has as many members as its groups',
      'family',
      { fcounts: 1, mcounts: 1, totalMbrCounts: 2 },
      { fcounts: 2, totalMbrCounts: 3 },
      { mcounts: 3, totalMbrCounts: 4 },
      { fcounts: 2, mcounts: 3, totalMbrCounts: 5 },
    ],
    [
      'only a scheduled tribe can be a particularly vulnerable one',
      'family',
      { casteId: 1, pvgts: false },
      { pvgts: true },
      { casteId: 3, pvgts: null },
      { casteId: 3, pvgts: null },
    ],
    [
      'a family without a disability has no type of one',
      'family',
      { isDisability: true, disabilityTypeId: 2, disabilityType: 'Blind' },
      { disabilityTypeId: 3, disabilityType: 'Deaf' },
      { isDisability: false, disabilityTypeId: null, disabilityType: null },
      { isDisability: false, disabilityTypeId: null, disabilityType: null },
    ],
    [
      'a couple has as many children as it has girls and boys',
      'eligibleCouple',
      { survivingChild: 2, girlCount: 1, boyCount: 1 },
      { survivingChild: 3, girlCount: 2 },
      { survivingChild: 3, boyCount: 2 },
      { survivingChild: 4, girlCount: 2, boyCount: 2 },
    ],
    [
      'a woman who is not married has no husband',
      'eligibleCouple',
      { isMarried: true, husbandName: 'Ram', marriageDate: '2015-01-01' },
      { marriageDate: '2016-01-01' },
      { isMarried: false, husbandName: null, marriageDate: null },
      { isMarried: false, husbandName: null, marriageDate: null },
    ],
    [
      'a pregnancy stays at risk where somebody has said so beside other symptoms',
      'anc',
      { pwStatus: 'High Risk', ancSymptomList: [{ symptomId: 3 }], weightKg: 48 },
      { weightKg: 52 },
      { ancSymptomList: [{ symptomId: 29 }] },
      { pwStatus: 'High Risk', ancSymptomList: [{ symptomId: 29 }], weightKg: 52 },
    ],
    [
      'a pregnancy stays at risk where she has said so, and somebody has chosen "None" among the symptoms',
      'anc',
      { pwStatus: 'Normal', ancSymptomList: [] },
      { pwStatus: 'High Risk' },
      { ancSymptomList: [{ symptomId: 29 }] },
      { pwStatus: 'High Risk', ancSymptomList: [{ symptomId: 29 }] },
    ],
    [
      'a pregnancy stays at risk where somebody has said so, and she has chosen "None" among the symptoms',
      'anc',
      { pwStatus: 'Normal', ancSymptomList: [] },
      { ancSymptomList: [{ symptomId: 29 }] },
      { pwStatus: 'High Risk' },
      { pwStatus: 'High Risk', ancSymptomList: [{ symptomId: 29 }] },
    ],
    [
      'the counts of a report are those of its cells',
      'hbyc',
      visits(1, 1),
      visits(4, 1),
      visits(1, 7),
      {
        mon3_1: '4',
        mon6_1: '7',
        hbycDetailsList: [expect.objectContaining({ mon3: 4, mon6: 7, total: 11 })],
      },
    ],
    [
      'a child added meanwhile stays, though a diary writes the dates in another pattern',
      'eligibleCouple',
      { mobNo: '1', ecChildBirthDetail: children('2020-02-01') },
      { mobNo: '2', ecChildBirthDetail: children('01-02-2020') },
      { ecChildBirthDetail: children('2020-02-01', '2024-02-01') },
      {
        mobNo: '2',
        ecChildBirthDetail: [{ id: 1 }, { id: 2, childDob: '2024-02-01' }].map(expect.objectContaining),
      },
    ],
  ])('after an edit was laid over a newer copy, %s', (_, mode, madeFrom, hers, theirs, expected) => {
    const [kind, body] = [one.kind(mode), { ...madeFrom, ...hers }];
    const laid = overNewest(kind, body, changedKeys(kind, body, madeFrom), {
      madeFrom,
      newest: { ...madeFrom, ...theirs },
    });
    expect(laid).toMatchObject(expected);
  });

  test('a visit to a child follows the approval of its case; any other save would take that back', () => {
    const [madeFrom, newest] = [{ approvedLevelId: 1 }, { approvedLevelId: 8 }];
    const since = (...changed: string[]) =>
      decidedSince(one.kind('mtc'), madeFrom, newest, { role: 6, changed });
    expect([since('mtcFollowup', 'levelOfUser'), since('mtcFollowup', 'samNo'), since()]).toEqual([
      undefined,
      'approved',
      'approved',
    ]);
  });

  test('members who arrived without an answer are neither doubled nor kept when she takes them out', async () => {
    await one.signIn('51000001');
    const kind = one.kind('vhsnc');
    const { saveRecord, listRecords } = one.app.road;
    const members = async () => {
      const there = (await one.onServer('vhsnc')).find(({ vhsncName }) => vhsncName === 'Asha Samiti');
      return (there?.vhsncMemberList as AnyRecord[]).map(({ mbrName }) => mbrName);
    };
    const newest = async () => (await listRecords(kind))[0]!;
    const correct = async (...names: string[]) => {
      const opened = await newest();
      const held = opened.vhsncMemberList as AnyRecord[];
      const vhsncMemberList = names.map(
        (mbrName) => held.find((row) => row.mbrName === mbrName) ?? { mbrName },
      );
      await one.offline(() => saveRecord(kind, { ...opened, vhsncMemberList }, opened));
    };
    const loseAnswer = async () => {
      await one.goesWrong('saveVhsncReg', 'drop');
      await one.upload();
      one.later();
    };
    const vhsncMemberList = [{ mbrName: 'Dhaniram' }, { mbrName: 'Phulbai' }];
    const committee = { id: 0, vhsncName: 'Asha Samiti', villageId: 4, vhsncMemberList };
    await one.offline(() => saveRecord(kind, committee));
    await loseAnswer();
    await correct('Phulbai', 'Sukhmati');
    await loseAnswer();
    expect(await members()).toEqual(['Phulbai', 'Sukhmati']);
    await correct('Sukhmati', 'Ramlal');
    expect(await one.upload()).toMatchObject({ left: [] });
    expect((await members()).sort()).toEqual(['Ramlal', 'Sukhmati']);
  });

  test.each([
    ['vhsnc', 'saveVhsncReg', '51000001', 'vhsncMemberList', 'mbrName', {}, {}],
    ['apr', 'saveAprReg', '51000001', 'aprTaskList', 'workDone', { id: 0 }, { id: 0 }],
    [
      ...([
        'childVaccination',
        'saveChildVaccinationReg',
        '61000001',
        'vaccinList',
        'processedStatus',
      ] as const),
      { vaccineId: 14 },
      { vaccineId: 15 },
    ],
  ] as const)(
    'an edit of %s keeps the row that another added, and her own, though it did not get through at first',
    async (mode, method, user, list, name, own, other) => {
      await one.signIn(user);
      const kind = one.kind(mode);
      const { saveRecord, refreshList, listRecords } = one.app.road;
      await refreshList(kind);
      const rowsOf = (record?: AnyRecord) => (record?.[list] ?? []) as AnyRecord[];
      const opened = (await listRecords(kind)).find(
        (record) => record.statusId === 13 && rowsOf(record).length > 0,
      )!;
      const withRow = (row: object) => ({ ...opened, [list]: [...rowsOf(opened), row] });
      await one.offline(() => saveRecord(kind, withRow({ ...own, [name]: 'Hers' }), opened));
      await kind.save?.({ userCode: user }, withRow({ ...other, [name]: 'Theirs' }));
      await one.goesWrong(method, 'cut');
      expect(await one.upload()).toMatchObject({ sent: 0 });
      one.later();

      expect(await one.upload()).toMatchObject({ sent: 1, left: [] });
      const there = (await one.onServer(mode)).find(({ id }) => id === opened.id);
      const added = rowsOf(there).slice(rowsOf(opened).length);
      expect(added.map((row) => row[name])).toEqual(['Theirs', 'Hers']);
    },
  );
});
