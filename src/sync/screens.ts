import type { Feature } from '@/routes';

import { DataUploadContainer } from './DataUploadContainer';

declare module '@/base/screens' {
  interface Screens {
    /** `isSending`: the upload begins with the screen, since she has already asked for it. */
    DataUploadContainer: { isSending: boolean } | undefined;
  }
}

export const sync: Feature = { screens: { DataUploadContainer: () => DataUploadContainer } };
