import { comes } from '../../testing/comes';
import { testPhone } from '../../testing/testPhone';

import type { AnyRecord } from './kinds';

jest.mock('@/base/log');

const [worker, supervisor] = ['61000003', '51000002'];
const one = testPhone();
const { kind, goesWrong, onServer } = one;
const deaths = async () =>
  (await onServer('death', worker)).filter(({ deathDate }) => deathDate === '2026-01-03');

let later: (() => Promise<string | undefined>)[];
let notified: number;
beforeEach(async () => {
  await one.signIn(worker);
  await one.app.road.saveRecord(kind('death'), { id: 0, deceasedName: 'Budhram', deathDate: '2026-01-03' });
  await one.whenListed(kind('death'));
  await one.signIn(supervisor);
  one.app.road.actFor({ userCode: worker, userId: 1 });
  later = [];
  one.app.events.subscribe('LOOK_LATER', (look) => void later.push(look));
  notified = 0;
  const { fetch } = globalThis;
  globalThis.fetch = (address, options) => {
    if (String(address).includes('sendNotification')) notified += 1;
    return fetch(address, options);
  };
});

const decide = (record: AnyRecord, choice: 'approve' | 'reject') =>
  one.app.road.decide(kind('death'), record, { choice, reason: 'No certificate' });
const settled = () => new Promise((resolve) => setTimeout(resolve, 300));
/** The worker has been told, and would have been told twice by now. */
async function told() {
  await comes(() => notified > 0, 'the message to the worker');
  await settled();
}

test.each([
  ['approve', 'Record approved successfully', { approvedLevelId: 2 }],
  ['reject', 'Record rejected successfully', { statusId: 5 }],
] as const)(
  'a decision to %s whose answer was lost stands, and the worker is told once',
  async (...given) => {
    const [choice, message, there] = given;
    const [record] = (await deaths()) as [AnyRecord];
    await goesWrong('sendFormApproval', 'drop');
    expect(await decide(record, choice)).toMatchObject({ state: 'sent', message });
    expect(await deaths()).toMatchObject([there]);
    await told();
    expect([notified, later]).toEqual([1, []]);
  },
);

test('the worker reads the verdict also where the answer to it was lost', async () => {
  const titles: unknown[] = [];
  const { fetch } = globalThis;
  globalThis.fetch = (address, options) => {
    if (String(address).includes('sendNotification')) titles.push(JSON.parse(String(options?.body)).title);
    return fetch(address, options);
  };
  const [record] = (await deaths()) as [AnyRecord];
  await goesWrong('sendFormApproval', 'drop');
  await decide(record, 'reject');
  await told();
  expect(titles).toEqual([expect.stringMatching(/Reject/)]);
});

test('one that is found a minute later is told with the record and its worker', async () => {
  one.app.road.actFor({ userCode: worker, userId: 1, name: 'Sita Bai' });
  const [record] = (await deaths()) as [AnyRecord];
  await goesWrong('sendFormApproval', 'drop');
  await goesWrong('getDeathListById', 'cut');
  expect(await decide(record, 'approve')).toMatchObject({ state: 'refused' });
  expect(await later[0]?.()).toBe('Death Registration · Budhram (Sita Bai): Record approved successfully');
});

test('one that did not arrive is reported so after a minute, and nobody is told of it', async () => {
  const [record] = (await deaths()) as [AnyRecord];
  // She presses twice, and both get lost.
  await goesWrong('sendFormApproval', 'cut', { times: 2 });
  for (let press = 0; press < 2; press += 1) {
    expect(await decide(record, 'approve')).toMatchObject({
      state: 'refused',
      message: expect.stringContaining('looks again in a minute'),
    });
  }
  expect(await later[0]?.()).toBe(
    'Your decision has not arrived: Death Registration · Budhram still waits for it.',
  );
  await settled();
  expect(notified).toBe(0);

  // By the next look she has rejected it on another phone.
  const other = one.desk();
  await other.signIn(supervisor);
  const body = { id: record.id, modeId: record.modeId, aprStatusId: 5, aprRemarks: 'Twice' };
  const reply = await other.call('user.sendFormApproval', { query: { userCode: supervisor }, body });
  expect(reply).toMatchObject({ status: 'OK' });
  expect(await later[0]?.()).toContain('The list is read again');
  await one.signIn(supervisor);
  expect(await later[0]?.()).toBe('Death Registration · Budhram has been rejected since you opened it.');
  expect(await later[1]?.()).toBeUndefined();
  await settled();
  expect(notified).toBe(0);
});

test.each([
  ['approved', 14],
  ['rejected', 5],
])('a record that somebody else has %s first is not said to wait still', async (fate, code) => {
  const [record] = (await deaths()) as [AnyRecord];
  const other = one.desk();
  other.keep(String(one.app.road.acting().user?.jwt));
  const body = { id: record.id, modeId: record.modeId, aprStatusId: code, aprRemarks: 'First' };
  expect(await other.call('user.sendFormApproval', { body })).toMatchObject({ status: 'OK' });
  const readAnew = new Promise<void>((come) => one.app.events.subscribe('SERVER_CHANGED', () => come()));
  expect(await decide(record, 'reject')).toMatchObject({ message: 'Already decided.' });
  await readAnew;
  await goesWrong('sendFormApproval', 'cut');
  expect(await decide(record, 'reject')).toMatchObject({ state: 'refused' });
  expect(await later[0]?.()).toBe(`Death Registration · Budhram has been ${fate} since you opened it.`);
});

test('what the Korvel Sathi approves after a lost answer is not taken for the decision of the block', async () => {
  await one.signIn('41000001');
  one.app.road.actFor({ userCode: worker, userId: 1 });
  const [record] = (await deaths()) as [AnyRecord];
  await goesWrong('sendFormApproval', 'cut');
  await goesWrong('getDeathListById', 'cut');
  expect(await decide(record, 'approve')).toMatchObject({ state: 'refused' });
  await one.there('death', record.id, { approvedLevelId: 2 });
  expect(await later[0]?.()).toContain('still waits for it');
  await settled();
  expect(notified).toBe(0);
});

test('a rejection that the worker has answered by a correction is not said to have failed', async () => {
  const [record] = (await deaths()) as [AnyRecord];
  await goesWrong('sendFormApproval', 'drop');
  await goesWrong('getDeathListById', 'cut');
  expect(await decide(record, 'reject')).toMatchObject({ state: 'refused' });
  const answers = one.desk();
  await answers.signIn(worker);
  const query = { userCode: worker };
  const body = { id: record.id, deceasedName: 'Budhram Sahu' };
  expect(await answers.call('user.saveChildDeathReg', { query, body })).toMatchObject({ status: 'OK' });
  expect(await later[0]?.()).toBe(
    'Death Registration · Budhram has been changed since you opened it. Please read it again, and then decide.',
  );
});

test.each([
  'its list came seconds before',
  'its list has come since',
  'its list is old',
  'her last decision went unanswered',
])('a correction that the approver has not seen is not decided on, where %s', async (why) => {
  const { fromKind, pendingRecords } = one.app.pending;
  const role = Number(one.app.road.acting().user?.roleId);
  const handed = await pendingRecords(
    fromKind(kind('death')),
    kind('death').mode!,
    { userCode: worker },
    role,
  );
  const [{ id } = {}] = await deaths();
  const opened = (handed as AnyRecord[]).find((record) => record.id === id)!;
  if (why.includes('unanswered')) {
    await goesWrong('sendFormApproval', 'cut');
    await goesWrong('getDeathListById', 'cut');
    expect(await decide(opened, 'approve')).toMatchObject({ state: 'refused' });
  }
  const other = one.desk();
  await other.signIn(worker);
  const body = { ...(await deaths())[0], deceasedName: 'Somaru' };
  await other.call('user.saveChildDeathReg', { query: { userCode: worker }, body });
  if (why.includes('has come')) await one.app.road.refreshList(kind('death'), worker);
  if (why.includes('old')) one.later(601_000);
  expect(await decide(opened, 'approve')).toMatchObject({
    message: expect.stringContaining('has been changed since you opened it'),
  });
  expect(await deaths()).toMatchObject([{ approvedLevelId: 1 }]);
  // Her list shows it anew by now.
  expect(await decide(opened, 'approve')).toMatchObject({ message: 'Record approved successfully' });
});

test('a decision on a profile that no list of hers holds is found at the server', async () => {
  const block = '41000001';
  await one.signIn(block);
  const [profile] = (await onServer('users', worker)) as [AnyRecord];
  await one.app.road.refreshList(kind('profile'), block);
  await one.app.stored.replaceServerCopies(
    kind('profile'),
    null,
    [{ id: Number(profile.id), json: JSON.stringify(profile), userCode: block }],
    Date.now(),
  );
  await goesWrong('sendProfileApproval', 'drop');
  const decision = { choice: 'reject', reason: 'Wrong photo' } as const;
  expect(await one.app.road.decide(kind('profile'), profile, decision)).toMatchObject({ state: 'sent' });
  expect(later).toEqual([]);
});
