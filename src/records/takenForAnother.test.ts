// A newborn whose answer was lost, and who waits to be referred. Somebody else has given the child to its right mother, with its name
// and day of birth, and has registered another newborn.
import '../../testing/mocks';
import { breakLine, mendLine } from '../../testing/line';
import { Handset, later, there, type Any } from '../../testing/twoPhones';

jest.mock('@/base/log');
jest.setTimeout(60_000);

const [worker, sathi] = ['61000001', '51000001'];

test.each([
  [
    'moved, name and day corrected; another one of another mother',
    { childName: 'Ravi', dob: '2026-12-19' },
    1,
  ],
  ['moved; another one of the mother whom she had chosen', {}, 0],
])('the referral goes under the child for which it was entered, or waits: %s', async (_, more, mother) => {
  const hers = await new Handset(worker).start();
  const theirs = await new Handset(sathi, worker).start();
  for (const phone of [hers, theirs]) await phone.refresh('family', 'eligibleCouple', 'birth');
  const [first, second, third] = (await hers.list('eligibleCouple')).filter(({ isPregnant }) => !isPregnant);
  const enter = async (phone: Handset, sample: string, owner: Any, answers: object) => {
    const { kind, start, typed } = phone.app.samples[sample]!;
    const its = async () => ({ ...owner, rowKey: owner.id || owner.rowKey });
    const form = await phone.open(kind, start);
    await form.press({ ...(await typed({ waiting: its, sent: its })), ...answers });
    later(3_600_000);
  };
  const known = (await there('birth')).map(({ id }) => id);
  const ofPhone = { childName: 'Baby', dob: '2026-12-20' };

  breakLine();
  await enter(hers, 'birth', first, ofPhone);
  mendLine();
  hers.connected(false);
  const waits = (await hers.list('birth')).find((one) => one.sync_status === 0);
  await enter(hers, 'referral', waits, {});

  await theirs.refresh('birth');
  const child = (await there('birth')).find(({ id }) => !known.includes(id))!;
  const { kind, start } = theirs.app.samples.birth!;
  const correction = await theirs.open(kind, start, await theirs.find('birth', child.id));
  const { familyMbrId, id: ecId } = third;
  const corrected = { familyMbrId, ecId, ...more };
  expect(await correction.press(corrected)).toMatchObject({ state: 'sent' });
  later(3_600_000);
  await enter(theirs, 'birth', [first, second][mother], { childName: 'Baby', dob: '2026-12-22' });

  const referred = (await there('mtc')).map(({ id }) => id);
  hers.connected(true);
  await hers.upload();
  const row = (await hers.waiting()).find((one) => one.kind.entity === kind.entity)!.row;
  // Her child is there, as Ravi.
  await hers.app.confirmArrived(hers.app.samples.birth!.kind, row.rowKey, worker);
  later();
  await hers.upload();
  const news = (await there('mtc')).filter(({ id }) => !referred.includes(id));
  expect(news.filter(({ childId }) => childId !== child.id)).toEqual([]);
});
