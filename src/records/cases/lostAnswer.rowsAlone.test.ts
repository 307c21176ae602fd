// Rows inside a record, over a line on which requests and answers get lost: each is there, and there once.
import { testPhone } from '../../../testing/testPhone';
import type { AnyRecord } from '../kinds';

jest.mock('@/base/log');

const one = testPhone();

const sathi = '51000001';

// The member whom she has entered is gone without a word, because somebody else has entered another meanwhile.
test('a new member stays, where her earlier correction arrived, and her second request did not', async () => {
  await one.signIn(sathi);
  const of = one.kind('vhsnc');
  const { saveRecord, refreshList, listRecords, openEditor } = one.app.road;
  await refreshList(of);
  const { id } = (await listRecords<AnyRecord>(of))[0]!;
  const held = async () => (await listRecords<AnyRecord>(of)).find((committee) => committee.id === id)!;
  const members = async () => {
    const there = (await one.onServer('vhsnc')).find((committee) => committee.id === id)!;
    return (there.vhsncMemberList as AnyRecord[]).map(({ mbrName }) => mbrName);
  };
  const before = await members();

  // Her correction of the president arrives; the answer is lost, and so is the look for it.
  await one.goesWrong('saveVhsncReg', 'drop');
  await one.goesWrong('getVhsncListById', 'fail');
  const opened = await held();
  expect(await saveRecord(of, { ...opened, presName: 'Kamla' }, opened, openEditor())).toMatchObject({
    state: 'kept',
  });
  // Somebody else enters a member.
  const rows: AnyRecord[] = await one.desk().demo('records?kind=vhsnc');
  (rows.find((committee) => committee.id === id)!.vhsncMemberList as AnyRecord[]).push({
    id: 900001,
    mbrName: 'Theirs',
    mbrMob: 9876500001,
  });
  await one.desk().demo('records', { kind: 'vhsnc', rows });
  one.later();

  // She enters one, too, and the server fails.
  await one.goesWrong('saveVhsncReg', 'fail');
  const waits = await held();
  const vhsncMemberList = [
    ...(waits.vhsncMemberList as AnyRecord[]),
    { id: 0, mbrName: 'Hers', mbrMob: 9876500002 },
  ];
  await saveRecord(of, { ...waits, vhsncMemberList }, waits, openEditor());
  one.later();
  expect(await one.upload()).toMatchObject({ left: [] });
  expect((await members()).sort()).toEqual([...before, 'Hers', 'Theirs'].sort());
});

test('members who arrived without an answer are neither doubled nor kept when she takes them out', async () => {
  await one.signIn('51000001');
  const kind = one.kind('vhsnc');
  const { saveRecord, listRecords } = one.app.road;
  const members = async () => {
    const there = (await one.onServer('vhsnc')).find(({ vhsncName }) => vhsncName === 'Asha Samiti');
    return (there?.vhsncMemberList as AnyRecord[]).map(({ mbrName }) => mbrName);
  };
  const newest = async () => (await listRecords(kind))[0]!;
  const correct = async (...names: string[]) => {
    const opened = await newest();
    const held = opened.vhsncMemberList as AnyRecord[];
    const vhsncMemberList = names.map(
      (mbrName) => held.find((row) => row.mbrName === mbrName) ?? { mbrName },
    );
    await one.offline(() => saveRecord(kind, { ...opened, vhsncMemberList }, opened));
  };
  const loseAnswer = async () => {
    await one.goesWrong('saveVhsncReg', 'drop');
    await one.upload();
    one.later();
  };
  const vhsncMemberList = [{ mbrName: 'Dhaniram' }, { mbrName: 'Phulbai' }];
  const committee = { id: 0, vhsncName: 'Asha Samiti', villageId: 4, vhsncMemberList };
  await one.offline(() => saveRecord(kind, committee));
  await loseAnswer();
  await correct('Phulbai', 'Sukhmati');
  await loseAnswer();
  expect(await members()).toEqual(['Phulbai', 'Sukhmati']);
  await correct('Sukhmati', 'Ramlal');
  expect(await one.upload()).toMatchObject({ left: [] });
  expect((await members()).sort()).toEqual(['Ramlal', 'Sukhmati']);
});

test.each([
  ['vhsnc', 'saveVhsncReg', '51000001', 'vhsncMemberList', 'mbrName', {}, {}],
  ['apr', 'saveAprReg', '51000001', 'aprTaskList', 'workDone', { id: 0 }, { id: 0 }],
  [
    ...([
      'childVaccination',
      'saveChildVaccinationReg',
      '61000001',
      'vaccinList',
      'processedStatus',
    ] as const),
    { vaccineId: 14 },
    { vaccineId: 15 },
  ],
] as const)(
  'an edit of %s keeps the row that another added, and her own, though it did not get through at first',
  async (mode, method, user, list, name, own, other) => {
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
    await one.goesWrong(method, 'cut');
    expect(await one.upload()).toMatchObject({ sent: 0 });
    one.later();

    expect(await one.upload()).toMatchObject({ sent: 1, left: [] });
    const there = (await one.onServer(mode)).find(({ id }) => id === opened.id);
    const added = rowsOf(there).slice(rowsOf(opened).length);
    expect(added.map((row) => row[name])).toEqual(['Theirs', 'Hers']);
  },
);
