import { setLanguage } from '@/base/texts';
import { check } from '@/forms/check';
import type { ListSituation } from '@/lists/declaration';
import { tapFor } from '@/lists/taps';

import { addTaps, monthName, viewTaps } from './monthList';
import { lastFirst, type Month } from './months';
import { countNames, reportBody, startOfReport, type Report } from './report';
import { reportForm } from './reportForm';

beforeAll(() => setLanguage('en'));
afterEach(() => jest.useRealTimers());

const month: Month = { fnyearId: 5, fnYearId: 5, monthId: 8, quarterId: 2, isActive: true };
const filled = (more?: Partial<Report>): Report => ({
  ...startOfReport(undefined, month),
  ...Object.fromEntries(countNames.map((name) => [name, 0])),
  batchNumbers: [{ id: 0, batchNum: ' B1 ' }],
  ...more,
});
const verdict = (values: Report, mode: 'new' | 'edit' = 'new', given = { Male: 4, Female: 5, Total: 10 }) =>
  check(reportForm, { mode, role: 6, urban: false, given }, values);

test.each<[Partial<Report>, string | undefined]>([
  [{ monthId: null }, 'A report without a month cannot be saved.'],
  [
    { batchNumbers: [{ id: 0, batchNum: ' ' }], ifa4To5FRed: null },
    'Please enter at least one batch number.',
  ],
  [
    { year5To9FNonSchool: null, ifa4To5FRed: null },
    'Please enter Male and Female count in "Total non-schoolgoing children (5-9 years)"',
  ],
  [
    { year20To49PwLactF: null },
    'Please enter Female count in "Eligible women of 20 to 49 years (not lactating and not PW)"',
  ],
  [
    { month6To59FDose: 6 },
    '"Children (6-59 months) took 8-10 IFA doses" (Female) cannot be greater than 5).',
  ],
  [
    { year5To9MNonSchool: 5, ifa4To5MPink: 6 },
    '"Children (5-9 Years) took 4-5 IFA Pink Tablets" (Male) cannot be greater than 5).',
  ],
  [{ ifa4To5FRed: 9, ifa4To5MRed: null }, undefined],
])('a new report with %j', (values, complaint) => {
  expect(verdict(filled(values)).complaint?.texts[0]).toBe(complaint);
});

test('doses that she types before the children are counted stay as she typed them', () => {
  const cells = reportForm.fields.flatMap((field) => (field.kind === 'gridRow' ? field.cells : []));
  const doses = cells.find((cell) => cell && 'name' in cell && cell.name === 'month6To59MDose') as {
    onChange(hand: object): void;
  };
  const set = jest.fn();
  const type = (more: Partial<Report>) =>
    doses.onChange({ values: { ...startOfReport(undefined, month), month6To59MDose: 5, ...more }, set });
  type({});
  expect(set).not.toHaveBeenCalled();
  type({ month6To59M: 4 });
  expect(set).toHaveBeenCalledWith({ month6To59MDose: 0 });
});

test('an update needs no batch number, but some count', () => {
  expect(verdict(filled({ batchNumbers: [] }), 'edit').complaint).toBeUndefined();
  const { complaint } = verdict(filled(), 'edit', { Male: 0, Female: 0, Total: 0 });
  expect(complaint?.texts).toEqual(['Please Enter All Mandatory Fields']);
});

test('the request has its own keys alone, the totals, and the batch numbers that are filled or were stored', () => {
  const batchNumbers = [
    { id: 3, batchNum: '  ' },
    { id: 0, batchNum: ' ' },
    { id: 0, batchNum: ' B1 ' },
  ];
  const { values } = verdict(
    filled({ batchNumbers, month6To59MDose: 1, month6To59FDose: 2, ifa4To5FRed: 7 }),
  );
  const body = reportBody(values as unknown as Report);
  expect(Object.keys(body)).toHaveLength(39);
  expect(body).toMatchObject({
    quaterId: 2,
    hierarchyTypeId: 1,
    month6To59Total: 10,
    month6To59TotalDose: 3,
    ifa4To5TotalRed: 7,
    batchNumbers: [
      { id: 3, batchNum: '', isDeleted: true },
      { id: 0, batchNum: ' B1 ' },
    ],
  });
});

test.each<[number, number, Partial<Month>, string, string]>([
  [15, 6, {}, 'edit', "don't have"],
  [16, 6, {}, 'only register', "don't have"],
  [15, 6, { ifaId: 1, approvedLevelId: 16 }, 'edit', 'view'],
  [16, 6, { ifaId: 1, approvedLevelId: 9 }, 'only Update', 'view'],
  [15, 6, { ifaId: 1, approvedLevelId: 2 }, 'by Korvel Sathi', 'by Korvel Sathi'],
  [16, 4, { ifaId: 1, approvedLevelId: 3 }, 'edit', 'view'],
  [16, 4, { ifaId: 1, approvedLevelId: 8 }, 'Already Approved', 'Already Approved'],
  [1, 4, { isActive: false }, 'subbmit', "don't have"],
])('on day %i role %i presses a month with %j', (day, role, more, add, view) => {
  jest.useFakeTimers({ now: new Date(2025, 7, day) });
  const at = { role, approval: role === 4 } as ListSituation;
  const outcomes = [addTaps, viewTaps].map((taps) => {
    const tap = tapFor(taps, { ...month, ...more }, at);
    return tap?.say ?? tap?.ask ?? tap?.open;
  });
  expect(outcomes).toEqual([expect.stringContaining(add), expect.stringContaining(view)]);
});

test("months are told apart, and the server's last stands first", () => {
  const rows = lastFirst([12, 1].map((monthId, place) => ({ id: 5, fnyearId: 5, monthId, place })));
  expect(rows.map(({ rowKey }) => rowKey)).toEqual([501, 512]);
});

test('a month without a Hindi name from the server has one all the same', async () => {
  const august = { monthId: 8, monthName: 'August' };
  expect(monthName({ language: 'en' }, august)).toBe('August');
  await setLanguage('hi');
  const names = [null, '', 'सावन'].map((monthNameHn) =>
    monthName({ language: 'hi' }, { ...august, monthNameHn }),
  );
  await setLanguage('en');
  expect(names).toEqual(['अगस्त', 'अगस्त', 'सावन']);
});
