// A new record whose answer was lost, and which somebody else has given to another household: its names may change with that.
import '../../testing/mocks';
import { breakLine, mendLine } from '../../testing/line';
import { Handset, later, there, type Any } from '../../testing/twoPhones';

jest.mock('@/base/log');
jest.setTimeout(60_000);

const [worker, sathi] = ['61000001', '51000001'];

test.each<[string, string, Any, (home: Any) => Any]>([
  [
    'couple whose husband is the head of the family',
    'couple',
    { isHofHusband: true },
    ({ familyMbrId }) => ({ familyMbrId, hofName: 'Prakash', husbandName: 'Prakash' }),
  ],
  [
    'newborn who is called after its mother',
    'birth',
    { childName: 'Baby of Laxmi' },
    ({ familyMbrId, id, femaleName, husbandName }) => ({
      familyMbrId,
      ecId: id,
      childName: `Baby of ${femaleName}`,
      motherName: femaleName,
      fatherName: husbandName,
    }),
  ],
])('a %s is there once, where the answer was lost', async (_, sample, also, into) => {
  const hers = await new Handset(worker).start();
  const theirs = await new Handset(sathi, worker).start();
  await hers.refresh('family', 'eligibleCouple', 'birth');
  const { kind, start, typed } = hers.app.samples[sample]!;
  const name = kind.mode!.key;
  const [couple, other] = (await hers.list('eligibleCouple')).filter(({ isPregnant }) => !isPregnant);
  const home = async (of: string) =>
    of === 'family' ? { rowKey: couple.familyMbrId } : { ...couple, rowKey: couple.id };
  const known = (await there(name)).map(({ id }) => id);
  const news = async () => (await there(name)).filter(({ id }) => !known.includes(id));

  breakLine();
  const form = await hers.open(kind, start);
  const said = await form.press({ ...(await typed({ waiting: home, sent: home })), ...also });
  expect(said).toMatchObject({ state: 'kept' });
  mendLine();

  later(3_600_000);
  await theirs.refresh(name);
  const [{ id }] = (await news()) as [{ id: number }];
  const own = theirs.app.samples[sample]!;
  const correction = await theirs.open(own.kind, own.start, await theirs.find(name, id));
  expect(await correction.press(into(other))).toMatchObject({ state: 'sent' });

  later(3_600_000);
  await hers.upload();
  // She may be asked; but nothing is entered once more.
  expect(await news()).toHaveLength(1);
});
