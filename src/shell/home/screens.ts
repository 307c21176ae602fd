import type { Feature } from '@/routes';

import { HomeScreen } from './HomeScreen';

declare module '@/routes' {
  interface Screens {
    HomeScreen: undefined;
    ChangePasswordScreen: undefined;
  }
}

export const home: Feature = { screens: { HomeScreen: () => HomeScreen } };
