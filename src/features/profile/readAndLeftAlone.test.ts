// A correction of her own profile waits. She has read there what somebody else has filled in since, and left it alone.
import '../../../testing/mocks';
import { desk, Handset, later, there, type Any } from '../../../testing/twoPhones';

jest.mock('@/base/log');
const worker = '61000001';

test("what is corrected there after that stays: her husband's name", async () => {
  const hers = await new Handset(worker).start();
  const theirs = async (husbandName?: string) => {
    const rows = await there('users');
    const profile = rows.find(({ userCode }) => userCode === worker);
    if (husbandName) profile.husbandName = husbandName;
    else delete profile.husbandName;
    await desk().demo('records', { kind: 'users', rows });
  };
  const correct = async (changes: Any) => {
    const { kind, start, planned } = hers.app.samples['own profile']!;
    hers.connected(true);
    const opened = (await planned!({} as Any)) as Any;
    const form = await hers.open(kind, start, { ...opened, rowKey: opened.rowKey ?? opened.id });
    hers.connected(false);
    expect(await form.press(changes)).toMatchObject({ state: 'kept' });
    later(660_000);
  };
  await theirs();
  await correct({ motherName: 'Phulbasan' });
  await theirs('First');
  await correct({ fatherName: 'Somaru' });
  await theirs('Last');
  hers.connected(true);
  await hers.upload();
  expect((await there('users')).find(({ userCode }) => userCode === worker)).toMatchObject({
    motherName: 'Phulbasan',
    fatherName: 'Somaru',
    husbandName: 'Last',
  });
});

test('what somebody else empties there while her form is open stays so, where the server leaves out blanks', async () => {
  await desk().demo('awkward', { isAwkward: true });
  const hers = await new Handset(worker).start();
  const saved = async () => (await there('users')).find(({ userCode }) => userCode === worker);
  const change = async (changes: Any) => {
    const rows = await there('users');
    Object.assign(rows.find(({ userCode }) => userCode === worker) ?? {}, changes);
    await desk().demo('records', { kind: 'users', rows });
  };
  await change({ emailId: 'radha@example.org' });
  const { kind, start, planned } = hers.app.samples['own profile']!;
  const opened = (await planned!({} as Any)) as Any;
  const form = await hers.open(kind, start, { ...opened, rowKey: opened.rowKey ?? opened.id });
  await change({ emailId: '' });
  later(900_000);
  expect(await form.press({ motherName: 'Phulbasan' })).toMatchObject({ state: 'sent' });
  expect(await saved()).toMatchObject({ motherName: 'Phulbasan' });
  expect((await saved()).emailId || null).toBeNull();
});
