import type { AnyRecord } from '@/records/kinds';

import type { Sample } from '../../../testing/samples';
import { testPhone } from '../../../testing/testPhone';

jest.mock('@/base/log');

let samples: Record<string, Sample>;
let signOut: (userCode: string) => Promise<void>;
const one = testPhone(() => {
  ({ samples } = jest.requireActual('../../../testing/samples'));
  ({ LogoutUserTemp: signOut } = jest.requireActual('@/shell/navigation/logout'));
});
const worker = '61000001';

test('a waiting antenatal visit keeps its number, where the list of visits fails after she has signed out and in', async () => {
  await one.signIn(worker);
  const { refreshList, listRecords, saveRecord } = one.app.road;
  const [pregnancy, visit] = [samples.pregnancy!, samples['antenatal visit']!];
  for (const { kind } of [pregnancy, visit]) await refreshList(kind);
  const { pwId, ancNo } = (await listRecords<AnyRecord>(visit.kind))[0]!;
  const woman = (await listRecords<AnyRecord>(pregnancy.kind)).find(({ id }) => id === Number(pwId));
  const given = { waiting: async () => woman, sent: async () => woman };
  const typed = { ...(await visit.start()), ...(await visit.typed(given)), ancNo: Number(ancNo) + 1 };
  await one.offline(() => saveRecord(visit.kind, typed));

  await signOut(worker);
  await one.signIn(worker);
  await one.goesWrong('getAncListById', 'fail');
  await refreshList(visit.kind);
  expect(await one.upload()).toMatchObject({ sent: 1, left: [] });
  expect((await one.onServer('anc')).at(-1)).toMatchObject({ pwId, ancNo: Number(ancNo) + 1 });
});
