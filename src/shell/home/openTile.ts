import { AppOkAlert } from '@/base/alerts';
import { t } from '@/base/texts';
import { kinds } from '@/features/kinds';
import { isWorker, RoleId } from '@/records/chain';
import { listRecords, refreshList } from '@/records/lists';
import { findWay, openFeature } from '@/routes';
import { openWorkerList } from '@/routes/workerList';
import { isConnectedToInternet } from '@/server/network';
import { store } from '@/state';

const HOME_VISITS = 29;

/** Opens the worker's children, as the server or else the phone knows them. */
async function getChildData(from: 'home' | 'hub'): Promise<void> {
  const childList = kinds.find(({ entity }) => entity === 'ChildList')!;
  // The network may have gone since the screen was opened, so check it again.
  const isOnline = await isConnectedToInternet();
  let problem, children;
  try {
    problem = isOnline ? await refreshList(childList) : undefined;
    children = await listRecords(childList);
  } catch {
    const failure = isOnline
      ? t('An error occurred while fetching child data.')
      : t('An error occurred while fetching offline data.');
    return AppOkAlert(failure, undefined, undefined, t('Error'));
  }
  if (problem) AppOkAlert(t('Unable to fetch child data from server.'), undefined, undefined, problem);
  else if (!isOnline && children.length === 0)
    return AppOkAlert(t('No offline child data found.'), undefined, undefined, t('Error'));
  if (!problem || children.length > 0) openFeature(from, HOME_VISITS);
}

/** Kinds of which a supervisor has no records of her own: first she picks the worker. */
const ofWorkers = new Set([1, 2, 3, 4, 6, 7, 9, 17, 18, 21, 22, 23, HOME_VISITS, 30, 33]);
const pickWorkers: readonly number[] = [RoleId.KORVEL_SATHI_RURAL, RoleId.KORVEL_SATHI_URBAN, RoleId.UCF];

/** Handles a press on a tile of home or of the entry forms. */
export async function openTile(from: 'home' | 'hub', formId: number): Promise<void> {
  const role = store.getState().auth.loginData?.roleId ?? 0;
  if (pickWorkers.includes(role) && ofWorkers.has(formId)) await openWorkerList(formId, from === 'hub');
  else if (formId === HOME_VISITS && isWorker(role) && findWay(from, formId, role)) await getChildData(from);
  else openFeature(from, formId);
}
