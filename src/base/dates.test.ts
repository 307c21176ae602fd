import { runInThisContext } from 'node:vm';

import {
  add_years,
  DateHelper,
  DateUtils,
  formatDate,
  generateYears,
  getMonthName,
  remove_years,
  toDate,
} from './dates';

// Jest hands tests a copy of the environment; only the real one moves the clock's zone.
const environment = runInThisContext('process.env') as NodeJS.ProcessEnv;
const before = environment.TZ;
afterAll(() => {
  if (before === undefined) delete environment.TZ;
  else environment.TZ = before;
});

describe.each(['Asia/Kolkata', 'America/New_York'])('in %s', (zone) => {
  beforeAll(() => {
    environment.TZ = zone;
  });
  beforeEach(() => {
    jest.useFakeTimers({ now: new Date(2024, 8, 5, 15, 7, 9, 250) });
  });
  afterEach(() => {
    jest.useRealTimers();
  });

  test('the zone is the one under test', () => {
    expect(new Date(2024, 8, 5).getTimezoneOffset()).toBe(zone === 'Asia/Kolkata' ? -330 : 240);
  });

  test.each([
    ['2024-09-05', '05-09-2024', '2024-09-05'],
    ['05-09-2024', '05-09-2024', '2024-09-05'],
    ['2024-9-5', '05-09-2024', '2024-09-05'],
    ['2024-09-05T23:30:00', '05-09-2024', '2024-09-05'],
    ['2024-09-05 00:10', '05-09-2024', '2024-09-05'],
    // No date, and no guess at one.
    ['31-02-2024', '', ''],
    ['2024-13-01', '', ''],
    ['09/05/2024', '', ''],
    ['2024', '', ''],
    ['5 September', '', ''],
    ['', '', ''],
    [null, '', ''],
    [undefined, '', ''],
    [new Date(NaN), '', ''],
  ])('%p is shown as %p and kept as %p', (input, shown, kept) => {
    for (const helper of [DateHelper, DateUtils]) {
      expect(helper.formatToOnlyDate1(input)).toBe(shown);
      expect(helper.formatToDateYYYYMMDD(input)).toBe(kept);
      expect(helper.formatToDateYYMMDD(input)).toBe(kept);
    }
  });

  test.each([
    ['2024-09-05T15:07:09.000+0000', Date.UTC(2024, 8, 5, 15, 7, 9)],
    ['2024-09-05T15:07:09.25Z', Date.UTC(2024, 8, 5, 15, 7, 9, 250)],
    ['2024-09-05T15:07:09+05:30', Date.UTC(2024, 8, 5, 9, 37, 9)],
    ['2024-09-05T15:07-04:00', Date.UTC(2024, 8, 5, 19, 7)],
  ])('%p is one moment everywhere', (text, moment) => {
    expect(toDate(text)?.getTime()).toBe(moment);
  });

  test('times read as on a clock', () => {
    const at = (hour: number, minute = 0) => new Date(2024, 8, 5, hour, minute);
    expect([at(0, 5), at(12), at(15, 7)].map(DateHelper.formatNewAMPM)).toEqual([
      '12:05:00 AM',
      '12:00:00 PM',
      '03:07:00 PM',
    ]);
    expect(DateHelper.formatToOnlyTime(at(0, 5))).toBe('12:05 AM');
    expect(DateHelper.getCurrentDateTime()).toBe('2024-09-05T15:07:09');
    const back = [
      ['12:10:00', 'AM'],
      ['12:10:00', 'PM'],
      ['11:10:00', 'PM'],
      ['09:10:00', ''],
    ] as const;
    expect(back.map(([time, half]) => DateHelper.getDateFromTime(time, half).getTime())).toEqual(
      [at(0, 10), at(12, 10), at(23, 10), at(9, 10)].map((date) => date.getTime() + 250),
    );
    expect(DateHelper.formatDateTime('2024-09-05 15:07:09')).toBe('05-09-2024 3:07 PM');
    expect([DateHelper.formatDateTime(''), DateHelper.formatDateTime('soon')]).toEqual(['N/A', '']);
    expect(DateUtils.getParsedDate('2024-09-05 03:07', true)).toEqual([2024, 8, 5, 15, 7]);
  });

  // From 1 October to 5 November the clocks of New York are set back.
  test.each([
    ['2024-08-01', '2024-09-05', 35, 5],
    ['2024-08-01', '2024-09-04', 34, 4],
    ['2024-02-28', '2024-03-13', 14, 2],
    ['2024-10-01', '2024-11-05', 35, 5],
    ['2024-09-05', '2024-09-04', -1, -1],
    [null, '2024-09-05', NaN, NaN],
  ])('from %p to %p are %p days and %p weeks', (from, to, days, weeks) => {
    expect(DateUtils.getDaysDiff(from, to)).toBe(days);
    expect(DateUtils.calculateWeeks(from, to)).toBe(weeks);
  });

  test('days are reckoned from others', () => {
    expect(DateUtils.addDays('2024-01-01', 280)).toBe('2024-10-07');
    expect(DateUtils.getDateAfter29Days('2024-10-20')).toBe('2024-11-18');
    expect(DateUtils.formatToOnlyDateNext6monthsISO('2024-08-31')).toBe('2025-02-28');
    expect(DateUtils.addDays('', 280)).toBe('');
    expect(DateUtils.convertDateToYYYYMMDD('31-02-2024')).toBe('2024-03-02');
    expect(['2024-9', '2024-2', '2023-2', ''].map(DateUtils.calculateNumberOfDays)).toEqual([
      30,
      29,
      28,
      NaN,
    ]);
  });

  test('a date tells its month, day and weekday as they are here', () => {
    const lateInTheMonth = new Date(2024, 8, 30, 23, 30);
    const early = new Date(2024, 8, 1, 0, 30);
    expect([lateInTheMonth, early].map(DateUtils.getMonthFormUTC)).toEqual([8, 8]);
    expect([lateInTheMonth, early].map(DateUtils.getDayId)).toEqual([29, 0]);
    expect([lateInTheMonth, early.getTime()].map(DateHelper.formatToOnlyDate)).toEqual([
      '30-09-2024',
      '01-09-2024',
    ]);
    expect(DateUtils.getDay('2024-09-05')).toBe('Thursday');
    expect([getMonthName('01'), getMonthName('09'), getMonthName('')]).toEqual(['January', 'September', '']);
    expect(DateHelper.getMonthFromDateFormat('2024-09-05')).toBe('Sept');
    expect([formatDate(early), formatDate('2024-09-01')]).toEqual(['01-09-2024', undefined]);
  });

  test('a date is compared with this moment', () => {
    const ahead = [
      '2099-01-01T00:00:00.000Z',
      new Date(Date.now() + 60_000),
      '2024-09-05',
      '2020-01-01',
      'x',
    ];
    expect(ahead.map(DateUtils.getCompareTodayDate)).toEqual([true, true, false, false, false]);
    expect(['1963-09-05', '1963-09-06', '', 'x'].map(DateHelper.isOlderThan60)).toEqual([
      true,
      false,
      false,
      false,
    ]);
  });
});

test('years are listed and shifted', () => {
  const years = generateYears(new Date(2025, 0, 1));
  expect([years.length, years[0], years.at(-1)]).toEqual([26, 2000, 2025]);
  const date = new Date(2020, 4, 9);
  const later = add_years(date, 3);
  expect(remove_years(date, 5)).toEqual(new Date(2018, 4, 9));
  expect([later, date]).toEqual([new Date(2023, 4, 9), new Date(2018, 4, 9)]);
  expect(Date.now() - add_years(null, 3).getTime()).toBeLessThan(60_000);
});
