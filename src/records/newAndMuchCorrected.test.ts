// A new record whose answer was lost, and of which somebody else has put several things right before her phone looks for it.
import '../../testing/mocks';
import { breakLine, mendLine } from '../../testing/line';
import { Handset, later, there, type Any } from '../../testing/twoPhones';

jest.mock('@/base/log');
jest.setTimeout(60_000);

const [worker, sathi] = ['61000001', '51000001'];

test.each<[string, string, (home: Any) => Any]>([
  [
    // The husband's name follows from the household.
    'couple of another household, with another day of birth',
    'couple',
    ({ familyMbrId }) => ({ familyMbrId, hofName: 'Prakash', husbandName: 'Prakash', dob: '1998-03-04' }),
  ],
  [
    'household with another head, number, religion and count',
    'family',
    () => ({ name: 'Somaru', mobNo: '9876599999', religionId: 2, fcounts: 3 }),
  ],
])('a %s is there once, where the answer was lost', async (_, sample, corrected) => {
  const hers = await new Handset(worker).start();
  const theirs = await new Handset(sathi, worker).start();
  await hers.refresh('family', 'eligibleCouple', 'death');
  const { kind, start, typed } = hers.app.samples[sample]!;
  const name = kind.mode!.key;
  const [couple, other] = (await hers.list('eligibleCouple')).filter(({ isPregnant }) => !isPregnant);
  const home = async () => ({ rowKey: couple.familyMbrId });
  const known = (await there(name)).map(({ id }) => id);
  const news = async () => (await there(name)).filter(({ id }) => !known.includes(id));

  breakLine();
  const form = await hers.open(kind, start);
  expect(await form.press(await typed({ waiting: home, sent: home }))).toMatchObject({ state: 'kept' });
  mendLine();

  later(3_600_000);
  await theirs.refresh(name);
  const [{ id }] = (await news()) as [{ id: number }];
  const own = theirs.app.samples[sample]!;
  const correction = await theirs.open(own.kind, own.start, await theirs.find(name, id));
  expect(await correction.press(corrected(other))).toMatchObject({ state: 'sent' });

  later(3_600_000);
  await hers.upload();
  // She may be asked; but nothing is entered once more.
  expect(await news()).toHaveLength(1);
});
