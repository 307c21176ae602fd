import { check } from '@/forms/check';
import { api } from '@/server/api';

import { followUpForm, recordForm } from './forms';
import { rejectedRows, sessionRows } from './lookups';
import {
  followUpBody,
  newChild,
  recordBody,
  startOfFollowUp,
  startOfRecord,
  type Child,
  type Stored,
  type Values,
} from './record';

const child = (id: number, more?: Partial<Child>): Child => ({
  ...newChild(),
  id,
  familyMbrId: 9,
  childName: 'Sonu',
  motherName: 'Kamla',
  ageyear: 7,
  ageYears: 7,
  ...more,
});
const stored = (nddDetails: Child[], nddDate: string | null = '2025-08-10'): Stored => ({
  id: 4,
  fnYearId: 5,
  monthId: 8,
  anganWadiId: 801,
  anmId: 3,
  nddDate,
  nddDetails,
});
const about = { mode: 'edit', role: 6, urban: false } as const;
const dates = ({ nddDetatils }: { nddDetatils: Child[] }) => nddDetatils.map(({ nddDate }) => nddDate);

test.each<[Partial<Values>, string | undefined]>([
  [{ fnYearId: null, monthId: null }, 'Please selsct Year'],
  [{ monthId: null, nddDate: null }, 'Please selsct Month'],
  [{ nddDate: null, anganwadiId: null }, 'Please select NDD Date'],
  [{ anganwadiId: null, anmId: null }, 'Select Anganwadi Center'],
  [{ anmId: null }, 'Please Select ANM / MOIC Name'],
  [{ nddDetatils: [child(0, { childName: ' ' })] }, 'Please Enter child details.'],
  [{ nddDetatils: [{ ...newChild(), childSchoolAnganWadi: 'Yes' }] }, undefined],
])('the registration with %j', (values, complaint) => {
  const given = { families: [], places: [], names: {} };
  const verdict = check(recordForm, { ...about, given }, { ...startOfRecord(stored([])), ...values });
  expect(verdict.complaint?.texts[0]).toBe(complaint);
});

test('an edit sends the stored children with their ids, dates a dose, and drops who goes to school', () => {
  const children = [
    child(1, { dmMdGiven: 'Yes', ageyear: null }),
    child(2, { dmMdGiven: 'Yes', nddDate: '2025-08-12T00:00:00' }),
    child(3, { childSchoolAnganWadi: 'Yes' }),
    child(4),
  ];
  const body = recordBody(startOfRecord(stored(children)));
  expect(body).toMatchObject({
    id: 4,
    anganwadiId: 801,
    nddDetatils: [{ id: 1, ageyear: 7 }, { id: 2 }, { id: 4 }],
  });
  expect(dates(body)).toEqual(['2025-08-10', '2025-08-12', null]);
  expect(Object.keys(body)).toHaveLength(33);
});

test('a corrected deworming day moves its own doses, and a child without the medicine has no date', () => {
  const children = [
    child(1, { dmMdGiven: 'Yes', nddDate: '2025-08-10T00:00:00' }),
    child(2, { dmMdGiven: 'Yes', nddDate: '2025-08-14' }),
    child(3, { dmMdGiven: 'No', nddDate: '2025-08-10' }),
    child(4, { dmMdGiven: 'Yes', nddDate: '2025-08-10' }),
  ];
  const opened = startOfRecord(stored(children));
  expect(dates(recordBody(opened))).toEqual(['2025-08-10', '2025-08-14', null, '2025-08-10']);
  const [first, second, third, fourth] = opened.nddDetatils;
  const nddDetatils = [first!, second!, third!, { ...fourth!, dmMdGiven: 'No' as const }];
  const corrected = recordBody({ ...opened, nddDate: '2025-08-11', nddDetatils });
  expect(dates(corrected)).toEqual(['2025-08-11', '2025-08-14', null, null]);
});

const ticked = (values: Values): Values => ({
  ...values,
  nddDetatils: values.nddDetatils.map((one) => ({ ...one, dmMdGiven: 'Yes' })),
});

test('a child ticked at a follow-up takes the locked date, and the others keep theirs', () => {
  const had = ['2025-08-11T00:00:00', '2025-08-13'].map((nddDate, id) =>
    child(id, { dmMdGiven: 'Yes', nddDate }),
  );
  const body = followUpBody(ticked(startOfFollowUp(stored([...had, child(2)]))));
  expect(dates(body)).toEqual(['2025-08-11', '2025-08-13', '2025-08-11']);
  expect(body).toMatchObject({
    isFollowUpDone: true,
    minDate: null,
    followUpDate: expect.stringMatching(/^\d\d-\d\d-\d{4}$/),
  });
});

test('without a real date the follow-up asks for one', () => {
  const values = ticked(startOfFollowUp(stored([child(1, { dmMdGiven: 'Yes' }), child(2)], null)));
  const complaint = (one: Values) => check(followUpForm, { ...about, given: {} }, one).complaint?.texts[0];
  expect(values.isNddDateAvailable).toBe(false);
  expect(complaint(values)).toBe('Please select NDD Date.');
  // The chosen day holds for every child, whether she was ticked before or after it was chosen.
  const chosen = { ...values, doseDate: '2025-08-20' };
  expect(complaint(chosen)).toBeUndefined();
  expect(dates(followUpBody(chosen))).toEqual(['2025-08-20', '2025-08-20']);
  const unticked = chosen.nddDetatils.map((one) => ({ ...one, dmMdGiven: 'No' as const }));
  expect(dates(followUpBody({ ...chosen, nddDetatils: unticked }))).toEqual([null, null]);
});

test('a follow-up that the server has refused can be ticked and dated anew', () => {
  const start = startOfFollowUp(stored([child(1), child(2)]));
  const { nddDetatils } = followUpBody({ ...ticked(start), doseDate: '2025-08-20' });
  const nddDetails = nddDetatils.map((one) => ({ ...one, ageYears: one.ageyear }));
  const reopened = startOfFollowUp({ ...stored(nddDetails), sync_status: 0 });
  expect(reopened).toMatchObject({ doseDate: '2025-08-20', isNddDateAvailable: false });
  expect(reopened.nddDetatils.map(({ isPrevDmMdGiven }) => isPrevDmMdGiven)).toEqual([false, false]);
  expect(dates(followUpBody({ ...reopened, doseDate: '2025-08-19' }))).toEqual(['2025-08-19', '2025-08-19']);
  expect(startOfFollowUp(stored(nddDetails)).isNddDateAvailable).toBe(true);
});

test('a child that keeps the date of a dose it never had does not pass for dated', () => {
  const start = startOfFollowUp(stored([child(1, { dmMdGiven: 'No', nddDate: '2025-08-10' })]));
  expect(check(followUpForm, { ...about, given: {} }, ticked(start)).complaint?.texts).toEqual([
    'Please select NDD Date.',
  ]);
});

test('a record that was rejected after its session comes with the days of that session', async () => {
  const sessions = [
    { modeId: 47, isActive: true, fnYearId: 5, monthId: 8, fromDate: '2025-08-01', toDate: '2025-08-31' },
    { modeId: 12, isActive: false, fnYearId: 5, monthId: 2, fromDate: '2025-02-20', toDate: '2025-02-28' },
    { modeId: '47', isActive: false, fnYearId: 5, monthId: 2, fromDate: '2025-02-10', toDate: '2025-02-15' },
  ];
  jest.spyOn(api.master, 'getMasterServiceAvlConfig').mockResolvedValue({ status: 'OK', data: sessions });
  const data = [
    { id: 7, fnYearId: '5', monthId: 2, statusId: 5, approvedLevelId: 9, ksAprRemarks: 'Date?' },
    { id: 8, fnYearId: 5, monthId: 1, statusId: 13, approvedLevelId: 1 },
  ];
  jest.spyOn(api.master, 'getNDDList').mockResolvedValue({ status: 'OK', data });
  const rows = await rejectedRows().load();
  expect(rows).toMatchObject([{ id: 7, fromDate: '2025-02-10', toDate: '2025-02-15' }]);
  expect(startOfRecord(rows[0])).toMatchObject({ monthId: 2, minDate: '2025-02-10', maxDate: '2025-02-15' });
});

test('the list asks for the first open session, and keeps a record without children', async () => {
  const sessions = [
    { modeId: 47, isActive: false, fnYearId: 4, monthId: 2 },
    { modeId: '47', isActive: true, fnYearId: 5, monthId: 8, fromDate: '2025-08-01' },
    { modeId: 47, isActive: true, fnYearId: 5, monthId: 9 },
  ];
  jest.spyOn(api.master, 'getMasterServiceAvlConfig').mockResolvedValue({ status: 'OK', data: sessions });
  const asked = jest
    .spyOn(api.user, 'getNDDDataByFnYearAndMonth')
    .mockResolvedValue({ status: 'OK', data: [stored([])] });
  expect(await sessionRows().load()).toMatchObject([{ id: 4, isObjectData: false, fromDate: '2025-08-01' }]);
  expect(asked.mock.calls[0]?.[1]).toEqual({ fnYearId: 5, monthId: 8 });
});

test('a new record has the year and the month of the open session, also where the answer does not name them', async () => {
  const open = { modeId: 47, isActive: true, fnYearId: 5, monthId: 8, fromDate: '2025-08-01' };
  jest.spyOn(api.master, 'getMasterServiceAvlConfig').mockResolvedValue({ status: 'OK', data: [open] });
  const data = { totalchild: 0, fnYearId: null };
  jest.spyOn(api.user, 'getNDDDataByFnYearAndMonth').mockResolvedValue({ status: 'OK', data });
  const [session] = await sessionRows().load();
  expect(session).toMatchObject({ isObjectData: true });
  expect(startOfRecord(undefined, session)).toMatchObject({ fnYearId: 5, monthId: 8, minDate: '2025-08-01' });
});
