// What the server changes in other records as it takes a birth or a death.
import type { AnyRecord } from '@/records/kinds';

import { testPhone } from '../../../testing/testPhone';

jest.mock('@/base/log');

const user = '61000001';
const one = testPhone();

test('a twin has both corrections, where she makes one in the record of the other child without a network', async () => {
  await one.signIn(user);
  const birth = one.kind('birth');
  const { startOfBirth } = jest.requireActual('./birth');
  const { listRecords, openEditor, refreshList, saveRecord } = one.app.road;
  await refreshList(one.kind('eligibleCouple'));
  const [{ id: ecId, familyMbrId }] = (await one.onServer('eligibleCouple')) as [AnyRecord];
  const status = { birthStatusId: 2, birthStatus: 'Twins' };
  // No child of the server's own is that old, whatever day it is.
  const dob = '2020-01-05';
  const twins = {
    ...startOfBirth(status),
    ecId,
    familyMbrId,
    dob,
    childName: 'Ram',
    brWeightGram: 2500,
    childName2: 'Sita',
    brWeightGram2: 2400,
    genderId2: 2,
    brTime2: '10:00',
    twinList: [{ id: 1 }],
  };
  expect(await saveRecord(birth, twins)).toMatchObject({ state: 'sent' });
  await refreshList(birth);

  const correct = async (name: string, changes: object) => {
    const opened = (await listRecords<AnyRecord>(birth)).find(({ childName }) => childName === name)!;
    const values = startOfBirth(status, opened);
    return saveRecord(birth, { ...values, ...changes }, opened as never, openEditor(undefined, values));
  };
  await one.offline(async () => {
    await correct('Ram', { childName2: 'Gita' });
    await correct('Sita', { brWeightGram: 2300 });
  });
  expect(await one.upload()).toMatchObject({ sent: 2, left: [] });
  const born = (await one.onServer('birth')).filter((child) => String(child.dob).startsWith(dob));
  expect(born.map(({ childName, brWeightGram }) => [childName, brWeightGram])).toEqual([
    ['Ram', 2500],
    ['Gita', 2300],
  ]);
});

test('a child whose death was sent is closed in the list of children to visit', async () => {
  await one.signIn(user);
  const [birth, children, death] = [one.kind('birth'), one.kind('ChildList'), one.kind('death')];
  const { listRecords, refreshList, saveRecord } = one.app.road;
  for (const kind of [birth, children]) await refreshList(kind);
  const listed = await listRecords<AnyRecord>(children);
  const { childId } = listed.find(({ isCaseCloser }) => !isCaseCloser)!;
  const born = (await listRecords<AnyRecord>(birth)).find(({ id }) => id === childId)!;
  const { familyMbrId, childName: deceasedName, dob, genderId } = born;
  const { startOfDeath } = jest.requireActual('./death');
  const died = { familyMbrId, deceasedName, dob, genderId, deathTypeId: 3, deathDate: dob };
  await one.offline(() => saveRecord(death, { ...startOfDeath(), ...died }));
  expect(await one.upload()).toMatchObject({ sent: 1, left: [] });
  const now = await listRecords<AnyRecord>(children);
  expect(now.find((child) => child.childId === childId)).toMatchObject({ isCaseCloser: true });
});
