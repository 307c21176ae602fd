import { t, text } from '@/base/texts';
import {
  alreadyApproved,
  approvalStatus,
  approvedLevel,
  doneBy,
  isAt,
  namingLevel,
  refusing,
  workersAndSathis,
} from '@/lists/chain';
import type { Column, ListDeclaration, Tap } from '@/lists/declaration';
import { rejection } from '@/lists/rejection';
import { cardAndArrow } from '@/lists/taps';
import { acting } from '@/records/acting';
import { ApprovalLevel, blockRoles, RecordStatus, workerRoles } from '@/records/chain';
import { monthOf } from '@/records/rows';
import { store } from '@/state';
import { getMonthlabel } from '@/state/labels';
import { pickList } from '@/state/pickLists';

import type { Report } from './report';

const nameLevel: readonly Tap<Report>[] = [alreadyApproved, namingLevel(workersAndSathis, [3, 4, 5, 6, 7])];

const columnsWith = (month: Column<Report>['value']): Column<Report>[] => [
  // Reports that wait for a decision are those of the person whom the supervisor picked.
  { title: '', value: (_, { approval }) => t(acting()[approval ? 'worker' : 'user']?.name ?? '') },
  { title: text('Month'), value: month },
  { title: text('Year'), value: ({ createdOn }) => (createdOn ? String(createdOn).slice(0, 4) : undefined) },
  ...rejection(workerRoles),
  { ...approvalStatus, isSettled: ({ statusId }) => Number(statusId) === RecordStatus.Approved },
  { ...approvedLevel, isSettled: (report) => isAt([ApprovalLevel.FullyApproved], report) },
];
const searched = ['monthName', 'formStatus', 'approvedLevelState'] as const;

export const hbncCards: ListDeclaration<Report> = {
  title: text('HBNC List'),
  look: 'cards',
  beginsWithBlock: true,
  columns: columnsWith(({ monthId }) => monthOf({ monthId })),
  ...cardAndArrow<Report>(
    [...nameLevel, ...refusing(blockRoles, { 3: doneBy.BTT })],
    [
      alreadyApproved,
      ...refusing([...workersAndSathis, ...blockRoles], { 3: doneBy.DAF, 4: doneBy.BAF }),
      ...refusing(workersAndSathis, { 5: doneBy.DPC, 6: doneBy.STATE, 7: doneBy.ANM }),
    ],
  ),
  // A waiting report has no month's name of the server: it is found by the one that its card shows.
  search: { anyCase: ['userName', ...searched], shown: true },
};

export const hbycCards: ListDeclaration<Report> = {
  title: text('HBYC Registrations'),
  look: 'cards',
  beginsWithBlock: true,
  columns: columnsWith(({ monthId }, { language }) =>
    getMonthlabel(monthId, pickList('monthsList', store.getState().master.monthsList), language),
  ),
  ...cardAndArrow<Report>(
    [...nameLevel, ...refusing(blockRoles, { 3: doneBy.DAF })],
    [...nameLevel, ...refusing(blockRoles, { 3: doneBy.DAF, 4: doneBy.BAF })],
  ),
  search: { anyCase: searched },
};
