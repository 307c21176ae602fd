// One person alone with a record: what she clears, answers and takes out goes to the server as she has it.
import { breakLine, isSave, mendLine, reachServer } from '../../../testing/line';
import { testPhone } from '../../../testing/testPhone';
import type { AnyRecord, RecordKind } from '../kinds';

jest.mock('@/base/log');

const one = testPhone(() => ({
  ...jest.requireActual<typeof import('@/features/families/family')>('@/features/families/family'),
  ...jest.requireActual<typeof import('@/features/profile/opening')>('@/features/profile/opening'),
  ...jest.requireActual<typeof import('@/features/profile/ruralForm')>('@/features/profile/ruralForm'),
  ...jest.requireActual<typeof import('@/features/pregnancy/pregnantWoman')>(
    '@/features/pregnancy/pregnantWoman',
  ),
  ...jest.requireActual<typeof import('../saveAtOnce')>('../saveAtOnce'),
  ...jest.requireActual<typeof import('@/features/ndd/kinds')>('@/features/ndd/kinds'),
  ...jest.requireActual<typeof import('@/features/ndd/record')>('@/features/ndd/record'),
  ...jest.requireActual<typeof import('@/features/meetings/wellness')>('@/features/meetings/wellness'),
  ...jest.requireActual<typeof import('@/features/diary/diaryCouple')>('@/features/diary/diaryCouple'),
}));
const { own } = one;

/** Opens a record of her list, as its form does it, and saves it with these changes. Gives the request. */
async function correct(
  kindNow: () => RecordKind,
  start: (opened: never) => object,
  change: (values: AnyRecord) => object,
  which: (record: AnyRecord) => boolean = () => true,
) {
  await one.signIn('61000001');
  const kind = kindNow();
  const { refreshList, listRecords, openEditor, saveRecord } = one.app.road;
  await refreshList(kind);
  const opened = (await listRecords<AnyRecord>(kind)).find(which)!;
  let request: AnyRecord = {};
  globalThis.fetch = async (address, options) => {
    if (isSave(address)) request = JSON.parse(String(options?.body));
    return reachServer(address, options);
  };
  const begun = start(opened as never) as AnyRecord;
  const editor = openEditor(() => false, begun);
  expect(await saveRecord(kind, { ...begun, ...change(begun) }, opened, editor)).toMatchObject({
    state: 'sent',
  });
  return request;
}

test('a count of 0 that she clears goes as a blank', async () => {
  const request = await correct(
    () => one.kind('family'),
    (opened) => own.startOfFamily(opened, []),
    () => ({ transCount: null }),
    ({ transCount, statusId }) => transCount === 0 && statusId === 13,
  );
  expect(request).toMatchObject({ transCount: null });
});

test('the children of a couple keep the keys of the diary where she corrects a date', async () => {
  const request = await correct(
    () => own.kindOf(own.variants.weekly),
    (opened) => own.startOfDiaryCouple(own.variants.weekly, opened),
    ({ ecChildBirthDetail }) => {
      const [first, ...others] = ecChildBirthDetail as AnyRecord[];
      return { ecChildBirthDetail: [{ ...first, childDob: '2021-11-05' }, ...others] };
    },
    ({ ecChildBirthDetailModel, statusId }) =>
      !!(ecChildBirthDetailModel as unknown[])?.length && statusId === 13,
  );
  const keys = new Set((request.ecChildBirthDetail as AnyRecord[]).flatMap(Object.keys));
  expect([...keys].sort()).toEqual(['childDob', 'id', 'noOfChild', 'pregnant']);
});

test('a 0 of the server that the form reads as none stays none', async () => {
  const request = await correct(
    () => one.kind('wellness'),
    (opened) => own.startOfWellness(opened),
    () => ({}),
    ({ wardId, statusId }) => wardId === 0 && statusId === 13,
  );
  expect(request).toMatchObject({ wardId: null });
});

test('a meeting saved unchanged, whose answer was lost, asks nothing after its approval', async () => {
  await one.signIn('61000001');
  const kind = one.kind('wellness');
  const { refreshList, listRecords, openEditor, saveRecord } = one.app.road;
  await refreshList(kind);
  const opened = (await listRecords<AnyRecord>(kind)).find(({ statusId }) => statusId === 13)!;
  const begun = own.startOfWellness(opened as never);
  breakLine();
  expect(
    await saveRecord(
      kind,
      begun,
      opened,
      openEditor(() => false, begun),
    ),
  ).toMatchObject({ state: 'kept' });
  mendLine();
  const sathi = one.desk();
  await sathi.signIn('51000001');
  const body = {
    id: opened.id,
    userCode: '61000001',
    modeId: kind.mode!.modeId,
    aprStatusId: 14,
    aprRemarks: '',
  };
  expect(await sathi.call('user.sendFormApproval', { query: { userCode: '51000001' }, body })).toMatchObject({
    status: 'OK',
  });
  one.later(601_000);
  expect(await one.upload()).toMatchObject({ left: [] });
});

test('a status that she takes out, and gives back after a lost answer, is there in the end', async () => {
  await one.signIn('61000001');
  const kind = one.kind('family');
  const { refreshList, listRecords, openEditor, saveRecord } = one.app.road;
  await refreshList(kind);
  const opened = (await listRecords<AnyRecord>(kind)).find(
    ({ statusId, familyRegistrationStatus: rows }) => statusId === 13 && (rows as unknown[])?.length === 1,
  )!;
  const [{ familyStatusId }] = opened.familyRegistrationStatus as [AnyRecord];
  const save = (record: AnyRecord, familyRegistrationStatus: readonly object[]) => {
    const begun = own.startOfFamily(record as never, []);
    return saveRecord(
      kind,
      { ...begun, familyRegistrationStatus },
      record as never,
      openEditor(() => false, begun),
    );
  };
  breakLine();
  expect(await save(opened, [])).toMatchObject({ state: 'kept' });
  mendLine();
  const [waiting] = await listRecords<AnyRecord>(kind, { sync_status: 0 });
  await one.offline(() => save(waiting!, [{ familyStatusId }]));
  one.later(601_000);
  expect(await one.upload()).toMatchObject({ left: [] });
  const there = (await one.onServer('family')).find(({ id }) => id === opened.id);
  expect(there).toMatchObject({ familyRegistrationStatus: [{ familyStatusId }] });
});

test('a dose that she has ticked by mistake, and takes back after a lost answer, was not given', async () => {
  await one.signIn('61000001');
  const kind: RecordKind = own.nddFollowUp;
  const { findLostInShown, listRecords, openEditor, saveRecord } = one.app.road;
  const rows: AnyRecord[] = await one.desk().demo('records?kind=ndd');
  const record = rows.find(({ userCode, statusId }) => userCode === '61000001' && statusId === 13)!;
  const child = {
    familyMbrId: 6100000101061,
    motherName: 'Kamla',
    childSchoolAnganWadi: 'No',
    dmMdGiven: null,
  };
  record.nddDetails = ['A', 'B'].map((childName, place) => ({ ...child, id: 900001 + place, childName }));
  await one.desk().demo('records', { kind: 'ndd', rows });
  const { data } = (await kind.list!({ userCode: '61000001' }, 0)) as { data: AnyRecord[] };
  await findLostInShown(kind, data);
  const save = (opened: AnyRecord, formData: AnyRecord, dmMdGiven: string, nddDate: string | null) => {
    const begun = own.startOfFollowUp(formData as never);
    const [first, ...others] = begun.nddDetatils;
    const nddDetatils = [{ ...first, dmMdGiven, nddDate }, ...others];
    return saveRecord(
      kind,
      { ...begun, nddDetatils },
      opened as never,
      openEditor(() => false, begun),
    );
  };
  const listed = data.find(({ id }) => id === record.id)!;
  breakLine();
  expect(await save({ rowKey: record.id, ...listed }, listed, 'Yes', '2026-02-04')).toMatchObject({
    state: 'kept',
  });
  mendLine();
  const [waiting] = await listRecords<AnyRecord>(kind, { sync_status: 0 });
  const { formData } = kind.reopened!(waiting!) as { formData: AnyRecord };
  await one.offline(() => save(waiting!, { ...formData, sync_status: 0 }, 'No', null));
  one.later(601_000);
  expect(await one.upload()).toMatchObject({ left: [] });
  const there = (await one.onServer('ndd')).find(({ id }) => id === record.id)!;
  expect((there.nddDetails as AnyRecord[])[0]).toMatchObject({ childName: 'A', dmMdGiven: 'No' });
});

// The save ahead of a decision, once the record was read anew.
test.each([[''], [null]])('a count of 0 that an approver clears goes as a blank: %p', async (transCount) => {
  await one.signIn('61000001');
  const kind = one.kind('family');
  const { refreshList, listRecords } = one.app.road;
  await refreshList(kind);
  const opened = (await listRecords<AnyRecord>(kind)).find((record) => record.transCount === 0)!;
  let request: AnyRecord = {};
  globalThis.fetch = async (address, options) => {
    if (isSave(address)) request = JSON.parse(String(options?.body));
    return reachServer(address, options);
  };
  const typed = { ...own.startOfFamily(opened as never, []), transCount };
  await own.saveAtOnce(kind, typed, { opened, newest: opened });
  expect(request).toMatchObject({ transCount });
});

test('a tick that she takes back in a form whose answer was lost is taken back', async () => {
  await one.signIn('51000001');
  // A day of the monthly report: its form stays open after a lost answer, and sends the same record again.
  const kind: RecordKind = { ...one.kind('mpr'), form: undefined, needsNetwork: () => true };
  const { openEditor, saveRecord } = one.app.road;
  const begun = {
    year: 2026,
    monthId: 5,
    isOther: false,
    mprTaskModelList: [],
    mprAdditionalWorkModelList: [],
  };
  const editor = openEditor(() => false, begun);
  breakLine(false);
  expect(await saveRecord(kind, { ...begun, isOther: true }, undefined, editor)).toMatchObject({
    isKept: true,
  });
  const requests: AnyRecord[] = [];
  globalThis.fetch = async (address, options) => {
    if (isSave(address)) requests.push(JSON.parse(String(options?.body)));
    return reachServer(address, options);
  };
  one.later(601_000);
  await saveRecord(kind, begun, undefined, editor);
  expect(requests.at(-1)).toMatchObject({ isOther: false });
});

test('a symptom that she has taken out stays out, where she then corrects the weight from a report', async () => {
  await one.signIn('61000001');
  const kind = one.kind('pregnantWoman');
  const { refreshList, listRecords, openEditor, saveRecord } = one.app.road;
  await refreshList(kind);
  const opened = (await listRecords<AnyRecord>(kind)).find(({ statusId }) => statusId === 13)!;
  const there = async () => (await one.onServer('pregnantWoman')).find(({ id }) => id === opened.id)!;
  const reported = { ...(await there()), rowKey: Number(opened.id) };
  const save = (record: AnyRecord, change: object) => {
    const begun = own.startOfRegistration(record as never);
    return one.offline(() =>
      saveRecord(
        kind,
        { ...begun, ...change },
        record as never,
        openEditor(() => false, begun),
      ),
    );
  };
  expect(opened.pwSymptomList).toHaveLength(1);
  await save(opened, { pwSymptomList: [] });
  await save(reported, { weightKg: 61 });
  one.later(601_000);
  expect(await one.upload()).toMatchObject({ left: [] });
  expect(await there()).toMatchObject({ pwSymptomList: [], weightKg: 61 });
});

test('an Aadhaar number that she has typed wrongly, and puts right after a lost answer, is no other person', async () => {
  await one.signIn('61000001');
  const kind = one.kind('profile');
  const { listRecords, openEditor, saveRecord } = one.app.road;
  const opened = (await own.newestProfile(kind)) as AnyRecord;
  const save = (record: AnyRecord, aadharNo: string) => {
    const begun = own.startOfProfile(record as never);
    const marked = { ...record, rowKey: Number(record.rowKey ?? record.id) };
    return saveRecord(
      kind,
      { ...begun, aadharNo },
      marked as never,
      openEditor(() => false, begun),
    );
  };
  breakLine();
  expect(await save(opened, '234567890191')).toMatchObject({ state: 'kept' });
  mendLine();
  const [waiting] = await listRecords<AnyRecord>(kind, { sync_status: 0 });
  await one.offline(() => save(waiting!, '234567890192'));
  one.later(601_000);
  expect(await one.upload()).toMatchObject({ left: [] });
});
