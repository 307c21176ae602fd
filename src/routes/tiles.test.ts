import { EntryFormScreenData, HomeScreenData, type Tile } from './tiles';

const ids = (tiles: readonly Tile[] = []) => tiles.map(({ id }) => id);

test.each([
  ['rural worker', 6, 34, 10],
  ['urban worker', 12, 34, 10],
])('home of a %s: one PLA tile comes in at its place, and no other tile moves', (_, role, length, place) => {
  const unknown = ids(HomeScreenData(role));
  expect(unknown).toHaveLength(length);
  expect(ids(HomeScreenData(role, false))).toEqual(unknown.toSpliced(place, 0, 15));
  expect(ids(HomeScreenData(role, true))).toEqual(unknown.toSpliced(place, 0, 1000));
  expect(new Set(unknown).size).toBe(length);
});

test('supervisors have no PLA tile, and an ANM no tile at all', () => {
  expect([4, 11, 5, 13].map((role) => ids(HomeScreenData(role, true)).length)).toEqual([9, 9, 28, 28]);
  expect(HomeScreenData(8)).toBeUndefined();
  expect(ids(EntryFormScreenData(undefined, true))).toHaveLength(29);
});
