// Decisions whose approver has changed the record herself, whose answer is lost, or whose record does not come.
import { reachServer } from '../../testing/line';
import { testPhone } from '../../testing/testPhone';

import type { AnyRecord } from './kinds';

jest.mock('@/base/log');

const [worker, sathi, villageWorker, herSathi] = ['61000003', '51000002', '61000001', '51000001'];
const one = testPhone(() => ({
  ...jest.requireActual<typeof import('@/features/immunisation/saving')>('@/features/immunisation/saving'),
  ...jest.requireActual<typeof import('@/features/immunisation/vaccination')>(
    '@/features/immunisation/vaccination',
  ),
  ...jest.requireActual<typeof import('@/features/plans/decisions')>('@/features/plans/decisions'),
  ...jest.requireActual<typeof import('@/features/plans/kinds')>('@/features/plans/kinds'),
  ...jest.requireActual<typeof import('@/features/profile/opening')>('@/features/profile/opening'),
  ...jest.requireActual<typeof import('@/features/profile/ruralForm')>('@/features/profile/ruralForm'),
  ...jest.requireActual<typeof import('./shown')>('./shown'),
}));
const { kind, goesWrong, onServer, own } = one;
const approve = { choice: 'approve', reason: '' } as const;
const changed = 'has been changed since you opened it';

/** What the app tells her a minute after a decision without an answer. */
function toldLater() {
  const looks: (() => Promise<string | undefined>)[] = [];
  one.app.events.subscribe('LOOK_LATER', (look) => void looks.push(look));
  return async () => {
    one.later();
    return (await Promise.all(looks.map((look) => look()))).join();
  };
}

/** Her Korvel Sathi opens a worker's profile, and corrects one field in it. */
async function openProfile() {
  await one.signIn(sathi);
  const reply = (await one.app.api.user.getProfileById(worker)) as AnyRecord;
  const opened = await own.newestProfile(kind('profile'), reply.data as never);
  const typed = { ...own.startOfProfile(opened), motherName: 'Sonbai' };
  return () =>
    one.app.road.decide(kind('profile'), opened, approve, { saveFirst: () => true }, typed as never);
}

describe('what she has changed herself is no news to her', () => {
  // She does what the app says, reads that somebody has changed the profile, and the form closes: it was she.
  test('a profile, where her decision got lost behind the save ahead of it, is decided on at the next press', async () => {
    const decide = await openProfile();
    const told = toldLater();
    await goesWrong('sendProfileApproval', 'cut');
    await decide();
    expect(await told()).toContain('still waits for it');
    expect((await decide()).message).not.toContain(changed);
  });

  // The list in the hub lets her correct a date and approve the child beside it: each time she has to read it twice.
  test('a child, whose vaccine she has given another date in the list of the hub', async () => {
    await one.signIn(herSathi);
    one.app.road.actFor({ userCode: villageWorker });
    const of = kind('childVaccination');
    const { fromKind, pendingRecords } = one.app.pending;
    const handed = await pendingRecords(fromKind(of), of.mode!, { userCode: villageWorker }, 5);
    const record = handed.find((child) => (child as AnyRecord).vaccinList) as AnyRecord;
    const [given] = record.vaccinList as [AnyRecord];
    const date = '2026-01-05';
    const saved = await own.saveDate(record as never, given as never, date, one.app.road.openEditor());
    expect(saved).toMatchObject({ state: 'sent' });
    const shown = { ...own.redated(record as never, given as never, date), ...saved.record };
    expect((await one.app.road.decide(of, shown, approve)).message).not.toContain(changed);
  });
});

describe('a decision that has arrived is not said to be missing', () => {
  // The block's supervisor reads that the whole month still waits, and decides again on what is decided.
  test('on all days of a plan at once', async () => {
    await one.signIn('41000001');
    const { apr, wholeBlock, getAprApprovalData, shownOfAll, allIn, rowsIn, decideAll } = own;
    const { load } = getAprApprovalData(apr.mode!, wholeBlock);
    const months = (await load()) as object[] as AnyRecord[];
    const waiting = (month: AnyRecord) =>
      rowsIn(month, 'aprTaskNewList').filter(({ approvedLevelId }) => Number(approvedLevelId) < 8);
    const month = months.find((plan) => waiting(plan).length > 0)!;
    const read = shownOfAll(months, { load })(month);
    const told = toldLater();
    await goesWrong('sendBulkApproval', 'drop');
    const days = waiting(month) as { id: number }[];
    await decideAll(apr, { id: Number(month.id) }, days, true, allIn(read, 'aprTaskNewList'));
    expect(await told()).not.toContain('has not arrived');
  });

  // The server need not tell the level of a profile.
  test('on a profile, where its reading does not tell how far it has come', async () => {
    globalThis.fetch = async (address, options) => {
      const reply = await reachServer(address, options);
      if (!String(address).includes('getProfileById')) return reply;
      const { data, ...rest } = (await reply.json()) as { data: AnyRecord };
      const { approvedLevelId: _level, statusId: _status, ...profile } = data;
      return new Response(JSON.stringify({ ...rest, data: profile }));
    };
    const decide = await openProfile();
    const told = toldLater();
    await goesWrong('sendProfileApproval', 'drop');
    await decide();
    expect(await told()).not.toContain('has not arrived');
  });
});

// The worker's own correction of her father's name is the old one again, and her Sathi reads a success.
test('a profile of which the server gives nothing is neither saved nor decided on', async () => {
  const decide = await openProfile();
  const users: AnyRecord[] = await one.desk().demo('records?kind=users');
  Object.assign(
    users.find(({ userCode }) => userCode === worker)!,
    { fatherName: 'Budhram' },
  );
  await one.desk().demo('records', { kind: 'users', rows: users });
  await goesWrong('getProfileById', 'reply', { body: { status: 'OK', message: 'Success', data: null } });
  await decide();
  expect((await onServer('users', worker))[0]).toMatchObject({ fatherName: 'Budhram' });
});

// She was warned on Monday and left it. On Tuesday she approves, without a word, what nobody has compared.
test('a warning that the server does not tell counts for the record as it was read then, not for days', async () => {
  await one.signIn(sathi);
  one.app.road.actFor({ userCode: worker });
  const of = kind('family');
  const { fromKind, pendingRecords } = one.app.pending;
  const decide = async () => {
    const [record] = await pendingRecords(fromKind(of), of.mode!, { userCode: worker }, 5);
    one.later(601_000);
    await goesWrong('getFamilyListById', 'fail');
    return one.app.road.decide(of, record!, approve);
  };
  const warns = { state: 'refused', message: expect.stringContaining('does not tell just now') };
  expect(await decide()).toMatchObject(warns);
  one.later(24 * 60 * 60_000);
  expect(await decide()).toMatchObject(warns);
});
