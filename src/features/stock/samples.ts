import { forWorker } from '@/records/sampleWorker';
import type { Samples } from '@/routes';

/** No tile opens a register for a worker or for approval: the index shows a supervisor one of each. */
export const samples: Samples = {
  DrugStockDetailsListScreen: () => forWorker(39),
  async InventoryModuleListScreen() {
    const params = await forWorker(39);
    return { ...params, approval: params.isNotKorvel };
  },
};
