import { isWorker } from '@/records/chain';
import type { Tile } from '@/routes/tiles';
import { api, fieldsOf, isOk } from '@/server/api';
import { actions, store, type LoginData } from '@/state';
import type { EntityName } from '@/store/entities';
import { countRows } from '@/store/road';

/** The table whose rows a tile counts. */
const tables: Readonly<Record<number, EntityName>> = {
  1: 'FamilyRegistration',
  2: 'EligibleCoupleRegistration',
  3: 'BirthRegistration',
  4: 'DeathRegistration',
  5: 'ChildVaccination',
  6: 'KorvelRegistration',
  8: 'HBNC',
  10: 'HBYC',
  11: 'VhsncRegistration',
  12: 'AnmRegistration',
  13: 'APR',
  14: 'MPR',
  17: 'PWRegistration',
  18: 'EligibleCoupleTrackingRegistration',
  21: 'ANCRegistration',
  22: 'DeliveryDetails',
  26: 'KorvelDiaryMeeting',
  29: 'HomeVisit',
  43: 'MTC',
  45: 'MAA',
};

/** The entries of the stock registers lie among the deliveries: these fields give them away. */
const notCounted: Readonly<Record<number, readonly string[]>> = { 22: ['type_of_item', 'procurement_date'] };

/** A supervisor's phone holds the records of all her workers, so a total would mean nothing. */
const forEverybody: readonly EntityName[] = [
  ...(['KorvelRegistration', 'AnmRegistration', 'VhsncRegistration', 'APR', 'MPR'] as const),
];

/** The number of records for each tile, by its id, read in one database call. */
export async function countTiles(
  { roleId, userCode }: LoginData,
  tiles: readonly Tile[],
): Promise<ReadonlyMap<number, number>> {
  const counted = tiles.flatMap(({ id }) => {
    const entity = tables[id];
    return entity && (isWorker(roleId) || forEverybody.includes(entity))
      ? [{ id, entity, without: notCounted[id] }]
      : [];
  });
  if (counted.length === 0) return new Map();
  const counts = await countRows(counted, null, userCode);
  const found = new Map(
    counted.map(({ id }, place) => {
      const { copies, unsent } = counts[place]!;
      return [id, copies + unsent];
    }),
  );
  // Monthly reports are checked against the number of workers.
  store.dispatch(actions.saveKorvelCount(found.get(6) ?? 0));
  return found;
}

export const MONTHLY_REPORTS = 14;

/** How many monthly reports the server counts over all months; nothing where it does not say. */
export async function getMprCount(userCode: string): Promise<number | undefined> {
  const allMonths = { monthId: 0, year: 0, isApproved: true };
  const reply = await api.user.getAprListByIdMonth({}, { userCode }, allMonths);
  const { count } = fieldsOf(reply);
  return isOk(reply) && typeof count === 'number' ? count : undefined;
}
