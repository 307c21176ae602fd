import { setLanguage } from '@/base/texts';
import { check } from '@/forms/check';
import { actFor, endActing } from '@/records/acting';
import { store } from '@/state';

import { answerText, type Questionnaire } from './answers';
import { idOfVisit, type ScheduleEntry } from './children';
import { asSent, missedReport, newVisit, statusBefore, statusToCorrect, type Visit } from './visit';
import { openedVisit, visitForm, visitToSave } from './visitForm';

jest.mock('@/base/log');

const area = {
  stateId: 10,
  districtId: 101,
  blockId: 201,
  blockTypeId: 2,
  clusterId: 301,
  hscHwcId: 401,
  gpId: 501,
};
const user = {
  id: 9,
  userCode: '61',
  name: 'Sunita',
  roleId: 6,
  ...area,
  locationTypeId: 1,
  villageId: 601,
  hierarchyTypeId: 8,
};
const signIn = (more: object = {}) => store.dispatch({ type: 'DO_LOGIN', payload: { ...user, ...more } });
beforeEach(async () => {
  signIn();
  endActing();
  await setLanguage('en');
});

const [number, yesNo, dropDown] = ['Textbox', 'Radio Button', 'Dropdown'];
// prettier-ignore
const questions = ([
  [1, 1, number], [1, 4, dropDown], [1, 66, yesNo], [1, 67, yesNo], [2, 9, number], [3, 20, number], [4, 29, yesNo],
  [4, 30, yesNo], [4, 36, number], [4, 37, yesNo], [4, 108, dropDown], [4, 109, yesNo], [4, 110, dropDown],
  [5, 38, yesNo], [6, 45, yesNo], [6, 46, yesNo],
] as const).map(([quesGrpId, id, fieldType]) => ({ id, quesGrpId, fieldType, label: '', labelHindi: '' }));

const asked: Questionnaire = { questions, quesFor: 'HBNC', isSaved: false };
const urine: Questionnaire = {
  ...asked,
  questions: [...questions, { id: 7, quesGrpId: 1, fieldType: number, label: '', labelHindi: '' }],
};
const young: Questionnaire = { ...asked, quesFor: 'HBYC' };
const lists = {
  warmTypes: [{ id: 2, label: 'Blanket', labelHindi: 'कंबल' }],
  govtInstitutes: [{ id: 1, label: 'PHC', labelHindi: 'पीएचसी' }],
};
const child = { childId: 7, childName: 'Kanha', familyMbrId: 20 };
const entry: ScheduleEntry = {
  id: 705,
  childId: 7,
  visitNo: 6,
  visitDays: 28,
  visitDate: '2026-01-29',
  hvStatusId: 1,
};
const warm = '[{"id":2,"answer":"Blanket"}]';
const answers = {
  mother1_1: 0,
  mother1_4: warm,
  typemother1_4: 'single',
  warmTypes: [{ id: 2 }],
  mother2_9: '98.4',
  mother3_20: 2300,
  weightGram: 2300,
};
const filled = (more: Partial<Visit> = {}): Visit => ({ ...newVisit(child, entry), ...answers, ...more });
const saved = (more: Partial<Visit>, how = asked) => visitToSave(filled(more), filled(), how);
const byQuestion = ({ homeVisitDetails }: Visit) =>
  Object.fromEntries(homeVisitDetails!.map(({ quesId, answer }) => [quesId, answer]));

const sepsis = 'Diagnosis of infection (Sepsis)';
test.each<[string, Partial<Visit>, string | undefined, Questionnaire?]>([
  ['all answered', {}, undefined],
  ['the first gap speaks', { mother1_4: null, mother3_20: null }, 'Questions to mother'],
  ['a point is no answer', { mother2_9: '.' }, 'Mothers checkUp'],
  ['no weight', { mother3_20: null }, 'Childs checkUp'],
  ['a blank for another institute', { mother4_37: true, indexmother4_108: 6, mother4_108: ' ' }, sepsis],
  ['a referred mother', { mother4_109: true }, sepsis],
  ['the same on a young child', { mother4_109: true }, undefined, young],
  ['what is hidden', { isChildLive: false, mother1_4: null, mother3_20: null, mother4_109: true }, undefined],
  ["no count of the child's urine", {}, 'Questions to mother', urine],
  ['the same of a dead child', { isChildLive: false }, undefined, urine],
  ['the same with a dead mother', { isChildLive: false, isMotherLive: false }, undefined, urine],
  ['a case that closes', { isChildLive: false, mother1_1: null }, undefined, young],
])('Submit: %s', (_, more, section, how = asked) => {
  const { complaint } = check(
    visitForm(how),
    { mode: 'new', role: 6, urban: false, given: lists },
    filled(more),
  );
  expect(complaint?.texts[0]).toBe(section && `Please enter all answers-${section}`);
});

test('a new visit sends what its questions show, and its own keys alone', () => {
  const body = asSent(saved({ mother1_67: true, mother4_29: true, mother4_30: true, mother6_45: false }));
  const plain = (quesId: number, answer: unknown) => ({ quesId, answer, remarks: null });
  const { warmTypes: _, ...keys } = answers;
  expect(body).toEqual({
    ...area,
    ...keys,
    mother1_67: true,
    mother4_29: true,
    mother4_30: true,
    mother6_45: false,
    id: 0,
    childId: 7,
    familyMbrId: 20,
    visitNo: 6,
    visitDays: 28,
    visitDate: '2026-01-29',
    hvStatusId: 1,
    locationTypeId: 1,
    villageId: 601,
    wardId: null,
    ulbId: null,
    uchcId: null,
    uphcId: null,
    hierarchyTypeId: 8,
    priority: '34',
    requestTypeId: 2,
    createdBy: 9,
    entryDate: expect.stringMatching(/^\d\d-\d\d-\d{4}$/),
    isHVMissed: false,
    hvReasonId: null,
    reasonRemarks: '',
    workingReasonOnbehalfOthers: null,
    isMotherLive: true,
    isChildLive: true,
    isCaseCloser: false,
    isHighRisk: false,
    isAwcPresent: '',
    supervisedById: '',
    supervisedBy: '',
    homeVisitDetails: [
      plain(1, 0),
      { ...plain(4, warm), answerDropDownType: 'single' },
      ...[
        plain(66, false),
        plain(9, '98.4'),
        plain(20, 2300),
        plain(29, true),
        plain(30, true),
        plain(36, 2),
        plain(37, false),
      ],
      ...[109, 38, 39, 40, 41, 42, 43, 44, 45].map((id) => plain(id, false)),
    ],
  });
  expect(byQuestion(saved({}, young))).toEqual({ 1: 0, 4: warm, 9: '98.4', 66: false });
});

test.each<[Partial<Visit>, Partial<Visit>, Questionnaire?]>([
  [{ weightGram: 2299 }, { isHighRisk: true }],
  [{ weightGram: null, isHighRisk: true }, { isHighRisk: false }],
  [{ weightGram: 99, visitDays: 14 }, { isHighRisk: false }],
  [{ isMotherLive: false }, { hvStatusId: 3, isCaseCloser: false }],
  [{ isChildLive: false }, { hvStatusId: 4, isCaseCloser: false }],
  [
    { isChildLive: false, isMotherLive: false },
    { hvStatusId: 5, isCaseCloser: true },
  ],
  [{ isChildLive: false }, { hvStatusId: 4, isCaseCloser: true, homeVisitDetails: [] }, young],
  // A death that was named by a slip, and taken back before the visit was sent.
  [{ hvStatusId: 3 }, { hvStatusId: 1 }],
])('the save of a new visit with %j decides %j', (more, verdict, how = asked) => {
  expect(saved(more, how)).toMatchObject(verdict);
});

test.each([
  [1, 1, false, 705],
  [1, 1, true, 0],
  [2, 1, true, 705],
  [2, 1, false, 0],
  [3, 1, true, 705],
  [3, 2, false, 0],
])('day %i as visit %i, at risk %s, goes under the id %i', (visitDays, visitNo, isHighRisk, id) => {
  expect(idOfVisit({ id: 705, visitDays, visitNo, isHighRisk })).toBe(id);
});

describe('a saved visit', () => {
  const edit = { ...asked, isSaved: true };
  const texts = {
    4: warm,
    20: '2500',
    29: 'true',
    30: 'false',
    36: '1',
    37: 'true',
    108: 'पीएचसी',
    110: 'Mission',
    38: 'true',
    200: 'kept',
  };
  const homeVisitDetails = Object.entries(texts).map(([quesId, answer]) => ({
    id: 900 + Number(quesId),
    quesId: Number(quesId),
    answer,
  }));
  const listed = {
    id: 55,
    childId: 7,
    visitDays: 28,
    hvStatusId: 3,
    isHighRisk: false,
    villageId: 602,
    statusId: 5,
    homeVisitDetails,
  };
  const start = () => openedVisit(listed, edit, lists);

  test('starts from its answers and sends them back under their ids', () => {
    expect(start()).toMatchObject({
      isMotherLive: false,
      warmTypes: [{ id: 2 }],
      indexmother4_108: 0,
      indexmother4_110: 6,
    });
    const body = visitToSave({ ...start(), mother4_30: true }, start(), edit);
    expect(body).toMatchObject({
      id: 55,
      hvStatusId: 3,
      villageId: 602,
      weightGram: 2500,
      isHighRisk: false,
    });
    expect(body).not.toHaveProperty('statusId');
    expect(byQuestion(body)).toMatchObject({
      4: warm,
      20: 2500,
      36: 2,
      38: true,
      39: false,
      108: 'पीएचसी',
      200: 'kept',
    });
    expect(body.homeVisitDetails).toContainEqual({ id: 930, quesId: 30, answer: true, remarks: null });
  });

  test.each([
    // The slip that closed a young child's case, and a death of which an earlier visit had told.
    [{ hvStatusId: 4 }, { isChildLive: true }, { hvStatusId: 1, isCaseCloser: false }],
    [{ hvStatusId: 4, isChildLive: true }, {}, { hvStatusId: 4, isCaseCloser: true }],
    [{ hvStatusId: 5 }, { isChildLive: true }, { hvStatusId: 3, isCaseCloser: false }],
    // Her form had begun with a living mother, though an earlier visit had told of her death.
    [{ hvStatusId: 4, visitDays: 180 }, { isChildLive: true }, { hvStatusId: 3, isCaseCloser: false }],
  ])('with %j is corrected by %j to %j', (more, change, verdict) => {
    const visit = { ...listed, ...more };
    const others = [
      { childId: 7, visitDays: 90, hvStatusId: 3 },
      { childId: 7, visitDays: 270, hvStatusId: 1 },
      { childId: 7, visitDays: 42, hvStatusId: 1 },
    ];
    const how = { ...edit, quesFor: 'HBYC' as const, earlierStatus: statusBefore(visit, [visit, ...others]) };
    const before = openedVisit(visit, how, lists);
    expect(visitToSave({ ...before, ...change }, before, how)).toMatchObject(verdict);
  });

  test.each([
    ['names the dead child', { hvStatusId: 4, isChildLive: false, isMotherLive: true }, 1],
    ['tells of the death by its status alone', { hvStatusId: 4, isChildLive: null }, 1],
    ['tells of both deaths by its status alone', { hvStatusId: 5 }, 1],
    ['tells of the living', { hvStatusId: 2 }, 2],
  ])('that %s brings the questions with which she can correct it', (_, more, status) => {
    const earlier = { childId: 7, visitDays: 14, hvStatusId: 1 };
    expect(statusToCorrect({ ...listed, ...more }, [earlier])).toBe(status);
  });

  test.each([
    [99, 14, true],
    [100, 28, false],
    [2299, 28, true],
    [2300, 28, false],
    [1500, 14, false],
  ])('weighed anew at %i grams on day %i is at risk: %s', (grams, visitDays, isHighRisk) => {
    expect(
      visitToSave({ ...start(), visitDays, mother3_20: grams, weightGram: grams }, start(), edit),
    ).toMatchObject({ isHighRisk });
  });

  test('reads in words', () => {
    const read = [
      [4, warm],
      [4, null],
      [29, 'true'],
      [30, false],
      [1, 0],
      // An institute is read as it was stored.
      [27, 'PHC'],
      [1, null],
    ] as const;
    expect(read.map(([id, answer]) => answerText(id, answer, lists.warmTypes, 'hi'))).toEqual([
      'कंबल',
      '',
      'Yes',
      'No',
      '0',
      'PHC',
      'No Answer',
    ]);
  });
});

test('a missed visit that a supervisor reports lies in the places of the worker', () => {
  signIn({ roleId: 13, locationTypeId: 2, wardId: 1, profileData: { villageList: [{ wardId: 2 }] } });
  actFor({ userCode: '62', ...area, clusterId: 302, wardId: 3, villageList: [{ wardId: 4 }] });
  expect(missedReport(child, entry, { hvReasonId: 4, reasonRemarks: ' ' })).toEqual({
    ...area,
    clusterId: 302,
    locationTypeId: 2,
    villageId: null,
    wardId: 4,
    hierarchyTypeId: 8,
    id: 0,
    childId: 7,
    familyMbrId: 20,
    childName: child.childName,
    visitNo: 6,
    visitDays: 28,
    visitDate: '2026-01-29',
    hvStatusId: 1,
    isHVMissed: true,
    hvReasonId: 4,
    reasonRemarks: null,
    workingReasonOnbehalfOthers: 'on behalf of korvel',
    priority: '34',
    requestTypeId: 2,
    entryDate: expect.any(String),
    homeVisitDetails: [],
    isAwcPresent: false,
    supervisedById: 8,
  });
});
