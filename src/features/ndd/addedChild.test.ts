import { breakLine, mendLine } from '../../../testing/line';
import type { Sample } from '../../../testing/samples';
import { testPhone } from '../../../testing/testPhone';

jest.mock('@/base/log');

// eslint-disable-next-line @typescript-eslint/no-explicit-any -- the record as its form and as the server has it
type Any = any;

let sample: Sample;
let own: typeof import('./record');
const one = testPhone(() => {
  own = jest.requireActual('./record');
  const { samples } =
    jest.requireActual<typeof import('../../../testing/samples')>('../../../testing/samples');
  sample = samples['deworming day']!;
});
const worker = '61000001';

test('a child whose arrival nobody told her is there once, where somebody else has corrected its age', async () => {
  await one.signIn(worker);
  const { saveRecord, openEditor } = one.app.road;
  const { kind, start } = sample;
  const { data } = (await kind.list!({ userCode: worker }, 0)) as { data: [Any] };
  const opened = { ...data[0], rowKey: Number(data[0].id) };
  const there = async () =>
    (await one.desk().demo('records?kind=ndd')).find(({ id }: Any) => id === opened.id).nddDetails;
  const before = (await there()).length;

  const values = (await start(opened)) as Any;
  const sonu = { ...own.newChild(), childName: 'Sonu', fatherName: 'Ram', ageyear: 4, dmMdGiven: 'No' };
  const typed = { ...values, nddDetatils: [...values.nddDetatils, sonu] };
  breakLine();
  const said = saveRecord(kind, typed, opened, openEditor(undefined, values));
  expect(await said.finally(mendLine)).toMatchObject({ state: 'kept' });

  const rows: Any[] = await one.desk().demo('records?kind=ndd');
  const children = rows.find(({ id }) => id === opened.id).nddDetails;
  children.find(({ childName }: Any) => childName === 'Sonu').ageYears = 7;
  await one.desk().demo('records', { kind: 'ndd', rows });
  one.later(601_000);
  await one.upload();
  expect(await there()).toHaveLength(before + 1);
});
