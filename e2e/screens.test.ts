/*
 * Two browser stories about screens on unusual paths: one opened by name from the index without
 * choosing a record first, the other a list whose reply cannot be shown.
 */
import assert from 'node:assert/strict';

import { story } from './harness';

story('the index opens a screen that needs a record, with a sample', async (phone) => {
  await phone.signIn('61000001');
  await phone.openScreen('DiseasesScreen');
  await phone.page.getByRole('radiogroup').first().waitFor();
  await phone.press('Back');
  await phone.shot('index');
  // The search must still hold the name after Back, so that she returns to the index as she left
  // it.
  assert.equal(
    await phone.page.getByLabel(phone.say('Search'), { exact: true }).inputValue(),
    'DiseasesScreen',
  );
});

story('a list that fails on what the server sent says so, and leads home', async (phone) => {
  await phone.signIn('61000001');
  // No text can be made of this name.
  const body = { status: 'OK', data: [{ id: 1, statusId: 13, approvedLevelId: 1, name: { toString: 0 } }] };
  await phone.other().demo('faults', { method: 'getFamilyListById', kind: 'reply', times: 9, body });
  for (const language of ['hi', 'en']) {
    // Switching only on a difference lets the loop work from either starting language.
    if (language !== phone.language) await phone.switchLanguage();
    await phone.press('Family Registration');
    await phone.see('This screen could not be shown. Your saved records are safe.');
    await phone.shot(`failed-${language}`);
    await phone.press('Home');
    await phone.isHome();
  }
});
