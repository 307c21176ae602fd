import { addHindi, setLanguage } from '@/base/texts';
import { check } from '@/forms/check';
import type { ListDeclaration, ListSituation } from '@/lists/declaration';
import { tapFor } from '@/lists/taps';
import { find, textsOf } from '@/lists/texts';
import { store } from '@/state';

import { deliveryCards, deliveryTables, reportOf } from '../pregnancy/lists';

import { drugStock, inventory, type StockEntry } from './entry';
import { drugStockForm, inventoryForm, startOfEntry } from './forms';
import hindi from './hi.json';
import { drugStockCards, inventoryCards } from './lists';

const about = { mode: 'new' as const, role: 6, urban: false, given: undefined };
const at = (role: number, approval = false) =>
  ({ role, approval, levelText: (id) => `level ${id}` }) as ListSituation;

test.each([
  [drugStock, drugStockForm, 'stock_quantity batch expiry_date'],
  [
    inventory,
    inventoryForm,
    'variants batch batch2 expiry_date2 batch3 expiry_date3 batch4 expiry_date4 remarks',
  ],
])(
  'a form has a field for each key of its request, and only some may stay empty (%#)',
  (register, form, optional) => {
    const { messages } = check(form, about, startOfEntry(register, form));
    expect(form.fields.flatMap((field) => ('name' in field ? field.name : []))).toEqual(register.keys);
    expect(register.keys.filter((key) => !messages[key]).join(' ')).toBe(optional);
  },
);

test('an opened entry keeps its id, and its values become texts and plain days', () => {
  const listed = { id: 7, statusId: 13, stock_quantity: 0, batch: null, distributed: '2026-03-04T00:00:00' };
  const values = startOfEntry(drugStock, drugStockForm, listed as unknown as StockEntry);
  expect(values).toMatchObject({ id: 7, stock_quantity: '0', batch: '', distributed: '2026-03-04' });
  expect(values).not.toHaveProperty('statusId');
});

const records = [
  { id: 1, femaleName: 'Rani', type_of_item: null, procurement_date: '' },
  {
    id: 2,
    type_of_item: 'Medicine',
    item_name: 'Zinc',
    distributed_quantity: '14',
    distribution_date: '2026-03-05',
  },
  { id: 3, type_of_item: 'Medicine', procurement_date: '2026-01-01' },
];

test.each([
  ['drug stock', drugStockCards, [2], [2]],
  ['inventory', inventoryCards, [3], [3]],
  ['delivery tables', deliveryTables, [1], [1, 2, 3]],
  ['delivery cards', deliveryCards, [1], [1, 2, 3]],
  ['delivery report', reportOf(deliveryTables), [1], [1, 2, 3]],
])('what the list of %s shows, and what when it is opened for approval', (_, list, own, handed) => {
  const shown = (approval: boolean) =>
    records
      .filter((one) => (list as ListDeclaration<StockEntry>).keep?.(one, at(5, approval)))
      .map(({ id }) => id);
  expect([shown(false), shown(true)]).toEqual([own, handed]);
});

test('the search finds the name in any case, and the other lines exactly', async () => {
  addHindi(hindi);
  await setLanguage('hi');
  const finds = (typed: string) =>
    find<StockEntry>(records.slice(1, 2), drugStockCards.search!, typed).length === 1;
  expect(
    ['zINC', 'Medicine', 'दवा', '14', '03-05', '05-03-2026', 'medicine'].filter((typed) => !finds(typed)),
  ).toEqual(['medicine']);
});

test.each([
  [{ statusId: 13, approvedLevelId: 1 }, undefined],
  [{ statusId: 13, approvedLevelId: 16 }, 'Approved by Korvel Sathi'],
  [{ statusId: 13, approvedLevelId: 16, isWorkForOther: true }, undefined],
  [{ statusId: 14, approvedLevelId: 8 }, 'Approved'],
  [{ statusId: 5, approvedLevelId: 9, ksAprRemarks: 'count again' }, 'Rejected: Count again'],
  [{ statusId: 5, approvedLevelId: 17, bttAprRemarks: null }, 'Rejected'],
])('an urban worker reads of an entry with %j: %s', async (entry, line) => {
  await setLanguage('en');
  const shown = drugStockCards.columns.filter(({ show }) => show?.(at(12)));
  expect(textsOf(shown, at(12))(entry)).toEqual([line]);
});

test.each([
  [12, 16, {}, true],
  [12, 1, {}, false],
  [13, 16, { isWorkForOther: true }, false],
  [12, 16, { isWorkForOther: true, ksAprRemarks: 'BTT Approved' }, true],
  [4, 2, {}, true],
])(
  'role %i, who opens an entry at level %i with %j, is asked first: %j',
  (role, approvedLevelId, more, isAsked) => {
    const entry = { approvedLevelId, ...more };
    for (const taps of [drugStockCards.taps, inventoryCards.arrowTaps!]) {
      expect(!!tapFor(taps, entry, at(role))?.ask).toBe(isAsked);
      // A decision on an entry is no change of it.
      expect(tapFor(taps, entry, at(role, true))?.ask).toBeUndefined();
    }
  },
);

const by = (who: string) => `Approval already done by ${who}.`;
test.each([
  [11, 8, 'Already Approved', 'Already Approved', 'Already Approved'],
  [5, 2, 'level 2', 'level 2', by('Korvel Sathi')],
  [6, 4, 'level 4', 'level 4', by('DPC')],
  [4, 3, by('DAF'), by('BTT'), by('BTT')],
  [6, 9, 'edit', 'edit', 'edit'],
  [12, 2, 'edit', 'edit', 'edit'],
])(
  'role %i presses a card of either register, and an arrow, at level %i',
  (role, approvedLevelId, ...expected) => {
    const done = [drugStockCards.taps, inventoryCards.taps, inventoryCards.arrowTaps!].map((taps) => {
      const { say, open } = tapFor(taps, { approvedLevelId }, at(role))!;
      return typeof say === 'function' ? say({ approvedLevelId }, at(role)) : (say ?? open);
    });
    expect(done).toEqual(expected);
  },
);

test.each([
  [5, 2],
  [13, 16],
])('role %i corrects what she has entered for herself until the block has decided', (role, level) => {
  store.dispatch({ type: 'DO_LOGIN', payload: { userCode: '51', roleId: role } });
  const tap = (userCode: string, approvedLevelId: number) =>
    tapFor(drugStockCards.taps, { userCode, approvedLevelId }, at(role));
  expect(tap('51', level)).toMatchObject({ open: 'edit' });
  expect(tap('51', level)).not.toHaveProperty('ask');
  const others = [tap('61', level), tap('51', 8)];
  expect(others.map((one) => !!one?.say || !!one?.ask)).toEqual([true, true]);
});
