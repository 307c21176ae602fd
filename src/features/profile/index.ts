import type { Feature } from '@/routes';

import hindi from './hi.json';
import { anmProfile, korvelProfile } from './kinds';

interface ProfileParams {
  /** Her own profile. */
  isForView?: boolean;
  /** The profile of somebody whom she supervises. */
  isForView2?: boolean;
  addNew?: boolean;
  formData?: object | null;
}

declare module '@/base/screens' {
  interface Screens {
    KorvelProfileManagementPage: ProfileParams;
    KorvelViewProfileScreen: ProfileParams;
    Korvelprofile: { formData?: { id?: unknown; value?: object } } | undefined;
    ANMProfileManagaementScreen: { formData?: object | null } | undefined;
    UrbanKorvelScreen: undefined;
    /** `item` is the user code of the person whose profile is opened. */
    UrbanKorvelEditPage: { item: string };
    UrbanKorvelSathiPage: undefined;
    UrbanKorvelSathiEditPage: { item: string };
    UrbanKorvelApprovalPage: undefined;
  }
}

/** The profiles of workers, supervisors and ANMs. */
export const profile: Feature = {
  kinds: () => [korvelProfile, anmProfile],
  hindi,
};
