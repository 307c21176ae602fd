// A correction of hers waits. In a report she corrects the record further, is asked, and corrects one more row of the same list before she presses again.
import type { Sample } from '../../testing/samples';
import { testPhone } from '../../testing/testPhone';

import type { AnyRecord } from './kinds';

jest.mock('@/base/log');

let samples: Record<string, Sample>;
const one = testPhone(() => {
  ({ samples } = jest.requireActual('../../testing/samples'));
});

const bornIn = (place: number, year: number) => (values: AnyRecord) => ({
  ecChildBirthDetail: (values.ecChildBirthDetail as AnyRecord[]).map((child, at) =>
    at === place ? { ...child, childDob: `${year}-01-01` } : child,
  ),
});

test('the year of birth that she corrected before the question is there, too', async () => {
  await one.signIn('61000001');
  const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
  const { kind, start } = samples.couple!;
  for (const name of ['family', 'eligibleCouple']) await refreshList(one.kind(name as never));
  const rows: AnyRecord[] = await one.desk().demo('records?kind=eligibleCouple');
  const held = (await listRecords<AnyRecord>(kind)).map(({ id }) => id);
  const couple = rows.find(
    ({ id, ecChildBirthDetailModel }) =>
      held.includes(id) && (ecChildBirthDetailModel as unknown[] | undefined)?.length === 2,
  )!;
  const there = async (changes: AnyRecord = {}) => {
    const all: AnyRecord[] = await one.desk().demo('records?kind=eligibleCouple');
    const record = Object.assign(
      all.find(({ id }) => id === couple.id)!,
      changes,
    );
    if (Object.keys(changes).length > 0)
      await one.desk().demo('records', { kind: 'eligibleCouple', rows: all });
    return record;
  };
  const open = async (opened: AnyRecord) => {
    const begun = (await start(opened)) as AnyRecord;
    const editor = openEditor(undefined, begun);
    let values = begun;
    return (change: (values: AnyRecord) => AnyRecord) => {
      values = { ...values, ...change(values) };
      return saveRecord(kind, values, opened, editor);
    };
  };
  await there({ statusId: 13, approvedLevelId: 1 });
  await refreshList(kind);
  const listed = (await listRecords<AnyRecord>(kind)).find(({ id }) => id === couple.id)!;
  const press = await open(listed);
  await one.offline(() => press(() => ({ mobNo: '9876511111' })));
  one.later(700_000);

  const inReport = await there({ statusId: 5, approvedLevelId: 9, rejectReason: 'Look at the children' });
  const pressInReport = await open({ ...inReport, rowKey: Number(couple.id) });
  expect(await pressInReport(bornIn(0, 2011))).toMatchObject({ state: 'refused' });
  expect(await pressInReport(bornIn(1, 2013))).toMatchObject({ state: 'sent' });
  const { ecChildBirthDetail, ecChildBirthDetailModel } = await there();
  const children = (
    (ecChildBirthDetail as AnyRecord[])?.length ? ecChildBirthDetail : ecChildBirthDetailModel
  ) as AnyRecord[];
  expect(children.map(({ childDob }) => String(childDob).slice(0, 4))).toEqual(['2011', '2013']);
});
