import { asItGoes } from './request';

test('the correction of a rejected record waits again, and says nothing of the rejection', () => {
  const rejected = { id: 5, statusId: 5, approvedLevelId: 9, ksAprRemarks: 'Wrong', rejectReason: 'Wrong' };
  expect(asItGoes({}, rejected)).toEqual({ id: 5, statusId: 13, rejectReason: null });
  expect(asItGoes({}, { id: 5, statusId: 13, approvedLevelId: 1 })).toMatchObject({ approvedLevelId: 1 });
});

test('a number in the place of its cipher goes only where it is encrypted on the way', () => {
  const visit = { id: 5, encrAadharNo: '234567890124' };
  expect(asItGoes({}, visit)).toEqual({ id: 5 });
  expect(asItGoes({ aadhaar: ['encrAadharNo'] }, visit)).toEqual(visit);
});
