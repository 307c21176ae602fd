import type { Feature } from '@/routes';

import { DataUploadContainer } from './DataUploadContainer';

declare module '@/base/screens' {
  interface Screens {
    /** `isSending`: she has asked for it already. */
    DataUploadContainer: { isSending: boolean } | undefined;
  }
}

export const sync: Feature = { screens: { DataUploadContainer: () => DataUploadContainer } };
