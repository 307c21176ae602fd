// Rows as they lie on phones, one of each sort, just as the first release writes them. Phones are updated while records
// wait: whatever changes in the road of records, these must still be read, sent and found. The words in `attempt` and
// `refusal` are frozen with that release: never bring a row up to date; add one where the app begins to write another
// sort.
import type { AnyRecord } from '@/records/kinds';

import { reachServer } from '../../testing/line';
import { testPhone } from '../../testing/testPhone';

import held from './heldRows.json';

jest.mock('@/base/log');

const [worker, supervisor] = ['61000003', '51000002'];
const one = testPhone();
const { kind } = one;

const tables = {
  saveFamilyReg: 'family',
  saveEligibleCoupleReg: 'eligibleCouple',
  saveChildDeathReg: 'death',
};
const home = { villageId: 4, tolaName: 'Upper' };
const budhram = { id: 0, modeId: 2, name: 'Budhram', mobNo: '9876500005', ...home };

/** What reached the server, from this phone and from others. */
async function begin() {
  const supervisors = one.desk();
  await supervisors.signIn(supervisor);
  const save = async (method: keyof typeof tables, body: AnyRecord) => {
    const reply = await one.app.api.user[method]({ userCode: worker }, body);
    expect(reply).toMatchObject({ status: 'OK' });
    const { id } = (reply as { data: AnyRecord }).data;
    return (await one.onServer(tables[method])).find((row) => row.id === id) as AnyRecord;
  };
  const family = await save('saveFamilyReg', budhram);
  const { familyMbrId } = family;
  const couple = { id: 0, modeId: 3, familyMbrId, femaleName: 'Kamla', dob: '1999-02-01' };
  const kamla = await save('saveEligibleCoupleReg', couple);
  const ganesh = await save('saveFamilyReg', { ...budhram, name: 'Ganesh', mobNo: '9876500006' });
  const mohan = await save('saveFamilyReg', {
    ...budhram,
    name: 'Mohan',
    mobNo: '9876500003',
    tolaName: 'Lower',
  });

  const numbers = {
    910001: familyMbrId,
    900001: family.id,
    900002: kamla.id,
    900007: kamla.regNo,
    910003: ganesh.familyMbrId,
    900003: ganesh.id,
    900004: mohan.id,
  };
  const text = Object.entries(numbers).reduce(
    (rows, [number, now]) => rows.replaceAll(number, String(now)),
    JSON.stringify(held),
  );
  const rows = JSON.parse(text) as (AnyRecord & { entity: string; attempt?: string })[];
  const decision = { id: family.id, modeId: 2, aprStatusId: 14 };
  await supervisors.call('user.sendFormApproval', { query: { userCode: supervisor }, body: decision });
  /** The request of a row, which has reached the server. */
  const requestOf = (name: string): AnyRecord => {
    const note = JSON.parse(rows.find(({ json }) => String(json).includes(name))!.attempt!);
    const last = note.lost.at(-1);
    return last.outgoing ?? last.body;
  };
  for (const name of ['Dinesh', 'Ramesh', 'Ganesh']) await save('saveFamilyReg', requestOf(name));
  await save('saveEligibleCoupleReg', requestOf('Kamla Bai'));
  await save('saveChildDeathReg', requestOf('Phirto'));
  return rows;
}

test('every sort of row that lies on a phone is read, sent and found', async () => {
  await one.signIn(worker);
  const rows = await begin();
  await one.app.database.write(async (sql) => {
    for (const { what: _, entity, ...row } of rows) {
      const columns = Object.keys(row);
      await sql.run(
        `INSERT INTO entity_${entity} (${columns.join()}) VALUES (${columns.map(() => '?').join()})`,
        Object.values(row) as string[],
      );
    }
  });
  const sent: string[] = [];
  globalThis.fetch = (address, options) => {
    if (/\/save\w+\?/.test(String(address))) sent.push(String(options?.body));
    return reachServer(address, options);
  };
  const deaths = await one.app.road.listRecords<AnyRecord>(kind('death'));
  expect(deaths).toContainEqual(
    expect.objectContaining({ deceasedName: 'Somaru', refusal: 'Please check the date.' }),
  );

  expect((await one.upload()).left).toEqual([
    expect.stringMatching(/Budhram: This record has been approved meanwhile/),
    expect.stringMatching(/Mohan.*: .* It may be in your list already/),
  ]);
  const waiting = await one.app.upload.waitingRecords(one.app.all, worker);
  await one.app.attempts.sendAgain(kind('family'), waiting[0]!.row.rowKey, worker);
  await one.app.road.confirmArrived(kind('family'), waiting[1]!.row.rowKey, worker);
  expect(await one.upload()).toMatchObject({ left: [] });
  expect(await one.app.upload.waitingRecords(one.app.all, worker)).toEqual([]);

  const families = (await one.onServer('family')).filter(({ mobNo }) => String(mobNo).startsWith('98765000'));
  expect(families.map(({ name, tolaName, villageId }) => `${name} ${tolaName} ${villageId}`).sort()).toEqual([
    'Budhram Lower 4',
    'Dinesh Upper 4',
    'Ganesh Lower 4',
    'Mohan Lower 4',
    'Ramesh Upper 4',
    'Suresh Upper 5',
  ]);
  // What the server had already is found there, not sent again.
  expect(sent.map((body) => /"(?:name|femaleName|deceasedName)":"(\w+)/.exec(body)?.[1])).toEqual([
    'Suresh',
    'Phulbai',
    'Somaru',
    'Budhram',
  ]);
  const couples = (await one.onServer('eligibleCouple')).filter(({ dob }) =>
    /^1999-0[12]-0[12]$/.test(String(dob)),
  );
  expect(couples).toMatchObject([
    { femaleName: 'Kamla Bai', ecChildBirthDetailModel: [{ childDob: '2022-02-01' }] },
    { femaleName: 'Phulbai', villageId: 5 },
  ]);
});
