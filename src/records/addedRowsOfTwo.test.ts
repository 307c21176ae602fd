// Her answer was lost, and somebody else corrects what she has added before her phone knows its number.
import { breakLine, mendLine } from '../../testing/line';
import type { Sample } from '../../testing/samples';
import { testPhone } from '../../testing/testPhone';

import type { AnyRecord } from './kinds';

jest.mock('@/base/log');

let samples: Record<string, Sample>;
let own: typeof import('@/features/ndd/record');
const one = testPhone(() => {
  ({ samples } = jest.requireActual('../../testing/samples'));
  own = jest.requireActual('@/features/ndd/record');
});

const member = (mbrName: string) => ({
  mbrName,
  mbrMob: 9876500014,
  mbrGenderId: 1,
  currentDesignationId: 1,
});

test.each([
  {
    name: 'committee',
    user: '51000002',
    list: 'vhsncMemberList',
    there: 'vhsncMemberList',
    add: member,
    called: 'mbrName',
    corrected: { mbrMob: '9876500099' },
  },
  {
    name: 'deworming day',
    user: '61000001',
    list: 'nddDetatils',
    there: 'nddDetails',
    add: (childName: string) => ({ ...own.newChild(), childName, ageyear: 4, dmMdGiven: 'No' }),
    called: 'childName',
    corrected: { ageYears: 7 },
  },
])('what was added to a $name is there once', async ({ name, user, list, there, add, called, corrected }) => {
  await one.signIn(user);
  const { kind, start, typed, mark, corrected: named } = samples[name]!;
  const { saveRecord, refreshList, listRecords, openEditor, acting } = one.app.road;
  const table = kind.mode!.key;
  const records = (): Promise<AnyRecord[]> => one.desk().demo(`records?kind=${table}`);
  const known = new Set((await records()).map(({ id }) => id));
  const begun = (await start()) as AnyRecord;
  const first = { ...begun, ...(await typed({} as never)), [list]: [add('Dhaniram')] };
  await refreshList(kind);
  expect(await saveRecord(kind, { ...first, ...named(mark(1), first) })).toMatchObject({ state: 'sent' });
  const record = async () => (await records()).find(({ id }) => !known.has(id))!;

  // She opens it, and adds a row. The answer is lost.
  await refreshList(kind);
  const { id } = await record();
  const listed = kind.serverOnly
    ? ((await kind.list!({ userCode: acting().userCode }, 0)) as { data: AnyRecord[] }).data
    : await listRecords<AnyRecord>(kind);
  const opened = { rowKey: Number(id), ...listed.find((each) => Number(each.id) === Number(id)) };
  const values = (await start(opened)) as AnyRecord;
  breakLine();
  const more = { ...values, [list]: [...(values[list] as AnyRecord[]), add('Sonu')] };
  const said = await saveRecord(
    kind,
    more,
    opened,
    openEditor(() => false, values),
  );
  mendLine();
  expect(said).toMatchObject({ state: 'kept' });

  const rows = await records();
  const its = rows.find((each) => each.id === id)![there] as AnyRecord[];
  Object.assign(
    its.find((row) => row[called] === 'Sonu')!,
    corrected,
  );
  await one.desk().demo('records', { kind: table, rows });
  one.later(601_000);
  await one.upload();
  const names = ((await record())[there] as AnyRecord[]).map((row) => row[called]);
  expect(names).toEqual(['Dhaniram', 'Sonu']);
});
