import { kinds } from '@/features';

import { uploadAll, type UploadReport } from './upload';

/** Sends what waits without a screen. It has ended when its work has; the phone may then sleep again. */
export const backgroundSync = (userCode: string): Promise<UploadReport> => uploadAll(kinds, userCode);
