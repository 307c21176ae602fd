import type { RecordsParams } from '@/lists/RecordsScreen';
import type { Feature } from '@/routes';

declare module '@/base/screens' {
  interface Screens {
    NDDListFormPage: RecordsParams | undefined;
  }
}

/** Deworming day. */
export const ndd: Feature = {};
