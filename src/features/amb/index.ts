import type { RecordsParams } from '@/lists/RecordsScreen';
import type { Feature } from '@/routes';

import hindi from './hi.json';
import { ambCurrentYear, ambPreviousYear } from './kinds';

declare module '@/base/screens' {
  interface Screens {
    AMBYearListFormPage: RecordsParams | undefined;
  }
}

/** Monthly anaemia reports. */
export const amb: Feature = {
  kinds: () => [ambCurrentYear, ambPreviousYear],
  hindi,
};
