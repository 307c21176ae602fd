import assert from 'node:assert/strict';

import axe from 'axe-core';

import { story, type Phone } from './harness';
import { changeOnServer, toLastColumns } from './steps';

/** Nothing on the screen shuts out a screen reader. */
async function isReadable(phone: Phone, name: string) {
  await phone.shot(name);
  await phone.page.evaluate(axe.source);
  const { violations } = (await phone.page.evaluate('axe.run()')) as axe.AxeResults;
  const critical = violations.filter(({ impact }) => impact === 'critical');
  assert.deepEqual(
    critical.map(({ id, nodes }) => `${name}: ${id} ${nodes[0]?.html}`),
    [],
  );
  assert.equal(await phone.page.locator('html').getAttribute('lang'), phone.language);
}

const backKey = async ({ page }: Phone) => {
  await page.waitForFunction(() => history.state !== null);
  await page.evaluate(() => history.back());
};

story('a Korvel Sathi sees how much waits, and reads and decides over a keyboard', async (sathi) => {
  await sathi.signIn('51000001');
  // Home asks again whenever it comes to the front.
  const body = { status: 'OK', data: [], count: 37 };
  await sathi.other().demo('faults', { method: 'getAprListByIdMonth', kind: 'reply', body, times: 9 });
  await sathi.press('Approval');
  await sathi.see('Approval of her profile');
  await backKey(sathi);
  await sathi.answer('Are you sure want to go back.');
  await sathi.page
    .getByRole('button', { name: sathi.say('MPR Registration Form') })
    .getByText('37')
    .waitFor();
  await sathi.press('Approval');
  await sathi.see('Approval of her profile');
  await sathi.shot('workers');
  await sathi.open('Sunita Markam');
  await sathi.see('Service');
  await isReadable(sathi, 'hub');
  await sathi.open('Family Registration');
  await sathi.see('Prakash Netam');
  await isReadable(sathi, 'waiting');
  await sathi.open('Prakash Netam');
  await sathi.page.getByRole('radio', { name: sathi.say('Reject'), exact: true }).click();
  await sathi.page.getByRole('radio', { name: sathi.say('Reject'), checked: true }).waitFor();
  assert.equal(await sathi.page.getByRole('button', { name: sathi.say('Diseases Form') }).count(), 0);
  await sathi.type('Reject Reason', 'टोले का नाम गलत है');
  await isReadable(sathi, 'decision');
  // Over a keyboard she sees what she presses, and the record once she has left the reason.
  const [tall, short] = [640, 340].map((height) => ({ width: 360, height }));
  await sathi.page.setViewportSize(short!);
  const submit = sathi.page.getByRole('button', { name: sathi.say('Submit'), exact: true });
  await sathi.page.getByRole('radio', { name: sathi.say('Reject') }).waitFor({ state: 'hidden' });
  const pressed = await submit.boundingBox();
  assert.ok(pressed && pressed.y + pressed.height <= 340);
  await sathi.page.setViewportSize(tall!);
  await sathi.page.getByLabel(sathi.say('Reject Reason'), { exact: true }).blur();
  await sathi.page.setViewportSize(short!);
  await sathi.page.getByRole('radio', { name: sathi.say('Reject') }).waitFor();
  const line = await sathi.page.getByText('Upar Para').last().boundingBox();
  assert.ok(line && line.y + line.height <= 340);
  await sathi.page.setViewportSize(tall!);
  await sathi.press('Submit');
  await sathi.answer('Record rejected successfully');
});

story('a worker sees and hears why a family came back, and finds it over a keyboard', async (worker) => {
  const { page } = worker;
  const rejected = { approvedLevelId: 9, statusId: 5, ksAprRemarks: 'टोले का नाम गलत है' };
  await changeOnServer(worker, 'family', { userCode: '61000001', name: 'Prakash Netam' }, rejected);
  await worker.signIn('61000001');
  await worker.press('Family Registration');
  const mark = await page.getByText(`${worker.say('Rejected')}: टोले का नाम गलत है`).boundingBox();
  assert.ok(mark && mark.x + mark.width <= 360);
  await isReadable(worker, 'list');
  await worker.press('Language');
  worker.language = 'en';
  await worker.see('Head Member');
  await isReadable(worker, 'list-en');
  await worker.type('Search', 'Prakash Netam ');
  // What a keyboard leaves of the screen.
  await page.setViewportSize({ width: 360, height: 340 });
  await page.getByRole('tablist').waitFor({ state: 'hidden' });
  const found = await page.getByText('Prakash Netam', { exact: true }).boundingBox();
  assert.ok(found && found.y + found.height <= 340);
  await worker.shot('found');
  await page.setViewportSize({ width: 360, height: 640 });
  await toLastColumns(worker);
  const action = page.getByRole('button', { name: 'Prakash Netam' }).locator('[tabindex="-1"]');
  await action.hover();
  await page.getByRole('tooltip', { name: 'Add' }).waitFor();
  await worker.shot('action');
  await action.click();
  await worker.type('Tola Name', 'Naya Para');
  await isReadable(worker, 'form');
  await backKey(worker);
  await worker.answer('Are you sure want to go back.', 'Leave the form');
  await worker.isHome();

  // The first press in the menu is for English, also where that is shown already.
  await worker.openMenu();
  await worker.press('भाषा / Language');
  await worker.see('Family Registration');
  await worker.shot('menu-english');
  await worker.switchLanguage();
  await worker.see('Family Registration');
  await worker.shot('menu-hindi');
});

story('the back key closes what lies in front, and asks before it leaves a screen', async (worker) => {
  const { page } = worker;
  await worker.signIn('61000001');
  await worker.switchLanguage();
  await worker.press('Family Registration');
  await page.getByRole('tab', { name: 'Report' }).click();
  await worker.see('Choose a period to see its records.');
  await worker.shot('report');
  await backKey(worker);
  await worker.answer('Are you sure want to go back.');
  await worker.isHome();

  await worker.press('Eligible Couple Registration');
  await worker.press('Add');
  await page.getByRole('combobox', { name: 'Family ID' }).click();
  await page.getByRole('dialog').waitFor();
  await backKey(worker);
  await page.locator('[aria-modal=true]').waitFor({ state: 'hidden' });
  await worker.type('Name of Female', 'Kamla');
  await page.getByLabel('Date of Birth').first().click();
  await page.getByRole('dialog').getByRole('button', { name: /^1 /, pressed: true }).waitFor();
  await isReadable(worker, 'calendar');
  await worker.press('Cancel');
  await backKey(worker);
  await worker.answer('Are you sure want to go back.', 'Leave the form');
  await worker.isHome();

  await worker.openScreen('FamilyFormsListPage');
  await page.getByRole('button', { name: 'Open', exact: true }).first().waitFor();
  await isReadable(worker, 'cards');
});
