import { settings } from '@/base/settings';
import type { Feature } from '@/routes';

import { ScreenIndex } from './ScreenIndex';

declare module '@/base/screens' {
  interface Screens {
    ScreenIndex: undefined;
  }
}

/** What only a development build has. */
export const development: Feature =
  settings.ENVIRONMENT === 'DEV' ? { screens: { ScreenIndex: () => ScreenIndex } } : {};
