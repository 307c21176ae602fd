import { RoleId } from '@/records/chain';
import type { Feature, Way } from '@/routes';
import type { Worker } from '@/state';

import { ApprovalManagementPage } from './ApprovalManagementPage';
import { KorvelListPage } from './KorvelListPage';
import { KorvelSathiListPage } from './KorvelSathiListPage';
import hindi from './hi.json';
import { lockedUsers } from './kinds';
import { APPROVAL, PROFILE } from './openWorker';
import { firstWorker } from './samples';

declare module '@/base/screens' {
  interface Screens {
    KorvelSathiListPage: { formId: number; approval?: boolean };
    /** The worker is the one for whom the supervisor acts. */
    ApprovalManagementPage: { formData?: Worker };
  }
}

/** The people whom a supervisor supervises, and what waits for her decision. */
export const supervision: Feature = {
  kinds: () => [lockedUsers],
  hindi,
  screens: {
    KorvelSathiListPage: () => KorvelSathiListPage,
    KorvelListPage: () => KorvelListPage,
    ApprovalManagementPage: () => ApprovalManagementPage,
  },
  samples: () => ({
    KorvelSathiListPage: () => ({ formId: PROFILE }),
    KorvelListPage: () => ({ formId: APPROVAL, approval: true }),
    ApprovalManagementPage: () => firstWorker(),
  }),
  ways: [
    { from: 'worker', formId: APPROVAL, screen: 'ApprovalManagementPage' },
    // She reaches the workers through their Korvel Sathis.
    ...[APPROVAL, PROFILE].map((formId): Way => ({
      from: 'home',
      formId,
      roles: [RoleId.BAF],
      screen: 'KorvelSathiListPage',
      params: { approval: formId === APPROVAL },
    })),
    {
      from: 'hub',
      formId: APPROVAL,
      roles: [RoleId.ANM],
      screen: 'KorvelListPage',
      params: { approval: true },
    },
  ],
};
