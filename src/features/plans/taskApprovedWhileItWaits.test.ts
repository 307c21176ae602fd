// A task of a plan that she has corrected without a network, and that was approved before she corrects another one.
import '../../../testing/mocks';
import { desk, Handset, later, there, type Any } from '../../../testing/twoPhones';

jest.mock('@/base/log');
const sathi = '51000001';

test('she is told that her task stays as it was approved', async () => {
  const hers = await new Handset(sathi).start();
  const { kind, start } = hers.app.samples['work plan']!;
  const plans = await there('apr');
  const { id } = plans.find(({ userCode, statusId }) => userCode === sathi && statusId !== 14);
  const stored = (rows: Any[]) => rows.find((one) => one.id === id);
  const write = async (tasks: (task: Any, place: number) => object) => {
    const rows = await there('apr');
    stored(rows).aprTaskList.forEach((task: Any, place: number) => Object.assign(task, tasks(task, place)));
    await desk().demo('records', { kind: 'apr', rows });
  };
  await write(() => ({ statusId: 13, approvedLevelId: 2 }));
  await hers.refresh('apr');
  const correct = async (opened: Any, place: number) => {
    const form = await hers.open(kind, start, opened);
    return form.press(({ aprTaskList }: Any) => ({
      aprTaskList: aprTaskList.map((task: Any, at: number) =>
        at === place ? { ...task, workDone: 'Wells' } : task,
      ),
    }));
  };
  hers.connected(false);
  await correct(await hers.find('apr', id), 0);
  hers.connected(true);
  later(660_000);
  await write((_, place) => (place === 0 ? { statusId: 14, approvedLevelId: 8 } : {}));
  const said = await correct(await hers.find('apr', id), 1);
  expect(said.message).toContain('stays as it was decided');
});
