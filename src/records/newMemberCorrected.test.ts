// The answer to a new member was lost, and somebody else has corrected her since. The list of members tells little of her: name, day
// of birth and household.
import '../../testing/mocks';
import { breakLine, mendLine } from '../../testing/line';
import { Handset, later, there, type Any } from '../../testing/twoPhones';

jest.mock('@/base/log');
const [worker, sathi] = ['61000001', '51000001'];
const anHour = 3_600_000;

const sample = (phone: Handset): Any => phone.app.samples.member!;

/** Enters Sita without an answer, and has somebody else correct her. Gives the worker's phone, and what tells of new members. */
async function corrected(theirs: Any) {
  const [hers, other] = [await new Handset(worker).start(), await new Handset(sathi, worker).start()];
  for (const phone of [hers, other]) await phone.refresh('family', 'familyMember');
  const { familyMbrId } = (await hers.list('family')).find(({ approvedLevelId }) => approvedLevelId === 8);
  const known = (await there('familyMember')).map(({ id }) => id);
  const news = async () => (await there('familyMember')).filter(({ id }) => !known.includes(id));

  breakLine();
  const form = await hers.open(sample(hers).kind, sample(hers).start);
  const typed = { familyId: familyMbrId, name: 'Sita', dob: '2010-05-06', genderId: 2, mobNo: '9876500001' };
  expect(await form.press(typed)).toMatchObject({ state: 'kept' });
  mendLine();

  later(anHour);
  await other.refresh('familyMember');
  const [{ id }] = (await news()) as [Any];
  const { formData } = (await sample(other).opens(await other.find('familyMember', id))).params;
  const correction = await other.open(sample(other).kind, sample(other).start, formData);
  expect(await correction.press(theirs)).toMatchObject({ state: 'sent' });
  later(anHour);
  return { hers, news };
}

test('she is there once, where her name and day of birth were put right', async () => {
  const { hers, news } = await corrected({ name: 'Sita Bai', dob: '2010-06-05' });
  await hers.upload();
  expect((await news()).map(({ name }) => name)).toEqual(['Sita Bai']);
});

test('her corrected mobile number stays, where the worker corrects the name of what waits', async () => {
  const { hers, news } = await corrected({ mobNo: '9876500002' });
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
