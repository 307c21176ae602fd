// A worker with two villages, of which the server names no hamlet and no health centre for the second.
import '../../../testing/mocks';
import { desk, Handset, later, there, type Any } from '../../../testing/twoPhones';

jest.mock('@/base/log');

const [worker, sathi] = ['61000001', '51000001'];

test.each([
  ['hamlet', { tolaName: 'Naya Para' }],
  ['health centre', { hscHwcId: 402 }],
])(
  'the %s that her Korvel Sathi has given both stays, where she corrects the name of her mother',
  async (_, place) => {
    const rows = await there('users');
    const first = { villageId: 601, isPrimary: true, tolaName: 'Upar Para', hscHwcId: 401, gpId: 501 };
    const villageList = [first, { villageId: 602, isPrimary: false }];
    Object.assign(
      rows.find(({ userCode }) => userCode === worker),
      { villageList, tolaName: 'Upar Para' },
    );
    await desk().demo('records', { kind: 'users', rows });
    const open = async (phone: Handset) => {
      const { kind, start } = phone.app.samples['own profile']!;
      const { data } = (await phone.app.api.user.getProfileById(worker)) as { data: Any };
      return phone.open(kind, start, { ...data, rowKey: data.id, sync_status: 1 });
    };
    const form = await open(await new Handset(worker).start());
    const theirs = await open(await new Handset(sathi).start());
    const inEach = ({ villageList: known }: Any) => ({
      ...place,
      villageList: known.map((row: Any) => ({ ...row, ...place })),
    });
    expect(await theirs.press(inEach)).toMatchObject({ state: 'sent' });
    later(3_600_000);
    expect(await form.press({ motherName: 'Phulbasan' })).toMatchObject({ state: 'sent' });
    const now = (await there('users')).find(({ userCode }) => userCode === worker);
    expect(now.villageList).toEqual([expect.objectContaining(place), expect.objectContaining(place)]);
  },
);
