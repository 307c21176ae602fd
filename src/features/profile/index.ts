import { text } from '@/base/texts';
import { korvelSathiRoles, RoleId, workerRoles } from '@/records/chain';
import type { Feature } from '@/routes';

import { ANMProfileManagaementScreen } from './ANMProfileManagaementScreen';
import { KorvelProfileManagementPage } from './KorvelProfileManagementPage';
import { Korvelprofile } from './Korvelprofile';
import {
  UrbanKorvelApprovalPage,
  UrbanKorvelEditPage,
  UrbanKorvelSathiEditPage,
  UrbanKorvelSathiPage,
  UrbanKorvelScreen,
} from './UrbanKorvelScreen';
import hindi from './hi.json';
import { anmProfile, korvelProfile, urbanProfile } from './kinds';
import { firstOfRole, firstProfile } from './opensWith';

interface ProfileParams {
  /** Opens the user's own profile. */
  isForView?: boolean;
  /** Opens the profile of somebody whom she supervises. */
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
    /** `formData` is a profile that waits on the phone. */
    UrbanKorvelScreen: { formData?: object } | undefined;
    /** `item` is the user code of the person whose profile is opened. */
    UrbanKorvelEditPage: { item: string };
    UrbanKorvelSathiPage: { formData?: object } | undefined;
    UrbanKorvelSathiEditPage: { item: string };
    UrbanKorvelApprovalPage: undefined;
  }
}

const PROFILES = 6;
const ANMS = 12;
const from = ['home', 'hub'] as const;

/** The profiles of workers, supervisors and ANMs. */
export const profile: Feature = {
  kinds: () => [korvelProfile, anmProfile, urbanProfile],
  hindi,
  screens: {
    KorvelProfileManagementPage: () => KorvelProfileManagementPage,
    // No tile leads to these two: `KorvelProfileManagementPage` shows and changes the same profiles.
    KorvelViewProfileScreen: () => KorvelProfileManagementPage,
    Korvelprofile: () => Korvelprofile,
    ANMProfileManagaementScreen: () => ANMProfileManagaementScreen,
    UrbanKorvelScreen: () => UrbanKorvelScreen,
    UrbanKorvelEditPage: () => UrbanKorvelEditPage,
    UrbanKorvelSathiPage: () => UrbanKorvelSathiPage,
    UrbanKorvelSathiEditPage: () => UrbanKorvelSathiEditPage,
    // No tile leads here, and it is empty: `KorvelProfileManagementPage` has the decisions.
    UrbanKorvelApprovalPage: () => UrbanKorvelApprovalPage,
  },
  opensWith: () => ({
    KorvelProfileManagementPage: () => ({ isForView: true }),
    KorvelViewProfileScreen: () => firstProfile(),
    UrbanKorvelEditPage: () => firstOfRole(RoleId.KORVEL_URBAN),
    UrbanKorvelSathiEditPage: () => firstOfRole(RoleId.KORVEL_SATHI_URBAN),
  }),
  tiles: [
    {
      name: 'profile',
      formId: 6,
      title: text('Korvel Management Profile'),
      icon: 'KORVEL_PROFILE',
      percentage: 68,
      counts: 'KorvelRegistration',
      countsForAll: true,
      ofWorkers: true,
      inHub: { percentage: 78 },
      inSupervisorsHub: { percentage: 68 },
    },
    {
      name: 'anmProfile',
      formId: 12,
      title: text('ANM Profile Management'),
      icon: 'KORVEL_PROFILE',
      counts: 'AnmRegistration',
      countsForAll: true,
      inHub: { icon: 'VACCINATION_DONE' },
    },
  ],
  ways: [
    {
      from,
      formId: PROFILES,
      roles: workerRoles,
      screen: 'KorvelProfileManagementPage',
      params: { isForView: true },
    },
    { from: 'worker', formId: PROFILES, screen: 'KorvelProfileManagementPage', params: { isForView2: true } },
    { from, formId: ANMS, screen: 'KorvelListPage' },
    { from: 'worker', formId: ANMS, screen: 'ANMProfileManagaementScreen' },
  ],
  menus: [
    { from, formId: PROFILES, roles: [RoleId.BAF], title: text('Korvel Sathi List') },
    { from, formId: PROFILES, roles: [RoleId.KORVEL_SATHI_RURAL, RoleId.UCF], title: text('Korvel List') },
    {
      from,
      formId: PROFILES,
      roles: [RoleId.BAF, RoleId.KORVEL_SATHI_RURAL],
      title: text('New Korvel'),
      screen: 'KorvelProfileManagementPage',
      params: { addNew: true },
    },
    { from, formId: ANMS, roles: korvelSathiRoles, title: text('ANM List') },
    {
      from,
      formId: ANMS,
      roles: korvelSathiRoles,
      title: text('New ANM'),
      screen: 'ANMProfileManagaementScreen',
    },
  ],
};
