import { story } from './harness';

story('a new phone names the list that does not come, and goes on from there', async (phone) => {
  const message = 'यह सूची अभी नहीं मिल सकती।';
  const fault = { method: 'getAllHomeVisitQuestions', kind: 'refuse', times: 2, message };
  await phone.other().demo('faults', fault);
  await phone.see(message);
  await phone.page.getByRole('alert').getByText(phone.say('Home visit questions')).waitFor();
  await phone.press('Try again');
  await phone.page.getByLabel(phone.say('Enter User Id')).waitFor();
});
