import { text } from '@/base/texts';
import { RecordsScreen } from '@/lists/RecordsScreen';
import {
  approvalStatus,
  approvedLevel,
  approvedTab,
  offerToView,
  pendingTab,
  readApproved,
  refuseApproved,
  rejectReason,
  reportTab,
} from '@/lists/chain';
import type { Column, ListDeclaration } from '@/lists/declaration';
import type { ScreenProps } from '@/routes';
import { api } from '@/server/api';

import { family, type Family } from './family';

const place = (level: 'village' | 'ward', title: string): Column<Family> => ({
  title,
  value: (record, { language }) =>
    (language === 'hi' && record[`${level}NameHn`]) || (record[`${level}Name`] ?? ''),
  show: ({ urban }) => urban === (level === 'ward'),
});

const columns: readonly Column<Family>[] = [
  { title: text('Family ID'), value: 'familyMbrId' },
  place('ward', text('Ward')),
  place('village', text('Village Name')),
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
const cards: ListDeclaration<Family> = {
  ...tables,
  look: 'cards',
  tabs: undefined,
  taps: [readApproved, ...refuseApproved],
};

export const FamilyFormsModuleListScreen = ({ route }: ScreenProps<'FamilyFormsModuleListScreen'>) => (
  <RecordsScreen kind={family} list={tables} params={route.params} report={api.user.getFamilyListByIdNew} />
);

export const FamilyFormsListPage = ({ route }: ScreenProps<'FamilyFormsListPage'>) => (
  <RecordsScreen kind={family} list={cards} params={route.params} />
);
