// Of a new member the list tells little more than name and day of birth. The answer was lost, and somebody has put both right since.
import '../../testing/mocks';
import { breakLine, mendLine } from '../../testing/line';
import { Handset, later, there, type Any } from '../../testing/twoPhones';

jest.mock('@/base/log');
const [worker, sathi] = ['61000001', '51000001'];

test('a new member is there once, or she is asked', async () => {
  const hers = await new Handset(worker).start();
  const theirs = await new Handset(sathi, worker).start();
  for (const phone of [hers, theirs]) await phone.refresh('family', 'familyMember');
  const { familyMbrId } = (await hers.list('family')).find(({ approvedLevelId }) => approvedLevelId === 8);
  const known = (await there('familyMember')).map(({ id }) => id);
  const news = async () => (await there('familyMember')).filter(({ id }) => !known.includes(id));

  breakLine();
  const form = await hers.open(hers.kind('familyMember'), hers.app.samples.member!.start as Any);
  const typed = { familyId: familyMbrId, name: 'Sita', dob: '2010-05-06', genderId: 2 };
  expect(await form.press(typed)).toMatchObject({ state: 'kept' });
  mendLine();
  later(3_600_000);
  await theirs.refresh('familyMember');
  const [{ id }] = (await news()) as [Any];
  const { kind, start, opens } = theirs.app.samples.member!;
  const { formData } = (await opens!(await theirs.find('familyMember', id))).params as Any;
  const own = await theirs.open(kind, start as Any, formData);
  expect(await own.press({ name: 'Sita Bai', dob: '2010-06-05' })).toMatchObject({ state: 'sent' });
  later(3_600_000);
  await hers.upload();
  expect((await news()).map(({ name }) => name)).toEqual(['Sita Bai']);
});
