// A new record whose answer was lost is there once, also where it was corrected before her phone looks for it.
import { testPhone } from '../../../testing/testPhone';
import type { AnyRecord } from '../kinds';

jest.mock('@/base/log');

const one = testPhone(() => ({
  ...jest.requireActual<typeof import('@/features/couples/visit')>('@/features/couples/visit'),
  ...jest.requireActual<typeof import('@/features/births-deaths/birth')>('@/features/births-deaths/birth'),
  ...jest.requireActual<typeof import('@/features/families/family')>('@/features/families/family'),
  ...jest.requireActual<typeof import('@/features/couples/couple')>('@/features/couples/couple'),
  ...jest.requireActual<typeof import('@/features/pregnancy/anc')>('@/features/pregnancy/anc'),
}));
const { kind, goesWrong, onServer, own } = one;

const [worker, sathi] = ['61000001', '51000001'];

/** Somebody else saves for the worker. */
const elsewhere = (userCode: string, method: string, body: AnyRecord) =>
  one.elsewhere(userCode, method, { ...body, workForUserCode: worker });

test('of two corrections of one family, of which she found one in the report, the last one stays', async () => {
  await one.signIn(worker);
  const of = kind('family');
  const { saveRecord, listRecords, refreshList, openEditor } = one.app.road;
  await refreshList(of);
  const ours = async () => (await onServer('family', worker)).filter(({ chcName }) => chcName === 'Ours');
  const hers = { name: 'Ramesh', mobNo: '9876500001', chcName: 'Ours', tolaName: 'First', fcounts: 1 };
  await goesWrong('saveFamilyReg', 'drop');
  await goesWrong('getFamilyListById', 'fail');
  await saveRecord(of, { ...own.startOfFamily(undefined, []), ...hers });
  const correct = (opened: AnyRecord, tolaName: string) =>
    one.offline(() =>
      saveRecord(of, { ...own.startOfFamily(opened as never, []), tolaName }, opened as never, openEditor()),
    );
  await correct(
    (await listRecords<AnyRecord>(of)).find(({ chcName }) => chcName === 'Ours')!,
    'Second',
  );
  const [there] = (await ours()) as [AnyRecord];
  await correct({ ...there, rowKey: Number(there.id) }, 'Third');
  one.later();
  await one.upload();
  await one.upload();
  expect(await ours()).toMatchObject([{ tolaName: 'Third' }]);
});

/** A new household without an answer, and what the server has of it. */
async function lostHousehold() {
  const of = kind('family');
  await one.signIn(worker);
  const { saveRecord, refreshList } = one.app.road;
  await refreshList(of);
  await goesWrong('saveFamilyReg', 'drop');
  await goesWrong('getFamilyListById', 'fail');
  const ours = async () => (await onServer('family', worker)).filter(({ chcName }) => chcName === 'Ours');
  const hers = { name: 'Ramesh', mobNo: '9876500001', tolaName: 'Upper', chcName: 'Ours', fcounts: 2 };
  const typed = { ...own.startOfFamily(undefined, []), ...hers };
  expect(await saveRecord(of, typed)).toMatchObject({ state: 'kept' });
  return { of, ours };
}

test('a household whose answer was lost is there once, where she has corrected it in the report since', async () => {
  const { of, ours } = await lostHousehold();
  const { saveRecord, openEditor } = one.app.road;
  const [there] = (await ours()) as [AnyRecord];
  const opened = { ...there, rowKey: Number(there.id) };
  const better = { name: 'Rameshwar', mobNo: '9876500002', tolaName: 'Lower' };
  const corrected = { ...own.startOfFamily(opened as never, []), ...better };
  expect(await saveRecord(of, corrected, opened, openEditor())).toMatchObject({ state: 'sent' });
  one.later();
  await one.upload();
  expect((await ours()).map(({ name }) => name)).toEqual([better.name]);
});

test('a couple whose answer was lost is there once, where somebody else has corrected her name and day of birth', async () => {
  const of = kind('eligibleCouple');
  await one.signIn(worker);
  const { saveRecord, refreshList, listRecords } = one.app.road;
  await refreshList(kind('family'));
  await refreshList(of);
  const { familyMbrId, name: hofName } = (await listRecords<AnyRecord>(kind('family')))[0]!;
  const born = { dob: '1999-02-01', age: 27, encrAadharNo: '234567890135' };
  const hers = { familyMbrId, hofName, femaleName: 'Sita', husbandName: 'Ram', isMarried: true, ...born };
  await goesWrong('saveEligibleCoupleReg', 'drop');
  await goesWrong('getEcListById', 'fail');
  const typed = { ...own.startOfCouple(), ...hers, mobNo: '9876500001' };
  expect(await saveRecord(of, typed as never)).toMatchObject({ state: 'kept' });
  const ours = async () =>
    (await onServer('eligibleCouple', worker)).filter(({ mobNo }) => mobNo === '9876500001');
  // The form works out the age from the day of birth.
  const better = { femaleName: 'Gita', dob: '2001-02-01', age: 25 };
  await elsewhere(sathi, 'saveEligibleCoupleReg', { ...(await ours())[0], ...better });
  await one.signIn(worker);
  one.later(601_000);
  await one.upload();
  expect((await ours()).map(({ femaleName }) => femaleName)).toEqual(['Gita']);
});

test('a household that she has found in her list leaves Sync Data, also where it was corrected once more', async () => {
  const { of, ours } = await lostHousehold();
  const correct = async (changes: AnyRecord) =>
    elsewhere(sathi, 'saveFamilyReg', {
      ...(await ours())[0],
      entryDate: new Date().toISOString(),
      ...changes,
    });
  await correct({ name: 'Rameshwar', mobNo: '9876500002' });
  one.later(601_000);
  expect((await one.upload()).left).toEqual([expect.stringContaining('It may be in your list already')]);
  await correct({ tolaName: 'Lower' });
  const [waiting] = await one.app.upload.waitingRecords(one.app.all, worker);
  await one.app.road.confirmArrived(of, waiting!.row.rowKey, worker);
  expect(await one.upload()).toMatchObject({ left: [] });
  expect(await ours()).toHaveLength(1);
});

test('a visit whose day somebody else has corrected stands in her list once', async () => {
  const of = kind('ecTracking');
  await one.signIn(worker);
  const { saveRecord, refreshList, listRecords } = one.app.road;
  await refreshList(kind('eligibleCouple'));
  await refreshList(of);
  const women = await listRecords<AnyRecord>(kind('eligibleCouple'));
  const [woman, another] = women.filter(({ isPregnant }) => !isPregnant) as AnyRecord[] as [
    AnyRecord,
    AnyRecord,
  ];
  const visitTo = ({ id: ecId, familyMbrId, femaleName }: AnyRecord) => ({ ecId, familyMbrId, femaleName });
  // The server's own visits are never that old, whatever day it is.
  const [visitDate, corrected] = ['2020-01-03', '2020-01-04'];
  await goesWrong('getEcTrackingListById', 'fail');
  const typed = { ...own.startOfVisit(), ...visitTo(woman), visitDate, isPregnant: false };
  expect(await saveRecord(of, typed as never)).toMatchObject({ state: 'sent' });
  await new Promise((resolve) => setTimeout(resolve, 300));
  const there = (await onServer('ecTracking', worker)).find((visit) => visit.visitDate === visitDate)!;
  await elsewhere(sathi, 'saveEligibleCoupleTrackingReg', { ...there, visitDate: corrected });
  const theirs = { id: 0, ...visitTo(another), visitDate, isPregnant: false };
  await elsewhere(sathi, 'saveEligibleCoupleTrackingReg', theirs);
  await one.signIn(worker);
  for (let times = 0; times < 3; times += 1) {
    one.later(601_000);
    await refreshList(of);
  }
  const hers = (await listRecords<AnyRecord>(of)).filter(
    (visit) => visit.ecId === woman.id && String(visit.visitDate) <= corrected,
  );
  expect(hers.map((visit) => visit.visitDate)).toEqual([corrected]);
});

test('of two corrections of one new couple, of which she found one in the report, both children stay', async () => {
  await one.signIn(worker);
  const of = kind('eligibleCouple');
  const { saveRecord, listRecords, refreshList, openEditor } = one.app.road;
  await refreshList(kind('family'));
  await refreshList(of);
  const { familyMbrId, name: hofName } = (await listRecords<AnyRecord>(kind('family')))[0]!;
  const isOurs = ({ femaleName }: AnyRecord) => femaleName === 'Sita Ours';
  const ours = async () => (await onServer('eligibleCouple', worker)).filter(isOurs);
  await goesWrong('saveEligibleCoupleReg', 'drop');
  await goesWrong('getEcListById', 'fail');
  const hers = { familyMbrId, hofName, femaleName: 'Sita Ours', husbandName: 'Ram', dob: '1999-02-01' };
  await saveRecord(of, { ...own.startOfCouple(), ...hers } as never);
  const addChild = (opened: AnyRecord, childDob: string) => {
    const values = own.startOfCouple(opened as never);
    const ecChildBirthDetail = [...values.ecChildBirthDetail, { childDob }];
    return one.offline(() =>
      saveRecord(of, { ...values, ecChildBirthDetail }, opened as never, openEditor()),
    );
  };
  const [there] = (await ours()) as [AnyRecord];
  await addChild({ ...there, rowKey: Number(there.id) }, '2020-02-01');
  await addChild((await listRecords<AnyRecord>(of)).find(isOurs)!, '2022-02-01');
  one.later();
  await one.upload();
  await one.upload();
  const births = (await ours()).map(({ ecChildBirthDetailModel }) =>
    (ecChildBirthDetailModel as AnyRecord[]).map(({ childDob }) => childDob).sort(),
  );
  expect(births).toEqual([['2020-02-01', '2022-02-01']]);
});

describe('what was registered without an answer is there once, where somebody else has corrected it', () => {
  test.each([
    [
      'a newborn, in name, day and weight',
      { of: 'birth', save: 'saveChildBirthReg', list: 'getBirthListById' } as const,
      { childName: 'Munni', dob: '2026-12-02', brWeightGram: 2400, brWeightKg: 2.4 },
    ],
    [
      'an antenatal visit, in its day and that of the next',
      { of: 'anc', save: 'saveAncReg', list: 'getAncListById' } as const,
      { visitDate: '2026-12-02', ancDate: '2026-12-02', nextVisitDate: '2027-01-02' },
    ],
  ])('%s', async (_, { of, save, list }, better) => {
    await one.signIn(worker);
    const { refreshList, listRecords, saveRecord } = one.app.road;
    for (const name of ['pregnantWoman', of] as const) await refreshList(kind(name));
    const woman = (await listRecords<AnyRecord>(kind('pregnantWoman'))).find((one) => !one.isDeliveryDone)!;
    const { id: pwId, ecId, familyMbrId, femaleName } = woman;
    const normal = { birthStatusId: 1, birthStatus: 'Normal Birth' };
    const typed =
      of === 'birth'
        ? {
            ...own.startOfBirth(normal as never),
            ecId,
            familyMbrId,
            motherName: femaleName,
            childName: 'Baby',
          }
        : { ...own.startOfAnc(), pwId, ecId, familyMbrId, femaleName, weightKg: 50, isAncDone: true };
    const dates =
      of === 'birth'
        ? { dob: '2026-12-01', brWeightGram: 2800, brWeightKg: 2.8, genderId: 1, brTime: '10:10' }
        : { visitDate: '2026-12-01', ancDate: '2026-12-01', nextVisitDate: '2027-01-01', height: 150 };
    const before = (await onServer(of, worker)).length;
    await goesWrong(save, 'drop');
    await goesWrong(list, 'fail');
    expect(await saveRecord(kind(of), { ...typed, ...dates })).toMatchObject({ state: 'kept' });
    const there = (await onServer(of, worker)).at(-1)!;
    await elsewhere(sathi, save, { ...there, ...better, entryDate: new Date().toISOString() });
    await one.signIn(worker);
    one.later(601_000);
    await one.upload();
    expect((await onServer(of, worker)).length).toBe(before + 1);
  });
});

test('a household whose answer was lost is there once, where its name and mobile number were corrected since', async () => {
  await one.signIn(worker);
  const { saveRecord, refreshList, openEditor } = one.app.road;
  await refreshList(kind('family'));
  await goesWrong('saveFamilyReg', 'drop');
  await goesWrong('getFamilyListById', 'fail');
  const hers = { name: 'Ramesh', mobNo: '9876500001', chcName: 'Ours', fcounts: 2, totalMbrCounts: 2 };
  const typed = { ...own.startOfFamily(undefined, []), ...hers };
  const ours = async () => (await onServer('family', worker)).filter(({ chcName }) => chcName === 'Ours');
  expect(await saveRecord(kind('family'), typed)).toMatchObject({ state: 'kept' });
  // She finds it in the report, and corrects it there.
  const [there] = (await ours()) as [AnyRecord];
  const opened = { ...there, rowKey: Number(there.id) };
  const corrected = { ...own.startOfFamily(opened as never, []), mobNo: '9876500002', name: 'Rameshwar' };
  expect(await saveRecord(kind('family'), corrected, opened, openEditor())).toMatchObject({ state: 'sent' });
  one.later();
  await one.upload();
  expect(await ours()).toHaveLength(1);
});
