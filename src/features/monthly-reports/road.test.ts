import type { Listed } from '@/records/rows';

import { testPhone } from '../../../scripts/test-phone';

import type { Report } from './report';

jest.mock('@/base/log');

let kinds: typeof import('./kinds');
const one = testPhone(() => (kinds = jest.requireActual('./kinds')));

const reportOf = (monthId: number): Report => ({
  id: 0,
  year: 2022,
  monthId,
  mprTaskModelList: [{ id: 0, date: `05-0${monthId}-2022`, workDone: 'Camp' }],
  mprAdditionalWorkModelList: [],
});

test.each([
  ['never went out moves to another month', false, 'kept', 4],
  ['lost its reply stays in its month', true, 'refused', 3],
])('a report that %s', async (_, isLost, state, month) => {
  await one.signIn('51000001');
  const save = () => kinds.saveMonth(reportOf(3));
  if (isLost) await one.goesWrong('saveMprRegNew', 'drop');
  await (isLost ? save() : one.offline(save));
  const waiting = (await one.app.road.listRecords(kinds.mpr)).find(({ sync_status }) => sync_status === 0);
  expect(await one.offline(() => kinds.saveMonth(reportOf(4), waiting))).toMatchObject({ state });

  expect(await one.upload()).toMatchObject({ sent: 1, left: [] });
  const there = (await one.onServer('mpr')).filter(({ year }) => year === 2022);
  expect(there).toMatchObject([{ monthId: month, mprTaskModelList: [{ workDone: 'Camp' }] }]);
});

test('a row that is corrected while its report is on the way is not doubled', async () => {
  await one.signIn('51000001');
  await one.offline(() => kinds.saveMonth(reportOf(3)));
  const newest = async () => (await one.app.road.listRecords(kinds.mpr))[0] as Listed<Report>;
  const { fetch } = globalThis;
  globalThis.fetch = async (...request) => {
    if (String(request[0]).includes('saveMprRegNew')) {
      globalThis.fetch = fetch;
      const opened = await newest();
      const mprTaskModelList = opened.mprTaskModelList.map((row) => ({ ...row, workDone: 'Survey' }));
      await one.offline(() => kinds.saveMonth({ ...opened, mprTaskModelList }, opened));
    }
    return fetch(...request);
  };
  await one.upload();
  expect(await one.upload()).toMatchObject({ left: [] });
  const there = (await one.onServer('mpr')).filter(({ year }) => year === 2022);
  expect(there).toMatchObject([{ mprTaskModelList: [{ workDone: 'Survey' }] }]);
});
