import assert from 'node:assert/strict';

import { story, type Phone } from './harness';
import { sendAll } from './household';
import { box, goHome, markDecision, openTab, takeOffered } from './steps';

const worker = '61000001';
const KEPT = 'Offline Record';

const rowsOf = (phone: Phone, child: string) =>
  phone.page.getByRole('group', { name: new RegExp(`\\b${child}\\b`) });

/** Presses a button under a child's row. */
const act = (phone: Phone, child: string, action: string) =>
  rowsOf(phone, child)
    .locator('xpath=following-sibling::*[1]')
    .getByRole('button', { name: phone.say(action) })
    .click();

async function fill(phone: Phone, values: Record<string, string>) {
  for (const [field, value] of Object.entries(values)) await phone.type(field, value);
}

async function caseOf(phone: Phone, child: string, userCode = worker) {
  const cases = await phone.other().demo(`records?kind=mtc&userCode=${userCode}`);
  const found = cases.filter(({ childName }: { childName: string }) => childName === child);
  assert.equal(found.length, 1);
  return found[0];
}

const NOT_NOW = 'अभी नहीं हो सकता';
const refuseNext = (phone: Phone, method: string) =>
  phone.other().demo('faults', { method, kind: 'refuse', message: NOT_NOW, times: 1 });

async function decide(phone: Phone, child: string, reason?: string) {
  await act(phone, child, 'Approve/Reject');
  await markDecision(phone, reason);
  await phone.shot('decision');
  await phone.press('Submit');
  await phone.answer(reason ? 'Record rejected successfully' : 'Record approved successfully');
}

const measured = { 'Weight(gms)': '6100', Height: '101.5', 'W/H SD Score': '2', 'MUAC(cm)': '12' };

story('a child is registered, and referred without network', async (phone) => {
  await phone.signIn(worker);
  await phone.press('MTC');
  await rowsOf(phone, 'Pinki').waitFor();
  assert.equal(await rowsOf(phone, 'Bhola').count(), 0);
  await phone.shot('children');

  await phone.press('Add');
  const [couple] = await phone.other().demo(`records?kind=eligibleCouple&userCode=${worker}`);
  await phone.pick('Family ID', String(couple.familyMbrId));
  await phone.pick('Mother Name');
  await fill(phone, { 'Child Name': 'Bablu', 'Weight in Grams': '2500' });
  await takeOffered(phone, 'Date of Birth');
  await takeOffered(phone, 'Time of Birth');
  await phone.choose('Gender', 'Male');
  await phone.choose('Place of Birth', 'Institute');
  await phone.choose('Institution Type', 'Government');
  await phone.pick('Select Institute');
  await phone.pick('Name of Anganwadi Center');
  await phone.press('Save');
  await phone.answer('please re-check the dob,after submitting date of birth can’t be updated', 'Continue');
  await phone.answer('Record inserted successfully');

  await act(phone, 'Bablu', 'Refer To MTC');
  await phone.press('Save');
  const complaint = phone.page.getByRole('alert').filter({ hasText: phone.say('Please Enter Center name') });
  await complaint.getByRole('button').click();
  await fill(phone, { 'Center Name': 'Belpani', 'SAM No.': '5', 'Register No.': '6' });
  await phone.shot('referral');
  await takeOffered(phone, 'Reffered To MTC Date');
  await phone.page.getByRole('checkbox', { name: 'कोई लक्षण नहीं' }).click();
  await phone.press('Select Symptoms');
  for (const name of ['उल्टी', 'बुखार']) await phone.page.getByRole('checkbox', { name }).click();
  await phone.press('Submit_picker');
  await takeOffered(phone, 'Admit Date');
  await phone.type('Weight(gms)', '20001');
  await phone.answer('Weight must be greater than 0 and less than 20000g');
  await phone.type('W/H SD Score', '-3');
  await phone.answer('WH/SD must be greater than 0 and less than 110 cms');
  await fill(phone, { ...measured, 'Weight(gms)': '5200', HB: '9.5', 'Blood Sugar': '80' });
  await phone.shot('admission');
  await phone.goOffline();
  await phone.press('Save');
  await phone.answer(`${KEPT} inserted successfully`);

  // The referral that waits opens again, with its symptoms. For any other child the server must be asked.
  await act(phone, 'Bablu', 'Refer To MTC');
  await phone.see('2. बुखार');
  await phone.type('SAM No.', '55');
  await phone.press('Save');
  await phone.answer(`${KEPT} updated successfully`);
  await act(phone, 'Pinki', 'Refer To MTC');
  await phone.answer('Something went wrong');
  await openTab(phone, 'MTC referred child List');
  await phone.see('Not sent yet');
  await phone.shot('referred');
  await phone.goOnline();
  await phone.press('Back');
  await sendAll(phone, 1);
  const { samNo, mtcVital } = await caseOf(phone, 'Bablu');
  assert.deepEqual(
    [samNo, mtcVital.addmWeight, JSON.parse(mtcVital.symptoms).map(Object.values).flat().sort()],
    ['55', '5200', [3, 5, 'Fever', 'Vomiting', 'उल्टी', 'बुखार']],
  );
});

story('a child is discharged without network, and then seen four times', async (phone) => {
  await phone.signIn(worker);
  await phone.press('MTC');
  await rowsOf(phone, 'Pinki').waitFor();
  await phone.goOffline();
  await openTab(phone, 'MTC referred child List');
  await act(phone, 'Chintu', 'Discharge');
  await phone.shot('case');
  await phone.press('Update');
  await phone.answer('Please Enter discharge date');
  await takeOffered(phone, 'Discharge Date');
  await fill(phone, { ...measured, 'Blood Sugar': '90' });
  await phone.shot('discharge');
  await openTab(phone, 'Diet');
  await fill(phone, { 'Food Recommendations': 'खिचड़ी', 'Quantity & Frequency': 'पाँच बार' });
  await openTab(phone, 'Medicine');
  await fill(phone, { 'Quantity(ml)': '2', Days: '60', Remarks: 'खाने के बाद' });
  await phone.press('Update');
  await phone.answer(`${KEPT} updated successfully`);
  await phone.goOnline();
  await phone.press('Back');
  await sendAll(phone, 1);

  await goHome(phone);
  await phone.switchLanguage();
  await phone.press('MTC');
  await act(phone, 'Chintu', 'Refer To MTC');
  await openTab(phone, 'Follow Up');
  const dates = phone.page.getByRole('button', { name: /^\d\d-\d\d-\d{4}$/ });
  for (const place of [0, 1, 2, 3]) {
    if (place < 3) assert.ok(await dates.nth(place + 1).isDisabled());
    await dates.nth(place).click();
    await fill(phone, measured);
    await phone.press('Add Follow Up');
    await phone.answer('Please Select Follow up date');
    await takeOffered(phone, 'Follow Up Date');
    if (place === 1) await phone.shot('visit');
    await phone.press('Add Follow Up');
    if (place === 1) await phone.shot('visits');
  }
  await phone.press('Update');
  await phone.answer('Record inserted successfully');
  await rowsOf(phone, 'Pinki').waitFor();
  await rowsOf(phone, 'Chintu').waitFor({ state: 'hidden' });
  await phone.shot('children-en');
  await openTab(phone, 'completed');
  await rowsOf(phone, 'Chintu').waitFor();
  const { mtcVital, mtcFollowup } = await caseOf(phone, 'Chintu');
  assert.deepEqual(
    [mtcVital.otherRemarks, mtcVital.dischargeHeight, mtcFollowup[3].followupHeight],
    ['खाने के बाद', '101.5', '101.5'],
  );
});

story('another child picked in the form opens its own case, or takes over the one shown', async (phone) => {
  await phone.signIn(worker);
  await phone.switchLanguage();
  await phone.press('MTC');
  // Guddi's own case opens in place of Arav's. Pinki has none, and takes over Guddi's.
  await openTab(phone, 'Follow up List');
  await phone.shot('follow-up');
  await act(phone, 'Arav', 'Follow Up');
  await phone.pick('Child Id', 'Guddi');
  await box(phone, 'Child Id').filter({ hasText: 'Guddi' }).waitFor();
  const before = await caseOf(phone, 'Guddi');
  await phone.pick('Child Id', 'Pinki');
  await box(phone, 'Child Id').filter({ hasText: 'Pinki' }).waitFor();
  await phone.press('Update');
  await phone.answer('Record inserted successfully');
  const after = await caseOf(phone, 'Pinki');
  const births = await phone.other().demo(`records?kind=birth&userCode=${worker}`);
  const pinki = births.find(({ childName }: { childName: string }) => childName === 'Pinki');
  assert.deepEqual(
    [after.id, after.childId, after.fatherName, after.mtcFollowup[0].followupDate],
    [before.id, pinki.id, pinki.fatherName, before.mtcFollowup[0].followupDate],
  );

  await phone.press('Back');
  await phone.openScreen('MTCListFormContainer');
  await phone.shot('cards');
  await phone.open(String(pinki.id));
  await box(phone, 'Child Id').filter({ hasText: 'Pinki' }).waitFor();
});

story('cases are read and decided on from pop-ups, at every level', async (sathi, another) => {
  const enter = async (phone: Phone, userCode: string, ...names: string[]) => {
    await phone.signIn(userCode);
    if (userCode === '81000001') await phone.press('Open the entry forms');
    await phone.press('Approval');
    for (const name of [...names, 'MTC']) await phone.open(name);
  };
  await enter(sathi, '51000001', 'Sunita Markam');
  await rowsOf(sathi, 'Chintu').waitFor();
  await sathi.shot('waiting');
  await act(sathi, 'Arav', 'View');
  await sathi.see('भूख न लगना, उल्टी');
  await sathi.shot('view');
  await sathi.page.getByText(sathi.say('Iron Syrup')).scrollIntoViewIfNeeded();
  await sathi.shot('view-end');
  await sathi.press('close');

  // Without network the pop-up stays. What the server turns down leads back to the hub, a rejection too.
  await act(sathi, 'Arav', 'Approve/Reject');
  await sathi.press('Submit');
  await sathi.answer('Please select approve or reject and Submit');
  await markDecision(sathi, ' ');
  await sathi.press('Submit');
  await sathi.answer('Please Enter Reject Reason');
  await sathi.type('Reject Reason', 'गलत');
  await sathi.goOffline();
  await sathi.press('Submit');
  await sathi.answer(
    'No Internet connection. Make sure that Wi-Fi or mobile data is turned on,then try again',
  );
  await sathi.goOnline();
  await refuseNext(sathi, 'sendFormApproval');
  await sathi.press('Submit');
  await sathi.answer(NOT_NOW);
  await rowsOf(sathi, 'Arav').waitFor({ state: 'hidden' });
  await sathi.open('MTC');
  await decide(sathi, 'Chintu');
  await sathi.open('MTC');
  await decide(sathi, 'Arav', 'वज़न फिर से देखें');

  const block = await another();
  await enter(block, '41000001', 'Pushpa Thakur', 'Sunita Markam');
  await decide(block, 'Chintu');
  const anm = await another();
  await enter(anm, '81000001', 'Sunita Markam');
  await decide(anm, 'Rani');
  const inTown = await another();
  await enter(inTown, '53000001', 'Shabana Khan');
  await decide(inTown, 'Chintu');
  const ucf = await another();
  await enter(ucf, '42000001', 'Shabana Khan');
  await decide(ucf, 'Chintu');

  const decided = [
    await caseOf(sathi, 'Arav'),
    await caseOf(sathi, 'Chintu'),
    await caseOf(sathi, 'Rani'),
    await caseOf(sathi, 'Chintu', '62000001'),
  ];
  assert.deepEqual(
    decided.map(({ approvedLevelId }) => approvedLevelId),
    [9, 8, 8, 8],
  );
  assert.equal(decided[2].stateAprRemarks, 'BTT Approved');
});

story('in a town a referral is corrected after a refusal and after a rejection', async (phone, another) => {
  const inTown = '62000001';
  await phone.signIn(inTown);
  await phone.press('MTC');
  await act(phone, 'Pinki', 'Refer To MTC');
  await fill(phone, { 'Center Name': 'Nagar', 'SAM No.': '5', 'Register No.': '6' });
  await takeOffered(phone, 'Reffered To MTC Date');
  await takeOffered(phone, 'Admit Date');
  await fill(phone, { ...measured, HB: '9', 'Blood Sugar': '80' });
  await phone.goOffline();
  await phone.press('Save');
  await phone.answer(`${KEPT} inserted successfully`);
  await refuseNext(phone, 'saveMTCReg');
  await phone.goOnline();
  await phone.press('Back');
  await phone.openMenu();
  await phone.press('Sync Data');
  await phone.press('Sync Data');
  await phone.see(NOT_NOW);
  await phone.press('Correct');
  await phone.type('SAM No.', '77');
  await phone.shot('corrected');
  await phone.press('Save');
  await phone.answer('Record inserted successfully');
  await phone.see('Everything has been sent');
  const sent = await caseOf(phone, 'Pinki', inTown);
  assert.deepEqual([sent.samNo, sent.mtcVital.addmWeight, !!sent.wardId], ['77', '6100', true]);

  // No tile leads to the forms in approval mode. A supervisor's decision asks for no discharge.
  const sathi = await another();
  await sathi.signIn('53000001');
  await sathi.openScreen('MTCScreenEdit');
  await box(sathi, 'Child Id').filter({ hasText: 'Pinki' }).waitFor();
  await openTab(sathi, 'Follow Up');
  await markDecision(sathi);
  await sathi.shot('case-approval');
  await refuseNext(sathi, 'sendFormApproval');
  await sathi.press('Submit');
  await sathi.answer(NOT_NOW);
  await sathi.press('MTCScreenEdit');
  await openTab(sathi, 'Follow Up');
  await markDecision(sathi);
  await sathi.press('Submit');
  await sathi.answer('Record approved successfully');
  await sathi.page.getByText(sathi.say('Birth Registration')).filter({ visible: true }).first().waitFor();
  assert.equal((await caseOf(sathi, 'Pinki', inTown)).approvedLevelId, 16);

  const ucf = await another();
  await ucf.signIn('42000001');
  await ucf.openScreen('MTCScreen');
  await ucf.page.getByRole('checkbox', { name: 'कोई लक्षण नहीं' }).waitFor();
  await markDecision(ucf, 'वज़न फिर से देखें');
  await ucf.shot('referral-approval');
  await ucf.press('Submit');
  await ucf.answer(`Id :${sent.id}`);
  assert.equal((await caseOf(ucf, 'Pinki', inTown)).statusId, 5);

  // The rejected referral opens in the form in which it was entered, not in that of a discharge.
  await goHome(phone);
  await phone.press('MTC');
  await openTab(phone, 'MTC referred child List');
  await phone.shot('rejected-referral');
  await act(phone, 'Pinki', 'Correct');
  await phone.type('Weight(gms)', '6200');
  await phone.goOffline();
  await phone.press('Save');
  await phone.answer(`${KEPT} updated successfully`);
  // Until it is sent, the referral can be corrected again, and the child discharged.
  await openTab(phone, 'MTC referred child List');
  await act(phone, 'Pinki', 'Discharge');
  await openTab(phone, 'Discharge');
  await phone.press('Back');
  await act(phone, 'Pinki', 'Correct');
  await phone.type('SAM No.', '78');
  await phone.goOnline();
  await phone.press('Save');
  await phone.answer('Record inserted successfully');
  const { id, caseNo, isDischarged, approvedLevelId, ...again } = await caseOf(phone, 'Pinki', inTown);
  assert.deepEqual([id, caseNo, isDischarged, approvedLevelId], [sent.id, 1, false, 1]);
  assert.deepEqual([again.samNo, again.mtcVital.addmWeight], ['78', '6200']);
});

story('a UCF discharges a child, and corrects its symptoms', async (ucf) => {
  const inTown = '62000001';
  await ucf.signIn('42000001');
  await ucf.openScreen('MTCListFormPage');
  await openTab(ucf, 'MTC referred child List');
  await act(ucf, 'Chintu', 'Discharge');
  await ucf.see('2. उल्टी');
  // For her another symptom stands alone, except where she decides.
  await ucf.page.getByRole('checkbox', { name: 'जाँच नहीं हुई' }).click();
  await ucf.page.getByText('2. उल्टी').waitFor({ state: 'hidden' });
  await openTab(ucf, 'Discharge');
  await takeOffered(ucf, 'Discharge Date');
  await fill(ucf, { ...measured, 'Blood Sugar': '90' });
  await ucf.press('Update');
  await ucf.answer('Record inserted successfully');
  const { mtcVital } = await caseOf(ucf, 'Chintu', inTown);
  assert.deepEqual(JSON.parse(mtcVital.symptoms), [
    { id: 29, mtcSymptoms: 'Not examined', mtcSymptomsHn: 'जाँच नहीं हुई' },
  ]);
});
