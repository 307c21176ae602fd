// She says truthfully that a new record is in her list, after somebody else has corrected much of it.
import '../../testing/mocks';
import { breakLine, mendLine } from '../../testing/line';
import { Handset, later, there, type Any } from '../../testing/twoPhones';

jest.mock('@/base/log');
jest.setTimeout(60_000);

const [worker, sathi] = ['61000001', '51000001'];

test('a couple that she has found is taken for hers, and its pregnancy is sent', async () => {
  const hers = await new Handset(worker).start();
  const theirs = await new Handset(sathi, worker).start();
  for (const phone of [hers, theirs]) await phone.refresh('family', 'eligibleCouple', 'PWRegistration');
  const { couple, pregnancy } = hers.app.samples as Record<string, Any>;
  const [{ familyMbrId }] = (await hers.list('eligibleCouple')) as [Any];
  const table = 'eligibleCouple';
  const known = (await there(table)).map(({ id }) => id);
  const news = async () => (await there(table)).filter(({ id }) => !known.includes(id));
  const pregnancies = async () => (await there('pregnantWoman')).length;
  const before = await pregnancies();

  breakLine();
  const form = await hers.open(couple.kind, couple.start);
  const typed = await couple.typed({ waiting: async () => ({ rowKey: familyMbrId }) });
  await form.press({ ...typed, mobNo: '9876500001', marriageDate: '2018-05-06' });
  mendLine();
  hers.connected(false);
  const [waits] = (await hers.list(table)).filter(({ sync_status }) => sync_status === 0);
  const next = await hers.open(pregnancy.kind, pregnancy.start);
  await next.press(await pregnancy.typed({ waiting: async () => waits }));

  later(3_600_000);
  await theirs.refresh(table);
  const [{ id }] = (await news()) as [Any];
  const own = theirs.app.samples.couple as Any;
  const correction = await theirs.open(own.kind, own.start, await theirs.find(table, id));
  const right = {
    femaleName: 'Kamlesh',
    husbandName: 'Ramu',
    mobNo: '9876511111',
    marriageDate: '2019-05-06',
  };
  expect(await correction.press(right)).toMatchObject({ state: 'sent' });

  later(3_600_000);
  hers.connected(true);
  await hers.upload();
  await hers.app.confirmArrived(couple.kind, waits.rowKey, worker);
  later(3_600_000);
  await hers.upload();
  expect(await news()).toHaveLength(1);
  expect((await hers.waiting()).map(({ kind }) => kind.entity)).toEqual([]);
  expect(await pregnancies()).toBe(before + 1);
});
