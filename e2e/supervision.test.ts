import assert from 'node:assert/strict';

import { story, type Phone } from './harness';

const NO_NETWORK = 'No Internet connection. Make sure that Wi-Fi or mobile data is turned on,then try again';

const shown = (phone: Phone, text: string) => phone.page.getByText(text).filter({ visible: true });
const gone = (phone: Phone, text: string) => shown(phone, text).first().waitFor({ state: 'hidden' });
const pressFirst = (phone: Phone, name: string) =>
  phone.page
    .getByRole('button', { name: phone.say(name), exact: true })
    .first()
    .click();

/** Narrows an urban list by what `choose` does in the filter, and shows all again. */
async function narrow(phone: Phone, choose: () => Promise<void>, stays: string, goes: string) {
  await shown(phone, goes).waitFor();
  await phone.press('Filter');
  await choose();
  await phone.shot(`filter-${phone.language}`);
  await phone.press('Search');
  await gone(phone, goes);
  await shown(phone, stays).waitFor();
  await phone.shot(`narrowed-${phone.language}`);
  await phone.press('Show all');
}

story('the UCF narrows her urban lists, and is told where they need a network', async (ucf) => {
  await ucf.signIn('42000001');
  await ucf.press('Korvel Management Profile');
  await ucf.press('Urban Korvel List');
  await ucf.see('Shabana Khan');
  await ucf.shot('urban-workers');
  // The eye has no name of its own: a screen reader hears its row.
  await ucf.page.getByRole('button').filter({ hasText: 'Shabana Khan' }).locator('[tabindex="-1"]').click();
  await ucf.page.waitForFunction(() =>
    Array.from(document.querySelectorAll('input')).some(({ value }) => value === 'Shabana Khan'),
  );
  await ucf.start();
  await ucf.isHome();
  await ucf.press('Korvel Management Profile');
  await ucf.press('Urban Korvel List');
  const inDevgaon = (field: string) => async () => {
    if (field.startsWith('U') && field !== 'ULB') await pick('CHC');
    await pick(field);
  };
  const pick = async (field: string, entry = 'देवगाँव') => {
    await ucf.page.getByRole('combobox', { name: ucf.say(field), exact: true }).click();
    await ucf.page.getByRole('radio', { name: entry }).click();
  };
  for (const field of ['ULB', 'CHC', 'UCHC', 'UPHC'])
    await narrow(ucf, inDevgaon(field), 'Yamini Sen', 'Shabana Khan');
  await narrow(ucf, () => pick('Cluster', 'बाज़ार पारा'), 'Neelam Gupta', 'Shabana Khan');
  await narrow(ucf, () => ucf.type('Code', '62000002'), 'Geeta Yadav', 'Shabana Khan');
  // Another ULB clears the ward, which lies in the first.
  const wardThenUlb = async () => {
    await pick('Ward', 'वार्ड 5');
    await pick('ULB');
  };
  await narrow(ucf, wardThenUlb, 'Yamini Sen', 'Shabana Khan');

  await shown(ucf, 'Shabana Khan').waitFor();
  await ucf.other().demo('faults', { method: 'getKorvelList', kind: 'refuse', message: 'Too busy' });
  await ucf.press('Filter');
  await ucf.type('Name', 'tulsi');
  await ucf.press('Search');
  await ucf.page.getByRole('button', { name: ucf.say('Try again') }).waitFor();
  await shown(ucf, 'Shabana Khan').waitFor();
  await ucf.press('Try again');
  await gone(ucf, 'Shabana Khan');
  await shown(ucf, 'Tulsi Dewangan').waitFor();

  await ucf.press('Back');
  await ucf.switchLanguage();
  await ucf.press('Korvel Management Profile');
  await ucf.press('Urban Korvel Sathi List');
  await narrow(ucf, () => pick('Ward', 'Ward 5'), 'Hemlata Soni', 'Farida Begum');
  await ucf.press('Back');
  await ucf.goOffline();
  await ucf.press('Korvel Management Profile');
  await ucf.press('Urban Korvel List');
  await ucf.see(NO_NETWORK);
  await ucf.press('Back');
  await ucf.press('Korvel Management Profile');
  await ucf.press('Urban Korvel Sathi List');
  await ucf.see(NO_NETWORK);
  await ucf.shot('urban-offline');
  await ucf.goOnline();
  await shown(ucf, 'Farida Begum').waitFor();
});

story('the UCF ties wards to a cluster, and takes one off again', async (ucf) => {
  await ucf.signIn('42000001');
  await ucf.press('Korvel Management Profile');
  await ucf.press('Cluster Ward Tagging');
  await ucf.press('Add');
  await ucf.pick('Select Cluster', 'बाज़ार पारा');
  await ucf.page.getByRole('combobox', { name: ucf.say('Pick Items') }).click();
  for (const name of ['वार्ड 2', 'वार्ड 1']) await ucf.page.getByRole('checkbox', { name }).click();
  await ucf.press('Tag');
  await ucf.shot('tag');
  await ucf.press('Tag');
  await ucf.answer('Done.');
  await ucf.page.getByRole('group', { name: /Bazar Para.*Ward 2/ }).waitFor();
  await ucf.shot('tags');
  await pressFirst(ucf, 'UnTag');
  await ucf.answer('Done.');
  await gone(ucf, 'Ward 1 Shanti Nagar');
  // The choice from before is not sent again.
  await ucf.press('Add');
  await ucf.press('Tag');
  await ucf.answer('क्लस्टर और वार्ड चुनें।');
});

story('the UCF gives a worker a new password from the entry forms, and adds a worker', async (ucf) => {
  await ucf.signIn('42000001');
  await ucf.openScreen('StatusApprovedPage');
  await ucf.shot('tiles');
  await ucf.press('Family Registration');
  await shown(ucf, 'Geeta Yadav').waitFor();
  await ucf.page.getByRole('textbox', { name: ucf.say('Search') }).fill('shabana%');
  await gone(ucf, 'Geeta Yadav');
  await ucf.shot('entry-forms');
  await ucf.press('New Password');
  await ucf.answer('Shabana Khan');
  await ucf.answer('नया पासवर्ड बन गया।');
  const password = ucf.page
    .getByLabel(ucf.say('New Password'), { exact: true })
    .and(ucf.page.locator('input'));
  assert.equal(await password.getAttribute('type'), 'password');
  await ucf.press('Show what is hidden');
  await ucf.shot('password');
  assert.equal((await ucf.other().attempt('62000001', await password.inputValue())).status, 'OK');
  await ucf.press('OK');
  await ucf.open('Shabana Khan');
  await ucf.see('Ramesh Baghel');

  await ucf.start();
  await ucf.isHome();
  await ucf.openScreen('EntryFormsListPage');
  await ucf.press('Add');
  await ucf.see('Social Security Benefits');
});

story("an ANM's add button begins a home survey of her own", async (anm) => {
  await anm.signIn('81000001');
  await anm.shot('anm');
  await anm.press('Open the entry forms');
  await anm.see('EC Tracking');
  await anm.press('Korvel Home Survey');
  await shown(anm, anm.say('Follow-up')).first().waitFor();
  await anm.press('Back');
  await anm.see('Sunita Markam');
  await anm.shot('anm-workers');
  await anm.press('Add');
  await shown(anm, anm.say('Follow-up')).first().waitFor();
  await gone(anm, 'Sunita Markam');
});

story('a Korvel Sathi unlocks her workers, and marks a post vacant', async (sathi) => {
  const canSignIn = async (userCode: string) => (await sathi.other().attempt(userCode)).status === 'OK';
  await sathi.signIn('53000002');
  await sathi.press('Locked User');
  await sathi.see('Neelam Gupta');
  await sathi.shot('locked');
  await pressFirst(sathi, 'Unlocked');
  await sathi.answer('Done.');
  await gone(sathi, 'Rukhsar Ali');
  assert.deepEqual([await canSignIn('62000003'), await canSignIn('62000004')], [true, false]);

  await sathi.press('Back');
  await sathi.goOffline();
  await sathi.press('Locked User');
  await sathi.see('Neelam Gupta');
  assert.equal(await shown(sathi, 'Rukhsar Ali').count(), 0);
  await sathi.page.getByRole('checkbox', { name: sathi.say('Select all') }).click();
  await sathi.press('Unlock Selected Users');
  await sathi.answer(NO_NETWORK);
  await sathi.goOnline();
  await sathi.press('Unlock Selected Users');
  await sathi.answer('Done.');
  await sathi.see('No account is locked.');
  assert.deepEqual([await canSignIn('62000004'), await canSignIn('62000005')], [true, true]);

  const openWorkers = async () => {
    await sathi.press('Back');
    await sathi.press('Korvel Management Profile');
    await sathi.see('Tulsi Dewangan');
  };
  await openWorkers();
  await sathi.shot('workers');
  await pressFirst(sathi, 'Post vacant');
  await sathi.answer('Rukhsar Ali');
  await sathi.see('"नया पासवर्ड" दबाकर');
  await sathi.shot('vacant');
  await sathi.answer('"नया पासवर्ड" दबाकर');
  await openWorkers();
  await sathi.see('Vaccant');
  await gone(sathi, 'Rukhsar Ali');

  // The tiles of one worker list her alone.
  await sathi.press('Back');
  await sathi.openScreen('KorvelApprovalManagementPage');
  await sathi.press('Family Registration');
  await shown(sathi, '62000003').waitFor();
  assert.equal(await shown(sathi, 'Tulsi Dewangan').count(), 0);
});

story('the block supervisor reaches the workers through the count of their Korvel Sathi', async (block) => {
  const users: { userCode: string }[] = await block.other().demo('records?kind=users');
  const user = (code: string) => users.find(({ userCode }) => String(userCode) === code);
  const data = [{ ...user('51000001'), approvedLevelId: 1 }, user('51000002')];
  await block
    .other()
    .demo('faults', { method: 'getKorvelList', kind: 'reply', body: { status: 'OK', data } });
  await block.signIn('41000001');
  await block.press('Approval');
  const row = block.page.getByRole('button', { name: 'Savitri Patel' });
  const count = row.getByRole('button', { name: /^\d+$/ });
  await count.waitFor();
  await row.getByRole('button', { name: block.say('Edit') }).waitFor();
  await shown(block, 'Pushpa Thakur').waitFor();
  assert.equal(await block.page.getByRole('button', { name: block.say('Edit'), exact: true }).count(), 1);
  await block.shot('sathis');
  await count.click();
  await block.see('Meena Dhruw');
  await block.goOffline();
  await block.press('Back');
  await block.page.getByRole('button', { name: block.say('Close') }).waitFor();
  await block.shot('sathis-offline');
  await block.press('Close');
  await count.click();
  await block.see(NO_NETWORK);
});
