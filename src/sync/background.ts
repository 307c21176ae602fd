import { kinds } from '@/features/kinds';

import { uploadAll, type UploadReport } from './upload';

/** Sends what waits without a screen. It has ended when its work has; the phone may then sleep again. */
export async function backgroundSync(userCode: string): Promise<UploadReport> {
  const report = await uploadAll(kinds, userCode);
  await report.refreshed;
  return report;
}
