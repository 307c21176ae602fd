import type { RecordsParams } from '@/lists/RecordsScreen';
import type { Feature } from '@/routes';

import { mtc } from './kinds';

declare module '@/base/screens' {
  interface Screens {
    MTCListFormPage: RecordsParams | undefined;
    MTCApprovalListFormPage: RecordsParams | undefined;
  }
}

/** The treatment of malnourished children. */
export const malnutrition: Feature = {
  kinds: () => [mtc],
};
