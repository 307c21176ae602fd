import { acting } from '@/records/acting';
import type { Samples } from '@/routes';
import { api, dataOf } from '@/server/api';

import { allClaimsOf, type Claim } from './claim';

export const samples: Samples = {
  async IncentivesModuleEditPage() {
    const [listItem] = await allClaimsOf(acting()).catch(() => []);
    return { listItem, formData: listItem && dataOf<Claim>(await api.user.getIncentiveById(listItem.id)) };
  },
};
