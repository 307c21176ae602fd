import { text } from '@/base/texts';
import type { RecordsParams } from '@/lists/RecordsScreen';
import { workerRoles } from '@/records/chain';
import type { Feature, FormParams } from '@/routes';

import { IncentivesModuleListPage } from './ClaimListScreen';
import { ClaimScreen } from './ClaimScreen';
import { allClaimsOf, claim, type Claim, type IncentiveClaimListItem } from './claim';
import hindi from './hi.json';
import { opensWith } from './opensWith';
import { registration, type IncentiveRegistration } from './registration/registration';
import { IncentivesListPage, IncentivesRegistrationScreen } from './registration/screens';

declare module '@/base/screens' {
  interface Screens {
    IncentivesModuleListPage: RecordsParams | undefined;
    IncentivesModuleAddPage: FormParams<Claim> | undefined;
    IncentivesModuleEditPage: FormParams<Claim> & { listItem?: IncentiveClaimListItem };
    IncentivesListPage: RecordsParams | undefined;
    IncentivesRegistrationScreen: FormParams<IncentiveRegistration> | undefined;
  }
}

/** A worker's claims of her incentives. */
export const claims: Feature = {
  kinds: () => [claim, registration],
  hindi,
  screens: {
    IncentivesModuleListPage: () => IncentivesModuleListPage,
    IncentivesModuleAddPage: () => ClaimScreen,
    IncentivesModuleEditPage: () => ClaimScreen,
    // No tile leads to these two, of single incentives: `IncentivesModuleListPage` lists the claims.
    IncentivesListPage: () => IncentivesListPage,
    IncentivesRegistrationScreen: () => IncentivesRegistrationScreen,
  },
  tiles: [{ name: 'incentive', formId: 16, title: text('Incentives Registration Form'), icon: 'INCENTIVE' }],
  ways: [
    { from: ['home', 'hub'], formId: 16, roles: workerRoles, screen: 'IncentivesModuleListPage' },
    { from: ['home', 'hub'], formId: 16, screen: 'KorvelListPage' },
    { from: 'worker', formId: 16, screen: 'IncentivesModuleListPage' },
  ],
  pending: () => ({ incentive: allClaimsOf }),
  opensWith: () => opensWith,
};
