import type { RecordsParams } from '@/lists/RecordsScreen';
import type { Feature } from '@/routes';

declare module '@/base/screens' {
  interface Screens {
    IncentivesModuleListPage: RecordsParams | undefined;
  }
}

/** A worker's claims of her incentives. */
export const claims: Feature = {};
