import assert from 'node:assert/strict';

import { story, type Phone } from './harness';
import { button, openTab, toLastColumns } from './steps';

/** Where a text stands on the screen. */
const placeOf = async (phone: Phone, text: string) => {
  const box = await phone.page.getByText(text, { exact: true }).last().boundingBox();
  assert.ok(box, `${text} is not on the screen`);
  return box;
};

/** What stays in view follows the columns a moment behind them. */
async function isInView(phone: Phone, text: string, tries = 20): Promise<void> {
  const { x, width } = await placeOf(phone, text);
  if (x >= 0 && x + width <= 360) return;
  assert.ok(tries > 0, `"${text}" stands at ${x}`);
  await phone.page.waitForTimeout(100);
  await isInView(phone, text, tries - 1);
}

async function openWideTable(phone: Phone) {
  await phone.signIn('61000001');
  await phone.press('ORS Diarrhea');
  await openTab(phone, 'Pending');
  await phone.see('मोबाइल नंबर फिर से देखें');
  await toLastColumns(phone);
}
const surveys = (phone: Phone) => phone.page.getByRole('button').filter({ hasText: 'Suresh Sahu' }).first();

story('a list keeps its place under a record, and a wide table the names', async (phone) => {
  await phone.signIn('51000003');
  await phone.press('Approval');
  await phone.see('Name');
  await phone.page.mouse.move(180, 500);
  await phone.page.mouse.wheel(0, 1500);
  const person = '61000114';
  await phone.page.getByText(person, { exact: true }).waitFor();
  const before = await placeOf(phone, person);
  await phone.open(person);
  await button(phone, 'Back').last().waitFor();
  await phone.see('Service');
  await button(phone, 'Back').last().click();
  await phone.page.getByText(person, { exact: true }).last().waitFor();
  assert.equal((await placeOf(phone, person)).y, before.y);

  await phone.open(person);
  await phone.open('Child Vaccination');
  await toLastColumns(phone);
  for (const text of ['Child Name', 'Approved Level']) await isInView(phone, phone.say(text));
});

story('beside the name of a scrolled table its rejection stays, also after a correction', async (phone) => {
  await openWideTable(phone);
  // Of his two surveys the newest waits.
  await surveys(phone).click();
  await phone.press('Submit');
  await phone.answer('रिकॉर्ड अपडेट हो गया');
  await button(phone, 'ADD Family Members').waitFor();
  for (const text of ['Name', 'Suresh Sahu']) await isInView(phone, phone.say(text));
  await isInView(phone, `${phone.say('Rejected')}: मोबाइल नंबर फिर से देखें`);
});

story('a table whose columns go back as she opens a record has its names in view', async (phone) => {
  await openWideTable(phone);
  // In one go: the record covers the table before that is told where it stands.
  await surveys(phone).evaluate((row) => {
    row.scrollIntoView({ inline: 'start' });
    (row as HTMLElement).click();
  });
  await button(phone, 'Submit').waitFor();
  await phone.press('Back');
  await button(phone, 'More columns').waitFor();
  for (const text of ['Name', 'Suresh Sahu']) await isInView(phone, phone.say(text));
});

story('a list that still moves as she opens a record has its rows when she is back', async (phone) => {
  await phone.signIn('51000003');
  await phone.press('Approval');
  await phone.see('Name');
  const card = phone.page.getByRole('button').filter({ hasText: phone.say('Name') });
  // In one go: the record covers the list before that is told where it stands.
  await card.first().evaluate((row) => {
    let list = row as HTMLElement;
    while (getComputedStyle(list).overflowY !== 'auto') list = list.parentElement!;
    list.scrollTop = 1500;
    (row as HTMLElement).click();
  });
  await phone.see('Service');
  await phone.press('Back');
  await isInView(phone, '61000114');
});

story('a long reason stands whole under its row, and does not stretch it', async (phone) => {
  const sathi = phone.other();
  await sathi.signIn('51000001');
  const families: Record<string, unknown>[] = await sathi.demo('records?kind=family&userCode=61000001');
  const { id, name } = families.find(({ approvedLevelId }) => approvedLevelId === 1)!;
  const reason = 'टोले का नाम गलत है, और मोबाइल नंबर किसी और का है। '.repeat(5).trim();
  const body = { id, modeId: 2, aprStatusId: 5, aprRemarks: reason, approverRoleId: 5 };
  await sathi.call('user.sendFormApproval', { query: { userCode: '51000001' }, body });

  await phone.signIn('61000001');
  await phone.press('Family Registration');
  const row = phone.page
    .getByRole('button')
    .filter({ hasText: String(name) })
    .filter({ hasText: reason });
  const place = await row.boundingBox();
  const mark = await row.getByText(`${phone.say('Rejected')}: ${reason}`).boundingBox();
  assert.ok(place && mark && mark.y - place.y < 100, `the reason begins ${mark!.y - place!.y} under its row`);
});
