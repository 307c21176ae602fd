import assert from 'node:assert/strict';

import { story, type Phone } from './harness';
import { button, openTab } from './steps';

const pendingTab = (phone: Phone) =>
  openTab(phone, phone.language === 'hi' ? 'Pending_grievance' : 'Pending');

/** Presses a button that hands an address to the browser, and gives that address. */
async function linkOf({ page }: Phone, press: () => Promise<void>): Promise<string> {
  await page.evaluate('window.handed = undefined; window.open = (address) => (window.handed = address); 0');
  await press();
  return String(await page.waitForFunction('window.handed'));
}
const beginOf = async (address: string) => (await (await fetch(address)).text()).slice(0, 4);

async function attach(phone: Phone, file: Parameters<Phone['page']['setInputFiles']>[1]) {
  const chooser = phone.page.waitForEvent('filechooser');
  await phone.press('Choose a photo or file');
  await phone.see('Choose an option');
  await phone.press('Upload File');
  await (await chooser).setFiles(file);
}

const saveFirst = 'Please save your changes first, then forward the grievance.';

async function forwardResolved(phone: Phone) {
  await openTab(phone, 'Resolved');
  const category = phone.language === 'hi' ? 'दवा किट' : 'Drug kit';
  await phone.open(category);
  await phone.shot(`resolved-${phone.language}`);
  assert.match(await beginOf(await linkOf(phone, () => phone.press('View File'))), /PNG/);
  assert.equal(await beginOf(await linkOf(phone, () => phone.press('Open PDF'))), '%PDF');
  await phone.shot(`resolved-files-${phone.language}`);
  const saved = await phone.page.getByLabel(phone.say('Description'), { exact: true }).inputValue();
  await phone.type('Description', `${saved}!`);
  await phone.press('Forward to State');
  await phone.see(saveFirst);
  await phone.shot(`unsaved-${phone.language}`);
  await phone.answer(saveFirst);
  await phone.type('Description', saved);
  await phone
    .other()
    .demo('faults', { method: 'postForwardToState', kind: 'reply', body: { status: 'CONFLICT' } });
  await phone.press('Forward to State');
  await phone.answer('Something went wrong while forwarding.');
  await phone.press('Forward to State');
  await phone.answer(
    phone.language === 'hi' ? 'Forwarded to the state successfully' : 'Forwarded to the state',
  );
  await pendingTab(phone);
  await phone.see(category);
}

story(
  'a worker raises a grievance with a photo, forwards a resolved one, and reads in the library',
  async (phone) => {
    const { page } = phone;
    await phone.signIn('61000001');
    await phone.press('Grievance');
    await phone.press('Raise New Grievance');
    await phone.press('Submit');
    await phone.answer('Please select Complaint On Behalf Of');
    await phone.pick('Complaint On Behalf Of', 'On behalf of others');
    await phone.pick('Type of Grievance', 'ऐप की परेशानी');
    await phone.type('Description', 'ऐप बंद हो जाता है');
    await attach(phone, { name: 'a.gif', mimeType: 'image/gif', buffer: Buffer.from('GIF89a') });
    await phone.answer('jpg, jpeg, png');
    await attach(phone, 'src/assets/Image/no_image.png');
    assert.match(await linkOf(phone, () => phone.press('View File')), /^blob:/);
    await phone.shot('raise');

    await phone.goOffline();
    await phone.press('Submit');
    await phone.answer('This can only be saved with a network. What you typed is still here.');
    await phone.goOnline();
    await phone.press('Submit');
    await phone.answer('रिकॉर्ड सेव हो गया');
    await phone.see('ऐप की परेशानी');
    await phone.shot('pending');
    await phone.open('ऐप की परेशानी');
    await phone.see(`${phone.say('Description')}: ऐप बंद हो जाता है`);
    assert.match(await beginOf(await linkOf(phone, () => button(phone, 'View File').first().click())), /PNG/);
    await phone.press('View File');
    await phone.answer('file not available');
    assert.equal(await button(phone, 'Update').or(button(phone, 'Forward to State')).count(), 0);
    await phone.press('Back');
    await forwardResolved(phone);
    await phone.press('Back');

    await phone.press('IEC Content Management');
    assert.equal(await beginOf(await linkOf(phone, () => phone.press('Download'))), '%PDF');
    await phone.shot('library');
    await openTab(phone, 'Image');
    await phone.open('Poster');
    await phone.shot('poster');
    await phone.press('Enlarge the picture');
    await phone.shot('poster-large');
    await phone.press('Close');
    for (const [left, type, name, opener, address] of [
      ['Poster', 'Audio', 'Greeting', 'Audio Play', /\.wav$/],
      ['Greeting', 'Video', 'Washing hands', 'Play Video', /example\.org/],
    ] as const) {
      await phone.press('Back');
      await phone.see(left);
      await openTab(phone, type);
      await phone.see(name);
      await phone.press('View');
      assert.match(await linkOf(phone, () => phone.press(opener)), address);
    }
    await phone.goOffline();
    await phone.press('Back');
    await phone.see('Try again');
    await phone.see('Washing hands');
    await phone.shot('library-offline');

    // Without network the index finds no item to open the viewer with.
    await phone.press('Back');
    await phone.openScreen('IECContentManagementModuleRegistrationScreen');
    await page.getByRole('tab', { name: phone.say('Document') }).waitFor();
  },
);

story(
  'the answer to a grievance with a photo is lost: it is there once, and so is its photo',
  async (phone) => {
    const { page } = phone;
    await phone.signIn('61000001');
    await phone.press('Grievance');
    await phone.press('Raise New Grievance');
    await phone.pick('Complaint On Behalf Of', 'Self');
    await phone.pick('Type of Grievance', 'अन्य');
    await phone.type('Description', 'टॉर्च नहीं मिली');
    await attach(phone, 'src/assets/Image/no_image.png');
    // Once it has come, the photo moves the button that she presses next.
    await phone.see('View File');
    // The gateway gives up on the server, which has done its work.
    const gaveUp = { status: 504, contentType: 'application/json', body: '{"status":504}' };
    await page.route('**/postSaveGrievanceData?*', async (route) => {
      await route.fetch();
      await route.fulfill(gaveUp);
    });
    await page.route('**/getAllGrievanceHistoryByUserCode?*', (route) => route.fulfill(gaveUp));
    await phone.press('Submit');
    await phone.answer(
      'The server did not say whether it has the record. The app looks again in a minute and tells you.',
    );
    await phone.see('No answer from the server yet');
    await phone.shot('grievance-unanswered');

    // She can read it and its photo, also after the phone was off. It is offered as no unfinished form.
    await page.reload();
    await phone.press('Grievance');
    await phone.press('Raise New Grievance');
    await phone.see('Submit');
    assert.equal(await page.getByText(phone.say('Go on with it')).count(), 0);
    await phone.press('Back');
    await phone.openMenu();
    await phone.press('Sync Data');
    await phone.see('टॉर्च नहीं मिली');
    await phone.shot('grievance-waits');

    await page.unrouteAll();
    await phone.press('Sync Data');
    await phone.see('Everything has been sent');
    await phone.shot('grievance-sent');
    const raised: { description: string; fileDetails?: unknown[] }[] = await phone
      .other()
      .demo('records?kind=grievance&userCode=61000001');
    assert.deepEqual(
      raised
        .filter(({ description }) => description === 'टॉर्च नहीं मिली')
        .map(({ fileDetails }) => fileDetails?.length),
      [1],
    );
  },
);

story(
  'a Korvel Sathi forwards her own grievance, and sends a failed attachment again alone',
  async (phone) => {
    await phone.signIn('51000001');
    await phone.switchLanguage();
    await phone.press('Grievance Form');
    await phone.press('View Raised Grievance');
    await phone.open('Drug kit');
    await phone.type('Description', 'Still no zinc');
    await phone.press('Update');
    await phone.answer('Record saved successfully');
    await forwardResolved(phone);
    await phone.shot('pending-en');
    const [, changed] = await phone.other().demo('records?kind=grievance&userCode=51000001');
    assert.deepEqual([changed.description, changed.grvnResLevelId], ['Still no zinc', 4]);
    await phone.press('Add');
    await phone.pick('Complaint On Behalf Of', 'Self');
    await phone.pick('Type of Grievance', 'Drug kit');
    await phone.type('Description', 'The list is attached');
    await attach(phone, { name: 'list.txt', mimeType: 'text/plain', buffer: Buffer.from('Zinc') });
    await phone.see('View File');
    await phone
      .other()
      .demo('faults', { method: 'postGrievanceFilesUpload', kind: 'refuse', message: 'Not now' });
    await phone.press('Submit');
    await phone.answer('Not sent yet: Attachment');
    await phone.see('Grievance History');
    await phone.press('Back');
    await phone.openMenu();
    await phone.press('Sync Data');
    await phone.see('Not now');
    await phone.shot('file-waits');
    await phone.press('Sync Data');
    await phone.see('Files sent: 1');
    const [, , ...raised] = await phone.other().demo('records?kind=grievance&userCode=51000001');
    assert.deepEqual([raised.length, raised[0].fileDetails.length, raised[0].fileTypeId], [1, 1, 15]);
  },
);
