import assert from 'node:assert/strict';

import { story } from './harness';
import { becomes } from './steps';

story(
  'a form shows her the first wrong field, and keeps what she typed when the app is killed',
  async (phone) => {
    const { page } = phone;
    const field = (name: string) => page.getByLabel(phone.say(name), { exact: true });
    const openForm = async () => {
      await page.getByText(phone.say('Family Registration')).first().click();
      await phone.press('Add');
    };

    await phone.signIn('61000001');
    await openForm();
    await phone.press('Save');
    await phone.see('Please Enter HeadMember in The Family');
    await page.getByRole('button', { name: 'OK' }).click();
    const head = field('Head Member in The Family');
    const isInSight = async () => {
      const { y = 0 } = (await head.boundingBox()) ?? {};
      return y > 100 && y < 400;
    };
    await becomes(isInSight, true);
    await (await head.elementHandle())!.waitForElementState('stable');
    assert.ok(await isInSight(), 'the form moves past the first wrong field');

    await head.fill('सीता देवी');
    await phone.press('Back');
    await phone.answer('Are you sure want to go back._form', 'Stay in the form');
    assert.equal(await head.inputValue(), 'सीता देवी');

    await phone.hasDraft('सीता देवी');
    await phone.start();
    await phone.isHome();
    await openForm();
    await phone.answer(
      'You had not finished this form. Do you want to go on with what you typed?',
      'Go on with it',
    );
    assert.equal(await head.inputValue(), 'सीता देवी');

    await phone.press('Back');
    await phone.answer('Are you sure want to go back._form', 'Leave the form');
    await phone.press('Add');
    await head.waitFor();
    await page.waitForTimeout(500);
    assert.equal(await head.inputValue(), '');
    assert.equal(await page.getByRole('button', { name: phone.say('Go on with it') }).count(), 0);
  },
);

story('a cell shows what the form holds, letter by letter, and its total follows', async (phone) => {
  const { page } = phone;
  const cell = (column: string) => page.locator(`[aria-label^="2. "][aria-label$=", ${phone.say(column)}"]`);
  const [six, total] = [cell('6 Month'), cell('Total')];
  const placeholder = six.locator('..').getByText('0', { exact: true });
  const shown = async () => [await six.inputValue(), await total.innerText(), await placeholder.isVisible()];

  await phone.signIn('51000001');
  await phone.openScreen('HomeBasedChildScreen');
  await phone.pick('Select Year');
  await phone.pick('Select Month');
  await cell('9 Month').fill('100');
  assert.deepEqual(await shown(), ['', '100', true]);

  for (const [keys, ...wanted] of [
    [['x'], '', '100', true],
    [['1', 'x', '4'], '14', '114', false],
    // The cursor stays where she has put it.
    [['ArrowLeft', '2', '3'], '1234', '1334', false],
    [['End', 'Backspace', 'Backspace', 'Backspace', 'Backspace'], '', '100', true],
  ] as const) {
    for (const key of keys) await six.press(key, { delay: 20 });
    assert.deepEqual(await shown(), wanted, keys.join(' '));
  }
  await six.fill('४२');
  assert.deepEqual(await shown(), ['42', '142', false]);
  await phone.shot('cells');

  await phone.hasDraft('"42"');
  await phone.start();
  await phone.isHome();
  await phone.openScreen('HomeBasedChildScreen');
  await phone.answer(
    'You had not finished this form. Do you want to go on with what you typed?',
    'Go on with it',
  );
  await total.filter({ hasText: '142' }).waitFor();
  assert.deepEqual(await shown(), ['42', '142', false]);
});
