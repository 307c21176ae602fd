import { acting } from '@/records/acting';
import type { OpensWith } from '@/routes';
import { api, dataOf } from '@/server/api';

import { allClaimsOf, type Claim } from './claim';

export const opensWith: OpensWith = {
  async IncentivesModuleEditPage() {
    const [listItem] = await allClaimsOf(acting()).catch(() => []);
    return { listItem, formData: listItem && dataOf<Claim>(await api.user.getIncentiveById(listItem.id)) };
  },
};
