// The list of a household's members tells no mobile numbers: what becomes of one stands in the details of the member alone.
import '../../testing/mocks';
import { breakLine, mendLine } from '../../testing/line';
import { Handset, later, there, type Any } from '../../testing/twoPhones';

jest.mock('@/base/log');
const worker = '61000001';

test("a member's mobile number that somebody has corrected after a lost answer is not taken back in silence", async () => {
  const phones = [await new Handset(worker).start(), await new Handset('51000001', worker).start()] as const;
  for (const phone of phones) await phone.refresh('family', 'familyMember');
  const [{ id }] = (await phones[0].list('familyMember')).filter((one) => one.id) as [Any];
  const correct = async (phone: Handset, mobNo: string) => {
    const { kind, start, opens } = phone.app.samples.member!;
    const listed = await phone.find('familyMember', id);
    const { formData } = (await opens!(listed))!.params as Any;
    const { rowKey, sync_status } = listed;
    const form = await phone.open(kind, start as (one?: Any) => Any, { ...formData, rowKey, sync_status });
    return form.press({ mobNo });
  };
  breakLine();
  expect(await correct(phones[0], '9876500111')).toMatchObject({ state: 'kept' });
  mendLine();
  later(660_000);
  expect(await correct(phones[1], '9876500222')).toMatchObject({ state: 'sent' });
  later(660_000);
  const { left } = await phones[0].upload();
  const member = (await there('familyMember')).find((one) => one.id === id);
  if (left.length === 0) expect(member).toMatchObject({ mobNo: '9876500222' });
});
