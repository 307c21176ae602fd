// Lists inside a record: what waits on the phone meets a form that was opened from the server's newest copy.
import { testPhone } from '../../testing/testPhone';

import type { AnyRecord } from './kinds';

jest.mock('@/base/log');

const worker = '61000001';
let own: typeof import('@/features/couples/couple');
const one = testPhone(() => {
  own = jest.requireActual('@/features/couples/couple');
});

/** A couple with children on the server, as her list and the "Report" tab open it. */
async function openCouple() {
  await one.signIn(worker);
  const of = one.kind('eligibleCouple');
  const { saveRecord, refreshList, listRecords, openEditor } = one.app.road;
  await refreshList(of);
  const couples = await listRecords<AnyRecord>(of);
  const { id } = couples.find(
    (couple) => (couple.ecChildBirthDetailModel as AnyRecord[])?.length === 2 && !couple.isPregnant,
  )!;
  const there = async () => (await one.onServer('eligibleCouple')).find((couple) => couple.id === id)!;
  const listed = async () => (await listRecords<AnyRecord>(of)).find((couple) => couple.id === id)!;
  const reported = async () => ({ ...(await there()), rowKey: Number(id) }) as AnyRecord;
  const save = async (opened: AnyRecord, change: (children: AnyRecord[], values: AnyRecord) => AnyRecord) => {
    const values = own.startOfCouple(opened as never) as object as AnyRecord;
    const typed = { ...values, ...change(values.ecChildBirthDetail as AnyRecord[], values) };
    return saveRecord(of, typed, opened as never, openEditor());
  };
  const births = async () =>
    ((await there()).ecChildBirthDetailModel as AnyRecord[]).map(({ childDob }) => childDob);
  return { there, listed, reported, save, births };
}

test('the corrected year of a birth that waits stays, where she adds a child from the report', async () => {
  const { listed, reported, save, births } = await openCouple();
  const before = await births();
  const opened = await listed();
  await one.offline(() =>
    save(opened, ([first, ...rest]) => ({
      ecChildBirthDetail: [{ ...first, childDob: '2017-02-01' }, ...rest],
    })),
  );
  const seen = await reported();
  await one.offline(() =>
    save(seen, (children) => ({ ecChildBirthDetail: [...children, { childDob: '2024-02-01' }] })),
  );
  expect(await one.upload()).toMatchObject({ left: [] });
  expect(await births()).toEqual(['2017-02-01', before[1], '2024-02-01']);
});

test('a child that she took out stays out, where she adds another from the report', async () => {
  const { listed, reported, save, births } = await openCouple();
  const before = await births();
  const opened = await listed();
  await one.offline(() => save(opened, ([, ...rest]) => ({ ecChildBirthDetail: rest })));
  const seen = await reported();
  await one.offline(() =>
    save(seen, (children) => ({ ecChildBirthDetail: [...children, { childDob: '2024-02-01' }] })),
  );
  expect(await one.upload()).toMatchObject({ left: [] });
  expect(await births()).toEqual([before[1], '2024-02-01']);
});

test('a method that waits stays, where she adds another from the report', async () => {
  const { listed, reported, save, there } = await openCouple();
  const opened = await listed();
  const add = (conMethodId: number) => (_: AnyRecord[], values: AnyRecord) => ({
    isFamilyPlanning: true,
    ecRegConMethodList: [...(values.ecRegConMethodList as AnyRecord[]), { id: 0, conMethodId }],
  });
  await one.offline(() => save(opened, add(3)));
  const seen = await reported();
  await one.offline(() => save(seen, add(4)));
  expect(await one.upload()).toMatchObject({ left: [] });
  const methods = ((await there()).ecRegConMethodList as AnyRecord[]).map(({ conMethodId }) => conMethodId);
  expect(methods).toEqual(expect.arrayContaining([3, 4]));
});

test.each(['listed', 'reported'] as const)(
  'the year that she corrects in a child whose arrival nobody told her stays, and the child is there once (%s)',
  async (way) => {
    const couple = await openCouple();
    const before = await couple.births();
    const opened = await couple.listed();
    await one.goesWrong('saveEligibleCoupleReg', 'drop');
    await one.goesWrong('getEcListById', 'fail');
    expect(
      await couple.save(opened, (children) => ({
        ecChildBirthDetail: [...children, { childDob: '2023-02-01' }],
      })),
    ).toMatchObject({ state: 'kept' });
    one.later();
    const seen = await couple[way]();
    await one.goesWrong('saveEligibleCoupleReg', 'cut');
    await couple.save(seen, (children) => ({
      ecChildBirthDetail: children.map((child) =>
        child.childDob === '2023-02-01' ? { ...child, childDob: '2024-02-01' } : child,
      ),
    }));
    one.later();
    await one.upload();
    one.later();
    expect(await one.upload()).toMatchObject({ left: [] });
    expect(await couple.births()).toEqual([...before, '2024-02-01']);
  },
);
