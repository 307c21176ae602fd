import { check } from '@/forms/check';
import type { Hand, ValueField } from '@/forms/declaration';
import { api } from '@/server/api';

import { cbacDemo, cbacGroup, cbacPart } from '../../../demo-server/features/cbac';

import type { AnswerRow } from './answerRows';
import { adultsOf, isChecklistOf, lastVisitOf, myApprovedFamilies, type CbacRecord } from './cbac';
import { checklistBody, checklistOf, startOfChecklist, totalScore } from './checklist';
import type { ChecklistValues } from './checklist';
import { checklistForm } from './checklistForm';
import { forAgeCalculateREt } from './profile';
import { edit, followUp, plainPage, registration, type Variant } from './variants';

const ok = (data: unknown) => ({ status: 'OK', data });
function answers(method: string, reply: (id: number) => unknown) {
  const group = (method in api.user ? api.user : api.master) as unknown as Record<string, () => unknown>;
  jest.spyOn(group, method).mockImplementation((async (id: number) => reply(id)) as () => unknown);
}

beforeEach(() => {
  for (const [method, data] of Object.entries(cbacDemo.lists ?? {})) {
    if (/Cbac|AgeGroup/.test(method)) answers(method, () => ok(data));
  }
  answers('getCbacAllQuestionList', (part) => ok(cbacPart(part)));
  answers('getCbacGroupQuestnsubQuests', (group) => ok(cbacGroup(group)));
});

const woman = { familyId: 7, familyMbrId: 70, genderType: 'Female', aadharNo: '700066000001', mobNo: '98' };
const login = { id: 9, stateId: 0, villageId: 4, blockId: 2 };
const given = {
  years: ['2023-24', '2024-25', '2025-26'].map((label, place) => ({ id: place + 3, label })),
  months: ['January', 'February', 'March'].map((label, place) => ({ id: place + 1, label })),
};

async function filled(variant: Variant, typed: object = {}, saved?: CbacRecord) {
  const checklist = checklistOf(variant, await variant.questionnaire().load(), saved ?? woman, saved);
  const answered = Object.keys(typed).filter((name) => name.includes('_'));
  const start = startOfChecklist(checklist);
  const about = { mode: 'new', role: 6, urban: false, given } as const;
  const form = checklistForm(checklist);
  const verdict = check(form, about, { ...start, ...typed, answered } as ChecklistValues);
  const values = verdict.values as unknown as ChecklistValues;
  const body = JSON.parse(JSON.stringify(checklistBody(checklist, values, login)));
  const row = (queNo: number) => body.cbacDetailsList.find((one: AnswerRow) => one.queNo === queNo);
  return { form, start, body, row, total: totalScore(checklist, values), says: verdict.complaint?.texts[0] };
}

test.each([
  [{ A_1: 3, A_3: true, A_6: true }, [5, 0, 0, 0]],
  [{ A_1: 1 }, [0, 0, 0, 0]],
  [{ A_1: 5, A_2: 3, A_4: 2, A_5: true, A_6: false }, [8, 0, 0, 0]],
  [{ B1_7: true, B1_8: false, B2_30: true, B3_40: true }, [0, 3, 0, 0]],
  [{ C_58: [1, 2], D_59: 4, D_60: 2 }, [0, 0, 0, 4]],
])('%j scores %j', async (typed, scores) => {
  for (const variant of [plainPage, registration]) {
    const { body, total } = await filled(variant, typed);
    expect([body.partAScore, body.partBScore, body.partCScore, body.partDScore]).toEqual(scores);
    expect(total).toBe(scores.reduce((sum, score) => sum + score));
  }
});

test('a first checklist carries the year and month of its visit, and its rows in the order of the record', async () => {
  const { body, row } = await filled(registration, { visitDate: '2025-03-31', A_1: 2, C_57: [3, 1] });
  expect(body).toMatchObject({ id: 0, cbacNo: 0, visitNo: 1, isFollowup: false, fnYearId: 4, monthId: 3 });
  expect(body).toMatchObject({ familyId: 7, familyMbrId: 70, korvelId: 9, stateId: 10, wardId: null });
  expect(body).toMatchObject({
    isHof: 'false',
    isDisability: false,
    genderId: 2,
    modeId: 48,
    modeName: 'CBAC',
  });
  expect(Object.keys(body).filter((key) => /followupDate|cbacId|total/.test(key))).toEqual([]);
  const order = body.cbacDetailsList.map(({ partId, subPartId }: AnswerRow) => `${partId}${subPartId ?? ''}`);
  expect([...new Set(order)]).toEqual(['1', '21', '3', '22', '23', '4']);
  expect(row(6)).toMatchObject({ answer: 'false', score: 0, selectedID: null });
  expect(JSON.parse(row(1).answer)).toMatchObject({
    id: 2,
    age: '30 to 39 years',
    labelHindi: '30 से 39 साल',
  });
  expect(row(57).selectedID).toEqual([3, 1]);
  expect(JSON.parse(row(57).answer)).toEqual([
    { fuelName: 'Firewood', fuelNameHn: 'लकड़ी', id: 1, label: 'Firewood', labelHindi: 'लकड़ी' },
    { fuelName: 'Coal', fuelNameHn: 'कोयला', id: 3, label: 'Coal', labelHindi: 'कोयला' },
  ]);
});

test('the plain page has rows and flags of its own, and counts no answer of a woman for a man', async () => {
  const { body, row } = await filled(plainPage, { gender: 1, isDisability: true, B2_30: true, C_57: [] });
  expect(body).toMatchObject({ isDisability: 'true', partBScore: 0 });
  expect(Object.keys(body).slice(-3)).toEqual(['fnYearId', 'monthId', 'cbacDetailsList']);
  expect(row(30)).toMatchObject({ answer: 'false', score: 0 });
  const keys = (queNo: number) => Object.keys(row(queNo)).slice(5).join();
  expect(keys(1)).toBe('answer,selectedID,answerStatus,answerType,score,partId');
  expect([keys(57), row(57).answer]).toEqual(['answer,answerStatus,answerType,partId,score', '[]']);
});

test('the fuel and the exposure are known under their other numbers', async () => {
  answers('getAllCbacQuestions', () => ok([50, 51, 52].map((queNo) => ({ queNo, partId: 3 }))));
  const { row, start } = await filled(registration, { C_50: [1], C_51: [3] });
  expect([row(50).answer, row(51).answer]).toEqual([
    expect.stringMatching(/Firewood/),
    expect.stringMatching(/Dust/),
  ]);
  expect(start).not.toHaveProperty('C_52');
});

const savedRow = (questionId: number, answerType: string, answer: string | null, score = 0) => {
  return { id: 100 + questionId, cbacId: 5, questionId, answerType, answer, score };
};
const record: CbacRecord = {
  ...woman,
  id: 5,
  cbacNo: 305,
  visitNo: '2',
  korvelId: 77,
  hierarchyTypeId: 3,
  villageId: 8,
  wardId: null,
  genderId: 2,
  genderType: 'F',
  isHof: 'false',
  isDisability: true,
  disability: 'Blind',
  partAScore: 4,
  partBScore: 1,
  cbacDetailsList: [
    savedRow(1, 'dropdown', '{"id":3}', 2),
    savedRow(2, 'dropdown', 'not json', 2),
    savedRow(4, 'dropdown', null),
    savedRow(6, 'boolean', 'true', 2),
    savedRow(7, 'boolean', 'true', 1),
    savedRow(57, 'multiselect', '[{"id":1},{"id":4}]'),
  ],
};

test('an edit finds every readable answer, and keeps the worker, the place and the disability', async () => {
  const { start, body, row, total } = await filled(edit, {}, record);
  expect(start).toMatchObject({
    A_1: 3,
    A_2: null,
    A_3: false,
    A_6: true,
    B1_7: true,
    B1_8: null,
    C_57: [1, 4],
  });
  expect(total).toBe(5);
  expect(body).toMatchObject({ id: 5, cbacNo: 305, visitNo: '2', isFollowup: false, followupDate: null });
  expect(body).toMatchObject({
    korvelId: 77,
    villageId: 8,
    blockId: 2,
    hierarchyTypeId: 3,
    disability: 'Blind',
    genderId: 2,
    isHof: 'false',
  });
  expect(row(1)).toMatchObject({ id: 101, cbacId: 5, answer: '{"id":3}', selectedID: 3, score: 2 });
  expect([row(2), row(3)]).toMatchObject([
    { id: 102, answer: null, score: 0 },
    { id: 0, answer: null, score: 0 },
  ]);
  expect((await filled(edit, { A_6: false }, record)).body).toMatchObject({ partAScore: 2, partBScore: 1 });
});

test('an edit finds the fuel and the exposure of a record that numbers them otherwise', async () => {
  answers('getAllCbacQuestions', () => ok([50, 51].map((queNo) => ({ queNo, partId: 3 }))));
  const cbacDetailsList = [
    { ...savedRow(50, 'boolean', 'true', 1), partId: 2 },
    { ...savedRow(57, 'multiselect', '[{"id":4}]'), partId: 3 },
    { ...savedRow(58, 'multiselect', '[{"id":2}]'), partId: 3 },
  ];
  const { start, row } = await filled(edit, {}, { ...record, cbacDetailsList });
  expect(start).toMatchObject({ C_50: [4], C_51: [2] });
  expect(row(50)).toMatchObject({ id: 157, answer: '[{"id":4}]', score: 0 });
});

test('an edit finds the answers of a record that numbers its questions otherwise by their words', async () => {
  const asked = (question: string, questionId: number, partId: number, answer: string) => ({
    ...savedRow(questionId, answer.startsWith('{') ? 'dropdown' : 'boolean', answer, 1),
    question,
    partId,
  });
  const cbacDetailsList = [
    asked('Fever for more than two weeks', 9, 2, 'true'),
    asked('Weight is going down', 11, 2, 'true'),
    asked('Lump in the breast', 12, 2, 'true'),
    asked('Little interest or pleasure in  doing things? ', 52, 4, '{"id":2}'),
    asked('Feeling down or hopeless?', 59, 4, '{"id":3}'),
  ];
  const { start, row } = await filled(edit, {}, { ...record, cbacDetailsList });
  // The number still tells where the words are nobody else's.
  expect(start).toMatchObject({ B1_9: null, B1_10: true, B1_11: true, B1_12: null, B2_30: true, D_59: 2 });
  expect([row(59).id, row(60).id]).toEqual([152, 159]);
});

test('points that an older record holds for a "No" are not carried on', async () => {
  const old = {
    ...record,
    partAScore: 2,
    totalScore: 3,
    cbacDetailsList: [savedRow(6, 'boolean', 'false', 2)],
  };
  expect(await filled(followUp, {}, old)).toMatchObject({ total: 1, body: { partAScore: 0 } });
});

test.each([
  [{}, { cbacId: 5, visitNo: 3 }],
  [
    { cbacId: 2, visitNo: null },
    { cbacId: 2, visitNo: 1 },
  ],
])('a follow-up of %j is a new record of its series', async (own, series) => {
  const { body, row } = await filled(followUp, { followupDate: '2025-01-02' }, { ...record, ...own });
  expect(body).toMatchObject({ ...series, id: 0, cbacNo: 305, isFollowup: true, followupDate: '2025-01-02' });
  expect([row(1).id, body.korvelId]).toEqual([101, 9]);
  const corrected = await filled(edit, {}, { ...record, ...body, id: 6 });
  expect(corrected.body).toMatchObject({ ...series, id: 6, isFollowup: true });
});

test('a follow-up is a visit of today, with the profile, answers and scores of the last one', async () => {
  jest.useFakeTimers({ now: new Date(2025, 2, 5), doNotFake: ['nextTick', 'setImmediate'] });
  const last = { ...record, visitDate: '2024-01-12', followupDate: '2024-02-12', fnYearId: 3, monthId: 1 };
  const { start, body } = await filled(followUp, {}, { ...last, dob: '1980-03-05', age: 43 });
  jest.useRealTimers();
  expect(start).toMatchObject({ followupDate: null, contactNumber: '98', disability: 'Blind', A_1: 3 });
  expect(body).toMatchObject({ visitDate: '2025-03-05', fnYearId: 4, monthId: 3, age: 45, partAScore: 4 });
});

test('a corrected visit date takes year and month along', async () => {
  const form = checklistForm(checklistOf(edit, await edit.questionnaire().load(), record, record));
  const field = form.fields.find((one) => 'name' in one && one.name === 'visitDate') as ValueField<
    ChecklistValues,
    typeof given
  >;
  const set = jest.fn();
  field.onChange?.({ values: { visitDate: '2026-02-28' }, given, set } as unknown as Hand<
    ChecklistValues,
    typeof given
  >);
  expect(set).toHaveBeenCalledWith({ fnYearId: 5, monthId: 2 });
});

test.each([plainPage, registration, edit, followUp])(
  "a woman's answers do not count once the gender is a man's, in form %#",
  async (variant) => {
    const saved = {
      ...record,
      partBScore: 2,
      totalScore: 6,
      cbacDetailsList: [...record.cbacDetailsList!, savedRow(30, 'boolean', 'true', 1)],
    };
    const asked = variant.keepsOwner || variant.isNextVisit ? saved : undefined;
    const typed = asked ? {} : { B1_7: true, B2_30: true };
    const before = await filled(variant, { ...typed, gender: 2 }, asked);
    const after = await filled(variant, { ...typed, gender: 1 }, asked);
    expect([before.body.partBScore, after.body.partBScore]).toEqual([2, 1]);
    expect(before.total - after.total).toBe(1);
    expect([before.row(30).answer, after.row(30)]).toMatchObject(['true', { score: 0 }]);
    expect(after.row(30).answer).not.toBe('true');
  },
);

test("a man's stored answers to the women's questions stay as they are while he is one", async () => {
  const cbacDetailsList = [...record.cbacDetailsList!, savedRow(30, 'boolean', 'false')];
  const man = { ...record, genderId: 1, genderType: 'Male', cbacDetailsList };
  expect((await filled(edit, {}, man)).row(30)).toMatchObject({ id: 130, answer: 'false' });
});

test.each([registration, edit, followUp])(
  "who was put down as a man is asked the women's questions once that is corrected, in form %#",
  async (variant) => {
    const man = { ...record, genderId: 1, genderType: 'Male' };
    const { form, start, body, row } = await filled(
      variant,
      { gender: 2, B2_30: true },
      variant === registration ? undefined : man,
    );
    const tab = form.fields.find((one) => 'label' in one && one.label === 'B2 : Women only');
    const isShown = (gender: number) =>
      tab?.show?.({ values: { ...start, gender } } as unknown as Hand<ChecklistValues, typeof given>);
    expect([isShown(1), isShown(2)]).toEqual([false, true]);
    expect([row(30).answer, body.partBScore]).toEqual(['true', variant === registration ? 1 : 2]);
  },
);

test.each([
  [plainPage, { monthId: 1, aadharNo: '' }, 'Please Select the Financial Year'],
  [plainPage, { fnYearId: 1, aadharNo: '' }, 'Please Select the Month'],
  [plainPage, { fnYearId: 1, monthId: 1, aadharNo: '' }, 'Please Enter Aadhaar number'],
  [plainPage, { fnYearId: 1, monthId: 1, isDisability: true }, undefined],
  [registration, { isStateHltInsScheme: true }, 'Please select Visit Date'],
  [edit, { isStateHltInsScheme: true, isDisability: true }, 'Please enter State Health Insurance Schemes'],
  [followUp, { isDisability: true }, 'Please enter Disability details'],
  [followUp, { aadharNo: '' }, 'Please select Follow-Up Date'],
  [edit, { aadharNo: '70006600000' }, 'Aadhar Number Must be 12 Digits'],
  [edit, {}, undefined],
])('check %#', async (variant, typed, message) => {
  expect((await filled(variant, typed)).says).toBe(message);
});

test('there is no checklist without its questions and options', async () => {
  answers('getAllCbacQuestions', () => ok([]));
  await expect(edit.questionnaire().load()).rejects.toThrow('no questions');
  answers('getAllCbacDepress', () => ({ status: 'EXPECTATION_FAILED', message: 'Closed today' }));
  await expect(plainPage.questionnaire().load()).rejects.toThrow('Closed today');
});

test('the lists keep approved families and members from 30, and a follow-up falls back on the listed record', async () => {
  const families = [
    { approvedLevelId: '8', statusId: '14' },
    { approvedLevelId: 8, statusId: 13 },
  ];
  answers('getCbacFamilyDetailsList', () => ok(families));
  expect(await myApprovedFamilies().load()).toEqual([families[0]]);
  answers('getCbacHeadMemberList', () => ok([{ age: 29 }, { age: '30' }, { age: null }]));
  expect(await adultsOf(70).load()).toEqual([{ age: '30' }]);
  for (const [reply, id] of [
    [ok({ id: 6 }), 6],
    [ok({}), 5],
    [{ status: 'NO_INTERNET' }, 5],
  ] as const) {
    answers('getFollowUpByCBACId', () => reply);
    expect((await lastVisitOf(record)).id).toBe(id);
  }
});

test.each([
  ['2000-02-29', new Date(2025, 1, 28), 24],
  ['2000-02-29', new Date(2025, 2, 1), 25],
  ['1985-06-02', new Date(2025, 5, 2), 40],
  ['2025-06-03', new Date(2025, 5, 2), -1],
])('born on %s, on %s she is %i', (birth, today, age) => {
  expect(forAgeCalculateREt(birth, today)).toBe(age);
});

test('a checklist that waits is not taken for that of a relative', () => {
  const meera: CbacRecord = { familyMbrId: 7, bnfName: 'Meera Sahu', dob: '1980-01-01' };
  const isOf = (beneficiaryName: string, dob?: string) =>
    isChecklistOf(meera, { familyMbrId: '7', beneficiaryName, dob });
  // She may correct the day of birth in the checklist.
  expect([isOf('Meera Sahu', '1980-01-01'), isOf('Meera Sahu', '1981-05-06')]).toEqual([true, true]);
  // Where nobody knows it, a whole family may have the first of January.
  expect(isOf('Suresh Sahu', '1980-01-01')).toBe(false);
});
