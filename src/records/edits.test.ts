import { testPhone } from '../../scripts/test-phone';

import { overNewest } from './edits';
import type { AnyRecord, RecordKind } from './kinds';

jest.mock('@/base/log');

const numbered = (id: number) => ({ id, name: `Row ${id}`, mobile: 1 });
const [a, b, c] = [numbered(1), numbered(2), numbered(3)];
const hers = { id: 0, name: 'Hers' };
const arrived = { ...hers, id: 9 };
const renamed = { ...a, name: 'New' };

test.each<[string, AnyRecord[], AnyRecord[], AnyRecord[] | undefined, AnyRecord[]]>([
  ['both add a row', [a, b, hers], [a, b, c], undefined, [a, b, c, hers]],
  ['both change one row', [renamed, b], [{ ...a, mobile: 2 }, b], undefined, [{ ...renamed, mobile: 2 }, b]],
  ['she takes a row out', [b], [a, b, c], undefined, [b, c]],
  ['another takes one out', [renamed, b], [a], undefined, [renamed]],
  ['another takes out the one she changed', [renamed, b], [b], undefined, [renamed, b]],
  [
    'the server has numbered all anew',
    [renamed, b],
    [
      { ...a, id: 7 },
      { ...b, id: 8 },
    ],
    undefined,
    [renamed, b],
  ],
  ['her new row has arrived unanswered', [a, b, hers], [a, b, c, arrived], [a, b, c, hers], [a, b, c, hers]],
  ['she changes back what has arrived unanswered', [a, b], [renamed, b], [renamed, b], [a, b]],
])('inner rows, where %s', (_, own, now, sent, expected) => {
  const kind = { rows: { list: 'id' } } as unknown as RecordKind;
  const typed = sent && [{ list: sent.filter((one) => one !== c) }];
  const copies = {
    madeFrom: { list: [a, b] },
    newest: { list: now },
    unanswered: sent && [{ list: sent }],
    typed,
  };
  expect(overNewest(kind, { list: own }, ['list'], copies)).toEqual({ list: expected });
});

describe('on the road', () => {
  const one = testPhone();

  test.each([
    ['vhsnc', '51000001', 'vhsncMemberList', 'mbrName', {}, {}],
    ['apr', '51000001', 'aprTaskList', 'workDone', { id: 0 }, { id: 0 }],
    ['childVaccination', '61000001', 'vaccinList', 'processedStatus', { vaccineId: 14 }, { vaccineId: 15 }],
  ] as const)(
    'an edit of %s keeps the row that another added',
    async (mode, user, list, name, own, other) => {
      await one.signIn(user);
      const kind = one.kind(mode);
      const { saveRecord, refreshList, listRecords } = one.app.road;
      await refreshList(kind);
      const rowsOf = (record?: AnyRecord) => (record?.[list] ?? []) as AnyRecord[];
      const opened = (await listRecords(kind)).find(
        (record) => record.statusId === 13 && rowsOf(record).length > 0,
      )!;
      const withRow = (row: object) => ({ ...opened, [list]: [...rowsOf(opened), row] });
      await one.offline(() => saveRecord(kind, withRow({ ...own, [name]: 'Hers' }), opened));
      await kind.save?.({ userCode: user }, withRow({ ...other, [name]: 'Theirs' }));

      expect(await one.upload()).toMatchObject({ sent: 1, left: [] });
      const there = (await one.onServer(mode)).find(({ id }) => id === opened.id);
      const added = rowsOf(there).slice(rowsOf(opened).length);
      expect(added.map((row) => row[name])).toEqual(['Theirs', 'Hers']);
    },
  );
});
