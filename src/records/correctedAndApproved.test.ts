// Her Korvel Sathi has corrected one of two values of a request whose answer was lost, and has approved the record.
import { breakLine, mendLine } from '../../testing/line';
import { testPhone } from '../../testing/testPhone';

import type { AnyRecord } from './kinds';

jest.mock('@/base/log');
const one = testPhone();

test('she is not told that a household was approved after she changed it, where all of hers had arrived before', async () => {
  await one.signIn('61000001');
  const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
  const kind = one.kind('family');
  await refreshList(kind);
  const opened = (await listRecords<AnyRecord>(kind)).find(({ approvedLevelId }) => approvedLevelId === 1)!;
  const there = async (changes: AnyRecord = {}): Promise<AnyRecord> => {
    const rows: AnyRecord[] = await one.desk().demo('records?kind=family');
    const record = Object.assign(
      rows.find(({ id }) => id === opened.id)!,
      changes,
    );
    await one.desk().demo('records', { kind: 'family', rows });
    return record;
  };
  const hers = { mobNo: '9876500001', tolaName: 'Uper' };
  breakLine();
  await saveRecord(kind, { ...opened, ...hers }, opened, openEditor(undefined, opened));
  mendLine();
  expect(await there()).toMatchObject(hers);
  one.later(700_000);
  const approved = { tolaName: 'Upper', approvedLevelId: 2 };
  await there(approved);
  const { left } = await one.upload();
  expect(left.join()).not.toContain('approved after you changed it');
  expect(await there()).toMatchObject({ ...hers, ...approved });
});
