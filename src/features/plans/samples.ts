import type { Samples } from '@/routes';

import { getAprApprovalData, wholeBlock } from './decisions';
import { aprMode } from './modes';
import type { Plan } from './plan';

export const samples: Samples = {
  // The tile opens her own plans; nothing else hands in those of others.
  APRListFormPage: async () => ({
    formId: 1101,
    approval: true,
    formData: (await getAprApprovalData(aprMode, wholeBlock)
      .ask()
      .catch(() => [])) as Plan[],
  }),
};
