import type { Samples } from '@/routes';

import { historyOf, isResolved } from './grievance';

export const samples: Samples = {
  async GrivenceFormEditScreen() {
    const all = await historyOf()
      .load()
      .catch(() => []);
    return { formData: all.find(isResolved) ?? all[0] ?? {} };
  },
};
