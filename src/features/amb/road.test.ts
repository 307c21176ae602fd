import { testPhone } from '../../../testing/testPhone';

import type { Report } from './report';

jest.mock('@/base/log');

const one = testPhone(() => ({
  ...jest.requireActual<typeof import('./kinds')>('./kinds'),
  ...jest.requireActual<typeof import('./report')>('./report'),
  ...jest.requireActual<typeof import('@/lists/chain')>('@/lists/chain'),
}));
const { own } = one;

test('a report that is corrected after its answer was lost does not send its batches as new ones', async () => {
  await one.signIn('61000004');
  const { saveRecord, listRecords, refreshList } = one.app.road;
  await refreshList(own.ambCurrentYear);
  const { fnyearId: fnYearId, monthId } = (await listRecords(own.ambCurrentYear)).find(
    ({ ifaId }) => !ifaId,
  )!;
  const report = own.startOfReport({ fnYearId, monthId, month6To59M: 5 } as Partial<Report>);
  await one.goesWrong('saveAMBReg', 'drop');
  await one.goesWrong('getAMBCurrentQuarters', 'cut');
  const typed = { ...report, batchNumbers: [{ id: 0, batchNum: 'IFA-7' }] };
  expect(await saveRecord(own.ambReport, typed)).toMatchObject({ state: 'kept' });
  const [waiting] = await listRecords(own.ambReport);
  await one.offline(() => saveRecord(own.ambReport, { ...waiting!, month6To59M: 6 }, waiting));
  one.later();
  const send = jest.spyOn(one.kind('ambReport'), 'save');
  expect(await one.upload()).toMatchObject({ left: [] });
  expect(await one.upload()).toMatchObject({ left: [] });
  const [there] = (await one.onServer('amb')).filter(
    (row) => row.fnYearId === fnYearId && row.monthId === monthId,
  );
  const [batch] = there!.batchNumbers as { id: number }[];
  expect(send.mock.calls.map(([, body]) => body)).toMatchObject([
    { id: there!.id, month6To59M: 6, batchNumbers: [{ id: batch!.id, batchNum: 'IFA-7' }] },
  ]);
});

test('a correction from a form that was open for long keeps what another has entered meanwhile', async () => {
  await one.signIn('61000001');
  const { saveRecord, openEditor } = one.app.road;
  const there = async () => (await one.onServer('amb')).at(-1) as unknown as Report;
  const { id, fnYearId, monthId } = await there();
  const opened = { ...(await there()), rowKey: Number(id), sync_status: 1 };
  const editor = openEditor();
  await one.app.api.user.saveAMBReg({ userCode: one.user }, { ...(await there()), month6To59F: 71 });
  one.later(601_000);
  const corrected = { ...opened, month6To59M: 72 };
  expect(await saveRecord(own.ambReport, corrected, opened, editor)).toMatchObject({ state: 'sent' });
  expect(await there()).toMatchObject({ id, fnYearId, monthId, month6To59M: 72, month6To59F: 71 });
});

test('a correction of a report that was decided on before it was opened asks nothing, however long that takes', async () => {
  await one.signIn('61000001');
  const { saveRecord, openEditor, refreshList, listRecords } = one.app.road;
  await refreshList(own.ambPreviousYear);
  await refreshList(own.ambCurrentYear);
  const months = [await listRecords(own.ambPreviousYear), await listRecords(own.ambCurrentYear)].flat();
  const month = months.find(({ ifaId, approvedLevelId }) => ifaId && Number(approvedLevelId) > 1)!;
  const reply = await one.app.api.user.getAMBItemById(Number(month.ifaId));
  const opened = own.withItsState((reply as { data: Report }).data, month);
  const marked = { ...opened, rowKey: Number(opened.id), sync_status: 1 };
  const editor = openEditor();
  one.later(601_000);
  const corrected = { ...own.startOfReport(opened), month6To59M: 72 };
  expect(await saveRecord(own.ambReport, corrected, marked, editor)).toMatchObject({ state: 'sent' });
});
