// A couple has got a child. Her phone has no network when she enters it, and the Korvel Sathi enters one, too.
import type { AnyRecord } from '@/records/kinds';

import { testPhone } from '../../../testing/testPhone';

import type { Couple } from './couple';

jest.mock('@/base/log');

const one = testPhone(() => jest.requireActual<typeof import('./couple')>('./couple'));
const { own } = one;
const worker = '61000001';

test.each([
  ['she is asked where the other one has entered a girl, and she a boy', 'girlCount', 'boyCount', true],
  ['a girl of whom both have heard is there once', 'girlCount', 'girlCount', false],
] as const)('%s, and all counts agree', async (_, theirs, hers, isAsked) => {
  await one.signIn(worker);
  const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
  const kind = own.eligibleCouple;
  const rows: AnyRecord[] = await one.desk().demo('records?kind=eligibleCouple');
  const couple = rows.find((row) => row.userCode === worker && row.statusId === 13)!;
  const { id } = couple;
  const elder = { id: 901, childDob: '2020-02-01' };
  Object.assign(couple, { survivingChild: 1, girlCount: 1, boyCount: 0, ecChildBirthDetailModel: [elder] });
  await one.desk().demo('records', { kind: 'eligibleCouple', rows });
  await refreshList(kind);
  const opened = (await listRecords<Couple>(kind)).find((listed) => listed.id === id)!;
  const begun = own.startOfCouple(opened);
  const withChild = (count: 'girlCount' | 'boyCount', child: object) => ({
    survivingChild: 2,
    [count]: begun[count] + 1,
    ecChildBirthDetail: [...begun.ecChildBirthDetail, { ...child, childDob: '2026-02-01' }],
  });
  const editor = openEditor(undefined, begun);
  await one.offline(() => saveRecord(kind, { ...begun, ...withChild(hers, {}) } as Couple, opened, editor));

  const { ecChildBirthDetail: ecChildBirthDetailModel, ...counts } = withChild(theirs, { id: 902 });
  Object.assign(couple, { ...counts, ecChildBirthDetailModel });
  await one.desk().demo('records', { kind: 'eligibleCouple', rows });
  one.later(601_000);
  if (isAsked) await one.sendAllTheSame(kind, opened.rowKey);
  else expect(await one.upload()).toMatchObject({ sent: 1, left: [] });
  const now = (await one.onServer('eligibleCouple')).find((row) => row.id === id) as unknown as Couple;
  expect(now).toMatchObject({
    survivingChild: 2,
    ...(isAsked ? { girlCount: 1, boyCount: 1 } : { girlCount: 2 }),
  });
  expect(now.ecChildBirthDetailModel!.map(({ childDob }) => childDob)).toEqual(['2020-02-01', '2026-02-01']);
});
