import { text } from '@/base/texts';
import { nameOrNA, stateColumn, buttonTable, yearTabs } from '@/lists/buttonTables';
import { offerToView, workersAndSathis } from '@/lists/chain';
import type { ListDeclaration, ListSituation, Tap } from '@/lists/declaration';
import { ApprovalLevel, RoleId } from '@/records/chain';
import { monthOf } from '@/records/rows';

import { isDateBetween1And15, onlyUpdatedEarly, type Month, type MonthEntry } from './months';

/** A month's name. Where the server has none in Hindi, the phone knows it. */
export const monthName = (at: Pick<ListSituation, 'language'>, month: Partial<MonthEntry> = {}): string =>
  nameOrNA(at, month.monthName, month.monthNameHn) || monthOf({ monthId: month.monthId });

export const monthList: ListDeclaration<Month> = {
  ...buttonTable<Month>(text('AMB(Anaemia Mukt Bharat)'), [
    { title: text('Financial Year'), value: 'financialYear', width: 0.22 },
    { title: text('Month'), value: (one, at) => monthName(at, one), width: 0.26 },
    stateColumn,
  ]),
  tabs: yearTabs,
};

const hasNoReport = ({ ifaId }: Month) => !ifaId;

const approvedAlready: readonly Tap<Month>[] = [
  {
    levels: [ApprovalLevel.FullyApproved],
    ask: text('Already Approved. Do you want to view the record?'),
    open: 'view',
  },
  // Workers and Korvel Sathis are asked as in other lists, a block supervisor is not.
  ...offerToView
    .filter(({ ask, roles }) => ask && roles?.includes(RoleId.KORVEL_RURAL))
    .map((tap) => ({ ...tap, roles: workersAndSathis })),
];

export const addTaps: readonly Tap<Month>[] = [
  {
    when: (one) => hasNoReport(one) && !one.isActive,
    say: text("You Can't subbmit for this month corentely "),
  },
  { when: (one) => hasNoReport(one) && isDateBetween1And15(), open: 'edit' },
  { when: hasNoReport, say: text('You can only register the form between the 1st and 15th of the month.') },
  {
    when: (_, { approval }) => !approval && !isDateBetween1And15(),
    say: onlyUpdatedEarly,
  },
  ...approvedAlready,
  { open: 'edit' },
];

export const viewTaps: readonly Tap<Month>[] = [
  { when: hasNoReport, say: text("You don't have any record for this month") },
  ...approvedAlready,
  { open: 'view' },
];
