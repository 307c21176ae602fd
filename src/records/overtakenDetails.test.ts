// Of a member, the list tells less than the form shows. The answer to her correction was lost, and somebody has corrected it since.
import '../../testing/mocks';
import { breakLine, mendLine } from '../../testing/line';
import { Handset, later, there, type Any } from '../../testing/twoPhones';

jest.mock('@/base/log');
const [worker, sathi] = ['61000001', '51000001'];

test('the mobile number of a member is not taken back unasked', async () => {
  const hers = await new Handset(worker).start();
  const theirs = await new Handset(sathi, worker).start();
  for (const phone of [hers, theirs]) await phone.refresh('family', 'familyMember');
  const { id } = (await hers.list('familyMember')).find((one) => Number(one.id) && !one.isHof);
  const correct = async (phone: Handset, mobNo: string) => {
    const { kind, start, opens } = phone.app.samples.member!;
    const { formData } = (await opens!(await phone.find('familyMember', id))).params as Any;
    return (await phone.open(kind, start as Any, formData)).press({ mobNo });
  };
  const said = async () => (await there('familyMember')).find((one) => one.id === id).mobNo;

  breakLine();
  expect(await correct(hers, '9876511111')).toMatchObject({ state: 'kept' });
  mendLine();
  expect(String(await said())).toBe('9876511111');
  later(3_600_000);
  await theirs.refresh('familyMember');
  expect(await correct(theirs, '9876522222')).toMatchObject({ state: 'sent' });
  later(3_600_000);
  await hers.upload();
  // She may be asked; until she has answered, the later correction stands.
  expect(String(await said())).toBe('9876522222');
});
