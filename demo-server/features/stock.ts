import { day } from '../calls';
import type { DemoFeature } from '../feature';
import type { Fields } from '../store';

/** The registers have no kind of their own: their entries lie among the deliveries. */
export const isStockEntry = (record: Fields): boolean => !!(record.procurement_date || record.type_of_item);

const item = (group: string, type: string, name: string, variants: string): Fields => ({
  [`type_of_item${group}`]: type,
  [`item_name${group}`]: name,
  [`variants${group}`]: variants,
  [`batch${group}`]: `B-20${group}`,
  [`expiry_date${group}`]: day(500),
});

export const stockDemo: DemoFeature = {
  perWorker({ put }) {
    const handedOut = (item_name: string, distributed_quantity: string, ago: number) => ({
      type_of_item: 'Medicine',
      item_name,
      stock_quantity: '100',
      batch: 'B-114',
      expiry_date: day(300),
      distribution_date: day(-ago),
      distributed: day(-ago),
      distributed_quantity,
    });
    put('delivery', handedOut('Iron tablets', '30', 20), 'approved');
    put('delivery', handedOut('Zinc tablets', '14', 6), 'first');

    const inventory = {
      ...item('', 'Equipment', 'Thermometer', 'Digital'),
      quantity: '2',
      procurement_date: day(-40),
      ...item('1', 'Consumable', 'Gloves', 'Medium'),
      quantity1: '50',
      ...item('2', 'Medicine', 'Paracetamol', '500 mg'),
      quantity2: '200',
      alotment_date: day(-35),
      alotment_to: 'Upar Para',
      alotment_quantity: '80',
      ...item('3', 'Consumable', 'Bandage', '5 cm'),
      quantity3: '20',
      alotment_date1: day(-30),
      alotment_to1: 'Naya Para',
      alotment_quantity1: '10',
      ...item('4', 'Consumable', 'Pregnancy test', 'Strip'),
      sanctioned_quantity: '25',
      received_date: day(-25),
      received_form: 'HSC',
      received_quantity: '20',
      remarks: '',
    };
    put('delivery', inventory, 'approved');
  },
};
