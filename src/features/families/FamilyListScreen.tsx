import { text } from '@/base/texts';
import { RecordsScreen } from '@/lists/RecordsScreen';
import { approvedTab, asCards, offerToView, pendingTab, reportTab, standing } from '@/lists/chain';
import { familyId, home } from '@/lists/columns';
import type { ListDeclaration } from '@/lists/declaration';
import type { ScreenProps } from '@/routes';
import { api } from '@/server/api';

import { family, type Family } from './family';

const tables: ListDeclaration<Family> = {
  title: text('Family Registrations'),
  look: 'table',
  columns: [familyId, ...home, { title: text('Head Member'), value: 'name', width: 0.36 }, ...standing],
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
