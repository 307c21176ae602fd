// Two requests of hers have arrived without an answer, and somebody else has ticked something else since.
import { breakLine, mendLine } from '../../testing/line';
import { testPhone } from '../../testing/testPhone';

import type { AnyRecord } from './kinds';

jest.mock('@/base/log');
const one = testPhone();

test('a status that somebody else has ticked beside hers is no correction of the same', async () => {
  await one.signIn('61000001');
  const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
  const kind = one.kind('family');
  await refreshList(kind);
  const { id } = (await listRecords<AnyRecord>(kind)).at(-1)!;
  const correct = async (changes: AnyRecord) => {
    const opened = (await listRecords<AnyRecord>(kind)).find((record) => record.id === id)!;
    breakLine();
    await saveRecord(kind, { ...opened, ...changes }, opened, openEditor(undefined, opened));
    mendLine();
    one.later(700_000);
  };
  await correct({ familyRegistrationStatus: [{ familyStatusId: 1 }] });
  await correct({ tolaName: 'Upper' });
  const rows: AnyRecord[] = await one.desk().demo('records?kind=family');
  const record = rows.find((row) => row.id === id)!;
  record.familyRegistrationStatus = [1, 2].map((familyStatusId) => ({
    id: 900 + familyStatusId,
    familyStatusId,
  }));
  await one.desk().demo('records', { kind: 'family', rows });
  expect(await one.upload()).toMatchObject({ left: [] });
});
