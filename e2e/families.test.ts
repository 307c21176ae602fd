import assert from 'node:assert/strict';

import { aadhaarNumber, rationCard } from '../demo-server/identity';

import { story, type Phone } from './harness';
import { enterFamilyOffline, sendAll } from './household';
import { openTab } from './steps';

const worker = '61000001';

const row = (phone: Phone, text: string) => phone.page.getByRole('button').filter({ hasText: text });

/** The families of that name which the server has. */
async function onServer(phone: Phone, name: string) {
  const all = (await phone.other().demo('records?kind=family')) as Record<string, unknown>[];
  return all.filter((family) => family.name === name);
}

story('a family entered and corrected without network is there once after it was sent', async (phone) => {
  await phone.signIn(worker);
  await enterFamilyOffline(phone, 'Kamla Bai');
  await phone.see('Not sent yet');

  await phone.start();
  await phone.isHome();
  await phone.press('Family Registration');
  await row(phone, 'Kamla Bai').click();
  await phone.type('Head Member in The Family', 'Kamla Netam');
  await phone.press('Update');
  await phone.answer('Offline Record updated successfully');
  await row(phone, 'Kamla Netam').waitFor();
  assert.equal(await row(phone, 'Kamla').count(), 1);

  await phone.goOnline();
  await phone.press('Back');
  await sendAll(phone, 1);
  const [sent, ...others] = await onServer(phone, 'Kamla Netam');
  assert.deepEqual(others, []);
  assert.match(String(sent?.encrAadharNo), /^[0-9a-f]{32,}$/);

  await phone.openMenu();
  await phone.press('Home');
  await phone.press('Family Registration');
  await row(phone, String(sent?.familyMbrId)).waitFor();
  assert.equal(await row(phone, 'Kamla').count(), 1);
  assert.equal(await phone.page.getByText(phone.say('Not sent yet')).count(), 0);
  await openTab(phone, 'Approved');
  await row(phone, 'Suresh').waitFor();
  assert.equal(await row(phone, 'Kamla').count(), 0);
});

story('a family keeps what its forms do not show, and an approved one is only read', async (phone) => {
  await phone.signIn('62000001');
  await phone.switchLanguage();
  await phone.press('Family Registration');
  await row(phone, 'Ramesh Baghel').click();
  await phone.press('Diseases Form');
  await phone.page.getByRole('radiogroup', { name: 'Dengue' }).getByRole('radio', { name: 'Yes' }).click();
  await phone.press('Update');
  await phone.answer('Record inserted successfully');

  await row(phone, 'Ramesh Baghel').click();
  await phone.type('Mohalla', 'Naya Talab');
  await phone.press('Update');
  await phone.answer('Record inserted successfully');
  const [saved] = await onServer(phone, 'Ramesh Baghel');
  const { dengue, mohalla, houseNo, blockId, modeId } = saved ?? {};
  assert.deepEqual([dengue, mohalla, houseNo, blockId, modeId], ['Yes', 'Naya Talab', '1', 203, 2]);

  await openTab(phone, 'Approved');
  await row(phone, 'Suresh Khan').click();
  await phone.see('Head Member in The Family');
  assert.equal(await phone.page.getByRole('button', { name: 'Update' }).count(), 0);
  await phone.press('Back');

  const refuse = { method: 'getFamilyListById', kind: 'refuse', message: 'The list is closed today' };
  await phone.other().demo('faults', { ...refuse, times: 2 });
  await phone.press('Back');
  await phone.press('Family Registration');
  await phone.see('The list is closed today');
  await row(phone, 'Ramesh Baghel').waitFor();
});

story('a member of a ration card is checked by a password from her mobile', async (phone) => {
  const { page } = phone;
  const said: string[] = [];
  page.on('console', (message) => said.push(message.text()));
  await phone.signIn(worker);
  await phone.openMenu();
  await phone.press('E-KYC');
  await phone.press('Search');
  await phone.answer('please enter ration card id');
  await phone.type('Ration card id', rationCard);
  await phone.press('Search');
  await row(phone, 'कमला मरकाम').last().waitFor();
  await phone.shot('ekyc-members');
  await phone.type('Ration card id', '1');
  await phone.press('Search');
  await phone.answer('राशन कार्ड नहीं मिला');
  assert.equal(await row(phone, 'कमला मरकाम').count(), 0);
  await phone.type('Ration card id', rationCard);
  await phone.press('Search');
  await row(phone, 'रमेश मरकाम').first().click();

  await phone.press('Get OTP');
  await phone.answer('Please Enter Aadhar Number');
  await phone.type('Aadhaar Number', aadhaarNumber);
  await phone.press('Get OTP');
  await phone.answer('Please ask for her consent first');
  await page.getByRole('checkbox').click();
  await phone.press('Get OTP');
  await phone.answer('ओटीपी भेज दिया गया।');

  // Another number needs a password of its own.
  const number = page.getByLabel(phone.say('Aadhaar Number'), { exact: true });
  await number.press('Backspace');
  await page.getByLabel(phone.say('Enter OTP')).waitFor({ state: 'hidden' });
  await number.press(aadhaarNumber.slice(-1));
  await phone.press('Get OTP');
  await phone.answer('ओटीपी भेज दिया गया।');
  await phone.type('Enter OTP', '111111');
  await phone.press('Verify OTP');
  await phone.answer('ओटीपी गलत है');

  const photo = page.waitForEvent('filechooser');
  await phone.press('Take a Picture');
  await (await photo).setFiles('src/assets/Image/no_image.png');
  await phone.see('Photo Uploaded Successfully');

  // A password that could not be sent again leaves the first one good.
  await phone.other().demo('faults', { method: 'fetchOTPByAadharId', kind: 'refuse', message: 'Busy now' });
  await phone.press('Resend OTP');
  await phone.answer('Busy now');
  await phone.type('Enter OTP', '१२३४५६');
  await phone.press('Verify OTP');
  await phone.answer('Done.');
  await phone.see('05-11-1978');
  await phone.pick(`${phone.say('Gender')} (${phone.say('Ration card')})`, 'Female');
  const file = page.waitForEvent('filechooser');
  await phone.press('Choose a photo or file');
  await phone.press('Upload File');
  await (await file).setFiles('src/assets/Image/no_image.png');
  await page.getByText(phone.say('Only to compare: it is not sent.')).scrollIntoViewIfNeeded();
  await phone.shot('ekyc-record');
  await page
    .getByRole('button', { name: phone.say('Submit') })
    .last()
    .dblclick();
  await phone.answer('Done.');
  await row(phone, 'कमला मरकाम').last().waitFor();

  for (const [kind, gender] of Object.entries({ aadhaarDetails: 1, rationDetails: 2 })) {
    const sent = await phone.other().demo(`records?kind=${kind}`);
    assert.deepEqual([sent.length, sent[0]?.gender], [1, gender]);
  }
  const kept = await page.evaluate(() => JSON.stringify(localStorage) + location.href);
  assert.ok(![kept, ...said].some((text) => text.includes(aadhaarNumber) || text.includes('05-11-1978')));
});
