// A worker alone, who has two forms of the same couple open.
import '../../testing/mocks';

import { desk, Handset, later, there, type Any } from '../../testing/twoPhones';

jest.mock('@/base/log');
const worker = '61000001';

test('what she has answered herself in another form is not told as somebody else’s change', async () => {
  const phone = await new Handset(worker).start();
  const rows = await there('eligibleCouple');
  const couple = rows.find(({ userCode, statusId }) => userCode === worker && statusId === 13)!;
  Object.assign(couple, { approvedLevelId: 1, isMarried: true, isHofHusband: false, hofName: 'Ramesh' });
  await desk().demo('records', { kind: 'eligibleCouple', rows });
  await phone.refresh('family', 'eligibleCouple');
  const listed = await phone.find('eligibleCouple', couple.id);
  const start = phone.app.samples.couple!.start as (opened?: Any) => Any;
  const open = () => phone.open(phone.kind('eligibleCouple'), start, listed);
  const [one, other] = [await open(), await open()];
  expect(await one.press({ isHofHusband: true, husbandName: 'Ramesh' })).toMatchObject({ state: 'sent' });
  later();
  expect((await other.press({ husbandName: 'Hari' })).message).not.toContain('Somebody else');
});
