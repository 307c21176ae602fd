import type { Feature } from '@/routes';

import { DataUploadContainer } from './DataUploadContainer';

declare module '@/base/screens' {
  interface Screens {
    DataUploadContainer: undefined;
  }
}

export const sync: Feature = { screens: { DataUploadContainer: () => DataUploadContainer } };
