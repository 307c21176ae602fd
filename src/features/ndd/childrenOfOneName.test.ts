import { breakLine, mendLine } from '../../../testing/line';
import type { Sample } from '../../../testing/samples';
import { testPhone } from '../../../testing/testPhone';

jest.mock('@/base/log');

// eslint-disable-next-line @typescript-eslint/no-explicit-any -- the record as its form and as the server has it
type Any = any;

let sample: Sample;
const one = testPhone(() => {
  const { samples } =
    jest.requireActual<typeof import('../../../testing/samples')>('../../../testing/samples');
  sample = samples['deworming day']!;
  return jest.requireActual<typeof import('./record')>('./record');
});
const { own } = one;
const worker = '61000001';

test.each([
  ['never arrives', false],
  ['arrives without an answer', true],
])(
  'children of two families who are called alike are both there, where her request %s',
  async (_, arrives) => {
    await one.signIn(worker);
    const { saveRecord, openEditor } = one.app.road;
    const { kind, start, typed, mark, corrected } = sample;
    const all = (): Promise<Any[]> => one.desk().demo('records?kind=ndd');
    const known = new Set((await all()).map(({ id }) => id));
    const child = (childName: string, familyMbrId: number, ageyear: number) => ({
      ...own.newChild(),
      childName,
      familyMbrId,
      ageyear,
      motherName: 'Sunita Bai',
      dmMdGiven: 'No',
    });
    const begun = {
      ...(await start()),
      ...(await typed({} as never)),
      nddDetatils: [child('Dhaniram', 1, 4)],
    };
    expect(await saveRecord(kind, { ...begun, ...corrected(mark(1), begun) })).toMatchObject({
      state: 'sent',
    });

    const { data } = (await kind.list!({ userCode: worker }, 0)) as { data: Any[] };
    const listed = data.find(({ id }) => !known.has(id));
    const opened = { ...listed, rowKey: Number(listed.id) };
    const values = (await start(opened)) as Any;
    breakLine(arrives);
    const more = { ...values, nddDetatils: [...values.nddDetatils, child('Munna', 6100000101061, 3)] };
    const said = saveRecord(kind, more, opened, openEditor(undefined, values));
    expect(await said.finally(mendLine)).toMatchObject({ state: 'kept' });

    // Her Korvel Sathi adds a boy of another family.
    const rows = await all();
    const record = rows.find(({ id }) => id === opened.id);
    const [first] = record.nddDetails;
    const theirs = { ...first, id: 900_001, childName: 'Munna', familyMbrId: 6100000101062, ageYears: 7 };
    record.nddDetails.push(theirs);
    await one.desk().demo('records', { kind: 'ndd', rows });
    one.later(601_000);
    // A boy of nearly the same words may be hers, corrected since: so she is asked.
    if ((await one.upload()).left.length > 0) {
      await one.app.attempts.sendAgain(kind, opened.rowKey, worker);
      expect(await one.upload()).toMatchObject({ left: [] });
    }
    const there = (await all()).find(({ id }) => id === opened.id).nddDetails;
    const boys = there.map(({ childName, familyMbrId, ageYears }: Any) => [childName, familyMbrId, ageYears]);
    expect(boys).toHaveLength(3);
    expect(boys.map(([, familyMbrId]: Any) => Number(familyMbrId)).sort()).toEqual([
      1, 6100000101061, 6100000101062,
    ]);
  },
);

test.each([
  ['once, where its record had not arrived', false],
  ['as she has corrected it, where its record had arrived without an answer', true],
])('a child whose name and dose she corrects while it waits is there %s', async (_, arrives) => {
  await one.signIn(worker);
  const { saveRecord, openEditor, listRecords } = one.app.road;
  const { kind, start, typed } = sample;
  const munna = { ...own.newChild(), childName: 'Munna', ageyear: 4, dmMdGiven: 'Yes' };
  const first = { ...(await start()), ...(await typed({} as never)), nddDetatils: [munna] };
  breakLine(arrives);
  expect(await saveRecord(kind, first).finally(mendLine)).toMatchObject({ state: 'kept' });

  const [waiting] = await listRecords<Any>(kind, { sync_status: 0 });
  const { formData } = kind.reopened!(waiting!) as Any;
  const begun = (await start(formData)) as Any;
  const nddDetatils = [{ ...begun.nddDetatils[0], childName: 'Munni', dmMdGiven: 'No' }];
  one.later(601_000);
  const saved = saveRecord(kind, { ...begun, nddDetatils }, formData, openEditor(undefined, begun));
  expect(await saved).toMatchObject({ state: 'sent' });
  const { nddDetails } = (await one.onServer('ndd')).at(-1) as Any;
  expect(nddDetails).toMatchObject([{ childName: 'Munni', dmMdGiven: 'No' }]);
});
