import { DateHelper } from '@/base/dates';
import { t, text } from '@/base/texts';
import type { Field, FormDeclaration } from '@/forms/declaration';

import { valuesOf, type EntryKey, type Register, type StockEntry } from './entry';

type EntryField = Field<StockEntry, undefined>;

/** The server takes the English words. */
const itemTypes = [text('Medicine'), text('Consumable'), text('Equipment')];

const field =
  (kind: 'text' | 'digits' | 'date', label: string) =>
  (name: EntryKey, required?: string): EntryField => ({ kind, name, label, required });

const heading = (label: string): EntryField => ({ kind: 'heading', label });

const typeOfItem = (name: EntryKey, required = text('Please Select Type of Item')): EntryField => ({
  kind: 'choice',
  name,
  label: text('Type of Item'),
  items: () => itemTypes.map((id) => ({ id, label: t(id) })),
  required,
});
const itemName = field('text', text('Item Name'));
const variants = field('text', text('Variants'));
const quantity = field('digits', text('Quantity'));
const batch = field('text', text('Batch Number'));
const expiry = field('date', text('Expiry Date'));

export const drugStockForm: FormDeclaration<StockEntry> = {
  name: 'drugStock',
  fields: [
    typeOfItem('type_of_item'),
    itemName('item_name', text('Please Select Item Name')),
    { kind: 'digits', name: 'stock_quantity', label: text('Stock Quantity') },
    batch('batch'),
    expiry('expiry_date'),
    {
      kind: 'date',
      name: 'distribution_date',
      label: text('Distribution Date'),
      required: text('Please Enter Distribution date'),
    },
    {
      kind: 'date',
      name: 'distributed',
      label: text('Visit Date'),
      required: text('Please Enter Visit Date'),
    },
    {
      kind: 'digits',
      name: 'distributed_quantity',
      label: text('Distributed Quantity'),
      required: text('Please Enter Distributed Quantity'),
    },
  ],
};

const allotment = (which: '' | '1'): EntryField[] => [
  {
    kind: 'date',
    name: `alotment_date${which}`,
    label: text('Allotment Date'),
    required: text('Please Enter Alotment Date'),
  },
  {
    kind: 'text',
    name: `alotment_to${which}`,
    label: text('Allotted To'),
    required: text('Please Select Alotment'),
  },
  {
    kind: 'digits',
    name: `alotment_quantity${which}`,
    label: text('Allotted Quantity'),
    required: text('Please Enter Alotment Quantity'),
  },
];

const noVariants = text('Please Enter Variants');
const noQuantity = text('Please Enter Quantity');
const noExpiry = text('Please Enter Expiry Date');

export const inventoryForm: FormDeclaration<StockEntry> = {
  name: 'inventory',
  fields: [
    heading(text('1. Procurement')),
    typeOfItem('type_of_item'),
    itemName('item_name', text('Please Select Item Name')),
    variants('variants'),
    quantity('quantity', noQuantity),
    batch('batch'),
    {
      kind: 'date',
      name: 'procurement_date',
      label: text('Procurement Date'),
      required: text('Please Enter Procurement Date'),
    },
    expiry('expiry_date', noExpiry),

    heading(text('2. In Stock')),
    typeOfItem('type_of_item1', text('Please Enter Type of Item')),
    itemName('item_name1', text('Please Enter item Name')),
    variants('variants1', noVariants),
    quantity('quantity1', noQuantity),
    batch('batch1', text('Please Enter Batch')),
    expiry('expiry_date1', noExpiry),

    heading(text('3. First Allotment')),
    typeOfItem('type_of_item2'),
    itemName('item_name2', text('Please Select Item')),
    variants('variants2', noVariants),
    batch('batch2'),
    quantity('quantity2', noQuantity),
    expiry('expiry_date2'),
    ...allotment(''),

    heading(text('4. Second Allotment')),
    typeOfItem('type_of_item3'),
    itemName('item_name3', text('Please Enter Item Name')),
    variants('variants3', noVariants),
    batch('batch3'),
    quantity('quantity3', noQuantity),
    expiry('expiry_date3'),
    ...allotment('1'),

    heading(text('5. Sanction and Receipt')),
    typeOfItem('type_of_item4'),
    itemName('item_name4', text('Please Select Item Name')),
    batch('batch4'),
    variants('variants4', noVariants),
    {
      kind: 'digits',
      name: 'sanctioned_quantity',
      label: text('Sanctioned Quantity'),
      required: text('Please Enter Sanctioned Quantity'),
    },
    expiry('expiry_date4'),
    {
      kind: 'date',
      name: 'received_date',
      label: text('Received Date'),
      required: text('Please Enter Received Date'),
    },
    {
      kind: 'text',
      name: 'received_form',
      label: text('Received From'),
      required: text('Please Enter Received Form'),
    },
    {
      kind: 'digits',
      name: 'received_quantity',
      label: text('Received Quantity'),
      required: text('Please Enter Received Quantity'),
    },
    { kind: 'text', name: 'remarks', label: text('Remarks'), lines: 3 },
  ],
};

/** What a register's form begins with. The server may list a day with a time, which is not sent back. */
export function startOfEntry(
  register: Register,
  form: FormDeclaration<StockEntry>,
  opened?: StockEntry,
): StockEntry {
  const values = valuesOf(register, opened);
  for (const one of form.fields) {
    if (one.kind !== 'date') continue;
    const name = one.name as EntryKey;
    values[name] &&= DateHelper.formatToDateYYYYMMDD(values[name]);
  }
  return values;
}
