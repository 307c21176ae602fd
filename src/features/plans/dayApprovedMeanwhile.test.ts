// A Korvel Sathi corrects one day of her plan while another of its days is approved.
import { testPhone } from '../../../testing/testPhone';

jest.mock('@/base/log');

const one = testPhone(() => ({
  ...jest.requireActual<typeof import('./kinds')>('./kinds'),
  ...jest.requireActual<typeof import('./plan')>('./plan'),
  ...jest.requireActual<typeof import('./task')>('./task'),
}));
const { own: plans } = one;

test('she is told of an approved day only where she has changed that one', async () => {
  await one.signIn('51000001');
  const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
  await refreshList(plans.apr);
  const opened = (await listRecords(plans.apr)).find(({ statusId }) => statusId === 13)!;
  // Her form shows each day with the words for its work and its place.
  const withWords = (task: (typeof opened.aprTaskList)[number]) => {
    const place = { id: Number(task.placeVisitId), label: 'Village', labelHindi: 'गांव' };
    return plans.withLabels(task, { works: [], places: [place] });
  };
  const start = plans.startOfPlan(opened);
  const [first, second, ...others] = start.aprTaskList.map(withWords);
  const begun = { ...start, aprTaskList: [first!, second!, ...others] };
  const editor = openEditor(undefined, begun);

  const block = one.desk();
  await block.signIn('41000001');
  const approval = { id: second!.id, modeId: plans.apr.mode!.modeId, aprStatusId: 14, approverRoleId: 4 };
  const query = { userCode: '41000001' };
  expect(await block.call('user.sendFormApproval', { query, body: approval })).toMatchObject({
    status: 'OK',
  });
  one.later(601_000);
  const aprTaskList = [{ ...first!, workDone: 'Newborns' }, second!, ...others];
  expect(await saveRecord(plans.apr, { ...begun, aprTaskList }, opened, editor)).toMatchObject({
    state: 'sent',
  });
});

test('the approval of a month stays, where all that she has changed in its plan was approved as it stood', async () => {
  await one.signIn('51000001');
  const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
  await refreshList(plans.apr);
  const opened = (await listRecords(plans.apr)).find(({ statusId }) => statusId === 13)!;
  const begun = plans.startOfPlan(opened);
  const editor = openEditor(undefined, begun);
  const block = one.desk();
  await block.signIn('41000001');
  const [query, modeId] = [{ userCode: '41000001' }, plans.apr.mode!.modeId];
  const days = begun.aprTaskList.map(({ id }) => ({
    id,
    hashCode: null,
    modeId,
    aprStatusId: 14,
    aprRemarks: '',
  }));
  const body = { modeId, approverRoleId: 4, serviceDeatilsList: days };
  expect(await block.call('user.sendBulkApproval', { query, body })).toMatchObject({ status: 'OK' });
  one.later(601_000);
  const [first, ...others] = begun.aprTaskList;
  const press = () =>
    saveRecord(
      plans.apr,
      { ...begun, aprTaskList: [{ ...first!, workDone: 'Newborns' }, ...others] },
      opened,
      editor,
    );
  expect(await press()).toMatchObject({
    state: 'refused',
    message: expect.stringContaining('stays as it was decided'),
  });
  expect(await press()).toMatchObject({ state: 'sent' });
  expect((await one.onServer('apr')).find(({ id }) => id === opened.id)).toMatchObject({ statusId: 14 });
});
