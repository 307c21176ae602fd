// A worker without other trainings: she enters one, and her Korvel Sathi another.
import '../../../testing/mocks';
import { desk, Handset, later, there, type Any } from '../../../testing/twoPhones';

jest.mock('@/base/log');

const [worker, sathi] = ['61000001', '51000001'];

test('the training that her Korvel Sathi has entered stays, where she enters one from an older form', async () => {
  const rows = await there('users');
  const stored = (users: Any[]) => users.find(({ userCode }) => userCode === worker);
  stored(rows).cphcTrOHList = [];
  await desk().demo('records', { kind: 'users', rows });
  const open = async (phone: Handset) => {
    const { kind, start } = phone.app.samples['own profile']!;
    const { data } = (await phone.app.api.user.getProfileById(worker)) as { data: Any };
    return phone.open(kind, start, { ...data, rowKey: data.id, sync_status: 1 });
  };
  const enters = (topic: string) => ({
    cphcTrOHList: [{ topic, trainingMode: 1, trainingYear: '2022' }],
  });
  const hers = await open(await new Handset(worker).start());
  const theirs = await open(await new Handset(sathi).start());
  expect(await theirs.press(enters('Malaria'))).toMatchObject({ state: 'sent' });
  later(3_600_000);
  expect(await hers.press(enters('Dengue'))).toMatchObject({ state: 'sent' });
  const topics = stored(await there('users')).cphcTrOHList.map(({ topic }: Any) => topic);
  expect(topics.sort()).toEqual(['Dengue', 'Malaria']);
});
