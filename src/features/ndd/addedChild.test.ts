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
  const { kind, start, typed, mark, corrected } = sample;
  const all = (): Promise<Any[]> => one.desk().demo('records?kind=ndd');
  const known = new Set((await all()).map(({ id }) => id));
  const child = (childName: string) => ({ ...own.newChild(), childName, ageyear: 4, dmMdGiven: 'No' });
  const begun = { ...(await start()), ...(await typed({} as never)), nddDetatils: [child('Dhaniram')] };
  expect(await saveRecord(kind, { ...begun, ...corrected(mark(1), begun) })).toMatchObject({ state: 'sent' });

  const { data } = (await kind.list!({ userCode: worker }, 0)) as { data: Any[] };
  const listed = data.find(({ id }) => !known.has(id));
  const opened = { ...listed, rowKey: Number(listed.id) };
  const values = (await start(opened)) as Any;
  breakLine();
  const more = { ...values, nddDetatils: [...values.nddDetatils, child('Sonu')] };
  const said = saveRecord(kind, more, opened, openEditor(undefined, values));
  expect(await said.finally(mendLine)).toMatchObject({ state: 'kept' });

  const rows = await all();
  const record = rows.find(({ id }) => id === opened.id);
  record.nddDetails.find(({ childName }: Any) => childName === 'Sonu').ageYears = 7;
  await one.desk().demo('records', { kind: 'ndd', rows });
  one.later(601_000);
  await one.upload();
  const there = (await all()).find(({ id }) => id === opened.id).nddDetails;
  expect(there.map(({ childName }: Any) => childName)).toEqual(['Dhaniram', 'Sonu']);
});
