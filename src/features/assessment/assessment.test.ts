import { check } from '@/forms/check';
import type { ListSituation } from '@/lists/declaration';
import { tapFor } from '@/lists/taps';
import { textsOf } from '@/lists/texts';

import { testPhone } from '../../../testing/testPhone';

import { startOfAssessment, type Assessment } from './assessment';
import { assessmentForm } from './assessmentForm';
import { assessmentList } from './assessmentList';
import { blankForm } from './blankForm';
import { detailsOf, scoreOf, totalOf } from './scoring';

jest.mock('@/base/log');

const outline = {
  groups: [
    { id: 7, assessmentGrp: 'Mother & <b>child' },
    { id: 3, assessmentGrp: 'Community' },
  ],
  questions: [1, 2, 3].map((id) => ({ id, assessment: `<i>Q${id}`, maxScore: 2 })),
};
const entry = (masterAssessmentId: number, score: number) => ({
  masterAssessmentId,
  target: 10,
  achieved: 4,
  score,
});
const blocks = [
  { groupId: 3, meetings: entry(3, 0.1), title: 'no entry', none: null },
  { visits: entry(1, 9) },
  5,
  null,
  { groupId: 7, vaccines: entry(2, 0.2), visits: entry(1, 1), moreVisits: entry(1, 5), unasked: entry(4, 9) },
];
const details = detailsOf(blocks, outline);

test.each([
  [5, 10, 2, 1],
  [10, 10, 20, 2],
  [30, 10, 2, 6],
  [1, 3, 2, 0.67],
  [5, 0, 2, 0],
  [0, 0, 2, 0],
])('%d of %d with a highest score of %d scores %d', (achieved, target, maxScore, score) => {
  expect(scoreOf(achieved, target, maxScore)).toBe(score);
});

test('a projection gives its entries by group and question, and only those on the screen are summed', () => {
  expect(details).toEqual([
    { id: 7, ...entry(1, 1) },
    { id: 7, ...entry(1, 5) },
    { id: 7, ...entry(2, 0.2) },
    { id: 3, ...entry(3, 0.1) },
  ]);
  expect(detailsOf({ ...blocks }, outline)).toEqual(details);
  expect(detailsOf(undefined, outline)).toEqual([]);
  expect(totalOf(details)).toBe(1.3);
});

test('the blank form letters the questions of each group, and escapes what the server wrote', () => {
  const html = blankForm(details, outline);
  expect([...html.matchAll(/<h4><b>(\w) : &#60;i&#62;(Q\d)/g)].map(([, ...found]) => found.join())).toEqual([
    'a,Q1',
    'b,Q2',
    'a,Q3',
  ]);
  expect(html).toContain('Q1: Mother &#38; &#60;b&#62;child');
});

const saved: Assessment = {
  id: 0,
  fromDate: '05-03-2024',
  toDate: '01-03-2024',
  totalScore: 1.3,
  assessmentDetailsList: details,
};

test.each<[string, Partial<Assessment>, string | undefined]>([
  ['an unchanged one that ends before it begins', {}, undefined],
  ['a missing date', { toDate: '' }, 'Please Select Date'],
  [
    'figures of another range',
    { toDate: '09-03-2024' },
    'This form cannot be saved until its data has come from the server.',
  ],
])('the save of %s', (_, changes, message) => {
  const about = { mode: 'edit' as const, role: 6, urban: false, given: { ...outline, isLoaded: true } };
  const { complaint, values } = check(assessmentForm, about, { ...startOfAssessment(saved), ...changes });
  expect(complaint?.texts[0]).toBe(message);
  expect(values).toMatchObject({ totalScore: 1.3, assessmentDetailsList: details });
});

test.each([
  [12, 8, 'Already Approved'],
  [6, 3, 'Approval already done by BAF.'],
  [5, 5, 'Approval already done by DAF.'],
  [13, 2, 'edit'],
  [6, 9, 'edit'],
])('role %d taps a card at level %d', (role, approvedLevelId, expected) => {
  const tap = tapFor(assessmentList.taps, { ...saved, approvedLevelId }, { role } as ListSituation);
  expect(tap?.say ?? tap?.open).toBe(expected);
});

test('a card has no empty lines about an approval of which the phone knows nothing', () => {
  const lines = textsOf(assessmentList.columns, { role: 6, language: 'en' } as ListSituation)(saved);
  expect(lines.filter((line) => line !== undefined)).toEqual(['05-03-2024', '01-03-2024', '1.3']);
});

describe('on the road', () => {
  const one = testPhone();

  test('saved and edited offline it is sent once, stays listed, and a UCF approves it as the BTT', async () => {
    await one.signIn('62000001');
    const { road, api } = one.app;
    const kind = one.kind('assessment');
    await one.offline(async () => {
      await road.saveRecord(kind, startOfAssessment(saved));
      const [kept] = await road.listRecords(kind);
      await road.saveRecord(kind, { ...startOfAssessment(kept), totalScore: 2 }, kept);
    });
    expect(await one.upload()).toMatchObject({ sent: 1, left: [] });
    const onServer = await one.onServer('assessment');
    expect(onServer).toMatchObject([
      { ...saved, id: expect.any(Number), totalScore: 2, korvelBadge: null, villageId: null },
    ]);
    expect(onServer[0]).not.toHaveProperty('figuresFor');
    const held = await road.listRecords(kind);
    expect(held).toMatchObject([{ id: onServer[0]!.id, sync_status: 1 }]);

    await one.signIn('42000001');
    const sent = jest.spyOn(api.user, 'sendFormApproval').mockResolvedValue({ status: 'OK' });
    const outcome = await road.decide(kind, held[0], { choice: 'approve', reason: '' });
    expect(outcome.message).toBe('Record inserted successfully');
    expect(sent.mock.calls[0]).toContainEqual(
      expect.objectContaining({ id: held[0].id, modeId: 30, aprRemarks: 'BTT Approved', approverRoleId: 11 }),
    );
  });
});
