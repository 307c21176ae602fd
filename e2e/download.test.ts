import { story } from './harness';

story('a new phone names the list that does not come, and goes on from there', async (phone) => {
  const message = 'यह सूची अभी नहीं मिल सकती।';
  const fault = { method: 'getAllHomeVisitQuestions', kind: 'refuse', times: 2, message };
  await phone.other().demo('faults', fault);
  await phone.see(message);
  await phone.page.getByRole('alert').getByText(phone.say('Home visit questions')).waitFor();
  await phone.press('Try again');

  // She closes the app before her villages have come: the next start brings them.
  const method = 'getAllHscGpByVillageIds';
  await phone.other().demo('faults', { ...fault, method });
  await phone.tryToSignIn('61000001');
  await phone.see('Go on without it');
  const villages = phone.page.waitForResponse((response) => response.url().includes(method));
  await phone.start();
  await villages;
  await phone.isHome();
});
