import { setTimeout } from 'node:timers/promises';

import type { AnyRecord, RecordKind } from '@/records/kinds';

import { gaveUp, isSave, reachServer } from '../../testing/line';
import { testPhone } from '../../testing/testPhone';

jest.mock('@/base/log');

const [worker, supervisor, block] = ['61000003', '51000002', '41000001'];
const one = testPhone();
const { kind, offline, goesWrong, onServer, upload } = one;

/** The methods that the app has called. */
let requested: string[];
/** What went with the calls that save. */
let saved: [method: string, body: AnyRecord][];
const times = (method: string) => requested.filter((name) => name === method).length;
beforeEach(async () => {
  await one.signIn(worker);
  await one.app.road.refreshList(kind('family'));
  [requested, saved] = [[], []];
  globalThis.fetch = (address, options) => {
    const method = /\/(\w+)\?/.exec(String(address))?.[1] ?? '';
    requested.push(method);
    if (isSave(address)) saved.push([method, JSON.parse(String(options?.body)) as AnyRecord]);
    return reachServer(address, options);
  };
});

const save: typeof one.app.road.saveRecord = (...given) => one.app.road.saveRecord(...given);
const first = async (of: RecordKind) => (await one.app.road.listRecords(of))[0]!;
const ramesh = { id: 0, name: 'Ramesh', mobNo: '9876500001', villageId: 4, tolaName: 'Upper' };
const families = async () =>
  (await onServer('family', worker)).filter(({ mobNo }) => String(mobNo).startsWith('98765000'));
const tolas = async () => (await families()).map(({ tolaName }) => tolaName).sort();
const doubt = [expect.stringContaining('It may be in your list already')];
const unanswered = [expect.stringContaining('It will be checked and sent later')];

/** Somebody else saves or decides, on another phone. */
async function elsewhere(userCode: string, method: string, body: AnyRecord) {
  const other = one.desk();
  await other.signIn(userCode);
  const reply = await other.call(`user.${method}`, { query: { userCode }, body });
  expect(reply.status).toBe('OK');
}
const correct = (body: AnyRecord) =>
  elsewhere(supervisor, 'saveFamilyReg', { ...body, workForUserCode: worker });

/** A record that the server has, as her list shows it. */
async function sent(of: RecordKind, values: AnyRecord) {
  await save(of, values);
  await one.app.road.refreshList(of);
  return first(of);
}

describe('a new record whose answer was lost', () => {
  test.each([
    ['differs', 'Lower', undefined],
    ['is just the same', 'Upper', undefined],
    ['lost its answer, too', 'Lower', 'drop'],
  ])('is not taken for a second household of that name which %s', async (_, tolaName, fault) => {
    await offline(() => save(kind('family'), ramesh));
    await offline(() => save(kind('family'), { ...ramesh, tolaName }));
    await goesWrong('saveFamilyReg', 'cut');
    if (fault) await goesWrong('saveFamilyReg', fault);
    await upload();
    one.later();
    expect(await upload()).toMatchObject({ left: [] });
    expect(await tolas()).toEqual([tolaName, 'Upper']);
  });

  test.each([
    ['was left blank', { tolaName: '' }, { tolaName: 'Lower' }],
    ['said no', { isBpl: false }, { isBpl: true }],
  ])('is not taken for a namesake that says more where it %s', async (_, less, more) => {
    await offline(() => save(kind('family'), { ...ramesh, ...less }));
    await offline(() => save(kind('family'), { ...ramesh, ...more }));
    await goesWrong('saveFamilyReg', 'cut');
    await goesWrong('saveFamilyReg', 'drop');
    await upload();
    one.later();
    expect(await upload()).toMatchObject({ left: [] });
    expect(await families()).toMatchObject([more, less]);
  });

  test('is not lost when she finds the same household in her list for two records', async () => {
    await offline(() => save(kind('family'), ramesh));
    await offline(() => save(kind('family'), { ...ramesh, tolaName: 'Lower' }));
    await goesWrong('saveFamilyReg', 'drop');
    await goesWrong('saveFamilyReg', 'cut');
    await upload();
    await correct({ ...(await families())[0], tolaName: 'Middle' });
    one.later();
    expect((await upload()).left).toEqual([...doubt, ...doubt]);
    for (const { rowKey } of await one.app.stored.unsentRows(kind('family'), worker)) {
      await one.app.road.confirmArrived(kind('family'), rowKey, worker);
    }
    expect(await upload()).toMatchObject({ sent: 1, left: [] });
    expect(await tolas()).toEqual(['Lower', 'Middle']);
  });

  test('is not taken for the plan of it, which the server lists before she has filled it in', async () => {
    const { familyMbrId } = (await onServer('family'))[0]!;
    await save(kind('birth'), { id: 0, familyMbrId, childName: 'Chhaya', dob: '2026-01-02' });
    const plan = (await onServer('homeVisit')).at(-1)!;
    const body = { status: 'OK', data: [plan] };
    await goesWrong('getHomeVisitListByChildId', 'reply', { body, times: 2 });
    await goesWrong('saveHomeVisit', 'cut');
    const { id, childId, visitDays } = plan;
    const missed = { id, childId, visitDays, isHVMissed: true, reasonId: 2, homeVisitDetails: [] };
    expect(await save(kind('homeVisit'), missed)).toMatchObject({ state: 'kept' });
    one.later();
    expect(await upload()).toMatchObject({ sent: 1, left: [] });
    expect((await onServer('homeVisit')).at(-1)).toMatchObject({ id, isHVMissed: true });
  });

  test('is a doubt where a namesake came from elsewhere, and is sent when she says so', async () => {
    await goesWrong('saveFamilyReg', 'cut');
    await save(kind('family'), ramesh);
    await correct({ ...ramesh, tolaName: 'Lower' });
    expect(await upload()).toMatchObject({ sent: 0, left: doubt });
    await one.app.attempts.sendAgain(kind('family'), (await first(kind('family'))).rowKey, worker);
    expect(await upload()).toMatchObject({ sent: 0, left: unanswered });
    one.later();
    expect(await upload()).toMatchObject({ sent: 1, left: [] });
    expect(await tolas()).toEqual(['Lower', 'Upper']);
  });

  test('is a doubt where its name was corrected since; once she has found it, its couple follows', async () => {
    await goesWrong('saveFamilyReg', 'drop');
    await goesWrong('getFamilyListById', 'cut');
    await save(kind('family'), ramesh);
    const { rowKey } = await first(kind('family'));
    await offline(() => save(kind('eligibleCouple'), { id: 0, familyMbrId: rowKey, femaleName: 'Kamla' }));
    const [there] = await families();
    await correct({ ...there, name: 'Rameshwar' });
    one.later();
    expect((await upload()).left).toEqual([...doubt, ...doubt]);
    await one.app.road.confirmArrived(kind('family'), rowKey, worker);
    expect(await upload()).toMatchObject({ sent: 1, left: [] });
    expect(await families()).toMatchObject([{ name: 'Rameshwar' }]);
    expect((await onServer('eligibleCouple')).at(-1)).toMatchObject({ familyMbrId: there?.familyMbrId });
  });

  test('is not repeated while the server may be at work on it, also after a restart', async () => {
    await goesWrong('saveFamilyReg', 'reply', { httpStatus: 504, body: { status: 504 } });
    await save(kind('family'), ramesh);
    await one.start();
    await one.signIn(worker);
    expect(await upload()).toMatchObject({ sent: 0, left: unanswered });
    // The server behind the gateway finishes.
    await correct(ramesh);
    expect(await upload()).toMatchObject({ left: [] });
    expect([times('saveFamilyReg'), await tolas()]).toEqual([1, ['Upper']]);
  });

  test.each([
    ['an empty list', 'reply', { body: { status: 'OK', message: 'Success', data: null } }, []],
    ['a refused list', 'refuse', {}, doubt],
  ])('does not wait for good on %s', async (_, fault, more, left) => {
    await goesWrong('saveFamilyReg', 'cut');
    await save(kind('family'), ramesh);
    await goesWrong('getFamilyListById', fault, { ...more, times: 9 });
    one.later();
    expect((await upload()).left).toEqual(left);
    await one.app.attempts.sendAgain(kind('family'), (await first(kind('family')))?.rowKey ?? 0, worker);
    await upload();
    expect(await tolas()).toEqual(['Upper']);
  });
});

describe('a record whose second request was refused, after the answer to the first was lost', () => {
  const { lookForEarlier, discardRecord } = {
    lookForEarlier: (...given: Parameters<typeof one.app.road.lookForEarlier>) =>
      one.app.road.lookForEarlier(...given),
    discardRecord: (rowKey: number) => one.app.road.discardRecord(kind('family'), rowKey, worker, 'refused'),
  };
  const look = async () => lookForEarlier(kind('family'), (await first(kind('family'))).rowKey, worker);

  /** The server does not show its list at first, so she has the record sent again, and the server says no. */
  async function refusedTwice(fault: string) {
    await goesWrong('saveFamilyReg', fault);
    await goesWrong('getFamilyListById', 'refuse', { times: 3 });
    await save(kind('family'), ramesh);
    one.later();
    expect((await upload()).left).toEqual(doubt);
    const { rowKey } = await first(kind('family'));
    await one.app.attempts.sendAgain(kind('family'), rowKey, worker);
    await goesWrong('saveFamilyReg', 'refuse', { message: 'Not this one' });
    expect((await upload()).left).toEqual([expect.stringContaining('Not this one')]);
    return rowKey;
  }

  test('is not deleted where the list shows it', async () => {
    await refusedTwice('drop');
    expect(await one.offline(look)).toBe('notLooked');
    expect(await look()).toBe('arrived');
    expect(await first(kind('family'))).toMatchObject({ name: 'Ramesh', sync_status: 1 });
    expect(await tolas()).toEqual(['Upper']);
  });

  test('can be deleted where the list lacks it', async () => {
    const rowKey = await refusedTwice('cut');
    expect(await look()).toBe('notFound');
    expect(await discardRecord(rowKey)).toBe(true);
    expect(await tolas()).toEqual([]);
  });

  test('is asked about once more where the list shows only now what it may be', async () => {
    await refusedTwice('drop');
    await correct({ ...(await families())[0], name: 'Rameshwar' });
    const read = await first(kind('family'));
    expect(await save(kind('family'), { ...read, mobNo: '9876500002' }, read)).toMatchObject({
      state: 'kept',
      message: expect.stringContaining('It may be in your list already'),
    });
    expect(await tolas()).toEqual(['Upper']);
  });
});

test('of a record that was taken without a number, and that no list shows, nobody says that the line broke', async () => {
  await goesWrong('saveFamilyReg', 'reply', { httpStatus: 200, body: { status: 'OK', data: { id: null } } });
  expect(await save(kind('family'), ramesh)).toMatchObject({ state: 'sent' });
  await one.app.road.refreshList(kind('family'));
  const opened = (await one.app.road.listRecords<AnyRecord>(kind('family'))).find(
    ({ name }) => name === ramesh.name,
  )!;
  one.later();
  const corrected = await save(kind('family'), { ...opened, tolaName: 'Lower' }, opened);
  expect(corrected.message).toContain('The server has taken this record');
});

test('a refusal is forgotten once the record has gone out again', async () => {
  await offline(() => save(kind('family'), ramesh));
  await goesWrong('saveFamilyReg', 'refuse');
  await upload();
  expect(await first(kind('family'))).toHaveProperty('refusal');
  await goesWrong('saveFamilyReg', 'drop');
  await upload();
  expect(await first(kind('family'))).not.toHaveProperty('refusal');
});

describe('an edit that waited', () => {
  test('leaves the pregnancy that a visit has found', async () => {
    const [couple, visit] = [kind('eligibleCouple'), kind('ecTracking')];
    const [home] = await onServer('family');
    const opened = await sent(couple, {
      id: 0,
      familyMbrId: home?.familyMbrId,
      dob: '1999-01-02',
      isPregnant: null,
    });
    await offline(() => save(couple, { ...opened, isPregnant: false, mobNo: '9876500002' }, opened));
    const found = { id: 0, ecId: opened.id, isPregnant: true, workForUserCode: worker };
    await elsewhere(supervisor, 'saveEligibleCoupleTrackingReg', found);
    await one.app.road.refreshList(visit);
    expect(await upload()).toMatchObject({ sent: 1, left: [] });
    expect((await onServer('eligibleCouple')).at(-1)).toMatchObject({
      isPregnant: true,
      mobNo: '9876500002',
    });
  });

  test('keeps a supervisor’s correction, and its own keys and fixed values; the list is fetched once before', async () => {
    const family = kind('family');
    const both = [await sent(family, ramesh), await sent(family, { ...ramesh, name: 'Suresh' })];
    for (const opened of both) {
      await offline(() => save(family, { ...opened, mobNo: '9876500009' }, opened));
    }
    const [there] = await families();
    await correct({ ...there, tolaName: 'Lower', villageId: 5, isWorkForOther: true, houseNo: '7' });
    // A list that comes meanwhile must not hide what she changed.
    await one.app.road.refreshList(family);
    requested = [];
    const request = jest.spyOn(family, 'save');
    await upload();
    expect(requested).toEqual(['getFamilyListById', 'saveFamilyReg', 'saveFamilyReg', 'getFamilyListById']);
    const body = request.mock.calls[0]?.[1];
    expect(body).toMatchObject({
      mobNo: '9876500009',
      tolaName: 'Lower',
      villageId: 5,
      isWorkForOther: false,
    });
    expect(body).not.toHaveProperty('houseNo');
  });

  test('is kept, and she is asked, where the list no longer holds its record', async () => {
    const opened = await sent(kind('family'), ramesh);
    await offline(() => save(kind('family'), { ...opened, tolaName: 'Lower' }, opened));
    one.later();
    await goesWrong('getFamilyListById', 'reply', { body: { status: 'OK', data: [] }, times: 2 });
    expect((await upload()).left).toEqual([expect.stringContaining('does not show this record now')]);
    await one.app.attempts.sendAgain(kind('family'), opened.rowKey, worker);
    expect(await upload()).toMatchObject({ sent: 1, left: [] });
    expect(await tolas()).toEqual(['Lower']);
  });

  test('takes no approval back unless she wants it', async () => {
    const opened = await sent(kind('family'), ramesh);
    await offline(() => save(kind('family'), { ...opened, tolaName: 'Lower' }, opened));
    const approval = { id: opened.id, modeId: opened.modeId, aprStatusId: 14 };
    for (const approver of [supervisor, block]) await elsewhere(approver, 'sendFormApproval', approval);
    expect((await upload()).left).toEqual([expect.stringContaining('approved meanwhile')]);
    expect(await families()).toMatchObject([{ approvedLevelId: 8, tolaName: 'Upper' }]);
    await one.app.attempts.sendAgain(kind('family'), opened.rowKey, worker);
    expect(await upload()).toMatchObject({ sent: 1, left: [] });
    expect(await families()).toMatchObject([{ approvedLevelId: 1, tolaName: 'Lower' }]);
  });

  test('is no longer said to ask her once she has answered, though the server does not', async () => {
    const opened = await sent(kind('family'), ramesh);
    await offline(() => save(kind('family'), { ...opened, tolaName: 'Lower' }, opened));
    const approval = { id: opened.id, modeId: opened.modeId, aprStatusId: 14 };
    await elsewhere(supervisor, 'sendFormApproval', approval);
    await upload();
    await one.app.attempts.sendAgain(kind('family'), opened.rowKey, worker);
    let shown = first(kind('family'));
    expect(await shown).toMatchObject({ refusal: expect.stringContaining('approved meanwhile') });
    const stop = one.app.road.whenRecordsChange(kind('family'), () => (shown = first(kind('family'))));
    await goesWrong('saveFamilyReg', 'reply', { httpStatus: 504, body: { status: 504 } });
    await goesWrong('getFamilyListById', 'cut', { after: 1 });
    await upload();
    stop();
    expect(await shown).toMatchObject({ sync_status: 0 });
    expect(await shown).not.toHaveProperty('refusal');
  });

  test('shows her a rejection that came meanwhile, and each later one, before it goes', async () => {
    const reject = async (aprRemarks: string) => {
      const [{ id, modeId } = {}] = await families();
      await elsewhere(supervisor, 'sendFormApproval', { id, modeId, aprStatusId: 5, aprRemarks });
    };
    const opened = await sent(kind('family'), ramesh);
    await offline(() => save(kind('family'), { ...opened, tolaName: 'Lower' }, opened));
    await reject('Wrong name');
    expect((await upload()).left).toEqual([expect.stringMatching(/rejected meanwhile(.|\n)*Wrong name/)]);
    expect(await families()).toMatchObject([{ statusId: 5, tolaName: 'Upper' }]);

    // She reads it and corrects the record. Then the answer is lost, and it is rejected anew in the same words.
    const read = await first(kind('family'));
    await goesWrong('saveFamilyReg', 'drop');
    await goesWrong('getFamilyListById', 'cut', { after: 1 });
    const corrected = { ...read, name: 'Rameshwar', entryDate: new Date().toISOString() };
    await save(kind('family'), corrected, read);
    expect(await families()).toMatchObject([{ statusId: 13, name: 'Rameshwar', tolaName: 'Lower' }]);
    await reject('Wrong name');
    one.later();
    expect((await upload()).left).toEqual([expect.stringContaining('Wrong name')]);
    await one.app.attempts.sendAgain(kind('family'), opened.rowKey, worker);
    expect(await upload()).toMatchObject({ sent: 1, left: [] });
    expect(await families()).toMatchObject([{ statusId: 13, approvedLevelId: 1 }]);
  });

  test('of a rejected record that she sends as it is has arrived when the rejection is gone', async () => {
    const opened = await sent(kind('family'), ramesh);
    const rejection = { id: opened.id, modeId: opened.modeId, aprStatusId: 5, aprRemarks: 'Check' };
    await elsewhere(supervisor, 'sendFormApproval', rejection);
    await one.app.road.refreshList(kind('family'));
    const read = await first(kind('family'));
    await goesWrong('saveFamilyReg', 'drop');
    expect(await save(kind('family'), read, read)).toMatchObject({ state: 'sent' });
  });

  test('that met a rejection has arrived, though its status reads otherwise by now', async () => {
    const opened = await sent(kind('family'), { ...ramesh, formStatus: 'Pending' });
    await offline(() => save(kind('family'), { ...opened, tolaName: 'Lower' }, opened));
    const rejection = { id: opened.id, modeId: opened.modeId, aprStatusId: 5, aprRemarks: 'Check' };
    await elsewhere(supervisor, 'sendFormApproval', rejection);
    await upload();
    const read = await first(kind('family'));
    await goesWrong('saveFamilyReg', 'drop');
    expect(await save(kind('family'), { ...read, name: 'Rameshwar' }, read)).toMatchObject({ state: 'sent' });
  });

  test('is asked anew where another approval follows the one that she has read of', async () => {
    const opened = await sent(kind('family'), ramesh);
    await offline(() => save(kind('family'), { ...opened, tolaName: 'Lower' }, opened));
    const approval = { id: opened.id, modeId: opened.modeId, aprStatusId: 14 };
    await elsewhere(supervisor, 'sendFormApproval', approval);
    expect((await upload()).left).toEqual([expect.stringContaining('approved meanwhile')]);
    await one.app.attempts.sendAgain(kind('family'), opened.rowKey, worker);
    await elsewhere(block, 'sendFormApproval', approval);
    expect((await upload()).left).toEqual([expect.stringContaining('approved meanwhile')]);
    expect(await families()).toMatchObject([{ approvedLevelId: 8, tolaName: 'Upper' }]);
  });

  test('is not asked about again where the server refuses what she has corrected since', async () => {
    const opened = await sent(kind('family'), ramesh);
    await offline(() => save(kind('family'), { ...opened, tolaName: 'Lower' }, opened));
    await elsewhere(supervisor, 'sendFormApproval', {
      id: opened.id,
      modeId: opened.modeId,
      aprStatusId: 14,
    });
    expect((await upload()).left).toEqual([expect.stringContaining('approved meanwhile')]);
    const read = await first(kind('family'));
    await offline(() => save(kind('family'), { ...read, tolaName: 'Middle' }, read));
    await goesWrong('saveFamilyReg', 'refuse', { message: 'Wrong hamlet', times: 2 });
    expect((await upload()).left).toEqual([expect.stringContaining('Wrong hamlet')]);
    expect((await upload()).left).toEqual([expect.stringContaining('Wrong hamlet')]);
    expect(await upload()).toMatchObject({ sent: 1, left: [] });
  });

  test('of a record that was just made takes no approval back, either', async () => {
    await goesWrong('saveFamilyReg', 'drop');
    await save(kind('family'), ramesh);
    const [there] = await families();
    await elsewhere(supervisor, 'sendFormApproval', { id: there?.id, modeId: 2, aprStatusId: 14 });
    const made = await first(kind('family'));
    await offline(() => save(kind('family'), { ...made, tolaName: 'Lower' }, made));
    one.later();
    expect((await upload()).left).toEqual([expect.stringContaining('approved meanwhile')]);
    expect(await families()).toMatchObject([{ approvedLevelId: 2, tolaName: 'Upper' }]);
  });

  test.each([
    ['village', '51000001'],
    ['town', '62000001'],
  ])('of a rejected committee in a %s begins with the block anew: that is no approval', async (_, user) => {
    await one.signIn(user);
    const committee = kind('vhsnc');
    await one.app.road.refreshList(committee);
    const opened = (await one.app.road.listRecords(committee)).find(({ statusId }) => statusId === 5)!;
    await goesWrong('saveVhsncReg', 'drop');
    await save(committee, { ...opened, presName: 'Asha' }, opened);
    const again = await first(committee);
    await offline(() => save(committee, { ...again, presName: 'Usha' }, again));
    one.later();
    expect(await upload()).toMatchObject({ sent: 1, left: [] });
  });

  test.each([
    ['is not sent again when it has arrived', 'Lower', 1],
    ['can be changed back after a lost answer', 'Upper', 2],
  ])('%s', async (_, tolaName, requests) => {
    const opened = await sent(kind('family'), ramesh);
    requested = [];
    await goesWrong('saveFamilyReg', 'drop');
    await goesWrong('getFamilyListById', 'cut');
    await save(kind('family'), { ...opened, tolaName: 'Lower' }, opened);
    const again = await first(kind('family'));
    await offline(() => save(kind('family'), { ...again, tolaName }, again));
    one.later();
    expect(await upload()).toMatchObject({ sent: 1, left: [] });
    expect([times('saveFamilyReg'), await tolas()]).toEqual([requests, [tolaName]]);
  });

  test('is sent until the server has it, also where the list does not tell what she changed', async () => {
    const family = kind('family');
    const list = family.list!;
    jest.spyOn(family, 'list').mockImplementation(async (...given) => {
      const reply = (await list(...given)) as { data: AnyRecord[] };
      return { ...reply, data: reply.data.map(({ tolaName: _, ...told }) => told) };
    });
    const opened = await sent(family, ramesh);
    await offline(() => save(family, { ...opened, tolaName: 'Lower' }, opened));
    // A supervisor has corrected something else, which the list tells.
    await correct({ ...(await families())[0], villageId: 5 });
    await goesWrong('saveFamilyReg', 'cut');
    await upload();
    one.later();
    expect(await upload()).toMatchObject({ sent: 1, left: [] });
    expect(await families()).toMatchObject([{ tolaName: 'Lower', villageId: 5 }]);

    // One change has arrived without an answer, and the request with a second one was lost.
    const again = await first(family);
    await offline(() => save(family, { ...again, villageId: 4 }, again));
    await goesWrong('saveFamilyReg', 'drop');
    await upload();
    const waiting = await first(family);
    await offline(() => save(family, { ...waiting, tolaName: 'Middle' }, waiting));
    one.later();
    await goesWrong('saveFamilyReg', 'cut');
    await upload();
    one.later();
    expect(await upload()).toMatchObject({ sent: 1, left: [] });
    expect(await families()).toMatchObject([{ tolaName: 'Middle', villageId: 4 }]);
  });

  test('that she takes back after its answer was lost goes out, also where the list is refused', async () => {
    const opened = await sent(kind('family'), ramesh);
    await offline(() => save(kind('family'), { ...opened, tolaName: 'Lower' }, opened));
    await goesWrong('saveFamilyReg', 'drop');
    await upload();
    expect(await tolas()).toEqual(['Lower']);
    await goesWrong('getFamilyListById', 'refuse', { times: 99 });
    const waiting = await first(kind('family'));
    await offline(() => save(kind('family'), { ...waiting, tolaName: 'Upper' }, waiting));
    for (let time = 0; time < 2; time += 1) {
      one.later();
      await upload();
      await one.app.attempts.sendAgain(kind('family'), opened.rowKey, worker);
    }
    one.later();
    await upload();
    expect(await tolas()).toEqual(['Upper']);
  });

  test('is not what a supervisor decides on', async () => {
    const { id } = await sent(kind('family'), ramesh);
    await one.signIn(supervisor);
    one.app.road.actFor({ userCode: worker });
    const opened = await first(kind('family'));
    await offline(() => save(kind('family'), { ...opened, name: 'Changed' }, opened));
    await offline(() => save(kind('family'), { ...ramesh, name: 'New' }));
    const [handed] = await one.app.pending.fromKind(kind('family'))({ userCode: worker });
    expect(handed).toMatchObject({ id, name: 'Ramesh' });
  });
});

test('a value that came while her form was open stays, where the form has only a blank for it', async () => {
  const opened = await sent(kind('family'), ramesh);
  await correct({ ...(await families())[0], houseNo: '7' });
  await one.app.road.refreshList(kind('family'));
  await save(kind('family'), { ...opened, houseNo: null, tolaName: 'Lower' }, opened);
  expect(await families()).toMatchObject([{ houseNo: '7', tolaName: 'Lower' }]);
});

describe('an edit saved with a network, on a list that came long ago', () => {
  function delayLists() {
    const send = globalThis.fetch;
    globalThis.fetch = async (address, options) => {
      const reply = await send(address, options);
      if (String(address).includes('getFamilyListById')) await setTimeout(200);
      return reply;
    };
  }
  async function editOldCopy(meanwhile: (there: AnyRecord) => Promise<unknown>) {
    const opened = await sent(kind('family'), ramesh);
    one.later(15 * 60_000);
    await meanwhile((await families())[0]!);
    const editor = one.app.road.openEditor();
    return () => save(kind('family'), { ...opened, mobNo: '9876500009' }, opened, editor);
  }

  test('keeps a supervisor’s correction; the next edit asks for no list first', async () => {
    const press = await editOldCopy((there) => correct({ ...there, tolaName: 'Lower' }));
    expect(await press()).toMatchObject({ state: 'sent' });
    expect(await families()).toMatchObject([{ mobNo: '9876500009', tolaName: 'Lower' }]);

    await one.app.road.refreshList(kind('family'));
    const opened = await first(kind('family'));
    requested = [];
    await save(kind('family'), { ...opened, name: 'Rameshwar' }, opened);
    expect(requested[0]).toBe('saveFamilyReg');
  });

  test('keeps what somebody else has changed, where the list is still on its way', async () => {
    const opened = await sent(kind('family'), ramesh);
    await correct({ ...(await families())[0], tolaName: 'Lower' });
    one.later(60 * 60_000);
    delayLists();
    void one.app.road.refreshList(kind('family'));
    const press = save(kind('family'), { ...opened, mobNo: '9876500009' }, opened);
    expect(await press).toMatchObject({ state: 'sent' });
    expect(await families()).toMatchObject([{ mobNo: '9876500009', tolaName: 'Lower' }]);
  });

  test('waits for a silent server once, not again for the same list', async () => {
    const opened = await sent(kind('family'), ramesh);
    one.later(60 * 60_000);
    await goesWrong('getFamilyListById', 'reply', { delay: 1500, times: 2 });
    one.app.client.timeLimit.plain = 1000;
    requested = [];
    void one.app.road.refreshList(kind('family'));
    const press = save(kind('family'), { ...opened, mobNo: '9876500009' }, opened);
    expect(await press).toMatchObject({ state: 'kept', message: expect.stringContaining('does not answer') });
    expect(requested).toEqual(['getFamilyListById']);
  });

  test('does not wait for the list that follows the save before it', async () => {
    await sent(kind('family'), ramesh);
    const opened = await sent(kind('family'), { ...ramesh, name: 'Suresh' });
    delayLists();
    await save(kind('family'), { ...ramesh, name: 'Mahesh' });
    const press = save(kind('family'), { ...opened, mobNo: '9876500009' }, opened);
    const list = one.app.road.refreshList(kind('family'));
    expect(await Promise.race([press, list])).toMatchObject({ state: 'sent' });
    await list;
  });

  test('takes an approval back only at the second press', async () => {
    const press = await editOldCopy(({ id, modeId }) =>
      elsewhere(supervisor, 'sendFormApproval', { id, modeId, aprStatusId: 14 }),
    );
    expect(await press()).toEqual({ state: 'refused', message: expect.stringContaining('approved again') });
    expect(await families()).toMatchObject([{ approvedLevelId: 2, mobNo: ramesh.mobNo }]);
    expect(await press()).toMatchObject({ state: 'sent' });
  });

  test.each([
    ['cut', 'kept'],
    ['refuse', 'sent'],
  ])('where the list meets the fault "%s", is %s', async (fault, state) => {
    const press = await editOldCopy(() => goesWrong('getFamilyListById', fault, { times: 9 }));
    expect(await press()).toMatchObject({ state });
  });
});

describe('an edit that was typed while a newer list came', () => {
  test.each([
    ['with a network', 0],
    ['without a network', 1],
  ])('keeps the vaccine that somebody else has given: %s', async (_, waits) => {
    const of = kind('ChildVaccination');
    await one.app.road.refreshList(of);
    const opened = await first(of);
    const there = async () =>
      (await onServer('childVaccination', worker)).find(({ id }) => id === opened.id)!;
    const [bcg, ...others] = (await there()).vaccinList as AnyRecord[];
    const another = { ...bcg, id: 0, vaccineId: 77 };
    await elsewhere(supervisor, 'saveChildVaccinationReg', {
      ...(await there()),
      vaccinList: [bcg, ...others, another],
      workForUserCode: worker,
    });
    await one.app.road.refreshList(of);
    const corrected = { ...bcg, vaccinationDate: '2026-01-01' };
    const press = () =>
      save(of, { ...opened, vaccinList: [corrected, ...others] }, opened, one.app.road.openEditor());
    await (waits ? offline(press) : press());
    if (waits) expect(await upload()).toMatchObject({ sent: 1, left: [] });
    const given = ({ vaccineId, vaccinationDate }: AnyRecord) => [vaccineId, vaccinationDate];
    const list = (await there()).vaccinList as AnyRecord[];
    expect(list.map(given)).toEqual([corrected, ...others, another].map(given));
  });

  test.each([
    ['approved', 14, 'and the list came'],
    ['rejected', 5, 'and the list came'],
    ['approved', 14, 'while her form was open for long'],
  ])('takes no decision back that she has not read: %s (%i), %s', async (decided, aprStatusId, since) => {
    const opened = await sent(kind('family'), ramesh);
    const editor = one.app.road.openEditor();
    const [{ id, modeId } = {}] = await families();
    await elsewhere(supervisor, 'sendFormApproval', { id, modeId, aprStatusId, aprRemarks: 'Wrong house' });
    if (since.includes('list')) await one.app.road.refreshList(kind('family'));
    else one.later(601_000);
    const press = () => save(kind('family'), { ...opened, mobNo: '9876500009' }, opened, editor);
    expect(await press()).toMatchObject({ state: 'refused', message: expect.stringContaining(decided) });
    expect(await families()).toMatchObject([{ mobNo: ramesh.mobNo }]);
    expect(await press()).toMatchObject({ state: 'sent' });
    expect(await families()).toMatchObject([{ mobNo: '9876500009' }]);
  });
});

test.each([false, true])(
  'a record that is numbered and decided on while its form is open is not entered again; needs the network: %s',
  async (needs) => {
    const visits = kind('ecTracking');
    const form = () => ({ ...visits, needsNetwork: () => needs });
    const there = async () =>
      (await onServer('ecTracking', worker)).filter(({ remarks }) => String(remarks).startsWith('Form'));
    await one.app.road.refreshList(visits);
    const list = jest.spyOn(visits, 'list').mockResolvedValue({ message: 'Not now' });
    const { ecId, familyMbrId } = (await onServer('ecTracking', worker))[0]!;
    await save(form(), { id: 0, ecId, familyMbrId, visitDate: '2026-01-02', remarks: 'Form A' });
    const opened = await first(visits);
    expect(opened).toMatchObject({ sync_status: 1 });
    const editor = one.app.road.openEditor();
    const [{ id, modeId } = {}] = await there();
    await elsewhere(supervisor, 'sendFormApproval', { id, modeId, aprStatusId: 14 });
    list.mockRestore();
    await one.app.road.refreshList(visits);
    const press = () => save(form(), { ...opened, remarks: 'Form B' }, opened, editor);
    expect(await press()).toMatchObject({ state: 'refused', message: expect.stringContaining('approved') });
    expect(await press()).toMatchObject({ state: 'sent' });
    expect(await there()).toMatchObject([{ id, remarks: 'Form B' }]);
  },
);

test('a second correction of what only the server lists keeps what another changed after the first', async () => {
  const trainer = '51000001';
  await one.signIn(trainer);
  const training = kind('training');
  const there = async () => (await onServer('training', trainer)).at(-1)!;
  const rename = async (name: string) => {
    const opened = await there();
    const marks = { rowKey: Number(opened.id), sync_status: 1 as const };
    expect(await save(training, { ...opened, name }, { ...opened, ...marks })).toMatchObject({
      state: 'sent',
    });
  };
  await rename('Birju');
  await training.save!({ userCode: trainer }, { ...(await there()), trainingLink: 'https://meet.example' });
  await rename('Parvati');
  expect(await there()).toMatchObject({ name: 'Parvati', trainingLink: 'https://meet.example' });
});

test('each question about what only the server lists is answered once, and costs nothing that another has changed', async () => {
  // Its form cannot be opened again, so that it stays open after a lost answer.
  const cbac = { ...kind('cbac'), form: undefined };
  const there = async () => (await onServer('cbac', worker))[0]!;
  await cbac.save!({ userCode: worker }, await there());
  const opened = await there();
  const { id, modeId } = opened;
  const decide = async (mobNo: string, decision: AnyRecord) => {
    await elsewhere(supervisor, 'saveCbacFamilyReg', {
      ...(await there()),
      mobNo,
      workForUserCode: worker,
    });
    await elsewhere(supervisor, 'sendFormApproval', { id, modeId, ...decision });
  };
  let editor = one.app.road.openEditor();
  const press = () =>
    save(cbac, { ...opened, age: 35 }, { ...opened, rowKey: Number(id), sync_status: 1 }, editor);
  const says = (words: string) => ({ state: 'refused', message: expect.stringContaining(words) });

  await decide('9876500008', { aprStatusId: 5, aprRemarks: 'Ask' });
  expect(await press()).toMatchObject(says('rejected meanwhile'));
  // She leaves the form, and opens the record anew from the same old list.
  editor = one.app.road.openEditor();
  expect(await press()).toMatchObject(says('rejected meanwhile'));
  await decide('9876500009', { aprStatusId: 14 });
  one.later(601_000);
  expect(await press()).toMatchObject(says('approved meanwhile'));
  await goesWrong('saveCbacFamilyReg', 'reply', { httpStatus: 504, body: { status: 504 } });
  expect(await press()).toMatchObject({ isKept: true });
  // The server may still be at work on that request.
  expect(await press()).toMatchObject({ isKept: true });
  one.later();
  expect(await press()).toMatchObject({ state: 'sent' });
  expect(await there()).toMatchObject({ age: 35, mobNo: '9876500009' });
});

test('records go out in the order in which they were entered, also when the clock is set back', async () => {
  await offline(() => save(kind('family'), ramesh));
  one.later(-3_600_000);
  await offline(() => save(kind('family'), { ...ramesh, name: 'Suresh' }));
  await upload();
  expect((await families()).map(({ name }) => name)).toEqual(['Ramesh', 'Suresh']);
});

test('a list that failed before the clock was set back is requested again', async () => {
  await goesWrong('saveFamilyReg', 'reply', { httpStatus: 504, body: { status: 504 } });
  await save(kind('family'), ramesh);
  await goesWrong('getFamilyListById', 'cut', { times: 2 });
  one.later();
  await upload();
  one.later(-3_600_000);
  await upload();
  one.later();
  expect(await upload()).toMatchObject({ sent: 1, left: [] });
});

test('an upload stops at the second request in a row that gets no answer, and asks for no list', async () => {
  for (const name of ['A', 'B', 'C', 'D']) await offline(() => save(kind('family'), { ...ramesh, name }));
  await goesWrong('saveFamilyReg', 'reply', { after: 1, delay: 2500, times: 2 });
  one.app.client.timeLimit.plain = 1500;
  expect(await upload()).toMatchObject({
    sent: 1,
    left: [...unanswered, ...unanswered],
    stopped: expect.stringContaining('The server does not answer'),
  });
  expect(requested).toEqual(['saveFamilyReg', 'saveFamilyReg', 'saveFamilyReg']);
});

test('a line on which nothing gets through is called so, and not a number that cannot be encrypted', async () => {
  const withNumber = { ...ramesh, encrAadharNo: '234567890124' };
  for (const name of ['A', 'B', 'C']) await offline(() => save(kind('family'), { ...withNumber, name }));
  globalThis.fetch = () => Promise.reject(new TypeError('Network request failed'));
  const waits = expect.stringContaining('The server does not answer just now');
  expect(await upload()).toMatchObject({
    sent: 0,
    left: [waits, waits, waits],
    stopped: expect.stringContaining('The server does not answer'),
  });
});

// Where nobody answers for the server, a gateway says so after a while, as does a phone that finds no address.
test.each<[string, () => Promise<Response>]>([
  ['a gateway gives up', gaveUp],
  ['the line breaks', () => Promise.reject(new TypeError('Network request failed'))],
])('an upload stops at the second request in a row on which %s only after a long wait', async (_, end) => {
  for (const name of ['A', 'B', 'C', 'D']) await offline(() => save(kind('family'), { ...ramesh, name }));
  one.app.client.timeLimit.plain = 1200;
  let tries = 0;
  globalThis.fetch = async () => {
    tries += 1;
    await setTimeout(400);
    return end();
  };
  expect(await upload()).toMatchObject({ sent: 0, stopped: expect.stringContaining('does not answer') });
  expect(tries).toBe(2);
});

// Each may take ten minutes.
test('where no record gets through, no photo is tried', async () => {
  for (const name of ['A', 'B']) await offline(() => save(kind('family'), { ...ramesh, name }));
  globalThis.fetch = () => Promise.reject(new TypeError('Network request failed'));
  expect((await one.app.upload.uploadAll(one.app.all, worker)).files).toBeUndefined();
});

test('while the server stays silent on the list of a correction, no photo is tried, also at the second press', async () => {
  const opened = await sent(kind('family'), ramesh);
  await offline(() => save(kind('family'), { ...opened, tolaName: 'Lower' }, opened));
  globalThis.fetch = (_, options) =>
    new Promise((_given, fail) => {
      options!.signal!.addEventListener('abort', () => fail(new Error('Aborted')));
    });
  for (const silence of [300, 4000]) {
    one.app.client.timeLimit.plain = silence;
    expect((await one.app.upload.uploadAll(one.app.all, worker)).files).toBeUndefined();
  }
});

test('a line that breaks for some records lets the others through', async () => {
  for (const name of ['A', 'B', 'C', 'D', 'E'])
    await offline(() => save(kind('family'), { ...ramesh, name }));
  globalThis.fetch = async (address, options) => {
    if (isSave(address) && /"name":"[BCD]"/.test(String(options?.body)))
      throw new TypeError('Network request failed');
    return reachServer(address, options);
  };
  expect(await upload()).toMatchObject({ sent: 2, stopped: undefined });
  expect((await families()).map(({ name }) => name)).toEqual(['A', 'E']);
});

describe('records on which the server is always silent', () => {
  const isSilent = (body: unknown) => /Silent/.test(String(body));

  test('hold up no other, however many there are; what belongs to them waits with them', async () => {
    await one.app.road.refreshList(kind('eligibleCouple'));
    const { linkTo } = one.app.needs;
    const names = ['Silent 1', 'Silent 2', 'Silent 3', 'A', 'Silent 4', 'B', 'Silent 5', 'C'];
    for (const name of names) {
      await offline(() => save(kind('family'), { ...ramesh, name }));
      const family = (await one.app.road.listRecords<AnyRecord>(kind('family'))).find(
        (one) => one.name === name,
      )!;
      const familyMbrId = linkTo(family as never, family.familyMbrId);
      for (const femaleName of ['Gita', 'Sita'])
        await offline(() =>
          save(kind('eligibleCouple'), {
            id: 0,
            familyMbrId,
            femaleName,
            husbandName: name,
            dob: '1999-01-02',
          }),
        );
    }
    const waitInVain = (signal: AbortSignal) =>
      new Promise<never>((_, fail) => signal.addEventListener('abort', () => fail(new Error('Aborted'))));
    const fallSilent = () => {
      one.app.client.timeLimit.plain = 500;
      globalThis.fetch = (address, options) =>
        isSave(address) && isSilent(options?.body)
          ? waitInVain(options!.signal!)
          : reachServer(address, options);
    };
    for (let time = 0; time < 6; time += 1) {
      // The phone is switched off in between.
      if (time === 2) {
        await one.start();
        await one.signIn(worker);
      }
      fallSilent();
      one.later(12 * 3_600_000);
      await upload();
    }
    expect((await families()).map(({ name }) => name)).toEqual(['A', 'B', 'C']);
    const couples = (await onServer('eligibleCouple', worker)).filter(({ husbandName }) =>
      names.includes(String(husbandName)),
    );
    expect(couples.map(({ husbandName }) => husbandName).sort()).toEqual(['A', 'A', 'B', 'B', 'C', 'C']);
    expect(await one.app.upload.waitingRecords(one.app.all, worker)).toHaveLength(15);

    // Once the server hears them, they go with all that belongs to them.
    globalThis.fetch = reachServer;
    one.later(12 * 3_600_000);
    expect(await upload()).toMatchObject({ left: [] });
    expect(await families()).toHaveLength(names.length);
    expect(await one.app.upload.waitingRecords(one.app.all, worker)).toEqual([]);
  });

  test('lists that never come hold up nothing else, however many corrections wait for them', async () => {
    const corrected = ['eligibleCouple', 'death'] as const;
    for (const name of corrected) {
      await one.app.road.refreshList(kind(name));
      for (const record of (await one.app.road.listRecords(kind(name))).slice(0, 4))
        await offline(() => save(kind(name), { ...record, tolaName: 'Lower' } as never, record));
    }
    await offline(() => save(kind('family'), ramesh));
    globalThis.fetch = async (address, options) => {
      if (/get(Ec|Death)ListById/.test(String(address))) throw new TypeError('Network request failed');
      return reachServer(address, options);
    };
    for (let time = 0; time < 2; time += 1) {
      one.later(3_600_000);
      await upload();
    }
    expect(await families()).toHaveLength(1);
  });
});

test('an upload requests a list once more that the line has broken, also where one record alone waits for it', async () => {
  const opened = await sent(kind('family'), ramesh);
  await offline(() => save(kind('family'), { ...opened, tolaName: 'Lower' }, opened));
  await goesWrong('getFamilyListById', 'cut');
  expect(await upload()).toMatchObject({ sent: 1, left: [] });
  expect(await tolas()).toEqual(['Lower']);

  // A line that is dead costs no more than that.
  const again = await first(kind('family'));
  await offline(() => save(kind('family'), { ...again, tolaName: 'Upper' }, again));
  await goesWrong('getFamilyListById', 'cut', { times: 9 });
  requested = [];
  expect(await upload()).toMatchObject({ sent: 0 });
  expect(times('getFamilyListById')).toBe(2);
});

test('corrections go at once where the server answers again that was silent; else they cost one moment', async () => {
  for (const name of ['Ramesh', 'Suresh']) await save(kind('family'), { ...ramesh, name });
  await one.app.road.refreshList(kind('family'));
  const entered = await one.app.road.listRecords<AnyRecord>(kind('family'));
  for (const opened of entered.filter(({ mobNo }) => mobNo === ramesh.mobNo))
    await offline(() => save(kind('family'), { ...opened, tolaName: 'Lower' }, opened));
  const { timeLimit } = one.app.client;
  timeLimit.plain = 500;
  await goesWrong('getFamilyListById', 'late', { delay: 1000 });
  expect(await upload()).toMatchObject({ sent: 0 });

  timeLimit.plain = 6000;
  await goesWrong('getFamilyListById', 'late', { delay: 7000 });
  const startedAt = performance.now();
  expect(await upload()).toMatchObject({ sent: 0 });
  expect(performance.now() - startedAt).toBeLessThan(5900);

  await setTimeout(3500);
  expect(await upload()).toMatchObject({ sent: 2, left: [] });
  expect(await tolas()).toEqual(['Lower', 'Lower']);
});

test('a new visit saved with a network does not wait once more for a silent list of couples', async () => {
  const couple = kind('eligibleCouple');
  await one.app.road.refreshList(couple);
  const { id: ecId, familyMbrId, femaleName }: AnyRecord = await first(couple);
  one.later(601_000);
  await goesWrong('getEcListById', 'late', { delay: 6000, times: 2 });
  const saveVisit = async (visitDate: string, silence: number) => {
    one.app.client.timeLimit.plain = silence;
    const startedAt = performance.now();
    const visit = { id: 0, ecId, familyMbrId, femaleName, visitDate };
    expect(await save(kind('ecTracking'), visit)).toMatchObject({ state: 'sent' });
    return performance.now() - startedAt;
  };
  // Also the visit itself is to be answered within that time.
  await saveVisit('2026-12-01', 1500);
  // It would wait three seconds at most.
  expect(await saveVisit('2026-12-02', 5500)).toBeLessThan(2900);
});

test.each([
  ['has waited', true],
  ['is saved at once', false],
])('a birth that %s has the household of its mother by now, also just after a silence', async (_, waits) => {
  const { refreshList, openEditor } = one.app.road;
  await refreshList(kind('eligibleCouple'));
  const { id: ecId, familyMbrId }: AnyRecord = await first(kind('eligibleCouple'));
  const brought = { ecId, familyMbrId };
  const child = { id: 0, childName: 'Munna', dob: '2026-12-20', ...brought };
  const enter = () => save(kind('birth'), child, undefined, { ...openEditor(), brought });
  if (waits) await offline(enter);
  const home = (await onServer('family')).find((one) => one.familyMbrId !== familyMbrId)!;
  await one.there('eligibleCouple', ecId, { familyMbrId: home.familyMbrId });
  one.later(601_000);
  const { timeLimit } = one.app.client;
  timeLimit.plain = 300;
  await goesWrong('getEcListById', 'late', { delay: 600, times: 2 });
  await refreshList(kind('eligibleCouple'));
  timeLimit.plain = 60_000;
  if (!waits) await enter();
  expect(await upload()).toMatchObject({ left: [] });
  expect((await onServer('birth')).at(-1)).toMatchObject({ ecId, familyMbrId: home.familyMbrId });
});

test('a visit costs the same among few and many, saved and sent', async () => {
  const [couple, visit] = [kind('eligibleCouple'), kind('ecTracking')];
  const [home] = await onServer('family');
  const sql = await one.app.database.read(async (connection) => connection);
  const spies = [jest.spyOn(sql, 'all'), jest.spyOn(sql, 'run')];
  const cost = async (work: () => Promise<unknown>) => {
    for (const spy of spies) spy.mockClear();
    requested = [];
    await work();
    const results = await Promise.all(spies.flatMap(({ mock }) => mock.results.map(({ value }) => value)));
    return { statements: results.length, rows: results.filter(Array.isArray).flat().length };
  };
  const round = async (count: number) => {
    let saving;
    for (let made = 0; made < count; made += 1) {
      await offline(async () => {
        await save(couple, {
          id: 0,
          familyMbrId: home?.familyMbrId,
          femaleName: `K${count}/${made}`,
          dob: '1999-01-02',
        });
        const { rowKey: ecId } = await first(couple);
        saving = await cost(() => save(visit, { id: 0, ecId, visitDate: '2026-02-01', isPregnant: true }));
      });
    }
    const { statements, rows } = await cost(async () => expect((await upload()).sent).toBe(2 * count));
    // Once for the couples' numbers, and once when all has arrived.
    expect(times('getEcListById')).toBe(2);
    return { saving, statements: statements / count, rows: rows / count };
  };
  const [few, many] = [await round(4), await round(40)];
  expect(many.saving).toEqual(few.saving);
  expect(many.statements).toBeLessThanOrEqual(few.statements);
  expect(many.rows).toBeLessThan(few.rows * 1.1);
});

test('all that was entered for a new couple goes out with her numbers, for one list of each kind', async () => {
  const [home] = await onServer('family');
  const count = 3;
  await offline(async () => {
    for (let made = 0; made < count; made += 1) {
      const { familyMbrId } = home!;
      await save(kind('eligibleCouple'), { id: 0, familyMbrId, femaleName: `K${made}`, dob: '1999-01-02' });
      const { rowKey: ecId } = await first(kind('eligibleCouple'));
      const visit = { id: 0, ecId, familyMbrId, visitDate: '2026-02-01', isPregnant: false };
      await save(kind('ecTracking'), visit);
      await save(kind('ecTracking'), { ...visit, visitDate: '2026-03-01' });
      await save(kind('pregnantWoman'), { id: 0, ecId, familyMbrId, lmpDate: '2026-03-02' });
      const { rowKey: pwId } = await first(kind('pregnantWoman'));
      await save(kind('anc'), { id: 0, pwId, visitDate: '2026-04-01', ancDate: '2026-04-01' });
      await save(kind('delivery'), { id: 0, pwId, deliveryDate: '2026-12-01' });
      await save(kind('birth'), { id: 0, ecId, familyMbrId, childName: `B${made}`, dob: '2026-12-01' });
    }
  });
  expect(await upload()).toMatchObject({ sent: 7 * count, left: [] });
  for (const [method, { regNo, caseNo, motherRegNo }] of saved) {
    if (method === 'saveEligibleCoupleReg') continue;
    expect([method, Number(regNo ?? motherRegNo) > 500_000]).toEqual([method, true]);
    if (method !== 'saveChildBirthReg') expect([method, caseNo]).toEqual([method, 1]);
  }
  const visits = saved.filter(([method]) => method === 'saveEligibleCoupleTrackingReg');
  expect(visits.map(([, { visitDate }]) => visitDate)).toEqual(
    Array.from({ length: count }, () => ['2026-02-01', '2026-03-01']).flat(),
  );
  // Once for the numbers, and once when all has arrived.
  expect(times('getEcListById')).toBe(2);
});
