import type { RecordsParams } from '@/lists/RecordsScreen';
import type { Feature } from '@/routes';

import { maa } from './kinds';

declare module '@/base/screens' {
  interface Screens {
    MAAApprovalListFormPage: RecordsParams | undefined;
  }
}

/** The quarterly mothers' meetings. */
export const maaMeetings: Feature = {
  kinds: () => [maa],
};
