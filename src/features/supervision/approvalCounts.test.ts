import { testPhone } from '../../../testing/testPhone';

import { approvalRows } from './approvalCounts';

jest.mock('@/base/log');

const one = testPhone();

test.each([
  ['a rural Korvel Sathi', '51000001', ['61000001', '61000002']],
  ['an urban one, whose workers have a role of their own', '53000001', ['62000001', '62000002']],
  ['an urban block supervisor', '42000001', ['62000001', '62000002', '62000003', '62000004', '62000005']],
])('the workers of %s, also without network', async (_, supervisor, expected) => {
  await one.signIn(supervisor);
  const found = await one.app.workers.getKorvelList();
  expect(found.workers.map(({ userCode }) => userCode)).toEqual(expected);

  const stored = found.workers.map((worker) => ({
    ...one.app.workers.rowOfWorker(worker, supervisor),
    createdAt: new Date(),
    sync_status: 1,
  }));
  await one.app.store.KorvelRepository.storeRows(stored);
  const offline = await one.offline(one.app.workers.getKorvelList);
  expect(offline.workers.map(({ userCode }) => userCode)).toEqual(expected);
});

test('the counts of a worker come as rows, and a refusal as its message', async () => {
  await one.signIn('51000001');
  const { ApprovalScreenData } = one.app.counts;
  const [first] = await ApprovalScreenData({ userCode: '61000001' });
  expect(first).toMatchObject({ title: 'Family Registration', mode: 2 });
  await one.goesWrong('getAllServicesListStatusParams', 'refuse', { message: 'Not now' });
  await expect(ApprovalScreenData({ userCode: '61000002' })).rejects.toThrow('Not now');
});

const waiting = { totalRecords: 9, ksathi: { pending: 5 }, ucf: { pending: 2 }, anm: { pending: 1 } };
const counts = {
  familyRecords: { approvalStatusFamily: waiting },
  hbncRecords: { approvalStatusHBNC: waiting },
  childRegRecords: { approvalStatusChildReg: waiting },
  wellnessActivityRecords: {},
  incentiveRecords: { approvalStatusIncentive: { totalRecords: 4 } },
  homeSurveyRecords: { approvalStatusHomeSurvey: waiting },
  maaPrgrmRecords: {},
};

test.each([
  [
    'Korvel Sathi',
    5,
    [
      [2, 9, 5],
      [8, 9, 5],
      [31, 9, 5],
      [45, 0, 0],
      [29, 4, 0],
      [31, undefined, undefined],
    ],
  ],
  [
    'urban block supervisor',
    11,
    [
      [2, 9, 2],
      [8, 9, 2],
      [10, 9, 2],
      [31, 9, 2],
      [24, undefined, undefined],
      [29, 4, undefined],
      [31, undefined, undefined],
    ],
  ],
  ['ANM', 8, [[8, 9, 1]]],
  ['worker', 6, []],
])('what waits for a %s', (_, role, expected) => {
  expect(approvalRows(role, counts).map(({ mode, total, pending }) => [mode, total, pending])).toEqual(
    expected,
  );
});
