// The other trainings in a worker's profile, which she and her Korvel Sathi correct.
import '../../../testing/mocks';
import { Handset, later, there, type Any } from '../../../testing/twoPhones';

jest.mock('@/base/log');

const [worker, sathi] = ['61000001', '51000001'];
const [topic, trainingMode] = ['Malaria', 1];
const first = { topic, trainingMode, trainingYear: '2022' };
const second = { topic, trainingMode, trainingYear: '2020' };

test.each<[string, Any[], Any[], Any[]]>([
  [
    'a second training on a topic stays, where she corrects the year of the first',
    [{ ...first, trainingYear: '2023' }],
    [first, second],
    [{ ...first, trainingYear: '2023' }, second],
  ],
  [
    'the year that her Korvel Sathi has corrected stays, where she corrects the topic',
    [{ ...first, topic: 'Malaria control' }],
    [{ ...first, trainingYear: '2023' }],
    [{ ...first, topic: 'Malaria control', trainingYear: '2023' }],
  ],
])('%s', async (_, hers, theirs, both) => {
  const phones = [await new Handset(worker).start(), await new Handset(sathi).start()] as const;
  const open = async (phone: Handset) => {
    const { kind, start } = phone.app.samples['own profile']!;
    const { data } = (await phone.app.api.user.getProfileById(worker)) as { data: Any };
    const form = await phone.open(kind, start, { ...data, rowKey: data.id, sync_status: 1 });
    const known = (form.begun as Any).cphcTrOHList as Any[];
    const rowsOf = (rows: Any[]) => rows.map((row, place) => ({ ...known[place], ...row }));
    return (rows: Any[]) => form.press({ cphcTrOHList: rowsOf(rows) });
  };
  const save = await open(phones[0]);
  expect(await (await open(phones[1]))(theirs)).toMatchObject({ state: 'sent' });
  later(3_600_000);
  expect(await save(hers)).toMatchObject({ state: 'sent' });
  const { cphcTrOHList } = (await there('users')).find(({ userCode }) => userCode === worker);
  const said = cphcTrOHList.map((row: Any) => [row.topic, String(row.trainingYear)]);
  expect(said).toEqual(both.map((row) => [row.topic, row.trainingYear]));
});
