import { setLanguage } from '@/base/texts';
import { messageOf } from '@/server/api';

import type { RecordKind } from './kinds';
import { refusalOf } from './reason';
import { asItGoes, savedMessage } from './request';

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

test.each([
  ['en', 'Report saved', 'Report saved'],
  ['en', null, 'Record inserted successfully'],
  ['hi', 'रिपोर्ट सेव हो गई', 'रिपोर्ट सेव हो गई'],
  ['hi', 'Report saved', 'रिकॉर्ड सेव हो गया'],
  ['hi', null, 'रिकॉर्ड सेव हो गया'],
] as const)('in "%s", an "OK" with the words "%s" reads "%s"', async (language, message, told) => {
  const kind = { success: (_, reply) => messageOf(reply) } as RecordKind;
  await setLanguage(language);
  expect(savedMessage(kind, {}, { status: 'OK', message })).toBe(told);
});

test("a refusal is told in the server's words, under whatever number it comes", () => {
  const told = [
    { status: 417, message: 'Mobile number is wrong' },
    { status: 400, error: 'Mobile number is wrong' },
    { status: 417, message: '' },
  ].map((reply) => refusalOf(reply).message);
  const words = 'Mobile number is wrong';
  expect(told).toEqual([words, words, 'Please contact admin. Something went wrong.']);
});
