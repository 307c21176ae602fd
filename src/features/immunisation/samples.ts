import type { Samples } from '@/routes';

import { pastMonth } from './periods';

export const samples: Samples = {
  ChildVaccinationDueListDetailsScreen: () => ({ ...pastMonth(), vaccineId: 0 }),
};
