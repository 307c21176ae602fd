// Two people work on the same record. A save changes what she has changed, and a decision is on what was read.
import { testPhone } from '../../testing/testPhone';

import type { AnyRecord, RecordKind } from './kinds';

jest.mock('@/base/log');

const [worker, sathi, villageWorker, herSathi] = ['61000003', '51000002', '61000001', '51000001'];

let own: typeof import('@/features/home-survey/starts') &
  typeof import('@/features/home-survey/kinds') &
  typeof import('@/features/home-survey/saveFollowUp') &
  typeof import('@/features/amb/kinds') &
  typeof import('@/features/amb/months') &
  typeof import('@/lists/chain') &
  typeof import('@/features/cbac/cbac') &
  typeof import('@/features/claims/claim') &
  typeof import('@/features/home-visits/kinds') &
  typeof import('@/features/immunisation/saving') &
  typeof import('@/features/profile/opening') &
  typeof import('@/features/profile/ruralForm');
const one = testPhone(() => {
  own = {
    ...jest.requireActual('@/features/home-survey/starts'),
    ...jest.requireActual('@/features/home-survey/kinds'),
    ...jest.requireActual('@/features/home-survey/saveFollowUp'),
    ...jest.requireActual('@/features/amb/kinds'),
    ...jest.requireActual('@/features/amb/months'),
    ...jest.requireActual('@/lists/chain'),
    ...jest.requireActual('@/features/cbac/cbac'),
    ...jest.requireActual('@/features/claims/claim'),
    ...jest.requireActual('@/features/home-visits/kinds'),
    ...jest.requireActual('@/features/immunisation/saving'),
    ...jest.requireActual('@/features/profile/opening'),
    ...jest.requireActual('@/features/profile/ruralForm'),
  };
});
const { kind, goesWrong, onServer } = one;

const ramesh = { id: 0, name: 'Ramesh', mobNo: '9876500001', villageId: 4, tolaName: 'Upper' };
const families = async () =>
  (await onServer('family', worker)).filter(({ mobNo }) => String(mobNo).startsWith('98765000'));
const newest = async (of: RecordKind) => (await one.app.road.listRecords(of))[0]!;
const says = (words: string) => ({ state: 'refused', message: expect.stringContaining(words) });

/** Somebody else saves or decides, on another phone. */
async function elsewhere(userCode: string, method: string, body: AnyRecord) {
  const other = one.desk();
  await other.signIn(userCode);
  expect(await other.call(`user.${method}`, { query: { userCode }, body })).toMatchObject({ status: 'OK' });
}

/** A family that the server has, as her list shows it. */
async function listedFamily() {
  await one.signIn(worker);
  const { saveRecord, refreshList } = one.app.road;
  await saveRecord(kind('family'), ramesh);
  await refreshList(kind('family'));
  return newest(kind('family'));
}
const correct = async (changes: AnyRecord) =>
  elsewhere(sathi, 'saveFamilyReg', { ...(await families())[0], ...changes, workForUserCode: worker });

test('a form that was just opened from an old list takes back no correction, and no approval unread', async () => {
  const opened = await listedFamily();
  await correct({ tolaName: 'Lower' });
  const [{ id, modeId } = {}] = await families();
  await elsewhere(sathi, 'sendFormApproval', { id, modeId, aprStatusId: 14 });
  one.later(15 * 60_000);
  const { saveRecord, openEditor } = one.app.road;
  const editor = openEditor();
  const press = () => saveRecord(kind('family'), { ...opened, mobNo: '9876500009' }, opened, editor);
  expect(await press()).toMatchObject(says('approved meanwhile'));
  expect(await press()).toMatchObject({ state: 'sent' });
  expect(await families()).toMatchObject([{ mobNo: '9876500009', tolaName: 'Lower' }]);
});

test.each([false, true])(
  'a record from a report, which is newer than the phone’s copy, goes as she saw it; its list is refused: %s',
  async (isRefused) => {
    await listedFamily();
    await correct({ tolaName: 'Lower' });
    const [reported] = (await families()) as [AnyRecord];
    const opened = { ...reported, rowKey: Number(reported.id) };
    if (isRefused) await goesWrong('getFamilyListById', 'refuse', { times: 9 });
    const { saveRecord, openEditor } = one.app.road;
    const press = saveRecord(kind('family'), { ...opened, mobNo: '9876500009' }, opened, openEditor());
    expect(await press).toMatchObject({ state: 'sent' });
    expect(await families()).toMatchObject([{ mobNo: '9876500009', tolaName: 'Lower' }]);
  },
);

test('a follow-up of one disease keeps another, which the phone’s copy of the survey lacks', async () => {
  await one.signIn(villageWorker);
  const { refreshList, listRecords } = one.app.road;
  await refreshList(own.homeSurvey);
  const held = (await listRecords(own.homeSurvey)).find((survey) => survey.homeSurveyDiseaseList?.length)!;
  const there = async () => (await onServer('homeSurvey')).find(({ id }) => id === held.id)!;
  const diseases = async () => (await there()).homeSurveyDiseaseList as AnyRecord[];
  const others = [...(await diseases()), { id: 0, diseaseId: 3, remarks: 'Theirs' }];
  await elsewhere(villageWorker, 'saveHomeSurveyReg', { ...(await there()), homeSurveyDiseaseList: others });
  await one.signIn(villageWorker);

  const survey = (await own.surveysOnServer({ userCode: villageWorker })).find(({ id }) => id === held.id)!;
  const values = own.startOfFollowUp(survey);
  const [row, ...rest] = values.homeSurveyDiseaseList!;
  const typed = { ...row, editFollowUpData: [{ ...own.seededFollowUp(row!), isCured: true }] };
  const followUp = { ...values, homeSurveyDiseaseList: [typed, ...rest] };
  expect(await own.saveFollowUp(followUp, survey, one.app.road.openEditor())).toMatchObject({
    state: 'sent',
  });
  expect((await diseases()).map(({ diseaseId }) => diseaseId)).toContain(3);
});

test('another date for a vaccine keeps one that somebody else has entered, and asks about an approval once', async () => {
  await one.signIn(villageWorker);
  const of = kind('childVaccination');
  await one.app.road.refreshList(of);
  const opened = await newest(of);
  const there = async () => (await onServer('childVaccination')).find(({ id }) => id === opened.id)!;
  const [given] = opened.vaccinList as [AnyRecord];
  const another = { ...given, id: 0, vaccineId: 77 };
  const vaccinList = [...((await there()).vaccinList as AnyRecord[]), another];
  await elsewhere(herSathi, 'saveChildVaccinationReg', {
    ...(await there()),
    vaccinList,
    workForUserCode: villageWorker,
  });
  const { modeId } = of.mode!;
  await elsewhere(herSathi, 'sendFormApproval', { id: opened.id, modeId, aprStatusId: 14 });
  one.later(601_000);
  const editor = one.app.road.openEditor();
  const press = () => own.saveDate(opened as never, given as never, '2026-01-05', editor);
  expect(await press()).toMatchObject(says('approved meanwhile'));
  expect(await press()).toMatchObject({ state: 'sent' });
  const vaccines = (await there()).vaccinList as AnyRecord[];
  expect(vaccines.map(({ vaccineId }) => vaccineId)).toEqual(vaccinList.map(({ vaccineId }) => vaccineId));
});

describe('a profile that is decided on', () => {
  const there = async () => (await onServer('users', worker))[0]!;
  /** Her Korvel Sathi opens a worker's profile, and corrects one field in it. */
  async function open() {
    await one.signIn(sathi);
    const read = async () =>
      own.newestProfile(
        kind('profile'),
        ((await one.app.api.user.getProfileById(worker)) as AnyRecord).data as never,
      );
    const opened = await read();
    const decide = (of = opened) => {
      const typed = { ...own.startOfProfile(of), motherName: 'Sonbai' };
      const choice = { choice: 'approve', reason: '' } as const;
      return one.app.road.decide(kind('profile'), of, choice, { saveFirst: () => true }, typed as never);
    };
    return { decide, read };
  }

  test('keeps what was corrected meanwhile; she reads that first, and what she typed is still there', async () => {
    const { decide, read } = await open();
    const other = one.desk();
    await other.signIn(worker);
    const users: AnyRecord[] = await one.desk().demo('records?kind=users');
    const profile = users.find(({ userCode }) => userCode === worker)!;
    Object.assign(profile, { fatherName: 'Budhram' });
    await one.desk().demo('records', { kind: 'users', rows: users });
    expect(await decide()).toMatchObject({
      message: expect.stringContaining('has been changed since you opened it'),
      staysInDraft: true,
    });
    expect(await there()).not.toMatchObject({ motherName: 'Sonbai' });
    expect(await decide(await read())).toMatchObject({ state: 'sent' });
    expect(await there()).toMatchObject({ motherName: 'Sonbai', fatherName: 'Budhram' });
  });

  test('is neither saved nor decided on while it cannot be read', async () => {
    const { decide } = await open();
    const before = await there();
    await goesWrong('getProfileById', 'fail', { times: 2 });
    expect(await decide()).toMatchObject(says('could not be read anew'));
    expect(await decide()).toMatchObject(says('could not be read anew'));
    expect(await there()).toEqual(before);
  });

  test('is not said to be approved where the decision got lost, and the save ahead took its rejection away', async () => {
    const users: AnyRecord[] = await one.desk().demo('records?kind=users');
    const profile = users.find(({ userCode }) => userCode === worker)!;
    Object.assign(profile, { statusId: 5, approvedLevelId: 9 });
    await one.desk().demo('records', { kind: 'users', rows: users });
    const { decide } = await open();
    await goesWrong('sendProfileApproval', 'cut');
    expect(await decide()).toMatchObject(says('looks again in a minute'));
  });
});

describe('while a list does not come', () => {
  const visits = () => ({ ...kind('family'), needsNetwork: () => true });

  test('a form that needs the network asks, and her next press sends', async () => {
    const opened = await listedFamily();
    one.later(601_000);
    await goesWrong('getFamilyListById', 'fail', { times: 99 });
    const { saveRecord, openEditor } = one.app.road;
    const editor = openEditor();
    const press = () => saveRecord(visits(), { ...opened, tolaName: 'Lower' }, opened, editor);
    expect(await press()).toMatchObject(says('does not come from the server'));
    expect(await press()).toMatchObject({ state: 'sent' });
    expect(await families()).toMatchObject([{ tolaName: 'Lower' }]);
  });

  test('a correction that waits can be sent all the same after a day with a network', async () => {
    const opened = await listedFamily();
    await one.offline(() =>
      one.app.road.saveRecord(kind('family'), { ...opened, tolaName: 'Lower' }, opened),
    );
    await goesWrong('getFamilyListById', 'fail', { times: 99 });
    const hours = 60 * 60_000;
    expect((await one.upload()).left).toEqual([expect.stringContaining('does not answer just now')]);
    one.later(hours);
    one.app.events.publish('OFFLINE_INITIATED', { offlineStatus: true });
    // She is without a network for two days.
    one.later(48 * hours);
    expect((await one.upload()).left).toEqual([expect.stringContaining('does not answer just now')]);
    one.later(24 * hours);
    expect((await one.upload()).left).toEqual([expect.stringContaining('does not come from the server')]);
    await one.app.attempts.sendAgain(kind('family'), opened.rowKey, worker);
    expect(await one.upload()).toMatchObject({ sent: 1, left: [] });
    expect(await families()).toMatchObject([{ tolaName: 'Lower' }]);
  });

  test('a silent server is waited for once: the next save is kept at once, and the next decision asks', async () => {
    const opened = await listedFamily();
    one.later(601_000);
    await goesWrong('getFamilyListById', 'reply', { delay: 1500, times: 99 });
    one.app.client.timeLimit.plain = 1000;
    const { saveRecord, openEditor } = one.app.road;
    const save = (tolaName: string) =>
      saveRecord(kind('family'), { ...opened, tolaName }, opened, openEditor());
    expect(await save('Lower')).toMatchObject({ state: 'kept' });
    await one.app.road.discardRecord(kind('family'), opened.rowKey, worker);
    const waits = async (press: () => Promise<unknown>) => {
      const startedAt = performance.now();
      await press();
      return performance.now() - startedAt > 900;
    };
    expect(await waits(() => save('Middle'))).toBe(false);
  });

  test('a decision asks whether it is to go all the same; the next does not wait again for a silent server', async () => {
    await listedFamily();
    await one.signIn(sathi);
    one.app.road.actFor({ userCode: worker });
    const { fromKind, pendingRecords } = one.app.pending;
    const of = kind('family');
    const handed = await pendingRecords(fromKind(of), of.mode!, { userCode: worker }, 5);
    const [first, second] = handed as AnyRecord[];
    one.later(601_000);
    await goesWrong('getFamilyListById', 'reply', { delay: 1500, times: 99 });
    one.app.client.timeLimit.plain = 1000;
    const decide = (record?: AnyRecord) =>
      one.app.road.decide(of, record!, { choice: 'approve', reason: '' });
    expect(await decide(first)).toMatchObject(says('does not tell just now'));
    const startedAt = performance.now();
    expect(await decide(second)).toMatchObject(says('does not tell just now'));
    expect(performance.now() - startedAt).toBeLessThan(900);
    expect(await decide(second)).toMatchObject({ message: 'Record approved successfully' });
  });
});

/** What an approver is handed, or opens by itself: its table on the server, and what is corrected there meanwhile. */
const decidedOn: [string, string, AnyRecord, () => Promise<[RecordKind, AnyRecord]>][] = [
  ['home visit', 'homeVisit', { visitDate: '2026-02-03' }, () => handed('homeVisit', own.visitsOnServer)],
  ['risk checklist', 'cbac', { mobNo: '9876500009' }, () => handed('cbac', own.cbacRecordsOf)],
  [
    'claim',
    'incentive',
    { incentiveAmount: 3250 },
    async () => {
      const [listed] = await own.allClaimsOf({ userCode: villageWorker });
      // Her list may be hours old.
      const opened = await own.claimToDecide({ ...listed!, incentiveAmount: 1 }, villageWorker);
      expect(opened).toMatchObject({ incentiveAmount: listed!.incentiveAmount });
      return [own.claim, opened as object as AnyRecord];
    },
  ],
  [
    'report on anaemia',
    'amb',
    { month6To59M: 77 },
    async () => {
      const month = (await own.monthsOfWorker({ userCode: villageWorker })).find(({ ifaId }) => ifaId)!;
      const reply = (await one.app.api.user.getAMBItemById(Number(month.ifaId))) as { data: AnyRecord };
      const report = own.withItsState(reply.data, month);
      own.noteReport(report, { userCode: villageWorker });
      return [own.ambReport, report];
    },
  ],
];
async function handed(name: 'homeVisit' | 'cbac', source: import('./pending').PendingSource) {
  const role = Number(one.app.road.acting().user?.roleId);
  const of = kind(name);
  const records = await one.app.pending.pendingRecords(source, of.mode!, { userCode: villageWorker }, role);
  return [of, records[0]] as [RecordKind, AnyRecord];
}

test.each(decidedOn)(
  'an approver first reads again what was corrected since she read it: a %s',
  async (...given) => {
    const [, table, correction, open] = given;
    await one.signIn(herSathi);
    one.app.road.actFor({ userCode: villageWorker });
    const [of, record] = await open();
    const rows: AnyRecord[] = await one.desk().demo(`records?kind=${table}`);
    const there = rows.find(({ id }) => id === record.id)!;
    Object.assign(there, correction);
    await one.desk().demo('records', { kind: table, rows });
    one.later(601_000);
    const press = () => one.app.road.decide(of, record, { choice: 'approve', reason: '' });
    expect(await press()).toMatchObject({ message: expect.stringContaining('has been changed since') });
    expect((await onServer(table, villageWorker)).find(({ id }) => id === record.id)).toEqual(there);
    // Her list shows it anew by now.
    expect(await press()).not.toMatchObject({ message: expect.stringContaining('has been changed since') });
  },
);

test('a question about a waiting record is answered on Sync Data alone, and her correction of it is kept', async () => {
  await one.signIn(worker);
  const { saveRecord, openEditor } = one.app.road;
  await goesWrong('saveFamilyReg', 'drop');
  await goesWrong('getFamilyListById', 'cut');
  await saveRecord(kind('family'), ramesh);
  await correct({ tolaName: 'Lower', houseNo: '7', isBpl: true });
  one.later();
  expect((await one.upload()).left).toEqual([expect.stringContaining('It may be in your list already')]);
  const opened = await newest(kind('family'));
  const kept = await saveRecord(kind('family'), { ...opened, name: 'Rameshwar' }, opened, openEditor());
  expect(kept).toMatchObject({
    state: 'kept',
    message: expect.stringContaining('You find it under Sync Data'),
  });
  expect(await newest(kind('family'))).toMatchObject({ sync_status: 0, name: 'Rameshwar' });
  expect(await families()).toHaveLength(1);
});

test('what a Korvel Sathi has entered for a worker begins with the block: nobody has approved it', async () => {
  const { decidedSince } = jest.requireActual<typeof import('./edits')>('./edits');
  const made = { id: 7, name: 'Sita' };
  const listed = { ...made, approvedLevelId: 2, isWorkForOther: true };
  const hers = { role: undefined, changed: ['name'] };
  expect(decidedSince(kind('family'), made, listed, hers)).toBeUndefined();
  expect(decidedSince(kind('family'), made, { ...listed, isWorkForOther: false }, hers)).toBe('approved');
  // The worker had it back to correct it. Saved by herself, it would wait for her Korvel Sathi again.
  const rejected = { ...made, statusId: 5, approvedLevelId: 9 };
  expect(decidedSince(kind('family'), rejected, listed, { ...hers, role: 6 })).toBe('approved');
});
