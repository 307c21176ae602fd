import { inPeriod } from './period';

const visits = ['2025-03-31', '01-04-2025', '2026-02-10', null].map((visitDate, id) => ({ id, visitDate }));

test.each([
  ['a year runs from April to March', 2025, [], [1, 2]],
  ['its last quarter lies in the next year', 2025, [1, 2, 3], [2]],
  ['a record without a date is in no period', undefined, [], [0, 1, 2]],
])('%s', (_, year, months, expected) => {
  expect(inPeriod(visits, 'visitDate', year, months).map(({ id }) => id)).toEqual(expected);
});
