// Two forms of hers were open on one record, and the first is saved: nobody else was there, so the second asks nothing.
import { testPhone } from '../../../testing/testPhone';
import type { AnyRecord } from '../kinds';

jest.mock('@/base/log');

const one = testPhone(() =>
  jest.requireActual<typeof import('@/features/couples/couple')>('@/features/couples/couple'),
);
const { own } = one;

type Rows = readonly AnyRecord[];
const bornIn = (year: number) => ({ childDob: `${year}-02-01` });
const yearsOf = ({ ecChildBirthDetail, ecChildBirthDetailModel }: AnyRecord) =>
  ((ecChildBirthDetail as Rows | undefined)?.length ? ecChildBirthDetail : ecChildBirthDetailModel) as Rows;

test.each([
  [
    'another child',
    (children: Rows) => ({ ecChildBirthDetail: [...children, bornIn(2015)] }),
    [2012, 2013, 2015],
  ],
  ['her number', () => ({ mobNo: '9876511111' }), [2012, 2013]],
])('the year of a child stays, where the other form corrects %s', async (_, change, born) => {
  const kind = one.kind('eligibleCouple');
  const couples: AnyRecord[] = await one.desk().demo('records?kind=eligibleCouple');
  const { id } = couples.find(
    (couple) => couple.userCode === '61000001' && !couple.isPregnant && yearsOf(couple)?.length === 2,
  )!;
  await one.there('eligibleCouple', id, (couple) => ({
    ecChildBirthDetailModel: [2011, 2013].map((year, place) => ({
      ...yearsOf(couple)[place],
      ...bornIn(year),
    })),
  }));
  await one.signIn('61000001');
  const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
  await refreshList(one.kind('family'));
  await refreshList(kind);
  const held = async () => (await listRecords<AnyRecord>(kind)).find((couple) => couple.id === id)!;
  const opened = await held();
  const open = () => {
    const begun = own.startOfCouple(opened as never);
    const editor = openEditor(undefined, begun);
    return (to: (children: Rows) => object) =>
      saveRecord(kind, { ...begun, ...to(begun.ecChildBirthDetail as Rows) }, opened as never, editor);
  };
  const [first, second] = [open(), open()];
  one.later(1_000);
  const correctYear = ([child, ...others]: Rows) => ({
    ecChildBirthDetail: [{ ...child, ...bornIn(2012) }, ...others],
  });
  expect(await first(correctYear)).toMatchObject({ state: 'sent' });
  one.later();
  const years = (couple: AnyRecord) => yearsOf(couple).map(({ childDob }) => parseInt(String(childDob), 10));
  await one.offline(() => second(change));
  expect(years(await held())).toEqual(born);
  one.later(601_000);
  expect(await one.upload()).toMatchObject({ sent: 1, left: [] });
  expect(years(await one.there('eligibleCouple', id))).toEqual(born);
});

/** A couple of hers, and a way to open its form: then it takes what she changes in it. */
async function coupleOfHers() {
  const kind = one.kind('eligibleCouple');
  await one.signIn('61000001');
  const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
  await refreshList(kind);
  const { id } = (await listRecords<AnyRecord>(kind))[0]!;
  const open = async () => {
    const opened = (await listRecords<AnyRecord>(kind)).find((couple) => couple.id === id)!;
    const begun = own.startOfCouple(opened as never);
    const editor = openEditor(undefined, begun);
    return (change: object) => saveRecord(kind, { ...begun, ...change }, opened as never, editor);
  };
  const there = (changes?: object) => one.there('eligibleCouple', id, changes);
  return { open, there, refresh: () => refreshList(kind) };
}

test('what the first has sent stays, where the clock is set back and a further correction waits', async () => {
  const { open, there } = await coupleOfHers();
  const [first, second] = [await open(), await open()];
  one.later();
  expect(await first({ mobNo: '9876511111' })).toMatchObject({ state: 'sent' });
  one.later(-7_200_000);
  const third = await open();
  await one.offline(() => third({ enrollmentDate: '2026-03-01' }));
  await one.offline(() => second({ femaleName: 'Rani' }));
  one.later(7_200_000);
  expect(await one.upload()).toMatchObject({ sent: 1, left: [] });
  expect(await there()).toMatchObject({
    mobNo: '9876511111',
    enrollmentDate: '2026-03-01',
    femaleName: 'Rani',
  });
});

test('what she has sent before the clock was set back is no news, where she puts it back', async () => {
  const { open, there, refresh } = await coupleOfHers();
  expect(await (await open())({ mobNo: '9876511111' })).toMatchObject({ state: 'sent' });
  await there({ mobNo: '9876522222' });
  await refresh();
  one.later(-7_200_000);
  const again = await open();
  expect(await again({ mobNo: '9876511111' })).toMatchObject({ state: 'sent' });
  expect(await there()).toMatchObject({ mobNo: '9876511111' });
});
