import assert from 'node:assert/strict';

import { story } from './harness';

story('the index opens a screen that needs a record, with a sample', async (phone) => {
  await phone.signIn('61000001');
  await phone.openScreen('DiseasesScreen');
  await phone.page.getByRole('radiogroup').first().waitFor();
  await phone.press('Back');
  await phone.shot('index');
  assert.equal(
    await phone.page.getByLabel(phone.say('Search'), { exact: true }).inputValue(),
    'DiseasesScreen',
  );
});
