import type { AnyRecord, RecordKind } from '@/records/kinds';
import type { Marks } from '@/records/rows';

import { testPhone } from '../../../testing/testPhone';

import type { Survey } from './record';

jest.mock('@/base/log');

let own: typeof import('./kinds') &
  typeof import('./starts') &
  typeof import('./saveFollowUp') &
  typeof import('./record');
const one = testPhone(() => {
  own = {
    ...jest.requireActual<typeof import('./kinds')>('./kinds'),
    ...jest.requireActual<typeof import('./starts')>('./starts'),
    ...jest.requireActual<typeof import('./saveFollowUp')>('./saveFollowUp'),
    ...jest.requireActual<typeof import('./record')>('./record'),
  };
});

test('a survey whose request was lost is not taken for the campaign visit of the same day', async () => {
  await one.signIn('61000001');
  const kind = one.kind('homeSurvey');
  const [head] = await one.onServer('familyMember');
  const same = { id: 0, memberId: Number(head?.id), surveyDate: '2026-02-03', bnfName: 'Ramesh' };
  const { saveRecord, refreshList } = one.app.road;
  await refreshList(kind);
  jest.spyOn(globalThis, 'fetch').mockRejectedValueOnce(new Error('lost'));
  const lost = await saveRecord(kind, { ...same, homeSurveyDiseaseList: [{ diseaseId: 1 }] });
  expect(lost.state).toBe('kept');
  await one.app.api.user.saveHomeSurveyReg({ userCode: one.user }, { ...same, isDiarrhoeaCamp: true });

  one.later();
  expect(await one.upload()).toMatchObject({ sent: 1, left: [] });
  const there = (await one.onServer('homeSurvey')).filter(({ surveyDate }) => surveyDate === same.surveyDate);
  expect(there.map(({ isDiarrhoeaCamp }) => isDiarrhoeaCamp)).toEqual([true, false]);
});

test('a correction whose reply was lost adds one follow-up, not two', async () => {
  await one.signIn('61000001');
  const kind = one.kind('homeSurvey');
  const { saveRecord, refreshList, listRecords } = one.app.road;
  await refreshList(kind);
  const rowsOf = (survey?: object) => (survey as Survey).homeSurveyDiseaseList ?? [];
  const opened = (await listRecords(kind)).find((survey) => rowsOf(survey).length > 0)!;
  const followUps = async () =>
    rowsOf((await one.onServer('homeSurvey')).find(({ id }) => id === opened.id)).map(
      (row) => row.homeSurveyFollowUpList?.length ?? 0,
    );
  const before = await followUps();
  const homeSurveyDiseaseList = rowsOf(opened).map((row) => ({ ...row, diseaseId: 2, diseaseName: null }));
  const send = globalThis.fetch;
  jest.spyOn(globalThis, 'fetch').mockImplementationOnce(async (...request) => {
    await send(...request);
    throw new Error('lost');
  });
  await one.goesWrong('getHomeSurveyListById', 'cut');
  const lost = await saveRecord(kind, { ...opened, homeSurveyDiseaseList }, opened);
  expect(lost.state).toBe('kept');

  // Somebody has corrected it since, so the server's copy does not read like the request.
  const rows: Survey[] = await one.desk().demo('records?kind=homeSurvey');
  for (const row of rowsOf(rows.find(({ id }) => id === opened.id))) row.diseaseId = 3;
  await one.desk().demo('records', { kind: 'homeSurvey', rows });
  one.later();
  expect(await one.upload()).toMatchObject({
    left: [expect.stringContaining('Somebody else has corrected')],
  });
  await one.app.attempts.sendAgain(kind, opened.rowKey, one.user);
  expect(await one.upload()).toMatchObject({ sent: 1, left: [] });
  expect(await followUps()).toEqual(before.map((count) => count + 1));
});

test.each([false, true])(
  'a correction comes after a follow-up made while it waited (reply lost: %s)',
  async (isLost) => {
    await one.signIn('61000001');
    const kind = one.kind('homeSurvey');
    const { saveRecord, refreshList, listRecords } = one.app.road;
    await refreshList(kind);
    const rowOf = (survey?: object) => (survey as Survey).homeSurveyDiseaseList?.[0];
    const opened = (await listRecords(kind)).find(
      (survey) => rowOf(survey)?.homeSurveyFollowUpList?.length === 2,
    )!;
    const edited = (changes: object) => ({
      ...opened,
      homeSurveyDiseaseList: [{ ...rowOf(opened), ...changes }],
    });
    await one.offline(() => saveRecord(kind, edited({ remarks: 'Hers' }), opened));
    const cured = { id: 0, followUpNum: 3, followupDate: '03-02-2026', isCured: true };
    const visited = { isFacVisited: true, facName: 'Belpani' };
    const others = edited({ ...visited, serviceRecDtl: 'Theirs', homeSurveyFollowUpList: [cured] });
    await one.app.api.user.saveHomeSurveyReg({ userCode: one.user }, others);

    if (isLost) {
      await one.goesWrong('saveHomeSurveyReg', 'drop');
      await one.upload();
      one.later();
    }
    expect(await one.upload()).toMatchObject({ left: [] });
    const row = rowOf((await one.onServer('homeSurvey')).find(({ id }) => id === opened.id));
    expect(row).toMatchObject({ remarks: 'Hers', serviceRecDtl: 'Theirs', isCured: true });
    expect(row?.homeSurveyFollowUpList?.map(({ followUpNum }) => followUpNum)).toEqual([1, 2, 3, 4]);
    expect(row?.homeSurveyFollowUpList?.at(-1)).toMatchObject(visited);
  },
);

test('a survey finds its member also after a sign-out has cleared her', async () => {
  await one.signIn('61000001');
  const { saveRecord, refreshList, listRecords } = one.app.road;
  await refreshList(one.kind('family'));
  const home = (await listRecords(one.kind('family'))).find(({ approvedLevelId }) => approvedLevelId === 8)!;
  await one.offline(async () => {
    const member = { id: 0, familyId: home.familyMbrId, name: 'Sita', dob: '2010-05-06' };
    await saveRecord(one.kind('familyMember'), member);
    const [{ rowKey: memberId }] = (await listRecords(one.kind('familyMember'))) as [{ rowKey: number }];
    const survey = { id: 0, memberId, familyId: home.familyMbrId, surveyDate: '2026-02-03', bnfName: 'Sita' };
    await saveRecord(one.kind('homeSurvey'), survey);
  });
  await one.goesWrong('saveHomeSurveyReg', 'refuse');
  expect(await one.upload()).toMatchObject({ sent: 1 });
  await one.app.rows.clearServerCopies(one.app.all.filter(({ list }) => list));
  expect(await one.upload()).toMatchObject({ sent: 1, left: [] });
  const member = (await one.onServer('familyMember')).find(({ name }) => name === 'Sita');
  expect((await one.onServer('homeSurvey')).at(-1)).toMatchObject({ memberId: member?.id, bnfName: 'Sita' });
});

/** A new member of a surveyed household, and a survey of her that waits. */
async function surveyedAnew(saveMember: (kind: RecordKind, member: object) => Promise<unknown>) {
  await one.signIn('61000001');
  const { saveRecord, refreshList, listRecords } = one.app.road;
  await refreshList(one.kind('family'));
  const home = (await listRecords(one.kind('family'))).find(({ approvedLevelId }) => approvedLevelId === 8)!;
  const familyId = home.familyMbrId;
  await saveMember(one.kind('familyMember'), { id: 0, familyId, name: 'Sita', dob: '2010-05-06' });
  const { rowKey: memberId } = (await listRecords(one.kind('familyMember'), { familyId })).find(({ name }) =>
    String(name).startsWith('Sita'),
  )!;
  const survey = { id: 0, memberId, familyId, surveyDate: '2026-02-03', bnfName: 'Sita' };
  await one.offline(() => saveRecord(one.kind('homeSurvey'), survey));
}

/** The newest survey belongs to Sita, by both of her numbers. */
async function expectHerSurvey() {
  const { id, familyMbrId } = (await one.onServer('familyMember')).find(({ name }) =>
    String(name).startsWith('Sita'),
  )!;
  expect((await one.onServer('homeSurvey')).at(-1)).toMatchObject({ memberId: id, familyMbrId });
}

test('a survey finds its member also where a sign-out came before the list that numbers her', async () => {
  const list = jest.spyOn(one.kind('familyMember'), 'list').mockResolvedValue({ message: 'Not now' });
  await surveyedAnew((kind, member) => one.offline(() => one.app.road.saveRecord(kind, member)));
  expect(await one.upload()).toMatchObject({ sent: 1 });
  await one.app.rows.clearServerCopies(one.app.all.filter(({ list }) => list));
  list.mockRestore();
  expect(await one.upload()).toMatchObject({ sent: 1, left: [] });
  await expectHerSurvey();
});

test.each([true, false])(
  'a survey takes over the Aadhaar number of its member, corrected before it was sent, without a network: %s',
  async (isOffline) => {
    const [wrong, right] = ['234567890124', '234567890135'];
    await one.signIn('61000001');
    const { saveRecord, refreshList, listRecords } = one.app.road;
    await refreshList(one.kind('family'));
    const homes = await listRecords(one.kind('family'));
    const { familyMbrId: familyId } = homes.find((home) => own.isApprovedFamily(home))!;
    const sita = async () =>
      (await listRecords<AnyRecord>(one.kind('familyMember'), { familyId })).find(
        ({ name }) => name === 'Sita',
      )!;
    await one.offline(async () => {
      const member = { id: 0, familyId, name: 'Sita', dob: '2010-05-06', aadharNo: wrong };
      await saveRecord(one.kind('familyMember'), member);
      const { rowKey: memberId } = await sita();
      const survey = {
        id: 0,
        memberId,
        familyId,
        surveyDate: '2026-02-03',
        bnfName: 'Sita',
        aadharNo: wrong,
      };
      await saveRecord(one.kind('homeSurvey'), survey);
    });
    const opened = await sita();
    const correct = () => saveRecord(one.kind('familyMember'), { ...opened, aadharNo: right }, opened);
    await (isOffline ? one.offline(correct) : correct());
    expect(await one.upload()).toMatchObject({ left: [] });
    expect((await one.onServer('homeSurvey')).at(-1)).toMatchObject({ bnfName: 'Sita', aadharNo: right });
  },
);

test('a member who was corrected after a lost answer keeps the numbers that her survey needs', async () => {
  await surveyedAnew(async (kind, member) => {
    const { saveRecord, refreshList, listRecords } = one.app.road;
    await one.goesWrong('saveFamilyMemberReg', 'drop');
    await one.goesWrong('getFamilyMembersById', 'cut');
    await saveRecord(kind, member);
    const [made] = await listRecords(kind);
    await one.offline(() => saveRecord(kind, { ...made, name: 'Sitabai' }, made));
    one.later();
    await refreshList(kind);
  });
  expect(await one.upload()).toMatchObject({ sent: 2, left: [] });
  await expectHerSurvey();
});

test.each([
  ['were not there', false],
  ['were there', true],
])('a member keeps the mobile number that another has corrected; her details %s', async (_, isWhole) => {
  await one.signIn('61000001');
  const kind = one.kind('familyMember');
  const { saveRecord, openEditor, refreshList, listRecords } = one.app.road;
  await refreshList(one.kind('family'));
  await refreshList(kind);
  const [listed] = (await listRecords(kind)).filter(({ id }) => id);
  const there = async () => (await one.onServer('familyMember')).find(({ id }) => id === listed!.id)!;
  const correct = async (mobNo: string) =>
    one.app.api.user.saveFamilyMemberReg({ userCode: one.user }, { ...(await there()), mobNo });
  await correct('9876500001');
  const { mobNo, genderId } = await there();
  const opened = { ...listed!, ...(isWhole && { mobNo, genderId }) };
  await correct('9876512345');
  const form = { mobNo: null, genderId: null, ...opened, name: 'Gita' };
  await one.offline(() => saveRecord(kind, form, opened, openEditor()));
  expect(await one.upload()).toMatchObject({ sent: 1, left: [] });
  expect(await there()).toMatchObject({ name: 'Gita', mobNo: '9876512345', genderId });
});

test('a member keeps the mobile number that another has corrected, where the list came while her form was open', async () => {
  await one.signIn('61000001');
  const kind = one.kind('familyMember');
  const { saveRecord, openEditor, refreshList, listRecords } = one.app.road;
  await refreshList(one.kind('family'));
  await refreshList(kind);
  const [listed] = (await listRecords(kind)).filter(({ id }) => id);
  const there = async () => (await one.onServer('familyMember')).find(({ id }) => id === listed!.id)!;
  const correct = async (mobNo: string) =>
    one.app.api.user.saveFamilyMemberReg({ userCode: one.user }, { ...(await there()), mobNo });
  await correct('9876500001');
  const { data } = (await one.app.api.user.getMemberDetailsById(Number(listed!.id))) as { data: [object] };
  const opened = { ...listed!, ...data[0] };
  const editor = openEditor(undefined, opened as never);
  one.later(601_000);
  await correct('9876512345');
  await refreshList(kind);
  expect(await saveRecord(kind, { ...opened, name: 'Gita' }, opened, editor)).toMatchObject({
    state: 'sent',
  });
  expect(await there()).toMatchObject({ name: 'Gita', mobNo: '9876512345' });
});

/** Without an answer, and with another correction since, nothing tells what became of hers: she is asked, and sends it. */
async function sendAllTheSame(kind: RecordKind, { rowKey }: Pick<Marks, 'rowKey'>) {
  expect((await one.upload()).left).toEqual([
    expect.stringContaining('Somebody else has corrected the same as you'),
  ]);
  await one.app.attempts.sendAgain(kind, rowKey, one.user);
  expect(await one.upload()).toMatchObject({ sent: 1, left: [] });
}

test('a disease that another has added stays when her own request is repeated', async () => {
  await one.signIn('61000001');
  const kind = one.kind('homeSurvey');
  const { saveRecord, refreshList, listRecords } = one.app.road;
  await refreshList(kind);
  const opened = (await listRecords(kind)).find((survey) => survey.homeSurveyDiseaseList?.length > 0)!;
  const withRow = (remarks: string, diseaseId: number) => ({
    ...opened,
    homeSurveyDiseaseList: [...opened.homeSurveyDiseaseList, { id: 0, diseaseId, remarks }],
  });
  await one.goesWrong('saveHomeSurveyReg', 'cut');
  await one.goesWrong('getHomeSurveyListById', 'cut');
  await saveRecord(kind, withRow('Hers', 1), opened);
  await one.app.api.user.saveHomeSurveyReg({ userCode: one.user }, withRow('Theirs', 2));
  one.later();
  await sendAllTheSame(kind, opened);
  const there = (await one.onServer('homeSurvey')).find(({ id }) => id === opened.id) as unknown as Survey;
  expect(there.homeSurveyDiseaseList?.slice(-2).map(({ remarks }) => remarks)).toEqual(['Theirs', 'Hers']);
});

test('an illness that both have entered stands in the survey once, with what each has filled in', async () => {
  await one.signIn('61000001');
  const kind = one.kind('homeSurvey');
  const { saveRecord, refreshList, listRecords, openEditor } = one.app.road;
  await refreshList(kind);
  const opened = (await listRecords(kind)).find((survey) => survey.homeSurveyDiseaseList?.length === 1)!;
  const withRow = (more: object) => ({
    ...opened,
    homeSurveyDiseaseList: [
      ...opened.homeSurveyDiseaseList,
      { id: 0, diseaseTypeId: 1, diseaseId: 5, homeSurveyFollowUpList: [], ...more },
    ],
  });
  const editor = openEditor(undefined, opened);
  await one.app.api.user.saveHomeSurveyReg({ userCode: one.user }, withRow({ remarks: 'Theirs' }) as never);
  one.later(601_000);
  const said = saveRecord(kind, withRow({ isServiceRec: true, remarks: null }), opened, editor);
  expect(await said).toMatchObject({ state: 'sent' });
  const there = (await one.onServer('homeSurvey')).find(({ id }) => id === opened.id) as unknown as Survey;
  expect(there.homeSurveyDiseaseList?.filter(({ diseaseId }) => diseaseId === 5)).toMatchObject([
    { remarks: 'Theirs', isServiceRec: true },
  ]);
});

/** A survey with two follow-ups, as the worker opens it, and how the server has its disease. */
async function openedSurvey() {
  await one.signIn('61000001');
  const kind = one.kind('homeSurvey');
  await one.app.road.refreshList(kind);
  const disease = (survey?: object) => (survey as Survey | undefined)?.homeSurveyDiseaseList?.[0];
  const listed = async () =>
    (await one.app.road.listRecords(kind)).find(
      (survey) => disease(survey)?.homeSurveyFollowUpList?.length! > 1,
    ) as Survey & { sync_status: 0 | 1 };
  const { id } = await listed();
  const there = async () => {
    const row = disease((await one.onServer('homeSurvey')).find((survey) => survey.id === id));
    return [row?.isCured, row?.homeSurveyFollowUpList?.map(({ followUpNum }) => followUpNum)];
  };
  const corrected = (survey: Survey, changes: object) => {
    const start = own.startOfSurvey(survey);
    return { ...start, homeSurveyDiseaseList: [{ ...disease(start), ...changes }] };
  };
  const correct = (survey: Awaited<ReturnType<typeof listed>>, changes: object) =>
    one.app.road.saveRecord(kind, corrected(survey, changes), survey);
  return { listed, there, correct };
}

test('a correction that waits and is corrected again sends one follow-up', async () => {
  const { listed, there, correct } = await openedSurvey();
  await one.offline(async () => {
    await correct(await listed(), { remarks: 'First' });
    await correct(await listed(), { isCured: true });
  });
  expect(await one.upload()).toMatchObject({ sent: 1, left: [] });
  expect(await there()).toEqual([true, [1, 2, 3]]);
});

test('a correction right after another is numbered after its follow-up', async () => {
  const { listed, there, correct } = await openedSurvey();
  await one.goesWrong('getHomeSurveyListById', 'cut');
  expect(await correct(await listed(), { remarks: 'First' })).toMatchObject({ state: 'sent' });
  expect(await correct(await listed(), { remarks: 'Second' })).toMatchObject({ state: 'sent' });
  expect(await there()).toEqual([false, [1, 2, 3, 4]]);
});

test('a cure that was entered after a correction without an answer reaches the server', async () => {
  const { listed, there, correct } = await openedSurvey();
  await one.goesWrong('saveHomeSurveyReg', 'drop');
  await one.goesWrong('getHomeSurveyListById', 'cut');
  expect(await correct(await listed(), { remarks: 'First' })).toMatchObject({ state: 'kept' });
  await one.offline(async () => correct(await listed(), { isCured: true }));
  one.later();
  expect(await one.upload()).toMatchObject({ left: [] });
  expect(await there()).toEqual([true, [1, 2, 3, 4]]);
});

test('a disease that was added without an answer gets no follow-up that never took place', async () => {
  const { listed } = await openedSurvey();
  const opened = await listed();
  const start = own.startOfSurvey(opened);
  const added = { ...own.newRow(), diseaseTypeId: 1, diseaseId: 3 };
  const homeSurveyDiseaseList = [...start.homeSurveyDiseaseList!, added];
  const { saveRecord } = one.app.road;
  await one.goesWrong('saveHomeSurveyReg', 'drop');
  await one.goesWrong('getHomeSurveyListById', 'cut');
  const kind = one.kind('homeSurvey');
  expect(await saveRecord(kind, { ...start, homeSurveyDiseaseList }, opened)).toMatchObject({
    state: 'kept',
  });
  const waiting = (await one.app.road.listRecords(kind)).find(({ id }) => id === opened.id)!;
  const again = own.startOfSurvey(waiting as Survey);
  await one.offline(() => saveRecord(kind, { ...again, remarks: 'Ill' }, waiting));
  one.later();
  expect(await one.upload()).toMatchObject({ left: [] });
  const there = (await one.onServer('homeSurvey')).find(({ id }) => id === opened.id) as unknown as Survey;
  const last = there.homeSurveyDiseaseList!.at(-1)!;
  expect([last.diseaseId, last.homeSurveyFollowUpList?.length]).toEqual([3, 1]);
});

test('a follow-up without an answer waits, and is there once', async () => {
  const { listed, there } = await openedSurvey();
  const survey = await listed();
  const values = own.startOfFollowUp(survey);
  const [row] = values.homeSurveyDiseaseList!;
  const typed = { ...row, editFollowUpData: [{ ...own.seededFollowUp(row!), isCured: true }] };
  await one.goesWrong('saveHomeSurveyReg', 'drop');
  await one.goesWrong('getHomeSurveyListById', 'cut');
  const followUp = { ...values, homeSurveyDiseaseList: [typed] };
  expect(await one.app.road.saveRecord(own.followedUp, followUp, survey)).toMatchObject({ state: 'kept' });
  one.later();
  expect(await one.upload()).toMatchObject({ left: [] });
  expect(await there()).toEqual([true, [1, 2, 3]]);
});

test('a correction that waits goes ahead of a follow-up, and both are on the server', async () => {
  const { listed, there, correct } = await openedSurvey();
  const survey = await listed();
  const values = own.startOfFollowUp(survey);
  const [row] = values.homeSurveyDiseaseList!;
  const typed = { ...row, editFollowUpData: [{ ...own.seededFollowUp(row!), isCured: true }] };
  const press = () => own.saveFollowUp({ ...values, homeSurveyDiseaseList: [typed] }, survey);
  // Without a network nothing waits for a day when there is one but her draft.
  expect(await one.offline(press)).toMatchObject({ state: 'refused', staysInDraft: true });
  await one.offline(() => correct(survey, { serviceRecDtl: 'Corrected' }));
  await one.goesWrong('saveHomeSurveyReg', 'refuse');
  expect(await press()).toMatchObject({
    state: 'refused',
    staysInDraft: true,
    message: expect.stringMatching(/You find it under Sync Data|“डेटा भेजें” में मिलेगा/),
  });
  expect(await there()).toEqual([false, [1, 2]]);
  expect(await press()).toMatchObject({ state: 'sent' });
  expect(await there()).toEqual([true, [1, 2, 3, 4]]);
  expect(JSON.stringify(await one.onServer('homeSurvey'))).toContain('Corrected');
});

test('a follow-up that never arrived is not taken for one that a supervisor entered the same day', async () => {
  const { listed, there } = await openedSurvey();
  const survey = await listed();
  const followUp = (changes: object) => {
    const values = own.startOfFollowUp(survey);
    const [row] = values.homeSurveyDiseaseList!;
    const typed = { ...row, editFollowUpData: [{ ...own.seededFollowUp(row!), ...changes }] };
    return { ...values, homeSurveyDiseaseList: [typed] };
  };
  await one.goesWrong('saveHomeSurveyReg', 'cut');
  await one.goesWrong('getHomeSurveyListById', 'cut');
  const lost = await one.app.road.saveRecord(own.followedUp, followUp({ isCured: true }), survey);
  expect(lost).toMatchObject({ state: 'kept' });
  const theirs = own.followedUp.body!(followUp({ facName: 'Theirs' })) as object;
  await one.app.api.user.saveHomeSurveyReg({ userCode: one.user }, theirs);
  one.later();
  await sendAllTheSame(own.followedUp, { rowKey: Number(survey.id) });
  expect(await there()).toEqual([true, [1, 2, 3, 4]]);
});

test('a further follow-up that arrived without an answer asks nothing once the survey is approved', async () => {
  const { listed, there } = await openedSurvey();
  const survey = await listed();
  const values = own.startOfFollowUp(survey);
  const [row] = values.homeSurveyDiseaseList!;
  const typed = { ...row, editFollowUpData: [{ ...own.seededFollowUp(row!), isCured: true }] };
  await one.goesWrong('saveHomeSurveyReg', 'drop');
  await one.goesWrong('getHomeSurveyListById', 'cut');
  const lost = await one.app.road.saveRecord(
    own.followedUp,
    { ...values, homeSurveyDiseaseList: [typed] },
    survey,
  );
  expect(lost).toMatchObject({ state: 'kept' });
  const sathi = one.desk();
  await sathi.signIn('51000001');
  const { modeId } = own.homeSurvey.mode!;
  const approval = { id: survey.id, modeId, aprStatusId: 14, aprRemarks: 'Approved' };
  const query = { userCode: '51000001' };
  expect(await sathi.call('user.sendFormApproval', { query, body: approval })).toMatchObject({
    status: 'OK',
  });
  const approved = await there();
  one.later();
  expect(await one.upload()).toMatchObject({ left: [] });
  expect(await there()).toEqual(approved);
  const now = (await one.onServer('homeSurvey')).find(({ id }) => id === survey.id);
  expect(now).toMatchObject({ approvedLevelId: 2 });
});

test('a member whose details the server refuses does not hold back the others of her family', async () => {
  await one.signIn('61000001');
  const kind = one.kind('familyMember');
  const { saveRecord, refreshList, listRecords } = one.app.road;
  await refreshList(one.kind('family'));
  await refreshList(kind);
  const members = (await listRecords(kind)).filter(({ id }) => id);
  const isBeside = (member: AnyRecord) => (other: AnyRecord) =>
    other.id !== member.id && other.familyId === member.familyId;
  const refused = members.find((member) => members.some(isBeside(member)))!;
  const other = members.find(isBeside(refused))!;
  await one.offline(async () => {
    await saveRecord(kind, { ...refused, name: 'Gita' }, refused);
    await saveRecord(kind, { ...other, name: 'Rupa' }, other);
  });
  const { getMemberDetailsById } = one.app.api.user;
  jest
    .spyOn(one.app.api.user, 'getMemberDetailsById')
    .mockImplementation(async (id) =>
      Number(id) === refused.id ? { status: 'EXPECTATION_FAILED', message: 'No' } : getMemberDetailsById(id),
    );
  // She is asked about the one alone, and her answer ends it.
  expect(await one.upload()).toMatchObject({ sent: 1, left: [expect.stringContaining('Gita')] });
  const { rowKey } = (await listRecords(kind)).find(({ id }) => id === refused.id)!;
  await one.app.attempts.sendAgain(kind, rowKey, one.user);
  expect(await one.upload()).toMatchObject({ sent: 1, left: [] });
});

test('an illness that she corrects is not put under the sort that somebody else has chosen since', async () => {
  await one.signIn('61000001');
  const kind = one.kind('homeSurvey');
  const { saveRecord, refreshList, listRecords, openEditor } = one.app.road;
  await refreshList(kind);
  const opened = (await listRecords(kind)).find((survey) => survey.homeSurveyDiseaseList?.length === 1)!;
  const having = (diseaseTypeId: number, diseaseId: number) => ({
    ...opened,
    homeSurveyDiseaseList: [{ ...opened.homeSurveyDiseaseList[0], diseaseTypeId, diseaseId }],
  });
  const [{ diseaseTypeId }] = opened.homeSurveyDiseaseList;
  const editor = openEditor(undefined, opened);
  await one.app.api.user.saveHomeSurveyReg({ userCode: one.user }, having(diseaseTypeId + 1, 9) as never);
  one.later(601_000);
  const press = () => saveRecord(kind, having(diseaseTypeId, 4), opened, editor);
  expect(await press()).toMatchObject({
    message: expect.stringContaining('Somebody else has corrected the same as you'),
  });
  expect(await press()).toMatchObject({ state: 'sent' });
  const there = (await one.onServer('homeSurvey')).find(({ id }) => id === opened.id) as unknown as Survey;
  expect(there.homeSurveyDiseaseList).toMatchObject([{ diseaseTypeId, diseaseId: 4 }]);
});
