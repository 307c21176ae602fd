// An approver decides on what she has read: where somebody has changed that since, she reads it first.
import { isSave, mendLine, reachServer } from '../../testing/line';
import type { Sample } from '../../testing/samples';
import { testPhone } from '../../testing/testPhone';

import type { AnyRecord, RecordKind } from './kinds';

jest.mock('@/base/log');

let samples: Record<string, Sample>;
const one = testPhone(() => {
  ({ samples } = jest.requireActual('../../testing/samples'));
  return {
    ...jest.requireActual<typeof import('@/features/profile/opening')>('@/features/profile/opening'),
    ...jest.requireActual<typeof import('@/features/profile/ruralForm')>('@/features/profile/ruralForm'),
    ...jest.requireActual<typeof import('@/features/claims/claim')>('@/features/claims/claim'),
    ...jest.requireActual<typeof import('@/features/home-survey/kinds')>('@/features/home-survey/kinds'),
    ...jest.requireActual<typeof import('@/features/home-visits/kinds')>('@/features/home-visits/kinds'),
    ...jest.requireActual<typeof import('@/features/immunisation/saving')>('@/features/immunisation/saving'),
    ...jest.requireActual<typeof import('@/features/immunisation/vaccination')>(
      '@/features/immunisation/vaccination',
    ),
    ...jest.requireActual<typeof import('@/features/malnutrition/kinds')>('@/features/malnutrition/kinds'),
    ...jest.requireActual<typeof import('@/features/amb/kinds')>('@/features/amb/kinds'),
    ...jest.requireActual<typeof import('@/features/amb/months')>('@/features/amb/months'),
    ...jest.requireActual<typeof import('@/lists/chain')>('@/lists/chain'),
    ...jest.requireActual<typeof import('@/features/cbac/cbac')>('@/features/cbac/cbac'),
  };
});
const { kind, goesWrong, onServer, own } = one;

const [worker, sathi] = ['61000001', '51000001'];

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

type VaccinationRecord = import('@/features/immunisation/vaccination').VaccinationRecord;

const rowsOf = (table: string): Promise<AnyRecord[]> => one.desk().demo(`records?kind=${table}`);

const ofWorker = async (table: string) => (await rowsOf(table)).find(({ userCode }) => userCode === worker)!;

const waits = { statusId: 13, approvedLevelId: 1 };

const approve = { choice: 'approve', reason: '' } as const;

const changedSince = 'has been changed since you opened it';

/** A worker's records as the approval hub hands them to her Korvel Sathi. */
async function inHub(of: RecordKind): Promise<AnyRecord[]> {
  await one.signIn(sathi);
  one.app.road.actFor({ userCode: worker });
  const { fromKind, pendingRecords } = one.app.pending;
  return (await pendingRecords(fromKind(of), of.mode!, { userCode: worker }, 5)) as AnyRecord[];
}

test('a case in which the worker has filled in a blank reading since is not approved unread', async () => {
  const { id, mtcVital } = await ofWorker('mtc');
  // The server leaves out what is blank.
  const { dischargeHb: _blank, ...vital } = mtcVital as AnyRecord;
  await one.there('mtc', id, { ...waits, mtcVital: vital });
  const opened = (await inHub(own.mtc as RecordKind)).find((one) => one.id === id)!;
  await one.there('mtc', id, { mtcVital: { ...vital, dischargeHb: 4 } });
  one.later(601_000);
  expect(await one.app.road.decide(own.mtc as RecordKind, opened, approve)).toMatchObject({
    message: expect.stringContaining(changedSince),
  });
});

test('a record whose rows the server tells in another order at each reading can be decided on', async () => {
  const { id, nddDetails } = await ofWorker('ndd');
  await one.there('ndd', id, waits);
  const of = samples['deworming day']!.kind;
  const opened = (await inHub(of)).find((one) => one.id === id)!;
  await one.there('ndd', id, { nddDetails: (nddDetails as AnyRecord[]).toReversed() });
  one.later(601_000);
  await one.app.road.decide(of, opened, approve);
  expect(await one.there('ndd', id)).toMatchObject({ approvedLevelId: 2 });
});

describe('her own change is not reported as somebody else’s, where the line breaks behind it', () => {
  /** The next save reaches the server. Then there is no line for a while. */
  async function withBreak<Result>(isAnswered: boolean, press: () => Promise<Result>): Promise<Result> {
    let isBroken = false;
    globalThis.fetch = async (address, options) => {
      if (isBroken) throw new TypeError('Network request failed');
      const reply = await reachServer(address, options);
      isBroken = isSave(address);
      if (isBroken && !isAnswered) throw new TypeError('Network request failed');
      return reply;
    };
    const result = await press();
    await new Promise((resolve) => setTimeout(resolve, 200));
    mendLine();
    return result;
  }

  test('a profile that she has corrected and approves', async () => {
    await one.there('users', (await ofWorker('users')).id, waits);
    await one.signIn(sathi);
    const of = one.kind('profile');
    const { data } = (await one.app.api.user.getProfileById(worker)) as { data: AnyRecord };
    const opened = await own.newestProfile(of, data as never);
    const typed = { ...own.startOfProfile(opened), motherName: 'Hers' };
    const press = () => one.app.road.decide(of, opened, approve, { saveFirst: () => true }, typed as never);
    expect(await withBreak(false, press)).toMatchObject({ state: 'refused' });
    expect((await press()).message).not.toContain(changedSince);
  });

  test('but a decision of somebody else is, which came behind that save', async () => {
    const { id } = await ofWorker('users');
    await one.there('users', id, waits);
    await one.signIn(sathi);
    const of = one.kind('profile');
    const { data } = (await one.app.api.user.getProfileById(worker)) as { data: AnyRecord };
    const opened = await own.newestProfile(of, data as never);
    const typed = { ...own.startOfProfile(opened), motherName: 'Hers' };
    const press = () => one.app.road.decide(of, opened, approve, { saveFirst: () => true }, typed as never);
    expect(await withBreak(false, press)).toMatchObject({ state: 'refused' });
    await one.there('users', id, { statusId: 5, approvedLevelId: 10 });
    expect((await press()).message).toContain('has been rejected since you opened it');
    expect(await one.there('users', id)).toMatchObject({ motherName: 'Hers', approvedLevelId: 10 });
  });

  test('a vaccine to which she has given another date in the hub, and approves', async () => {
    const of = one.kind('childVaccination');
    const { id } = await ofWorker('childVaccination');
    await one.there('childVaccination', id, waits);
    const opened = (await inHub(of)).find((one) => one.id === id) as unknown as VaccinationRecord;
    const [vaccine] = opened.vaccinList;
    const save = () => own.saveDate(opened, vaccine!, '2026-02-02', one.app.road.openEditor());
    const saved = await withBreak(true, save);
    expect(saved).toMatchObject({ state: 'sent' });
    const listed = { ...own.redated(opened, vaccine!, '2026-02-02'), ...saved.record };
    expect((await one.app.road.decide(of, listed, approve)).message).not.toContain(changedSince);
  });
});

test('a survey that the approver has read as it is by now is approved at once', async () => {
  const of = one.kind('homeSurvey');
  const surveys = await rowsOf('homeSurvey');
  const { id, memberId } = surveys.find(
    ({ userCode, isDiarrhoeaCamp }) => userCode === worker && !isDiarrhoeaCamp,
  )!;
  await one.there('homeSurvey', id, waits);
  expect(await inHub(of)).toContainEqual(expect.objectContaining({ id }));
  await one.there('homeSurvey', id, { mobNo: '9876500077' });
  one.later(901_000);
  // She opens it from the surveys of that member, which come anew.
  const { listRecords, tryList, decide } = one.app.road;
  expect(await tryList(own.surveysByMember as never, worker, Number(memberId))).toBeUndefined();
  const read = (await listRecords<AnyRecord>(of)).find((survey) => survey.id === id)!;
  expect(read).toMatchObject({ mobNo: '9876500077' });
  expect((await decide(of, read, approve)).message).not.toContain(changedSince);
});

const says = (words: string) => ({ state: 'refused', message: expect.stringContaining(words) });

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

/** What an approver is handed, or opens by itself: its table on the server, and what is corrected there meanwhile. */
const decidedOn: [string, string, AnyRecord, () => Promise<[RecordKind, AnyRecord]>][] = [
  ['home visit', 'homeVisit', { visitDate: '2026-02-03' }, () => handed('homeVisit', own.visitsOnServer)],
  ['risk checklist', 'cbac', { mobNo: '9876500009' }, () => handed('cbac', own.cbacRecordsOf)],
  [
    'claim',
    'incentive',
    { incentiveAmount: 3250 },
    async () => {
      const [listed] = await own.allClaimsOf({ userCode: worker });
      // Her list may be hours old.
      const opened = await own.claimToDecide({ ...listed!, incentiveAmount: 1 }, worker);
      expect(opened).toMatchObject({ incentiveAmount: listed!.incentiveAmount });
      return [own.claim, opened as object as AnyRecord];
    },
  ],
  [
    'report on anaemia',
    'amb',
    { month6To59M: 77 },
    async () => {
      const month = (await own.monthsOfWorker({ userCode: worker })).find(({ ifaId }) => ifaId)!;
      const reply = (await one.app.api.user.getAMBItemById(Number(month.ifaId))) as { data: AnyRecord };
      const report = own.withItsState(reply.data, month);
      own.noteReport(report, { userCode: worker });
      return [own.ambReport, report];
    },
  ],
];

async function handed(name: 'homeVisit' | 'cbac', source: import('./pending').PendingSource) {
  const role = Number(one.app.road.acting().user?.roleId);
  const of = kind(name);
  const records = await one.app.pending.pendingRecords(source, of.mode!, { userCode: worker }, role);
  return [of, records[0]] as [RecordKind, AnyRecord];
}

test.each(decidedOn)(
  'an approver first reads again what was corrected since she read it: a %s',
  async (...given) => {
    const [, table, correction, open] = given;
    await one.signIn(sathi);
    one.app.road.actFor({ userCode: worker });
    const [of, record] = await open();
    const rows: AnyRecord[] = await one.desk().demo(`records?kind=${table}`);
    const there = rows.find(({ id }) => id === record.id)!;
    Object.assign(there, correction);
    await one.desk().demo('records', { kind: table, rows });
    one.later(601_000);
    const press = () => one.app.road.decide(of, record, { choice: 'approve', reason: '' });
    expect(await press()).toMatchObject({ message: expect.stringContaining('has been changed since') });
    expect((await onServer(table, worker)).find(({ id }) => id === record.id)).toEqual(there);
    // Her list shows it anew by now.
    expect(await press()).not.toMatchObject({ message: expect.stringContaining('has been changed since') });
  },
);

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
