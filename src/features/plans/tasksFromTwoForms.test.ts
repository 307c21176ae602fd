// A plan that is open in two forms of one phone, right after a task was added: no list has told its number yet.
import '../../../testing/mocks';
import { later } from '../../../testing/line';
import { Handset, there, type Any } from '../../../testing/twoPhones';

jest.mock('@/base/log');

test('a task that was saved meanwhile stays, where one form takes a new task out and another adds one', async () => {
  const hers = await new Handset('51000001').start();
  await hers.refresh('apr');
  const { id } = (await hers.list('apr')).find(
    ({ statusId, aprTaskList }) => statusId !== 14 && aprTaskList.length > 2,
  );
  const open = async () =>
    hers.open(
      hers.kind('apr'),
      hers.app.samples['work plan']!.start as (opened?: Any) => Any,
      await hers.find('apr', id),
    );
  const withTask =
    (workDone: string) =>
    ({ aprTaskList }: Any) => ({
      aprTaskList: [...aprTaskList, { id: 0, date: '2026-12-04', advncWorkId: 1, placeVisitId: 2, workDone }],
    });
  const done = async () =>
    (await there('apr')).find((one) => one.id === id).aprTaskList.map(({ workDone }: Any) => workDone);

  await (await open()).press(withTask('first'));
  const [older, newer] = [await open(), await open()];
  await (await open()).press(withTask('second'));
  later(660_000);
  hers.connected(false);
  await older.press(({ aprTaskList }: Any) => ({ aprTaskList: aprTaskList.slice(0, -1) }));
  hers.connected(true);
  expect(await newer.press(withTask('third'))).toMatchObject({ state: 'sent' });
  expect((await done()).slice(-2).sort()).toEqual(['second', 'third']);
});
