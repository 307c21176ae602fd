// An ANM's profile that two people correct. The list of people need not tell all of it.
import type { AnyRecord } from '@/records/kinds';

import { testPhone } from '../../../testing/testPhone';

import type { Profile } from './profile';

process.env.KORVEL_AWKWARD = 'yes';
jest.mock('@/base/log');

const one = testPhone(() => ({
  ...jest.requireActual<typeof import('./opening')>('./opening'),
  ...jest.requireActual<typeof import('./anmForm')>('./anmForm'),
  ...jest.requireActual<typeof import('./kinds')>('./kinds'),
}));
const { own } = one;

/** Opens the first ANM, as she was `handed` over; gives what happens at a press. */
async function openAnm(handed: (listed: Profile) => Promise<Profile>) {
  await one.signIn('51000001');
  const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
  await refreshList(own.anmProfile);
  const [listed] = await listRecords(own.anmProfile);
  const opened = await own.newestProfile(own.anmProfile, await handed(listed!));
  const begun = own.startOfAnm(opened);
  const users = async () => (await one.desk().demo('records?kind=users')) as AnyRecord[];
  return {
    shown: begun,
    users,
    there: async () => (await users()).find(({ id }) => id === listed!.id)!,
    press: (changes: object) =>
      saveRecord(
        own.anmProfile,
        { ...begun, ...changes },
        { ...opened, rowKey: Number(opened.id) } as never,
        openEditor(undefined, begun),
      ),
  };
}

async function whole({ userCode }: Profile): Promise<Profile> {
  const { data } = (await one.app.api.user.getProfileById(String(userCode))) as { data: Profile };
  return data;
}

test('an email address that somebody else has corrected stays, where she corrects the mobile number', async () => {
  const { press, users, there } = await openAnm(whole);
  const { id } = await there();
  const rows = (await users()).map((user) =>
    user.id === id ? { ...user, emailId: 'new@example.org' } : user,
  );
  await one.desk().demo('records', { kind: 'users', rows });
  one.later(601_000);
  expect(await press({ mobile: '9876512345' })).toMatchObject({ state: 'sent' });
  const parents = { fatherName: 'Ramlal', motherName: 'Phulbai' };
  expect(await there()).toMatchObject({ mobile: '9876512345', emailId: 'new@example.org', ...parents });
});

test('what her list leaves out stays, where the form was opened without a network', async () => {
  const { press, there } = await openAnm(async (listed) => listed);
  const { emailId, gender, casteId, dob, religionId } = await there();
  expect(religionId).toBeTruthy();
  // All that the form asks for she enters once more.
  await one.offline(() => press({ mobile: '9876512345', emailId, gender, casteId, dob }));
  one.later(601_000);
  expect(await one.upload()).toMatchObject({ left: [] });
  const now = await there();
  expect([now.mobile, Number(now.religionId), now.fatherName]).toEqual(['9876512345', religionId, 'Ramlal']);
});

test('what only the whole profile tells stays, where her list has come while the form was open', async () => {
  const first = await openAnm(whole);
  const { emailId } = await first.there();
  expect(emailId).toBeTruthy();
  // The list has told all of her once, while a correction waited.
  await one.offline(() => first.press({ mobile: '9876500001' }));
  one.later(3_600_000);
  expect(await one.upload()).toMatchObject({ left: [] });
  one.later(86_400_000);
  const { press, there } = await openAnm(whole);
  await one.app.road.refreshList(own.anmProfile);
  expect(await press({ mobile: '9876500002' })).toMatchObject({ state: 'sent' });
  expect(await there()).toMatchObject({ mobile: '9876500002', emailId });
});

test('the village that was chosen for her stands in her form, in whatever order the server lists them', async () => {
  const { shown, press } = await openAnm(whole);
  const other = shown.villageList!.find(({ villageId }) => villageId !== shown.villageId)!;
  expect(await press({ villageId: other.villageId })).toMatchObject({ state: 'sent' });
  expect((await openAnm(whole)).shown.villageId).toBe(other.villageId);
});

test('where nobody has named her parents, a save that did not get through goes at the next press', async () => {
  await one.signIn('51000001');
  const rows = (await one.desk().demo('records?kind=users')) as AnyRecord[];
  const unnamed = rows.map((user) => ({ ...user, motherName: null, fatherName: null }));
  await one.desk().demo('records', { kind: 'users', rows: unnamed });
  const { press, there } = await openAnm(async (listed) => listed);
  const { emailId, gender, casteId, dob } = await there();
  const typed = { mobile: '9876512345', emailId, gender, casteId, dob };
  await one.goesWrong('createkorvelprofile', 'cut');
  expect(await press(typed)).toMatchObject({ state: 'kept' });
  one.later(601_000);
  expect(await press(typed)).toMatchObject({ state: 'sent' });
});
