import type { RecordsParams } from '@/lists/RecordsScreen';
import type { Feature } from '@/routes';

import hindi from './hi.json';
import { childDetails, childList, homeVisit } from './kinds';

declare module '@/base/screens' {
  interface Screens {
    HbncHomeVisitListScreen: RecordsParams | undefined;
  }
}

/** Visits to newborns and young children at home. */
export const homeVisits: Feature = {
  kinds: () => [homeVisit, childList, childDetails],
  hindi,
};
