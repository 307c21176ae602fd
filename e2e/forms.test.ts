import assert from 'node:assert/strict';

import { story } from './harness';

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
    await page.waitForTimeout(1000);
    const { y = 0 } = (await field('Head Member in The Family').boundingBox()) ?? {};
    assert.ok(y > 100 && y < 400, `the first wrong field stands at ${y}`);

    const head = field('Head Member in The Family');
    await head.fill('सीता देवी');
    await phone.press('Back');
    await phone.answer('Are you sure want to go back.', 'Stay in the form');
    assert.equal(await head.inputValue(), 'सीता देवी');

    // What is typed is written down a moment later.
    await page.waitForTimeout(2000);
    await phone.start();
    await phone.isHome();
    await openForm();
    await phone.answer(
      'You had not finished this form. Do you want to go on with what you typed?',
      'Go on with it',
    );
    assert.equal(await head.inputValue(), 'सीता देवी');

    await phone.press('Back');
    await phone.answer('Are you sure want to go back.', 'Leave the form');
    await phone.press('Add');
    await head.waitFor();
    await page.waitForTimeout(500);
    assert.equal(await head.inputValue(), '');
    assert.equal(await page.getByRole('button', { name: phone.say('Go on with it') }).count(), 0);
  },
);
