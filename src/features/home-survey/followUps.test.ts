// The follow-ups of an illness: each is there once, whatever becomes of a request, and in its order.

import { breakLine, mendLine } from '../../../testing/line';
import { one, own } from '../../../testing/surveys';

import type { Survey } from './record';

jest.mock('@/base/log');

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

test('a correction right after one that followed a lost answer is numbered after its follow-up, too', async () => {
  const { listed, correct } = await openedSurvey();
  const { id } = await listed();
  // Nobody has followed this one up so far.
  await one.there('homeSurvey', id, ({ homeSurveyDiseaseList: rows }) => ({
    homeSurveyDiseaseList: (rows as object[]).map((row) => ({ ...row, homeSurveyFollowUpList: [] })),
  }));
  await one.app.road.refreshList(one.kind('homeSurvey'));
  const now = async () =>
    (await one.app.road.listRecords(one.kind('homeSurvey'))).find((survey) => survey.id === id) as Awaited<
      ReturnType<typeof listed>
    >;
  breakLine();
  expect(await correct(await now(), { isCured: true })).toMatchObject({ state: 'kept' });
  mendLine();
  one.later(601_000);
  // The list comes ahead of this one, but not behind it.
  await one.goesWrong('getHomeSurveyListById', 'cut', { after: 1 });
  expect(await correct(await now(), { remarks: 'Second' })).toMatchObject({ state: 'sent' });
  expect(await correct(await now(), { remarks: 'Third' })).toMatchObject({ state: 'sent' });
  const survey = (await one.onServer('homeSurvey')).find((each) => each.id === id) as unknown as Survey;
  const followUps = survey.homeSurveyDiseaseList![0]!.homeSurveyFollowUpList!;
  expect(followUps.map(({ followUpNum }) => followUpNum)).toEqual([1, 2]);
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

/** A follow-up of the survey's first illness, as its form would have it. */
function followUpOf(survey: Survey, changes: object) {
  const values = own.startOfFollowUp(survey);
  const [row] = values.homeSurveyDiseaseList!;
  const typed = { ...row, editFollowUpData: [{ ...own.seededFollowUp(row!), ...changes }] };
  return { ...values, homeSurveyDiseaseList: [typed] };
}

test('a follow-up without an answer waits, and is there once', async () => {
  const { listed, there } = await openedSurvey();
  const survey = await listed();
  const followUp = followUpOf(survey, { isCured: true });
  await one.goesWrong('saveHomeSurveyReg', 'drop');
  await one.goesWrong('getHomeSurveyListById', 'cut');
  expect(await one.app.road.saveRecord(own.followedUp, followUp, survey)).toMatchObject({ state: 'kept' });
  one.later();
  expect(await one.upload()).toMatchObject({ left: [] });
  expect(await there()).toEqual([true, [1, 2, 3]]);
});

test('a correction that waits goes ahead of a follow-up, and both are on the server', async () => {
  const { listed, there, correct } = await openedSurvey();
  const survey = await listed();
  const followUp = followUpOf(survey, { isCured: true });
  const press = () => own.saveFollowUp(followUp, survey);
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
  await one.goesWrong('saveHomeSurveyReg', 'cut');
  await one.goesWrong('getHomeSurveyListById', 'cut');
  const lost = await one.app.road.saveRecord(own.followedUp, followUpOf(survey, { isCured: true }), survey);
  expect(lost).toMatchObject({ state: 'kept' });
  const theirs = own.followedUp.body!(followUpOf(survey, { facName: 'Theirs' })) as object;
  await one.app.api.user.saveHomeSurveyReg({ userCode: one.user }, theirs);
  one.later();
  await one.sendAllTheSame(own.followedUp, Number(survey.id));
  expect(await there()).toEqual([true, [1, 2, 3, 4]]);
});

test('a further follow-up that arrived without an answer asks nothing once the survey is approved', async () => {
  const { listed, there } = await openedSurvey();
  const survey = await listed();
  const followUp = followUpOf(survey, { isCured: true });
  await one.goesWrong('saveHomeSurveyReg', 'drop');
  await one.goesWrong('getHomeSurveyListById', 'cut');
  const lost = await one.app.road.saveRecord(own.followedUp, followUp, survey);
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
