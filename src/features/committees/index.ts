import type { RecordsParams } from '@/lists/RecordsScreen';
import type { Feature } from '@/routes';

import { vhsnc } from './kinds';

declare module '@/base/screens' {
  interface Screens {
    VhsncScreenList: RecordsParams | undefined;
  }
}

/** Village health committees. */
export const committees: Feature = {
  kinds: () => [vhsnc],
};
