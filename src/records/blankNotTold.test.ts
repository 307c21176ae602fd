// A server may leave out what is blank. Then it does not tell that it has what she has filled in there.
import '../../testing/mocks';
import { loseSaves, mendLine } from '../../testing/line';
import { desk, Handset, later, there, type Any } from '../../testing/twoPhones';

jest.mock('@/base/log');
const worker = '61000001';

test('a number that never arrived is sent again, though somebody has saved the record since', async () => {
  await desk().demo('awkward', { isAwkward: true });
  const [hers, theirs] = [await new Handset(worker).start(), await new Handset('51000001').start()];
  const correct = async (phone: Handset, changes: Any) => {
    const { kind, start } = phone.app.samples['own profile']!;
    const { data } = (await phone.app.api.user.getProfileById(worker)) as { data: Any };
    const opened = { ...data, rowKey: data.id, sync_status: 1 };
    return (await phone.open(kind, start as (one?: Any) => Any, opened)).press(changes);
  };
  loseSaves();
  expect(await correct(hers, { familyMob: '9876500224' })).toMatchObject({ state: 'kept' });
  mendLine();
  later(660_000);
  expect(await correct(theirs, { fatherName: 'Somaru' })).toMatchObject({ state: 'sent' });
  later(660_000);
  expect(await hers.upload()).toMatchObject({ left: [] });
  const [profile] = await there('users', worker);
  expect(profile).toMatchObject({ fatherName: 'Somaru', familyMob: '9876500224' });
});
