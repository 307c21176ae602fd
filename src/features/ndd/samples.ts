import type { Samples } from '@/routes';

import { ownRecords, sessionRows } from './lookups';

const noRows = () => [];

export const samples: Samples = {
  async NDDRegistrationPage() {
    const [row] = await sessionRows().load().catch(noRows);
    return row?.isObjectData ? { addItem: row } : { formData: row };
  },
  NDDFollowUPUpDatePage: async () => ({ formData: (await ownRecords().load().catch(noRows))[0] }),
};
