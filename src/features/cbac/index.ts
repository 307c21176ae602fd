import type { RecordsParams } from '@/lists/RecordsScreen';
import type { Feature } from '@/routes';

declare module '@/base/screens' {
  interface Screens {
    CBACFormFamilyListScreen: RecordsParams | undefined;
  }
}

/** The risk checklist for adults. */
export const cbac: Feature = {};
