import { toDate } from '@/base/dates';
import { check } from '@/forms/check';

import type { Family } from '../families/family';

import { calendarForm, startOfCalendar } from './KorvelWACScreen';
import { getWeekOfMonth, topicOf } from './topics';

// January 2025 begins on a Wednesday, June on a Sunday, March on a Saturday.
test.each([
  ['2025-01-06', 2, 'Leprosy Patients Group'],
  ['2025-01-12', 2, undefined],
  ['2025-01-18', 3, 'Vaccination Day and Nutritious'],
  ['2025-01-27', 5, 'Meetings with Tuberculosis (TB) Patients Group'],
  ['2025-01-28', 5, 'Adult / Elderly Group'],
  ['2025-06-01', 0, undefined],
  ['2025-06-02', 1, 'Meetings with Tuberculosis (TB) Patients Group'],
  ['2025-03-31', 6, undefined],
])('%s lies in week %i: %s', (day, week, topic) => {
  expect([getWeekOfMonth(toDate(day)!), topicOf(toDate(day)!)?.topic]).toEqual([week, topic]);
});

test("a family's card begins a new record, which is never saved without a woman", () => {
  const start = startOfCalendar({ id: 77, familyMbrId: 2000077, name: 'Ramesh', villageId: 601 } as Family);
  expect(start).toMatchObject({
    id: 0,
    familyMbrId: 2000077,
    hofName: 'Ramesh',
    villageId: 601,
    isMarried: false,
  });
  const { complaint } = check(calendarForm, { mode: 'new', role: 6, urban: false, given: undefined }, start);
  expect(complaint?.texts[0]).toMatch(/was not saved/);
});
