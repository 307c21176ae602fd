import { story } from './harness';

const worker = '61000001';

story('a list that does not come after the sign-in is named, and comes at the second try', async (phone) => {
  const refuse = { method: 'getBirthListById', kind: 'refuse', message: 'थोड़ी देर बाद कोशिश करें' };
  await phone.other().demo('faults', { ...refuse, times: 2 });
  await phone.tryToSignIn(worker);
  await phone.see('थोड़ी देर बाद कोशिश करें');
  await phone.press('Try again');
  await phone.see('थोड़ी देर बाद कोशिश करें');
  await phone.press('Try again');
  await phone.isHome();

  await phone.openMenu();
  await phone.press('Sync Data');
  await phone.see('Everything has been sent');
});

story('the network goes while her records come: she goes on with what the phone has', async (phone) => {
  await phone.other().demo('faults', { method: 'getFamilyListById', kind: 'late', delay: 3000 });
  await phone.tryToSignIn(worker);
  await phone.see('Data downloading');
  await phone.page.waitForTimeout(1500);
  await phone.goOffline();
  await phone.see('Please turn on your internet connection');
  await phone.press('Go on without it');
  await phone.isHome();
});
