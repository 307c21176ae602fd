import { isWorker } from '@/records/chain';
import { storedWorkers } from '@/records/workers';
import { findTile } from '@/routes';
import type { Tile } from '@/routes/tiles';
import { api, fieldsOf, isOk } from '@/server/api';
import { actions, store, type LoginData } from '@/state';
import { countRows } from '@/store/road';

/** The number of records for each tile, by its id, read in one database call. */
export async function countTiles(
  { roleId, userCode }: LoginData,
  tiles: readonly Tile[],
): Promise<ReadonlyMap<number, number>> {
  const counted = tiles.flatMap(({ id }) => {
    const { counts: entity, countsForAll, countsWithout: without } = findTile(id) ?? {};
    return entity && (isWorker(roleId) || countsForAll) ? [{ id, entity, without }] : [];
  });
  if (counted.length === 0) return new Map();
  const counts = await countRows(counted, { worker: null, user: userCode });
  const found = new Map(
    counted.map(({ id }, place) => {
      const { copies, unsent } = counts[place]!;
      return [id, copies + unsent];
    }),
  );
  // Monthly reports are checked against the number of workers. The profiles on the phone may be hers, too.
  store.dispatch(actions.saveKorvelCount((await storedWorkers()).length));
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
