import type { RecordsParams } from '@/lists/RecordsScreen';
import type { Feature } from '@/routes';

import hindi from './hi.json';
import { hbnc, hbyc } from './kinds';

declare module '@/base/screens' {
  interface Screens {
    HbncFormsListPage: RecordsParams | undefined;
    HbycFormsListPage: RecordsParams | undefined;
  }
}

/** The monthly reports on the care of newborns and young children. */
export const careReports: Feature = {
  kinds: () => [hbnc, hbyc],
  hindi,
};
