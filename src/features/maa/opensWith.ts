import { listRecords } from '@/records/lists';
import type { OpensWith } from '@/routes';

import { maa } from './kinds';

export const opensWith: OpensWith = {
  MAAScreenEdit: async () => ({ formData: (await listRecords(maa))[0] }),
  MAAEditListFormPage: async () => ({ formData: await listRecords(maa) }),
  MAAApprovalListFormPage: async () => ({ approval: true, formData: await listRecords(maa) }),
};
