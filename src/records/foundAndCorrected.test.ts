// A new member whose answer was lost: somebody else has corrected her mobile number since, which no list of members tells. The
// worker corrects the name of what waits.
import '../../testing/mocks';
import { breakLine, mendLine } from '../../testing/line';
import { Handset, later, there, type Any } from '../../testing/twoPhones';

jest.mock('@/base/log');
const [worker, sathi] = ['61000001', '51000001'];

test('both corrections stand', async () => {
  const hers = await new Handset(worker).start();
  const theirs = await new Handset(sathi, worker).start();
  for (const phone of [hers, theirs]) await phone.refresh('family', 'familyMember');
  const { familyMbrId } = (await hers.list('family')).find(({ approvedLevelId }) => approvedLevelId === 8);
  const known = (await there('familyMember')).map(({ id }) => id);
  const news = async () => (await there('familyMember')).filter(({ id }) => !known.includes(id));
  const sample = (phone: Handset): Any => phone.app.samples.member!;

  breakLine();
  const form = await hers.open(sample(hers).kind, sample(hers).start);
  const typed = { familyId: familyMbrId, name: 'Sita', dob: '2010-05-06', genderId: 2, mobNo: '9876500001' };
  expect(await form.press(typed)).toMatchObject({ state: 'kept' });
  mendLine();

  later(3_600_000);
  await theirs.refresh('familyMember');
  const [{ id }] = (await news()) as [Any];
  const { formData } = (await sample(theirs).opens(await theirs.find('familyMember', id))).params;
  const own = await theirs.open(sample(theirs).kind, sample(theirs).start, formData);
  expect(await own.press({ mobNo: '9876500002' })).toMatchObject({ state: 'sent' });

  later(3_600_000);
  hers.connected(false);
  const waits = (await hers.list('familyMember')).find((one) => one.sync_status === 0);
  const correction = await hers.open(sample(hers).kind, sample(hers).start, waits);
  expect(await correction.press({ name: 'Sita Bai' })).toMatchObject({ state: 'kept' });
  hers.connected(true);
  // Two of the same name and day of birth could be two girls.
  expect((await hers.upload()).left).toEqual([expect.stringContaining('It may be in your list already')]);
  await hers.app.confirmArrived(sample(hers).kind, waits!.rowKey, worker);
  expect(await hers.upload()).toMatchObject({ left: [] });
  expect(await news()).toMatchObject([{ name: 'Sita Bai', mobNo: '9876500002' }]);
});
