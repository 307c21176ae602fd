import { acting, actFor } from '@/records/acting';
import { isWorker } from '@/records/chain';
import { asWhole } from '@/records/kinds';
import { listRecords, refreshList } from '@/records/lists';
import { getKorvelList } from '@/records/workers';

import { childDetails, childList } from './childKinds';
import { canFill, scheduleOf } from './children';
import { homeVisit } from './kinds';

/** Acts for a worker, since a supervisor has no children of her own to visit. */
async function asWorker(): Promise<void> {
  const [worker] = isWorker(Number(acting().user?.roleId)) ? [] : (await getKorvelList()).workers;
  if (worker) actFor(worker);
}

export async function someChild() {
  await asWorker();
  await refreshList(childList);
  const children = await listRecords(childList);
  return { formData: children.at(-1) ?? { childId: 0 } };
}

export async function someDueVisit() {
  const { childId } = (await someChild()).formData;
  await refreshList(childDetails, undefined, childId);
  const [formData] = await listRecords(childDetails, { childId });
  return { formData, selectedItem: formData && scheduleOf(formData, []).find(canFill) };
}

export async function someVisit() {
  await asWorker();
  await refreshList(asWhole(homeVisit));
  const visits = await listRecords(homeVisit);
  return { formData: visits.at(-1) ?? { childId: 0, visitDays: 1 } };
}
