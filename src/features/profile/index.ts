import type { Feature } from '@/routes';

import hindi from './hi.json';
import { anmProfile, korvelProfile } from './kinds';

declare module '@/base/screens' {
  interface Screens {
    KorvelProfileManagementPage: { isForView?: boolean; formData?: object | null };
  }
}

/** The profiles of workers, supervisors and ANMs. */
export const profile: Feature = {
  kinds: () => [korvelProfile, anmProfile],
  hindi,
};
