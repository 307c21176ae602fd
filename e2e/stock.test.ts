/*
 * Follows stock entries from a worker's form to the server, through a supervisor's decision and
 * back to the worker's register. Stock entries and real deliveries share the server's `delivery`
 * records, so the stories check again and again that neither spoils the other. They read the
 * records before and after, and since new ones are added at the end, `slice(before.length)` gives
 * just the entries made in the story. Screens are checked for what people see, the records for
 * what was really kept.
 */
import assert from 'node:assert/strict';

import { story, type Phone } from './harness';
import { sendAll } from './household';
import { field, markDecision } from './steps';

const worker = '61000001';
/**
 * Matches part of a button's text in any letter case, so a short name can also catch other buttons
 * that contain it.
 */
const cards = (phone: Phone, name: string) => phone.page.getByRole('button').filter({ hasText: name });

/** Gives every field of the open form a value, and each item this name. */
async function fillAll(phone: Phone, name: string) {
  const { page } = phone;
  // A long form is drawn piece by piece.
  await field(phone, 'Remarks').or(field(phone, 'Distributed Quantity')).waitFor();
  // Puts 12 into the text fields, the name among them, which the next line overwrites; the order
  // matters. The 12 turns up again as the quantity of an entry that is not changed later.
  for (const box of await page.getByRole('textbox').all()) await box.fill('12');
  for (const box of await field(phone, 'Item Name').all()) await box.fill(name);
  for (const box of await page.getByRole('combobox').all()) {
    const isType = (await box.getAttribute('aria-label'))?.startsWith(phone.say('Type of Item'));
    await box.click();
    if (isType) await page.locator('[aria-modal=true] [role=radio]').first().click();
    else {
      // The pattern takes the 1st alone, not the 11th or 21st. In a calendar that opens on today,
      // the 1st of the month is never in the future.
      await page.getByRole('button', { name: /^1 \S+ \d{4}$/ }).click();
      await phone.press('OK');
    }
    // Until the sheet is gone it lies over the form and would catch the click on the next field.
    await page.locator('[aria-modal=true]').waitFor({ state: 'detached' });
  }
}

async function openRegister(phone: Phone, list: string) {
  await phone.openMenu();
  await phone.press('Entry Forms');
  await phone.press('Drug Stock Details');
  await phone.press(list);
}

/**
 * Fits entries made offline, which are confirmed in the app's own words. With network the answer
 * speaks of a "Delivery Id:" instead, as in the next story.
 */
async function enter(phone: Phone, name: string) {
  await phone.press('Add');
  await fillAll(phone, name);
  await phone.shot(`form-${name}`);
  await phone.press('Save');
  await phone.answer('Record inserted successfully');
}

story(
  'stock entries made offline stand in their own registers, and are decided on among the deliveries',
  async (phone, another) => {
    const held = async (): Promise<Record<string, unknown>[]> =>
      phone.other().demo(`records?kind=delivery&userCode=${worker}`);
    const before = await held();
    // Real deliveries carry a `pwId` and stock entries do not. The tile at home must show this
    // number before, while entries wait, and after they are sent.
    const deliveries = before.filter(({ pwId }) => pwId).length;
    const countsDeliveries = () =>
      phone.page
        .getByRole('button', { name: phone.say('Delivery Details') })
        .getByText(String(deliveries), { exact: true })
        .waitFor();

    await phone.signIn(worker);
    await countsDeliveries();
    await phone.goOffline();
    await openRegister(phone, 'Drug Stock List');
    await enter(phone, 'ORS');
    await enter(phone, 'Calcium');
    // Changes an entry that has not been sent yet. The change must go into the waiting entry and
    // not become a second one.
    await phone.open('ORS');
    await phone.type('Distributed Quantity', '15');
    await phone.press('Update');
    await phone.answer('Record updated successfully');
    await phone.shot('drug-stock');
    await phone.press('Back');
    await openRegister(phone, 'Inventory Module List');
    await enter(phone, 'Scales');
    await phone.press('Back');
    await countsDeliveries();

    await phone.goOnline();
    // ORS, Calcium and Scales make three: the update of ORS adds nothing to send.
    await sendAll(phone, 3);
    const after = await held();
    assert.deepEqual(after.slice(0, before.length), before);
    // The entries arrive in the order in which they were made. ORS has the 15 of its update,
    // Calcium still the 12 from `fillAll`, and Scales no quantity, since it comes from the other
    // register's form.
    assert.deepEqual(
      after
        .slice(before.length)
        .map((entry) => [entry.item_name, entry.type_of_item, entry.distributed_quantity]),
      [
        ['ORS', 'Medicine', '15'],
        ['Calcium', 'Medicine', '12'],
        ['Scales', 'Medicine', undefined],
      ],
    );
    await openRegister(phone, 'Inventory Module List');
    // A row from the server shows that the list has come. Only then does a count of 0 for ORS mean
    // that it is kept out of this register.
    await phone.see('Thermometer');
    assert.deepEqual([await cards(phone, 'Scales').count(), await cards(phone, 'ORS').count()], [1, 0]);
    await phone.shot('inventory');
    await phone.press('Back');
    await countsDeliveries();

    const sathi = await another();
    await sathi.signIn('51000001');
    await sathi.switchLanguage();
    await sathi.press('Approval');
    await sathi.open('Sunita Markam');
    // Scales has no reason, so `markDecision` approves it; ORS has one and is rejected with it.
    for (const [name, reason] of [['Scales'], ['ORS', 'Count again']] as const) {
      await sathi.open('Delivery Details');
      // The hub has a row with "ORS" too.
      await sathi.see('Delivery Details List');
      await sathi.page.getByRole('button', { name: 'ORS Diarrhea Module' }).waitFor({ state: 'hidden' });
      await cards(sathi, name).waitFor();
      await sathi.shot(`waiting-${name}`);
      await sathi.open(name);
      await sathi.see(`${sathi.say('Item Name')}: ${name}`);
      await sathi.shot(`decision-${name}`);
      await markDecision(sathi, reason);
      await sathi.press('Submit');
      await sathi.answer('Delivery details Id:');
    }

    await openRegister(phone, 'Drug Stock List');
    await cards(phone, 'ORS').filter({ hasText: 'नामंज़ूर' }).click();
    await phone.see('Count again');
    await phone.shot('rejected');
    await phone.type('Distributed Quantity', '16');
    await phone.press('Update');
    await phone.answer('Delivery Id:');
    await phone.see('Drug Stock List');
    // ORS was rejected, but changing it to 16 puts it back to level 1, ready for a new decision.
    // Calcium was never decided on and is at 1 as well, while the approval took Scales to 2.
    assert.deepEqual(
      (await held()).slice(before.length).map((entry) => [entry.distributed_quantity, entry.approvedLevelId]),
      [
        ['16', 1],
        ['12', 1],
        [undefined, 2],
      ],
    );
  },
);

story('a Korvel Sathi keeps a register for a worker, and decides in one', async (sathi) => {
  const desk = sathi.other();
  const held = (userCode: string): Promise<Record<string, unknown>[]> =>
    desk.demo(`records?kind=delivery&userCode=${userCode}`);
  await sathi.signIn('51000001');
  await sathi.switchLanguage();
  await sathi.openScreen('DrugStockDetailsListScreen');
  await sathi.see('Iron tablets');
  // The screen opens with a worker already chosen, so her code is read from the page: "Code:
  // 61000001" would give 61000001. The records are then read for that same worker.
  const hers = /\d{8}/.exec(
    await sathi.page
      .getByText(/Code: *\d{8}/)
      .last()
      .innerText(),
  )![0];
  const before = await held(hers);
  await sathi.press('Add');
  await fillAll(sathi, 'ORS');
  await sathi.press('Save');
  await sathi.answer('Delivery Id:');
  await sathi.open('ORS');
  await sathi.type('Distributed Quantity', '15');
  await sathi.press('Update');
  await sathi.answer('Delivery Id:');
  // Name and quantity together, so that the old card with 12 does not pass for the updated one.
  await cards(sathi, 'ORS').filter({ hasText: '15' }).waitFor();
  await sathi.shot('for-worker');
  const after = await held(hers);
  assert.deepEqual(after.slice(0, before.length), before);
  assert.deepEqual(
    after.slice(before.length).map((entry) => entry.distributed_quantity),
    ['15'],
  );
  await sathi.press('Back');

  const herPhone = sathi.other();
  await herPhone.signIn(hers);
  // Makes the entry by a direct call as the worker, without her forms, since this story is about
  // the supervisor's side. She needs a session of her own for it.
  await herPhone.call('user.saveDeliveryDetailsReg', {
    query: { userCode: hers },
    body: { id: 0, type_of_item: 'Equipment', item_name: 'Scales', procurement_date: '2026-01-01' },
  });
  await sathi.openScreen('InventoryModuleListScreen');
  await sathi.open('Thermometer');
  // An entry that is already approved gives a message instead of opening for a decision.
  await sathi.answer('Already Approved');
  await sathi.see('Scales');
  await sathi.shot('for-approval');
  // In this register she decides but does not enter. The count comes after "Scales" is seen, so
  // the list is already drawn.
  assert.equal(await sathi.page.getByRole('button', { name: 'Add', exact: true }).count(), 0);
  // An approval that the server turns down leads back to the register.
  await desk.demo('faults', { method: 'sendFormApproval', kind: 'refuse', message: 'Not now' });
  // The first round meets the planted refusal, the second goes through. Both start from the card,
  // so the refused entry must still be there to open again.
  for (const said of ['Not now', 'Delivery details Id:']) {
    await cards(sathi, 'Scales').click();
    await markDecision(sathi);
    await sathi.press('Submit');
    await sathi.answer(said);
  }
  // Counts from `after`, which already includes the ORS entry, so just Scales is left, at level 2
  // once approved.
  assert.deepEqual(
    (await held(hers)).slice(after.length).map((entry) => [entry.item_name, entry.approvedLevelId]),
    [['Scales', 2]],
  );
});

story(
  "a town's worker reads what became of an entry, and is asked before she changes an approved one",
  async (phone) => {
    const inTown = '62000001';
    // Reads the server anew on each call, so the record can be compared before and after a change.
    const zinc = async (): Promise<Record<string, unknown>> =>
      (await phone.other().demo(`records?kind=delivery&userCode=${inTown}`)).find(
        ({ item_name }: { item_name?: string }) => item_name === 'Zinc tablets',
      );
    const question =
      'This has been approved. If you change it, it must be approved again. Do you want to change it?';
    const before = await zinc();
    await phone.signIn(inTown);
    await openRegister(phone, 'Drug Stock List');
    await cards(phone, 'Iron tablets').filter({ hasText: 'मंज़ूर' }).waitFor();
    await phone.shot('town-register');
    await cards(phone, 'Zinc tablets').click();
    await phone.shot('town-question');
    // Cancel must leave the register and the entry as they were. The second click gets the same
    // question, and this time she goes on.
    await phone.answer(question, 'Cancel');
    await cards(phone, 'Zinc tablets').click();
    await phone.answer(question);
    await phone.type('Distributed Quantity', '20');
    await phone.press('Update');
    await phone.answer('Delivery Id:');
    const after = await zinc();
    // Changing an approved entry takes its approval away: from level 16 back to 1, with the new
    // quantity.
    assert.deepEqual(
      [before.approvedLevelId, after.approvedLevelId, after.distributed_quantity],
      [16, 1, '20'],
    );

    const sathi = phone.other();
    await sathi.signIn('53000001');
    // Rejects the entry by a direct call, with a remark that the worker must then read in her
    // list.
    await sathi.call('user.sendFormApproval', {
      query: { userCode: '53000001' },
      body: { id: after.id, modeId: 7, aprRemarks: 'गिनती फिर से करें', aprStatusId: 5, approverRoleId: 13 },
    });
    // Leaves the register and opens it again, so that the list is read with the decision in it.
    await phone.press('Back');
    await openRegister(phone, 'Drug Stock List');
    await phone.see('नामंज़ूर: गिनती फिर से करें');
    await phone.shot('town-rejected');
    // A rejected entry opens at once, without the question asked for an approved one.
    await cards(phone, 'Zinc tablets').click();
    await phone.type('Distributed Quantity', '21');
    await phone.press('Update');
    await phone.answer('Delivery Id:');
    assert.deepEqual([(await zinc()).approvedLevelId, (await zinc()).distributed_quantity], [1, '21']);
  },
);
