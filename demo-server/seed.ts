import type { RecordModeKey } from '@/records/chain';

import { day } from './calls';
import { features } from './features';
import { seedCouple } from './features/couples';
import { seedFamily } from './features/families';
import { wardTag } from './features/supervision';
import { places } from './places';
import { entering, reportMonth, userByCode } from './seeding';
import { openStore, type Row, type Store } from './store';
import { profiles } from './users';

let filled: { on: string; store: Store } | undefined;

/** The demo data: people, their records, and some that wait for approval. Built once a day. */
export function seeded(): Store {
  if (filled?.on !== day()) {
    filled = { on: day(), store: openStore() };
    seed(filled.store);
  }
  return filled.store;
}

function seed(store: Store): void {
  for (const profile of profiles()) {
    const user = store.put('users', profile);
    const serviceTypeId = ({ 6: 1, 5: 2, 4: 3 } as Record<number, number>)[Number(user.roleId)] ?? 1;
    const documentPath = `/files/portrait-${user.id}.png`;
    store.put('media', { userId: user.id, serviceTypeId, fileTypeId: 3, documentPath });
  }
  for (const ward of places.ward) store.put('wardTags', wardTag(ward, ward));
  const users = store.all('users');
  const byCode = (userCode: string) => userByCode(store, userCode);

  const whole = byCode('61000001');
  seedHouseholds(store, whole, 8);
  seedWorker(store, whole);
  for (const [userCode, families] of [
    ['61000002', 5],
    ['61000003', 4],
    ['62000001', 5],
  ] as const) {
    seedHouseholds(store, byCode(userCode), families);
    seedWorker(store, byCode(userCode));
  }
  // The supervisor with many workers: enough for a long download.
  const first = byCode('61000101');
  seedHouseholds(store, first, 12);
  const isBeside = (user: Row) => user.clusterId === first.clusterId && user.roleId === first.roleId;
  for (const other of users) if (other !== first && isBeside(other)) copyHouseholds(store, first, other);

  // A worker whose profile waits for approval, one who is locked out, and some notifications.
  store.put('users', { ...byCode('61000004'), statusId: 13, approvedLevelId: 1 });
  store.put('accounts', { id: first.id, attempts: 5 });
  const message = JSON.stringify({
    title: 'Approved by Korvel Sathi',
    body: 'Family details of Suresh Sahu',
  });
  const about = { UserId: whole.id, modeId: 2, modeName: 'FAMILY_REG', message };
  store.put('notifications', { ...about, isRead: false, read: false, createdOn: Date.now() });

  for (const feature of features) feature.seed?.(store);
}

const householdKinds: RecordModeKey[] = [
  'family',
  'familyMember',
  'eligibleCouple',
  'ecTracking',
  'pregnantWoman',
  'anc',
  'delivery',
  'birth',
  'childVaccination',
  'homeVisit',
  'mtc',
];

/** Copies a worker's households to another, shifting every server-made id by the same amount. */
function copyHouseholds(store: Store, from: Row, to: Row): void {
  const numbers = ['id', 'familyMbrId', 'familyId', 'ecId', 'pwId', 'childId', 'regNo'];
  const texts = ['mobNo', 'aadharNo', 'motherAadhaar', 'abhaNumber'];
  const rows = householdKinds.map((key) => store.all(key).filter((row) => row.userCode === from.userCode));
  const shift = store.nextId() - Math.min(...rows.flat().map((row) => row.id));
  for (const [index, key] of householdKinds.entries()) {
    for (const row of rows[index] ?? []) {
      const copy: Row = { ...row, userCode: to.userCode, villageId: to.villageId };
      for (const field of numbers) if (copy[field]) copy[field] = Number(copy[field]) + shift;
      for (const field of texts) if (copy[field]) copy[field] = String(Number(copy[field]) + shift);
      store.put(key, copy);
    }
  }
}

function seedHouseholds(store: Store, worker: Row, count: number): void {
  const put = entering(store, worker);
  for (let index = 0; index < count; index++) {
    const household = seedFamily(put, worker, index);
    if (index % 4 === 3) continue;
    const { woman, isPregnant } = seedCouple(put, household, index);
    for (const feature of features)
      feature.perCouple?.({ store, put, woman, home: household.home, isPregnant, index });
  }
}

function seedWorker(store: Store, worker: Row): void {
  const put = entering(store, worker);
  const today = new Date();
  const thisMonth = reportMonth(today);
  const lastMonth = reportMonth(new Date(today.getFullYear(), today.getMonth() - 1, 1));
  const family = store.all('family').find((one) => one.userCode === worker.userCode);
  const familyId = family?.familyMbrId;
  const head = store.all('familyMember').find((one) => one.familyMbrId === familyId);
  const headOfFamily = { familyId, familyMbrId: familyId, bnfName: head?.name, isHof: true, genderId: 1 };
  for (const feature of features)
    feature.perWorker?.({ store, worker, put, thisMonth, lastMonth, headOfFamily, headId: head?.id });
}
