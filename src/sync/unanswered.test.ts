import type { RecordModeKey } from '@/records/chain';
import type { AnyRecord } from '@/records/kinds';
import type { EntityName } from '@/store/entities';

import { comes } from '../../testing/comes';
import { testPhone } from '../../testing/testPhone';

jest.mock('@/base/log');

const worker = '61000003';
let { settleUnanswered, followUnanswered } = {} as typeof import('./unanswered');
let { shownAlert } = {} as typeof import('@/base/alerts');
const one = testPhone(() => {
  ({ shownAlert } = jest.requireActual('@/base/alerts'));
  ({ settleUnanswered, followUnanswered } = jest.requireActual('./unanswered'));
});

test.each([
  ['has arrived', 'drop', {}, 'sent', 1],
  ['has not arrived: it is sent again', 'cut', {}, 'sent', 1],
  ['cannot be told: she is asked', 'drop', { getFamilyListById: 'refuse' }, 'refused', 1],
])('a minute after a lost answer the app says that the record %s', async (_, fault, more, state, there) => {
  await one.signIn(worker);
  await one.goesWrong('saveFamilyReg', fault);
  await one.goesWrong('getFamilyListById', 'cut');
  expect(await one.app.road.saveRecord(one.kind('family'), { id: 0, name: 'Ramesh' })).toMatchObject({
    state: 'kept',
    message: expect.stringContaining('The app looks again in a minute and tells you.'),
  });
  one.later();
  for (const [method, wrong] of Object.entries(more)) await one.goesWrong(method, wrong, { times: 2 });
  expect(await settleUnanswered(one.app.all, worker)).toMatchObject([
    { name: 'Family Registration · Ramesh', sent: { state } },
  ]);
  expect((await one.onServer('family')).filter(({ name }) => name === 'Ramesh')).toHaveLength(there);
  expect(await settleUnanswered(one.app.all, worker)).toEqual([]);
});

test('a minute after an upload that lost an answer the app looks, and sends what waited for that record', async () => {
  await one.signIn(worker);
  const [family, couple] = [one.kind('family'), one.kind('eligibleCouple')];
  const { saveRecord, listRecords, whenRecordsChange, acting } = one.app.road;
  await one.offline(async () => {
    await saveRecord(family, { id: 0, name: 'Ramesh' });
    const [home] = await listRecords(family);
    await saveRecord(couple, { id: 0, familyMbrId: home!.rowKey, femaleName: 'Kamla', dob: '1999-01-02' });
  });
  // The app waits as long as a request can last, and a second more.
  one.app.client.timeLimit.plain = 500;
  const stop = followUnanswered(acting().user!);
  await one.goesWrong('saveFamilyReg', 'drop');
  await one.goesWrong('getFamilyListById', 'cut');
  // Else "Sync Data" would go on offering to delete it.
  const marks: unknown[] = [];
  const stopReading = whenRecordsChange(family, () => {
    void listRecords<object>(family, { sync_status: 0 }).then(([home]) => marks.push(home?.unanswered));
  });
  expect(await one.upload()).toMatchObject({ sent: 0 });
  stopReading();
  await comes(() => marks.includes(true), 'the mark of a lost answer');
  const waits = () => one.app.upload.waitingRecords(one.app.all, worker);
  await comes(async () => (await waits()).length === 0, 'the answer to what waits').finally(stop);
  expect((await one.onServer('eligibleCouple')).at(-1)).toMatchObject({ femaleName: 'Kamla' });
});

test('what belongs to a record whose answer was lost follows it, also after a restart', async () => {
  await one.signIn(worker);
  const [family, couple] = [one.kind('family'), one.kind('eligibleCouple')];
  await one.goesWrong('saveFamilyReg', 'drop');
  await one.goesWrong('getFamilyListById', 'cut', { times: 2 });
  await one.app.road.saveRecord(family, { id: 0, name: 'Ramesh' });
  const [home] = await one.app.road.listRecords(family);
  const kamla = { id: 0, familyMbrId: home!.rowKey, femaleName: 'Kamla', dob: '1999-01-02' };
  expect(await one.app.road.saveRecord(couple, kamla)).toMatchObject({
    state: 'kept',
    message: expect.stringContaining('Waits for Family Registration · Ramesh'),
  });
  // What belongs to nobody else is hers to send.
  await one.offline(() => one.app.road.saveRecord(family, { id: 0, name: 'Suresh' }));
  one.later();
  await one.start();
  await one.signIn(worker);
  expect(await settleUnanswered(one.app.all, worker)).toMatchObject([
    { name: 'Family Registration · Ramesh', sent: { state: 'sent' } },
    { name: 'Eligible Couple · Kamla', sent: { state: 'sent' } },
  ]);
  expect((await one.onServer('eligibleCouple')).at(-1)).toMatchObject({ femaleName: 'Kamla' });
  expect((await one.app.upload.waitingRecords(one.app.all, worker)).length).toBe(1);
});

test('the next survey of a member waits for the one whose answer was lost, says so, and follows it', async () => {
  await one.signIn(worker);
  const { refreshList, listRecords, saveRecord } = one.app.road;
  await refreshList(one.kind('family'));
  await refreshList(one.kind('familyMember'));
  const members = await listRecords<AnyRecord>(one.kind('familyMember'));
  const { id: memberId, familyId, name: bnfName } = members.find(({ id }) => Number(id) > 0)!;
  const survey = (surveyDate: string) =>
    saveRecord(one.kind('homeSurvey'), { id: 0, memberId, familyId, bnfName, surveyDate });
  await one.goesWrong('saveHomeSurveyReg', 'cut');
  await survey('2026-12-10');
  expect(await survey('2026-12-20')).toMatchObject({
    state: 'kept',
    message: expect.stringContaining(`Waits for Home Survey Registration · ${String(bnfName)}`),
  });
  one.later();
  await settleUnanswered(one.app.all, worker);
  const dates = (await one.onServer('homeSurvey')).map(({ surveyDate }) => surveyDate);
  expect(dates.slice(-2)).toEqual(['2026-12-10', '2026-12-20']);
  expect(await one.app.upload.waitingRecords(one.app.all, worker)).toEqual([]);
});

test('where the phone is out of network after that minute, the app looks once the network is back', async () => {
  await one.signIn(worker);
  one.app.client.timeLimit.plain = 500;
  const stop = followUnanswered(one.app.road.acting().user!);
  await one.goesWrong('saveFamilyReg', 'drop');
  await one.goesWrong('getFamilyListById', 'cut');
  await one.app.road.saveRecord(one.kind('family'), { id: 0, name: 'Ramesh' });
  const waits = async () => (await one.app.upload.waitingRecords(one.app.all, worker)).length;
  await one.offline(() => new Promise((resolve) => setTimeout(resolve, 2000)));
  expect(await waits()).toBe(1);
  one.app.events.publish('ONLINE_INITIATED', { onlineStatus: true });
  await comes(async () => (await waits()) === 0, 'the answer to what waits').finally(stop);
});

test('what a look finds after she has signed out is told to nobody else', async () => {
  await one.signIn(worker);
  one.app.client.timeLimit.plain = 0;
  const pause = (time: number) => new Promise((resolve) => setTimeout(resolve, time));
  const told = async (isLeaving: boolean) => {
    const stop = followUnanswered(one.app.road.acting().user!);
    const begun = new Promise<void>((begin) =>
      one.app.events.publish('LOOK_LATER', async () => {
        begin();
        await pause(200);
        return 'Sita Bai was approved';
      }),
    );
    await begun;
    if (isLeaving) stop();
    const alert = () => shownAlert.get()?.message;
    await (isLeaving ? pause(700) : comes(alert, 'what was found')).finally(stop);
    return alert();
  };
  expect(await told(true)).toBeUndefined();
  expect(await told(false)).toBe('Sita Bai was approved');
});

test.each([
  ['the look a minute later', () => settleUnanswered(one.app.all, worker)],
  ['a list that comes', () => one.app.road.refreshList(one.kind('birth'))],
  ['an upload', () => one.upload()],
])('a newborn whose registration %s finds on the server can be visited the next day', async (_, look) => {
  await one.signIn(worker);
  const { saveRecord, listRecords, refreshList } = one.app.road;
  const birth = one.kind('birth');
  await refreshList(one.kind('eligibleCouple'));
  const [mother] = await listRecords<Record<string, unknown>>(one.kind('eligibleCouple'));
  const { id: ecId, regNo: motherRegNo, familyMbrId } = mother!;
  await one.goesWrong('saveChildBirthReg', 'drop');
  await one.goesWrong('getBirthListById', 'cut');
  const munna = { id: 0, familyMbrId, ecId, motherRegNo, childName: 'Munna', dob: '2026-12-24' };
  expect(await saveRecord(birth, munna)).toMatchObject({ state: 'kept' });
  one.later();
  await look();
  const toVisit = () => listRecords<object>(one.kind('ChildList'));
  await comes(async () => (await toVisit()).length > 0, 'a child to visit');
  expect(await toVisit()).toContainEqual(expect.objectContaining({ childName: 'Munna' }));
});

/** What a list tells of a record, where that is little. */
const tellsLittle: [
  kind: EntityName | RecordModeKey,
  record: object,
  save: string,
  list: string,
  listed: object,
][] = [
  [
    'claim',
    { fnYearId: 6, monthId: 5, incentiveDetails: [], incentiveAmount: 300 },
    'saveIncentivesReg',
    'getAllIncentiveList',
    { financialYear: '2026-27', monthName: 'May', incentiveAmount: 300, korvelCode: worker },
  ],
  [
    'pla',
    { meetingDate: '2026-12-03', villageId: 4, wardId: null, meetingName: 'Water', totalWomen: 12 },
    'savePlaReg',
    'getPlaListById',
    { meetingDate: '2026-12-03', villageList: [{ villageId: 4, wardId: null }], totalWomen: 12 },
  ],
];

test.each(tellsLittle)('after a lost answer, a %s is found in what its list tells', async (...given) => {
  const [name, record, save, list, listed] = given;
  await one.signIn(worker);
  const payload = {
    financialYearsList: [{ id: 6, financialYear: '2026-27' }],
    monthsList: [{ id: 5, monthName: 'May' }],
  };
  one.app.state.store.dispatch({ type: 'MASTER_CHANGED', payload });
  const kind = one.kind(name);
  const body = { status: 'OK', data: [{ id: 90_001, ...listed }] };
  await one.goesWrong(list, 'reply', { httpStatus: 200, body });
  await one.goesWrong(save, 'reply', { httpStatus: 502, body: 'Bad Gateway' });
  expect(await one.app.road.saveRecord(kind, { id: 0, ...record })).toMatchObject({ state: 'sent' });
});
