import { atTime, eighteenYearsAgo, isMonthOffered, isOffered, onDay, weeksOf, within } from './calendar';

const day = (text: string) => new Date(`${text}T15:30:00`);
const textOf = (date: Date) =>
  [date.getFullYear(), date.getMonth() + 1, date.getDate()]
    .map((part) => String(part).padStart(2, '0'))
    .join('-');

test('bounds count whole days, whatever the time of day', () => {
  const bounds = { from: new Date('2024-06-03T23:59:00'), to: new Date('2024-06-10T00:00:00') };
  const offered = ['2024-06-02', '2024-06-03', '2024-06-10', '2024-06-11'].map((one) =>
    isOffered(day(one), bounds),
  );
  expect(offered).toEqual([false, true, true, false]);
  expect(isMonthOffered(day('2024-05-31'), bounds)).toBe(false);
  expect(isMonthOffered(day('2024-06-30'), bounds)).toBe(true);
  expect(isOffered(day('1900-01-01'), {})).toBe(true);
});

test('a picker opens on a day that can be picked', () => {
  const bounds = { from: day('2024-06-03'), to: day('2024-06-10') };
  expect(['2006-06-10', '2024-06-05', '2030-01-01'].map((one) => textOf(within(day(one), bounds)))).toEqual([
    '2024-06-03',
    '2024-06-05',
    '2024-06-10',
  ]);
});

test('without a date it opens 18 years back', () => {
  jest.useFakeTimers({ now: day('2024-02-29') });
  expect(textOf(eighteenYearsAgo())).toBe('2006-03-01');
  jest.useRealTimers();
});

test('turning to a shorter month stays in it', () => {
  expect(textOf(onDay(day('2024-01-31'), 2024, 1, 31))).toBe('2024-02-29');
  expect(textOf(onDay(day('2024-02-29'), 2023, 1, 29))).toBe('2023-02-28');
});

test('every day of a month stands once, under its weekday', () => {
  // September 2024 begins on a Sunday, June 2024 on a Saturday and needs a sixth week.
  expect(weeksOf(2024, 8)[0]).toEqual([1, 2, 3, 4, 5, 6, 7]);
  const june = weeksOf(2024, 5);
  expect(june).toHaveLength(6);
  expect(june[5]).toEqual([30, null, null, null, null, null, null]);
  expect(june.flat().filter(Boolean)).toHaveLength(30);
});

test.each([
  [12, 'AM', 0],
  [12, 'PM', 12],
  [1, 'PM', 13],
  [11, 'PM', 23],
] as const)('%i %s is hour %i', (hour, half, expected) => {
  expect(atTime(day('2024-06-10'), hour, 7, half).getHours()).toBe(expected);
});
