// A day of a plan that was approved as she had corrected it, in a request whose answer got lost.
import '../../testing/mocks';
import { breakLine, mendLine } from '../../testing/line';
import { desk, Handset, later, there, type Any } from '../../testing/twoPhones';

jest.mock('@/base/log');
const sathi = '51000001';

test('she is not told that it stays as it was decided, where she has since corrected another day', async () => {
  const phone = await new Handset(sathi).start();
  const kind = phone.kind('apr');
  await phone.refresh('apr');
  const [{ id }] = (await phone.list('apr')).filter((one) => one.statusId !== 14) as [Any];
  const correct = async (place: number, workDone: string) => {
    const form = await phone.open(
      kind,
      phone.app.samples['work plan']!.start as (one?: Any) => Any,
      await phone.find('apr', id),
    );
    return form.press(({ aprTaskList }: Any) => ({
      aprTaskList: aprTaskList.map((task: Any, at: number) => (at === place ? { ...task, workDone } : task)),
    }));
  };
  breakLine();
  expect(await correct(0, 'Two households')).toMatchObject({ state: 'kept' });
  mendLine();
  later(660_000);
  const [day] = (await there('apr')).find((one) => one.id === id).aprTaskList;
  expect(day).toMatchObject({ workDone: 'Two households' });
  const block = desk();
  await block.signIn('41000001');
  await block.call('user.sendFormApproval', {
    query: { userCode: '41000001' },
    body: { id: day.id, userCode: sathi, modeId: kind.mode!.modeId, aprStatusId: 14, aprRemarks: 'Yes' },
  });
  later(660_000);
  phone.connected(false);
  await correct(1, 'Three households');
  phone.connected(true);
  expect(await phone.upload()).toMatchObject({ sent: 1, left: [] });
});
