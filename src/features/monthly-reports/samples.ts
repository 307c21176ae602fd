import { listRecords, refreshList } from '@/records/lists';
import type { Samples } from '@/routes';

import { mpr } from './kinds';

async function withWork() {
  await refreshList(mpr);
  const report = (await listRecords(mpr)).find((one) => one.mprAdditionalWorkModelList?.length);
  return { formData: report ? [report] : [], selectedItem: report?.mprAdditionalWorkModelList[0] };
}

export const samples: Samples = {
  MPRFormListHistoryAdditionalPage: withWork,
  MPRSCreenAdditionalPage: withWork,
};
