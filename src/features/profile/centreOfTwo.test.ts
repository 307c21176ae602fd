// A health centre that somebody else has filled in for an ANM of a town, where she had none.
import '../../../testing/mocks';
import { Handset, later, there, type Any } from '../../../testing/twoPhones';

jest.mock('@/base/log');

test('the health centre that the block has filled in stays, where the Korvel Sathi corrects the mobile number', async () => {
  const sathis = await new Handset('53000001').start();
  const blocks = await new Handset('42000001').start();
  const [{ blockId }] = await there('users', '53000001');
  const anm = async () => (await there('users')).find((one) => one.roleId === 8 && one.blockId === blockId);
  const { userCode } = await anm();
  const openAnm = async (phone: Handset) => {
    const { kind, start } = phone.app.samples["ANM's profile"]!;
    const { data } = (await phone.app.api.user.getProfileById(userCode)) as { data: Any };
    return phone.open(kind, start, { ...data, rowKey: data.id, sync_status: 1 });
  };
  const form = await openAnm(sathis);
  expect(await (await openAnm(blocks)).press({ hscHwcId: 402 })).toMatchObject({ state: 'sent' });
  later(3_600_000);
  expect(await form.press({ mobile: '9876512301' })).toMatchObject({ state: 'sent' });
  const { mobile, hscHwcId, villageList } = await anm();
  expect([mobile, hscHwcId, villageList[0].hscHwcId]).toEqual(['9876512301', 402, 402]);
});
