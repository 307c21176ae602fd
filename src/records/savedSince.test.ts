// She saves what was approved or corrected before, over a line on which lists and answers get lost.
import { testPhone } from '../../testing/testPhone';

import type { AnyRecord } from './kinds';

jest.mock('@/base/log');

let own: typeof import('@/features/families/family') &
  typeof import('@/features/profile/opening') &
  typeof import('@/features/profile/ruralForm');
const one = testPhone(() => {
  own = {
    ...jest.requireActual('@/features/families/family'),
    ...jest.requireActual('@/features/profile/opening'),
    ...jest.requireActual('@/features/profile/ruralForm'),
  };
});
const { kind, goesWrong, onServer } = one;
const [worker, sathi] = ['61000003', '51000002'];
const ramesh = { id: 0, name: 'Ramesh', mobNo: '9876500001', villageId: 4, tolaName: 'Upper' };
const there = async () =>
  (await onServer('family', worker)).find(({ tolaName }) => tolaName === 'Upper' || tolaName === 'Lower')!;
const newest = async () => (await one.app.road.listRecords<AnyRecord>(kind('family')))[0]!;
const open = async () => {
  const [opened, editor] = [await newest(), one.app.road.openEditor()];
  return (changes: AnyRecord) =>
    one.app.road.saveRecord(kind('family'), { ...opened, ...changes }, opened as never, editor);
};
async function decide(aprStatusId: number) {
  const other = one.desk();
  await other.signIn(sathi);
  const { id, modeId } = await there();
  const body = { id, modeId, aprStatusId, aprRemarks: 'Wrong' };
  expect(await other.call('user.sendFormApproval', { query: { userCode: sathi }, body })).toMatchObject({
    status: 'OK',
  });
}

test('a second approval is not taken back unread, where she has begun on a record that was approved before', async () => {
  await one.signIn(worker);
  await one.app.road.saveRecord(kind('family'), ramesh);
  await decide(14);
  await one.app.road.refreshList(kind('family'));
  await goesWrong('saveFamilyReg', 'drop');
  await goesWrong('getFamilyListById', 'fail');
  expect(await (await open())({ tolaName: 'Lower' })).toMatchObject({ state: 'kept' });
  expect(await there()).toMatchObject({ approvedLevelId: 1, tolaName: 'Lower' });
  await decide(14);
  expect(await there()).toMatchObject({ approvedLevelId: 2 });
  one.later(13 * 60_000);
  await one.offline(async () => (await open())({ mobNo: '9876500002' }));
  const { left } = await one.upload();
  expect(left).toEqual([expect.stringContaining('approved meanwhile')]);
});

test('her answer about one approval does not take back the next, which comes after another correction', async () => {
  await one.signIn(worker);
  await one.app.road.saveRecord(kind('family'), ramesh);
  await one.app.road.refreshList(kind('family'));
  const { rowKey } = await newest();
  await one.offline(async () => (await open())({ tolaName: 'Lower' }));
  await decide(14);
  const question = [expect.stringContaining('approved meanwhile')];
  one.later(13 * 60_000);
  expect((await one.upload()).left).toEqual(question);
  await one.app.attempts.sendAgain(kind('family'), rowKey, worker);
  const rows: AnyRecord[] = await one.desk().demo('records?kind=family');
  const { id } = await there();
  for (const row of rows) if (row.id === id) row.entryDate = new Date(Date.now()).toISOString();
  await one.desk().demo('records', { kind: 'family', rows });
  one.later(13 * 60_000);
  expect((await one.upload()).left).toEqual(question);
});

test('a record that she has just saved is no longer approved, and a new approval is not taken back unread', async () => {
  await one.signIn(worker);
  await one.app.road.saveRecord(kind('family'), ramesh);
  await one.app.road.refreshList(kind('family'));
  const press = await open();
  await decide(14);
  one.later(12 * 60_000);
  expect(await press({ tolaName: 'Lower' })).toMatchObject({ state: 'refused' });
  await goesWrong('getFamilyListById', 'fail');
  expect(await press({ tolaName: 'Lower' })).toMatchObject({ state: 'sent' });
  const next = await open();
  await decide(14);
  one.later(13 * 60_000);
  expect((await next({ mobNo: '9876500002' })).message).toContain('approved meanwhile');
});

// The save ahead of the decision has arrived, and nobody told her phone.
test('a profile is decided on at the next press, where the answer to the save ahead was lost', async () => {
  await one.signIn(sathi);
  const reply = (await one.app.api.user.getProfileById(worker)) as AnyRecord;
  const opened = await own.newestProfile(kind('profile'), reply.data as never);
  const typed = { ...own.startOfProfile(opened), motherName: 'Sonbai' };
  const approve = () =>
    one.app.road.decide(
      kind('profile'),
      opened,
      { choice: 'approve', reason: '' },
      { saveFirst: () => true },
      typed as never,
    );
  await goesWrong('createkorvelprofile', 'drop');
  expect((await approve()).message).toContain('please save it again');
  expect((await onServer('users', worker))[0]).toMatchObject({ motherName: 'Sonbai' });
  expect((await approve()).message).not.toContain('has been changed since you opened it');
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

test('a household whose answer was lost is there once, where its name and mobile number were corrected since', async () => {
  await one.signIn(worker);
  const { saveRecord, refreshList, openEditor } = one.app.road;
  await refreshList(kind('family'));
  await goesWrong('saveFamilyReg', 'drop');
  await goesWrong('getFamilyListById', 'fail');
  const hers = { name: 'Ramesh', mobNo: '9876500001', chcName: 'Ours', fcounts: 2, totalMbrCounts: 2 };
  const typed = { ...own.startOfFamily(undefined, []), ...hers };
  const ours = async () => (await onServer('family', worker)).filter(({ chcName }) => chcName === 'Ours');
  expect(await saveRecord(kind('family'), typed)).toMatchObject({ state: 'kept' });
  // She finds it in the report, and corrects it there.
  const [there] = (await ours()) as [AnyRecord];
  const opened = { ...there, rowKey: Number(there.id) };
  const corrected = { ...own.startOfFamily(opened as never, []), mobNo: '9876500002', name: 'Rameshwar' };
  expect(await saveRecord(kind('family'), corrected, opened, openEditor())).toMatchObject({ state: 'sent' });
  one.later();
  await one.upload();
  expect(await ours()).toHaveLength(1);
});

test('what one form has corrected in a new survey stays, where another adds a disease', async () => {
  const user = '61000001';
  await one.signIn(user);
  const of = kind('homeSurvey');
  const { startOfSurvey } = jest.requireActual('@/features/home-survey/starts');
  const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
  await refreshList(kind('family'));
  await refreshList(of);
  const member = (await onServer('familyMember'))[0]!;
  const row = { diseaseTypeId: 1, diseaseId: 1, remarks: 'First', facName: 'None' };
  const typed = {
    ...startOfSurvey(undefined, member),
    surveyDate: '2020-01-02',
    homeSurveyDiseaseList: [row],
  };
  await one.offline(() => saveRecord(of, typed));
  one.later(5 * 60_000);
  const openSurvey = async () => {
    const opened = (await listRecords<AnyRecord>(of)).find(({ surveyDate }) =>
      String(surveyDate).startsWith('2020-01-02'),
    )!;
    const [values, editor] = [startOfSurvey(opened), openEditor()];
    return (change: (values: AnyRecord) => AnyRecord) =>
      saveRecord(of, { ...values, ...change(values) }, opened as never, editor);
  };
  const find = async () =>
    (await onServer('homeSurvey', user)).find(({ surveyDate }) =>
      String(surveyDate).startsWith('2020-01-02'),
    )!;
  const [first, second] = [await openSurvey(), await openSurvey()];
  one.later(2 * 60_000);
  expect(await first(() => ({ mobNo: '9876500002' }))).toMatchObject({ state: 'sent' });
  expect(
    await second(({ homeSurveyDiseaseList }) => ({
      homeSurveyDiseaseList: [...(homeSurveyDiseaseList as AnyRecord[]), { ...row, remarks: 'Second' }],
    })),
  ).toMatchObject({ state: 'sent' });
  expect(await find()).toMatchObject({ mobNo: '9876500002' });
});

test('the weeks of a pregnancy follow both dates, where one waits and she corrects the other from the report', async () => {
  await one.signIn('61000001');
  const of = kind('PWRegistration');
  const { startOfRegistration, dueDate, weeksOf } = jest.requireActual('@/features/pregnancy/pregnantWoman');
  const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
  await refreshList(of);
  const listed = (await listRecords<AnyRecord>(of))[0]!;
  const there = async () => (await onServer('pregnantWoman')).find(({ id }) => id === listed.id)!;
  const reported = { ...(await there()), rowKey: Number(listed.id) };
  const save = (opened: AnyRecord, change: AnyRecord) => {
    const values = { ...startOfRegistration(opened), ...change };
    const typed = { ...values, eddDate: dueDate(values.lmpDate), pregnancyWeeks: weeksOf(values) };
    return one.offline(() => saveRecord(of, typed, opened as never, openEditor()));
  };
  await save(listed, { lmpDate: '2026-06-01' });
  await save(reported, { visitDate: '2026-11-30' });
  expect(await one.upload()).toMatchObject({ left: [] });
  expect(await there()).toMatchObject({ lmpDate: '2026-06-01', visitDate: '2026-11-30', pregnancyWeeks: 26 });
});
