import { text } from '@/base/texts';
import { APPROVAL_TILE, RoleId } from '@/records/chain';
import type { Feature, Way } from '@/routes';
import type { Worker } from '@/state';

import { ApprovalManagementPage } from './ApprovalManagementPage';
import { ClusterWardTaggingPage } from './ClusterWardTaggingPage';
import { EntryFormsListPage } from './EntryFormsListPage';
import { KorvelListPage } from './KorvelListPage';
import { KorvelSathiListPage } from './KorvelSathiListPage';
import { LockedUserListScreen } from './LockedUserListScreen';
import { StatusApprovedPage } from './StatusApprovedPage';
import { UrbanKorvelListPage, UrbanKorvelSathiListPage } from './UrbanListPage';
import hindi from './hi.json';
import { lockedUsers } from './kinds';
import { firstWorker, pickedWorker } from './opensWith';
import { getUrbanKorvelListNew } from './urbanPeople';

declare module '@/base/screens' {
  interface Screens {
    KorvelSathiListPage: { formId: number; approval?: boolean };
    /** The hub is that of the worker for whom the supervisor acts. */
    ApprovalManagementPage: { formData?: Worker };
    UrbanKorvelListPage: { formId?: number; approval?: boolean } | undefined;
    UrbanKorvelSathiListPage: { formId?: number; approval?: boolean } | undefined;
    ClusterWardTaggingPage: undefined;
    LockedUserListScreen: undefined;
    StatusApprovedPage: undefined;
    KorvelApprovalManagementPage: { formData?: Worker };
    /** `korvelCode` is the user code, in JSON, of the one worker to list. */
    EntryFormsListPage: { formId: number; korvelCode?: string; checkBoxStatus?: boolean };
  }
}

const PROFILE = 6;

/** The people whom a supervisor supervises, and what waits for her decision. */
export const supervision: Feature = {
  kinds: () => [lockedUsers],
  hindi,
  screens: {
    KorvelSathiListPage: () => KorvelSathiListPage,
    KorvelListPage: () => KorvelListPage,
    ApprovalManagementPage: () => ApprovalManagementPage,
    UrbanKorvelListPage: () => UrbanKorvelListPage,
    UrbanKorvelSathiListPage: () => UrbanKorvelSathiListPage,
    ClusterWardTaggingPage: () => ClusterWardTaggingPage,
    LockedUserListScreen: () => LockedUserListScreen,
    // No tile leads to these three: `ApprovalManagementPage` shows what waits for a decision.
    StatusApprovedPage: () => StatusApprovedPage,
    KorvelApprovalManagementPage: () => StatusApprovedPage,
    EntryFormsListPage: () => EntryFormsListPage,
  },
  opensWith: () => ({
    KorvelSathiListPage: () => ({ formId: PROFILE }),
    KorvelListPage: () => ({ formId: APPROVAL_TILE, approval: true }),
    ApprovalManagementPage: () => pickedWorker(),
    KorvelApprovalManagementPage: () => firstWorker(),
    EntryFormsListPage: () => ({ formId: PROFILE }),
  }),
  tiles: [
    {
      name: 'approval',
      formId: 33,
      title: text('Approval'),
      icon: 'SURVEY_DONE',
      percentage: 68,
      ofWorkers: true,
      inHub: { percentage: 78 },
      inSupervisorsHub: { percentage: 68 },
    },
    {
      name: 'lockedUsers',
      formId: 88,
      title: text('Locked User'),
      icon: 'SURVEY_DONE',
      inHub: { icon: 'VACCINATION_DONE' },
    },
  ],
  menus: [
    {
      from: 'home',
      formId: PROFILE,
      roles: [RoleId.UCF],
      title: text('Urban Korvel List'),
      screen: 'UrbanKorvelListPage',
      params: { approval: false },
      alongside: () => void getUrbanKorvelListNew(),
    },
    {
      from: 'home',
      formId: PROFILE,
      roles: [RoleId.UCF],
      title: text('Urban Korvel Sathi List'),
      screen: 'UrbanKorvelSathiListPage',
      params: { approval: false },
    },
    {
      from: 'home',
      formId: PROFILE,
      roles: [RoleId.UCF],
      title: text('Cluster Ward Tagging'),
      screen: 'ClusterWardTaggingPage',
    },
  ],
  ways: [
    { from: ['home', 'hub'], formId: 88, screen: 'LockedUserListScreen' },
    { from: 'worker', formId: APPROVAL_TILE, screen: 'ApprovalManagementPage' },
    // A block supervisor reaches the workers through their Korvel Sathis.
    ...[APPROVAL_TILE, PROFILE].map((formId): Way => ({
      from: 'home',
      formId,
      roles: [RoleId.BAF],
      screen: 'KorvelSathiListPage',
      params: { approval: formId === APPROVAL_TILE },
    })),
    {
      from: 'hub',
      formId: APPROVAL_TILE,
      roles: [RoleId.ANM],
      screen: 'KorvelListPage',
      params: { approval: true },
    },
  ],
};
