import { monthsBegun } from '@/base/dates';
import { check } from '@/forms/check';
import { requestOf } from '@/records/request';
import { api } from '@/server/api';
import { store } from '@/state';

import { maa } from './kinds';
import { monthsOf, registeredWomen } from './lookups';
import { newMeeting, openedMeeting, quarterOf, quarterOfDay, withNames, type Meeting } from './meeting';
import { meetingForm, type Given } from './meetingForm';

jest.mock('@/records/lists', () => ({ listRecords: async () => [{}, {}, {}] }));

const held = (more?: Partial<Meeting>): Meeting => ({
  ...newMeeting({ id: 1, fnYearId: 4, label: '', labelHindi: '', financialYear: '2024-25' }),
  programDateTime: '2024-05-21',
  meetingPlaceId: 1,
  subjectId: 2,
  monthId: 5,
  ...more,
});
const verdict = (values: Meeting, more?: Partial<Given>) => {
  const given = { registered: 10, choosesQuarter: false, months: [], quarters: [], ofBothYears: [], ...more };
  return check(meetingForm, { mode: 'new', role: 6, urban: false, given }, values);
};

test.each<[Partial<Meeting>, RegExp | undefined]>([
  [{ programDateTime: null, subjectId: null }, /Select Date/],
  [{ programDateTime: '2999-01-01' }, /\d\d-\d\d-\d{4}/],
  [{ meetingPlaceId: 5, otherMeetingPlace: ' ' }, /Other Meeting Place/],
  [{ monthId: null }, /Select Month/],
  [{ totalMothersAttended: '11' }, /greater than total pregnant women registered/],
  [{ totalMothersAttended: '2', pwLactatingAtt: '3' }, /lactating mothers is greater/],
  [{ totalMothersAttended: '10', pwLactatingAtt: '10' }, undefined],
])('the save of %j', (values, complaint) => {
  expect(verdict(held(values)).complaint?.texts[0]).toEqual(complaint && expect.stringMatching(complaint));
});

test.each<[string, Partial<Meeting>, boolean]>([
  ['2025-04-01', {}, false],
  ['2025-03-31', {}, true],
  ['2024-03-31', {}, false],
  ['2024-04-01', { financialYear: undefined }, true],
  ['2025-03-31', { quarterMonths: [4, 5, 6] }, false],
  ['2024-06-30', { quarterMonths: [4, 5, 6] }, true],
])('a meeting of 2024-25 on %s with %j: %s', (programDateTime, more, isRight) => {
  const typed = held({ programDateTime, ...more });
  expect(verdict(typed).complaint?.texts[0]).toEqual(
    isRight ? undefined : expect.stringMatching(/^This day is not in the quarter above.*"Add"/),
  );
  expect(verdict(typed, { choosesQuarter: true, opened: held() }).complaint === undefined).toBe(isRight);
  // What is stored can be corrected, whatever its day.
  expect(verdict(typed, { opened: typed }).complaint).toBeUndefined();
});

test.each([
  ['April to June', '2024-07-01', false],
  ['April to June', '2024-06-30', true],
  ['Jul-Sept 24', '2024-06-30', false],
  ['Jan-Mar', '2025-03-31', true],
  // What names no quarter holds nobody up.
  ['First', '2024-07-01', true],
])('without network, the quarter "%s" has the day %s: %s', (duration, programDateTime, isRight) => {
  const quarters = [quarterOf({ id: 1, fnyearId: 4, duration, label: 'Quarter 1', labelHindi: 'Quarter 1' })];
  expect(verdict(held({ programDateTime }), { quarters }).complaint === undefined).toBe(isRight);
});

test('a form that was left in the first month of a quarter takes a day of the next one', () => {
  const entry = {
    id: 1,
    fnyearId: 4,
    duration: 'April to June',
    label: 'Quarter 1',
    labelHindi: 'Quarter 1',
  };
  const typed = held({ programDateTime: '2024-05-03', quarterMonths: [4] });
  expect(verdict(typed, { quarters: [quarterOf(entry)] }).complaint).toBeUndefined();
});

const spans = ['April to June', 'July to September', 'October to December', 'January to March'];
const yearOf = (first: number, open: number) =>
  spans.map((duration, place) => ({
    id: place + 1,
    fnyearId: first - 2020,
    financialYear: `${first}-${first - 1999}`,
    duration,
    isActive: place < open,
    label: `Quarter ${place + 1}`,
    labelHindi: `Quarter ${place + 1}`,
  }));

test.each([
  ['in a quarter that has begun since the list came', '2025-01-02', 3, '2024-25', 4],
  ['in one that takes meetings', '2024-07-01', 3, '2024-25', 2],
  ['in one of last year that does', '2024-03-31', 3, '2023-24', 4],
  ['in a year that the list lacks', '2025-04-01', 3, undefined, undefined],
  ['in one that is closed', '2023-07-01', 3, undefined, undefined],
])('a day %s: %s', (_, day, open, financialYear, id) => {
  const lastYear = yearOf(2023, 4).map((one) => ({ ...one, isActive: one.id === 4 }));
  const found = quarterOfDay(day, [...yearOf(2024, open), ...lastYear].map(quarterOf));
  expect([found?.financialYear, found?.id]).toEqual([financialYear, id]);
});

test('a day of the next quarter takes the month of the last one away', () => {
  const field = meetingForm.fields.find(
    (one) => 'name' in one && one.name === 'programDateTime',
  ) as unknown as {
    onChange(hand: object): void;
  };
  const values = held({ programDateTime: '2025-01-02', quarterId: 3, monthId: 12 });
  const [set, ofBothYears] = [jest.fn(), yearOf(2024, 3)];
  field.onChange({ values, given: { ofBothYears }, set });
  expect(set).toHaveBeenCalledWith(expect.objectContaining({ quarterId: 4, monthId: null }));
});

test('an old attendance passes although fewer women are registered by now', () => {
  const opened = held({ totalMothersAttended: 12 });
  expect(verdict(opened, { opened }).complaint).toBeUndefined();
  expect(verdict({ ...opened, totalMothersAttended: '11' }, { opened }).complaint).toBeDefined();
});

test('the request has the sums of its counts, and the day as a moment', () => {
  const { values } = verdict(
    held({
      totalMothersAttended: '3',
      pwLactatingAtt: '1',
      adlocentsGirls: '3',
      anaemia: 9,
      quarterMonths: [5],
    }),
  );
  const body = requestOf(maa, values as unknown as Meeting, { worker: 'W', user: 'W' });
  expect(body).toMatchObject({
    id: 0,
    quarterId: 1,
    fnYearId: 4,
    pwCount: 10,
    totalParticipants: 6,
    anaemia: null,
  });
  expect(body).not.toHaveProperty('quarterMonths');
  expect(body.pwLactatingPerc).toBe(33.33333333333333);
  expect(body.programDateTime).toMatch(/T[\d:]+\.000Z$/);
  expect(new Date(body.programDateTime!).getDate()).toBe(21);
});

test('an edit keeps its moment and its quarter, and is named by its new ids while it waits', () => {
  const item = (id: number, label: string) => ({ id, label, labelHindi: label });
  const lists = {
    places: [],
    quarters: [],
    years: [],
    months: [],
    subjects: [item(1, 'Milk'), item(2, 'Iron')],
  };
  const programDateTime = '2024-05-21T04:30:00.000Z';
  const values = openedMeeting(
    held({ id: 7, programDateTime, subject: 'Milk', subjectId: null, monthId: null }),
    lists,
  );
  expect(values).toMatchObject({ subjectId: 1, monthId: 5 });
  const body = requestOf(maa, { ...values, subjectId: 2 }, { worker: 'W', user: 'S' });
  expect(body).toMatchObject({ id: 7, programDateTime, quarterId: 1, workForUserCode: 'W' });
  expect(withNames(body, lists).subject).toBe('Iron');
});

test('a meeting that waits takes the months of its quarter from the list of its own year', () => {
  const entry = (fnyearId: number, duration: string) => ({ id: 9, Id: 1, fnyearId, duration });
  const quarters = [entry(5, 'Apr-Jun 25'), entry(4, 'Apr-Jun 24'), { id: 1 }].map((one) => ({
    ...one,
    label: 'Q1',
    labelHindi: 'Q1',
  }));
  const lists = { places: [], subjects: [], months: [], years: [], quarters };
  expect(withNames(held(), lists)).toMatchObject({ quarterName: 'Q1', duration: 'Apr-Jun 24' });
});

test('a quarter that the server names in English only is named in Hindi, too', () => {
  const quarter = {
    id: 1,
    fnyearId: 4,
    duration: 'April to June',
    label: 'Quarter 1',
    labelHindi: 'Quarter 1',
  };
  const lists = { places: [], subjects: [], months: [], years: [], quarters: [quarter] };
  const inHindi = { quarterNameHn: 'क्वार्टर 1', durationHn: 'अप्रैल-जून' };
  expect(withNames(held({ quarterName: 'Quarter 1', duration: 'April to June' }), lists)).toMatchObject(
    inHindi,
  );
  expect(quarterOf(quarter)).toMatchObject({ labelHindi: 'क्वार्टर 1', durationHn: 'अप्रैल-जून' });
});

test.each([
  ['2025-26', [10, 11, 12], [10, 11, 12]],
  ['2025-26', [1, 2, 3], [1]],
  ['2024-25', [1, 2, 3], [1, 2, 3]],
  ['2026-27', [4, 5, 6], []],
])('in January 2026 the year %s offers of %j the months %j', async (year, all, offered) => {
  const data = all.map((monthId) => ({ monthId }));
  jest.spyOn(api.user, 'getMonthsByQuarterId').mockResolvedValue({ status: 'OK', data });
  const months = await monthsOf(1, monthsBegun(year, new Date(2026, 0, 1))).load();
  expect(months.map(({ id }) => id)).toEqual(offered);
});

test('without a network the phone names the months of a quarter, and asks her for none', async () => {
  const monthsList = [9, 10, 11, 12].map((id) => ({ id, monthName: `Month ${id}` }));
  store.dispatch({ type: 'MASTER_CHANGED', payload: { monthsList } });
  jest.spyOn(api.user, 'getMonthsByQuarterId').mockResolvedValue({ status: 'NO_INTERNET' });
  const months = await monthsOf(
    3,
    monthsBegun('2026-27', new Date(2026, 10, 30)),
    'October to December',
  ).load();
  expect(months.map(({ id }) => id)).toEqual([10, 11]);
});

test.each([
  [{ status: 'OK', data: { count: 0 } }, 0],
  [{ status: 'SERVER_ERROR' }, 3],
])('after the reply %j there are %i registered women', async (reply, count) => {
  jest.spyOn(api.user, 'getPregWomanCount').mockResolvedValue(reply);
  expect(await registeredWomen().load()).toBe(count);
});
