import { listRecords } from '@/records/lists';
import type { Samples } from '@/routes';

import { birthWithTreatment } from '../births-deaths/kinds';

import { mtc } from './kinds';

export const samples: Samples = {
  MTCScreen: async () => ({ item: (await listRecords(birthWithTreatment))[0] }),
  MTCScreenEdit: async () => ({ formData: (await listRecords(mtc)).find(({ id }) => id) }),
  MTCApprovalListFormPage: async () => ({ approval: true, formData: await listRecords(mtc) }),
};
