// A woman's records, from her couple to her delivery. Each is entered without network.
import assert from 'node:assert/strict';

import type { Phone } from './harness';
import { daysAgo, pickDay, reads, shown, takeOffered } from './steps';

/** Two children, of whom the younger is not yet five. */
export async function pickChildren(phone: Phone) {
  const year = new Date().getFullYear();
  await phone.pick('Date of Birth of First Child', String(year - 7));
  await phone.pick('Date of Birth of Second Child', String(year - 4));
}

export async function enterCouple(phone: Phone, family: string, woman: string) {
  await phone.press('Eligible Couple Registration');
  await phone.press('Add');
  await phone.pick('Family ID', family);
  await phone.type('Name of Female', woman);
  await phone.type('Aadhaar Number', '234567890135');
  await phone.type('Mobile Number', '9876501235');
  await takeOffered(phone, 'Date of Birth');
  await phone.choose('Is the woman married', 'Yes');
  await phone.choose('Is Head of the Family is the Husband?', 'Yes');
  await takeOffered(phone, 'Date of Marriage');
  for (const count of [
    'No. of Surviving Child',
    'No. of Surviving Child',
    'No. of Girl Child',
    'No. of Boy Child',
  ]) {
    await phone.press(`${phone.say('One more')}: ${phone.say(count)}`);
  }
  await pickChildren(phone);
  await phone.choose('Has the couple used any means of family planning?', 'Yes');
  await phone.press('Select Instruments');
  await phone.page.getByRole('checkbox', { name: 'कंडोम' }).click();
  await phone.press('Submit_picker');
  await phone.press('Save');
  await phone.answer('Offline Record inserted successfully');
}

export async function beginVisit(phone: Phone, family: string, woman: string, visitNo: number) {
  await phone.press('Add');
  await phone.pick('Family ID', family);
  await phone.pick('Name of Female', woman);
  await takeOffered(phone, 'Visit Date');
  const number = phone.page.getByLabel(phone.say('Visit number'), { exact: true });
  assert.equal(await number.inputValue(), String(visitNo));
}

/** Ends a couple's visit with the answer that the woman is pregnant, and saves it. */
export async function findPregnant(phone: Phone) {
  await phone.choose('Is Woman Pregnant', 'Yes');
  await phone.answer(
    'please re-check whether woman is pregnant,after submitting it can’t be updated',
    'Continue',
  );
  await phone.press('Save');
  await phone.answer('Offline Record inserted successfully');
}

export async function fillRegistration(phone: Phone, family: string, woman: string) {
  await phone.press('Add');
  await phone.pick('Family ID', family);
  await phone.pick('Name of Female', woman);
  await phone.shot(`registration-top-${phone.language}`);
  await pickDay(phone, 'Last Menstrual Period (LMP)', 90);
  await phone.answer('Please select visit date');
  await pickDay(phone, 'Visit Date');
  await phone.type('Height', '151');
  await phone.type('Kg', '49');
  await phone.type('Grams', '200');
  await reads(phone, 'Weeks of Pregnancy', '12');
  await reads(phone, 'Estimated Date of Delivery (EDD)', shown(await daysAgo(phone, 90 - 280)));
  await phone.pick('Blood Group');
}

export async function fillMeasures(phone: Phone) {
  const measures = { Height: '151', Kilo: '50', Grams: '0', 'BP (Systolic)': '120', 'BP (Diastolic)': '80' };
  for (const [label, value] of Object.entries(measures)) await phone.type(label, value);
  await phone.choose('Diabetic', 'No');
  await pickDay(phone, 'Next Visit Date');
}

export async function enterAncVisit(phone: Phone, woman: string, ancNo: number) {
  await phone.press('Add');
  await phone.pick('Pregnant Woman', woman);
  await pickDay(phone, 'Visit Date');
  await phone.choose('Has Woman Aborted?', 'No');
  await phone.choose('Is Antenatal Care done?', 'Yes');
  await pickDay(phone, 'ANC Date');
  await reads(phone, 'Antenatal Care (ANC) No', String(ancNo));
  await phone.choose('ANC Facility Center', 'Government');
  await phone.pick('Place of ANC');
  await phone.shot('visit-middle');
  await fillMeasures(phone);
  await phone.shot('visit-end');
  await phone.press('Save');
  await phone.answer('Offline Record inserted successfully');
}

export async function enterDelivery(phone: Phone, woman: string, lastCareAgo = 0) {
  await phone.press('Add');
  await phone.pick('Pregnant Woman', woman);
  await reads(phone, 'Latest ANC Date', shown(await daysAgo(phone, lastCareAgo)));
  await phone.shot('delivery-top');
  await pickDay(phone, 'Delivery Date');
  await phone.choose('Delivery Place', 'Institute');
  await phone.choose('Type of Institute', 'Government');
  await phone.pick('Government Institute');
  await phone.choose('Delivery Type', 'Normal');
  await phone.choose('Delivery Outcome', 'Live birth');
  await phone.type('Number of children born', '1');
  await phone.shot('delivery-end');
  await phone.press('Save');
  await phone.answer('Offline Record inserted successfully');
}
