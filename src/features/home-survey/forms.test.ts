import { DateUtils } from '@/base/dates';
import { check } from '@/forms/check';
import type { FormMode } from '@/forms/declaration';
import { actFor, endActing } from '@/records/acting';
import { store } from '@/state';

import type { Family } from '../families/family';

import { afterNewestFollowUps, campaignBody, followUpBody, surveyBody } from './bodies';
import { isIncomplete } from './fields';
import { addSurveyForm, campaignForm, editSurveyForm, followUpForm, memberForm } from './forms';
import { familyMember } from './kinds';
import { fromFamily, startOfMember, type Member } from './member';
import { newChild, newRow, type Survey, type SurveyRow } from './record';
import { seededFollowUp, startOfCampaign, startOfFollowUp, startOfSurvey } from './starts';

const profileData = { villageList: [{ villageId: 601, wardId: 71 }] };
const user = {
  id: 9,
  userCode: 'K',
  roleId: 6,
  stateId: 0,
  ulbId: 0,
  villageId: 609,
  wardId: 79,
  profileData,
};
const signIn = (locationTypeId = 1) =>
  store.dispatch({ type: 'DO_LOGIN', payload: { ...user, locationTypeId } });
beforeEach(() => {
  signIn();
  endActing();
});

const about = (mode: FormMode) => ({ mode, role: 6, urban: false, given: { diseases: [] } });
const family = { familyMbrId: 2000005, aadharNo: '700055000001', mobNo: '9876500001' } as Family;
const meera = {
  id: 12,
  familyId: 2000005,
  familyMbrId: 77,
  name: 'Meera',
  aadharNo: '100066000001',
  mobNo: '9876500002',
  genderId: 2,
  dob: '1992-04-12',
} as Member;
const disease = (more?: SurveyRow): SurveyRow => ({ ...newRow(), diseaseTypeId: 3, diseaseId: 4, ...more });
const arav = { ...newChild(), name: 'Arav', age: 0, genderId: 1, motherName: 'Meera' };
const campaignRow = { ...arav, diseaseTypeId: 3, diseaseId: 9 };
const fresh = (homeSurveyDiseaseList: SurveyRow[], diarrheaCampaignList: SurveyRow[] = []) => ({
  ...startOfSurvey(undefined, meera, family),
  homeSurveyDiseaseList,
  diarrheaCampaignList,
});
const earlier = [1, 2].map((followUpNum) => ({ id: followUpNum, followUpNum, isMalariaSlide: true }));
const stored = {
  id: 5,
  memberId: 12,
  familyId: 2000001,
  villageId: 602,
  surveyDate: '2026-02-03',
  hashCode: 'x',
  homeSurveyDiseaseList: [{ id: 501, diseaseTypeId: 3, diseaseId: 2, homeSurveyFollowUpList: earlier }],
} as unknown as Survey;

const details = 'Please Enter Survey Details';
const alone = expect.stringContaining('by itself');

test.each<[string, SurveyRow[], SurveyRow[], unknown[]?]>([
  ['a disease', [disease()], [], undefined],
  ['no rows', [], [], [details]],
  ['a type without disease', [disease({ diseaseId: null })], [], [details]],
  ['a switch turned off again', [disease({ diseaseId: 0 })], [], [details]],
  [
    'what each row lacks first, ahead of a missing disease',
    [
      disease({ diseaseId: null, isServiceRec: true, isFacVisited: true, facTypeId: 1 }),
      disease({ isFacVisited: true, facTypeId: 2, facName: ' ' }),
    ],
    [],
    ['Please Enter Service Date', 'Please Enter Private Facility Center Details'],
  ],
  ['a campaign beside a disease', [campaignRow, disease()], [], [alone]],
  ['children without a campaign row', [disease()], [arav], [alone]],
  ['a child without age', [campaignRow], [{ ...arav, age: null }], [details]],
  [
    'a child with only the mother it took over',
    [campaignRow],
    [{ ...newChild(), motherName: 'Meera' }],
    undefined,
  ],
])('a new survey with %s', (_, rows, children, texts) => {
  expect(check(addSurveyForm, about('new'), fresh(rows, children)).complaint?.texts).toEqual(texts);
});

test('a stored row without a type passes, and a supervisor gives her reason first', () => {
  const values = { ...startOfSurvey(stored), homeSurveyDiseaseList: [{ id: 501 }] };
  expect(check(editSurveyForm, about('edit'), values)).toMatchObject({ messages: {} });
  expect(check(editSurveyForm, about('edit'), values).complaint).toBeUndefined();
  actFor({ userCode: 'W' });
  expect(check(addSurveyForm, about('new'), fresh([])).complaint?.texts).toEqual([
    'Please Enter Reason for Working on behalf of Korvel',
  ]);
});

test('a new survey goes out whole, each row without the fields of the other sort', () => {
  const { homeSurveyDiseaseList, ...body } = surveyBody(fresh([disease()])) as Survey;
  expect(body).toEqual({
    id: 0,
    memberId: 12,
    familyId: 2000005,
    familyMbrId: 77,
    bnfName: 'Meera',
    isHof: false,
    aadharNo: meera.aadharNo,
    mobNo: meera.mobNo,
    genderId: 2,
    dob: '1992-04-12',
    stateId: null,
    districtId: null,
    blockId: null,
    blockTypeId: null,
    clusterId: null,
    gpId: null,
    hscHwcId: null,
    hierarchyTypeId: null,
    locationTypeId: 1,
    ulbId: 0,
    villageId: 601,
    wardId: 79,
    requestTypeId: 1,
    requestLogId: 0,
    workingReasonOnbehalfOthers: null,
    surveyDate: DateUtils.getTodayDateNew(),
    diarrheaCampaignList: [],
    isDiarrhoeaCamp: false,
  });
  expect(homeSurveyDiseaseList).toMatchObject([{ diseaseId: 4, homeSurveyFollowUpList: null }]);
  expect(homeSurveyDiseaseList![0]).not.toHaveProperty('age');

  const campaign = surveyBody(fresh([campaignRow], [{ ...arav, name: 'Isha' }, newChild()])) as Survey;
  expect(campaign).toMatchObject({
    isDiarrhoeaCamp: true,
    homeSurveyDiseaseList: [],
    diarrheaCampaignList: [{ name: 'Arav' }, { name: 'Isha' }],
  });
  expect(campaign.diarrheaCampaignList![0]).not.toHaveProperty('diseaseId');
});

test('a new record takes the first place of the profile, an edit keeps its own', () => {
  signIn(2);
  expect(startOfSurvey(undefined, meera, family)).toMatchObject({ wardId: 71, villageId: 609 });
  expect(startOfCampaign(undefined, meera)).toMatchObject({ wardId: 71, villageId: 601 });
  actFor({ userCode: 'W', wardId: 75, villageList: [] });
  expect(startOfMember(1)).toMatchObject({ wardId: 75 });
  expect(startOfSurvey(stored, meera, family)).toMatchObject({ villageId: 602, familyId: 2000001 });
});

test('an edit adds a follow-up to the earlier ones; a follow-up is sent alone, a removed one not at all', () => {
  const third = { id: 0, followUpNum: 3, homeSurveyId: 5, homeSurveyDiseaseId: 501, remarks: null };
  const followupDate = DateUtils.formatToOnlyDate(new Date());
  const sent = (body: object) => (body as Survey).homeSurveyDiseaseList![0]!;
  const edit = surveyBody({ ...stored, ...startOfSurvey(stored) });
  expect(sent(edit).homeSurveyFollowUpList).toMatchObject([...earlier, { ...third, followupDate }]);
  expect(Object.keys(edit)).not.toEqual(expect.arrayContaining(['hashCode']));
  expect(edit).not.toHaveProperty('isDiarrhoeaCamp');

  const start = startOfFollowUp(stored);
  const row = start.homeSurveyDiseaseList![0]!;
  const entered = { id: 0, followUpNum: 3, isServiceRec: true, serviceRecDtl: 'Tablets' };
  const waiting = { ...row, isCured: true, homeSurveyFollowUpList: [...earlier, entered] };
  expect(
    sent(surveyBody({ ...stored, homeSurveyDiseaseList: [waiting] })).homeSurveyFollowUpList,
  ).toMatchObject([...earlier, { ...entered, isCured: true }]);
  const typed = (editFollowUpData: SurveyRow['editFollowUpData']) => ({
    ...start,
    homeSurveyDiseaseList: [{ ...row, editFollowUpData }],
  });
  expect(sent(followUpBody(start)).homeSurveyFollowUpList).toMatchObject([
    { ...third, followupDate, isMalariaSlide: true, isCured: false, serviceRecDtl: '' },
  ]);
  expect(sent(followUpBody(start))).not.toHaveProperty('editFollowUpData');
  expect(sent(followUpBody(typed([]))).homeSurveyFollowUpList).toEqual([]);
  const undated = typed([{ ...seededFollowUp(row), isServiceRec: true }]);
  expect(check(followUpForm, about('edit'), undated).complaint?.texts).toEqual(['Please Enter Service Date']);
  // A detail that the survey itself lacks can be filled in beside the follow-up, and only that is asked for.
  const lacking = { ...start, homeSurveyDiseaseList: [{ ...row, isServiceRec: true }] };
  const given = {
    diseases: [],
    incomplete: lacking.homeSurveyDiseaseList.filter(isIncomplete).map(({ id }) => id),
  };
  const { complaint } = check(followUpForm, { ...about('edit'), given }, lacking);
  expect(complaint).toMatchObject({ field: 'homeSurveyDiseaseList.0.serviceRecDate' });
});

test('only the opened disease is followed up, and its cure is the answer to the new follow-up', () => {
  const [row] = stored.homeSurveyDiseaseList!;
  const others = [
    { ...row, id: 502, isCured: true },
    { ...row, id: 503 },
  ];
  const survey = { ...stored, homeSurveyDiseaseList: [{ ...row, isCured: true }, ...others] };
  const start = startOfFollowUp({ ...survey, filteredDisease: others[1] });
  const sent = (values: Survey) =>
    (followUpBody(values) as Survey).homeSurveyDiseaseList!.map(({ isCured, homeSurveyFollowUpList }) => [
      isCured,
      homeSurveyFollowUpList!.map((one) => one.isCured),
    ]);
  expect(sent(start)).toEqual([
    [true, []],
    [true, []],
    [false, [false]],
  ]);
  // The second disease is followed up, too, and goes on as cured; the third is cured now.
  const [third, first, second] = start.homeSurveyDiseaseList!;
  const added = { ...second, editFollowUpData: [seededFollowUp(second!)] };
  const cured = { ...third, editFollowUpData: [{ ...seededFollowUp(third!), isCured: true }] };
  expect(sent({ ...start, homeSurveyDiseaseList: [first!, added, cured] })).toEqual([
    [true, []],
    [true, [true]],
    [true, [true]],
  ]);
});

test('a campaign visit drops only a child with nothing entered', () => {
  const visit = (...diarrheaCampaignList: SurveyRow[]) => ({
    ...startOfCampaign(undefined, meera),
    diarrheaCampaignList,
  });
  const said = (values: Survey) => check(campaignForm, about('new'), values).complaint?.texts[0];
  expect(said(visit(newChild()))).toBe(details);
  expect(said(visit(arav, { ...newChild(), motherName: 'Meera' }))).toBe(details);
  expect(said(visit({ ...arav, age: 6 }))).toMatch(/^Age should be less/);
  expect(said(visit(arav, newChild()))).toBeUndefined();
  expect(campaignBody(visit(arav, newChild()))).toMatchObject({ diarrheaCampaignList: [{ age: 0 }] });
});

test.each<[Partial<Member>, string?]>([
  [{}, undefined],
  [{ name: null, mobNo: null }, 'Please Enter Name'],
  [{ name: 'M' }, 'name contains only character'],
  [{ name: 'M3' }, 'name contains only character'],
  [{ mobNo: '587650000', aadharNo: null }, 'Mobile No must  be 10 digit'],
  [{ mobNo: '5876500002' }, 'Mobile number should starts with 6,7,8 or 9'],
  [{ aadharNo: '' }, 'Aadhar Number Must be 12 Digits'],
  [{ aadharNo: '111111111111' }, 'Aadhar number cannot have all same digits'],
  [{ dob: null }, 'Please Select Date'],
])('a member with %j: %s', (typed, message) => {
  const values = { ...startOfMember(null, meera), ...typed };
  const verdict = check(memberForm, { ...about('edit'), given: { isNew: false } }, values);
  expect(verdict.complaint?.texts[0]).toBe(message);
});

test("only the head without a profile takes the family's numbers", () => {
  const bare = {
    id: null,
    standInKey: -1,
    familyId: 2000005,
    familyHeadName: 'Suresh',
    name: null,
  } as Member;
  const sent = (isHof: boolean) =>
    familyMember.body!(startOfMember(null, fromFamily({ ...bare, isHof }, family)));
  expect(sent(true)).toMatchObject({
    id: null,
    name: 'Suresh',
    aadharNo: family.aadharNo,
    mobNo: family.mobNo,
  });
  expect(sent(false)).toMatchObject({ name: null, aadharNo: null, mobNo: null });
});

test('a follow-up that has arrived stands there once, where she finds her cured right after it', () => {
  const survey = (...homeSurveyFollowUpList: object[]) =>
    ({
      ...stored,
      homeSurveyDiseaseList: [{ id: 1, isCured: true, homeSurveyFollowUpList }],
    }) as unknown as Survey;
  const sent = { id: 0, followUpNum: 1, isCured: false, serviceRecDtl: 'Tablets' };
  const laid = afterNewestFollowUps(survey({ ...sent, isCured: true }), survey({ ...sent, id: 7 }), [
    survey(),
    survey(sent),
  ]);
  const [next, ...others] = laid.homeSurveyDiseaseList![0]!.homeSurveyFollowUpList!;
  expect([next!.followUpNum, next!.isCured, next!.serviceRecDtl, others]).toEqual([2, true, undefined, []]);
});
