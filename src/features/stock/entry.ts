// The entries of the two stock registers. They travel as deliveries, and are told from them by their fields.
import { text } from '@/base/texts';
import type { ListedRecord } from '@/lists/declaration';
import { onBehalf } from '@/records/request';

// prettier-ignore
const drugStockKeys = [
  'type_of_item', 'item_name', 'stock_quantity', 'batch', 'expiry_date',
  'distribution_date', 'distributed', 'distributed_quantity',
] as const;

// prettier-ignore
const inventoryKeys = [
  'type_of_item', 'item_name', 'variants', 'quantity', 'batch', 'procurement_date', 'expiry_date',
  'type_of_item1', 'item_name1', 'variants1', 'quantity1', 'batch1', 'expiry_date1',
  'type_of_item2', 'item_name2', 'variants2', 'batch2', 'quantity2', 'expiry_date2',
  'alotment_date', 'alotment_to', 'alotment_quantity',
  'type_of_item3', 'item_name3', 'variants3', 'batch3', 'quantity3', 'expiry_date3',
  'alotment_date1', 'alotment_to1', 'alotment_quantity1',
  'type_of_item4', 'item_name4', 'batch4', 'variants4', 'sanctioned_quantity', 'expiry_date4',
  'received_date', 'received_form', 'received_quantity',
  'remarks',
] as const;

export type EntryKey = (typeof drugStockKeys | typeof inventoryKeys)[number];

export interface StockEntry extends ListedRecord, Partial<Record<EntryKey, string | null>> {
  /** Whose entry it is. */
  userCode?: string | null;
  workForUserCode?: string | null;
}

export const drugStock = {
  title: text('Drug Stock Details Form'),
  /** What an entry is, among deliveries. */
  entry: text('Drug stock'),
  form: 'DrugStockDetailsScreen',
  list: 'DrugStockDetailsListScreen',
  keys: drugStockKeys,
} as const;

export const inventory = {
  title: text('Inventory Module Form'),
  entry: text('Inventory register'),
  form: 'InventoryModuleScreen',
  list: 'InventoryModuleListScreen',
  keys: inventoryKeys,
} as const;

export type Register = typeof drugStock | typeof inventory;

/** The register in which a record stands; none for a delivery. */
export function registerOf({ procurement_date, type_of_item }: StockEntry): Register | undefined {
  if (procurement_date) return inventory;
  return type_of_item ? drugStock : undefined;
}

/** The values of a register's form: texts, beside the id. */
export const valuesOf = ({ keys }: Register, entry: StockEntry = {}): StockEntry => ({
  id: Number(entry.id) || 0,
  ...Object.fromEntries(keys.map((key) => [key, String(entry[key] ?? '')])),
});

/** The request of an entry, which has nothing of a delivery's. None for a record that is no entry. */
export function entryBody(record: StockEntry): object | undefined {
  const register = registerOf(record);
  return register && { ...valuesOf(register, record), ...onBehalf(record) };
}
