import { text } from '@/base/texts';
import { RecordsScreen } from '@/lists/RecordsScreen';
import {
  action,
  approvalStatus,
  approvedLevel,
  approvedTab,
  levelOrRemark,
  offerToView,
  pendingTab,
  refuseApproved,
  rejectReason,
  reportTab,
  sayLevel,
} from '@/lists/chain';
import { familyId, home, ownHome } from '@/lists/columns';
import type { Column, ListDeclaration } from '@/lists/declaration';
import { whenRejected } from '@/lists/rejection';
import { workerRoles } from '@/records/chain';
import type { ScreenProps } from '@/routes';
import { api } from '@/server/api';

import { family, type Family } from './family';

const head: Column<Family> = { title: text('Head Member'), value: 'name', width: 0.25, stays: true };
const search = { anyCase: ['name', 'villageName'], asTyped: ['familyMbrId', 'aadharNo', 'regNo'] } as const;

export const familyTables: ListDeclaration<Family> = {
  title: text('Family Registrations'),
  look: 'table',
  columns: [
    familyId,
    ...home,
    // A family's record names no such person: the column stays empty.
    { title: text('Name of mother/father/husband'), value: () => '', width: 0.2 },
    head,
    rejectReason,
    approvalStatus,
    levelOrRemark,
    action,
  ],
  taps: offerToView,
  tabs: [pendingTab, approvedTab, reportTab],
  search,
};

/** All families of a worker on one list. */
export const familyCards: ListDeclaration<Family> = {
  title: text('Family Registrations'),
  look: 'cards',
  columns: [
    familyId,
    ...ownHome,
    head,
    approvalStatus,
    whenRejected(workerRoles, approvedLevel),
    rejectReason,
    { ...levelOrRemark, show: undefined },
  ],
  taps: sayLevel,
  arrowTaps: refuseApproved,
  search,
};

export const FamilyFormsModuleListScreen = ({ route }: ScreenProps<'FamilyFormsModuleListScreen'>) => (
  <RecordsScreen
    kind={family}
    list={familyTables}
    params={route.params}
    report={api.user.getFamilyListByIdNew}
  />
);

export const FamilyFormsListPage = ({ route }: ScreenProps<'FamilyFormsListPage'>) => (
  <RecordsScreen kind={family} list={familyCards} back="home" params={route.params} />
);
