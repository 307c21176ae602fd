// She adds a newborn girl to a couple, and the answer is lost. Somebody else corrects: it is a boy. She has hers sent all the same.
import '../../testing/mocks';
import { breakLine, mendLine } from '../../testing/line';
import { desk, Handset, later, there, type Any } from '../../testing/twoPhones';

jest.mock('@/base/log');

const [worker, sathi] = ['61000001', '51000001'];
const table = 'eligibleCouple';

test('the newborn child is there once', async () => {
  const hers = await new Handset(worker).start();
  const theirs = await new Handset(sathi, worker).start();
  const open = async (phone: Handset, id: unknown) => {
    await phone.refresh(table);
    const { kind, start } = phone.app.samples.couple!;
    const opened = (await phone.app.listRecords<Any>(kind)).find((one) => one.id === id);
    return phone.open(kind, start, opened);
  };
  for (const phone of [hers, theirs]) await phone.refresh('family', table);
  const held = (await hers.list(table)).map(({ id }) => id);
  const rows = await there(table);
  const couple = rows.find((one) => held.includes(one.id) && one.ecChildBirthDetailModel?.length === 2)!;
  Object.assign(couple, { girlCount: 1, boyCount: 1, survivingChild: 2, statusId: 13, approvedLevelId: 1 });
  await desk().demo('records', { kind: table, rows });

  const form = await open(hers, couple.id);
  breakLine();
  await form.press(({ ecChildBirthDetail }: Any) => ({
    girlCount: 2,
    survivingChild: 3,
    ecChildBirthDetail: [...ecChildBirthDetail, { childDob: '2026-06-01' }],
  }));
  mendLine();
  later(3_600_000);
  await (await open(theirs, couple.id)).press({ girlCount: 1, boyCount: 2 });
  later(3_600_000);
  await hers.upload();
  for (const { kind, row } of await hers.waiting()) await hers.app.sendAgain(kind, row.rowKey, hers.user);
  await hers.upload();
  const now = (await there(table)).find(({ id }) => id === couple.id)!;
  const born = (
    now.ecChildBirthDetail?.length ? now.ecChildBirthDetail : now.ecChildBirthDetailModel
  ) as Any[];
  expect(born.filter(({ childDob }) => String(childDob).startsWith('2026-06'))).toHaveLength(1);
});
