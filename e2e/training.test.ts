import assert from 'node:assert/strict';

import { picture } from '../demo-server/picture';

import { story, type Phone } from './harness';
import { sendAll } from './household';
import { markDecision, openTab, openTile, takeOffered } from './steps';

const worker = '61000001';
const sathi = '51000001';
const photo = { name: 'photo.png', mimeType: 'image/png', buffer: picture(60, 80, () => [43, 185, 108]) };

/** Puts the phone so many metres north of the demo's training hall. */
async function stand({ page }: Phone, metres: number) {
  await page.context().grantPermissions(['geolocation']);
  await page.context().setGeolocation({ latitude: 22.1 + metres / 111_195, longitude: 82.1 });
}

/** The tile stands at the end of home, which draws it only when it comes near. */
const openTrainings = (phone: Phone) => openTile(phone, 'Training Module');

async function giveFile(phone: Phone, button: string) {
  const [chooser] = await Promise.all([phone.page.waitForEvent('filechooser'), phone.press(button)]);
  await chooser.setFiles(photo);
}

async function toggleLanguage(phone: Phone) {
  await phone.press('Language');
  phone.language = phone.language === 'hi' ? 'en' : 'hi';
}

async function tick(phone: Phone, button: string, ...names: string[]) {
  await phone.press(button);
  for (const name of names) await phone.page.getByRole('checkbox', { name }).click();
  await phone.press(phone.language === 'hi' ? 'Submit_picker' : 'Submit');
}

async function shows({ page }: Phone, label: string, value: string) {
  const field = await page.getByLabel(label, { exact: true }).last().elementHandle();
  await page.waitForFunction(
    ([one, wanted]) => ((one as HTMLInputElement).value ?? (one as HTMLElement).textContent) === wanted,
    [field, value] as const,
  );
}

story('a worker attends at the venue, and the photo that was refused is sent later', async (phone) => {
  const { page } = phone;
  await phone.signIn(worker);
  await openTrainings(phone);
  await phone.shot('menu');
  await phone.press('Allotted Training');
  await phone.see('नवजात की देखभाल');
  await phone.shot('allotted');

  // A permission that is not granted is refused.
  await page.context().grantPermissions([]);
  await phone.open('नवजात की देखभाल');
  await phone.answer('Location Permission needs to be accepted in Settings', 'NO');
  await phone.press('Back');

  await stand(phone, 150);
  await phone.open('नवजात की देखभाल');
  await phone.see('Location Mismatch');
  await phone.shot('mismatch');
  await phone.answer('Location Mismatch');
  await phone.press('Mark Attendance');
  await phone.answer('Please capture a photo before marking attendance', 'YES');
  await phone.answer('Location Mismatch');
  await stand(phone, 50);
  await giveFile(phone, 'Capture Photo');
  await phone.see('Your Location');
  // A retake from too far keeps photo and position.
  await stand(phone, 150);
  await phone.press('Capture Photo');
  await phone.answer('Location Mismatch');
  await phone.shot('attendance');
  // Without a network it cannot be sent. The proof is there when she opens the app again, on her way home.
  await phone.goOffline();
  await phone.press('Mark Attendance');
  await phone.answer('Are you sure you want to submit the attendance?');
  await phone.answer('This can only be saved with a network. What you typed is still here.');
  await phone.press('Back');
  const question = 'Your attendance is not marked yet. The photo stays on this phone. Go back?';
  await phone.see(question);
  await phone.shot('leaves-attendance');
  await phone.answer(question, 'Leave the form');
  await phone.goOnline();
  await phone.start();
  await phone.openScreen('TrainingModuleListScreen');
  await phone.open('नवजात की देखभाल');
  await phone.answer('Location Mismatch');
  await shows(phone, phone.say('Your Location'), '22.10045, 82.10000');
  await phone.shot('attendance-next-day');
  await phone.press('Mark Attendance');
  await phone.other().demo('faults', { method: 'postTrainingFilesUpload', kind: 'refuse' });
  await phone.answer('Are you sure you want to submit the attendance?');
  await phone.see('Record inserted successfully');
  await phone.answer('Attendance Photo');
  await phone.press('Back');
  await phone.press('Back');
  await phone.openMenu();
  await phone.press('Sync Data');
  await phone.see('Attendance Photo');
  await phone.shot('photo-waits');
  await phone.press('Sync Data');
  await phone.see('Everything has been sent');
  await phone.openScreen('TrainingModuleListScreen');

  await stand(phone, 50);
  await phone.open('नवजात की देखभाल');
  await shows(phone, phone.say('Your Location'), '22.10045, 82.10000');
  await page.locator('img[src*="/files/"][src$=".jpg"]').waitFor({ state: 'attached' });
  await phone.shot('attended');
  await page.context().route('https://www.google.com/**', (route) => route.fulfill({ body: 'Map' }));
  const [directions] = await Promise.all([
    page.context().waitForEvent('page'),
    phone.press('Get Directions'),
  ]);
  await directions.waitForURL(
    'https://www.google.com/maps/dir/?api=1&destination=22.1,82.1&travelmode=driving',
  );
  await directions.close();
  await phone.press('Mark Attendance');
  await phone.answer('Attendance Details already submitted');
});

story('a worker joins an online training, and takes its assessment', async (phone) => {
  const { page } = phone;
  await phone.signIn(worker);
  await openTrainings(phone);
  await phone.press('Allotted Training');
  await phone.see('नवजात की देखभाल');
  await openTab(phone, 'Online');
  await phone.shot('online-list');
  await phone.open('शुगर और बीपी');
  await page.context().route('https://example.org/**', (route) => route.fulfill({ body: 'Training' }));
  await phone
    .other()
    .demo('faults', { method: 'postSaveParticipantAssessment', kind: 'refuse', message: 'Closed' });
  const join = page.getByRole('button', { name: phone.say('Join'), exact: true }).first();
  const [opened] = await Promise.all([page.context().waitForEvent('page'), join.click()]);
  await opened.waitForURL('https://example.org/training');
  await opened.close();
  await phone.answer('Closed');
  await phone.shot('online');
  await phone.press('Back');
  await phone.press('Back');

  // The way back asks for the list anew, and an answer that is on its way still comes.
  await phone.isQuiet();
  await phone.goOffline();
  await phone.press('Allotted Training');
  await phone.see('नवजात की देखभाल');
  await openTab(phone, 'Online');
  await phone.see('Try again');
  await phone.shot('online-offline');
  await phone.goOnline();
  await phone.press('Back');

  await toggleLanguage(phone);
  await phone.press('Allotted Assessment');
  await phone.open('Sugar and blood pressure');
  await phone.choose('Q.1', 'Every year');
  await phone.press('Next Question');
  await phone.press('Submit Assessment');
  await phone.answer('Please answer all questions before submitting.');
  await toggleLanguage(phone);
  await phone.choose('Q.2', '30 साल से ऊपर सबकी');
  await phone.shot('question');
  await phone.press('Submit Assessment');
  await phone.answer('Assessment Submitted Successfully!');
  await phone.see('Nothing here yet.');
  await openTab(phone, 'Completed');
  await page.getByRole('button', { name: `${phone.say('Marks')} 2, ${phone.say('Result')} Pass` }).waitFor();
  await phone.shot('completed');
  await phone.open('Pass');
  await page.getByRole('radio', { name: 'हर साल', checked: true, disabled: true }).waitFor();
});

story('a Korvel Sathi makes a training with its batch, and changes it', async (phone) => {
  const { page } = phone;
  await phone.signIn(sathi);
  await openTrainings(phone);
  await phone.press('Create Training');
  await phone.open('Newborn care');
  await phone.answer('Already Approved');
  await phone.shot('trainings');
  await phone.press('Add');
  await phone.type('Training Name', 'Breastfeeding');
  await openTab(phone, 'Batch Entry');
  await phone.type('Batch Name', 'Amarpur 2');
  await phone.pick('Cluster');
  await tick(phone, 'Select Korvels', 'Sunita Markam', 'Radha Netam');
  await phone.shot('batch');
  await phone.press('Save Batch');
  await phone.answer('Record inserted successfully');
  await phone.shot('basics');
  await phone.pick('Batch', 'Amarpur 2');
  await phone.pick('Training Mode', 'आमने-सामने');
  await phone.pick('Training Topic');
  await phone.pick('Designation');
  await tick(phone, 'Select Trainers', 'Manoj Tiwari', 'Sister Rosy Minj');
  await phone.press('Attach the content');
  await giveFile(phone, 'Upload File');
  await page.locator('img[src^="data:image/png"]').waitFor({ state: 'attached' });

  const pickGoi = async (name: string) => {
    // "Sub GOI" has its name in it.
    await page.getByRole('combobox', { name: phone.say('GOI'), exact: true }).click();
    await page.getByRole('radio', { name }).click();
  };
  await openTab(phone, 'GOI');
  await phone.pick('Module');
  await phone.pick('SL No', '102');
  await pickGoi('GOI-3');
  await shows(phone, phone.say('Per Unit Cost'), '450');
  await phone.pick('SL No', '101');
  await shows(phone, phone.say('Per Unit Cost'), '');
  await pickGoi('GOI-2');
  await phone.pick('Sub GOI', 'GOI-2.1');
  await shows(phone, phone.say('Per Unit Cost'), '450');
  await phone.shot('budget');
  await phone.press('Save');
  await phone.see('Please choose a venue, or enter a training link');
  await page.getByRole('button', { name: 'OK', exact: true }).click();
  await phone.pick('Venue');
  await shows(phone, phone.say('Latitude'), '22.1');
  await phone.shot('venue-tab');
  await openTab(phone, 'Batch Entry');
  await phone.type('Batch Name', 'Amarpur 3');
  await openTab(phone, 'GOI');
  await phone.press('Save');
  await phone.see('The batch that you typed under "Batch Entry" is not saved. Save the training without it?');
  await phone.shot('open-batch');
  await phone.press('Cancel');
  await openTab(phone, 'Batch Entry');
  await phone.type('Batch Name', '');
  await openTab(phone, 'GOI');
  await phone.press('Save');
  await phone.answer('रिकॉर्ड सेव हो गया');

  await toggleLanguage(phone);
  await page
    .getByRole('button', { name: /Breastfeeding.*Approved by Korvel Sathi.*participants 2/ })
    .waitFor();
  await phone.open('Breastfeeding');
  await phone.see('Sister Rosy Minj-81000001');
  await phone.see('Amarpur 2');
  assert.equal(await page.getByRole('button', { name: 'Next', exact: true }).count(), 0);
  await phone.shot('edit');
  await page.locator('img[src*="/files/"][src$=".png"]').last().waitFor({ state: 'attached' });
  await takeOffered(phone, 'From Date');
  await phone.press('Update');
  await phone.answer('Record saved successfully');
  const all = await phone.other().demo(`records?kind=training&userCode=${sathi}`);
  const [saved, twin] = all.filter(({ name }: { name: string }) => name === 'Breastfeeding');
  assert.match(saved.fromDate, /^\d{4}-\d\d-\d\d$/);
  assert.deepEqual(
    [
      twin,
      saved.subGoiNum,
      saved.perUnitCost,
      saved.trainerList.length,
      saved.fileDetails.length,
      !!saved.venueId,
    ],
    [undefined, 'GOI-2.1', 450, 2, 1, true],
  );
});

story('a Korvel Sathi adds a venue and a batch, and reads the other lists', async (phone) => {
  const { page } = phone;
  await phone.signIn(sathi);
  await phone.switchLanguage();
  await stand(phone, 0);
  await openTrainings(phone);
  await phone.press('Training Venue List');
  await phone.press('Add');
  await phone.type('Venue', 'School');
  await phone.type('Longitude', '82.2');
  await phone.type('Latitude', '95');
  await phone.press('Submit');
  await phone.see('Please enter a latitude from -90 to 90');
  await phone.shot('venue');
  await phone.press('Map');
  await phone.see('My current location');
  await phone.shot('map');
  await phone.press('Get Location');
  await phone.shot('map-here');
  await phone.press('Close');
  await page.getByText('Default location').waitFor({ state: 'hidden' });
  await phone.press('Close');
  await phone.answer('Are you sure want to go back.', 'Leave the form');
  await phone.press('Add');
  await phone.type('Latitude', '22.2');
  await phone.press('Submit');
  await page.getByRole('button', { name: /School.*82\.2.*22\.2/ }).waitFor();
  await phone.shot('venues');
  await phone.press('Add');
  await shows(phone, 'Venue', '');
  await phone.press('Close');
  await phone.press('Back');

  await openTrainings(phone);
  await phone.press('Training Batch List');
  await phone.press('Add');
  await phone.type('Batch Name', 'Helpers');
  await tick(phone, 'Select Support Users', 'Vandana Rao');
  await phone.shot('batch-dialog');
  await phone.press('Save Batch');
  await phone.answer('Batch saved');
  await page.getByRole('button', { name: 'Helpers, Batch Size 1' }).waitFor();
  await phone.shot('batches');
  await phone.press('Back');

  await phone.openScreen('TrainingListScreen');
  await phone.see('PW Reg ID');
  await phone.shot('deliveries');
  await phone.press('Back');

  // Opened for approval, a list has only its second tab, and the way back leads to the hub.
  await phone.openScreen('TrainingModuleListScreen');
  await phone.see('Sugar and blood pressure');
  assert.equal(await page.getByRole('tab', { name: 'Offline' }).count(), 0);
  await phone.shot('for-approval');
  await phone.open('Sugar and blood pressure');
  await phone.see('Content URL');
  await phone.press('Back');
  await page.getByRole('heading', { name: 'Approval', exact: true }).waitFor();
});

story('a block supervisor holds a training by link', async (phone) => {
  await phone.signIn('41000001');
  await openTrainings(phone);
  await phone.press('Create Training');
  await phone.press('Add');
  await phone.type('Training Name', 'Anaemia');
  await tick(phone, 'Select Trainers', 'Sister Rosy Minj');
  await phone.type('Training Link', 'example.org/anaemia');
  await openTab(phone, 'GOI');
  await phone.press('Save');
  await phone.answer('रिकॉर्ड सेव हो गया');
  await phone.open('Anaemia');
  await phone.see('Sister Rosy Minj-81000001');
});

story(
  'a worker scores her work without network, and her Korvel Sathi decides on the same phone',
  async (phone) => {
    const { page } = phone;
    const cell = (title: string) => `Meetings held, ${phone.say(title)}`;
    await phone.signIn('61000004');
    await openTrainings(phone);
    await phone.press('Assessment Registrations');
    await phone.press('Add');
    await takeOffered(phone, 'To Date');
    await takeOffered(phone, 'From Date');
    await shows(phone, cell('Target'), '10');
    await phone.type(cell('Achieved'), '10');
    await shows(phone, cell('Score'), '2');

    // Other dates bring new figures, and drop what was typed for the old ones.
    await page.getByRole('combobox', { name: phone.say('From Date') }).click();
    await page.getByRole('button', { name: phone.say('Previous month') }).click();
    await page.locator('[aria-modal=true]').getByText('15', { exact: true }).click();
    await phone.press('OK');
    await shows(phone, cell('Target'), '10');
    assert.notEqual(await page.getByLabel(cell('Achieved'), { exact: true }).inputValue(), '10');
    // The figures of her other records of these days must not count here.
    for (const box of await page.getByRole('textbox', { name: `, ${phone.say('Achieved')}` }).all()) {
      await box.fill('0');
    }
    await shows(phone, phone.say('Total Score'), '0');
    await phone.type(cell('Achieved'), '5');
    await shows(phone, cell('Score'), '1');
    await phone.shot('figures');

    await phone.goOffline();
    await phone.press('Save');
    await phone.answer('Offline Record inserted successfully');
    await phone.open('Total Score');
    await shows(phone, cell('Achieved'), '5');
    await phone.type(`Families surveyed, ${phone.say('Achieved')}`, '10');
    await phone.press('Save');
    await phone.answer('Offline Record updated successfully');
    await phone.shot('assessments');
    await phone.start();
    await phone.isHome();
    await phone.openScreen('AssessmentListFormScreen');
    await phone.open('Total Score');
    await phone.see('Q2: समुदाय');
    await phone.shot('assessment-offline');
    await phone.press('Back');
    await phone.goOnline();
    await phone.press('Back');
    await sendAll(phone, 1);
    const onServer = () => phone.other().demo('records?kind=assessment&userCode=61000004');
    assert.deepEqual(
      (await onServer()).map(({ totalScore }: { totalScore: number }) => totalScore),
      [3],
    );

    await phone.openScreen('AssessmentListFormScreen');
    await phone.open('Total Score');
    await shows(phone, phone.say('Total Score'), '3');
    await phone.shot('opened');
    await phone.press('Blank form as PDF');
    await phone.answer('Successfully Generated PDF');
    const printed = await page.frameLocator('#printed').locator('body').textContent();
    assert.match(printed ?? '', /Q2: Communitya : Meetings heldTargetAchievedScore on Conditionb : Families/);
    await phone.press('Back');
    await phone.press('Back');

    await phone.openMenu();
    await phone.press('Sign-out');
    await phone.answer('Are you sure.You want to Sign-out?', 'Confirm');
    await phone.signIn('51000002');
    await phone.openScreen('AssessmentListFormScreen');
    await phone.shot('to-decide');
    await phone.open('Total Score');
    // An approval that the server turns down leads back to the list.
    await phone.other().demo('faults', { method: 'sendFormApproval', kind: 'refuse', message: 'Not now' });
    const approve = page.getByRole('radio', { name: phone.say('Approve'), exact: true });
    await markDecision(phone);
    await phone.press('Submit');
    await phone.answer('Not now');
    await approve.waitFor({ state: 'detached' });
    await phone.open('Total Score');
    await markDecision(phone, 'Count again');
    await phone.shot('decision');
    await phone.press('Submit');
    await phone.answer('Record inserted successfully');
    assert.equal((await onServer())[0].ksAprRemarks, 'Count again');
  },
);
