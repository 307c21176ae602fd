import { kinds } from '@/features/kinds';

import { uploadAll, type UploadReport } from './upload';

/** Sends waiting records while no screen is open. The phone may sleep again once the promise is settled. */
export async function backgroundSync(userCode: string): Promise<UploadReport> {
  const report = await uploadAll(kinds, userCode);
  await report.refreshed;
  return report;
}
