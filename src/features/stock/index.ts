import { text } from '@/base/texts';
import type { RecordsParams } from '@/lists/RecordsScreen';
import type { Feature, FormParams } from '@/routes';

import {
  DrugStockDetailsListScreen,
  DrugStockDetailsScreen,
  InventoryModuleListScreen,
  InventoryModuleScreen,
} from './Screens';
import type { StockEntry } from './entry';
import hindi from './hi.json';
import { opensWith } from './opensWith';

declare module '@/base/screens' {
  interface Screens {
    DrugStockDetailsListScreen: RecordsParams | undefined;
    InventoryModuleListScreen: RecordsParams | undefined;
    DrugStockDetailsScreen: FormParams<StockEntry> | undefined;
    InventoryModuleScreen: FormParams<StockEntry> | undefined;
  }
}

/** The drug-stock and inventory registers. Their entries are records of the kind `delivery`. */
export const stock: Feature = {
  hindi,
  screens: {
    DrugStockDetailsListScreen: () => DrugStockDetailsListScreen,
    InventoryModuleListScreen: () => InventoryModuleListScreen,
    DrugStockDetailsScreen: () => DrugStockDetailsScreen,
    InventoryModuleScreen: () => InventoryModuleScreen,
  },
  opensWith: () => opensWith,
  tiles: [
    {
      name: 'stock',
      formId: 39,
      title: text('Drug Stock Details'),
      icon: 'VACCINATION_DONE',
      percentage: 50,
    },
  ],
  menus: [
    { from: 'hub', formId: 39, title: text('Drug Stock List'), screen: 'DrugStockDetailsListScreen' },
    { from: 'hub', formId: 39, title: text('Inventory Module List'), screen: 'InventoryModuleListScreen' },
  ],
};
