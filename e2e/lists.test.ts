import assert from 'node:assert/strict';

import { story, type Phone } from './harness';
import { button } from './steps';

/** Where a text stands on the screen. */
const placeOf = async (phone: Phone, text: string) => {
  const box = await phone.page.getByText(text, { exact: true }).last().boundingBox();
  assert.ok(box, `${text} is not on the screen`);
  return box;
};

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
  const name = await phone.page.getByText(phone.say('Child Name'), { exact: true }).last().boundingBox();
  await phone.page.mouse.wheel(400, 0);
  await phone.see('Approved Level');
  const held = await phone.page.getByText(phone.say('Child Name'), { exact: true }).last().boundingBox();
  assert.ok(name && held && held.x >= 0 && held.x <= name.x, `the names stand at ${held?.x}`);
});
