// A child's records: its birth, its vaccines and the visits to its home.
import assert from 'node:assert/strict';

import type { Phone } from './harness';
import { box, mark, takeOffered } from './steps';

export const askedAboutDate = 'please re-check the dob,after submitting date of birth can’t be updated';

export async function fillBirth(phone: Phone, family: string, child: string, grams: string) {
  await phone.pick('Family ID', family);
  await phone.pick('Mother Name');
  await phone.type('Child Name', child);
  await takeOffered(phone, 'Date of Birth');
  await takeOffered(phone, 'Time of Birth');
  await phone.type('Weight in Grams', grams);
  await phone.choose('Gender', 'Male');
  await phone.choose('Place of Birth', 'Institute');
  await phone.choose('Institution Type', 'Government');
  await phone.pick('Select Institute');
  if (await box(phone, 'Name of Anganwadi Center').count()) await phone.pick('Name of Anganwadi Center');
  else await phone.type('Associated Anganwadi Centre', 'Shanti Nagar');
}

/** Takes the day that the calendar opens on, or the same one of the month before. */
export async function pickVaccinationDate(phone: Phone, turn?: 'Previous month' | 'Next month') {
  await phone.page.getByRole('combobox', { name: phone.say('Vaccination Date') }).click();
  if (turn) await phone.press(turn);
  await phone.press('OK');
}

export async function addVaccine(phone: Phone, vaccine: string, needsDate = false) {
  await phone.press(`${phone.say('Add Vaccine')}: ${vaccine}`);
  if (needsDate) await pickVaccinationDate(phone);
  await phone.shot('confirm');
  await phone.press('Submit_picker');
  await phone.answer(`${vaccine} ${phone.say('is added')}`);
}

/** Questions of a home visit, in both languages: they come from the server, not from the app's texts. */
const questions = {
  meals: ['How many times did the mother eat in 24 hours?', 'माँ ने 24 घंटे में कितनी बार खाना खाया?'],
  bleeding: ['Is the mother bleeding too much?', 'क्या माँ को बहुत ज़्यादा खून जा रहा है?'],
  pads: ['How many pads did she change in a day?', 'दिन में कितने पैड बदले?'],
  feeds: ['How many times was the baby breastfed in 24 hours?', '24 घंटे में बच्चे को कितनी बार दूध पिलाया?'],
  urine: ['How many times did the baby pass urine?', 'बच्चे ने कितनी बार पेशाब की?'],
  motherHeat: ['Temperature of the mother', 'माँ का तापमान'],
  babyHeat: ['Temperature of the baby', 'बच्चे का तापमान'],
  weight: ['Weight of the baby in grams', 'बच्चे का वज़न (ग्राम में)'],
  limp: ['Are all limbs limp?', 'क्या हाथ-पैर ढीले हैं?'],
  cry: ['Is the cry weak or absent?', 'क्या रोना धीमा है या बंद है?'],
  signs: ['Number of danger signs', 'खतरे के लक्षणों की संख्या'],
  referred: ['Was the baby referred?', 'क्या बच्चे को रेफ़र किया?'],
  referredTo: ['Where was the baby referred to?', 'बच्चे को कहाँ रेफ़र किया?'],
};
type Asked = keyof typeof questions;
export const ask = (phone: Phone, name: Asked) => `Q. ${questions[name][phone.language === 'hi' ? 1 : 0]}`;
export const answerBox = (phone: Phone, name: Asked) =>
  phone.page.getByLabel(ask(phone, name), { exact: true });

export async function fillNewborn(phone: Phone, weight: string): Promise<void> {
  const typed = {
    meals: '3',
    pads: '2',
    feeds: '9',
    urine: '6',
    motherHeat: '98.4',
    babyHeat: '99.1',
    weight,
  };
  for (const [name, value] of Object.entries(typed)) await answerBox(phone, name as Asked).fill(value);
  await phone.choose(ask(phone, 'bleeding'), 'No');
  await phone.press('Select Warm Types');
  await phone.page.getByRole('checkbox').first().click();
  await phone.press('OK');
  await phone.page.getByRole('checkbox').first().waitFor({ state: 'hidden' });
}

/** From the list of visit histories to a child's schedule. */
export async function openSchedule(phone: Phone, child: string, programme = 'HBNC'): Promise<void> {
  const name = phone.language === 'hi' ? phone.say(`${programme}_children`) : programme;
  await phone.page.getByRole('tab', { name }).last().click();
  await phone.open(child);
  await phone.press('Add');
  await phone.see('Visit No');
}

export async function decideOnVisit(phone: Phone, child: string, reason?: string): Promise<void> {
  await phone.open('HBNC Home Visit');
  await phone.open(child);
  await phone.see('Question & Answers');
  await phone.shot(`answers-${phone.language}`);
  await phone.press('Child Details');
  await phone.page.getByText(/^\*\d{4}$/).waitFor();
  await phone.shot(`details-${phone.language}`);
  await phone.press('Close');
  // The decision must be in view, however long the answers are.
  const submit = await phone.page
    .getByRole('button', { name: phone.say('Submit'), exact: true })
    .last()
    .boundingBox();
  assert.ok(submit && submit.y + submit.height <= 640);
  await mark(phone, reason ? 'Reject' : 'Approve');
  if (reason) {
    await phone.answer('Reject reason is mandatory');
    await phone.type('Reject Reason', reason);
  }
  await phone.press('Submit');
  if (!reason) await phone.answer('Are you sure, You want to Approve');
  await phone.answer(reason ? 'Rejection of home visit done' : 'Approval of home visit done');
}
