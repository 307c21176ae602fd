import '@/features';

import { hubTiles } from './EntryFormPage';

test.each([
  [
    'a worker',
    6,
    false,
    [
      1, 2, 18, 17, 21, 22, 3, 5, 4, 15, 23, 34, 35, 36, 39, 16, 20, 24, 25, 26, 29, 40, 41, 43, 42, 44, 47,
      48, 7, 9,
    ],
  ],
  [
    'a rural Korvel Sathi',
    5,
    true,
    [1, 2, 18, 17, 21, 22, 24, 25, 29, 3, 4, 23, 10, 8, 34, 35, 39, 13, 14, 16, 20, 88, 47, 7, 9],
  ],
  [
    'an urban Korvel Sathi',
    13,
    true,
    [1, 2, 18, 17, 21, 22, 24, 25, 29, 3, 4, 23, 34, 35, 39, 16, 20, 88, 47, 7, 9],
  ],
  ['an ANM', 8, undefined, [18, 17, 21, 22, 24, 25, 29, 23, 33, 34, 35, 39, 20, 88, 47, 7, 9]],
])('the entry forms of %s', (_, role, isBackLogPLA, expected) => {
  expect(hubTiles(role, isBackLogPLA).map(({ id }) => id)).toEqual(expected);
});
