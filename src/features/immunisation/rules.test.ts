import { DateUtils, financialYearOf } from '@/base/dates';
import { addHindi, setLanguage } from '@/base/texts';
import { check } from '@/forms/check';
import type { ListSituation } from '@/lists/declaration';
import { tapFor } from '@/lists/taps';

import type { Birth } from '../births-deaths/birth';

import {
  cellOf,
  getVaccineArray,
  groupByVaccineIdNew,
  groupedChildData,
  headingsOf,
  marked,
  rangesOf,
} from './groups';
import hindi from './hi.json';
import { entryRows, recordCards, recordTable } from './lists';
import { monthIn, openingPeriod, pastMonth, sameMonthsOf, yearSoFar } from './periods';
import { datePopUps } from './popups';
import {
  ChildVaccinationFormInitialValues,
  takenFrom,
  withVaccine,
  type VaccinationRecord,
  type VaccineRow,
} from './vaccination';
import { vaccinationForm } from './vaccinationForm';
import { nameOfRange } from './wording';

const row = (childId: number, vaccineId: number, more: Partial<VaccineRow> = {}): VaccineRow => ({
  childId,
  childName: 'Riya',
  vaccineId,
  vaccineName: `V${vaccineId}`,
  vaccineRange: 'A',
  isVaccinated: 'false',
  isEligible: true,
  ...more,
});
const daysAgo = (days: number) => DateUtils.addDays(new Date(), -days);

test('namesakes have a row each, and a cell stands under its own vaccine', () => {
  const overview = {
    7: [row(7, 12, { isVaccinated: 'true', isEligible: false, vaccineRange: 'B' })],
    8: [row(8, 12, { vaccineRange: 'B' }), row(8, 3, { isEligible: false }), row(8, 3)],
  };
  const vaccines = headingsOf(overview).flatMap(({ data }) => data);
  expect(groupedChildData(overview).map((child) => vaccines.map((one) => cellOf(child, one)))).toEqual([
    [undefined, 'done'],
    ['notEligible', 'due'],
  ]);
  expect(groupByVaccineIdNew(overview)).toMatchObject([
    { vaccineId: 3, vaccinatedChildCount: 0, notVaccinatedChildCount: 1 },
    { vaccineId: 12, vaccinatedChildCount: 1, notVaccinatedChildCount: 1 },
  ]);
});

test('ranges keep their order, but numbers come first', () => {
  const rows = ['A', '10', 'B', 'A', '2'].map((vaccineRange, id) => row(1, id, { vaccineRange }));
  expect(rangesOf(rows).map(({ title, data }) => `${title}:${data.length}`)).toEqual([
    '2:1',
    '10:1',
    'A:2',
    'B:1',
  ]);
});

test('a due list is that of one vaccine or of all, and a mark is that of one child', () => {
  const due = { 12: [row(1, 12), row(2, 12)], 3: [row(1, 3)] };
  expect([0, 12, 7].map((id) => getVaccineArray(due, id).length)).toEqual([3, 2, 0]);
  const entered = { childId: 1, vaccinList: withVaccine([], row(1, 12), '2026-01-02') };
  expect(marked(getVaccineArray(due, 0), [entered]).map((one) => one.isVaccinated)).toEqual([
    'No',
    'Yes',
    'No',
  ]);
});

test.each([
  [openingPeriod(new Date(2026, 2, 31)), '2026-02-01', '2026-03-30'],
  [openingPeriod(new Date(2026, 1, 5)), '2026-01-01', '2026-03-02'],
  [pastMonth(new Date(2026, 2, 31)), '2026-03-03', '2026-03-31'],
  [sameMonthsOf(2024, new Date(2026, 0, 9)), '2024-12-01', '2025-01-31'],
  [sameMonthsOf(2024, new Date(2026, 3, 9)), '2024-03-01', '2024-05-01'],
  [yearSoFar(financialYearOf(new Date(2026, 1, 5)), new Date(2026, 1, 5)), '2025-04-01', '2026-02-05'],
  [yearSoFar(2023, new Date(2026, 1, 5)), '2023-04-01', '2024-03-31'],
  [monthIn(2023, 2), '2024-02-01', '2024-02-29'],
])('the period %j', (period, fromDate, toDate) => expect(period).toEqual({ fromDate, toDate }));

const birth = {
  childName: 'Riya',
  genderId: 2,
  motherName: 'Meera',
  dob: daysAgo(300),
  casteId: 1,
  religionId: 1,
};

test.each([
  [6, {}, undefined],
  [6, takenFrom({ ...birth, mobNo: null } as Birth), 'Please Enter Mobile Number'],
  [6, { mobNo: '5876543210' }, 'Please Enter Valid Number'],
  [6, { childId: null, casteId: '' }, 'Please Select Caste'],
  [6, { vaccinList: [] }, 'Please add a vaccine first'],
  [6, { mobNo: '', isSessionVaccination: true }, undefined],
  [5, {}, 'Please Enter Uploading instead of Korvel'],
])('the form of role %i with %j', (role, changes, message) => {
  const values = {
    ...ChildVaccinationFormInitialValues(),
    ...takenFrom({ ...birth, mobNo: 9876543210 } as Birth),
    childId: 4,
    vaccinList: withVaccine([], row(4, 1), daysAgo(1)),
    ...changes,
  };
  const about = {
    mode: 'new',
    role,
    urban: false,
    given: { children: [], entered: [], accepted: [], redated: [] },
  } as const;
  expect(check(vaccinationForm, about, values).complaint?.texts[0]).toBe(message);
});

test.each([
  ['newRecord', 10, 11, false],
  ['newRecord', 500, 400, true],
  ['childrenDue', 0, 1, false],
  ['openedRecord', 500, 367, false],
  ['vaccinesDue', 0, 300, true],
  ['listedRecord', 0, -1, false],
] as const)('the pop-up %s, due since %i days, with a date %i days ago', (name, since, ago, passes) => {
  const given = { vaccine: row(1, 1, { vaccEligStart: daysAgo(since) }), close() {} };
  const values = { addVaccine: 1, sessionName: null, vaccinationPlace: null, vaccinationDate: daysAgo(ago) };
  const { complaint } = check(datePopUps[name].form, { mode: 'new', role: 6, urban: false, given }, values);
  expect(!complaint).toBe(passes);
});

test('a vaccine that is not due yet has no day in the calendar that begins with it', () => {
  const [today, later] = [
    row(1, 1, { vaccEligStart: daysAgo(0) }),
    row(1, 1, { vaccEligStart: daysAgo(-1) }),
  ];
  const days = (name: keyof typeof datePopUps) => [today, later].map(datePopUps[name].hasDay);
  expect([days('newRecord'), days('childrenDue'), days('openedRecord')]).toEqual([
    [true, false],
    [true, false],
    [true, true],
  ]);
});

test('the table and the arrow of a card name the same level differently', () => {
  const record = { id: 1, approvedLevelId: 3, vaccinList: [] } as unknown as VaccinationRecord;
  const at = { role: 6 } as ListSituation;
  expect(tapFor(recordTable.taps, entryRows([record])[0]!, at)?.say).toBe('Approval already done by DAF.');
  expect(tapFor(recordCards.arrowTaps!, record, at)?.say).toBe('Approval already done by BAF.');
});

test('an age range is said in Hindi where all its words are known', async () => {
  addHindi(hindi);
  const ranges = ['At Birth', '9 to 12 months', '6 weeks or later', '10', null];
  await setLanguage('hi');
  expect(ranges.map(nameOfRange)).toEqual(['जन्म पर', '9 से 12 महीने', '6 weeks or later', '10', '']);
  await setLanguage('en');
  expect(nameOfRange('At Birth')).toBe('At Birth');
});
