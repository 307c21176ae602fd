import { setLanguage } from '@/base/texts';
import * as aadhaar from '@/server/aadhaar';
import { api } from '@/server/api';

import {
  aadhaarDetails,
  callEkyc,
  callOtpValidation,
  genderCode,
  getGander,
  rationDetails,
  readCard,
  saveEkyc,
  type Member,
} from './ekyc';

const head: Member = { relation_name: 'मुखिया', member_name_eng: 'Ramesh', member_name_regional: 'रमेश' };
const wife: Member = { relation_name: 'पत्नी', member_name_eng: 'Kamla', pincode: '1' };
const found = (...family: Member[]) => ({
  header: { error_code: '200', error_msg: 'Success', id_number: '2230' },
  details: [{ family_id: 'F4567', pincode: '497001', family }],
});

test('every member carries what the card says of the family, and who its head is', () => {
  const card = readCard(found(head, wife, { ...head, member_name_eng: 'Suresh' }));
  expect(card).toMatchObject({ rationCardID: '2230', family_id: 'F4567' });
  expect(card).toHaveProperty('family.1', {
    ...wife,
    pincode: '497001',
    family_id: 'F4567',
    head_of_family_name_eng: 'Suresh',
    head_of_family_name_regional: 'रमेश',
  });
  const unnamed = readCard(found({ ...head, member_name_regional: '' }, wife));
  expect(unnamed).not.toHaveProperty('family.1.head_of_family_name_eng');
});

test.each([
  ['a refusal', { header: { error_code: '2', error_msg: 'Not found' }, details: [] }, 'Not found'],
  ['another failure', { header: { error_code: '500', error_msg: 'Closed' } }, 'Closed'],
  ['no network', { status: 'NO_INTERNET', message: 'Turn it on' }, 'Turn it on'],
])('%s is told in its own words', (_, reply, message) => {
  expect(readCard(reply)).toBe(message);
});

test('both services are quoted as they are', () => {
  const Poi = { name: 'Kamla', dob: '05-11-1982', gender: 'F' };
  expect(aadhaarDetails({ Poi, Poa: { pc: '497001' } })).toMatchObject({
    memberNameEng: 'Kamla',
    memberNameRegional: 'Kamla',
    gender: 2,
    pinCode: '497001',
    yearOfBirth: '1982',
    familyId: null,
  });
  expect(aadhaarDetails({ Poi: { dob: '1982' } }).yearOfBirth).toBe('1982');
  expect(aadhaarDetails({})).toMatchObject({ yearOfBirth: null, gender: 0, memberNameEng: null });
  const member = { ...wife, gender: 'f', year_of_birth: '1982', miscMemberDetails: { memberType: 'A' } };
  expect(rationDetails(member, 'F4567')).toMatchObject({
    id: 2,
    familyId: 'F4567',
    memberNameEng: 'Kamla',
    memberType: 'A',
    gender: 2,
    yearOfBirth: '1982',
    relationName: null,
  });
  expect(['M', 't', 'Male', undefined].map(genderCode)).toEqual([1, 3, 0, 0]);
  expect(['M', 'm', 'F'].map((letter) => getGander([{ id: 8, label: 'Male' }], letter))).toEqual([8, 3, 3]);
});

test('a password whose transaction the phone never learnt is not to be typed in', async () => {
  await setLanguage('en');
  const request = jest.spyOn(api.user, 'fetchOTPByAadharId');
  const said = async (status: string | number) => {
    request.mockResolvedValueOnce({ status, message: 'Busy now' });
    return (await callOtpValidation('234567890124')).message;
  };
  expect(await said(504)).toMatch(/it cannot be used here/);
  expect(await said('EXPECTATION_FAILED')).toBe('Busy now');
});

test('after a lost answer she reads what may have happened, not that her password was wrong', async () => {
  await setLanguage('en');
  const verify = jest.spyOn(api.user, 'getEkycData');
  const said = async (status: string | number, txnId = 'T1') => {
    verify.mockResolvedValueOnce({ status, message: 'No' });
    return (await callEkyc({ beneficiaryId: '234567890124', mobileOtp: '123456', txnId })).message;
  };
  expect(await said('EXPECTATION_FAILED')).toBe('No.Invalid OTP');
  expect(await said(504)).toMatch(/^The server did not answer/);
  expect(await said('EXPECTATION_FAILED')).toMatch(/works only once/);
  expect(await said('EXPECTATION_FAILED', 'T2')).toBe('No.Invalid OTP');

  jest.spyOn(aadhaar, 'encryptAadhaar').mockResolvedValue('cipher');
  jest.spyOn(api.user, 'saveAadharDetails').mockResolvedValue({ status: 'OK' });
  jest.spyOn(api.user, 'savePDSDetails').mockResolvedValue({ status: 504 });
  const genders = { aadhaar: 1, ration: 1 };
  expect(await saveEkyc({ uid: '234567890124' }, wife, 'F4567', genders)).toMatchObject({
    state: 'refused',
    message: expect.stringContaining('may have saved the details already'),
  });
});
