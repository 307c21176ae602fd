import { appendFileSync, mkdtempSync, rmSync } from 'node:fs';
import { connect } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { runInThisContext } from 'node:vm';

import { WebSocket } from 'ws';

import { methods } from '@/server/methods';

import { day, type Call } from './calls';
import { phone, type PhoneReply } from './phone';
import { repeatDesk } from './repeats';
import { startDemoServer, type DemoServer } from './server';

type Phone = ReturnType<typeof phone>;

let server: DemoServer;
beforeAll(async () => {
  server = await startDemoServer({ port: 0 });
});
beforeEach(() => phone(server.url).demo('reset', {}));
afterAll(() => server.close());

const signedIn = async (userCode: string, url = server.url): Promise<Phone> => {
  const desk = phone(url);
  await desk.signIn(userCode);
  return desk;
};

const rural = { worker: '61000001', first: '51000001', block: '41000001', beyond: 2, refused: 10 };
const urban = { worker: '62000001', first: '53000001', block: '42000001', beyond: 16, refused: 17 };
const family = { id: 0, modeId: 2, modeName: 'FAMILY_REG', name: 'Phulmati Netam', totalMbrCounts: 3 };

const save = (worker: Phone, userCode: string, body: object = family) =>
  worker.call('user.saveFamilyReg', { query: { userCode }, body });
/** The record that a reply names, as it lies on the server. */
const saved = async (desk: Phone, kind: string, { data }: PhoneReply) =>
  (await desk.demo(`records?kind=${kind}`)).find(({ id }: { id: number }) => id === data.id);
const decide = (
  approver: Phone,
  userCode: string,
  id: number,
  aprStatusId: number,
  aprRemarks = 'BTT Approved',
) =>
  approver.call('user.sendFormApproval', {
    query: { userCode },
    body: { id, modeId: 2, aprRemarks, aprStatusId },
  });

describe('signing in', () => {
  test('counts wrong passwords, locks the account, and lets the supervisor unlock it', async () => {
    const desk = phone(server.url);
    const attempts = [];
    for (let time = 0; time < 5; time++) attempts.push(await desk.attempt('61000001', 'wrong'));
    expect(attempts.map((reply) => reply.data.noOfAttempt)).toEqual([1, 2, 3, 4, 5]);
    expect((await desk.attempt('61000001')).message).toContain('locked');

    const supervisor = await signedIn('51000001');
    const [locked] = (
      await supervisor.call('master.getLockedUsersByUserCode', { query: { userCode: '51000001' } })
    ).data;
    const body = { userModel: [{ roleId: locked.roleId, userId: locked.id }] };
    const stranger = await signedIn('51000002');
    expect((await stranger.call('user.postUpdateUsersByUserCode', { body })).status).toBe(
      'EXPECTATION_FAILED',
    );
    expect((await supervisor.call('user.postUpdateUsersByUserCode', { body })).status).toBe('OK');
    expect((await desk.attempt('61000001')).data.jwt).toEqual(expect.any(String));
  });

  test('takes a captcha once, and only its own answer', async () => {
    const desk = phone(server.url);
    const { captchaId, captchaImg } = (await desk.call('user.captchaImg')).data;
    expect(Buffer.from(captchaImg, 'base64').subarray(1, 4).toString()).toBe('PNG');
    const { answer } = await desk.demo(`captcha?id=${captchaId}`);
    const body = { userCode: '61000001', password: 'not encrypted', captchaId };
    const first = await desk.call('user.signIn', { body: { ...body, captchaAnswer: answer } });
    const second = await desk.call('user.signIn', { body: { ...body, captchaAnswer: answer } });
    expect([first.message, second.message]).toEqual([
      'Invalid user id or password.',
      'The captcha code is wrong.',
    ]);
  });

  test('asks supervisors for a one-time password, three times at most', async () => {
    const desk = phone(server.url);
    const reply = await desk.attempt('51000001');
    expect(reply.data.jwt).toBeUndefined();
    const wrong = [await desk.confirm(reply, 1), await desk.confirm(reply, 1), await desk.confirm(reply, 1)];
    expect(wrong.map(({ message }) => message)).toEqual([
      'Wrong OTP.',
      'Wrong OTP.',
      'OTP expired, Please re-login',
    ]);
    expect((await desk.confirm(reply)).message).toBe('OTP expired, Please re-login');
    expect((await desk.confirm(await desk.attempt('51000001'))).data.jwt).toEqual(expect.any(String));
  });

  test('keeps one session per user, which only she can end', async () => {
    const old = await signedIn('61000001');
    const request = (desk: Phone) => desk.call('user.getFamilyListById', { query: { userCode: '61000001' } });
    const fresh = phone(server.url);
    await fresh.call('user.logout', { body: { userCode: '61000001' } });
    expect((await request(old)).status).toBe('OK');

    const conflict = await fresh.attempt('61000001');
    expect([conflict.status, conflict.data]).toEqual(['CONFLICT', { userCode: '61000001' }]);
    await fresh.signIn('61000001');
    expect([(await request(old)).http, (await request(fresh)).http]).toEqual([401, 200]);
  });

  test('changes and resets passwords', async () => {
    const worker = await signedIn('61000001');
    const change = (userCode: string, resettedBy: string) =>
      worker.call('user.saveResetPassword', { body: { userCode, resettedBy } });
    expect((await change('wrong', 'mahua2026')).messageHn).toBe('पुराना पासवर्ड गलत है।');
    expect((await change('demo1234', 'mahua2026')).status).toBe('OK');
    await worker.signIn('61000001', 'mahua2026');

    const supervisor = await signedIn('51000001');
    const reset = (userCode: string) => supervisor.call('user.doResetPassword', { body: { userCode } });
    expect((await reset('61000003')).status).toBe('EXPECTATION_FAILED');
    expect((await reset('61000001')).status).toBe('OK');
    const { data } = await supervisor.call('user.getNewPassword', { query: { userCode: '61000001' } });
    await worker.signIn('61000001', data);
  });
});

describe.each([
  ['rural', rural],
  ['urban', urban],
])('a record on the %s side', (_, { worker, first, block, beyond, refused }) => {
  test('climbs from level to level, is sent back and corrected', async () => {
    const phones = {
      worker: await signedIn(worker),
      first: await signedIn(first),
      block: await signedIn(block),
    };
    const { id, familyMbrId, statusId, approvedLevelId } = await saved(
      phones.worker,
      'family',
      await save(phones.worker, worker),
    );
    expect([statusId, approvedLevelId, familyMbrId > 0]).toEqual([13, 1, true]);
    const level = async () => {
      const { data } = await phones.worker.call('user.getFamilyListById', { query: { userCode: worker } });
      const record = data.find((one: { id: number }) => one.id === id);
      return [record.approvedLevelId, record.statusId];
    };
    const pending = async (approver: Phone, share: string) => {
      const query = { userCode: worker };
      const { data } = await approver.call('user.getAllServicesListStatusParams', {
        query,
        body: { modes: [2] },
      });
      return data.familyRecords.approvalStatusFamily[share].pending;
    };

    expect((await decide(phones.block, block, id, 14)).message).toBe('Already decided.');
    expect((await decide(phones.first, first, id, 5, ' ')).message).toBe('Give a reason for the rejection.');
    const before = await pending(phones.first, 'ksathi');
    await decide(phones.first, first, id, 5, 'नाम देखें');
    expect(await level()).toEqual([9, 5]);
    expect(await pending(phones.first, 'ksathi')).toBe(before - 1);

    expect((await save(phones.worker, worker, { ...family, id, name: 'Phulmati' })).data.familyMbrId).toBe(
      familyMbrId,
    );
    expect(await level()).toEqual([1, 13]);
    await decide(phones.first, first, id, 14);
    expect(await level()).toEqual([beyond, 13]);
    await decide(phones.block, block, id, 5, 'फिर से देखें');
    expect(await level()).toEqual([refused, 5]);
    await save(phones.worker, worker, { ...family, id });
    await decide(phones.first, first, id, 14);
    expect((await decide(phones.block, block, id, 14)).data).toEqual({ id, approvalLevelState: 'Approved' });
    expect(await level()).toEqual([8, 14]);
  });
});

test('records are seen and changed only by their worker and those above her', async () => {
  const [worker, own, other] = [
    await signedIn('61000001'),
    await signedIn('51000001'),
    await signedIn('51000002'),
  ];
  const query = { userCode: '61000001' };
  const lists = await Promise.all([own, other].map((desk) => desk.call('user.getFamilyListById', { query })));
  expect(lists.map((reply) => reply.status)).toEqual(['OK', 'EXPECTATION_FAILED']);
  const { id } = lists[0]?.data[0];
  expect((await other.call('user.saveFamilyReg', { body: { ...family, id } })).status).toBe(
    'EXPECTATION_FAILED',
  );
  expect((await decide(worker, '61000001', id, 14)).status).toBe('EXPECTATION_FAILED');
  expect((await decide(other, '51000002', id, 14)).status).toBe('EXPECTATION_FAILED');
  expect((await phone(server.url).call('user.getFamilyListById', { query })).http).toBe(401);

  // A record that a supervisor enters stands in the worker's list.
  const body = { ...family, workForUserCode: '61000002', isWorkForOther: true };
  const entered = await saved(own, 'family', await save(own, '51000001', body));
  expect(entered.userCode).toBe('61000002');
});

test('who has left a post reads nothing more, and her password is not that of her successor', async () => {
  const [worker, supervisor] = [await signedIn('61000001'), await signedIn('51000001')];
  const request = () => worker.call('user.getFamilyListById', { query: { userCode: '61000001' } });
  const post = (await worker.call('user.getProfileById', { id: '61000001' })).data;
  expect([(await request()).status, post.mediaFileList.length > 0]).toEqual(['OK', true]);

  const save = (body: object) =>
    supervisor.call('user.createkorvelprofile', { body: { ...post, userId: post.id, ...body } });
  const { message } = await save({ name: 'Vaccant', isVacant: true });
  expect(message).toContain('"New Password"');
  expect((await request()).http).toBe(401);

  await save({ name: 'Rekha Sahu', isVacant: false });
  expect((await phone(server.url).attempt('61000001')).message).toBe('Invalid user id or password.');
  await supervisor.call('user.doResetPassword', { body: { userCode: '61000001' } });
  const { data: password } = await supervisor.call('user.getNewPassword', {
    query: { userCode: '61000001' },
  });
  await worker.signIn('61000001', password);
  expect((await worker.call('user.getProfileById', { id: '61000001' })).data.mediaFileList).toEqual([]);
});

test('a report has a record in the month of its entry, also once it was corrected', async () => {
  const worker = await signedIn('61000001');
  const entered = await save(worker, '61000001', { ...family, entryDate: '2025-06-10T05:00:00.000Z' });
  const correction = { ...family, id: entered.data.id, entryDate: '2025-08-10T05:00:00.000Z' };
  expect(await save(worker, '61000001', correction)).toMatchObject({ status: 'OK' });
  const inMonth = async (monthId: number) => {
    const body = { financialYearIds: [5], monthIds: [monthId] };
    const { data } = await worker.call('user.getFamilyListByIdNew', {
      query: { userCode: '61000001' },
      body,
    });
    return (data as { name: string }[]).map(({ name }) => name);
  };
  expect([await inMonth(6), await inMonth(8)]).toEqual([[family.name], []]);
});

test('a record needs those it names, and their numbers follow it', async () => {
  const worker = await signedIn('61000004');
  const query = { userCode: '61000004' };
  const put = async (method: string, body: object) =>
    worker.call(`user.${method}`, { query, body: { id: 0, ...body } });
  const { familyMbrId } = (await put('saveFamilyReg', family)).data;
  expect((await put('saveEligibleCoupleReg', { modeId: 3, familyMbrId: 12 })).status).toBe(
    'EXPECTATION_FAILED',
  );
  const couple = await saved(
    worker,
    'eligibleCouple',
    await put('saveEligibleCoupleReg', { modeId: 3, familyMbrId, femaleName: 'Phulmati' }),
  );
  const visit = { modeId: 4, ecId: couple.id, visitDate: '2026-01-05' };
  const first = await put('saveEligibleCoupleTrackingReg', visit);
  const second = await put('saveEligibleCoupleTrackingReg', { ...visit, isPregnant: true });
  expect([first.data, second.data]).toEqual([1, 2].map((visitNo) => ({ regNo: couple.regNo, visitNo })));
  expect((await worker.call('user.getEcDetailsById', { id: couple.id })).data.isPregnant).toBe(true);
  expect((await put('saveFamilyReg', { ...family, id: Date.now() })).message).toBe(
    'This record is not on the server.',
  );
});

test('a correction passes on only what it changes: neither an abortion nor a newer number is undone', async () => {
  const worker = await signedIn('61000004');
  const put = async (method: string, body: object) =>
    (await worker.call(`user.${method}`, { query: { userCode: '61000004' }, body: { id: 0, ...body } })).data;
  const one = async (kind: string, test: (row: Record<string, unknown>) => boolean) =>
    (await worker.demo(`records?kind=${kind}`)).find(test);
  const home = { ...family, mobNo: '9876500001' };
  const { id, familyMbrId } = await put('saveFamilyReg', home);
  const head = () => one('familyMember', (member) => member.familyMbrId === familyMbrId);
  await put('saveFamilyMemberReg', { ...(await head()), mobNo: '9876500002' });
  await put('saveFamilyReg', { ...home, id, name: 'Phulmati Markam' });
  expect(await head()).toMatchObject({ name: 'Phulmati Markam', mobNo: '9876500002' });

  await put('saveEligibleCoupleReg', { familyMbrId, femaleName: 'Phulmati' });
  const ecId = (await one('eligibleCouple', (couple) => couple.familyMbrId === familyMbrId)).id;
  await put('savePregnantWomenReg', { ecId, familyMbrId, lmpDate: '2026-01-01' });
  const pwId = (await one('pregnantWoman', (woman) => woman.ecId === ecId)).id;
  const visit = { pwId, ecId, visitDate: '2026-02-01', isAborted: false };
  await put('saveAncReg', visit);
  const first = await one('anc', (report) => report.pwId === pwId);
  await put('saveAncReg', { ...visit, visitDate: '2026-03-01', isAborted: true });
  await put('saveAncReg', { ...visit, id: first.id, visitDate: '2026-02-02' });
  expect(await one('pregnantWoman', (woman) => woman.id === pwId)).toMatchObject({ isAborted: true });
  expect(await one('eligibleCouple', (couple) => couple.id === ecId)).toMatchObject({ isPregnant: false });
});

test('of twins, each is a child of its own, whatever is corrected later', async () => {
  const worker = await signedIn('61000004');
  const query = { userCode: '61000004' };
  const { familyMbrId } = (await save(worker, '61000004')).data;
  const lav = { id: 0, modeId: 8, familyMbrId, childName: 'Lav', dob: '2026-01-05' };
  const kush = { childName2: 'Kush', genderId2: 1, brWeightGram2: 1900, twinList: [{ id: 1 }] };
  const { id } = (await worker.call('user.saveChildBirthReg', { query, body: { ...lav, ...kush } })).data;
  await worker.call('user.saveChildBirthReg', { query, body: { ...lav, ...kush, id } });
  const children = (await worker.call('user.getChildListById', { query })).data;
  expect(children.map((child: Record<string, unknown>) => [child.childName, child.birthType])).toEqual([
    ['Lav', 'Normal'],
    ['Kush', 'High Risk'],
  ]);
});

test('a correction of twins reaches the second child, but only where it says something new of it', async () => {
  const worker = await signedIn('61000004');
  const query = { userCode: '61000004' };
  const put = async (body: object) => (await worker.call('user.saveChildBirthReg', { query, body })).data;
  const { familyMbrId } = (await save(worker, '61000004')).data;
  const lav = { id: 0, familyMbrId, childName: 'Lav', genderId: 1, dob: '2026-01-05' };
  const kush = { childName2: 'Kush', genderId2: 1, brTime2: '09:50', brWeightGram2: 2400, brWeightKg2: 2.4 };
  const twins = { ...lav, ...kush, twinList: [{ id: 1 }] };
  const { id } = await put(twins);
  const second = async () =>
    (await worker.demo('records?kind=birth&userCode=61000004')).find((one: { id: number }) => one.id !== id);

  await put({ ...(await second()), childName: 'Kushal' });
  const light = { brWeightGram2: 1450, brWeightKg2: 1.45 };
  await put({ ...twins, id, ...light, genderId2: null, brTime2: '' });
  const own = { childName: 'Kushal', genderId: 1, brTime: '09:50', brWeightKg: 1.45, isHighRisk: true };
  expect(await second()).toMatchObject(own);
  const dob = '2026-01-04';
  await put({ ...twins, id, ...light, dob, twinList: [{ id: 5, illnessType: 'Jaundice' }] });
  const ill = [{ birthStatusId: 5, illnessType: 'Jaundice' }];
  expect(await second()).toMatchObject({ ...own, dob, birthStatusList: ill });

  // A light child is first visited on its second day, under the id that its plan has for that.
  const childId = (await second()).id;
  const [first] = (await worker.call('user.getChildDetailById', { body: { childId } })).data.hvDays;
  const visit = { id: first.id, childId, visitNo: 1, visitDays: 2 };
  expect((await worker.call('user.saveHomeVisit', { query, body: visit })).status).toBe('OK');
});

test("a child's death closes its case, unless it can be that of two, or was rejected", async () => {
  const [worker, supervisor] = [await signedIn('61000004'), await signedIn('51000002')];
  const query = { userCode: '61000004' };
  const put = async (method: string, body: object) =>
    (await worker.call(`user.${method}`, { query, body: { id: 0, ...body } })).data.id;
  const { familyMbrId } = (await save(worker, '61000004')).data;
  const dob = day(-60);
  for (const childName of ['Lav', 'Kush', 'Baby', 'Baby']) {
    await put('saveChildBirthReg', { familyMbrId, childName, genderId: 1, dob });
  }
  const closed = async () =>
    (await worker.call('user.getChildListById', { query })).data.map(
      ({ isCaseCloser, nextVisit }: { isCaseCloser: boolean; nextVisit: string | null }) =>
        isCaseCloser && nextVisit === null,
    );
  const due = async () => {
    const { data } = await worker.call('user.getVaccinesDueListDetails', { query, body: { vaccineId: 4 } });
    return data[4].map((child: { childName: string }) => child.childName);
  };
  expect([await closed(), await due()]).toEqual([Array(4).fill(false), ['Lav', 'Kush', 'Baby', 'Baby']]);

  const death = { familyMbrId: String(familyMbrId), genderId: 1, dob, deathDate: day(-1), deathTypeId: 3 };
  await put('saveChildDeathReg', { ...death, deceasedName: 'Baby' });
  const id = await put('saveChildDeathReg', { ...death, deceasedName: ' kush' });
  expect([await closed(), await due()]).toEqual([
    [false, true, false, false],
    ['Lav', 'Baby', 'Baby'],
  ]);

  // Her supervisor knows that it was another child.
  const body = { id, modeId: 13, aprStatusId: 5, aprRemarks: 'Kush lives' };
  expect((await supervisor.call('user.sendFormApproval', { query, body })).status).toBe('OK');
  expect(await due()).toHaveLength(4);
  await put('saveChildDeathReg', { ...death, id, deceasedName: 'Lav' });
  expect(await closed()).toEqual([true, false, false, false]);
});

test('a visit is reported as missed before its day, but no later one with it', async () => {
  const worker = await signedIn('61000004');
  const query = { userCode: '61000004' };
  const { familyMbrId } = (await save(worker, '61000004')).data;
  const birth = { id: 0, familyMbrId, childName: 'Lav', genderId: 1, dob: day(-4) };
  const childId = (await worker.call('user.saveChildBirthReg', { query, body: birth })).data.id;
  const plan = async () =>
    (await worker.call('user.getChildDetailById', { body: { childId } })).data.hvDays as {
      id: number;
      visitDays: number;
      visitNo: number;
      isVisitDone: boolean;
      isVisitAllowed: boolean;
    }[];
  const miss = async (visitDays: number) => {
    const { id, visitNo } = (await plan()).find((visit) => visit.visitDays === visitDays)!;
    const body = { id: visitNo === 1 ? id : 0, childId, visitNo, visitDays, isHVMissed: true, hvReasonId: 1 };
    return (await worker.call('user.saveHomeVisit', { query, body })).status;
  };
  expect([await miss(1), await miss(3), await miss(7), await miss(14)]).toEqual([
    'OK',
    'OK',
    'OK',
    'EXPECTATION_FAILED',
  ]);
  const days = await plan();
  expect(days.slice(0, 4).map((visit) => visit.isVisitDone)).toEqual([true, true, true, false]);
  expect(days.filter((visit) => visit.isVisitAllowed)).toEqual([]);
});

test('null in a filter names nothing', async () => {
  const [worker, supervisor] = [await signedIn('61000001'), await signedIn('51000001')];
  const none = [null];
  const families = (body: object) =>
    worker.call('user.getFamilyListByIdNew', { query: { userCode: '61000001' }, body });
  expect((await families({ approvedLevelIds: none, statusIds: none })).data).toHaveLength(8);
  const body = { modes: none, location: { clusterIds: none } };
  const { data } = await supervisor.call('user.getAllServicesListStatusParams', {
    query: { userCode: '51000001' },
    body,
  });
  expect(data.familyRecords.approvalStatusFamily.totalRecords).toBeGreaterThan(8);
});

test('an ABHA number is told to be taken, and whose it is', async () => {
  const worker = await signedIn('61000004');
  const request = () => worker.call('user.getVerifyAbha', { body: { abhaNumber: '91234567890123' } });
  const free = await request();
  const { familyMbrId } = (await save(worker, '61000004', { ...family, abhaNumber: '91234567890123' })).data;
  const taken = await request();
  expect([free.status, free.data?.familyMbrId ?? null]).toEqual(['OK', null]);
  expect(taken).toMatchObject({ status: 'OK', data: { familyMbrId } });
  expect(taken.message).toContain('already registered');
});

test('a claim is paid by the count and the rates of the server, whatever its request says', async () => {
  const worker = await signedIn('61000001');
  const query = { userCode: '61000001' };
  const { data: years } = await worker.call('master.getMasterIncentivesfnyear');
  const period = { fnYearId: years.at(-2).id, monthId: 4 };
  const line = (masterIncentivesId: number, more: object) => ({
    masterIncentivesId,
    sysGenCount: 90,
    sysGenAmt: 9000,
    ...more,
  });
  const body = {
    ...period,
    id: 0,
    incentiveAmount: 99_999,
    incentiveDetails: [
      line(1, { claimedCount: 50, claimedAmount: 5000, isOverridden: true }),
      line(2, { claimedCount: null, claimedAmount: null, isOverridden: false }),
      line(7, { claimedCount: 25, claimedAmount: 2500, isOverridden: true }),
    ],
  };
  const claim = async () =>
    (await worker.demo('records?kind=incentive&userCode=61000001')).find(
      (one: typeof period) => one.fnYearId === period.fnYearId && one.monthId === 4,
    );
  await worker.call('user.saveIncentivesReg', { query, body });
  // Two pregnancies at 100, a delivery at 300, and of her 25 malaria slides the 20 that are paid, at 15.
  expect(await claim()).toMatchObject({ incentiveAmount: 800 });
  const nothing = line(7, { claimedCount: null, claimedAmount: null, isOverridden: true });
  const { id } = await claim();
  await worker.call('user.saveIncentivesReg', { query, body: { ...body, id, incentiveDetails: [nothing] } });
  expect(await claim()).toMatchObject({ incentiveAmount: 0 });
});

test('bad input is refused with a message and harms nothing', async () => {
  const worker = phone(server.url);
  const { jwt } = await worker.signIn('61000001');
  const bodies = ['null', '"text"', '{broken', '[]', '{"id":{"$gt":0},"modeId":2,"villageList":[null]}'];
  const fetch = runInThisContext('fetch') as typeof globalThis.fetch;
  const send = (path: string, body: string) =>
    fetch(`${server.url}/api/user/${path}`, { method: 'POST', body, headers: { Authorization: jwt } });
  for (const body of bodies) {
    for (const method of [
      'saveFamilyReg',
      "saveFamilyReg?userCode=%00'--",
      'sendFormApproval',
      'getKorvelList',
    ]) {
      expect((await send(method, body)).status).toBeLessThan(500);
    }
  }
  for (const odd of ['/%E0%A4%A', '/files/..%2fdata.jsonl', '/api/user/nothing', '//']) {
    expect((await fetch(server.url + odd)).status).toBeLessThan(500);
  }
  expect(
    (await worker.call('user.getFamilyListById', { query: { userCode: '61000001' } })).data,
  ).toHaveLength(8);
});

test('a test can make the next replies go wrong', async () => {
  const worker = await signedIn('61000004');
  const stored = async () => (await worker.demo('records?kind=family&userCode=61000004')).length;
  const attempt = async (fault: object) => {
    await worker.demo('faults', { method: 'saveFamilyReg', ...fault });
    const reply = await save(worker, '61000004').catch(() => undefined);
    return [reply?.http, reply?.status, await stored()];
  };
  expect(await attempt({ kind: 'fail' })).toEqual([500, 500, 0]);
  expect(await attempt({ kind: 'refuse', message: 'No' })).toEqual([200, 'EXPECTATION_FAILED', 0]);
  expect(await attempt({ kind: 'empty' })).toEqual([200, undefined, 0]);
  expect(await attempt({ kind: 'reply', httpStatus: 417, body: 7 })).toEqual([417, undefined, 0]);
  expect(await attempt({ kind: 'cut' })).toEqual([undefined, undefined, 0]);
  expect(await attempt({ kind: 'drop' })).toEqual([undefined, undefined, 1]);
  expect(await attempt({ kind: 'late', delay: 20 })).toEqual([200, 'OK', 2]);
  expect(await attempt({ kind: 'fail', after: 1 })).toEqual([200, 'OK', 3]);
  expect((await save(worker, '61000004')).http).toBe(500);
  expect((await save(worker, '61000004')).status).toBe('OK');
});

test('after a reset a new day of a plan gets the number that it got before', async () => {
  const addDay = async () => {
    const sathi = await signedIn(rural.first);
    const plans = await sathi.demo(`records?kind=apr&userCode=${rural.first}`);
    const plan = plans.at(-1);
    const body = { ...plan, aprTaskList: [...plan.aprTaskList, { id: 0, date: '2031-01-30' }] };
    await sathi.call('user.saveAprReg', { query: { userCode: rural.first }, body });
    return (await sathi.demo('records?kind=apr'))
      .find(({ id }: { id: number }) => id === plan.id)
      .aprTaskList.at(-1).id;
  };
  const first = await addDay();
  await phone(server.url).demo('reset', {});
  expect(await addDay()).toBe(first);
});

test('a save that a browser or a phone repeats by itself is stored once', async () => {
  const own = await startDemoServer({ port: 0, knowsRepeats: true });
  try {
    const worker = await signedIn('61000004', own.url);
    const stored = async () => (await worker.demo('records?kind=family&userCode=61000004')).length;
    const twice = (body: object) =>
      Promise.all([save(worker, '61000004', body), save(worker, '61000004', body)]);

    const timed = { ...family, entryDate: '2026-01-05T09:50:07.123Z' };
    const [first, second] = await twice(timed);
    expect([second, await save(worker, '61000004', timed), await stored()]).toEqual([first, first, 1]);
    // Encrypted anew, it is still the same; entered at another moment, it is not.
    await save(worker, '61000004', { ...timed, encrAadharNo: 'another cipher' });
    expect(await stored()).toBe(1);
    await save(worker, '61000004', { ...timed, entryDate: '2026-01-05T09:50:08.123Z' });
    expect(await stored()).toBe(2);
    // Without a moment, only what comes just the same, and at once, is a repetition.
    await twice({ ...family, entryDate: '2026-01-05' });
    await save(worker, '61000004', { ...family, entryDate: '2026-01-05', tolaName: 'Upper' });
    expect(await stored()).toBe(4);
    // Once she has saved something else, and in a drug stock always, two equal ones are real.
    await save(worker, '61000004', { ...family, entryDate: '2026-01-05' });
    expect(await stored()).toBe(5);
    const entry = { id: 0, type_of_item: 'Medicine', item_name: 'Zinc', distributed_quantity: '14' };
    const give = () =>
      worker.call('user.saveDeliveryDetailsReg', { query: { userCode: '61000004' }, body: entry });
    expect((await give()).data.id).not.toBe((await give()).data.id);

    // She corrects it, and takes that back at once.
    const { id } = (first as { data: { id: number } }).data;
    const tolas = async () => {
      const rows: { id: number; tolaName?: string }[] = await phone(own.url).demo(
        'records?kind=family&userCode=61000004',
      );
      return rows.find((row) => row.id === id)?.tolaName;
    };
    for (const tolaName of ['Upper', 'Lower', 'Upper']) {
      await save(worker, '61000004', { ...family, id, tolaName });
      expect(await tolas()).toBe(tolaName);
    }
    // Signed in again, she signs out again.
    for (let time = 0; time < 2; time += 1) {
      const again = await signedIn('61000004', own.url);
      await again.call('user.logout', { body: { userCode: '61000004' } });
      expect(await again.call('user.getFamilyListById', { query: { userCode: '61000004' } })).toMatchObject({
        http: 401,
      });
    }
  } finally {
    await own.close();
  }
});

test.each([
  ['tells its moment', { id: 0, entryDate: '2026-01-05T09:50:07.123Z' }],
  ['tells none', { id: 0 }],
])('a repeated save that %s waits for the first, while that is still being stored', async (_, body) => {
  const call = { user: { id: 1 }, query: {}, body } as unknown as Call;
  const slowly = jest.fn(async () => {
    await new Promise((resolve) => setTimeout(resolve, 20));
    return { id: 7 };
  });
  const desk = repeatDesk();
  const answers = await Promise.all([1, 2].map(() => desk.once('saveFamilyReg', call, '{}', slowly)));
  expect([answers, slowly.mock.calls.length]).toEqual([[{ id: 7 }, { id: 7 }], 1]);
});

test('data outlives a restart, also one that cut off the last line', async () => {
  const data = mkdtempSync(join(tmpdir(), 'demo-server-'));
  const warned = jest.spyOn(console, 'warn').mockImplementation(() => {});
  try {
    let own = await startDemoServer({ port: 0, data });
    const worker = await signedIn('61000004', own.url);
    const { data: saved } = await save(worker, '61000004');
    await own.close();
    appendFileSync(join(data, 'data.jsonl'), '["family",99999,{"id":999');

    own = await startDemoServer({ port: 0, data });
    const records = await phone(own.url).demo('records?kind=family&userCode=61000004');
    expect(records.map((record: { id: number }) => record.id)).toEqual([saved.id]);
    await own.close();
  } finally {
    warned.mockRestore();
    rmSync(data, { recursive: true });
  }
});

test.each([
  ['a village', '61000001', '51000001'],
  ['a town', '62000001', '53000001'],
])('in %s, a decision reaches the worker: her history, and her open socket', async (_, userCode, sathi) => {
  const [worker, approver] = [await signedIn(userCode), await signedIn(sathi)];
  const { id: userId } = (await worker.call('user.getProfileById', { id: userCode })).data;
  const socket = new WebSocket(`${server.url.replace('http', 'ws')}/korvel-de/notificationstatus`);
  const frames: string[] = [];
  socket.on('message', (data) => frames.push(String(data)));
  const frame = async (count: number) => {
    while (frames.length < count) await new Promise((resolve) => setTimeout(resolve, 5));
    return JSON.parse(frames[count - 1] ?? '').pushNotificationHistory;
  };
  await new Promise((resolve) => socket.on('open', resolve));
  socket.send(JSON.stringify({ name: 'Sunita', userCode, action: 'register', userId: String(userId) }));
  const { count: before } = await frame(1);

  const { data: saved } = await save(worker, userCode);
  const { data } = await decide(approver, sathi, saved.id, 14);
  const { count, approvals } = await frame(2);
  const title = data.approvalLevelState;
  expect([count, approvals[0].modeName, JSON.parse(approvals[0].message).title]).toEqual([
    before + 1,
    'FAMILY_REG',
    title,
  ]);
  // The approver's phone tells of it, too, as a rule: the bell has it already.
  const { fcmToken } = (await approver.call('user.getFcmToken', { query: { userId } })).data;
  await approver.call('user.sendNotification', { body: { title, body: 'Text', tokenList: [fcmToken] } });

  await worker.call('master.updateReadandDelete', {
    body: { id: approvals[0].id, isRead: true, isDeleted: null },
  });
  expect((await frame(3)).count).toBe(before);
  socket.terminate();
});

test.each([
  ['a village', '81000001', '61000001'],
  ['a town', '81000002', '62000001'],
])('in %s, the ANM reaches the worker whose records wait for her', async (_, userCode, worker) => {
  const anm = await signedIn(userCode);
  const { data } = await anm.call('user.getKorvelList', { query: { userCode }, body: { roleIds: [6, 12] } });
  expect(data.map((one: { userCode: string }) => one.userCode)).toContain(worker);
  const waiting = await anm.call('user.getBirthListById', { query: { userCode: worker } });
  expect(waiting.data).toContainEqual(expect.objectContaining({ approvedLevelId: 6 }));
});

test.each([
  ['a village', rural],
  ['a town', urban],
])(
  'in %s, nothing that a supervisor enters for herself waits for her',
  async (_, { first, block, beyond }) => {
    const levelOf = async (userCode: string, method: string, kind: string, body: object) => {
      const desk = await signedIn(userCode);
      await desk.call(`user.${method}`, { query: { userCode }, body });
      return (await desk.demo(`records?kind=${kind}&userCode=${userCode}`)).at(-1).approvedLevelId;
    };
    const stock = { item_name: 'ORS', stock_quantity: '100' };
    expect(await levelOf(first, 'saveDeliveryDetailsReg', 'delivery', stock)).toBe(beyond);
    const month = { year: 2026, monthId: 5, aprTaskList: [{ date: '01-05-2026', advncWorkId: 1 }] };
    expect(await levelOf(block, 'saveAprReg', 'apr', month)).toBe(8);
  },
);

test('who corrects her profile stays at her own place, and hears what was decided on it', async () => {
  const [sathi, block] = [await signedIn('51000001'), await signedIn('41000001')];
  const { data: profile } = await sathi.call('user.getProfileById', { id: '51000001' });
  await sathi.call('user.createkorvelprofile', { body: profile });
  const users: Record<string, unknown>[] = await sathi.demo('records?kind=users');
  expect(users.find(({ userCode }) => userCode === '51000001')).not.toHaveProperty('gpName');

  const rejection = { userCode: '51000001', aprStatusId: 5, aprRemarks: 'Rejected' };
  await block.call('user.sendProfileApproval', { body: rejection });
  const { data } = await sathi.call('master.getPushNotificationData', { query: { userCode: '51000001' } });
  const [{ modeName, message }] = data.approvals;
  // Under a worker's profile, the app would look for it among those of her workers.
  expect([modeName, JSON.parse(message).title]).toEqual(['KORVEL_SATHI_REG', 'Rejected by BAF']);
});

test('a supervisor hears of her month once all of its days were decided on', async () => {
  const [sathi, block] = [await signedIn('51000001'), await signedIn('41000001')];
  const month = (await sathi.demo('records?kind=mpr&userCode=51000001')).at(-1);
  const entries: { id: number; approvedLevelId: number }[] = [
    ...month.mprTaskModelList,
    ...(month.mprAdditionalWorkModelList ?? []),
  ];
  const open = entries.filter(({ approvedLevelId }) => ![8, 10].includes(approvedLevelId));
  const told: number[] = [];
  const decision = { approverRoleId: 4, aprRemarks: 'BTT Approved', aprStatusId: 14 };
  for (const { id } of open) {
    // Additional work has a request of its own. It comes last.
    const [method, its] = month.mprTaskModelList.some((task: { id: number }) => task.id === id)
      ? ['user.sendFormApproval', { id, modeId: 23 }]
      : ['user.saveMprAdditionalWork', { ids: [id] }];
    await block.call(method, { query: { userCode: '51000001' }, body: { ...its, ...decision } });
    const { data } = await sathi.call('master.getPushNotificationData', { query: { userCode: '51000001' } });
    told.push(data?.count ?? 0);
  }
  expect(told).toEqual([...open.slice(1).map(() => 0), 1]);
});

test('a file is kept with its record and served', async () => {
  const worker = await signedIn('61000001');
  const query = { userCode: '61000001' };
  const [meeting] = (await worker.call('user.getMaaListById', { query })).data;
  const NodeFormData = runInThisContext('FormData') as typeof FormData;
  const form = new NodeFormData();
  for (const [field, value] of Object.entries({ modeId: 50, mimeType: 'image/png', id: meeting.id })) {
    form.append(field, String(value));
  }
  form.append('file', new (runInThisContext('Blob') as typeof Blob)(['photo']) as unknown as string);
  expect((await worker.call('user.postMaaFilesUpload', { query, form })).status).toBe('OK');
  const { documentPath } = (await worker.call('user.getMaaItemById', { id: meeting.id })).data;
  const fetch = runInThisContext('fetch') as typeof globalThis.fetch;
  expect(await (await fetch(`${server.url}/api${documentPath}`)).text()).toBe('photo');
});

test.each([
  // Chrome, Edge, Firefox, and what does not say its name
  ['credentialless', 'AppleWebKit/537.36 (KHTML, like Gecko) Chrome/131.0.0.0 Mobile Safari/537.36'],
  ['credentialless', 'AppleWebKit/537.36 (KHTML, like Gecko) Chrome/131.0.0.0 Safari/537.36 Edg/131.0.0.0'],
  ['credentialless', '(X11; Linux x86_64; rv:140.0) Gecko/20100101 Firefox/140.0'],
  ['credentialless', ''],
  // Safari, Chrome on an iPhone, Firefox on Android, and the last one for Windows 7
  ['require-corp', 'AppleWebKit/605.1.15 (KHTML, like Gecko) Version/18.5 Safari/605.1.15'],
  ['require-corp', 'AppleWebKit/605.1.15 (KHTML, like Gecko) CriOS/131.0 Mobile/15E148 Safari/604.1'],
  ['require-corp', '(Android 14; Mobile; rv:140.0) Gecko/140.0 Firefox/140.0'],
  ['require-corp', '(Windows NT 6.1; rv:115.0) Gecko/20100101 Firefox/115.0'],
])('the page is isolated by %s for a browser that calls itself "%s"', async (policy, browser) => {
  const folder = mkdtempSync(join(tmpdir(), 'app-'));
  appendFileSync(join(folder, 'index.html'), 'the app');
  const { url, close } = await startDemoServer({ port: 0, app: folder });
  const fetch = runInThisContext('fetch') as typeof globalThis.fetch;
  const { headers } = await fetch(url, { headers: { 'User-Agent': browser } });
  await close();
  rmSync(folder, { recursive: true });
  expect(headers.get('cross-origin-embedder-policy')).toBe(policy);
  expect(headers.get('cross-origin-opener-policy')).toBe('same-origin');
  expect(headers.get('vary')).toContain('User-Agent');
});

test('a file that is too large gets an answer', async () => {
  const worker = await signedIn('61000001');
  const NodeFormData = runInThisContext('FormData') as typeof FormData;
  const form = new NodeFormData();
  const parts = [new Uint8Array(30 * 1024 * 1024)];
  form.append('file', new (runInThisContext('Blob') as typeof Blob)(parts as never) as unknown as string);
  const { http, body } = await worker.call('user.postMaaFilesUpload', { form });
  expect([http, body]).toEqual([413, expect.objectContaining({ message: 'File Size too large.' })]);
});

test('what it does not have is refused: a list so that nobody takes it for empty', async () => {
  let started: Promise<DemoServer> | undefined;
  jest.isolateModules(() => {
    const { userMethods } = jest.requireActual<{ userMethods: object }>('@/server/methods');
    const both = ['query', 'body'];
    Object.assign(userMethods, { saveWhatNobodyBuilt: both, getWhatNobodyBuilt: both });
    started = jest.requireActual<{ startDemoServer: typeof startDemoServer }>('./server').startDemoServer({
      port: 0,
    });
  });
  const own = await started!;
  const { jwt } = await phone(own.url).signIn('61000001');
  const fetch = runInThisContext('fetch') as typeof globalThis.fetch;
  const ask = async (method: string) => {
    const address = `${own.url}/api/user/${method}?userCode=61000001`;
    const reply = await fetch(address, {
      method: 'POST',
      body: '{"id":0}',
      headers: { Authorization: jwt },
    });
    return [reply.status, await reply.json()];
  };
  const answers = [await ask('saveWhatNobodyBuilt'), await ask('getWhatNobodyBuilt')];
  await own.close();
  expect(answers).toEqual([
    [200, expect.objectContaining({ status: 'EXPECTATION_FAILED' })],
    [403, { message: expect.any(String), messageHn: expect.any(String) }],
  ]);
});

test('every method answers in the shape of a reply, and what it lists is not empty', async () => {
  const worker = await signedIn('61000001');
  const silent: string[] = [];
  const empty: string[] = [];
  for (const [group, table] of Object.entries(methods)) {
    for (const name of Object.keys(table)) {
      if (name === 'logout' || name === 'signIn') continue;
      const { http, status, data, body } = await worker.call(`${group}.${name}`, {
        query: { userCode: '61000001' },
        id: 1,
      });
      const isReply = name === 'fetchRationCardDetails' ? 'header' in (body as object) : status !== undefined;
      if (http >= 500 || !isReply) silent.push(name);
      if (group === 'master' && Array.isArray(data) && data.length === 0) empty.push(name);
    }
  }
  expect(silent).toEqual([]);
  // Nothing is locked below a worker.
  expect(empty).toEqual(['getLockedUsersByUserCode']);
});

test('a socket to an address that is none does not end the server', async () => {
  const { hostname, port } = new URL(server.url);
  const socket = connect(Number(port), hostname);
  socket.write('GET // HTTP/1.1\r\nHost: x\r\nConnection: Upgrade\r\nUpgrade: websocket\r\n\r\n');
  await new Promise((resolve) => socket.on('close', resolve));
  expect(await phone(server.url).demo('otp')).toHaveProperty('otp');
});
