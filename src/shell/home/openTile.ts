import { RoleId } from '@/records/chain';
import { findTile, findWay, openFeature } from '@/routes';
import { openWorkerList } from '@/routes/workerList';
import { store } from '@/state';

const pickWorkers: readonly number[] = [RoleId.KORVEL_SATHI_RURAL, RoleId.KORVEL_SATHI_URBAN, RoleId.UCF];

/** Handles a press on a tile of home or of the entry forms. */
export async function openTile(from: 'home' | 'hub', formId: number): Promise<void> {
  const role = store.getState().auth.loginData?.roleId ?? 0;
  if (pickWorkers.includes(role) && findTile(formId)?.ofWorkers)
    return openWorkerList(formId, from === 'hub');
  const isReady = findWay(from, formId, role)?.isReady;
  if (!isReady || (await isReady())) openFeature(from, formId);
}
