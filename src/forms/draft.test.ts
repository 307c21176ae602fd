/*
 * Checks what a draft holds and what is read back from it. `draftText` sets the form's values
 * against those it began with and gives JSON text, or nothing; `typedIn` and `standsOn` then take
 * the parsed draft apart.
 */
import { draftText, standsOn, typedIn } from './draft';

const start = { name: 'Munna', mobNo: '1', vaccinList: [{ vaccineId: 1, on: '2026-01-01' }] };
const typed = { vaccinList: [{ vaccineId: 1, on: '2026-01-05' }] };

test('a draft holds what she has changed, and that of a correction the values on which it stands', () => {
  expect(JSON.parse(draftText([], start, { ...start, ...typed })!)).toEqual(typed);
  const draft = JSON.parse(draftText([], start, { ...start, ...typed }, { isEdit: true })!);
  expect(typedIn(draft)).toEqual(typed);
  expect(standsOn(draft, start)).toBeUndefined();
  // What somebody else has changed since stands beside it, but for what belongs together with hers.
  const newer = { ...start, name: 'Asha', mobNo: '2', vaccinList: [] };
  expect(standsOn(draft, newer)).toEqual({ ...newer, vaccinList: start.vaccinList });
  // `vaccinList.on` is cut to `vaccinList`, which she changed, so the whole group goes back:
  // `mobNo` reads '1' again, and only `name` keeps the newer 'Asha'.
  expect(standsOn(draft, newer, [['mobNo', 'vaccinList.on']])).toEqual({ ...start, name: 'Asha' });
  expect(draftText([], start, { ...start }, { isEdit: true })).toBeUndefined();
});

test('a new form that is gone on with the next day keeps the day on which she began it', () => {
  // Ten minutes before midnight, `surveyDate` is today's and goes into the draft unchanged; `dob`
  // is another day and stays out.
  jest.useFakeTimers({ now: new Date(2026, 11, 31, 23, 50) });
  const fields = [
    { kind: 'date', name: 'surveyDate', label: '' },
    { kind: 'date', name: 'dob', label: '' },
    { kind: 'text', name: 'remarks', label: '' },
    { kind: 'aadhaar', name: 'aadharNo', label: '', lock: () => true },
  ] as never;
  const start = { surveyDate: '2026-12-31', dob: '1990-01-01', remarks: '', aadharNo: '' };
  const draft = (changes: object, isEdit = false) =>
    draftText(fields, start, { ...start, ...changes }, { isEdit });
  expect(JSON.parse(draft({ remarks: 'Fever' })!)).toEqual({ surveyDate: '2026-12-31', remarks: 'Fever' });
  expect(JSON.parse(draft({ surveyDate: '2026-12-30' })!)).toEqual({ surveyDate: '2026-12-30' });
  expect(typedIn(JSON.parse(draft({ remarks: 'Fever' }, true)!))).toEqual({ remarks: 'Fever' });
  expect([draft({}), draft({ aadharNo: '234567890124' })]).toEqual([undefined, undefined]);
  jest.useRealTimers();
});
