// A risk checklist whose day of visit two people correct.
import type { AnyRecord } from '@/records/kinds';

import { testPhone } from '../../../testing/testPhone';

jest.mock('@/base/log');

const one = testPhone(() => ({
  ...jest.requireActual<typeof import('./cbac')>('./cbac'),
  ...jest.requireActual<typeof import('./checklist')>('./checklist'),
  ...jest.requireActual<typeof import('./variants')>('./variants'),
}));
const { own } = one;
const worker = '61000001';

test('a checklist has the month of its visit and the age of its day of birth, as her form showed them', async () => {
  await one.signIn(worker);
  const rows: AnyRecord[] = await one.desk().demo('records?kind=cbac');
  const record = rows.find(({ userCode }) => userCode === worker)!;
  const before = { visitDate: '2026-10-05', fnYearId: 5, monthId: 10, dob: '1980-06-01', age: 46 };
  Object.assign(record, { statusId: 13, approvedLevelId: 1 }, before);
  await one.desk().demo('records', { kind: 'cbac', rows });
  const saved = (await own.myRecords().load()).find(({ id }) => id === record.id)!;
  const made = own.checklistOf(own.edit, await own.edit.questionnaire().load(), saved, saved);
  const begun = own.startOfChecklist(made);
  const kind = {
    ...own.cbacChecklist,
    body: (values: object) => own.checklistBody(made, values as never, one.app.road.acting().user),
  };
  const editor = one.app.road.openEditor(undefined, begun);

  // Her Korvel Sathi moves the visit to November, and corrects the day of birth: the form works out month and age.
  const theirs = { visitDate: '2026-11-07', monthId: 11, dob: '1970-06-01', age: 56 };
  await one.desk().demo('records', {
    kind: 'cbac',
    rows: [...rows.filter((row) => row !== record), { ...record, ...theirs }],
  });
  one.later(601_000);
  // The worker makes it another day of October, and of June.
  const typed = { ...begun, visitDate: '2026-10-12', dob: '1980-06-11' };
  const opened = { ...saved, rowKey: Number(saved.id), sync_status: 1 };
  const press = () => one.app.road.saveRecord<object>(kind, typed, opened as never, editor);
  expect(await press()).toMatchObject({
    message: expect.stringContaining('Somebody else has corrected the same as you'),
  });
  expect(await press()).toMatchObject({ state: 'sent' });
  expect((await one.onServer('cbac', worker)).find(({ id }) => id === record.id)).toMatchObject({
    visitDate: '2026-10-12',
    monthId: 10,
    dob: '1980-06-11',
    age: 46,
  });
});
