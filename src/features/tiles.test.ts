import { allTiles } from '@/routes';
import { EntryFormScreenData, HomeScreenData, tileOrders, type Tile } from '@/routes/tiles';

import '.';

const ids = (tiles: readonly Tile[] = []) => tiles.map(({ id }) => id);

test('each tile that an order names is declared by a feature, once, and stands once in that order', () => {
  const declared = allTiles().map(({ name }) => name);
  for (const order of Object.values(tileOrders)) {
    expect(order.filter((name) => !declared.includes(name))).toEqual([]);
    expect(new Set(order).size).toBe(order.length);
  }
  expect(new Set(declared).size).toBe(declared.length);
  expect(new Set(allTiles().map(({ formId }) => formId)).size).toBe(declared.length);
});

test.each([
  ['rural', 6],
  ['urban', 12],
])('home of a worker, %s: one PLA tile comes in at its place, and no other tile moves', (_, role) => {
  const unknown = ids(HomeScreenData(role));
  expect(ids(HomeScreenData(role, false))).toEqual(unknown.toSpliced(10, 0, 15));
  expect(ids(HomeScreenData(role, true))).toEqual(unknown.toSpliced(10, 0, 1000));
});

test('supervisors have no PLA tile, and an ANM no tile at all', () => {
  for (const role of [4, 11, 5, 13]) expect(HomeScreenData(role, true)).toEqual(HomeScreenData(role));
  expect(EntryFormScreenData(undefined, true)).toEqual(EntryFormScreenData());
  expect(ids(EntryFormScreenData())).not.toContain(15);
  expect(HomeScreenData(8)).toBeUndefined();
});
