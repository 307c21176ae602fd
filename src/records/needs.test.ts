import { join } from 'node:path';

import Database from 'libsql';

import { reachServer, staySilent } from '../../testing/line';
import { testPhone } from '../../testing/testPhone';

import type { AnyRecord } from './kinds';

jest.mock('@/base/log');

const worker = '61000003';
const one = testPhone();
const { kind, offline, goesWrong, onServer, upload } = one;
beforeEach(() => one.signIn(worker));

const save: typeof one.app.road.saveRecord = (...given) => one.app.road.saveRecord(...given);
const newest = async (name: Parameters<typeof kind>[0]) => (await one.app.road.listRecords(kind(name)))[0]!;
const last = async (name: Parameters<typeof kind>[0]) => (await onServer(name)).at(-1)!;
const ramesh = { id: 0, familyMbrId: null, name: 'Ramesh', villageId: 4, casteId: 2, mobNo: '9876500001' };

/** A household whose answer was lost, and which she has corrected before its list came. */
async function halfKnown(correction: AnyRecord = { name: 'Rameshwar' }) {
  await goesWrong('saveFamilyReg', 'drop');
  await goesWrong('getFamilyListById', 'cut');
  await save(kind('family'), ramesh);
  const opened = await newest('family');
  await offline(() => save(kind('family'), { ...opened, ...correction }, opened));
  one.later();
  await one.app.road.refreshList(kind('family'));
  return last('family');
}

/** A couple as its form takes it from the household. */
const coupleOf = ({ familyMbrId, rowKey, name, villageId, casteId }: AnyRecord) => ({
  id: 0,
  familyMbrId: familyMbrId || rowKey,
  hofName: name,
  villageId: String(villageId),
  casteId: String(casteId),
  femaleName: 'Kamla',
  dob: '1999-01-02',
});

test('what waits for a number that no list brings is said to be kept, and not to be tried again', async () => {
  await save(kind('family'), ramesh);
  await goesWrong('getEcListById', 'fail', { times: 9 });
  await save(kind('eligibleCouple'), coupleOf(await newest('family')));
  const { rowKey: ecId, familyMbrId } = await newest('eligibleCouple');
  const visit = { id: 0, ecId, familyMbrId, regNo: null, visitDate: '2026-02-01' };
  const { state, message } = await save(kind('ecTracking'), visit);
  expect([state, message]).toEqual(['kept', expect.stringMatching('kept on this phone and will be sent')]);
});

test.each(['refuse', 'drop'])(
  'what belongs to a household follows it under its number, where its correction meets "%s"',
  async (fault) => {
    const there = await halfKnown();
    const home = await newest('family');
    expect(home).toMatchObject({ id: there.id, familyMbrId: there.familyMbrId, name: 'Rameshwar' });
    await offline(async () => {
      await save(kind('eligibleCouple'), coupleOf(home));
      const { rowKey: ecId, familyMbrId } = await newest('eligibleCouple');
      await save(kind('ecTracking'), { id: 0, ecId, familyMbrId, regNo: null, visitDate: '2026-02-01' });
    });
    await goesWrong('saveFamilyReg', fault);
    expect((await upload()).sent).toBe(2);
    const couple = await last('eligibleCouple');
    expect(couple).toMatchObject({ familyMbrId: there.familyMbrId, femaleName: 'Kamla' });
    expect(await last('ecTracking')).toMatchObject({
      ecId: couple.id,
      familyMbrId: there.familyMbrId,
      regNo: couple.regNo,
    });
  },
);

test('links are resolved through all levels, and no request names a key of this phone', async () => {
  // The couple is sent under a household that has no number yet when the visit is entered.
  await offline(async () => {
    await save(kind('family'), ramesh);
    await save(kind('eligibleCouple'), coupleOf(await newest('family')));
    const { rowKey: ecId, familyMbrId } = await newest('eligibleCouple');
    await save(kind('ecTracking'), { id: 0, ecId, familyMbrId, visitDate: '2026-02-01' });
  });
  await goesWrong('saveEligibleCoupleReg', 'drop');
  await upload();
  const couple = await newest('eligibleCouple');
  await offline(() => save(kind('eligibleCouple'), { ...couple, femaleName: 'Vimla' }, couple));
  await goesWrong('saveEligibleCoupleReg', 'refuse');
  one.later();
  await upload();
  await upload();
  const there = await last('eligibleCouple');
  expect(await last('ecTracking')).toMatchObject({ ecId: there.id, familyMbrId: there.familyMbrId });
});

test('before she deletes a household, she reads what cannot be sent without it', async () => {
  await offline(async () => {
    await save(kind('family'), ramesh);
    const home = await newest('family');
    await save(kind('eligibleCouple'), coupleOf(home));
    const { rowKey: ecId, familyMbrId } = await newest('eligibleCouple');
    await save(kind('ecTracking'), { id: 0, ecId, familyMbrId, visitDate: '2026-02-01' });
    const names = await one.app.needs.waitingFor(one.app.all, kind('family'), home.rowKey, worker);
    expect(names).toEqual([expect.stringContaining('Kamla'), expect.any(String)]);
  });
});

test('before she deletes the visit that found a pregnancy, she reads of its registration', async () => {
  await save(kind('family'), ramesh);
  await offline(async () => {
    await save(kind('eligibleCouple'), coupleOf(await newest('family')));
    const { rowKey: ecId, familyMbrId } = await newest('eligibleCouple');
    const named = async (isPregnant: boolean) => {
      await save(kind('ecTracking'), { id: 0, ecId, familyMbrId, visitDate: '2026-02-01', isPregnant });
      const { rowKey } = await newest('ecTracking');
      return one.app.needs.enteredFor(one.app.all, kind('ecTracking'), rowKey, worker);
    };
    await save(kind('pregnantWoman'), { id: 0, ecId, familyMbrId, femaleName: 'Kamla' });
    expect([await named(false), await named(true)]).toEqual([[], ['PW Registration · Kamla']]);
  });
});

test.each(['waits, too', 'has been sent'])(
  'what waits takes over the corrections of its household, but for what she has changed in it, where that %s',
  async (household) => {
    await offline(async () => {
      await save(kind('family'), ramesh);
      const home = await newest('family');
      const isHead = { isHofHusband: true, husbandName: home.name };
      await save(kind('eligibleCouple'), { ...coupleOf(home), ...isHead, casteId: '3' });
      await save(kind('family'), { ...home, name: 'Suresh', villageId: 5, casteId: 1 }, home);
    });
    if (household === 'has been sent') {
      await goesWrong('saveEligibleCoupleReg', 'cut');
      expect(await upload()).toMatchObject({ sent: 1 });
      one.later();
    }
    // Opened again and saved, it still goes with its household.
    const couple = await newest('eligibleCouple');
    await offline(() => save(kind('eligibleCouple'), { ...couple, femaleName: 'Vimla' }, couple));
    expect(await upload()).toMatchObject({ left: [] });
    const names = { femaleName: 'Vimla', hofName: 'Suresh', husbandName: 'Suresh' };
    expect(await last('eligibleCouple')).toMatchObject({ ...names, villageId: '5', casteId: '3' });
  },
);

test('of a refused correction, it takes nothing', async () => {
  await save(kind('family'), ramesh);
  const home = await newest('family');
  await offline(async () => {
    await save(kind('family'), { ...home, name: 'Suresh', villageId: 5 }, home);
    await save(kind('eligibleCouple'), coupleOf(await newest('family')));
  });
  await goesWrong('saveFamilyReg', 'refuse');
  expect(await upload()).toMatchObject({ sent: 1 });
  expect(await last('eligibleCouple')).toMatchObject({ hofName: 'Ramesh', villageId: '4' });
});

test('what waits, answered or not, is sent after an update of a phone that lacks the newer columns and tables', async () => {
  await offline(async () => {
    await save(kind('family'), ramesh);
    await save(kind('eligibleCouple'), coupleOf(await newest('family')));
  });
  await goesWrong('saveFamilyReg', 'drop');
  expect(await upload()).toMatchObject({ sent: 0 });
  one.later();
  const file = new Database(join(String(process.env.SQLITE_FOLDER), 'sqlite_korvel.db'));
  const held = file.prepare("SELECT name FROM sqlite_master WHERE type = 'table'").pluck().all() as string[];
  for (const name of ['claim', 'grievance', 'training']) {
    const table = held.find((one) => one === name || one === `entity_${name}`)!;
    file.exec(`DROP TABLE ${table}`);
  }
  file.exec(`ALTER TABLE entity_FamilyRegistration DROP COLUMN copied;
    ALTER TABLE entity_EligibleCoupleRegistration DROP COLUMN copied;`);
  file.close();

  await one.start();
  await one.signIn(worker);
  expect(await upload()).toMatchObject({ sent: 2, left: [] });
  const homes = (await onServer('family')).filter(({ name }) => name === 'Ramesh');
  expect(homes).toHaveLength(1);
  expect(await last('eligibleCouple')).toMatchObject({
    familyMbrId: homes[0]?.familyMbrId,
    femaleName: 'Kamla',
  });
});

test('a list of households that is always too slow holds back nothing that is new', async () => {
  await save(kind('family'), ramesh);
  await offline(async () => {
    const couple = coupleOf(await newest('family'));
    for (const femaleName of ['Kamla', 'Vimla', 'Sita'])
      await save(kind('eligibleCouple'), { ...couple, femaleName });
  });
  one.later(3_600_000);
  globalThis.fetch = (address, options) =>
    (String(address).includes('getFamilyListById') ? staySilent : reachServer)(address, options);
  expect(await upload()).toMatchObject({ sent: 3, left: [], stopped: undefined });
});
