import type { RecordsParams } from '@/lists/RecordsScreen';
import type { Feature } from '@/routes';

import { pla } from './kinds';

declare module '@/base/screens' {
  interface Screens {
    PLAListPage: RecordsParams | undefined;
  }
}

/** Participatory learning meetings. */
export const plaMeetings: Feature = {
  kinds: () => [pla],
};
