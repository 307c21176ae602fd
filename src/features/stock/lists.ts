import { t, text } from '@/base/texts';
import { alreadyApproved, approvalStatus, approvedLevel } from '@/lists/chain';
import type { Column, ListDeclaration, ListSituation, Tap } from '@/lists/declaration';
import { RoleId } from '@/records/chain';

import { drugStock, inventory, registerOf, type EntryKey, type Register, type StockEntry } from './entry';

const { BAF, KORVEL_RURAL, KORVEL_SATHI_RURAL } = RoleId;
const inVillage: readonly number[] = [KORVEL_SATHI_RURAL, KORVEL_RURAL];
const seesStatus = ({ role }: ListSituation) => role === BAF || inVillage.includes(role);

const byBtt = text('Approval already done by BTT.');
const byDaf = text('Approval already done by DAF.');

/** What the arrow says at the levels from 2 to 7. */
const doneBy = [
  text('Approval already done by Korvel Sathi.'),
  text('Approval already done by BAF.'),
  text('Approval already done by DPC.'),
  byDaf,
  text('Approval already done by STATE.'),
  text('Approval already done by ANM/CHO.'),
];

const taps = (inChain: readonly Tap<StockEntry>[], toBlock: string): Tap<StockEntry>[] => [
  alreadyApproved,
  ...inChain,
  { roles: [BAF], levels: [3], say: toBlock },
  { open: 'edit' },
];

const nameLevel: Tap<StockEntry> = {
  roles: inVillage,
  levels: [2, 3, 4, 5, 6, 7],
  say: ({ approvedLevelId }, { levelText }) => levelText(approvedLevelId) || text('Already Approved'),
};

const typeShown = ({ type_of_item }: StockEntry) => t(type_of_item ?? '');

type Line = Column<StockEntry> & { value: EntryKey };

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
    date,
    { ...approvalStatus, show: seesStatus },
    { ...approvedLevel, show: seesStatus },
  ],
  taps: taps([nameLevel], toBlock),
  arrowTaps: taps(
    doneBy.map((say, place) => ({ roles: inVillage, levels: [place + 2], say })),
    byBtt,
  ),
  search: { anyCase: ['item_name'], asTyped: ['type_of_item', typeShown, quantity.value, date.value] },
});

export const drugStockCards = cards(drugStock, {
  title: text('Drug Stock List'),
  quantity: { title: text('Distributed Quantity'), value: 'distributed_quantity' },
  date: { title: text('Distribution Date'), value: 'distribution_date' },
  toBlock: byDaf,
});

export const inventoryCards = cards(inventory, {
  title: text('Inventory Module List'),
  quantity: { title: text('Quantity'), value: 'quantity' },
  date: { title: text('Procurement Date'), value: 'procurement_date' },
  toBlock: byBtt,
});
