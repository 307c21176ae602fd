import { DateHelper } from '@/base/dates';
import { text } from '@/base/texts';
import { RecordsScreen } from '@/lists/RecordsScreen';
import { action, approvalColumns, approvedTab, offerToView, pendingTab } from '@/lists/chain';
import { familyId } from '@/lists/columns';
import type { ListDeclaration } from '@/lists/declaration';
import { blockRoles, RoleId } from '@/records/chain';
import type { ScreenProps } from '@/routes';

import { pregnant } from './CoupleListScreen';
import { ecTracking, type Visit } from './visit';

const visitTables: ListDeclaration<Visit> = {
  title: text('EC Tracking Registrations'),
  look: 'table',
  columns: [
    { title: text('VisitNo :'), value: 'visitNo', width: 0.2, stays: true },
    { title: text('VisitDate :'), value: ({ visitDate }) => DateHelper.formatToOnlyDate(visitDate) },
    { title: text('Female Name'), value: 'femaleName', stays: true },
    pregnant,
    familyId,
    ...approvalColumns,
    action,
  ],
  taps: offerToView,
  tabs: [approvedTab, pendingTab],
  located: true,
  closedTo: [...blockRoles, RoleId.ANM],
};

export const ECTrackingFormListScreen = ({ route }: ScreenProps<'ECTrackingFormListScreen'>) => (
  <RecordsScreen kind={ecTracking} list={visitTables} back="entryForms" params={route.params} />
);
