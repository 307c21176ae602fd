// Rows inside a record, over a line on which answers get lost.
import { testPhone } from '../../testing/testPhone';

import { rowsOver } from './innerRows';
import type { AnyRecord } from './kinds';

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

// She enters two children of one woman, one after the other, without a network: the first is gone without a word.
test('a child that waits with its couple stays, where she adds another to the couple as the report shows it', async () => {
  await one.signIn('61000001');
  const of = one.kind('eligibleCouple');
  const { saveRecord, refreshList, listRecords, openEditor } = one.app.road;
  await refreshList(of);
  const { id } = (await listRecords<AnyRecord>(of)).at(-1)!;
  const there = async () => (await one.onServer('eligibleCouple')).find((couple) => couple.id === id)!;
  const reported = await there();
  const opened = { ...reported, rowKey: Number(id) };
  const before = (reported.ecChildBirthDetailModel ?? []) as AnyRecord[];
  const add = (childDob: string) => {
    const ecChildBirthDetail = [...before, { id: 0, childDob, noOfChild: 1 }];
    return one.offline(() => saveRecord(of, { ...opened, ecChildBirthDetail }, opened, openEditor()));
  };
  expect(await add('2021-01-02')).toMatchObject({ state: 'kept' });
  expect(await add('2023-03-04')).toMatchObject({ state: 'kept' });
  expect(await one.upload()).toMatchObject({ left: [] });
  const children = (await there()).ecChildBirthDetailModel as AnyRecord[];
  expect(children.map(({ childDob }) => childDob)).toEqual(
    expect.arrayContaining(['2021-01-02', '2023-03-04']),
  );
});

test('an illness that somebody has taken out stays out, where she takes out the other one before a list has told their numbers', () => {
  const row = (id: number, diseaseId: number, isFacVisited = false) => ({ id, diseaseId, isFacVisited });
  const now = [row(2, 17, true)];
  expect(
    rowsOver({
      key: 'id',
      own: [row(0, 14)],
      then: [row(0, 14), row(0, 17)],
      now,
      typed: [],
      hasCome: false,
    }),
  ).toEqual([]);
});

test.each<[string, number[], number[], number[]]>([
  ['she has not touched them', [2020, 2023], [2020, 2024], [2020, 2024]],
  ['each has corrected one', [2019, 2023], [2020, 2024], [2019, 2024]],
  [
    'she corrects one, and somebody has entered another',
    [2020, 2022],
    [2020, 2023, 2025],
    [2020, 2022, 2025],
  ],
  ['she takes one out, and somebody has corrected the other', [2020], [2019, 2023], [2019]],
])('of trainings on one topic both corrections stay, where %s', (_, hers, theirs, both) => {
  const trainings = (years: number[]) =>
    years.map((trainingYear, place) => ({ id: place + 1, topic: 'Malaria', trainingMode: 1, trainingYear }));
  const rows = {
    key: 'topic',
    then: trainings([2020, 2023]),
    now: trainings(theirs),
    typed: [],
    hasCome: false,
  };
  const laid = rowsOver({ ...rows, own: trainings(hers) });
  expect(laid.map(({ trainingYear }) => trainingYear)).toEqual(both);
});

const training = { id: 1, topic: 'Malria', trainingMode: 1, trainingYear: 2022 };
test.each<[string, AnyRecord[], AnyRecord, AnyRecord[]]>([
  [
    'one corrects the topic, and the other the year',
    [{ ...training, topic: 'Malaria' }],
    { trainingYear: 2023 },
    [{ ...training, topic: 'Malaria', trainingYear: 2023 }],
  ],
  [
    'both correct the year, and one the mode besides',
    [{ ...training, trainingYear: 2021 }],
    { trainingYear: 2023, trainingMode: 2 },
    [{ ...training, trainingYear: 2021, trainingMode: 2 }],
  ],
  [
    'one takes it out, and the other enters another in its place',
    [],
    { topic: 'TB' },
    [{ ...training, topic: 'TB' }],
  ],
  [
    'each enters another in its place, in the same mode',
    [{ ...training, topic: 'Polio', trainingYear: 2021 }],
    { topic: 'TB', trainingYear: 2020 },
    [
      { ...training, topic: 'TB', trainingYear: 2020 },
      { ...training, topic: 'Polio', trainingYear: 2021 },
    ],
  ],
])('a training without a number of its own, where %s', (_, own, theirs, both) => {
  const now = [{ ...training, ...theirs }];
  expect(rowsOver({ key: 'topic', own, then: [training], now, typed: [], hasCome: false })).toEqual(both);
});

test('a child that she enters in place of one whose answer was lost is another one, and a corrected one is the same', () => {
  const child = { id: null, childName: 'Munna', motherName: 'Rita', age: 5 };
  const gudiya = { id: null, childName: 'Gudiya', motherName: 'Sunita', age: 3 };
  const now = [{ ...child, id: 7 }];
  const laid = (own: AnyRecord) =>
    rowsOver({ key: 'id', own: [own], then: [], now, typed: [[child]], hasCome: true });
  expect(laid(gudiya)).toEqual([gudiya]);
  expect(laid({ ...child, childName: 'Munnu' })).toEqual([{ ...child, childName: 'Munnu', id: 7 }]);
});
