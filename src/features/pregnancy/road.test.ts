import { breakLine, isSave, mendLine, reachServer } from '../../../testing/line';
import { testPhone } from '../../../testing/testPhone';

jest.mock('@/base/log');

const one = testPhone(() => jest.requireActual<typeof import('./womenOnOffer')>('./womenOnOffer'));
const worker = '61000001';

test('a delivery ends the pregnancy that a visit found, and all is sent in its order', async () => {
  await one.signIn(worker);
  const { saveRecord, listRecords, discardRecord } = one.app.road;
  const made = async (name: Parameters<typeof one.kind>[0], values: object) => {
    await one.offline(() => saveRecord(one.kind(name), { id: 0, ...values }));
    return (await listRecords(one.kind(name)))[0].rowKey as number;
  };
  const isOffered = async () =>
    (await one.app.store.CommonPregnantRepository.findRows({ userCode: worker })).some(
      ({ dob }) => dob === '1999-01-02',
    );
  const [home] = await one.onServer('family');
  const woman = { familyMbrId: home?.familyMbrId, femaleName: 'Rani', encrAadharNo: '234567890135' };
  const ecId = await made('eligibleCouple', { ...woman, dob: '1999-01-02', isPregnant: false });
  await made('ecTracking', { ecId, visitDate: '2026-02-01', isPregnant: true });
  const pwId = await made('pregnantWoman', { ...woman, ecId, lmpDate: '2026-01-01' });
  await made('anc', { ...woman, ecId, pwId, visitDate: '2026-03-01' });

  const earlier = await made('delivery', { ...woman, ecId, pwId, deliveryDate: '2026-01-31' });
  expect(await isOffered()).toBe(true);
  await discardRecord(one.kind('delivery'), earlier, worker);
  const sameDay = await made('delivery', { ...woman, ecId, pwId, deliveryDate: '2026-02-01' });
  expect(await isOffered()).toBe(false);
  await discardRecord(one.kind('delivery'), sameDay, worker);
  expect(await isOffered()).toBe(true);

  await made('delivery', { ...woman, ecId, pwId, deliveryDate: '2026-10-01' });
  expect(await one.upload()).toMatchObject({ sent: 5, left: [] });
  const hers = async (name: Parameters<typeof one.kind>[0]) =>
    (await listRecords(one.kind(name))).filter(({ femaleName }) => femaleName === 'Rani');
  const [{ id }] = await hers('pregnantWoman');
  expect(await hers('eligibleCouple')).toMatchObject([{ isPregnant: false, caseNo: 2 }]);
  expect(await hers('anc')).toMatchObject([{ pwId: id, isDeliveryDone: true }]);
  expect(await isOffered()).toBe(false);
  for (const name of ['pregnantWoman', 'anc', 'delivery']) {
    expect(JSON.stringify(await one.onServer(name))).not.toContain('"encrAadharNo":"234567890135"');
  }
});

test('an abortion ends her pregnancy, until its report is rejected or taken back', async () => {
  await one.signIn(worker);
  const { saveRecord, listRecords } = one.app.road;
  const hers = async (name: Parameters<typeof one.kind>[0]) =>
    (await listRecords(one.kind(name))).find(({ femaleName }) => femaleName === 'Uma');
  const isOffered = async () =>
    (await one.app.store.CommonPregnantRepository.findRows({ userCode: worker })).some(
      ({ dob }) => dob === '1997-05-06',
    );
  const [home] = await one.onServer('family');
  const woman = { id: 0, familyMbrId: home?.familyMbrId, femaleName: 'Uma' };
  await saveRecord(one.kind('eligibleCouple'), { ...woman, dob: '1997-05-06', isPregnant: true });
  const ecId = (await hers('eligibleCouple')).id;
  await saveRecord(one.kind('pregnantWoman'), { ...woman, ecId, lmpDate: '2026-01-01' });
  expect(await isOffered()).toBe(true);

  const ofHer = { ...woman, ecId, pwId: (await hers('pregnantWoman')).id, visitDate: '2026-03-01' };
  const report = { ...ofHer, isAborted: true, abortionDate: '2026-02-20' };
  await one.offline(() => saveRecord(one.kind('anc'), report));
  expect(await isOffered()).toBe(true);
  await one.upload();
  expect(await hers('eligibleCouple')).toMatchObject({ isPregnant: false });
  expect(await isOffered()).toBe(false);

  const stored = await hers('anc');
  await one.offline(() => saveRecord(one.kind('anc'), { ...stored, isAborted: false }, stored));
  await one.upload();
  expect(await hers('eligibleCouple')).toMatchObject({ isPregnant: true });
  expect(await isOffered()).toBe(true);
});

test.each(['visit', 'couple'])(
  'a delivery saved online goes after the unsent %s that found her pregnant',
  async (by) => {
    await one.signIn(worker);
    const { saveRecord, listRecords } = one.app.road;
    const [home] = await one.onServer('family');
    const woman = { id: 0, familyMbrId: home?.familyMbrId, femaleName: `Tara ${by}` };
    const hers = async (name: Parameters<typeof one.kind>[0]) =>
      (await listRecords(one.kind(name))).find(({ femaleName }) => femaleName === woman.femaleName);
    await saveRecord(one.kind('eligibleCouple'), { ...woman, dob: '1998-03-04', isPregnant: false });
    const couple = await hers('eligibleCouple');
    const ecId = couple.id;
    await one.offline(async () => {
      const found = { isPregnant: true, visitDate: '2026-02-01' };
      if (by === 'visit') await saveRecord(one.kind('ecTracking'), { ...woman, ecId, ...found });
      else await saveRecord(one.kind('eligibleCouple'), { ...couple, isPregnant: true }, couple);
      await saveRecord(one.kind('pregnantWoman'), { ...woman, ecId, lmpDate: '2026-01-01' });
    });
    const born = { ...woman, ecId, pwId: (await hers('pregnantWoman')).rowKey, deliveryDate: '2026-10-01' };

    expect(await saveRecord(one.kind('delivery'), born)).toMatchObject({ state: 'sent' });
    expect(await one.upload()).toMatchObject({ sent: 0, left: [] });
    const onServer = (await one.onServer('eligibleCouple')).find(({ id }) => id === ecId);
    expect(onServer).toMatchObject({ isPregnant: false, caseNo: 2 });
  },
);

test.each([
  ['pregnantWoman', 'approve', { aprRemarks: 'UCF Approved', familyMbrId: 8, modeId: 5, aprStatusId: 14 }],
  ['anc', 'approve', { aprRemarks: 'UCF approved', modeId: 6, aprStatusId: 14 }],
  ['anc', 'reject', { aprRemarks: 'Why', familyMbrId: 8, modeId: 6, aprStatusId: 5 }],
  ['delivery', 'approve', { aprRemarks: 'UCF Approved', memberId: 8, modeId: 7, aprStatusId: 14 }],
] as const)('the request of a UCF about a %s: %s', async (name, choice, own) => {
  one.app.state.store.dispatch({ type: 'DO_LOGIN', payload: { userCode: 'U', roleId: 11 } });
  const send = jest.spyOn(one.app.api.user, 'sendFormApproval').mockResolvedValue({ status: 'OK' });
  await one.app.road.decide(one.kind(name), { id: 3, regNo: 7, familyMbrId: 8 }, { choice, reason: 'Why' });
  const request = { id: 3, regNo: 7, hashCode: null, approverRoleId: 11, ...own };
  expect(send.mock.calls).toEqual([[{}, { userCode: 'U' }, request]]);
});

describe('the number of an antenatal care that somebody else enters of the same pregnancy', () => {
  const sathi = '51000001';
  const isOf = (day: string) => (visit: object) => 'visitDate' in visit && visit.visitDate === day;

  /** A pregnancy with one antenatal care, what her phone holds of it, and a way for others to enter more. */
  async function oneCare() {
    await one.signIn(worker);
    const { refreshList, saveRecord } = one.app.road;
    await refreshList(one.kind('anc'));
    const [first] = await one.onServer('anc');
    const { pwId, ecId, familyMbrId, femaleName } = first!;
    const care = (day: string, ancNo: number, isAncDone = true) => {
      const days = { visitDate: day, ancDate: isAncDone ? day : null };
      return { id: 0, pwId, ecId, familyMbrId, femaleName, isAborted: false, isAncDone, ancNo, ...days };
    };
    const elsewhere = async (day: string, ancNo: number) => {
      const other = one.desk();
      await other.signIn(sathi);
      const body = { ...care(day, ancNo), workForUserCode: worker, isWorkForOther: true };
      const query = { userCode: sathi };
      expect(await other.call('user.saveAncReg', { query, body })).toMatchObject({ status: 'OK' });
      await one.signIn(worker);
      one.later(601_000);
    };
    const numbers = async () => {
      const added = (await one.onServer('anc')).filter(
        (visit) => visit.pwId === pwId && visit.id !== first!.id,
      );
      expect(new Set(added.map(({ visitDate }) => visitDate)).size).toBe(added.length);
      return Object.fromEntries(added.map(({ visitDate, ancNo }) => [visitDate, ancNo]));
    };
    const enter = (...visit: Parameters<typeof care>) => saveRecord(one.kind('anc'), care(...visit));
    return { elsewhere, numbers, enter };
  }

  test('those that waited on the phone come after it', async () => {
    const { elsewhere, numbers, enter } = await oneCare();
    await one.offline(async () => {
      await enter('2026-12-10', 2);
      await enter('2026-12-12', 3);
    });
    await elsewhere('2026-12-08', 2);
    expect(await one.upload()).toMatchObject({ sent: 2, left: [] });
    expect(await numbers()).toEqual({ '2026-12-08': 2, '2026-12-10': 3, '2026-12-12': 4 });
  });

  test('one whose answer was lost is there once, and comes after it', async () => {
    const { elsewhere, numbers, enter } = await oneCare();
    await elsewhere('2026-12-08', 2);
    breakLine();
    expect(await enter('2026-12-10', 2)).toMatchObject({ state: 'kept' });
    mendLine();
    one.later();
    expect(await one.upload()).toMatchObject({ left: [] });
    expect(await numbers()).toEqual({ '2026-12-08': 2, '2026-12-10': 3 });
    expect(await one.app.road.listRecords(one.kind('anc'), { sync_status: 0 })).toEqual([]);
  });

  test('care that is added to a visit comes after it, and keeps its number from then on', async () => {
    const { elsewhere, numbers, enter } = await oneCare();
    const { saveRecord, listRecords } = one.app.road;
    await enter('2026-12-10', 1, false);
    const visit = async () => (await listRecords(one.kind('anc'))).find(isOf('2026-12-10'))!;
    const opened = await visit();
    await elsewhere('2026-12-08', 2);
    const withCare = { ...opened, isAncDone: true, ancNo: 2, ancDate: '2026-12-10' };
    expect(await saveRecord(one.kind('anc'), withCare, opened)).toMatchObject({ state: 'sent' });
    expect(await numbers()).toEqual({ '2026-12-08': 2, '2026-12-10': 3 });
    await enter('2026-12-12', 4);
    const again = await visit();
    await saveRecord(one.kind('anc'), { ...again, height: '150' }, again);
    expect(await numbers()).toEqual({ '2026-12-08': 2, '2026-12-10': 3, '2026-12-12': 4 });
  });
});

test('a pregnant couple that goes out in the background is offered under the number that it has got', async () => {
  await one.signIn(worker);
  const [home] = await one.onServer('family');
  const woman = {
    id: 0,
    familyMbrId: home?.familyMbrId,
    femaleName: 'Lata',
    dob: '1996-07-08',
    isPregnant: true,
  };
  await one.offline(() => one.app.road.saveRecord(one.kind('eligibleCouple'), woman));
  // The task begins without the screens: the session alone knows whose phone it is.
  one.app.state.store.dispatch({ type: 'DO_LOGOUT' });
  expect(await one.upload()).toMatchObject({ sent: 1, left: [] });
  const couple = (await one.onServer('eligibleCouple', worker)).find(
    ({ femaleName }) => femaleName === 'Lata',
  );
  const offered = await one.app.store.CommonPregnantRepository.findRows({ userCode: worker });
  expect(offered.filter(({ dob }) => dob === '1996-07-08')).toMatchObject([{ ecId: couple!.id }]);
});

test('a pregnant woman can be registered before the upload has ended that sends her household', async () => {
  await one.signIn(worker);
  const { saveRecord, listRecords } = one.app.road;
  await one.offline(async () => {
    await saveRecord(one.kind('family'), { id: 0, name: 'Somaru' });
    const familyMbrId = (await listRecords(one.kind('family')))[0].rowKey;
    const woman = { id: 0, familyMbrId, femaleName: 'Mina', isPregnant: true };
    await saveRecord(one.kind('eligibleCouple'), woman);
    await saveRecord(one.kind('family'), { id: 0, name: 'Dhaniram' });
  });
  const offered: object[] = [];
  globalThis.fetch = async (address, options) => {
    if (isSave(address) && String(options?.body).includes('Dhaniram'))
      offered.push(...(await one.own.womenOnOffer({ worker, user: worker })));
    return reachServer(address, options);
  };
  expect(await one.upload()).toMatchObject({ sent: 3, left: [] });
  const { id, familyMbrId } = (await one.onServer('eligibleCouple')).at(-1)!;
  expect(offered).toContainEqual({
    woman: expect.objectContaining({ femaleName: 'Mina', ecId: String(id), familyMbrId }),
    isRegistered: false,
  });
});
