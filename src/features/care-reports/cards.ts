import { t, text } from '@/base/texts';
import {
  alreadyApproved,
  approvalStatus,
  approvedLevel,
  isAt,
  rejectedInChain,
  rejectReason,
  workersAndSathis,
} from '@/lists/chain';
import type { Column, ListDeclaration, ListedRecord, Tap } from '@/lists/declaration';
import { cardAndArrow } from '@/lists/taps';
import { acting } from '@/records/acting';
import { ApprovalLevel, RecordStatus, rejectRemark, RoleId, workerRoles } from '@/records/chain';
import { monthOf } from '@/records/rows';
import { store } from '@/state';
import { captalizeFirstLetter, getMonthlabel } from '@/state/labels';
import { pickList } from '@/state/pickLists';

import type { Report } from './report';

/** The two red lines of a record that came back: from which level, and why. */
export const rejection = (
  roles: readonly number[],
  level: Column<ListedRecord> = approvedLevel,
): Column<ListedRecord>[] =>
  [
    level,
    {
      title: rejectReason.title,
      value: (record: ListedRecord) => captalizeFirstLetter(rejectRemark(record)) ?? '',
    },
  ].map(({ title, value }) => ({
    title,
    value: (record, at) =>
      isAt(rejectedInChain, record) && typeof value === 'function' ? value(record, at) : undefined,
    show: ({ role }) => roles.includes(role),
    warns: true,
  }));

/** Says who has approved, for each of some levels. */
export const doneBy = (
  roles: readonly number[],
  says: Readonly<Record<number, string>>,
): Tap<ListedRecord>[] =>
  Object.entries(says).map(([level, say]) => ({ roles, levels: [Number(level)], say }));

export const by = {
  daf: text('Approval already done by DAF.'),
  baf: text('Approval already done by BAF.'),
  dpc: text('Approval already done by DPC.'),
  state: text('Approval already done by STATE.'),
  anm: text('Approval already done by ANM/CHO.'),
};

const block = [RoleId.BAF, RoleId.UCF];

const nameLevel: readonly Tap<Report>[] = [
  alreadyApproved,
  {
    roles: workersAndSathis,
    levels: [3, 4, 5, 6, 7],
    say: ({ approvedLevelId }, { levelText }) => levelText(approvedLevelId) || text('Already Approved'),
  },
];

const columnsWith = (month: Column<Report>['value']): Column<Report>[] => [
  { title: '', value: () => t(acting().user?.name ?? '') },
  { title: text('Month'), value: month },
  { title: text('Year'), value: ({ createdOn }) => String(createdOn ?? '').slice(0, 4) },
  ...rejection(workerRoles),
  { ...approvalStatus, isSettled: ({ statusId }) => Number(statusId) === RecordStatus.Approved },
  { ...approvedLevel, isSettled: (report) => isAt([ApprovalLevel.FullyApproved], report) },
];
const searched = ['monthName', 'formStatus', 'approvedLevelState'] as const;

export const hbncCards: ListDeclaration<Report> = {
  title: text('HBNC List'),
  look: 'cards',
  columns: columnsWith(({ monthId }) => monthOf({ monthId })),
  ...cardAndArrow<Report>(
    [...nameLevel, ...doneBy(block, { 3: text('Approval already done by BTT.') })],
    [
      alreadyApproved,
      ...doneBy([...workersAndSathis, ...block], { 3: by.daf, 4: by.baf }),
      ...doneBy(workersAndSathis, { 5: by.dpc, 6: by.state, 7: by.anm }),
    ],
  ),
  // A report that is not sent yet has its month's name only on the card.
  search: { anyCase: ['userName', ...searched], shown: true },
};

export const hbycCards: ListDeclaration<Report> = {
  title: text('HBYC Registrations'),
  look: 'cards',
  columns: columnsWith(({ monthId }, { language }) =>
    getMonthlabel(monthId, pickList('monthsList', store.getState().master.monthsList), language),
  ),
  ...cardAndArrow<Report>(
    [...nameLevel, ...doneBy(block, { 3: by.daf })],
    [...nameLevel, ...doneBy(block, { 3: by.daf, 4: by.baf })],
  ),
  search: { anyCase: searched },
};
