// `npm run screenshots`: takes the README's first walk, and keeps its pictures in docs/screenshots.
import { story } from '../e2e/harness';
import { decideOn, fillFamily, sendAll } from '../e2e/household';

process.env.KORVEL_SHOTS = 'docs/screenshots';

story('the first walk', async (worker, another) => {
  const head = 'Ganesh Sahu';
  await worker.signIn('61000001');
  // The lists of each child come behind home; cut short, they would leave a message on the pictures.
  while (await worker.page.waitForRequest(/\/api\//, { timeout: 3000 }).catch(() => false));
  await worker.shot('home');

  await worker.goOffline();
  await worker.press('Family Registration');
  await worker.press('Add');
  await fillFamily(worker, head);
  await worker.page.getByLabel(worker.say('Tola Name'), { exact: true }).scrollIntoViewIfNeeded();
  await worker.page
    .getByText(worker.say('Network is not available.App is in Offline mode'))
    .waitFor({ state: 'hidden' });
  await worker.shot('form');
  await worker.press('Save');
  await worker.answer('Offline Record inserted successfully');
  await worker.see('Not sent yet');
  await worker.shot('list');

  await worker.goOnline();
  await worker.press('Back');
  await sendAll(worker, 1);

  const sathi = await another();
  await sathi.signIn('51000001');
  await sathi.press('Approval');
  await sathi.open('Sunita Markam');
  await sathi.page
    .getByRole('button', { name: new RegExp(`${sathi.say('Family Registration')}\\D*9`) })
    .waitFor();
  await sathi.shot('approval');
  await decideOn(sathi, 'Family Registration', head);
});
