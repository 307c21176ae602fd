import { DateHelper } from '@/base/dates';
import { text } from '@/base/texts';
import { RecordsScreen } from '@/lists/RecordsScreen';
import { approvedTab, offerToView, pendingTab, standing } from '@/lists/chain';
import { familyId } from '@/lists/columns';
import type { ListDeclaration } from '@/lists/declaration';
import { RoleId } from '@/records/chain';
import type { ScreenProps } from '@/routes';

import { pregnant } from './CoupleListScreen';
import { ecTracking, type Visit } from './visit';

const visits: ListDeclaration<Visit> = {
  title: text('EC Tracking Registrations'),
  look: 'table',
  columns: [
    { title: text('VisitNo :'), value: 'visitNo', width: 0.24 },
    { title: text('VisitDate :'), value: ({ visitDate }) => DateHelper.formatToOnlyDate(visitDate) },
    { title: text('Female Name'), value: 'femaleName' },
    pregnant,
    familyId,
    ...standing,
  ],
  taps: offerToView,
  tabs: [pendingTab, approvedTab],
  closedTo: [RoleId.BAF, RoleId.UCF],
};

export const ECTrackingFormListScreen = ({ route }: ScreenProps<'ECTrackingFormListScreen'>) => (
  <RecordsScreen kind={ecTracking} list={visits} params={route.params} />
);
