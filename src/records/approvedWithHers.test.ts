// The answer to her correction was lost. Somebody else has corrected another value since, and the record was approved with both.
import '../../testing/mocks';
import { breakLine, mendLine } from '../../testing/line';
import { desk, Handset, later, there, type Any } from '../../testing/twoPhones';

jest.mock('@/base/log');
const [worker, sathi] = ['61000001', '51000001'];

test.each([
  ['household', 'family', 'family', { tolaName: 'Upper' }],
  ['couple', 'couple', 'eligibleCouple', { femaleName: 'Kamla' }],
])('a %s stays approved, and nothing is asked', async (_, sample, table, change) => {
  const hers = await new Handset(worker).start();
  const theirs = await new Handset(sathi, worker).start();
  for (const phone of [hers, theirs]) await phone.refresh('family', table);
  const { id } = (await hers.list(table)).find((one) => one.aadharNo && !one.isPregnant);
  const store = async (changes: Any) => {
    const rows = await there(table);
    Object.assign(
      rows.find((one) => one.id === id),
      changes,
    );
    await desk().demo('records', { kind: table, rows });
    for (const phone of [hers, theirs]) await phone.refresh(table);
  };
  const correct = async (phone: Handset, values: Any) => {
    const { kind, start } = phone.app.samples[sample]!;
    return (await phone.open(kind, start as Any, await phone.find(table, id))).press(values);
  };
  await store({ statusId: 13, approvedLevelId: 1 });
  breakLine();
  expect(await correct(hers, { mobNo: '9876511111' })).toMatchObject({ state: 'kept' });
  mendLine();
  later(3_600_000);
  await theirs.refresh(table);
  expect(await correct(theirs, change)).toMatchObject({ state: 'sent' });
  const rows = await there(table);
  const now = rows.find((one) => one.id === id);
  Object.assign(now, { statusId: 14, approvedLevelId: 8 });
  await desk().demo('records', { kind: table, rows });
  later(3_600_000);
  expect((await hers.upload()).left).toEqual([]);
  expect((await there(table)).find((one) => one.id === id)).toMatchObject({
    mobNo: now.mobNo,
    ...change,
    approvedLevelId: 8,
  });
});
