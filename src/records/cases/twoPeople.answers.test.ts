// Two people at one record, each with another answer: both stay. Of what belongs together, she is asked.
import type { Sample } from '../../../testing/samples';
import { testPhone } from '../../../testing/testPhone';
import type { AnyRecord, RecordKind } from '../kinds';

jest.mock('@/base/log');

let samples: Record<string, Sample>;
const one = testPhone(() => {
  ({ samples } = jest.requireActual('../../../testing/samples'));
  return {
    ...jest.requireActual<typeof import('@/features/couples/couple')>('@/features/couples/couple'),
    ...jest.requireActual<typeof import('@/features/pregnancy/anc')>('@/features/pregnancy/anc'),
    ...jest.requireActual<typeof import('@/features/profile/kinds')>('@/features/profile/kinds'),
    ...jest.requireActual<typeof import('@/features/profile/opening')>('@/features/profile/opening'),
    ...jest.requireActual<typeof import('@/features/profile/urbanForm')>('@/features/profile/urbanForm'),
    ...jest.requireActual<typeof import('@/features/profile/ruralForm')>('@/features/profile/ruralForm'),
    ...jest.requireActual<typeof import('@/features/claims/claim')>('@/features/claims/claim'),
    ...jest.requireActual<typeof import('@/features/home-visits/kinds')>('@/features/home-visits/kinds'),
    ...jest.requireActual<typeof import('@/features/maa/kinds')>('@/features/maa/kinds'),
  };
});
const { kind, onServer, own } = one;

const [worker, sathi] = ['61000001', '51000001'];

/** Somebody else saves for the worker. */
const elsewhere = (userCode: string, method: string, body: AnyRecord) =>
  one.elsewhere(userCode, method, { ...body, workForUserCode: worker });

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

const rowsOf = (table: string): Promise<AnyRecord[]> => one.desk().demo(`records?kind=${table}`);

const ofWorker = async (table: string) => (await rowsOf(table)).find(({ userCode }) => userCode === worker)!;

const waits = { statusId: 13, approvedLevelId: 1 };

const isAsked = { state: 'refused', message: expect.stringContaining('has corrected the same as you') };

test('a child that somebody else has entered stays, where the list was renewed while her form was open', async () => {
  await one.signIn(worker);
  const { kind: of, start } = samples['deworming day']!;
  const { findLostInShown, saveRecord, openEditor } = one.app.road;
  const list = async () => {
    const { data } = (await of.list!({ userCode: worker }, 0)) as { data: AnyRecord[] };
    await findLostInShown(of, data);
    return data;
  };
  const [opened] = (await list()) as [AnyRecord];
  const children = opened.nddDetails as AnyRecord[];
  const theirs = { ...children[0], id: 900001, childName: 'Theirs' };
  await one.there('ndd', opened.id, { nddDetails: [...children, theirs] });
  // She comes back to the list after a quarter of an hour, and opens the record before the new list is there.
  one.later(901_000);
  const values = (await start(opened)) as AnyRecord;
  const editor = openEditor(undefined, values);
  await list();
  const marked = { ...opened, rowKey: Number(opened.id) };
  expect(await saveRecord(of, { ...values, tolaName: 'Hers' }, marked, editor)).toMatchObject({
    state: 'sent',
  });
  expect((await one.there('ndd', opened.id)).nddDetails).toContainEqual(
    expect.objectContaining({ childName: 'Theirs' }),
  );
});

test('a mothers’ meeting is not taken for new because the list of another quarter has come', async () => {
  await one.signIn(worker);
  const { saveRecord, openEditor, refreshList, listRecords } = one.app.road;
  await refreshList(own.maa);
  const { id, fnYearId, quarterId } = (await listRecords<AnyRecord>(own.maa as RecordKind)).find(
    ({ statusId }) => statusId === 13,
  )!;
  await one.there('maa', id, { subjectId: 2 });
  one.later(5 * 86_400_000);
  // She looks at another quarter first. The list of this one does not come.
  expect(await refreshList(own.meetingsOfQuarter(Number(fnYearId), Number(quarterId) - 1))).toBeUndefined();
  await one.goesWrong('getMaaDataByFnYearAndQuarter', 'fail');
  await refreshList(own.meetingsOfQuarter(Number(fnYearId), Number(quarterId)));
  const opened = (await listRecords<AnyRecord>(own.maa as RecordKind)).find((one) => one.id === id)!;
  const values = (await samples["mothers' meeting"]!.start(opened)) as AnyRecord;
  const typed = { ...values, adlocentsGirls: '9' };
  await saveRecord(own.maa, typed as never, opened as never, openEditor(undefined, values));
  expect(await one.there('maa', id)).toMatchObject({ adlocentsGirls: '9', subjectId: 2 });
});

test('she is asked about the symptoms of a malnourished child, where somebody else has ticked another', async () => {
  const [vomiting, fever, cough] = [1, 2, 3].map((id) => ({ id, mtcSymptoms: `Symptom ${id}` }));
  const { id, mtcVital } = await ofWorker('mtc');
  // The server keeps them as a text.
  const having = (...symptoms: unknown[]) => ({
    mtcVital: { ...(mtcVital as AnyRecord), symptoms: JSON.stringify(symptoms) },
  });
  await one.there('mtc', id, { ...waits, ...having(vomiting) });
  await one.signIn(worker);
  const { kind: of, start } = samples['treatment of a child']!;
  const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
  await refreshList(of);
  const opened = (await listRecords<AnyRecord>(of)).find((record) => record.id === id)!;
  const values = (await start(opened)) as AnyRecord;
  await one.there('mtc', id, having(vomiting, fever));
  one.later(901_000);
  const typed = { ...values, symptoms: [...(values.symptoms as AnyRecord[]), cough] };
  expect(await saveRecord(of, typed, opened, openEditor(undefined, values))).toMatchObject(isAsked);
});

test('the other trainings in a profile stay, where each of two people has entered one', async () => {
  const training = (topic: string, rowId?: number) => ({
    id: rowId,
    topic,
    trainingMode: 'Virtual',
    trainingYear: 3,
  });
  const { id } = await ofWorker('users');
  await one.there('users', id, { ...waits, cphcTrOHList: [training('First', 1)] });
  await one.signIn(worker);
  const { saveRecord, openEditor } = one.app.road;
  const of = one.kind('profile');
  const opened = await own.newestProfile(of);
  const values = own.startOfProfile(opened);
  const editor = openEditor(undefined, values);
  await one.there('users', id, { cphcTrOHList: [training('First', 1), training('Theirs', 2)] });
  one.later(901_000);
  const cphcTrOHList = [...(values.cphcTrOHList ?? []), training('Hers')];
  const marked = { ...opened, rowKey: Number(id) };
  await saveRecord(of, { ...values, cphcTrOHList }, marked as never, editor);
  const topics = ((await one.there('users', id)).cphcTrOHList as AnyRecord[]).map(({ topic }) => topic);
  expect(topics.sort()).toEqual(['First', 'Hers', 'Theirs']);
});

test('she is asked about the answers of a home visit that belong together, and then hers stand', async () => {
  await one.signIn(worker);
  const of = own.correctedVisit as RecordKind;
  const { tryList, listRecords, saveRecord, openEditor } = one.app.road;
  const { id, childId } = (await rowsOf('homeVisit')).find(
    ({ userCode, isPlanned }) => userCode === worker && !isPlanned,
  )!;
  /** Two of the signs of an infection, and how many there are. */
  const answers = (first: boolean, second: boolean, count: number) =>
    Object.entries({ 29: first, 30: second, 36: count }).map(([quesId, answer]) => ({
      quesId: Number(quesId),
      answer: String(answer),
      quesFor: 'HBNC',
    }));
  const alive = { isMotherLive: true, isChildLive: true, hvStatusId: 1 };
  await one.there('homeVisit', id, { ...waits, ...alive, homeVisitDetails: answers(false, false, 0) });
  await tryList(of, worker, Number(childId));
  const opened = (await listRecords<AnyRecord>(of)).find((visit) => visit.id === id)!;
  const editor = openEditor(undefined, opened);
  const theirs = { isChildLive: false, hvStatusId: 4, homeVisitDetails: answers(false, true, 1) };
  await one.there('homeVisit', id, theirs);
  one.later(901_000);
  // So her form sends it: the mother has died, and there is one sign.
  const hers = { isMotherLive: false, hvStatusId: 3, homeVisitDetails: answers(true, false, 1) };
  const press = () => saveRecord(of, { ...opened, ...hers }, opened, editor);
  expect(await press()).toMatchObject(isAsked);
  expect(await press()).toMatchObject({ state: 'sent' });
  expect(await one.there('homeVisit', id)).toMatchObject({ ...alive, ...hers });
});

test('what somebody else fills in stays, where her form was blank there and the phone still had an older value', async () => {
  await one.signIn(worker);
  const { kind: of, start } = samples['deworming day']!;
  const { findLostInShown, saveRecord, openEditor } = one.app.road;
  const { id } = await ofWorker('ndd');
  await one.there('ndd', id, waits);
  const correctIt = async (change: AnyRecord, meanwhile = async () => {}) => {
    const { data } = (await of.list!({ userCode: worker }, 0)) as { data: AnyRecord[] };
    await findLostInShown(of, data);
    const listed = data.find((record) => record.id === id)!;
    const values = (await start(listed)) as AnyRecord;
    const editor = openEditor(undefined, values);
    await meanwhile();
    const saved = saveRecord(of, { ...values, ...change }, { ...listed, rowKey: Number(id) }, editor);
    expect(await saved).toMatchObject({ state: 'sent' });
  };
  await correctIt({ fatherName: 'Hers' });
  // The server leaves out what is blank.
  await one.there('ndd', id, { fatherName: undefined });
  one.later(901_000);
  await correctIt({ tolaName: 'Hers' }, async () => {
    await one.there('ndd', id, { fatherName: 'Theirs' });
    one.later(901_000);
  });
  expect(await one.there('ndd', id)).toMatchObject({ tolaName: 'Hers', fatherName: 'Theirs' });
});

test('she is asked about a claim that somebody else has corrected, also where the list of claims comes while her form is open', async () => {
  const { id } = await ofWorker('incentive');
  const lines = [1, 5, 6, 7].map((masterIncentivesId) => ({
    masterIncentivesId,
    sysGenCount: 0,
    sysGenAmt: 0,
  }));
  await one.there('incentive', id, { ...waits, incentiveDetails: lines });
  await one.signIn(worker);
  const of = own.claim as RecordKind;
  const { refreshList, saveRecord, openEditor } = one.app.road;
  const listed = (await own.allClaimsOf({ userCode: worker })).find((claim) => claim.id === id)!;
  const opened = { rowKey: Number(id), ...(await own.wholeClaim(listed)) };
  const { fnYearId, monthId, incentiveDetails } = opened;
  const sheet = await own.openedSheet(fnYearId!, monthId!, incentiveDetails, true).load();
  const editor = openEditor(undefined, { ...opened, sheet });
  const theirs = { masterIncentivesId: 5, claimedCount: 1, claimedAmount: 150 };
  await one.there('incentive', id, {
    incentiveDetails: lines.map((line) => (line.masterIncentivesId === 5 ? { ...line, ...theirs } : line)),
  });
  one.later(901_000);
  // The app looks whether another claim has arrived, whose answer was lost.
  await refreshList(of);
  const typed = { ...opened, sheet, counts: { '2/7': '2' } };
  expect(await saveRecord(of, typed, opened as never, editor)).toMatchObject(isAsked);
  expect((await one.there('incentive', id)).incentiveDetails).toContainEqual(expect.objectContaining(theirs));
});

// The list leaves out a member's number and designation while they are blank.
test('a number that somebody else gives a member who had none stays', async () => {
  const owner = '51000001';
  await one.signIn(owner);
  const of = kind('vhsnc');
  const { saveRecord, refreshList, listRecords, openEditor } = one.app.road;
  const rows: AnyRecord[] = await one.desk().demo('records?kind=vhsnc');
  const committee = rows.find(({ userCode }) => userCode === owner)!;
  const set = async (member: AnyRecord) => {
    committee.vhsncMemberList = [member];
    await one.desk().demo('records', { kind: 'vhsnc', rows });
  };
  const member = { id: 900001, mbrName: 'Dhaniram', mbrGenderId: 1 };
  await set(member);
  await refreshList(of);
  const opened = (await listRecords<AnyRecord>(of)).find(({ id }) => id === committee.id)!;
  await set({ ...member, mbrMob: 9876500001, currentDesignationId: 2 });
  one.later(601_000);
  const hers = { mbrName: 'Hemlata', mbrMob: 9876500002, mbrGenderId: 2, currentDesignationId: 3 };
  const typed = { ...opened, vhsncMemberList: [...(opened.vhsncMemberList as AnyRecord[]), hers] };
  expect(await saveRecord(of, typed, opened as never, openEditor())).toMatchObject({ state: 'sent' });
  const there = (await one.onServer('vhsnc')).find(({ id }) => id === committee.id)!;
  expect(there.vhsncMemberList).toMatchObject([{ mbrMob: 9876500001, currentDesignationId: 2 }, hers]);
});
