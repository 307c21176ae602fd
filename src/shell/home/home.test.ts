import '@/features';
import { EntryFormScreenData } from '@/routes/tiles';

import { hubTiles } from './EntryFormPage';

test.each([
  ['a worker', 6, [6, 8, 10, 11, 12, 14, 33]],
  ['a rural Korvel Sathi', 5, [6, 11, 12, 33]],
  ['an urban Korvel Sathi', 13, [6, 8, 10, 11, 12, 13, 14, 33]],
  ['an ANM', 8, [1, 2, 3, 4, 6, 8, 10, 11, 12, 13, 14, 16]],
])('the entry forms leave out what %s has on home, or may not use', (_, role, hidden) => {
  const shown = hubTiles(role, false);
  const left = EntryFormScreenData(role, false).filter(({ id }) => !shown.some((tile) => tile.id === id));
  expect(left.map(({ id }) => id).sort((one, other) => one - other)).toEqual(hidden);
});
