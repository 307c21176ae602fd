// A new household with an Aadhaar number, whose answer was lost, and in which somebody else has corrected some values since.
import '../../testing/mocks';
import { breakLine, mendLine } from '../../testing/line';
import { Handset, later, there, type Any } from '../../testing/twoPhones';

jest.mock('@/base/log');
const [worker, sathi] = ['61000001', '51000001'];

test('it is there once, or she is asked', async () => {
  const hers = await new Handset(worker).start();
  const theirs = await new Handset(sathi, worker).start();
  for (const phone of [hers, theirs]) await phone.refresh('family');
  const known = (await there('family')).map(({ id }) => id);
  const news = async () => (await there('family')).filter(({ id }) => !known.includes(id));
  const open = (phone: Handset, opened?: Any) =>
    phone.open(phone.kind('family'), phone.app.samples.family!.start as Any, opened);

  breakLine();
  const typed = { name: 'Ramesh', mobNo: '9876501234', tolaName: 'Upper', religionId: 1, casteId: 2 };
  const counts = { fcounts: 1, mcounts: 1, totalMbrCounts: 2 };
  const form = await open(hers);
  expect(await form.press({ ...typed, ...counts, encrAadharNo: '234567890124' })).toMatchObject({
    state: 'kept',
  });
  mendLine();
  later(3_600_000);
  await theirs.refresh('family');
  const [{ id }] = (await news()) as [Any];
  const right = { name: 'Rameshwar', mobNo: '9876509999', tolaName: 'Lower' };
  expect(await (await open(theirs, await theirs.find('family', id))).press(right)).toMatchObject({
    state: 'sent',
  });
  later(3_600_000);
  await hers.upload();
  expect((await news()).map(({ name }) => name)).toEqual(['Rameshwar']);
});
