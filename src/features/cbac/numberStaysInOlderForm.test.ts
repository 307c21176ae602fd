// A worker alone: the list of risk checklists leaves out what is blank.
import type { AnyRecord, RecordKind } from '@/records/kinds';

import { testPhone } from '../../../testing/testPhone';

import type { CbacRecord } from './cbac';

process.env.KORVEL_AWKWARD = 'yes';
jest.mock('@/base/log');

const one = testPhone(() => ({
  ...jest.requireActual<typeof import('./checklist')>('./checklist'),
  ...jest.requireActual<typeof import('./variants')>('./variants'),
}));
const { own } = one;
const worker = '61000001';

test('the mobile number that she has entered stays, where she corrects the disability in an older form', async () => {
  await one.signIn(worker);
  const { refreshList, listRecords, saveRecord, openEditor, acting } = one.app.road;
  const kind = one.kind('cbac') as unknown as RecordKind<CbacRecord>;
  const rows: AnyRecord[] = await one.desk().demo('records?kind=cbac');
  const record = rows.find(({ userCode }) => userCode === worker)!;
  Object.assign(record, { mobNo: null, statusId: 13, approvedLevelId: 1 });
  await one.desk().demo('records', { kind: 'cbac', rows });
  await refreshList(kind);
  const opened = (await listRecords(kind)).find(({ id }) => id === record.id)!;
  const open = async () => {
    const checklist = own.checklistOf(own.edit, await own.edit.questionnaire().load(), opened, opened);
    const begun = own.startOfChecklist(checklist);
    const body = (values: typeof begun) => own.checklistBody(checklist, values, acting().user);
    return (changes: object) =>
      saveRecord({ ...kind, body } as never, { ...begun, ...changes }, opened, openEditor(undefined, begun));
  };
  const [press, older] = [await open(), await open()];
  expect(await press({ contactNumber: '9876500001' })).toMatchObject({ state: 'sent' });
  one.later();
  expect(await older({ isDisability: true, disability: 'Sight' })).toMatchObject({ state: 'sent' });
  const now = (await one.onServer('cbac')).find(({ id }) => id === record.id);
  expect(now).toMatchObject({ disability: 'Sight', mobNo: '9876500001' });
});
