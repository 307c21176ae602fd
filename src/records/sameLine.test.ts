// Her count in the HBYC report never arrived, and somebody else has corrected another month of the same line since.
import { breakLine, mendLine } from '../../testing/line';
import type { Sample } from '../../testing/samples';
import { testPhone } from '../../testing/testPhone';

import type { AnyRecord } from './kinds';

jest.mock('@/base/log');

let samples: Record<string, Sample>;
const one = testPhone(() => {
  ({ samples } = jest.requireActual('../../testing/samples'));
});

test.each([
  ['keeps the numbers of the lines', 0],
  ['numbers the lines anew, since no request names their numbers', 100],
])(
  'her count stands beside the other one, once she has sent it all the same, where the server %s',
  async (_, more) => {
    await one.signIn('51000001');
    const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
    const { kind, start, finish } = samples['young child care report']!;
    await refreshList(kind);
    const opened = (await listRecords<AnyRecord>(kind)).find((record) => Number(record.id))!;
    const begun = (await start(opened)) as AnyRecord;
    const typed = { ...begun, mon6_2: '9' };
    breakLine(false);
    await saveRecord(kind, (await finish?.(typed)) ?? typed, opened, openEditor(undefined, begun));
    mendLine();
    one.later(660_000);
    const lines = async () => {
      const rows: AnyRecord[] = await one.desk().demo('records?kind=hbyc');
      return { rows, list: rows.find((row) => row.id === opened.id)!.hbycDetailsList as AnyRecord[] };
    };
    const { rows, list } = await lines();
    for (const line of list) line.id = Number(line.id) + more;
    const line = list.find(({ quesId }) => quesId === 2)!;
    Object.assign(line, { mon3: 7, total: Number(line.total) - Number(line.mon3) + 7 });
    await one.desk().demo('records', { kind: 'hbyc', rows });
    expect((await one.upload()).left).toEqual([expect.stringContaining('All else stays.')]);
    await one.app.attempts.sendAgain(kind, Number(opened.id), '51000001');
    expect(await one.upload()).toMatchObject({ left: [] });
    expect((await lines()).list.find(({ quesId }) => quesId === 2)).toMatchObject({ mon3: 7, mon6: 9 });
  },
);
