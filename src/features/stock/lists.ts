import { t, text } from '@/base/texts';
import {
  alreadyApproved,
  approvalStatus,
  approvedLevel,
  doneBy,
  inRuralChain,
  namingLevel,
  refusing,
  ruralWorkerAndSathi,
  usualLevels,
} from '@/lists/chain';
import type { Column, ListDeclaration, Tap } from '@/lists/declaration';
import { RoleId } from '@/records/chain';
import { dayOf } from '@/records/rows';

import { drugStock, inventory, registerOf, type EntryKey, type Register, type StockEntry } from './entry';

const { BAF } = RoleId;

const taps = (inChain: readonly Tap<StockEntry>[], toBlock: string): Tap<StockEntry>[] => [
  alreadyApproved,
  ...inChain,
  { roles: [BAF], levels: [3], say: toBlock },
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
