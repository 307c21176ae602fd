// An ANM's village and what lies within it, where two supervisors correct them.
import '../../../testing/mocks';
import { Handset, later, there, type Any } from '../../../testing/twoPhones';

jest.mock('@/base/log');

test('where her gram panchayat is to take the place of another village, the ANM has her own village again', async () => {
  const sathis = await new Handset('51000001').start();
  const blocks = await new Handset('41000001').start();
  const [{ blockId }] = await there('users', '51000001');
  const anm = async () => (await there('users')).find((one) => one.roleId === 8 && one.blockId === blockId);
  const { userCode } = await anm();
  const openAnm = async (phone: Handset) => {
    const { kind, start } = phone.app.samples["ANM's profile"]!;
    const { data } = (await phone.app.api.user.getProfileById(userCode)) as { data: Any };
    return phone.open(kind, start, { ...data, rowKey: data.id, sync_status: 1 });
  };
  const form = await openAnm(sathis);
  const village = { id: 602, label: 'Bhatgaon', labelHindi: 'भटगाँव' };
  const correction = await openAnm(blocks);
  expect(await correction.press({ villageId: 602, chosenPlace: village })).toMatchObject({ state: 'sent' });

  later(3_600_000);
  expect(await form.press({ gramPanchayatId: 502 })).toMatchObject({
    message: expect.stringContaining('your own answer stands again'),
  });
  expect(await form.press({})).toMatchObject({ state: 'sent' });
  const { villageId, villageList } = await anm();
  expect([villageId, villageList[0].villageId]).toEqual([601, 601]);
});
