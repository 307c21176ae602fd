import { t, text } from '@/base/texts';
import {
  alreadyApproved,
  approvalStatus,
  approvedLevel,
  askToChange,
  doneBy,
  hasApproval,
  inRuralChain,
  isAt,
  namingLevel,
  refusing,
  ruralWorkerAndSathi,
  usualLevels,
} from '@/lists/chain';
import type { Column, ListDeclaration, Tap } from '@/lists/declaration';
import { acting } from '@/records/acting';
import { ApprovalLevel, isRejected, rejectRemark, RoleId, urbanRoles } from '@/records/chain';
import { dayOf } from '@/records/rows';
import { captalizeFirstLetter } from '@/state/labels';

import { drugStock, inventory, registerOf, type EntryKey, type Register, type StockEntry } from './entry';

const { BAF, KORVEL_SATHI_RURAL, KORVEL_SATHI_URBAN, KORVEL_URBAN } = RoleId;
/** A town's worker is not shown the chain, but what has become of her entry. */
const outcome: Column<StockEntry> = {
  title: '',
  show: ({ role }) => role === KORVEL_URBAN,
  warns: isRejected,
  value(entry) {
    if (isRejected(entry)) {
      return [t('Rejected'), captalizeFirstLetter(rejectRemark(entry))].filter(Boolean).join(': ');
    }
    if (isAt([ApprovalLevel.FullyApproved], entry)) return t('Approved');
    return hasApproval(entry) ? t('Approved by Korvel Sathi') : undefined;
  },
};

/** What a Korvel Sathi has entered for herself begins with the block: until that has decided, it is hers to correct. */
const ownEntry: Tap<StockEntry> = {
  levels: [ApprovalLevel.ApprovedByKorvelSathi, ApprovalLevel.PendingUcf],
  roles: [KORVEL_SATHI_RURAL, KORVEL_SATHI_URBAN],
  when: ({ userCode }) => !!userCode && userCode === acting().user?.userCode,
  open: 'edit',
};

const taps = (inChain: readonly Tap<StockEntry>[], toBlock: string): Tap<StockEntry>[] => [
  alreadyApproved,
  ownEntry,
  // In a town no level closes an entry to anybody.
  { ...askToChange, roles: urbanRoles },
  { roles: urbanRoles, open: 'edit' },
  ...inChain,
  { roles: [BAF], levels: [3], say: toBlock },
  askToChange,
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
