import type { RecordModeKey } from '@/records/chain';
import type { AnyRecord, RecordKind } from '@/records/kinds';

import { comes } from '../../testing/comes';
import { holdAnswers, reachServer } from '../../testing/line';
import { testPhone } from '../../testing/testPhone';

jest.mock('@/base/log');

const worker = '61000004';
const one = testPhone();
const { offline, goesWrong, onServer, upload } = one;
beforeEach(() => one.signIn(worker));

const ramesh = {
  id: 0,
  name: 'Ramesh',
  mobNo: '9876500001',
  villageId: 4,
  familyMbrId: null,
  encrAadharNo: null,
};
const save: typeof one.app.road.saveRecord = (...given) => one.app.road.saveRecord(...given);
/** What her list shows: each record's name, with * while it is not sent. */
const listed = async (kind: RecordKind = one.kind('family'), field = 'name') =>
  (await one.app.road.listRecords(kind)).map((one) => `${one[field]}${one.sync_status === 0 ? '*' : ''}`);

test('entered without network, corrected, sent: there once, whole, under her name', async () => {
  const family = one.kind('family');
  const kept = await offline(() => save(family, ramesh));
  const next = 'Send it from Sync Data. Otherwise it is sent within 12 hours, if there is network.';
  expect(kept).toMatchObject({ state: 'kept', message: `Offline Record inserted successfully\n${next}` });
  const [opened] = await one.app.road.listRecords(family);
  const corrected = await offline(() => save(family, { ...opened, name: 'Ramesh Sahu' }, opened));
  expect(corrected.message).toBe(`Offline Record Upated successfully\n${next}`);
  expect(await listed()).toEqual(['Ramesh Sahu*']);
  expect(await onServer('family')).toEqual([]);

  expect(await upload()).toEqual({ sent: 1, left: [], stopped: undefined });
  const [there, ...others] = await onServer('family');
  expect(others).toEqual([]);
  expect(there).toMatchObject({ name: 'Ramesh Sahu', mobNo: '9876500001', userCode: worker });
  expect(there).not.toHaveProperty('rowKey');
  expect(await listed()).toEqual(['Ramesh Sahu']);

  // The form that was open all the while still knows the record by its old key.
  await save(family, { ...opened, name: 'Ramesh Netam' }, opened);
  expect((await onServer('family')).map(({ id, name }) => [id, name])).toEqual([[there?.id, 'Ramesh Netam']]);
});

const unanswered = 'The server did not say whether it has the record. It will be checked and sent later.';
const faults: [name: string, kind: string, more: object, arrived: number, reason: string][] = [
  ['the connection drops before the request', 'cut', {}, 0, unanswered],
  ['the connection drops after the server has it', 'drop', {}, 1, unanswered],
  ['the server refuses', 'refuse', { message: 'Mobile number is wrong' }, 0, 'Mobile number is wrong'],
  ['HTTP 500', 'fail', {}, 0, unanswered],
  ['only a message', 'reply', { httpStatus: 500, body: { message: 'Internal error' } }, 0, unanswered],
  ['404', 'reply', { httpStatus: 404, body: { status: 404, message: 'Not Found' } }, 0, 'Not Found'],
  [
    '417',
    'reply',
    { httpStatus: 417, body: { status: 417 } },
    0,
    'Please contact admin. Something went wrong.',
  ],
  [
    'a message alone',
    'reply',
    { httpStatus: 422, body: { message: 'Mobile number is wrong' } },
    0,
    'Mobile number is wrong',
  ],
  ['408', 'reply', { httpStatus: 408, body: { message: 'Too slow' } }, 0, unanswered],
  ['the page of a gateway', 'reply', { httpStatus: 403, body: '<h1>Forbidden</h1>' }, 0, unanswered],
  ['a bare number', 'reply', { httpStatus: 417, body: 0 }, 0, unanswered],
  ['an empty reply', 'empty', { httpStatus: 200 }, 0, unanswered],
  [
    'a page of somebody else',
    'reply',
    { httpStatus: 200, body: '<html>Pay for Wi-Fi</html>' },
    0,
    unanswered,
  ],
];

test.each(faults)(
  'upload, %s: nothing lost, nothing twice, the reason told',
  async (_, kind, more, arrived, reason) => {
    const family = one.kind('family');
    await offline(() => save(family, ramesh));
    await offline(() => save(family, { ...ramesh, name: 'Suresh' }));
    await goesWrong('saveFamilyReg', kind, more);

    expect(await upload()).toMatchObject({
      sent: 1,
      left: [`Family Registration · Ramesh · ${ramesh.mobNo}: ${reason}`],
    });
    expect((await onServer('family')).filter(({ name }) => name === 'Ramesh')).toHaveLength(arrived);
    // The list that came after the upload has shown where the lost one is.
    expect((await listed()).sort()).toEqual(arrived ? ['Ramesh', 'Suresh'] : ['Ramesh*', 'Suresh']);

    one.later();
    expect(await upload()).toEqual({ sent: arrived ? 0 : 1, left: [], stopped: undefined });
    expect((await onServer('family')).map(({ name }) => name).sort()).toEqual(['Ramesh', 'Suresh']);
    expect((await listed()).sort()).toEqual(['Ramesh', 'Suresh']);
  },
);

test.each(faults)('saving online, %s', async (_, kind, more, arrived, reason) => {
  await goesWrong('saveFamilyReg', kind, more);
  const outcome = await save(one.kind('family'), ramesh);
  if (arrived) {
    // The app has looked in the list.
    expect(outcome).toMatchObject({ state: 'sent' });
  } else if (reason === unanswered) {
    expect(outcome).toMatchObject({ state: 'kept', message: expect.stringContaining('The app looks again') });
    expect(await listed()).toEqual(['Ramesh*']);
    one.later();
    expect(await upload()).toMatchObject({ left: [] });
  } else {
    // The form stays open with what was typed, and a second press saves it.
    expect(outcome).toEqual({ state: 'refused', message: reason });
    expect(await listed()).toEqual([]);
    expect(await save(one.kind('family'), ramesh)).toMatchObject({ state: 'sent' });
  }
  expect(await onServer('family')).toHaveLength(1);
  expect(await listed()).toEqual(['Ramesh']);
});

test.each([
  [429, { status: 'ERROR', message: 'Too many' }, 'Too many'],
  [425, '<h1>Too early</h1>', 'We are unable to process your request at this moment.Please try again later'],
])(
  'a server that is too busy, HTTP %i, has nothing: the upload stops, and everything waits',
  async (httpStatus, body, words) => {
    const family = one.kind('family');
    await offline(() => save(family, ramesh));
    await offline(() => save(family, { ...ramesh, name: 'Suresh' }));
    await goesWrong('saveFamilyReg', 'reply', { httpStatus, body, times: 2 });
    expect(await upload()).toEqual({ sent: 0, left: [], stopped: words });
    // Told to try again, she would enter it once more.
    expect(await save(family, { ...ramesh, name: 'Mohan' })).toMatchObject({
      state: 'kept',
      message: expect.stringMatching('inserted successfully\nSend it from Sync Data'),
    });
    // Nobody has to wait until a lost request would have ended.
    expect(await upload()).toEqual({ sent: 3, left: [], stopped: undefined });
  },
);

test('what the server has taken without telling its number stays until a list shows it', async () => {
  const family = one.kind('family');
  await goesWrong('saveFamilyReg', 'reply', { body: { status: 'OK', data: [] } });
  expect(await save(family, ramesh)).toMatchObject({
    state: 'sent',
    message: 'Record inserted successfully',
  });
  // A server's copy for reading may be some seconds behind.
  for (let time = 0; time < 2; time += 1) {
    await one.app.road.refreshList(family);
    expect(await listed()).toEqual(['Ramesh']);
  }
  const other = one.desk();
  await other.signIn(worker);
  const body = { ...ramesh, modeId: 2, modeName: 'FAMILY_REG' };
  await other.call('user.saveFamilyReg', { query: { userCode: worker }, body });
  await one.signIn(worker);
  await one.app.road.refreshList(family);
  const [there] = await onServer('family');
  expect(await one.app.road.listRecords(family)).toMatchObject([{ id: there!.id, name: 'Ramesh' }]);
  expect(await upload()).toEqual({ sent: 0, left: [], stopped: undefined });
});

test('what she has decided to leave is not said to have failed, and goes once she wants it sent again', async () => {
  const assessment = one.kind('assessment');
  const figures = { id: 0, fromDate: '01-12-2026', toDate: '07-12-2026', assessmentDetailsList: [] };
  await goesWrong('saveAssessmentReg', 'cut');
  await save(assessment, figures);
  one.later();
  expect((await upload()).left).toEqual([expect.stringContaining('no list to look in')]);
  const [row] = await one.app.stored.unsentRows(assessment, worker);
  await one.app.road.confirmArrived(assessment, row!.rowKey, worker);
  expect(await upload()).toMatchObject({ sent: 0, left: [] });
  await one.app.attempts.sendAgain(assessment, row!.rowKey, worker);
  expect(await upload()).toMatchObject({ sent: 1, left: [] });
});

test('signed in elsewhere meanwhile: the upload stops, and everything waits', async () => {
  await offline(() => save(one.kind('family'), ramesh));
  await offline(() => save(one.kind('family'), { ...ramesh, name: 'Suresh' }));
  await one.app.session.setJwtToken(JSON.stringify('an old token'));
  const stopped = 'Another User Logged In Another Device';
  expect(await upload()).toEqual({ sent: 0, left: [], stopped });
  expect(await save(one.kind('family'), { ...ramesh, name: 'Mohan' })).toMatchObject({ state: 'kept' });

  await one.signIn(worker);
  expect(await upload()).toMatchObject({ sent: 3, left: [] });
  expect(await onServer('family')).toHaveLength(3);
});

test('the app is killed after the server has the record and before the phone knows: it is found, not sent again', async () => {
  await offline(() => save(one.kind('family'), ramesh));
  let bury = () => {};
  const died = new Promise<void>((resolve) => {
    globalThis.fetch = async (...request) => {
      const reply = await reachServer(...request);
      if (!String(request[0]).includes('saveFamilyReg')) return reply;
      resolve();
      return new Promise((_, reject) => (bury = () => reject(new Error('killed'))));
    };
  });
  void upload();
  await died;
  expect(await onServer('family')).toHaveLength(1);

  globalThis.fetch = reachServer;
  await one.start();
  await one.signIn(worker);
  expect(await listed()).toEqual(['Ramesh*']);
  expect(await upload()).toMatchObject({ left: [] });
  expect(await onServer('family')).toHaveLength(1);
  expect(await listed()).toEqual(['Ramesh']);
  bury();
});

test('an edit saved while its record is on the way is not lost and goes to the same record', async () => {
  const family = one.kind('family');
  await offline(() => save(family, ramesh));
  const [opened] = await one.app.road.listRecords(family);
  const { held, come } = holdAnswers(/saveFamilyReg/);
  const sending = upload();
  await comes(() => held[0], 'the request');
  await offline(() => save(family, { ...opened, mobNo: '9876500009' }, opened));
  come();
  await sending;
  expect(await listed()).toEqual(['Ramesh*']);
  expect((await onServer('family')).map(({ mobNo }) => mobNo)).toEqual(['9876500001']);

  await upload();
  expect((await onServer('family')).map(({ mobNo }) => mobNo)).toEqual(['9876500009']);
  expect(await listed()).toEqual(['Ramesh']);
});

test('two uploads and a press on "Save" at the same time send each record once', async () => {
  const family = one.kind('family');
  for (const name of ['Ramesh', 'Suresh', 'Mohan']) await offline(() => save(family, { ...ramesh, name }));
  const [opened] = await one.app.road.listRecords(family);
  await goesWrong('saveFamilyReg', 'late', { delay: 50, times: 9 });
  const again = { ...opened, name: 'Mohan Lal' };
  const [first, second, ...saved] = await Promise.all([
    upload(),
    upload(),
    save(family, again, opened),
    save(family, again, opened),
  ]);
  expect(first).toEqual(second);
  expect(saved[0]).toBe(saved[1]);
  await upload();
  expect((await onServer('family')).map(({ name }) => name).sort()).toEqual([
    'Mohan Lal',
    'Ramesh',
    'Suresh',
  ]);
  expect((await listed()).sort()).toEqual(['Mohan Lal', 'Ramesh', 'Suresh']);
});

test('a row that cannot be read is named and stays; the others go', async () => {
  for (const name of ['Ramesh', 'Suresh']) await offline(() => save(one.kind('family'), { ...ramesh, name }));
  const [broken] = await one.app.stored.unsentRows(one.kind('family'), worker);
  await one.app.store.FamilyRepository.updateRows(broken!.rowKey, { json: '{"id":0,"name":"Ram' });
  expect(await upload()).toMatchObject({
    sent: 1,
    left: ['Family Registration: This record cannot be read.'],
  });
  expect(await one.app.stored.unsentRows(one.kind('family'), worker)).toHaveLength(1);
});

test('a whole household entered without network arrives in its order, each record with the numbers of the one before', async () => {
  const { kind } = one;
  const made = async (name: RecordModeKey, values: AnyRecord) => {
    await save(kind(name), { id: 0, ...values });
    return (await one.app.road.listRecords(kind(name)))[0]!.rowKey;
  };
  await offline(async () => {
    const home = await made('family', ramesh);
    const couple = await made('eligibleCouple', {
      familyMbrId: home,
      femaleName: 'Kamla',
      dob: '1999-01-02',
    });
    await made('ecTracking', { ecId: couple, familyMbrId: home, visitDate: '2026-01-05' });
    await made('ecTracking', { ecId: couple, familyMbrId: home, visitDate: '2026-02-05', isPregnant: true });
    const woman = await made('pregnantWoman', { ecId: couple, familyMbrId: home, lmpDate: '2026-01-10' });
    await made('anc', { pwId: woman, ancDate: '2026-03-01' });
    const child = await made('birth', { familyMbrId: home, ecId: couple, childName: 'Gudiya' });
    await made('childVaccination', { childId: child, familyMbrId: home, ecId: couple });
  });
  // The family is corrected last: it goes first all the same.
  const [home] = await one.app.road.listRecords(kind('family'));
  await offline(() => save(kind('family'), { ...home, name: 'Ramesh Sahu' }, home));
  expect(await upload()).toEqual({ sent: 8, left: [], stopped: undefined });

  const [there] = await onServer('family');
  const [couple] = await onServer('eligibleCouple');
  const [woman] = await onServer('pregnantWoman');
  const [child] = await onServer('birth');
  const of = { familyMbrId: there?.familyMbrId };
  expect(couple).toMatchObject(of);
  const visits = await onServer('ecTracking');
  expect(visits).toMatchObject([
    { ...of, ecId: couple?.id, regNo: couple?.regNo, visitNo: 1, visitDate: '2026-01-05' },
    { ...of, ecId: couple?.id, visitNo: 2, visitDate: '2026-02-05' },
  ]);
  expect(woman).toMatchObject({ ...of, ecId: couple?.id, regNo: couple?.regNo });
  expect(await onServer('anc')).toMatchObject([{ pwId: woman?.id }]);
  expect(child).toMatchObject({ ...of, ecId: couple?.id });
  expect(await onServer('childVaccination')).toMatchObject([{ ...of, childId: child?.id, ecId: couple?.id }]);
  // The server's answers to visits do not tell their ids: the list does.
  expect(await listed(kind('ecTracking'), 'id')).toEqual(visits.map(({ id }) => String(id)).reverse());
});

test('a monthly report and a profile that wait in the older tables are sent, too, once', async () => {
  const { tables, names } = one.app;
  const report = { id: 0, monthId: 3, year: 2026, modeId: 23, mprTaskModelList: [] };
  const row = { name: names.MPR_LIST, updatedOn: 1, sync_status: 0, korvelCode: worker };
  await new tables.MPRListTable().insert({}, { ...row, json: JSON.stringify(report) });
  const fromClock = { ...report, id: Date.UTC(2025, 5), monthId: 4 };
  await new tables.MPRListTable().insert({}, { ...row, json: JSON.stringify(fromClock) });
  await new tables.MPRListTable().insert({}, { ...row, json: '{}', korvelCode: 'somebody else' });
  // The screen and the background come upon it at the same moment.
  const { takeOverOlderRows } = one.app.older;
  await Promise.all([takeOverOlderRows(one.app.all, worker), takeOverOlderRows(one.app.all, worker)]);
  expect(await upload()).toEqual({ sent: 2, left: [], stopped: undefined });
  expect(await upload()).toMatchObject({ sent: 0 });
  for (const month of [3, 4])
    expect((await onServer('mpr')).filter(({ monthId }) => monthId === month)).toHaveLength(1);
});

test('a family member is sent whole, found in her own family, and named by the survey that follows', async () => {
  const [member, survey] = [one.kind('familyMember'), one.kind('homeSurvey')];
  await one.signIn('61000001');
  const [home] = await onServer('family');
  const gudiya = { id: 0, familyId: home?.familyMbrId, name: 'Gudiya', mobNo: '9876500007', genderId: 2 };
  await offline(() => save(member, { ...gudiya, dob: '2011-05-06', aadharNo: '700055000007' }));
  const [{ rowKey }] = (await one.app.road.listRecords(member)) as [{ rowKey: number }];
  await offline(() => save(survey, { id: 0, memberId: rowKey, surveyDate: '2026-02-03' }));
  expect(await upload()).toEqual({ sent: 2, left: [], stopped: undefined });

  const there = (await onServer('familyMember')).filter(({ name }) => name === 'Gudiya');
  expect(there).toMatchObject([{ ...gudiya, id: expect.any(Number), aadharNo: '700055000007' }]);
  expect((await onServer('homeSurvey')).at(-1)).toMatchObject({ memberId: there[0]?.id });
  const held = await one.app.store.FamilyMembersDataRepository.findRows({
    familyId: Number(gudiya.familyId),
  });
  expect(held.filter(({ beneficiaryName }) => beneficiaryName === 'Gudiya')).toMatchObject([
    { uid: there[0]?.id, sync_status: 1 },
  ]);
});

test('what she answers while an upload runs is sent behind it', async () => {
  const add = (name: string) => offline(() => save(one.kind('family'), { ...ramesh, name }));
  const { uploadAll } = one.app.upload;
  await add('First');
  const { held, come } = holdAnswers(/saveFamilyReg/);
  const running = uploadAll(one.app.all, worker);
  await comes(() => held[0], 'the request');
  await add('Second');
  const next = uploadAll(one.app.all, worker, undefined, true);
  come();
  expect([(await running).sent, (await next).sent]).toEqual([1, 1]);
});

// Else nothing that she enters leaves this phone any more.
test.each<[string, (session: typeof one.app.session) => unknown]>([
  ['was cut', ({ saveFailingLists }) => saveFailingLists('{"since":{"Fam')],
  [
    'cannot be read',
    (session) => jest.spyOn(session, 'getFailingLists').mockRejectedValueOnce(new Error('Disk I/O error')),
  ],
  [
    'cannot be written',
    (session) => jest.spyOn(session, 'saveFailingLists').mockRejectedValueOnce(new Error('The disk is full')),
  ],
])('everything goes, though the note of what has failed before %s', async (_, spoil) => {
  for (const name of ['Ramesh', 'Suresh']) await offline(() => save(one.kind('family'), { ...ramesh, name }));
  await spoil(one.app.session);
  expect(await upload()).toMatchObject({ sent: 2, left: [] });
});
