import type { OpensWith } from '@/routes';

import { ownRecords, sessionRows } from './lookups';

const noRows = () => [];

export const opensWith: OpensWith = {
  async NDDRegistrationPage() {
    const [row] = await sessionRows().load().catch(noRows);
    return row?.isObjectData ? { addItem: row } : { formData: row };
  },
  NDDFollowUPUpDatePage: async () => ({ formData: (await ownRecords().load().catch(noRows))[0] }),
};
