import type { Column, ListSituation } from '@/lists/declaration';
import { tapFor } from '@/lists/taps';
import { textsOf } from '@/lists/texts';
import { RoleId } from '@/records/chain';
import { store } from '@/state';

import type { Family } from '../families/family';

import { followUpRows, followUps, memberTable, surveyCards, surveyFamilies, withLatest } from './lists';
import { membersShown, type Member } from './member';
import type { Survey } from './record';

const survey = (id: number, more: object) =>
  ({ id, rowKey: id, memberId: 12, statusId: 13, isDiarrhoeaCamp: false, ...more }) as Survey;
const rows = (...ids: number[]) => ({ homeSurveyDiseaseList: ids.map((diseaseId) => ({ diseaseId })) });

test('follow-ups stand in the order of the server, the rows of a survey last first, without campaign visits', () => {
  const surveys = [
    survey(1, { ...rows(1, 2), approvedLevelId: 1 }),
    survey(2, { ...rows(3), approvedLevelId: 1, isDiarrhoeaCamp: true }),
    survey(3, { ...rows(4), approvedLevelId: 6, isDiarrhoeaCamp: null }),
  ];
  const shown = (role?: number) => followUpRows(surveys, role).map((row) => row.filteredDisease.diseaseId);
  expect([shown(), shown(5), shown(8), shown(6)]).toEqual([[2, 1, 4], [2, 1], [4], []]);
});

test.each([
  [6, 8, 'Already Approved', 'Already Approved. Do you want to view the record?'],
  [6, 3, 'its state', 'Approval has already been given by BAF. Do you want to view the record?'],
  [6, 9, 'edit', 'edit'],
  [4, 2, 'edit', expect.stringContaining('it must be approved again')],
])('role %i at level %i: a follow-up "%s", a campaign visit "%s"', (role, approvedLevelId, first, second) => {
  const at = { role, language: 'en' } as ListSituation;
  const one = { ...survey(1, { approvedLevelId, approvalState: 'its state' }), filteredDisease: {} };
  const { say, open } = tapFor(followUps.taps, one, at)!;
  const visit = tapFor(surveyCards.taps, { ...one, isDiarrhoeaCamp: true }, at)!;
  expect([typeof say === 'function' ? say(one, at) : (say ?? open), visit.ask ?? visit.open]).toEqual([
    first,
    second,
  ]);
  // Any survey can be corrected, but none that was approved without a question.
  expect(tapFor(surveyCards.taps, one, at)).toMatchObject({
    open: 'edit',
    ...(approvedLevelId !== 9 && { ask: expect.stringContaining('it must be approved again') }),
  });
});

test('the card of a survey calls nobody the head of the family but the head', () => {
  const at = { role: 6, language: 'en' } as ListSituation;
  const named = surveyCards.columns.filter(({ title }) => ['Head Member', 'Name'].includes(title));
  const texts = (isHof: boolean) => textsOf(named, at)(survey(1, { isHof, bnfName: 'Meera' }));
  expect([texts(true), texts(false)]).toEqual([
    ['Meera', undefined],
    [undefined, 'Meera'],
  ]);
});

test('the survey of a member names the family by its number, and not by that of the member', () => {
  const at = { role: 6, language: 'en' } as ListSituation;
  const one = { ...survey(1, { familyId: 77, familyMbrId: 200000012 }), filteredDisease: {} };
  const shown = [followUps, surveyCards].map(({ columns }) =>
    textsOf(columns.filter(({ title }) => title === 'Family ID') as Column<Survey>[], at)(one),
  );
  expect(shown).toEqual([['77'], ['77']]);
});

test('the family table names the head, except under the numbers of four other tiles', () => {
  const at = { role: 6, language: 'en' } as ListSituation;
  const head = (formId: number) =>
    textsOf(surveyFamilies(formId).columns.slice(0, 1), at)({ name: 'Suresh' } as Family)[0];
  expect([23, 101, 5, 6, 12, 33].map(head)).toEqual(['Suresh', 'Suresh', '', '', '', '']);
});

test('a family whose village comes in English alone has it in Hindi from the phone', () => {
  const villagesList = [{ id: 601, villageName: 'Amarpur', villageNameHn: 'अमरपुर' }];
  store.dispatch({ type: 'MASTER_CHANGED', payload: { villagesList } });
  const family = { villageId: 601, villageName: 'Amarpur' } as unknown as Family;
  const village = surveyFamilies(23).columns.filter(({ title }) => title === 'Village Name');
  expect(textsOf(village, { role: 6, language: 'hi' } as ListSituation)(family)).toEqual(['अमरपुर']);
});

test("a member shows her own latest survey, and a head's saved profile replaces the bare entry", () => {
  const meera = { id: 12, rowKey: 12, diseaseName: 'listed' } as Member;
  const surveys = [
    survey(3, { ...rows(1, 2), surveyDate: 'new' }),
    survey(1, rows(5)),
    survey(4, { memberId: 13 }),
  ];
  expect(withLatest(meera, surveys)).toMatchObject({
    surveyDate: 'new',
    diseaseId: 2,
    diseaseName: undefined,
  });
  expect(withLatest(meera, [])).toEqual(meera);
  const disease = memberTable(() => {}).columns.filter(({ title }) => title === 'Disease');
  const shown = textsOf(disease, { role: 6, language: 'en' } as ListSituation);
  const campaign = survey(5, { isDiarrhoeaCamp: true });
  expect(shown(withLatest({ ...meera, diseaseName: null }, [...surveys, campaign]))).toEqual([
    'STOP Diarrhea Campaign',
  ]);
  // An illness that the server names matters more than the visit after it.
  expect(shown(withLatest(meera, [...surveys, campaign]))).toEqual(['listed']);

  // A survey of hers that came back marks her, until she has corrected it.
  const back = survey(2, {
    statusId: 5,
    approvedLevelId: 9,
    ksAprRemarks: 'Not malaria',
    surveyDate: '2026-02-03',
  });
  const [name] = memberTable(() => {}).columns;
  const markFor = (role: number, ...hers: Survey[]) =>
    name!.mark!(withLatest(meera, hers), { role, language: 'en' } as ListSituation);
  const markOf = (...hers: Survey[]) => markFor(6, ...hers);
  expect(markOf(back, survey(3, {}))).toMatch(/03-02-2026\n.+: Not malaria$/);
  expect([markOf({ ...back, sync_status: 0 }), markOf(survey(3, {}))]).toEqual([undefined, undefined]);
  // An ANM is shown no rejections.
  expect(markFor(RoleId.ANM, back)).toBeUndefined();

  const bare = { id: null, rowKey: -500, standInKey: -500, isHof: true } as Member;
  const unsent = { id: null, rowKey: -7, isHof: true } as Member;
  expect(membersShown([meera, bare])).toEqual([bare, meera]);
  expect(membersShown([unsent, meera, bare])).toEqual([unsent, meera]);
});
