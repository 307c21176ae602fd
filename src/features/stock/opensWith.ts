import { forWorker } from '@/records/forWorker';
import type { OpensWith } from '@/routes';

/** No tile opens a register for a worker or for approval: the index shows a supervisor one of each. */
export const opensWith: OpensWith = {
  DrugStockDetailsListScreen: () => forWorker(39),
  async InventoryModuleListScreen() {
    const params = await forWorker(39);
    return { ...params, approval: params.isNotKorvel };
  },
};
