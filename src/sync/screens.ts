import type { Feature } from '@/routes';

import { DataUploadContainer } from './DataUploadContainer';

declare module '@/routes' {
  interface Screens {
    DataUploadContainer: undefined;
  }
}

export const sync: Feature = { screens: { DataUploadContainer: () => DataUploadContainer } };
