import assert from 'node:assert/strict';

import { story, type Phone } from './harness';
import { button, markDecision, openTab, saved, takeOffered } from './steps';

const worker = '61000001';
const AMB = 'AMB(Anaemia Mukt Bharat)';

const newest = async (phone: Phone, kind: string, userCode = worker) =>
  (await phone.other().demo(`records?kind=${kind}&userCode=${userCode}`)).at(-1);

/** From home to a screen that shows each record as a card, and back. */
async function seesCards(phone: Phone, screen: string, wording: string | RegExp) {
  await phone.openScreen(screen);
  await phone.page.getByText(wording, { exact: true }).first().waitFor();
  await phone.shot(screen);
  await phone.press('Back');
}

async function attach(phone: Phone, presses: string[], file: Parameters<Phone['page']['setInputFiles']>[1]) {
  const chooser = phone.page.waitForEvent('filechooser');
  for (const name of presses) await phone.press(name);
  await (await chooser).setFiles(file);
}

story('a meeting is entered offline with its photo, corrected, sent and read', async (phone) => {
  const { page } = phone;
  const quarter = Math.floor(((new Date().getMonth() + 9) % 12) / 3);
  const view = async () => {
    await button(phone, 'View').nth(quarter).click();
    await button(phone, 'Edit').first().waitFor();
  };
  await phone.signIn(worker);
  await page.context().grantPermissions(['geolocation']);
  const body = { status: 'OK', data: { count: 10 } };
  await phone.other().demo('faults', { method: 'getPregWomanCount', kind: 'reply', times: 1, body });
  await phone.press('MAA Program');
  await phone.shot('quarters');
  await phone.press('Add');
  await page.locator('input[value="10"]').waitFor();
  await takeOffered(phone, 'Program Date');
  await phone.pick('Meeting Place', 'अन्य');
  await phone.type('Other Meeting Place', 'बरगद के नीचे');
  await phone.pick('Topic of discussion');
  // The month has followed the date.
  const name = phone.say(new Date().toLocaleString('en', { month: 'long' }));
  await page
    .getByRole('combobox', { name: phone.say('Month') })
    .filter({ hasText: name })
    .waitFor();
  await phone.shot('meeting');
  await phone.goOffline();
  await phone.type('Total pregnant women attended', '11');
  await phone.answer('Number of pregnant women attended is greater than total pregnant women registered');
  await phone.type('Total pregnant women attended', '3');
  await phone.type('Total number of lactating mothers', '1');
  await page.locator('input[value="33.33"]').waitFor();
  await phone.type('Total number of Adolescent girls', '3');
  await attach(phone, ['Take a Picture'], 'src/assets/Image/no_image.png');
  await page.locator('img[src^="data:"], img[src^="blob:"]').last().waitFor({ state: 'attached' });
  await phone.shot('meeting-counts');
  await phone.press('Save');
  await phone.answer('Offline Record inserted successfully');

  await view();
  await phone.see('Not sent yet');
  await phone.shot('meetings');
  await button(phone, 'Edit').first().click();
  await phone.type('Remarks', 'सब आईं');
  await phone.press('Update');
  await phone.answer('Offline Record updated successfully');
  await phone.goOnline();
  await phone.press('Back');
  await phone.press('Back');
  await phone.openMenu();
  await phone.press('Sync Data');
  await phone.see(`${phone.say('MAA Program')} · `);
  await phone.press('Sync Data');
  await phone.see('Everything has been sent');
  const meeting = await newest(phone, 'maa');
  assert.deepEqual(
    [meeting.pwLactatingPerc, meeting.totalParticipants, meeting.remarks, meeting.quarterId],
    [33.33333333333333, 6, 'सब आईं', quarter + 1],
  );

  await phone.openMenu();
  await phone.press('Home');
  await phone.press('MAA Program');
  await phone.shot('quarters-sent');
  await phone.press('MAA List');
  await page.getByText('स्तनपान', { exact: true }).first().waitFor();
  await phone.shot('cards');
  await phone.press('Back');
  await phone.switchLanguage();
  await phone.press('MAA Program');
  await view();
  await button(phone, 'Edit').first().click();
  await phone.type('Total number of other participants', '2');
  await phone.press('Update');
  await saved(phone);
  await phone.answer('Record inserted successfully');
  await button(phone, 'View').first().click();
  await phone.see('बरगद के नीचे');
  await page.getByText('33.33', { exact: true }).waitFor();
  await page.locator(`#sheet img[src$="${meeting.documentPath}"]`).waitFor({ state: 'attached' });
  await phone.shot('information');
  await phone.press('close');

  // A quarter begins while she has no network: the phone's list names it, but does not offer "Add" there yet.
  await phone.press('Back');
  await phone.goOffline();
  const today = new Date();
  const begins = new Date(today.getFullYear(), today.getMonth() - (today.getMonth() % 3) + 3, 2, 10);
  await page.clock.setSystemTime(begins);
  await button(phone, 'Add').last().click();
  await takeOffered(phone, 'Program Date');
  if (quarter === 3) {
    // The new year's quarters are in no list of the phone.
    await page.getByText(/This day is not in the quarter above/).waitFor();
    return phone.shot('other-year');
  }
  // Without the server's months, the month is that of the date.
  const month = begins.toLocaleString('en', { month: 'long' });
  await page.getByRole('combobox', { name: 'Month' }).filter({ hasText: month }).waitFor();
  await page
    .getByRole('combobox', { name: 'Quarter' })
    .filter({ hasText: `Quarter ${quarter + 2}` })
    .waitFor();
  await phone.shot('new-quarter');
  await phone.pick('Meeting Place', 'School');
  await phone.pick('Topic of discussion');
  await phone.press('Save');
  await phone.answer('Offline Record inserted successfully');
  await button(phone, 'View')
    .nth(quarter + 1)
    .click();
  await phone.see('Not sent yet');
  await phone.shot('in-new-quarter');
});

story("a month's anaemia report is entered, and brought up to date until the 15th", async (phone) => {
  const { page } = phone;
  const onDay = (day: number) => page.clock.setSystemTime(new Date(new Date().setDate(day)));
  const cell = (row: string, column: string) =>
    page.getByRole('textbox', { name: `${phone.say(row)}, ${phone.say(column)}` });
  const pink = 'Children (5-9 Years) took 4-5 IFA Pink Tablets';
  await phone.signIn(worker);
  await onDay(10);
  await phone.press(AMB);
  // Early in the financial year, this month stands far down.
  await button(phone, 'View').first().hover();
  for (let turn = 0; turn < 50 && (await button(phone, 'Add').count()) === 0; turn++) {
    await page.mouse.wheel(0, 100);
    await page.evaluate('new Promise(requestAnimationFrame)');
  }
  await button(phone, 'Add').scrollIntoViewIfNeeded();
  await phone.shot('months');
  await phone.press('Add');
  await cell(pink, 'Male').waitFor();
  await phone.allHasCome();
  await phone.shot('report');
  await phone.press('Save');
  await phone.answer('Please enter at least one batch number.');
  await phone.type(`${phone.say('Batch Number')} 1`, 'IFA-7');
  await phone.shot('batches');
  for (const box of await page.getByRole('textbox', { name: /^\d\. / }).all()) await box.fill('0');
  await cell('Total non-schoolgoing children (5-9 years)', 'Male').fill('5');
  await cell(pink, 'Male').fill('6');
  await phone.answer('cannot be greater than');
  await cell(pink, 'Male').fill('4');
  await phone.goOffline();
  await phone.press('Save');
  await phone.answer('This can only be saved with a network. What you typed is still here.');
  await phone.goOnline();
  await phone.press('Save');
  await saved(phone);
  await phone.press('Update');
  await cell(pink, 'Male').fill('5');
  await phone.press('Update');
  await saved(phone);
  const report = await newest(phone, 'amb');
  assert.deepEqual([report.ifa4To5TotalPink, report.batchNumbers.length], [5, 1]);
  await onDay(16);
  await phone.press('Update');
  await phone.answer('You can only Update the form between the 1st and 15th of the month.');
  await button(phone, 'Update').locator('xpath=following-sibling::*[1]').click();
  await phone.see('Form Submission Date');
  assert.equal(await cell(pink, 'Male').count(), 0);
  await phone.press('Back');
  // A report that came back is read also where it can no longer be corrected.
  const returned = (await phone.other().demo(`records?kind=amb&userCode=${worker}`)).find(
    ({ approvedLevelId }: Record<string, unknown>) => approvedLevelId === 9,
  );
  if (returned.fnYearId !== report.fnYearId) await openTab(phone, 'Previous Financial Year');
  await page.getByText(phone.say('Rejected'), { exact: true }).scrollIntoViewIfNeeded();
  await phone.shot('months-rejected');
  await page
    .getByText(phone.say('Rejected'), { exact: true })
    .locator(`xpath=following::*[@role="button"][contains(., "${phone.say('View')}")][1]`)
    .click();
  await phone.see('Form Submission Date');
  await phone.shot('report-rejected');
  await phone.press('Back');
  await phone.press('Back');
  // The first of these lists the meetings.
  await seesCards(phone, 'AMBListFormPage', 'स्तनपान');
  await seesCards(phone, 'AMBEditListFormPage', /^\d{4}-\d\d$/);
});

story('a deworming day that came back is corrected in its own month', async (phone) => {
  const { page } = phone;
  await phone.signIn(worker);
  await phone.press('NDD');
  const rejected = (await phone.other().demo(`records?kind=ndd&userCode=${worker}`)).find(
    ({ approvedLevelId }: Record<string, unknown>) => approvedLevelId === 9,
  );
  // Its list tells no reason.
  await phone.see('Rejected');
  await phone.shot('deworming-rejected');
  await button(phone, 'Edit NDD').click();
  await page.getByText(phone.say('Rejected')).last().waitFor();
  await phone.shot('deworming-reason');
  await takeOffered(phone, 'NDD Date');
  await phone.press('Update');
  await saved(phone);
  await button(phone, 'Edit NDD').waitFor({ state: 'detached' });
  const corrected = (await phone.other().demo(`records?kind=ndd&userCode=${worker}`)).find(
    ({ id }: Record<string, unknown>) => id === rejected.id,
  );
  assert.deepEqual([corrected.monthId, corrected.approvedLevelId], [rejected.monthId, 1]);
  assert.equal(corrected.nddDate.slice(0, 7), rejected.nddDate.slice(0, 7));
  assert.equal(corrected.nddDetails[0].nddDate, corrected.nddDate);
});

story('a deworming day is entered, followed up, closed and downloaded', async (phone) => {
  const { page } = phone;
  await phone.signIn(worker);
  await phone.press('NDD');
  await phone.press('Add NDD');
  await takeOffered(phone, 'NDD Date');
  await phone.shot('deworming');
  await phone.pick('Anganwadi Center');
  await phone.pick('ANM / MOIC Name');
  const lastOf = (role: 'combobox' | 'textbox' | 'radiogroup', name: string) =>
    page.getByRole(role, { name: phone.say(name) }).last();
  for (const name of ['Golu', 'Pinki', 'Bablu']) {
    await phone.press('Add Family Child');
    for (const field of ['Family Id', 'Age (in completed years)']) {
      await lastOf('combobox', field).click();
      await page.locator('[aria-modal=true] [role=radio]').first().click();
    }
    await lastOf('textbox', "Child's Name").fill(name);
    await lastOf('textbox', "Mother's Name").fill('Kamla');
    const given = phone.say(name === 'Golu' ? 'Yes' : 'No');
    await lastOf('radiogroup', 'Deworming Medicine Given (Yes/No)')
      .getByRole('radio', { name: given })
      .click();
  }
  await phone.shot('child');
  await phone.press('Save');
  await saved(phone);
  // Until the list has come anew, the last record in it is another one.
  await button(phone, 'Add NDD').waitFor({ state: 'detached' });
  await phone.press('Edit NDD');
  await lastOf('textbox', "Father's Name").fill('Ramesh');
  await phone.shot('session');
  // On a slow line she presses before the list has come anew. What opens then takes her ticks, too.
  await page.route(/getNDDDataByFnYearAndMonth/, async (route) => {
    await new Promise((resolve) => setTimeout(resolve, 2000));
    await route.continue();
  });
  await phone.press('Update');
  await saved(phone);
  await phone.press('Follow-UP NDD');
  await page.getByRole('group', { name: 'Pinki' }).getByRole('checkbox').click();
  await phone.shot('follow-up');
  const pdf = { name: 'list.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') };
  await attach(phone, ['Upload File', 'Upload File'], pdf);
  await phone.see('A document is attached');
  await phone.choose('Is survey closed?', 'Yes');
  await phone.shot('follow-up-end');
  await phone.press('Update');
  await saved(phone);
  await page.getByRole('group', { name: `${phone.say('Completed Child')} 2` }).waitFor();
  await phone.press('Follow-UP NDD');
  await phone.answer('Survey Cloesd');
  const { nddDate, nddDetails, documentPath } = await newest(phone, 'ndd');
  assert.deepEqual(
    nddDetails.map((child: Record<string, unknown>) => [child.nddDate, child.fatherName]),
    [
      [nddDate, null],
      [nddDate, null],
      [null, 'Ramesh'],
    ],
  );
  assert.match(documentPath, /\.pdf$/);
  await page.evaluate('window.open = (address) => (window.handed = address); 0');
  await phone.press('Download NDD');
  await phone.answer('Do you want to download this file?', 'Download');
  const link = String(await page.waitForFunction('window.handed'));
  assert.match(await (await fetch(link)).text(), /National deworming day/);

  // The sessions that have ended stand in a list of their own.
  await phone.press('NDD Follow-UP');
  await phone.see('Follow-Up Done');
  await phone.shot('follow-ups');
});

story(
  'meetings, anaemia reports and deworming records are decided on at every level',
  async (first, another) => {
    const decide = async (phone: Phone, row: string, opener: string, reason?: string) => {
      await phone.open(row);
      await button(phone, opener).first().waitFor();
      await phone.shot(`waiting-${row.slice(0, 3)}`);
      await phone.press(opener);
      await markDecision(phone, reason);
      await phone.shot(`deciding-${row.slice(0, 3)}`);
      await phone.press('Submit');
      await phone.page.getByRole('alert').getByRole('button', { name: 'OK' }).click();
    };
    const levels = async (kind: string, userCode: string) =>
      (await first.other().demo(`records?kind=${kind}&userCode=${userCode}`))
        .map(({ approvedLevelId }: { approvedLevelId: number }) => approvedLevelId)
        .sort((one: number, other: number) => one - other);
    const approvers = [
      [first, '51000001', ['Sunita Markam'], 'दवा की तारीख देखें'],
      [await another(), '41000001', ['Pushpa Thakur', 'Sunita Markam']],
      [await another(), '53000001', ['Shabana Khan']],
      [await another(), '42000001', ['Shabana Khan']],
    ] as const;
    for (const [phone, userCode, names, reason] of approvers) {
      await phone.signIn(userCode);
      await phone.press('Approval');
      for (const name of names) await phone.open(name);
      await decide(phone, 'MAA Program', 'Approve/Reject');
      await decide(phone, AMB, 'Approval');
      // The follow-ups lead back to the records that wait.
      await phone.open('NDD');
      await phone.press('NDD Follow-UP');
      await phone.see('Follow-Up Done');
      await phone.press('Back');
      await button(phone, 'Edit NDD').first().waitFor();
      await phone.press('Back');
      await decide(phone, 'NDD', 'Edit NDD', reason);
    }
    assert.deepEqual(await levels('maa', worker), [2, 8, 8, 9]);
    assert.deepEqual(await levels('amb', worker), [2, 8, 8, 9]);
    assert.deepEqual(await levels('ndd', worker), [8, 8, 9, 9]);
    assert.deepEqual(await levels('amb', '62000001'), [8, 8, 9, 16]);
  },
);

story(
  'a worker in town enters a deworming day without children, and sees her months offline',
  async (phone) => {
    await phone.signIn('62000002');
    await phone.press('NDD');
    await phone.press('Add NDD');
    await takeOffered(phone, 'NDD Date');
    await phone.pick('Anganwadi Center');
    await phone.pick('ANM / MOIC Name');
    await phone.press('Save');
    await saved(phone);
    await button(phone, 'Edit NDD').waitFor();
    assert.ok((await newest(phone, 'ndd', '62000002')).wardId);
    await phone.press('Back');

    await phone.goOffline();
    await phone.press(AMB);
    await phone.see('March');
  },
);
