import { APRIL, firstYearOf, toDate } from '@/base/dates';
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
import { ApprovalLevel, blockRoles, RecordStatus, RoleId, workerRoles } from '@/records/chain';
import { monthOf, yearOf } from '@/records/rows';
import { store } from '@/state';
import { getMonthlabel } from '@/state/labels';
import { pickList } from '@/state/pickLists';

import { typists } from './hbycForm';
import type { Report } from './report';

const nameLevel: readonly Tap<Report>[] = [alreadyApproved, namingLevel(workersAndSathis, [3, 4, 5, 6, 7])];

/** The calendar year of the reported month: a financial year ends with January to March of the next. */
function yearOfMonth(report: Report): number | undefined {
  const monthId = Number(report.monthId);
  const firstYear = firstYearOf(yearOf({ ...report }, 'financialYearsListHbyc'));
  if (firstYear) return firstYear + (monthId - 1 < APRIL ? 1 : 0);
  // Without a financial year: a month later than that of the entry can only be one of the year before.
  const entered = toDate(report.createdOn);
  return entered ? entered.getFullYear() - (monthId > entered.getMonth() + 1 ? 1 : 0) : undefined;
}

const columnsWith = (month: Column<Report>['value']): Column<Report>[] => [
  // Reports that wait for a decision are those of the person whom the supervisor picked.
  { title: '', value: (_, { approval }) => t(acting()[approval ? 'worker' : 'user']?.name ?? '') },
  { title: text('Month'), value: month },
  { title: text('Year'), value: yearOfMonth },
  ...rejection(workerRoles),
  { ...approvalStatus, isSettled: ({ statusId }) => Number(statusId) === RecordStatus.Approved },
  { ...approvedLevel, isSettled: (report) => isAt([ApprovalLevel.FullyApproved], report) },
];
// A waiting report has no month's name of the server: it is found by the one that its card shows.
const search = { anyCase: ['monthName', 'formStatus', 'approvedLevelState'], shown: true } as const;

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
  search: { ...search, anyCase: ['userName', ...search.anyCase] },
};

export const hbycCards: ListDeclaration<Report> = {
  title: text('HBYC Registrations'),
  look: 'cards',
  beginsWithBlock: true,
  closedTo: Object.values(RoleId).filter((role) => !typists.includes(role)),
  columns: columnsWith(({ monthId }, { language }) =>
    getMonthlabel(monthId, pickList('monthsList', store.getState().master.monthsList), language),
  ),
  ...cardAndArrow<Report>(
    [...nameLevel, ...refusing(blockRoles, { 3: doneBy.DAF })],
    [...nameLevel, ...refusing(blockRoles, { 3: doneBy.DAF, 4: doneBy.BAF })],
  ),
  // Her own name stands on each card, and the year on most.
  search: { ...search, shown: ['Month', 'Approval Status', 'Approved Level'] },
};
