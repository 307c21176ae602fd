// What she types once more, as it had been before, is a change of hers.
import { breakLine, mendLine } from '../../../testing/line';
import { correctBoth } from '../../../testing/lostAnswer';
import { desk, Handset, later, there, type Any } from '../../../testing/twoPhones';

jest.mock('@/base/log');

test.each([
  [
    'birth',
    { brPlace: 'Institute', instTypeId: 1, instName: 'Community health centre' },
    { brPlace: 'home', instTypeId: null, instName: '' },
    { childName: 'Naya' },
  ],
  [
    'delivery',
    { deliveryPlace: 'Institute', instTypeId: 1, govInstId: 1 },
    { deliveryPlace: 'home', instTypeId: null, govInstId: null },
    { deliveredOutcomeNo: 3 },
  ],
])(
  'the hospital of a %s is there again, where she has answered "At home" by mistake',
  async (sample, hospital, slip, more) => {
    const { hers, now, left } = await correctBoth({
      sample,
      which: ({ childName, delOutcomeId }) => childName || delOutcomeId,
      before: hospital,
      hers: slip,
      again: more,
      againArrives: true,
      next: hospital,
    });
    expect(hers).toMatchObject(more);
    expect(hers).not.toMatchObject(hospital);
    expect(left).toEqual([]);
    expect(now).toMatchObject({ ...hospital, ...more });
  },
);

test('an answer that she gives is hers, though her last request had carried the same along for somebody else', async () => {
  const phone = await new Handset('61000001').start();
  const [first] = (await there('birth', '61000001')).filter(({ statusId }) => statusId === 13);
  const correct = async (genderId: number) => {
    const rows = (await there('birth')).map((one) =>
      one.id === first.id ? { ...one, approvedLevelId: 1, genderId } : one,
    );
    await desk().demo('records', { kind: 'birth', rows });
    later(3_600_000);
  };
  await correct(2);
  await phone.refresh('birth');
  const { kind, start } = phone.app.samples.birth!;
  const open = async () => phone.open(kind, start as (one?: Any) => Any, await phone.find('birth', first.id));
  const older = await open();
  await correct(1);
  breakLine();
  expect(await older.press({ fatherName: 'Ramesh' })).toMatchObject({ state: 'kept' });
  mendLine();
  await correct(3);
  await (await open()).press({ genderId: 1 });
  const now = (await there('birth')).find(({ id }) => id === first.id);
  expect(now).toMatchObject({ fatherName: 'Ramesh', genderId: 1 });
});

test('a weight that she has typed with a zero before it is hers, where the server keeps it as a number', async () => {
  const { now, left } = await correctBoth({
    sample: 'pregnancy',
    before: { weightGrm: 20 },
    hers: { weightGrm: '050' },
    onServer: { weightGrm: 50 },
  });
  expect([now.weightGrm, left]).toEqual([50, []]);
});
