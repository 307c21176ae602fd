/*
 * Takes meetings, wellness activities and weekly reports through their forms on a worker's phone,
 * then compares what the server stored with what was typed. Second and third phones approve or
 * reject the records, and a rejected diary meeting is corrected and climbs again. The helpers
 * share one pattern: attach and tick fill parts of a form, onServer reads the result, and
 * decideOnDiary acts for the approver. Agendas and names typed in a story serve as keys for
 * finding its records later, so they must stay distinct. The last story covers forms that save
 * nothing, a supervisor's correction of a worker's couple, and the calendar.
 */
import assert from 'node:assert/strict';

import { story, type Phone } from './harness';
import { decideOn, sendAll } from './household';
import { pickChildren } from './mother';
import { atHub, markDecision, takeOffered } from './steps';

const worker = '61000001';
const picture = 'src/assets/Image/no_image.png';
/**
 * Built in memory, with just a header and an end mark. attach recognises this very object, so a
 * copy of it would be treated as a picture.
 */
const pdf = { name: 'list.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4\n%%EOF') };

// eslint-disable-next-line @typescript-eslint/no-explicit-any -- records as the server holds them
type Stored = Record<string, any>;
/**
 * Asks for one user's records of a kind and filters them here by strict equality, so 'Iron' does
 * not find 'Iron tablets', and a number does not match its text. The whole list comes back, which
 * lets callers notice duplicates.
 */
async function onServer(
  phone: Phone,
  kind: string,
  key: string,
  value: unknown,
  userCode = worker,
): Promise<Stored[]> {
  const all: Stored[] = await phone.other().demo(`records?kind=${kind}&userCode=${userCode}`);
  return all.filter((record) => record[key] === value);
}

async function attach(phone: Phone, file: string | typeof pdf) {
  // The wait begins before the presses and is awaited after them; begun later, it could miss the
  // chooser.
  const chooser = phone.page.waitForEvent('filechooser');
  await phone.press('Choose a photo or file');
  await phone.press('Upload File');
  await (await chooser).setFiles(file);
  if (file === pdf) {
    await phone.see('A document is attached');
    return phone.shot('document');
  }
  // A source of data: or blob: marks a picture held by the page itself, not one loaded from an
  // address. The last one is taken, and it need only be in the page, not visible.
  await phone.page.locator('img[src^="data:"], img[src^="blob:"]').last().waitFor({ state: 'attached' });
  await phone.press('View File');
  await phone.shot('large-picture');
  await phone.press('Close the picture');
}

/**
 * Opens a picker, clicks the named boxes in the order given and confirms. A click toggles, so a
 * box that is already ticked would be cleared.
 */
async function tick(phone: Phone, button: string, ...entries: string[]) {
  await phone.press(button);
  for (const name of entries) await phone.page.getByRole('checkbox', { name }).click();
  await phone.press('Submit_picker');
}

/** Goes back home from a list or a form that was opened there. */
async function home(phone: Phone) {
  await phone.press('Back');
  await phone.isHome();
}

/**
 * The reason decides the outcome: with one the meeting is rejected, without one approved, and the
 * expected message changes with it. The meeting is opened by its number, with the label in the
 * language of that phone.
 */
async function decideOnDiary(phone: Phone, id: number, reason?: string) {
  await phone.open('Korvel Diary Meeting');
  await phone.open(`${phone.say('ID')} : ${id}`);
  await markDecision(phone, reason);
  await phone.shot('diary-decision');
  await phone.press('Submit');
  await phone.answer(reason ? 'Record Rejected successfully' : 'Record Approved successfully');
}

story('a diary meeting is recorded on its day, rejected, corrected and approved', async (phone, another) => {
  const { page } = phone;
  await phone.signIn(worker);
  const today = new Date();
  // Every month has a 28th, so the date never spills over, and in December the month after becomes
  // January of the next year. The 28th lies outside the 25 to 27 shown for the first meeting type,
  // which makes the form name those days. The hour, 14, later has to be stored as 02 with PM.
  await page.clock.setSystemTime(new Date(today.getFullYear(), today.getMonth() + 1, 28, 14, 5));
  const begin = async (type: string, agenda: string) => {
    await phone.pick('Meeting Type', type);
    await takeOffered(phone, 'Meeting Date');
    await takeOffered(phone, 'Meeting Time');
    await phone.type('Agenda Of Meeting', agenda);
    await phone.pick('Meeting Venue');
  };
  const saved = () => phone.answer('रिकॉर्ड सेव हो गया');

  await phone.press('Korvel Diary Meeting');
  await phone.press('Add');
  await phone.pick('Meeting Type', 'एचएससी');
  await phone.see('25 से 27');
  await phone.shot('diary-closed');
  await begin('क्लस्टर', 'नई ड्यू लिस्ट');
  await phone.choose('किसी माँ की मृत्यु', 'No');
  await phone.shot('diary-reports');
  // One question about a death is still open, so this save must stop and name it.
  await phone.press('Save');
  await phone.answer('किसी बच्चे की मृत्यु');
  await phone.choose('किसी बच्चे की मृत्यु', 'No');
  const score = page.getByLabel('अंक', { exact: true });
  assert.equal(await score.inputValue(), '2');
  await phone.choose('डायरी देखी', 'No');
  // The score is worked out from the answers: it stood at 2, and one No brings it to 1. The wait
  // is needed because the field may change a moment after the click.
  await score.and(page.locator('[value="1"]')).waitFor();
  await attach(phone, picture);
  await phone.shot('diary-skills');
  await phone.press('Save');
  await saved();

  await phone.press('Add');
  await begin('सीएचसी', 'दवा का हिसाब');
  // An untouched count is not taken as an answer, so the save names it. One press of "One less"
  // then makes it 0, which does count and is what the server must hold.
  await phone.press('Save');
  await phone.answer('साथ लाए मरीज़ों की संख्या');
  await phone.shot('diary-chc');
  await phone.press(`${phone.say('One less')}: साथ लाए मरीज़ों की संख्या`);
  await phone.goOffline();
  await phone.press('Save');
  await phone.answer('This can only be saved with a network. What you typed is still here.');
  // It waits for her while she does other work.
  await phone.press('Back');
  await phone.press('Add');
  await phone.answer(
    'You had not finished this form. Do you want to go on with what you typed?',
    'Go on with it',
  );
  await phone.goOnline();
  await phone.press('Save');
  await saved();
  const [chc] = await onServer(phone, 'diaryMeeting', 'meetingAgenda', 'दवा का हिसाब');
  assert.equal(chc!.chcMeetingList[1].answer, 0);

  // Reads the server anew at each call, so the meeting can be compared before and after its
  // correction.
  const cluster = async () => (await onServer(phone, 'diaryMeeting', 'meetingAgenda', 'नई ड्यू लिस्ट'))[0]!;
  const first = await cluster();
  // The last entry of the list is the score, lowered to 1 above. A picture is stored with file
  // type 3, and the PDF that replaces it later with 4.
  assert.deepEqual(
    [first.clusterMeetingList.at(-1).answer, first.meridianType, first.fileTypeId],
    [1, 'PM', 3],
  );
  assert.match(first.meetingTime, /^02:\d\d:00$/);
  const sathi = await atHub(await another(), '51000001', 'Sunita Markam');
  await decideOnDiary(sathi, first.id, 'फ़ोटो साफ़ नहीं है');

  await home(phone);
  await phone.press('Notifications');
  await phone.see('कोरवेल साथी ने नामंज़ूर किया');
  await phone.shot('bell');
  await phone.press('Back');
  await phone.press('Korvel Diary Meeting');
  await phone.open(`${phone.say('ID')} : ${first.id}`);
  // Why, no answer of the server tells.
  await phone.see('Rejected');
  await phone.shot('diary-rejected');
  await attach(phone, pdf);
  await phone.press('Update');
  await saved();
  const second = await cluster();
  // Only the attachment was changed. The answers and the file's own number must stay, the type
  // must turn to 4, and one file in the list shows that the picture was replaced, not joined by a
  // second file.
  assert.deepEqual(
    [second.clusterMeetingList, second.sdMeetingFileId, second.fileTypeId, second.fileDetails.length],
    [first.clusterMeetingList, first.sdMeetingFileId, 4, 1],
  );

  // The rejection started the climb over, so the same approver decides again before the next one
  // does. After both approvals the level must read 8.
  await decideOnDiary(sathi, first.id);
  await decideOnDiary(await atHub(await another(), '41000001', 'Pushpa Thakur', 'Sunita Markam'), first.id);
  assert.equal((await cluster()).approvedLevelId, 8);

  await phone.goOffline();
  await home(phone);
  await phone.switchLanguage();
  await phone.press('Korvel Diary Meeting');
  // There is no network now, so the list has to come from what the phone keeps.
  await phone.see(`ID : ${chc!.id}`);
  await phone.shot('diary-list');
});

story(
  'in a town, a meeting at the health centre is corrected and climbs to the UCF',
  async (phone, another) => {
    const inTown = '62000001';
    const stored = async (kind: string, key: string, value: string) =>
      (await onServer(phone, kind, key, value, inTown))[0]!;
    await phone.signIn(inTown);
    await phone.switchLanguage();
    const today = new Date();
    // The 26th lies within the 25 to 27 that the other story sees for this type, so the form can
    // be filled in.
    await phone.page.clock.setSystemTime(new Date(today.getFullYear(), today.getMonth() + 1, 26, 9, 5));
    await phone.press('Korvel Diary Meeting');
    await phone.press('Add');
    await phone.pick('Meeting Type', 'HSC');
    await takeOffered(phone, 'Meeting Date');
    await takeOffered(phone, 'Meeting Time');
    await phone.type('Agenda Of Meeting', 'Refusals');
    await phone.pick('Meeting Venue');
    await phone.press('Save');
    // The save stops at the question about refusals, and the text typed next is enough to answer
    // it with Yes.
    await phone.answer('Is any family refusing vaccines?');
    await phone.type('Reason: Is any family refusing vaccines?', 'Two, by the pond');
    await phone.shot('diary-hsc');
    await phone.press('Save');
    await phone.answer('');
    const first = await stored('diaryMeeting', 'meetingAgenda', 'Refusals');
    // Must hold before the couple's ward is compared with it further down: two missing wards would
    // also be equal.
    assert.ok(first.wardId);

    await phone.open(`ID : ${first.id}`);
    await phone.choose('Was the due list made?', 'No');
    await phone.press('Update');
    await phone.answer('');
    const { hscHwcMeetingList: rows } = await stored('diaryMeeting', 'meetingAgenda', 'Refusals');
    // The correction changes the first answer and keeps the row numbers. The third joins answer
    // and text with a comma, as in 'Yes,Two, by the pond'; the text has a comma of its own, so
    // only the first one separates the two.
    assert.deepEqual(
      rows.map(({ id, answer }: Stored) => [id, answer]),
      ['No', 'Yes', 'Yes,Two, by the pond'].map((answer, at) => [first.hscHwcMeetingList[at].id, answer]),
    );

    await home(phone);
    await phone.press('Weekly Report Diary');
    await phone.pick('Family ID');
    await phone.type('Name of Female', 'Nasreen Bano');
    await phone.type('Aadhaar Number', '234567890146');
    await phone.type('Mobile Number', '9876501236');
    await takeOffered(phone, 'Date of Birth');
    await phone.type('No. of Surviving Child', '0');
    await phone.choose('Has the couple used any means of family planning?', 'No');
    await phone.type('Reason for Uploading instead of Korvel', 'My own');
    await phone.press('Save');
    await phone.answer('Record inserted successfully');
    await phone.see('Nasreen Bano');
    assert.equal((await stored('eligibleCouple', 'femaleName', 'Nasreen Bano')).wardId, first.wardId);

    // Two approvers in turn, as in the other story, again bring the meeting to level 8.
    await decideOnDiary(await atHub(await another(), '53000001', 'Shabana Khan'), first.id);
    await decideOnDiary(await atHub(await another(), '42000001', 'Shabana Khan'), first.id);
    assert.equal((await stored('diaryMeeting', 'meetingAgenda', 'Refusals')).approvedLevelId, 8);
  },
);

story(
  'a wellness activity, and an other meeting and a weekly report without network',
  async (phone, another) => {
    await phone.signIn(worker);
    await phone.press('Wellness Activity');
    await phone.press('Add');
    await phone.pick('Activity Type');
    await phone.type('Activity Agenda', 'प्राणायाम');
    await phone.pick('Venue');
    await phone.pick('Anganwadi Centre');
    await takeOffered(phone, 'Activity Date');
    await takeOffered(phone, 'Activity Time');
    await tick(phone, 'Select Participants', 'माताएँ', 'किशोरियाँ');
    await attach(phone, pdf);
    await phone.shot('wellness-form');
    await phone.press('Save');
    await phone.answer('Record inserted successfully');
    const [activity] = await onServer(phone, 'wellness', 'activityAgenda', 'प्राणायाम');
    // Two participants were ticked, and the PDF is stored with file type 4.
    assert.deepEqual([activity!.wellnessActParticipantList.length, activity!.fileTypeId], [2, 4]);
    await phone.see(`${phone.say('ID')} : ${activity!.id}`);
    await phone.shot('wellness-list');

    await home(phone);
    await phone.goOffline();
    await phone.press('Other Meeting');
    await phone.press('Add');
    await phone.pick('Meeting Type', 'पोषण दिवस');
    await phone.type('Agenda Of Meeting', 'Iron');
    await phone.pick('Venue', 'अन्य');
    await phone.type('Other venue', 'बरगद के नीचे');
    await takeOffered(phone, 'Meeting Date');
    await takeOffered(phone, 'Meeting Time');
    await tick(phone, 'Select Participants', 'माताएँ');
    await tick(phone, 'Select Services', 'बीपी की जाँच', 'बच्चों का वज़न');
    await attach(phone, picture);
    await phone.shot('other-form');
    await phone.press('Save');
    await phone.answer('Offline Record inserted successfully');
    // Mixed case on purpose: the search has to find 'Iron' whatever the case of the letters.
    await phone.type('Search', 'iRON');
    await phone.shot('other-search');
    await phone.open('Iron');
    await phone.type('Agenda Of Meeting', 'Iron tablets');
    // The venue was अन्य with a text of its own. It is picked anew here, and the check of others
    // at the end reads what became of that text.
    await phone.pick('Venue');
    await phone.press('Update');
    await phone.answer('Offline Record updated successfully');

    await home(phone);
    await phone.press('Weekly Report Dairy');
    await phone.pick('Family ID');
    await phone.type('Name of Female', 'गीता बाई');
    await phone.type('Aadhaar Number', '234567890135');
    await phone.type('Mobile Number', '9876501235');
    await phone.shot('weekly-form');
    await takeOffered(phone, 'Date of Birth');
    await phone.type('No. of Surviving Child', '2');
    // One girl and one boy add up to the 2 surviving children typed above, and the server must
    // later hold two birth details.
    for (const count of ['No. of Girl Child', 'No. of Boy Child']) {
      await phone.press(`${phone.say('One more')}: ${phone.say(count)}`);
    }
    await pickChildren(phone);
    await phone.choose('Has the couple used any means of family planning?', 'No');
    await phone.press('Save');
    await phone.answer('Record inserted successfully');
    await phone.see('Eligible Couple Registrations');
    await phone.see('गीता बाई');
    await phone.shot('weekly-unsent');

    await phone.goOnline();
    await home(phone);
    // Two records wait, the meeting and the couple. The meeting was changed before it was sent,
    // and that must not make a third.
    await sendAll(phone, 2);
    const [couple, ...couples] = await onServer(phone, 'eligibleCouple', 'femaleName', 'गीता बाई');
    assert.deepEqual(
      [couple!.aadharNo, couple!.ecChildBirthDetailModel.length, couples],
      ['234567890135', 2, []],
    );
    const [meeting, ...meetings] = await onServer(phone, 'otherMeeting', 'meetingAgenda', 'Iron tablets');
    const { others, korvelOmParticipantList, korvelOmServiceList, fileDetails } = meeting!;
    const services = korvelOmServiceList.map(({ serviceId }: Stored) => serviceId);
    assert.deepEqual([others, korvelOmParticipantList.length, fileDetails.length], ['', 1, 1]);
    // The services stand as she ticked them, not in the order of their list.
    assert.deepEqual(
      services,
      [...services].sort((one, other) => other - one),
    );
    // Needed beside the comparison above, which a list of one service or none would also pass.
    assert.equal(services.length, 2);
    // The first agenda must be nowhere on the server: the change was made before sending, so just
    // the later text may arrive.
    assert.deepEqual([meetings, await onServer(phone, 'otherMeeting', 'meetingAgenda', 'Iron')], [[], []]);

    const sathi = await atHub(await another(), '51000001', 'Sunita Markam');
    await decideOn(sathi, 'Wellness Activity', `${sathi.say('ID')} : ${activity!.id}`);
    await decideOn(sathi, 'Other Meeting', 'Iron tablets', 'जगह गलत है');
    await phone.openMenu();
    await phone.press('Home');
    await phone.press('Other Meeting');
    await phone.see('जगह गलत है');
    await phone.shot('other-rejected');
  },
);

story("the calendar, the forms that save nothing, and a Korvel Sathi in a worker's lists", async (phone) => {
  const { page } = phone;
  await phone.signIn('51000001');
  await phone.switchLanguage();
  await phone.press('Health Program Survey');
  await phone.press('Submit');
  await phone.answer('Nothing was saved');
  await phone.shot('survey');
  await home(phone);
  await phone.openScreen('IECContentManagementPage');
  await page.getByText('Sunita Markam').filter({ visible: true }).waitFor();
  await phone.type('Description', 'A poster');
  await phone.press('Submit');
  await phone.answer('Nothing was saved');
  // The notice must not cost her the text she typed.
  assert.equal(await page.getByLabel('Description').inputValue(), 'A poster');
  await phone.shot('iec');
  await phone.start();
  await phone.isHome();
  await phone.switchLanguage();

  for (const [list, form] of [
    ['WeeklyReportDairyListScreen', 'Name of Female'],
    ['ClusterMeetingListScreen', 'Cluster Meeting Form'],
    ['CHCVisitDetailsListScreen', 'CHC Visit Details Form'],
  ] as const) {
    await phone.openScreen(list);
    await phone.press('Add');
    await phone.see(form);
    await phone.shot(list);
    // Two steps back are needed: this one leaves the form for its list, and home() leaves the
    // list.
    await phone.press('Back');
    await home(phone);
  }

  const visits: Stored[] = await onServer(phone, 'ecTracking', 'userCode', worker);
  const open = [...(await onServer(phone, 'eligibleCouple', 'isPregnant', false))].filter(
    ({ approvedLevelId }) => [1, 9, 10].includes(approvedLevelId),
  );
  // Looks for a couple whose own level and whose first listed visit's level are both among these
  // numbers. A couple without a visit gives undefined, which the list does not include, so it is
  // passed over. If none fits, the first use of couple fails.
  const couple = open.find(({ id }) =>
    [1, 9, 10].includes(visits.find(({ ecId }) => ecId === id)?.approvedLevelId),
  )!;
  await phone.openScreen('HscHwcMeetingListScreen');
  await phone.see('Head Member');
  await phone.shot('hsc-list');
  // The index of screens lies behind it, with a search of its own.
  await page.getByLabel('Search', { exact: true }).last().fill(couple.hofName.toLowerCase());
  await phone.open(String(couple.regNo));
  await phone.type('Mobile Number', '9000000001');
  await phone.type('Reason for Uploading instead of Korvel', 'Her phone is broken');
  await phone.shot('hsc-form');
  await phone.press('Update');
  await phone.answer('Record inserted successfully');
  const [corrected, ...others] = await onServer(phone, 'eligibleCouple', 'mobNo', '9000000001');
  // The new mobile number must be on one record, with the couple's old id and enrolment date and
  // both children still there. So the supervisor's correction changed the worker's record and made
  // no second one.
  assert.deepEqual(
    [corrected!.id, corrected!.enrollmentDate, corrected!.ecChildBirthDetailModel.length, others],
    [couple.id, couple.enrollmentDate, 2, []],
  );

  await home(phone);
  await phone.openScreen('KorvelWACListScreen');
  await phone.see('Head Member');
  await phone.shot('calendar-list');
  // January 2025 begins on a Wednesday.
  await page.clock.setSystemTime(new Date(2025, 0, 15));
  await phone.press('Add');
  // Opens the calendar and presses a day of January, so it works only while January is the month
  // shown.
  const pick = async (day: number) => {
    await phone.press('Open Calender');
    await phone.shot('calendar-open');
    await phone.press(`${day} January 2025`);
  };
  // A short swipe to the left turns to February, and one to the right back.
  await phone.press('Open Calender');
  const touch = await page.context().newCDPSession(page);
  // Each row gives the day to start on, the pixels for each move and the month expected after it.
  // Five moves of -15 carry the finger 75 pixels to the left. The second row starts on a day of
  // February, so it depends on the first having turned the page, and it brings January back for
  // the picks below.
  for (const [day, step, month] of [
    ['15 January 2025', -15, 'February 2025'],
    ['12 February 2025', 15, 'January 2025'],
  ] as const) {
    // Measured anew for each swipe, because the day it starts on belongs to the month now shown.
    const box = (await page.getByRole('button', { name: day, exact: true }).boundingBox())!;
    const at = (steps: number) => [{ x: box.x + 20 + steps * step, y: box.y + 20 }];
    await touch.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: at(0) });
    for (const steps of [1, 2, 3, 4, 5])
      await touch.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: at(steps) });
    await touch.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
    await phone.see(month);
  }
  await phone.press('Close Calendar');
  await pick(6);
  await phone.choose('Leprosy Patients Group', 'Yes');
  await pick(28);
  // The 28th has another topic than the 6th, yet the Yes given on the 6th must still be chosen.
  await phone.see('Adult / Elderly Group');
  assert.ok(await page.getByRole('radio', { name: 'Yes' }).isChecked());
  await phone.shot('calendar-topic');
  // 12 January 2025 is a Sunday, and on it the choice of answers must disappear.
  await pick(12);
  await page.getByRole('radiogroup').waitFor({ state: 'detached' });
  await phone.press('Submit');
  await phone.answer('Your answer was not saved');
});
