// A worker has her own profile open. It is corrected and approved meanwhile; she reads of that among her notifications,
// for which the lists that they are about are fetched, goes back and saves.
import '../../../testing/mocks';
import { desk, Handset, later, there, type Any } from '../../../testing/twoPhones';

jest.mock('@/base/log');

const [worker, sathi] = ['61000001', '51000001'];

const open = async (phone: Handset) => {
  const { kind, start } = phone.app.samples['own profile']!;
  const { data } = (await phone.app.api.user.getProfileById(worker)) as { data: Any };
  return phone.open(kind, start, { ...data, rowKey: data.id, sync_status: 1 });
};
const profile = async () => (await there('users')).find(({ userCode }) => userCode === worker);
const stand = async (change: object) => {
  const rows = await there('users');
  Object.assign(
    rows.find(({ userCode }) => userCode === worker),
    change,
  );
  await desk().demo('records', { kind: 'users', rows });
};

test.each([false, true])(
  'the correction stays, and she reads of the approval (notifications read: %s)',
  async (reads) => {
    await stand({ statusId: 13, approvedLevelId: 1 });
    const hers = await new Handset(worker).start();
    const theirs = await new Handset(sathi).start();
    const { kind, planned } = hers.app.samples['own profile']!;
    // As the form does, which keeps what has come.
    await planned!({} as never);
    const form = await open(hers);
    later(660_000);
    expect(await (await open(theirs)).press({ fatherName: 'Mangal' })).toMatchObject({ state: 'sent' });
    await stand({ statusId: 13, approvedLevelId: 8 });

    later(660_000);
    if (reads) await hers.app.refreshList(kind);
    later(30_000);
    const outcome = await form.press({ religionId: 3 });
    expect(await profile()).toMatchObject({ fatherName: 'Mangal', approvedLevelId: 8 });
    expect(outcome).toMatchObject({
      state: 'refused',
      message: expect.stringContaining('approved meanwhile'),
    });
  },
);
