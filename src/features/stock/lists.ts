import { t, text } from '@/base/texts';
import {
  alreadyApproved,
  approvalStatus,
  approvedLevel,
  doneBy,
  inRuralChain,
  isAt,
  namingLevel,
  partlyApproved,
  refusing,
  ruralWorkerAndSathi,
  usualLevels,
} from '@/lists/chain';
import type { Column, ListDeclaration, Tap } from '@/lists/declaration';
import { ApprovalLevel, isRejected, rejectRemark, RoleId, stepOf, urbanRoles } from '@/records/chain';
import { dayOf } from '@/records/rows';
import { captalizeFirstLetter } from '@/state/labels';

import { drugStock, inventory, registerOf, type EntryKey, type Register, type StockEntry } from './entry';

const { BAF, KORVEL_URBAN } = RoleId;
const someApproved = [...partlyApproved, ApprovalLevel.PendingUcf];

/** An entry that a supervisor made may begin with the block: then no Korvel Sathi has left a remark on it. */
const hasApproval = (entry: StockEntry): boolean =>
  isAt(someApproved, entry) &&
  (!entry.isWorkForOther || !!entry.ksAprRemarks || stepOf(entry) > ApprovalLevel.ApprovedByKorvelSathi);

/** A town's worker is not shown the chain, but what has become of her entry. */
const outcome: Column<StockEntry> = {
  title: '',
  show: ({ role }) => role === KORVEL_URBAN,
  warns: isRejected,
  value(entry) {
    if (isRejected(entry)) {
      return [t('Rejected'), captalizeFirstLetter(rejectRemark(entry))].filter(Boolean).join(': ');
    }
    if (hasApproval(entry)) return t('Approved by Korvel Sathi');
    return isAt([ApprovalLevel.FullyApproved], entry) ? t('Approved') : undefined;
  },
};

/** A change of an approved entry begins its approvals anew. */
const changeApproved: Tap<StockEntry> = {
  when: (entry, { approval }) => !approval && entry.sync_status !== 0 && hasApproval(entry),
  ask: text('This has been approved. If you change it, it must be approved again. Do you want to change it?'),
  open: 'edit',
};

const taps = (inChain: readonly Tap<StockEntry>[], toBlock: string): Tap<StockEntry>[] => [
  alreadyApproved,
  // In a town no level closes an entry to anybody.
  { ...changeApproved, roles: urbanRoles },
  { roles: urbanRoles, open: 'edit' },
  ...inChain,
  { roles: [BAF], levels: [3], say: toBlock },
  changeApproved,
  { open: 'edit' },
];

const typeShown = ({ type_of_item }: StockEntry) => t(type_of_item ?? '');

type Line = Omit<Column<StockEntry>, 'value'> & { value: EntryKey };

const cards = (
  register: Register,
  { title, quantity, date, toBlock }: { title: string; quantity: Line; date: Line; toBlock: string },
): ListDeclaration<StockEntry> => ({
  title,
  look: 'cards',
  keep: (record) => registerOf(record) === register,
  columns: [
    { title: text('Item Name'), value: 'item_name' },
    { title: text('Type of Item'), value: typeShown },
    quantity,
    { ...date, value: (entry) => dayOf(entry[date.value]) },
    outcome,
    { ...approvalStatus, show: inRuralChain },
    { ...approvedLevel, show: inRuralChain },
  ],
  taps: taps([namingLevel(ruralWorkerAndSathi)], toBlock),
  arrowTaps: taps(refusing(ruralWorkerAndSathi, usualLevels), doneBy.BTT),
  search: {
    anyCase: ['item_name'],
    asTyped: ['type_of_item', typeShown, quantity.value, date.value, (entry) => dayOf(entry[date.value])],
  },
});

export const drugStockCards = cards(drugStock, {
  title: text('Drug Stock List'),
  quantity: { title: text('Distributed Quantity'), value: 'distributed_quantity' },
  date: { title: text('Distribution Date'), value: 'distribution_date' },
  toBlock: doneBy.DAF,
});

export const inventoryCards = cards(inventory, {
  title: text('Inventory Module List'),
  quantity: { title: text('Quantity'), value: 'quantity' },
  date: { title: text('Procurement Date'), value: 'procurement_date' },
  toBlock: doneBy.BTT,
});
