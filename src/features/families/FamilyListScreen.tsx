import { text } from '@/base/texts';
import { RecordsScreen } from '@/lists/RecordsScreen';
import {
  approvalStatus,
  approvedLevel,
  approvedTab,
  asCards,
  offerToView,
  pendingTab,
  rejectReason,
  reportTab,
} from '@/lists/chain';
import { familyId, home } from '@/lists/columns';
import type { Column, ListDeclaration } from '@/lists/declaration';
import type { ScreenProps } from '@/routes';
import { api } from '@/server/api';

import { family, type Family } from './family';

const columns: readonly Column<Family>[] = [
  familyId,
  ...home,
  { title: text('Head Member'), value: 'name', width: 0.36 },
  rejectReason,
  approvalStatus,
  approvedLevel,
];

const tables: ListDeclaration<Family> = {
  title: text('Family Registrations'),
  look: 'table',
  columns,
  taps: offerToView,
  tabs: [pendingTab, approvedTab, reportTab],
  search: { anyCase: ['name', 'villageName'], asTyped: ['familyMbrId', 'aadharNo', 'regNo'] },
};

/** All families of a worker on one list. */
const cards = asCards(tables);

export const FamilyFormsModuleListScreen = ({ route }: ScreenProps<'FamilyFormsModuleListScreen'>) => (
  <RecordsScreen kind={family} list={tables} params={route.params} report={api.user.getFamilyListByIdNew} />
);

export const FamilyFormsListPage = ({ route }: ScreenProps<'FamilyFormsListPage'>) => (
  <RecordsScreen kind={family} list={cards} params={route.params} />
);
