// What she has entered below an answer that somebody else has changed.
import { testPhone } from '../../testing/testPhone';

import type { AnyRecord } from './kinds';

jest.mock('@/base/log');

const worker = '61000001';

// eslint-disable-next-line @typescript-eslint/no-explicit-any -- records of all kinds
type Any = any;
let samples: Any;
const one = testPhone(() => {
  samples = jest.requireActual('../../testing/samples').samples;
});

/** Somebody else corrects a record on the server. */
async function correctThere(table: string, id: unknown, changes: AnyRecord) {
  const rows: AnyRecord[] = await one.desk().demo(`records?kind=${table}`);
  Object.assign(
    rows.find((row) => row.id === id)!,
    changes,
  );
  await one.desk().demo('records', { kind: table, rows });
}

test.each<[string, string, string, AnyRecord, (values: Any) => object, AnyRecord]>([
  [
    'another place of a MAA meeting',
    'maa',
    "mothers' meeting",
    { meetingPlaceId: 5, otherMeetingPlace: 'Haat' },
    () => ({ otherMeetingPlace: 'Market' }),
    { meetingPlaceId: 1, otherMeetingPlace: null },
  ],
  [
    'another venue of a wellness activity',
    'wellness',
    'wellness activity',
    { venueTypeId: 5, others: 'Haat' },
    () => ({ others: 'Market' }),
    { venueTypeId: 1, others: null },
  ],
  [
    'a day of antenatal care',
    'anc',
    'antenatal visit',
    { isAborted: false, isAncDone: true, ancDate: '2026-12-01' },
    () => ({ ancDate: '2026-12-02' }),
    { isAncDone: false, ancDate: null },
  ],
  [
    'the mobile number of another mother',
    'birth',
    'birth',
    { familyMbrId: 1, ecId: 1, motherName: 'Sita', mobNo: '9876500001' },
    () => ({ mobNo: '9876500009' }),
    { familyMbrId: 2, ecId: 2, motherName: 'Gita', mobNo: '9876500002' },
  ],
  [
    'the name of a participatory meeting of another type',
    'pla',
    'participatory meeting',
    { approvedLevelId: 1, mtypeId: 1, mtitleId: 1 },
    () => ({ mtitleId: 2 }),
    { mtypeId: 2, mtitleId: 7 },
  ],
  [
    'the village of a death in another block',
    'death',
    'death',
    { cblockId: 201, cvillageId: 601 },
    () => ({ cvillageId: 602 }),
    { cblockId: 202, cvillageId: 701 },
  ],
])(
  '%s is not hidden in silence where somebody else has changed the answer above it',
  async (_, table, sample, before, hers, theirs) => {
    await one.signIn(worker);
    const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
    const kind = one.kind(table as never);
    for (const name of ['family', 'eligibleCouple', 'pregnantWoman'])
      await refreshList(one.kind(name as never));
    await refreshList(kind);
    const [{ id }] = (await listRecords<AnyRecord>(kind)).filter(
      ({ statusId }) => statusId === 13,
    ) as AnyRecord[] as [AnyRecord];
    const write = async (changes: AnyRecord) => correctThere(kind.mode!.key, id, changes);
    await write(before);
    await refreshList(kind);
    const opened = (await listRecords<AnyRecord>(kind)).find((record) => record.id === id)!;
    const begun = await samples[sample].start(opened);
    const editor = openEditor(undefined, begun);
    await write(theirs);
    one.later(601_000);
    const typed = { ...begun, ...hers(begun) };
    const said = await saveRecord(kind, typed, opened as never, editor);
    expect(said).toMatchObject({ message: expect.stringContaining('would be lost') });
  },
);

test('of two answers that somebody else has changed, she reads of both before anything below them is lost', async () => {
  await one.signIn(worker);
  const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
  const kind = one.kind('family');
  await refreshList(kind);
  const [{ id }] = (await listRecords<AnyRecord>(kind)).filter(
    ({ statusId }) => statusId === 13,
  ) as AnyRecord[] as [AnyRecord];
  const write = async (changes: AnyRecord) => correctThere('family', id, changes);
  await write({ casteId: 2, pvgts: 1, isDisability: true, disabilityTypeId: 1 });
  await refreshList(kind);
  const opened = (await listRecords<AnyRecord>(kind)).find((record) => record.id === id)!;
  const begun = await samples.family.start(opened);
  const editor = openEditor(undefined, begun);
  await write({ casteId: 1, pvgts: null, isDisability: false, disabilityTypeId: null });
  one.later(601_000);
  const typed = { ...begun, pvgts: 2, disabilityTypeId: 3 };
  const press = () => saveRecord(kind, typed, opened as never, editor);
  expect(await press()).toMatchObject({ message: expect.stringContaining('Caste, Disability: ') });
  expect(await press()).toMatchObject({ state: 'sent' });
  const now = (await one.onServer('family')).find((row) => row.id === id)!;
  expect(now).toMatchObject({ pvgts: 2, isDisability: true, disabilityTypeId: 3 });
});

test('the current address that she corrects loses nothing where somebody else has entered another permanent one', async () => {
  await one.signIn(worker);
  const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
  const kind = one.kind('death');
  await refreshList(one.kind('family'));
  await refreshList(kind);
  const [{ id }] = (await listRecords<AnyRecord>(kind)).filter(
    ({ statusId }) => statusId === 13,
  ) as AnyRecord[] as [AnyRecord];
  const write = async (changes: AnyRecord) => correctThere('death', id, changes);
  await write({ isCrPr: true, ctolaName: 'Upper', ptolaName: 'Upper' });
  await refreshList(kind);
  const opened = (await listRecords<AnyRecord>(kind)).find((record) => record.id === id)!;
  const begun = await samples.death.start(opened);
  const editor = openEditor(undefined, begun);
  await write({ isCrPr: false, ptolaName: 'Her village' });
  one.later(601_000);
  const said = await saveRecord(kind, { ...begun, ctolaName: 'Lower' }, opened as never, editor);
  expect(said).toMatchObject({ state: 'sent' });
  const now = (await one.onServer('death')).find((row) => row.id === id)!;
  expect(now).toMatchObject({ isCrPr: false, ctolaName: 'Lower', ptolaName: 'Her village' });
});

test('a permanent address that she has entered is not lost in silence where somebody else ticks “same as the current one”', async () => {
  await one.signIn(worker);
  const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
  const kind = one.kind('death');
  await refreshList(one.kind('family'));
  await refreshList(kind);
  const [{ id }] = (await listRecords<AnyRecord>(kind)).filter(
    ({ statusId }) => statusId === 13,
  ) as AnyRecord[] as [AnyRecord];
  const write = async (changes: AnyRecord) => correctThere('death', id, changes);
  await write({ isCrPr: false, ctolaName: 'Upper', ptolaName: 'Old' });
  await refreshList(kind);
  const opened = (await listRecords<AnyRecord>(kind)).find((record) => record.id === id)!;
  const begun = await samples.death.start(opened);
  const editor = openEditor(undefined, begun);
  await write({ isCrPr: true, ptolaName: 'Upper' });
  one.later(601_000);
  const said = await saveRecord(kind, { ...begun, ptolaName: 'Her village' }, opened as never, editor);
  expect(said).toMatchObject({ message: expect.stringContaining('would be lost') });
});
