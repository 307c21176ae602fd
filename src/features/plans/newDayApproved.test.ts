// A day that she has added to her plan, and that is approved before the phone knows its number.
import { gaveUp, isSave, mendLine, reachServer } from '../../../testing/line';
import { testPhone } from '../../../testing/testPhone';

import type { Plan } from './plan';

jest.mock('@/base/log');

const one = testPhone(() => ({
  ...jest.requireActual<typeof import('./kinds')>('./kinds'),
  ...jest.requireActual<typeof import('./plan')>('./plan'),
}));
const { own: plans } = one;
const ucf = '42000001';

/** The network goes right after a save, with its answer or without: no list comes any more. */
function breakAfterSave(isAnswered: boolean) {
  let isSaved = false;
  globalThis.fetch = async (address, options) => {
    if (isSaved) return gaveUp();
    isSaved = isSave(address);
    const reply = await reachServer(address, options);
    return isSaved && !isAnswered ? gaveUp() : reply;
  };
}

test.each([
  ['answered', true],
  ['lost', false],
])(
  'she is told that her correction of a new day does not go, since that was approved (%s)',
  async (_, isAnswered) => {
    await one.signIn('53000001');
    const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
    await refreshList(plans.apr);
    const { rowKey } = (await listRecords(plans.apr)).find(({ statusId }) => statusId === 13)!;
    const correct = async (change: (tasks: Plan['aprTaskList']) => Plan['aprTaskList']) => {
      const opened = (await listRecords(plans.apr)).find((plan) => plan.rowKey === rowKey)!;
      const begun = plans.startOfPlan(opened);
      const values = { ...begun, aprTaskList: change(begun.aprTaskList) };
      return saveRecord(plans.apr, values, opened, openEditor(undefined, begun));
    };
    const day = { id: 0, date: '28-01-2027', day: 'Thursday', advncWorkId: 1, workDone: 'Newborns' };
    breakAfterSave(isAnswered);
    const { state } = await correct((tasks) => [...tasks, day]);
    expect(state).toBe(isAnswered ? 'sent' : 'kept');
    await one.offline(() =>
      correct((tasks) =>
        tasks.map((task) => (task.workDone === 'Newborns' ? { ...task, workDone: 'Twins' } : task)),
      ),
    );
    mendLine();

    const there = async () =>
      ((await one.onServer('apr')).find(({ id }) => id === rowKey) as unknown as Plan).aprTaskList.at(-1)!;
    const { id } = await there();
    const block = one.desk();
    await block.signIn(ucf);
    const body = { id, modeId: 22, aprStatusId: 14, aprRemarks: 'Yes' };
    await block.call('user.sendFormApproval', { query: { userCode: ucf }, body });
    one.later(601_000);
    const { left } = await one.upload();
    expect(await there()).toMatchObject({ workDone: 'Newborns', statusId: 14 });
    expect(left).toEqual([expect.stringContaining('Some of what you changed was approved')]);
  },
);
