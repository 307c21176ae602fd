import assert from 'node:assert/strict';

import { story, type Phone } from './harness';
import { sendAll } from './household';
import { button, field, reads } from './steps';

const [rural, urban, block] = ['51000001', '53000001', '41000001'];

type Entry = Record<string, unknown>;
type Month = Entry & Record<'aprTaskList' | 'mprTaskModelList' | 'mprAdditionalWorkModelList', Entry[]>;

function monthAhead(count: number) {
  const now = new Date();
  const last = new Date(now.getFullYear(), now.getMonth() + count + 1, 0);
  const [year, monthId] = [last.getFullYear(), last.getMonth() + 1];
  const day = (number: number) =>
    [number, monthId].map((one) => String(one).padStart(2, '0')).join('-') + `-${year}`;
  return {
    year,
    monthId,
    day,
    length: last.getDate(),
    name: last.toLocaleDateString('en', { month: 'long' }),
  };
}

async function onServer(phone: Phone, kind: string, userCode: string, ahead: number): Promise<Month> {
  const all: Month[] = await phone.other().demo(`records?kind=${kind}&userCode=${userCode}`);
  const found = all.filter(({ monthId }) => Number(monthId) === monthAhead(ahead).monthId);
  assert.equal(found.length, 1);
  return found[0]!;
}

const left = (phone: Phone, days: number) =>
  phone.say('{{days}} days tasks left in this month.Do you want to submit').replace('{{days}}', String(days));

async function beginPlan(phone: Phone) {
  await phone.openMenu();
  await phone.press('Entry Forms');
  await phone.press('APR Registration Form');
}

async function beginTask(phone: Phone, day: number, work: string) {
  await phone.press('Add Task');
  await phone.page.getByRole('combobox', { name: phone.say('Date') }).click();
  await phone.page.locator(`[aria-modal=true] [aria-label^="${day} "]`).click();
  await phone.press('OK');
  await phone.pick('Advance Work', work);
  await phone.type('Work to be Done in Details', `काम ${day}.`);
}

async function addTask(phone: Phone, day: number) {
  await beginTask(phone, day, 'अन्य');
  await phone.press('Add');
  await phone.see(`${phone.say('No of days submitted')} : ${day}`);
}

async function searchFor(phone: Phone, ahead: number) {
  await phone.page.getByLabel(phone.say('Search'), { exact: true }).last().fill(monthAhead(ahead).name);
  await phone.page
    .getByText(phone.say(monthAhead(ahead === -1 ? -3 : -1).name))
    .last()
    .waitFor({ state: 'hidden' });
}

/** Reports the training on the fourth day of last month, and more work of that day, without the app. */
async function reportFourthDay(phone: Phone) {
  const { id: aprId, aprTaskList, year, monthId } = await onServer(phone, 'apr', rural, -1);
  const { date, day, ...task } = aprTaskList[3]!;
  const done = { aprId, date, day, workDone: 'ट्रेनिंग ली', trainingTypeId: 1, activityStatusId: 4 };
  const more = { date, day, workDetail: 'मेले में शिविर', placeVisitId: 6, otherVisit: 'मेला' };
  const body = {
    year,
    monthId,
    advncWorkId: task.advncWorkId,
    mprTaskModelList: [{ ...task, ...done, id: 0 }],
    mprAdditionalWorkModelList: [{ ...more, id: 0, assignedById: 3, activityStatusId: 4 }],
  };
  const other = phone.other();
  await other.signIn(rural);
  const { status, message } = await other.call('user.saveMprRegNew', { query: { userCode: rural }, body });
  assert.equal(status, 'OK', message);
  // She can sign in with the app only after this phone is signed out.
  await other.call('user.logout', { body: { userCode: rural } });
}

async function openFourthDay(phone: Phone) {
  await phone.press('MPR Registration Form');
  await phone.open(monthAhead(-1).name);
  await phone.open(monthAhead(-1).day(4));
}

async function pickLastStatus(phone: Phone) {
  await phone.page
    .getByRole('combobox', { name: phone.say('Activity Status') })
    .last()
    .click();
  await phone.page.locator('[aria-modal=true] [role=radio]').last().click();
}

async function downloads(phone: Phone, name: string, ending: RegExp) {
  const requested = phone.page.context().waitForEvent('request', (request) => ending.test(request.url()));
  await phone.press(name);
  await requested;
  await phone.page.bringToFront();
}

story('a plan written without network arrives once', async (phone) => {
  await phone.signIn(rural);
  await phone.goOffline();
  await beginPlan(phone);
  await button(phone, 'Add Task').waitFor();
  assert.equal(await button(phone, 'Save').count(), 0);
  for (let day = 1; day <= 23; day += 1) await addTask(phone, day);
  // After the app was ended her tasks are back, also where she does not go on with the form.
  await phone.hasDraft('काम 23.');
  await phone.start();
  await beginPlan(phone);
  await phone.answer(
    'You had not finished this form. Do you want to go on with what you typed?',
    'Begin anew',
  );
  await phone.see(`${phone.say('No of days submitted')} : 23`);
  await phone.press('Save');
  await phone.answer('Minimum 24 tasks required to Submit');
  await addTask(phone, 24);
  await phone.open('काम 24.');
  await phone.pick('Advance Work', 'गृह भेंट');
  await phone.pick('Village', 'तिलौली');
  await phone.shot('edit-task');
  await phone.press('Update');
  // A task that she has added by mistake can be taken out again.
  await addTask(phone, 25);
  await phone.open('काम 25.');
  await phone.press('Remove Task');
  await phone.answer('Do you want to take this task out of the plan?');
  await phone.see(`${phone.say('No of days submitted')} : 24`);
  await phone.press('Back');
  await phone.answer(
    'The tasks that you added stay on this phone. Do you want to go back?',
    'Leave the form',
  );
  await phone.press('APR Registration Form');
  await phone.see(`${phone.say('No of days submitted')} : 24`);
  // Among the days of the plan she reads where she will be: an approved one no longer opens.
  await phone.see('तिलौली');
  await phone.shot('plan');
  await phone.press('Save');
  await phone.answer(left(phone, monthAhead(0).length - 24));
  await phone.answer('Record inserted successfully');
  await phone.start();
  await beginPlan(phone);
  await phone.see('This month has a plan already. Please open it from the list of plans.');
  await phone.shot('all-planned');
  await phone.press('Open the list of plans');
  await phone.see('Not sent yet');
  await phone.shot('plans');
  await phone.goOnline();
  await phone.press('Back');
  await sendAll(phone, 1);
  const { aprTaskList, year } = await onServer(phone, 'apr', rural, 0);
  assert.deepEqual([year, aprTaskList.length, aprTaskList[23]?.advncWorkId], [monthAhead(0).year, 24, 1]);
});

story('in a town, a task of a plan asks for the places of a town', async (town) => {
  await town.signIn(urban);
  await town.switchLanguage();
  await town.press('APR Registration Form');
  await town.press('Add');
  await town.pick('Year', String(monthAhead(0).year));
  await beginTask(town, 2, 'Home visit');
  await town.press('Add');
  await town.press('OK');
  await town.see('Select ULB Name');
  await town.pick('ULB', 'Chandanpur');
  await town.pick('Cluster', 'Shanti Nagar');
  await town.pick('Ward', 'Ward 2');
  await town.shot('urban-task');
  await town.press('Add');
  await town.see('No of days submitted : 1');
  await town.shot('urban-plan');
  // Opened again, the plan has her task, also before she has picked the year.
  await town.press('Back');
  await town.answer('The tasks that you added stay on this phone. Do you want to go back?', 'Leave the form');
  await town.press('Add');
  await town.see('No of days submitted : 1');
  await town.see('Ward 2');
  await town.open('Home visit');
  await town.answer('Please select year');
  await town.pick('Year', String(monthAhead(0).year));
  await town.see('No of days submitted : 1');

  await town.start();
  await town.isHome();
  await town.openScreen('APRScreenAdd');
  await town.pick('Year', String(monthAhead(0).year));
  await town.pick('Month', monthAhead(0).name);
  assert.equal(await button(town, 'Save').count(), 0);
});

story('a month without a plan is reported in a form of its own, also without network', async (town) => {
  await town.signIn(urban);
  await town.press('MPR Registration Form');
  await town.goOffline();
  const fillIn = async () => {
    await town.press('MPR Registration New Form');
    await town.pick('Visited Village');
    await town.pick('Visited Place');
    await town.pick('Advance Work');
    for (const field of ['Visit details', 'Other Advance Work', 'Work to be Done in Details'])
      await town.type(field, 'शिविर');
    await town.press(`${town.say('Add')}: ${town.say('Task')}`);
    await town.page.getByRole('combobox', { name: town.say('Date') }).click();
    await town.press('OK');
  };
  await fillIn();
  await town.shot('month-form');
  await town.press('Submit');
  await town.answer('Record inserted successfully');
  await town.press('MPR History');
  await town.see('Not sent yet');
  await town.goOnline();
  await town.start();
  await sendAll(town, 1);
  assert.equal((await onServer(town, 'mpr', urban, 0)).mprTaskModelList.length, 1);

  // With a network nothing asks for an "OK": she reads where the report stands, since the list of plans lacks it.
  await town.start();
  await town.press('MPR Registration Form');
  await fillIn();
  await town.press('Submit');
  await town.see('Saved. The report stands under "MPR History".');
  await town.shot('month-saved');

  // Opened for a worker, the form has no task: it asks for the day, and the report stays her own.
  await town.start();
  await town.isHome();
  await town.openScreen('MPRSCreenPage');
  await town.press('Submit');
  await town.page.getByRole('button', { name: 'OK', exact: true }).click();
  await town.see('Please select date');
  await town.page.getByRole('combobox', { name: town.say('Date') }).click();
  await town.press('OK');
  await town.pick('Advance Work', 'अन्य');
  await town.pick('Activity Status');
  await town.press(`${town.say('Add')}: ${town.say('Work')}`);
  await town.type('Work Details', 'बैठक');
  await town.pick('Visited Place', 'क्लस्टर');
  await town.pick('ULB', 'चंदनपुर');
  await town.pick('Cluster');
  await town.pick('Activity Assigned By', 'बीएएफ');
  await pickLastStatus(town);
  await town.shot('urban-work');
  await town.press('Submit');
  await town.answer('रिकॉर्ड सेव हो गया');
  await button(town, 'MPR History').waitFor();
  const report = await onServer(town, 'mpr', urban, 0);
  assert.deepEqual([report.mprTaskModelList.length, report.mprAdditionalWorkModelList.length], [2, 1]);
});

story('the block copies the tasks of its support team into a plan', async (phone) => {
  const next = monthAhead(1);
  await phone.signIn(block);
  await phone.press('APR Registration Form');
  await phone.press('Add');
  await phone.allHasCome();
  await phone.pick('Year', String(next.year));
  await phone.pick('Month', next.name);
  await phone.press('Support Team');
  await phone.pick('Korvel Sathi', 'Pushpa');
  await phone.page.getByRole('checkbox', { name: phone.say('Select all') }).click();
  await phone.shot('support');
  await phone.press('Copy tasks');
  await phone.other().demo('faults', { method: 'saveAprReg', kind: 'refuse', message: 'Too busy' });
  await phone.press('Save');
  await phone.answer(left(phone, next.length - 24));
  await phone.answer('');
  await phone.press('Save');
  await phone.answer(left(phone, next.length - 24));
  await phone.answer('Record inserted successfully');
  assert.equal((await onServer(phone, 'apr', block, 1)).aprTaskList.length, 24);
});

story(
  'the block finds a plan by its place, and decides on its tasks one by one and together',
  async (phone) => {
    await phone.signIn(block);
    await phone.press('Approve APR');
    await phone.see('Savitri Patel');
    await phone.press('Select Location');
    await phone.choose('Select Level', 'Cluster');
    await phone.pick('Select Cluster', 'अमरपुर');
    await phone.pick('Select Village', 'तिलौली');
    await phone.shot('location');
    await phone.press('Submit_picker');
    await phone.page.getByText('Savitri Patel').first().waitFor({ state: 'hidden' });
    await phone.see('Pushpa Thakur');
    await phone.shot('approve-plans');

    const { id } = await onServer(phone, 'apr', rural, 1);
    await phone.type('Search', String(id));
    await phone.page.getByText(phone.say(monthAhead(-1).name)).waitFor({ state: 'hidden' });
    for (const [choice, remark] of [
      ['Approve', 'ठीक है'],
      ['Reject', 'छुट्टी का दिन'],
    ] as const) {
      await phone.press('Open');
      await phone.shot(`plan-tasks-${choice}`);
      await button(phone, choice).first().click();
      await phone.type('Enter Remarks', remark);
      await phone.press('Submit');
      await phone.answer('');
    }
    await phone.press('Approve/Reject');
    await phone.see('Approve all');
    await phone.shot('bulk');
    await phone.answer('Are you want to perform bulk Approval/Reject ?', 'Approve all');
    await phone.answer('Bulk Approval done');
    const { aprTaskList } = await onServer(phone, 'apr', rural, 1);
    assert.deepEqual(
      aprTaskList.slice(0, 3).map(({ statusId, bttAprRemarks }) => [statusId, bttAprRemarks]),
      [
        [14, 'ठीक है'],
        [5, 'छुट्टी का दिन'],
        [14, 'bulk approval'],
      ],
    );
    await downloads(phone, 'Download', /\.html$/);
  },
);

story('the block decides in the forms of a plan and of a report', async (phone) => {
  await phone.signIn(block);
  await phone.openScreen('APRListFormPage');
  await phone.page.getByRole('button').filter({ hasText: 'Savitri Patel' }).first().click();
  await phone.page
    .getByRole('checkbox', { name: phone.say('Reject') })
    .first()
    .waitFor();
  assert.equal(await button(phone, 'Submit').count(), 0);
  await phone.shot('plan-approval');
  await phone.page
    .getByRole('checkbox', { name: phone.say('Reject') })
    .first()
    .click();
  await phone.answer('Record rejected successfully');
  assert.equal((await onServer(phone, 'apr', '51000002', 1)).aprTaskList[0]?.bttAprRemarks, 'BAF Rejected');

  for (const [screen, choice] of [
    ['MPRSCreenPage', 'Approve'],
    ['MPRSCreenAdditionalPage', 'Reject'],
  ] as const) {
    await phone.start();
    await phone.isHome();
    await phone.openScreen(screen);
    await phone.page.getByRole('radio', { name: phone.say(choice), exact: true }).click();
    await phone.shot(`form-${choice}`);
    await phone.press('Submit');
    await phone.answer(
      choice === 'Approve' ? 'Record approved successfully' : 'Record rejected successfully',
    );
  }
  const report = await onServer(phone, 'mpr', rural, -1);
  assert.deepEqual(
    [report.mprTaskModelList[0]?.statusId, report.mprAdditionalWorkModelList[0]?.statusId],
    [14, 5],
  );
});

story("last month's work is reported with a case study, and downloaded", async (phone) => {
  const last = monthAhead(-1);
  await phone.signIn(rural);
  await phone.press('MPR Registration Form');
  await phone.see(last.name);
  await phone.shot('months');
  const short = monthAhead(-2);
  await phone.pick('Year', String(short.year));
  await phone.pick('Month', short.name);
  await phone.page.getByText(phone.say(last.name)).last().waitFor({ state: 'hidden' });
  await phone.open(short.name);
  await phone.shot('too-few-days');
  await phone.answer('Add a day to the work plan of this month in place of a rejected one.');
  await phone.pick('Year', String(last.year));
  await phone.see(last.name);
  await searchFor(phone, -1);

  await phone.page.clock.setSystemTime(new Date(last.year, last.monthId - 1, 1, 12));
  await phone.open(last.name);
  await phone.open(last.day(2));
  await phone.shot('tasks');
  await phone.answer('You cannot update the Status for this Task');
  await phone.press('Cancel');
  await phone.page.clock.setSystemTime(Date.now());

  await phone.open(last.name);
  await phone.open(last.day(4));
  await phone.see('Place Visit :');
  await phone.shot('report-start');
  await phone.pick('Training Type');
  await phone.type('Task Done in Details', 'ट्रेनिंग ली');
  await phone.pick('Activity Status', 'पूरा हुआ');
  await phone.shot('report');
  await phone.press(`${phone.say('Add')}: ${phone.say('Work')}`);
  await phone.press('Submit');
  await phone.answer('Incomplete Additional Work entries:');
  await phone.type('Work Details', 'मेले में शिविर');
  await phone.pick('Visited Place', 'अन्य');
  await phone.type('Visit details', 'मेला');
  await phone.pick('Activity Assigned By', 'बीएएफ');
  await pickLastStatus(phone);
  const chooser = phone.page.waitForEvent('filechooser');
  await phone.press('Upload Case Study(pdf only)');
  await phone.press('Upload File');
  await (
    await chooser
  ).setFiles({ name: 'case.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') });
  await phone.see('File Path:');
  await phone.shot('report-end');
  await phone.goOffline();
  await phone.press('Submit');
  await phone.answer('This can only be saved with a network. What you typed is still here.');
  await phone.goOnline();
  await phone.press('Submit');
  await phone.answer('रिकॉर्ड सेव हो गया');
  await phone.open(last.name);
  await phone.see('Reported');
  await phone.page.getByText(phone.say('Reported')).first().scrollIntoViewIfNeeded();
  await phone.shot('reported-day');
  await phone.press('Cancel');

  await phone.press('MPR History');
  await phone.see('Download Case Study');
  await phone.shot('history');
  await phone.open(last.name);
  await phone.shot('history-tasks');
  await phone.open(last.day(4));
  const done = phone.page.getByLabel(phone.say('Task Done in Details'), { exact: true });
  assert.equal(await done.inputValue(), 'ट्रेनिंग ली');
  assert.equal(await button(phone, 'Upload Case Study(pdf only)').count(), 0);
  const report = await onServer(phone, 'mpr', rural, -1);
  assert.deepEqual(
    [report.mprTaskModelList.at(-1)?.workDone, report.mprAdditionalWorkModelList.at(-1)?.workDetail],
    ['ट्रेनिंग ली', 'मेले में शिविर'],
  );
  await phone.press('Back');

  await searchFor(phone, -1);
  await downloads(phone, 'Download Case Study', /\.pdf$/);
  await phone.page.getByLabel(phone.say('Search'), { exact: true }).last().fill(monthAhead(-3).name);
  await phone.page.getByText(phone.say(last.name)).last().waitFor({ state: 'hidden' });
  await downloads(phone, 'Download', /\.html$/);
});

story('a reported day is corrected from the history and from the months', async (phone) => {
  const last = monthAhead(-1);
  await reportFourthDay(phone);
  await phone.signIn(rural);
  await phone.press('MPR Registration Form');
  await phone.press('MPR History');
  await phone.open(last.name);
  await phone.open(last.day(4));
  await phone.type('Task Done in Details', 'ट्रेनिंग ली और दी');
  await phone.press('Submit');
  await phone.answer('रिकॉर्ड सेव हो गया');
  await phone.open(last.name);
  await phone.press('All Additional tasks');
  await phone.open('मेले में शिविर');
  await phone.type('Work Details', 'मेले में जाँच शिविर');
  await phone.shot('additional');
  await phone.press('Submit');
  await phone.answer('रिकॉर्ड सेव हो गया');
  await phone.see('मेले में जाँच शिविर');
  await phone.shot('additional-list');
  const report = await onServer(phone, 'mpr', rural, -1);
  assert.deepEqual(
    report.mprTaskModelList.slice(3).map(({ workDone }) => workDone),
    ['ट्रेनिंग ली और दी'],
  );
  assert.equal(report.mprAdditionalWorkModelList.length, 2);

  // From the months, the reported task opens as it was reported.
  await phone.start();
  await phone.isHome();
  await openFourthDay(phone);
  await reads(phone, 'Task Done in Details', 'ट्रेनिंग ली और दी');
  await phone.shot('reported-again');
  await phone.press('Submit');
  await phone.answer('रिकॉर्ड सेव हो गया');
});

story('a day that was left half reported does not undo what was corrected since', async (phone) => {
  const last = monthAhead(-1);
  await reportFourthDay(phone);
  await phone.signIn(rural);
  await openFourthDay(phone);
  await phone.press(`${phone.say('Add')}: ${phone.say('Work')}`);
  await field(phone, 'Work Details').last().fill('दूसरा काम');
  await phone.hasDraft('दूसरा काम');

  await phone.start();
  await phone.isHome();
  await phone.press('MPR Registration Form');
  await phone.press('MPR History');
  await phone.open(last.name);
  await phone.press('All Additional tasks');
  await phone.open('मेले में शिविर');
  await phone.type('Work Details', 'मेले में तीन शिविर');
  await phone.press('Submit');
  await phone.answer('रिकॉर्ड सेव हो गया');

  await phone.start();
  await phone.isHome();
  await openFourthDay(phone);
  await phone.answer(
    'You had not finished this form. Do you want to go on with what you typed?',
    'Go on with it',
  );
  await phone.shot('half-reported');
  await phone.page
    .getByRole('combobox', { name: phone.say('Visited Place') })
    .last()
    .click();
  await phone.page.locator('[aria-modal=true] [role=radio]').filter({ hasText: 'अन्य' }).click();
  await field(phone, 'Visit details').last().fill('हाट');
  await phone.page
    .getByRole('combobox', { name: phone.say('Activity Assigned By') })
    .last()
    .click();
  await phone.page.locator('[aria-modal=true] [role=radio]').first().click();
  await pickLastStatus(phone);
  await phone.press('Submit');
  await phone.answer('रिकॉर्ड सेव हो गया');
  const { mprAdditionalWorkModelList } = await onServer(phone, 'mpr', rural, -1);
  assert.deepEqual(
    mprAdditionalWorkModelList.slice(-2).map(({ workDetail }) => workDetail),
    ['मेले में तीन शिविर', 'दूसरा काम'],
  );
});

story('the block decides on a reported day, and the rejected work is corrected', async (phone, another) => {
  const last = monthAhead(-1);
  await reportFourthDay(phone);
  await phone.signIn(rural);
  await openFourthDay(phone);
  await reads(phone, 'Task Done in Details', 'ट्रेनिंग ली');

  const boss = await another();
  await boss.signIn(block);
  await boss.press('Approve MPR');
  await boss.see(last.name);
  await searchFor(boss, -1);
  await boss.shot('approve-reports');
  await boss.press('View');
  await boss.see('ट्रेनिंग ली');
  const decide = async (tab: string, name: string) => {
    await boss.see('MPR Tasks List');
    await boss.press('Close');
    await boss.press('Approve/Reject');
    await boss.page.getByRole('tab', { name: boss.say(tab) }).click();
    await boss.shot(`decide-${tab}`);
    await button(boss, name).first().click();
  };
  await decide('Tasks', 'Approve');
  await boss.press('Submit');
  await boss.answer('');
  await decide('Additional Work', 'Approve');
  await boss.answer('Additional Work Approval done');
  await decide('Additional Work', 'Reject');
  await boss.answer('Additional Work Rejection done');
  await decide('Tasks', 'Decide all tasks');
  await boss.answer('Are you want to perform bulk Approval/Reject ?', 'Approve all');
  await boss.answer('Bulk Approval done');

  // An approved task is only read. More work of that day can still be reported.
  await phone.start();
  await phone.isHome();
  await openFourthDay(phone);
  await phone.see('ट्रेनिंग ली');
  assert.equal(await field(phone, 'Task Done in Details').count(), 0);
  // The rejected work of that day is marked: no list tells why it came back. She corrects it.
  await phone.see('Rejected');
  await phone.type('Work Details', 'मेले में दो शिविर');
  await phone.shot('approved-day');
  await phone.press('Submit');
  await phone.answer('रिकॉर्ड सेव हो गया');
  const now = await onServer(phone, 'mpr', rural, -1);
  assert.deepEqual(
    [now.mprTaskModelList.length, now.mprTaskModelList[3]?.workDone, now.mprTaskModelList[3]?.statusId],
    [4, 'ट्रेनिंग ली', 14],
  );
});
