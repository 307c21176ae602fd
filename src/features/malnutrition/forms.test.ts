import { DateUtils } from '@/base/dates';
import { check } from '@/forms/check';
import { actFor } from '@/records/acting';
import { formOf } from '@/records/kinds';
import { store, type LoginData } from '@/state';

import { caseForm } from './caseForm';
import { mtc } from './kinds';
import { register, rowsOf } from './lists';
import { referralForm } from './referralForm';
import {
  afterCase,
  caseBody,
  isEligible,
  newReferral,
  openedCase,
  referralBody,
  symptomsOf,
  type Case,
  type CaseValues,
  type Visit,
} from './treatment';
import { isOpen, startOfVisit, visitForm } from './visitForm';
import { outOfRange } from './vitals';

const day = (offset: number) => DateUtils.addDays(new Date(), offset);
const child = { id: 7, childName: 'Pinki', dob: day(-400), genderId: 2, motherName: 'Meera', religionId: 1 };
const user = {
  id: 3,
  userCode: '61',
  name: 'Sunita',
  roleId: 6,
  districtId: 0,
  wardId: 0,
  approvedLevelId: 8,
};
beforeAll(() => store.dispatch({ type: 'DO_LOGIN', payload: user as unknown as LoginData }));

// prettier-ignore
const admitted = (): CaseValues => ({
  ...newReferral(child), centerName: 'Belpani', samNo: '1', registerNo: '2', referralDate: day(-20),
  addmDate: day(-20), addmWeight: '5200', addmHeight: '70', addmWhsdScore: '0', addmMuac: '11', addmHb: '9', addmSugar: '80',
});
// prettier-ignore
const discharged = (): CaseValues => ({
  ...admitted(), dischargeDate: day(-5), dischargeWeight: '6100', dischargeHeight: '70', dischargeWhsdScore: '0',
  dischargeMuac: '12', dischargeSugar: '90',
});

function said(form: typeof caseForm, values: CaseValues, stage = {}) {
  const given = { approval: false, isAdmitted: false, isDischarged: false, ...stage };
  const { complaint, messages } = check(form, { mode: 'new', role: 6, urban: false, given }, values);
  return complaint?.texts[0] ?? Object.values(messages)[0];
}

test('a child keeps its age of the referral, where its birthday is corrected while that waits for months', () => {
  const waiting = { ...newReferral(child), entryDate: '2021-03-10T06:00:00.000Z', dob: '2021-01-31' };
  expect(mtc.fromCopied?.(waiting)).toEqual({ childAge: 2 });
});

test('the age ignores the day, and ends after 48 months', () => {
  const born = ['2021-01-31', '2021-02-01', '2025-02-28', 'soon', null];
  expect(born.map((dob) => isEligible(dob, new Date(2025, 1, 1)))).toEqual([false, true, true, false, false]);
});

test.each([
  ['weight', ['0', '20000', '-', ''], ['20001', '-1']],
  ['whsd', ['110.9'], ['-3', '111']],
  ['hb', ['1', '17.9'], ['0.5', '18']],
  ['syrup', ['10.5'], ['11']],
] as const)('the range of %s', (measure, taken, refused) => {
  expect([...taken, ...refused].filter((typed) => outOfRange(measure, typed))).toEqual(refused);
});

test.each<[Partial<CaseValues>, string | undefined]>([
  [{}, undefined],
  [{ phoneNo: '' }, undefined],
  [{ childId: null, centerName: null }, 'Please Enter Child Id'],
  [{ centerName: ' ', addmDate: null }, 'Please Enter Center name'],
  [{ registerNo: '', referralDate: null }, 'Please Enter Registration Number'],
  [{ phoneNo: '5876501234', addmDate: null }, 'Mobile number should starts with 6,7,8 or 9'],
  [{ addmDate: null, addmWeight: '' }, 'Please Enter admission date'],
  [{ addmWhsdScore: '-' }, 'Please Enter W/H SD score'],
  [{ addmSugar: '300.5' }, 'Sugar must be less than 300'],
])('a referral with %j: %s', (changes, message) => {
  expect(said(referralForm, { ...admitted(), ...changes })).toBe(message);
});

test.each<[Partial<CaseValues>, boolean, string | undefined]>([
  [{ childAge: 0, addmWeight: '99999', dischargeHb: '-' }, false, undefined],
  [{ motherName: '', samNo: '' }, false, 'Please Enter Mother name'],
  [{ dischargeDate: null }, true, 'Please Enter discharge date'],
  [{ dischargeHeight: '.' }, true, 'Please Enter Height in Cms'],
  [{ dischargeSugar: null }, false, 'Please Enter Sugar value'],
  [{ dischargeSugar: null }, true, undefined],
])('a case with %j, discharged before: %s', (changes, isDischarged, message) => {
  expect(said(caseForm, { ...discharged(), ...changes }, { isAdmitted: true, isDischarged })).toBe(message);
});

test('a child does not leave on the day of her admission', () => {
  expect(said(caseForm, { ...discharged(), dischargeDate: day(-20) })).toBeDefined();
});

test.each([
  [3, undefined],
  [2, expect.stringContaining(DateUtils.formatToOnlyDate(day(-3)))],
])('a child who was seen three days ago, and left %i days ago: %s', (left, message) => {
  const mtcFollowup = [{ followupDate: day(-3) } as Visit];
  expect(said(caseForm, { ...discharged(), mtcFollowup, dischargeDate: day(-left) })).toEqual(message);
});

test.each<[string, Partial<Case>]>([
  ['MTCScreen', { id: 0 }],
  ['MTCScreen', { id: 5, statusId: 5 }],
  ['MTCScreen', { id: 5, sync_status: 0 }],
  ['MTCScreenEdit', { id: 5, statusId: 13 }],
  ['MTCScreenEdit', { id: 5, sync_status: 0, mtcVital: { dischargeDate: day(0) } }],
  ['MTCScreenEdit', { id: 5, statusId: 5, isDischarged: true }],
])('%s opens a case with %j', (screen, record) => expect(formOf(mtc, record)).toBe(screen));

test('a corrected referral keeps its number, its case and who referred the child', () => {
  const stored = { ...referralBody(admitted()), id: 5, caseNo: 2, childAge: 11, referredBy: 'Radha' };
  const body = referralBody(openedCase({ ...stored, statusId: 5 } as unknown as Case));
  expect(body).toMatchObject({ id: 5, caseNo: 2, childAge: 11, referredBy: 'Radha', statusId: 13 });
  expect([body.isDischarged, 'dischargeDate' in body.mtcVital]).toEqual([false, false]);
});

test('a referral is sent with its vitals inside, and a later one is still of the birth', () => {
  const symptoms = [{ id: 2, mtcSymptoms: 'Fever', mtcSymptomsHn: 'बुखार' }];
  const values = { ...admitted(), symptoms, phoneNo: '' };
  const body = referralBody(values);
  // prettier-ignore
  expect(body).toMatchObject({
    id: 0, childId: 7, caseNo: 1, statusId: 13, isAdmitted: true, isDischarged: false, phoneNo: null, religionId: 1,
    referredBy: 'Sunita', districtId: null, wardId: 0, hierarchyTypeId: 1, mtcFollowup: [],
  });
  // prettier-ignore
  expect(body.mtcVital).toEqual({
    addmDate: day(-20), addmWeight: '5200', addmHeight: '70', addmWhsdScore: '0', addmMuac: '11', addmHb: '9',
    addmSugar: '80', symptoms: JSON.stringify(symptoms),
  });
  expect(['addmWeight', 'symptoms', 'settled'].filter((key) => key in body)).toEqual([]);
  const earlier = { ...values, id: 99, isAdmitted: true, isDischarged: true };
  expect(afterCase(values, earlier)).toMatchObject({ id: 0, childId: 7, caseNo: 2 });
});

test('an edit keeps its places and what it does not show, and its remarks come back', () => {
  actFor({ userCode: '62', villageId: 1, districtId: 1 });
  const stored = {
    ...referralBody(admitted()),
    id: 5,
    villageId: 9,
    districtId: 4,
    statusId: 14,
  } as unknown as Case;
  const opened = openedCase({ ...stored, mtcVital: { ...stored.mtcVital, id: 50 } });
  const body = caseBody({ ...opened, otherRemarks: 'After food', dischargeHb: '-', dischargeDate: day(0) });
  // prettier-ignore
  expect(body).toMatchObject({
    id: 5, villageId: 9, districtId: 4, religionId: 1, dob: child.dob, statusId: 13, isDischarged: true,
    otherRemarks: 'After food', mtcVital: { id: 50, addmWeight: '5200', dischargeHb: null },
  });
  expect(openedCase(body as unknown as Case).otherRemarks).toBe('After food');
  expect(['{', 'null', '{}'].flatMap((symptoms) => symptomsOf({ mtcVital: { symptoms } }))).toEqual([]);
});

const visits = (dated: number, all = 4) =>
  Array.from({ length: all }, (_, at) => ({ followupDate: at < dated ? day(-1) : null }) as Visit);

test('visits open in turn, and one that is still to come has no date', () => {
  expect([0, 1, 2, 3].map((place) => isOpen(visits(1), place))).toEqual([true, true, false, false]);
  const planned = (offset: number) =>
    startOfVisit({ scheduleDate: day(offset), schedulePlace: 'MTC' } as Visit);
  expect([-1, 0, 1].map((offset) => planned(offset).followupDate)).toEqual([day(-1), day(0), null]);
  const about = { mode: 'new', role: 6, urban: false, given: { dischargeDate: day(-5) } } as const;
  expect([1, 0].map((offset) => check(visitForm, about, planned(offset)).complaint?.texts[0])).toEqual([
    'Please Select Follow up date',
    'Please Enter height',
  ]);
});

test.each([
  [false, false, visits(0, 0), [1, 0, 0, 0]],
  [true, false, null, [1, 1, 0, 0]],
  [true, true, visits(3), [1, 1, 1, 0]],
  [true, true, visits(5, 5), [1, 1, 1, 0]],
  [true, true, visits(4), [0, 1, 0, 1]],
])('the tabs of a case, %#', (isAdmitted, isDischarged, mtcFollowup, counts) => {
  const rows = rowsOf([child], [{ childId: '7', isAdmitted, isDischarged, mtcFollowup } as Case]);
  expect(register.tabs?.map(({ keep }) => rows.filter(keep!).length)).toEqual(counts);
});
