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
  expect(standsOn(draft, newer, [['mobNo', 'vaccinList.on']])).toEqual({ ...start, name: 'Asha' });
  expect(draftText([], start, { ...start }, { isEdit: true })).toBeUndefined();
});
