import type { OpensWith } from '@/routes';

import { historyOf, isResolved } from './grievance';

export const opensWith: OpensWith = {
  async GrivenceFormEditScreen() {
    const all = await historyOf()
      .load()
      .catch(() => []);
    return { formData: all.find(isResolved) ?? all[0] ?? {} };
  },
};
