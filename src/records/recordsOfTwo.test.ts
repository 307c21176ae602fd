// What two people do to one record, or one of them by two ways: nothing is lost, doubled or decided on unread.
import { testPhone } from '../../testing/testPhone';

import type { AnyRecord } from './kinds';

jest.mock('@/base/log');

const [worker, sathi] = ['61000001', '51000001'];
let own: typeof import('@/features/couples/visit') &
  typeof import('@/features/births-deaths/birth') &
  typeof import('@/features/families/family') &
  typeof import('@/features/couples/couple') &
  typeof import('@/features/pregnancy/anc') &
  typeof import('@/features/pregnancy/pregnantWoman') &
  typeof import('@/features/profile/kinds') &
  typeof import('@/features/profile/opening') &
  typeof import('@/features/profile/urbanForm') &
  typeof import('@/features/profile/ruralForm');
const one = testPhone(() => {
  own = {
    ...jest.requireActual('@/features/couples/visit'),
    ...jest.requireActual('@/features/births-deaths/birth'),
    ...jest.requireActual('@/features/families/family'),
    ...jest.requireActual('@/features/couples/couple'),
    ...jest.requireActual('@/features/pregnancy/anc'),
    ...jest.requireActual('@/features/pregnancy/pregnantWoman'),
    ...jest.requireActual('@/features/profile/kinds'),
    ...jest.requireActual('@/features/profile/opening'),
    ...jest.requireActual('@/features/profile/urbanForm'),
    ...jest.requireActual('@/features/profile/ruralForm'),
  };
});
const { kind, goesWrong, onServer } = one;

/** Somebody else saves, on another phone, for the worker. */
async function elsewhere(userCode: string, method: string, body: AnyRecord) {
  const other = one.desk();
  await other.signIn(userCode);
  const all = { ...body, workForUserCode: worker };
  expect(await other.call(`user.${method}`, { query: { userCode }, body: all })).toMatchObject({
    status: 'OK',
  });
}

describe('a visit to a couple, of which the server tells no number', () => {
  const visitDate = '2026-12-20';
  const visits = async () =>
    (await onServer('ecTracking', worker)).filter((visit) => String(visit.visitDate).startsWith(visitDate));

  /** She has saved a visit. The list that comes behind it is some seconds old, and holds only `others`. */
  async function savedVisit(others: (women: AnyRecord[]) => Promise<void>) {
    await one.signIn(worker);
    const of = kind('ecTracking');
    const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
    await refreshList(kind('eligibleCouple'));
    await refreshList(of);
    const women = (await listRecords<AnyRecord>(kind('eligibleCouple'))).filter(
      ({ isPregnant }) => !isPregnant,
    );
    await others(women);
    const phone = one.desk();
    await phone.signIn(worker);
    const old = await phone.call('user.getEcTrackingListById', { query: { userCode: worker } });
    await one.signIn(worker);
    await goesWrong('getEcTrackingListById', 'reply', { body: old.body, times: 3 });
    const { rowKey: ecId, familyMbrId, femaleName, husbandName, regNo, caseNo } = women[0]!;
    const hers = { ecId, familyMbrId, femaleName, husbandName, regNo, caseNo, visitNo: 2 };
    const typed = { ...own.startOfVisit(), ...hers, visitDate, isPregnant: false, isFamilyPlanning: false };
    expect(await saveRecord(of, typed as never)).toMatchObject({ state: 'sent' });
    // She opens it at once, to put something right. The list comes meanwhile.
    const opened = (await listRecords<AnyRecord>(of)).find(
      (visit) => visit.ecId === ecId && String(visit.visitDate).startsWith(visitDate),
    )!;
    await new Promise((resolve) => setTimeout(resolve, 300));
    const editor = openEditor();
    const correct = (changes: AnyRecord) =>
      saveRecord(of, { ...own.startOfVisit(opened as never), ...changes } as never, opened as never, editor);
    return { correct };
  }

  test('can be corrected before the list shows it', async () => {
    const { correct } = await savedVisit(async () => {});
    expect(await correct({ fpInstrumentNameId: 3 })).toMatchObject({ state: 'kept' });
    one.later();
    await one.upload();
    expect(await one.upload()).toMatchObject({ left: [] });
    expect(await visits()).toMatchObject([{ fpInstrumentNameId: 3 }]);
  });

  test('is not taken for that of another woman on the same day, who then gets its correction', async () => {
    const { correct } = await savedVisit(async ([, another]) => {
      const { id: ecId, familyMbrId, femaleName } = another!;
      const visit = { id: 0, ecId, familyMbrId, femaleName, visitDate, isPregnant: false, remarks: 'Theirs' };
      await elsewhere(sathi, 'saveEligibleCoupleTrackingReg', visit);
    });
    await correct({ fpInstrumentNameId: 3 });
    const [theirs] = await visits();
    expect(theirs).toMatchObject({ remarks: 'Theirs' });
    expect(theirs!.fpInstrumentNameId ?? null).toBeNull();
  });
});

test('of two corrections of one family, of which she found one in the report, the last one stays', async () => {
  await one.signIn(worker);
  const of = kind('family');
  const { saveRecord, listRecords, refreshList, openEditor } = one.app.road;
  await refreshList(of);
  const ours = async () => (await onServer('family', worker)).filter(({ chcName }) => chcName === 'Ours');
  const hers = { name: 'Ramesh', mobNo: '9876500001', chcName: 'Ours', tolaName: 'First', fcounts: 1 };
  await goesWrong('saveFamilyReg', 'drop');
  await goesWrong('getFamilyListById', 'fail');
  await saveRecord(of, { ...own.startOfFamily(undefined, []), ...hers });
  const correct = (opened: AnyRecord, tolaName: string) =>
    one.offline(() =>
      saveRecord(of, { ...own.startOfFamily(opened as never, []), tolaName }, opened as never, openEditor()),
    );
  await correct(
    (await listRecords<AnyRecord>(of)).find(({ chcName }) => chcName === 'Ours')!,
    'Second',
  );
  const [there] = (await ours()) as [AnyRecord];
  await correct({ ...there, rowKey: Number(there.id) }, 'Third');
  one.later();
  await one.upload();
  await one.upload();
  expect(await ours()).toMatchObject([{ tolaName: 'Third' }]);
});

test('a profile in which the worker has filled in a blank since is not approved unread', async () => {
  const change = async (changes: AnyRecord) => {
    const users: AnyRecord[] = await one.desk().demo('records?kind=users');
    Object.assign(
      users.find(({ userCode }) => userCode === worker)!,
      changes,
    );
    await one.desk().demo('records', { kind: 'users', rows: users });
  };
  // The server leaves out what is blank.
  await change({ husbandName: undefined, statusId: 13, approvedLevelId: 1 });
  await one.signIn(sathi);
  const reply = (await one.app.api.user.getProfileById(worker)) as AnyRecord;
  const opened = await own.newestProfile(kind('profile'), reply.data as never);
  await change({ husbandName: 'Not her husband' });
  const typed = own.startOfProfile(opened);
  const choice = { choice: 'approve', reason: '' } as const;
  const said = one.app.road.decide(
    kind('profile'),
    opened,
    choice,
    { saveFirst: () => true },
    typed as never,
  );
  expect(await said).toMatchObject({
    message: expect.stringContaining('has been changed since you opened it'),
  });
});

test('a birth to which the worker has added a twin since is not approved unread', async () => {
  const of = kind('birth');
  const births: AnyRecord[] = await one.desk().demo('records?kind=birth');
  const birth = births.find(({ userCode }) => userCode === worker)!;
  const put = async (changes: AnyRecord) => {
    Object.assign(birth, changes);
    await one.desk().demo('records', { kind: 'birth', rows: births });
  };
  const none = { childName2: undefined, genderId2: undefined, twinList: undefined, brWeightGram2: undefined };
  await put({ ...none, statusId: 13, approvedLevelId: 1 });
  await one.signIn(sathi);
  one.app.road.actFor({ userCode: worker });
  const { fromKind, pendingRecords } = one.app.pending;
  const handed = (await pendingRecords(fromKind(of), of.mode!, { userCode: worker }, 5)) as AnyRecord[];
  const opened = handed.find(({ id }) => id === birth.id)!;
  await put({ childName2: 'Munni', genderId2: 2, brWeightGram2: 1900 });
  one.later(601_000);
  const said = await one.app.road.decide(of, opened, { choice: 'approve', reason: '' });
  expect(said).toMatchObject({ message: expect.stringContaining('has been changed since you opened it') });
});

test.each([
  ['another’s “No” stays where she left the question open', false, {}],
  ['her “No” goes where another has said “Yes” before', true, { isPmsma: false }],
])('a question of a visit that nobody had answered: %s', async (_, theirs, hers) => {
  const of = kind('anc');
  const visits: AnyRecord[] = await one.desk().demo('records?kind=anc');
  const visit = visits.find(({ userCode }) => userCode === worker)!;
  const answer = async (isPmsma: unknown) => {
    Object.assign(visit, { isPmsma });
    await one.desk().demo('records', { kind: 'anc', rows: visits });
  };
  await answer('');
  await one.signIn(worker);
  const { saveRecord, openEditor, refreshList, listRecords } = one.app.road;
  await refreshList(of);
  const opened = (await listRecords<AnyRecord>(of)).find(({ id }) => id === visit.id)!;
  await answer(theirs);
  one.later(601_000);
  const typed = { ...own.startOfAnc(opened as never), weightKg: 77, ...hers };
  expect(
    await saveRecord(of, typed, opened as never, openEditor(undefined, own.startOfAnc(opened as never))),
  ).toMatchObject({ state: 'sent' });
  const there = (await onServer('anc', worker)).find(({ id }) => id === visit.id);
  expect(there).toMatchObject({ weightKg: 77, isPmsma: false });
});

test('a child that somebody else has added to a new couple stays, where her form was opened before it was sent', async () => {
  const of = kind('eligibleCouple');
  await one.signIn(worker);
  const { saveRecord, openEditor, refreshList, listRecords } = one.app.road;
  await refreshList(kind('family'));
  const { familyMbrId, name: hofName } = (await listRecords<AnyRecord>(kind('family')))[0]!;
  const typed = { ...own.startOfCouple(), familyMbrId, hofName, femaleName: 'Sita', dob: '1999-02-01' };
  await one.offline(() => saveRecord(of, typed as never));
  const opened = (await listRecords<AnyRecord>(of)).find(({ femaleName }) => femaleName === 'Sita')!;
  const editor = openEditor();
  expect(await one.upload()).toMatchObject({ sent: 1 });
  const there = async () =>
    (await onServer('eligibleCouple', worker)).find(
      ({ hofName: of, dob }) => of === hofName && dob === '1999-02-01',
    )!;
  const ecChildBirthDetail = [{ childDob: '2023-02-01' }];
  await elsewhere(sathi, 'saveEligibleCoupleReg', { ...(await there()), ecChildBirthDetail });
  await one.signIn(worker);
  one.later(601_000);
  // The next upload brings the list.
  await refreshList(of);
  const corrected = { ...own.startOfCouple(opened as never), mobNo: '9876500009' };
  expect(await saveRecord(of, corrected, opened as never, editor)).toMatchObject({ state: 'sent' });
  expect(await there()).toMatchObject({ mobNo: '9876500009', ecChildBirthDetailModel: ecChildBirthDetail });
});

describe('while one correction of a couple waits, she opens it from the report', () => {
  test.each([
    [
      'and takes out a child that somebody else had added',
      ({ ecChildBirthDetail }: AnyRecord) => ({
        ecChildBirthDetail: (ecChildBirthDetail as AnyRecord[]).slice(0, 2),
      }),
    ],
    ['and gives back the day that somebody else had changed', () => ({ marriageDate: '2015-05-10' })],
  ])('%s', async (_, change) => {
    const of = kind('eligibleCouple');
    await one.signIn(worker);
    const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
    await refreshList(of);
    const couple = (await listRecords<AnyRecord>(of)).find(
      ({ ecChildBirthDetailModel, isPregnant, marriageDate }) =>
        (ecChildBirthDetailModel as AnyRecord[])?.length === 2 &&
        !isPregnant &&
        marriageDate === '2015-05-10',
    )!;
    const there = async () => (await onServer('eligibleCouple')).find(({ id }) => id === couple.id)!;
    const correct = (opened: AnyRecord, by: (values: AnyRecord) => AnyRecord) => {
      const values = own.startOfCouple(opened as never) as object as AnyRecord;
      return one.offline(() => saveRecord(of, { ...values, ...by(values) }, opened as never, openEditor()));
    };
    await correct(couple, () => ({ mobNo: '9876500009' }));
    const before = await there();
    const children = before.ecChildBirthDetailModel as AnyRecord[];
    const ecChildBirthDetail = [...children, { childDob: '2023-02-01' }];
    await elsewhere(sathi, 'saveEligibleCoupleReg', {
      ...before,
      ecChildBirthDetail,
      marriageDate: '2016-05-10',
    });
    one.later(601_000);
    const seen = { ...(await there()), rowKey: Number(couple.id) };
    await correct(seen, change);
    expect(await one.upload()).toMatchObject({ left: [] });
    const now = await there();
    const corrected = own.startOfCouple(now as never) as object as AnyRecord;
    expect(now.mobNo).toBe('9876500009');
    expect({ ...corrected, ...change(corrected) }).toEqual(corrected);
  });
});

test('a child whose request got lost is not taken for one that somebody else has added', async () => {
  const of = kind('eligibleCouple');
  await one.signIn(worker);
  const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
  await refreshList(of);
  const couple = (await listRecords<AnyRecord>(of)).find(
    ({ survivingChild, isPregnant }) => survivingChild === 2 && !isPregnant,
  )!;
  const there = async () => (await onServer('eligibleCouple')).find(({ id }) => id === couple.id)!;
  const births = async () =>
    ((await there()).ecChildBirthDetailModel as AnyRecord[]).map(({ childDob }) => childDob);
  const before = await births();
  /** Each of them counts one child more, as the form asks for it. */
  const withChild = (values: AnyRecord, children: unknown, childDob: string) => ({
    ...values,
    survivingChild: 3,
    girlCount: 2,
    ecChildBirthDetail: [...(children as AnyRecord[]), { childDob }],
  });
  const values = own.startOfCouple(couple as never);
  await goesWrong('saveEligibleCoupleReg', 'cut');
  const typed = withChild(values as object as AnyRecord, values.ecChildBirthDetail, '2017-02-01');
  expect(await saveRecord(of, typed, couple as never, openEditor(undefined, values))).toMatchObject({
    state: 'kept',
  });
  const now = await there();
  await elsewhere(sathi, 'saveEligibleCoupleReg', withChild(now, now.ecChildBirthDetailModel, '2025-02-01'));
  one.later(601_000);
  // Both count one girl more, which may be hers: so she is asked.
  expect((await one.upload()).left).toEqual([
    expect.stringContaining('Somebody else has entered nearly the same'),
  ]);
  await one.app.attempts.sendAgain(of, couple.id as number, worker);
  expect(await one.upload()).toMatchObject({ left: [] });
  expect(await births()).toEqual([...before, '2025-02-01', '2017-02-01']);
});

test('a pregnancy that was rejected twice in one day in the same words is not sent again unread', async () => {
  const of = kind('pregnantWoman');
  await one.signIn(worker);
  const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
  const women: AnyRecord[] = await one.desk().demo('records?kind=pregnantWoman');
  const woman = women.find(({ userCode }) => userCode === worker)!;
  // She was registered today.
  Object.assign(woman, { statusId: 13, approvedLevelId: 1, entryDate: own.startOfRegistration().entryDate });
  await one.desk().demo('records', { kind: 'pregnantWoman', rows: women });
  const other = one.desk();
  await other.signIn(sathi);
  const reject = async () => {
    const body = { id: woman.id, modeId: of.mode!.modeId, aprStatusId: 5, aprRemarks: 'Wrong' };
    const reply = await other.call('user.sendFormApproval', { query: { userCode: sathi }, body });
    expect(reply).toMatchObject({ status: 'OK' });
  };
  await reject();
  await refreshList(of);
  const opened = (await listRecords<AnyRecord>(of)).find(({ id }) => id === woman.id)!;
  await goesWrong('savePregnantWomenReg', 'drop');
  await goesWrong('getPwListById', 'fail');
  const typed = { ...own.startOfRegistration(opened as never), weightKg: 77 };
  expect(await saveRecord(of, typed, opened as never, openEditor())).toMatchObject({ state: 'kept' });
  await reject();
  one.later(601_000);
  expect((await one.upload()).left).toEqual([expect.stringContaining('has been rejected meanwhile')]);
  const there = (await onServer('pregnantWoman', worker)).find(({ id }) => id === woman.id);
  expect(there).toMatchObject({ statusId: 5 });
});

test('a household whose answer was lost is there once, where she has corrected it in the report since', async () => {
  const of = kind('family');
  await one.signIn(worker);
  const { saveRecord, refreshList, openEditor } = one.app.road;
  await refreshList(of);
  await goesWrong('saveFamilyReg', 'drop');
  await goesWrong('getFamilyListById', 'fail');
  const ours = async () => (await onServer('family', worker)).filter(({ chcName }) => chcName === 'Ours');
  const hers = { name: 'Ramesh', mobNo: '9876500001', tolaName: 'Upper', chcName: 'Ours', fcounts: 2 };
  const typed = { ...own.startOfFamily(undefined, []), ...hers };
  expect(await saveRecord(of, typed)).toMatchObject({ state: 'kept' });
  const [there] = (await ours()) as [AnyRecord];
  const opened = { ...there, rowKey: Number(there.id) };
  const better = { name: 'Rameshwar', mobNo: '9876500002', tolaName: 'Lower' };
  const corrected = { ...own.startOfFamily(opened as never, []), ...better };
  expect(await saveRecord(of, corrected, opened, openEditor())).toMatchObject({ state: 'sent' });
  one.later();
  await one.upload();
  expect((await ours()).map(({ name }) => name)).toEqual([better.name]);
});

test('a couple whose answer was lost is there once, where somebody else has corrected her name and day of birth', async () => {
  const of = kind('eligibleCouple');
  await one.signIn(worker);
  const { saveRecord, refreshList, listRecords } = one.app.road;
  await refreshList(kind('family'));
  await refreshList(of);
  const { familyMbrId, name: hofName } = (await listRecords<AnyRecord>(kind('family')))[0]!;
  const born = { dob: '1999-02-01', age: 27, encrAadharNo: '234567890135' };
  const hers = { familyMbrId, hofName, femaleName: 'Sita', husbandName: 'Ram', isMarried: true, ...born };
  await goesWrong('saveEligibleCoupleReg', 'drop');
  await goesWrong('getEcListById', 'fail');
  const typed = { ...own.startOfCouple(), ...hers, mobNo: '9876500001' };
  expect(await saveRecord(of, typed as never)).toMatchObject({ state: 'kept' });
  const ours = async () =>
    (await onServer('eligibleCouple', worker)).filter(({ mobNo }) => mobNo === '9876500001');
  // The form works out the age from the day of birth.
  const better = { femaleName: 'Gita', dob: '2001-02-01', age: 25 };
  await elsewhere(sathi, 'saveEligibleCoupleReg', { ...(await ours())[0], ...better });
  await one.signIn(worker);
  one.later(601_000);
  await one.upload();
  expect((await ours()).map(({ femaleName }) => femaleName)).toEqual(['Gita']);
});

test('a household that she has found in her list leaves Sync Data, also where it was corrected once more', async () => {
  const of = kind('family');
  await one.signIn(worker);
  const { saveRecord, refreshList, confirmArrived } = one.app.road;
  await refreshList(of);
  await goesWrong('saveFamilyReg', 'drop');
  await goesWrong('getFamilyListById', 'fail');
  const ours = async () => (await onServer('family', worker)).filter(({ chcName }) => chcName === 'Ours');
  const hers = { name: 'Ramesh', mobNo: '9876500001', tolaName: 'Upper', chcName: 'Ours', fcounts: 2 };
  const typed = { ...own.startOfFamily(undefined, []), ...hers };
  expect(await saveRecord(of, typed)).toMatchObject({ state: 'kept' });
  const correct = async (changes: AnyRecord) =>
    elsewhere(sathi, 'saveFamilyReg', {
      ...(await ours())[0],
      entryDate: new Date().toISOString(),
      ...changes,
    });
  await correct({ name: 'Rameshwar', mobNo: '9876500002' });
  one.later(601_000);
  expect((await one.upload()).left).toEqual([expect.stringContaining('It may be in your list already')]);
  await correct({ tolaName: 'Lower' });
  const [waiting] = await one.app.upload.waitingRecords(one.app.all, worker);
  await confirmArrived(of, waiting!.row.rowKey, worker);
  expect(await one.upload()).toMatchObject({ left: [] });
  expect(await ours()).toHaveLength(1);
});

test('a visit whose day somebody else has corrected stands in her list once', async () => {
  const of = kind('ecTracking');
  await one.signIn(worker);
  const { saveRecord, refreshList, listRecords } = one.app.road;
  await refreshList(kind('eligibleCouple'));
  await refreshList(of);
  const women = await listRecords<AnyRecord>(kind('eligibleCouple'));
  const [woman, another] = women.filter(({ isPregnant }) => !isPregnant) as AnyRecord[] as [
    AnyRecord,
    AnyRecord,
  ];
  const visitTo = ({ id: ecId, familyMbrId, femaleName }: AnyRecord) => ({ ecId, familyMbrId, femaleName });
  const visitDate = '2026-12-20';
  await goesWrong('getEcTrackingListById', 'fail');
  const typed = { ...own.startOfVisit(), ...visitTo(woman), visitDate, isPregnant: false };
  expect(await saveRecord(of, typed as never)).toMatchObject({ state: 'sent' });
  await new Promise((resolve) => setTimeout(resolve, 300));
  const there = (await onServer('ecTracking', worker)).find((visit) => visit.visitDate === visitDate)!;
  await elsewhere(sathi, 'saveEligibleCoupleTrackingReg', { ...there, visitDate: '2026-12-21' });
  const theirs = { id: 0, ...visitTo(another), visitDate, isPregnant: false };
  await elsewhere(sathi, 'saveEligibleCoupleTrackingReg', theirs);
  await one.signIn(worker);
  for (let times = 0; times < 3; times += 1) {
    one.later(601_000);
    await refreshList(of);
  }
  const hers = (await listRecords<AnyRecord>(of)).filter(
    (visit) => visit.ecId === woman.id && String(visit.visitDate) >= visitDate,
  );
  expect(hers.map((visit) => visit.visitDate)).toEqual(['2026-12-21']);
});

test('a newborn that both have entered stands with the couple once', async () => {
  const of = kind('eligibleCouple');
  await one.signIn(worker);
  const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
  await refreshList(of);
  const couple = (await listRecords<AnyRecord>(of)).find(
    ({ survivingChild, isPregnant }) => survivingChild === 2 && !isPregnant,
  )!;
  const there = async () => (await onServer('eligibleCouple')).find(({ id }) => id === couple.id)!;
  const withNewborn = (values: AnyRecord, children: unknown) => ({
    ...values,
    survivingChild: 3,
    girlCount: 2,
    // The form asks for the year alone: all of one year have the same day.
    ecChildBirthDetail: [...(children as AnyRecord[]), { childDob: '2026-02-01' }],
  });
  const values = own.startOfCouple(couple as never);
  const typed = withNewborn(values as object as AnyRecord, values.ecChildBirthDetail);
  await one.offline(() => saveRecord(of, typed, couple as never, openEditor()));
  const now = await there();
  await elsewhere(sathi, 'saveEligibleCoupleReg', withNewborn(now, now.ecChildBirthDetailModel));
  one.later(601_000);
  expect(await one.upload()).toMatchObject({ left: [] });
  const { survivingChild, ecChildBirthDetailModel } = await there();
  expect([survivingChild, (ecChildBirthDetailModel as object[]).length]).toEqual([3, 3]);
});

test('a child whose arrival nobody told her stays, where she corrects the mobile number in the report', async () => {
  const of = kind('eligibleCouple');
  await one.signIn(worker);
  const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
  await refreshList(of);
  const couple = (await listRecords<AnyRecord>(of)).find(
    ({ survivingChild, isPregnant }) => survivingChild === 2 && !isPregnant,
  )!;
  const there = async () => (await onServer('eligibleCouple')).find(({ id }) => id === couple.id)!;
  const births = async () =>
    ((await there()).ecChildBirthDetailModel as AnyRecord[]).map(({ childDob }) => childDob);
  const before = await births();
  const values = own.startOfCouple(couple as never);
  await goesWrong('saveEligibleCoupleReg', 'drop');
  await goesWrong('getEcListById', 'fail');
  const ecChildBirthDetail = [...values.ecChildBirthDetail, { childDob: '2026-02-01' }];
  const saved = saveRecord(of, { ...values, ecChildBirthDetail }, couple as never, openEditor());
  expect(await saved).toMatchObject({ state: 'kept' });
  expect(await births()).toEqual([...before, '2026-02-01']);
  const reported = { ...(await there()), rowKey: Number(couple.id) };
  const corrected = { ...own.startOfCouple(reported as never), mobNo: '9876500009' };
  await saveRecord(of, corrected, reported, openEditor());
  one.later();
  expect(await one.upload()).toMatchObject({ left: [] });
  expect(await there()).toMatchObject({ mobNo: '9876500009' });
  expect(await births()).toEqual([...before, '2026-02-01']);
});

describe('a correction of a couple waits', () => {
  /** She has corrected a couple of two children without a network. */
  async function waitingCouple(changes: (children: AnyRecord[]) => AnyRecord) {
    const of = kind('eligibleCouple');
    const couples: AnyRecord[] = await one.desk().demo('records?kind=eligibleCouple');
    const couple = couples.find(
      ({ survivingChild, isPregnant, userCode }) =>
        survivingChild === 2 && !isPregnant && userCode === worker,
    )!;
    Object.assign(couple, { statusId: 13, approvedLevelId: 1 });
    await one.desk().demo('records', { kind: 'eligibleCouple', rows: couples });
    await one.signIn(worker);
    const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
    await refreshList(of);
    const listed = async () => (await listRecords<AnyRecord>(of)).find(({ id }) => id === couple.id)!;
    const opened = await listed();
    const there = async () => (await onServer('eligibleCouple')).find(({ id }) => id === couple.id)!;
    const births = async () =>
      ((await there()).ecChildBirthDetailModel as AnyRecord[]).map(({ childDob }) => childDob);
    const open = (record: AnyRecord) => {
      const [values, editor] = [own.startOfCouple(record as never) as object as AnyRecord, openEditor()];
      return (change: typeof changes) => () =>
        saveRecord(
          of,
          { ...values, ...change(values.ecChildBirthDetail as AnyRecord[]) },
          record as never,
          editor,
        );
    };
    await one.offline(open(opened)(changes));
    return { of, listed, there, births, open };
  }

  test('and a press that was answered by a question doubles no child at the next press', async () => {
    const { of, listed, there, births, open } = await waitingCouple((children) => ({
      ecChildBirthDetail: [...children, { childDob: '2026-02-01' }],
    }));
    const [, second] = await births();
    const { id } = await there();
    const other = one.desk();
    await other.signIn(sathi);
    const body = { id, modeId: of.mode!.modeId, aprStatusId: 14, aprRemarks: 'Yes' };
    await other.call('user.sendFormApproval', { query: { userCode: sathi }, body });
    one.later(601_000);
    const press = open(await listed())(([, ...rest]) => ({ ecChildBirthDetail: rest }));
    expect(await press()).toMatchObject({
      message: expect.stringContaining('approved meanwhile'),
    });
    expect(await press()).toMatchObject({ state: 'sent' });
    expect(await births()).toEqual([second, '2026-02-01']);
  });

  test('and children that she takes out in the report do not come back', async () => {
    const { there, births, open } = await waitingCouple(() => ({ mobNo: '9876500009' }));
    const reported = { ...(await there()), ecChildBirthDetail: [] };
    await one.offline(
      open({ ...reported, rowKey: Number((await there()).id) })(() => ({ ecChildBirthDetail: [] })),
    );
    expect(await one.upload()).toMatchObject({ left: [] });
    expect(await births()).toEqual([]);
  });
});

test('of two corrections of one new couple, of which she found one in the report, both children stay', async () => {
  await one.signIn(worker);
  const of = kind('eligibleCouple');
  const { saveRecord, listRecords, refreshList, openEditor } = one.app.road;
  await refreshList(kind('family'));
  await refreshList(of);
  const { familyMbrId, name: hofName } = (await listRecords<AnyRecord>(kind('family')))[0]!;
  const isOurs = ({ femaleName }: AnyRecord) => femaleName === 'Sita Ours';
  const ours = async () => (await onServer('eligibleCouple', worker)).filter(isOurs);
  await goesWrong('saveEligibleCoupleReg', 'drop');
  await goesWrong('getEcListById', 'fail');
  const hers = { familyMbrId, hofName, femaleName: 'Sita Ours', husbandName: 'Ram', dob: '1999-02-01' };
  await saveRecord(of, { ...own.startOfCouple(), ...hers } as never);
  const addChild = (opened: AnyRecord, childDob: string) => {
    const values = own.startOfCouple(opened as never);
    const ecChildBirthDetail = [...values.ecChildBirthDetail, { childDob }];
    return one.offline(() =>
      saveRecord(of, { ...values, ecChildBirthDetail }, opened as never, openEditor()),
    );
  };
  const [there] = (await ours()) as [AnyRecord];
  await addChild({ ...there, rowKey: Number(there.id) }, '2020-02-01');
  await addChild((await listRecords<AnyRecord>(of)).find(isOurs)!, '2022-02-01');
  one.later();
  await one.upload();
  await one.upload();
  const births = (await ours()).map(({ ecChildBirthDetailModel }) =>
    (ecChildBirthDetailModel as AnyRecord[]).map(({ childDob }) => childDob).sort(),
  );
  expect(births).toEqual([['2020-02-01', '2022-02-01']]);
});

test('a couple in which the worker has corrected the Aadhaar number since is not approved unread', async () => {
  const of = kind('eligibleCouple');
  const couples: AnyRecord[] = await one.desk().demo('records?kind=eligibleCouple');
  const couple = couples.find(({ userCode }) => userCode === worker)!;
  const put = async (changes: AnyRecord) => {
    Object.assign(couple, changes);
    await one.desk().demo('records', { kind: 'eligibleCouple', rows: couples });
  };
  await put({ statusId: 13, approvedLevelId: 1, aadharNo: '234567890124' });
  await one.signIn(sathi);
  one.app.road.actFor({ userCode: worker });
  const { fromKind, pendingRecords } = one.app.pending;
  const handed = (await pendingRecords(fromKind(of), of.mode!, { userCode: worker }, 5)) as AnyRecord[];
  const opened = handed.find(({ id }) => id === couple.id)!;
  expect(opened).toMatchObject({ aadharNo: '234567890124' });
  await put({ aadharNo: '234567890135' });
  one.later(601_000);
  const said = await one.app.road.decide(of, opened, { choice: 'approve', reason: '' });
  expect(said).toMatchObject({ message: expect.stringContaining('has been changed since you opened it') });
});

test('a symptom that somebody else has ticked stays, where she ticks another', async () => {
  const of = kind('anc');
  const visits: AnyRecord[] = await one.desk().demo('records?kind=anc');
  const visit = visits.find(({ userCode }) => userCode === worker)!;
  const tick = async (...ids: number[]) => {
    const ancSymptomList = ids.map((symptomId) => ({ symptomId }));
    Object.assign(visit, { statusId: 13, approvedLevelId: 1, ancSymptomList });
    await one.desk().demo('records', { kind: 'anc', rows: visits });
  };
  await tick(3);
  await one.signIn(worker);
  const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
  await refreshList(of);
  const opened = (await listRecords<AnyRecord>(of)).find(({ id }) => id === visit.id)!;
  await tick(3, 1);
  one.later(601_000);
  const values = own.startOfAnc(opened as never);
  const typed = { ...values, ancSymptomList: [...values.ancSymptomList, { symptomId: 4 }] };
  expect(await saveRecord(of, typed, opened as never, openEditor())).toMatchObject({ state: 'sent' });
  const there = (await onServer('anc', worker)).find(({ id }) => id === visit.id)!;
  const ticked = (there.ancSymptomList as AnyRecord[]).map(({ symptomId }) => symptomId);
  expect(ticked.sort()).toEqual([1, 3, 4]);
});

describe('what was registered without an answer is there once, where somebody else has corrected it', () => {
  test.each([
    [
      'a newborn, in name, day and weight',
      { of: 'birth', save: 'saveChildBirthReg', list: 'getBirthListById' } as const,
      { childName: 'Munni', dob: '2026-12-02', brWeightGram: 2400, brWeightKg: 2.4 },
    ],
    [
      'an antenatal visit, in its day and that of the next',
      { of: 'anc', save: 'saveAncReg', list: 'getAncListById' } as const,
      { visitDate: '2026-12-02', ancDate: '2026-12-02', nextVisitDate: '2027-01-02' },
    ],
  ])('%s', async (_, { of, save, list }, better) => {
    await one.signIn(worker);
    const { refreshList, listRecords, saveRecord } = one.app.road;
    for (const name of ['pregnantWoman', of] as const) await refreshList(kind(name));
    const woman = (await listRecords<AnyRecord>(kind('pregnantWoman'))).find((one) => !one.isDeliveryDone)!;
    const { id: pwId, ecId, familyMbrId, femaleName } = woman;
    const normal = { birthStatusId: 1, birthStatus: 'Normal Birth' };
    const typed =
      of === 'birth'
        ? {
            ...own.startOfBirth(normal as never),
            ecId,
            familyMbrId,
            motherName: femaleName,
            childName: 'Baby',
          }
        : { ...own.startOfAnc(), pwId, ecId, familyMbrId, femaleName, weightKg: 50, isAncDone: true };
    const dates =
      of === 'birth'
        ? { dob: '2026-12-01', brWeightGram: 2800, brWeightKg: 2.8, genderId: 1, brTime: '10:10' }
        : { visitDate: '2026-12-01', ancDate: '2026-12-01', nextVisitDate: '2027-01-01', height: 150 };
    const before = (await onServer(of, worker)).length;
    await goesWrong(save, 'drop');
    await goesWrong(list, 'fail');
    expect(await saveRecord(kind(of), { ...typed, ...dates })).toMatchObject({ state: 'kept' });
    const there = (await onServer(of, worker)).at(-1)!;
    await elsewhere(sathi, save, { ...there, ...better, entryDate: new Date().toISOString() });
    await one.signIn(worker);
    one.later(601_000);
    await one.upload();
    expect((await onServer(of, worker)).length).toBe(before + 1);
  });
});

test('the year of a training that somebody else has filled in stays in the profile of a town', async () => {
  const [block, inTown] = ['42000001', '62000001'];
  const users: AnyRecord[] = await one.desk().demo('records?kind=users');
  const profile = users.find(({ userCode }) => userCode === inTown)!;
  const train = async (hbncTrYear: number | null) => {
    Object.assign(profile, { hbncTrYear });
    await one.desk().demo('records', { kind: 'users', rows: users });
  };
  await train(null);
  await one.signIn(block);
  const { saveRecord, openEditor } = one.app.road;
  const { data } = (await one.app.api.user.getProfileById(inTown)) as { data: AnyRecord };
  const editor = openEditor();
  await train(3);
  one.later(601_000);
  const typed = { ...own.startOfUrban(12, data as never), mobile: '9876599999' };
  const opened = { ...data, rowKey: Number(data.id) };
  expect(await saveRecord(own.urbanProfile, typed, opened, editor)).toMatchObject({ state: 'sent' });
  const there = (await onServer('users', inTown))[0];
  expect(there).toMatchObject({ mobile: '9876599999', hbncTrYear: '3' });
});

test.each([
  [
    'she is asked before it takes the place of a later one',
    'cut',
    {},
    'Somebody else has corrected the same',
    '9876500001',
  ],
  [
    'so she is where another value shows that it has arrived',
    'drop',
    { tolaName: 'Lower' },
    'Somebody else has corrected the same',
    '9876500001',
  ],
])('a change whose answer was lost: %s', async (_, fault, more, question, afterwards) => {
  await one.signIn(worker);
  const of = kind('family');
  const { saveRecord, refreshList, listRecords, openEditor } = one.app.road;
  await refreshList(of);
  const opened = (await listRecords<AnyRecord>(of)).find(({ mobNo, tolaName }) => mobNo && tolaName)!;
  const there = async () => (await onServer('family', worker)).find(({ id }) => id === opened.id)!;
  await goesWrong('saveFamilyReg', fault);
  await goesWrong('getFamilyListById', 'fail');
  const typed = { ...own.startOfFamily(opened as never, []), mobNo: '9876500001', ...more };
  expect(await saveRecord(of, typed as never, opened as never, openEditor())).toMatchObject({
    state: 'kept',
  });
  // Her Korvel Sathi has read that, and knows better.
  await elsewhere(sathi, 'saveFamilyReg', { ...(await there()), mobNo: '9876500002' });
  one.later();
  expect((await one.upload()).left).toEqual(question ? [expect.stringContaining(question)] : []);
  expect(await there()).toMatchObject({ mobNo: '9876500002' });
  // Once she says so, hers goes.
  const [row] = await one.app.rows.unsentRows(of, worker);
  if (row) await one.app.attempts.sendAgain(of, row.rowKey, worker);
  expect(await one.upload()).toMatchObject({ left: [] });
  expect(await there()).toMatchObject({ mobNo: afterwards });
});

test('what she answers while an upload runs is sent behind it', async () => {
  await one.signIn(worker);
  const of = kind('family');
  const { saveRecord } = one.app.road;
  const { uploadAll } = one.app.upload;
  const add = (name: string) =>
    one.offline(() =>
      saveRecord(of, { ...own.startOfFamily(undefined, []), name, mobNo: '9876500001' } as never),
    );
  await add('First');
  await goesWrong('saveFamilyReg', 'late', { delay: 300 });
  const running = uploadAll(one.app.all, worker);
  await new Promise((resolve) => setTimeout(resolve, 100));
  await add('Second');
  const next = uploadAll(one.app.all, worker, undefined, true);
  expect([(await running).sent, (await next).sent]).toEqual([1, 1]);
});

test('she is asked again where somebody else has corrected the same once more', async () => {
  await one.signIn(worker);
  const of = kind('family');
  const { saveRecord, refreshList, listRecords, openEditor } = one.app.road;
  await refreshList(of);
  const opened = (await listRecords<AnyRecord>(of)).find(({ mobNo, tolaName }) => mobNo && tolaName)!;
  const there = async () => (await onServer('family', worker)).find(({ id }) => id === opened.id)!;
  const theySay = async (mobNo: string) => elsewhere(sathi, 'saveFamilyReg', { ...(await there()), mobNo });
  const asked = [expect.stringContaining('Somebody else has corrected the same')];
  await one.goesWrong('saveFamilyReg', 'cut');
  await one.goesWrong('getFamilyListById', 'fail');
  const typed = { ...own.startOfFamily(opened as never, []), mobNo: '9876500001' };
  await saveRecord(of, typed as never, opened as never, openEditor());
  await theySay('9876500002');
  one.later();
  expect((await one.upload()).left).toEqual(asked);
  const [row] = await one.app.rows.unsentRows(of, worker);
  await one.app.attempts.sendAgain(of, row!.rowKey, worker);
  await one.goesWrong('saveFamilyReg', 'cut');
  await one.upload();
  await theySay('9876500003');
  one.later();
  expect((await one.upload()).left).toEqual(asked);
  expect(await there()).toMatchObject({ mobNo: '9876500003' });
});
