import { story } from './harness';
import { enterFamilyOffline } from './household';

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

story('a record that the server refuses is corrected where the reason stands', async (phone) => {
  const refuse = { method: 'saveFamilyReg', kind: 'refuse', message: 'मुखिया का नाम पूरा लिखें' };
  await phone.signIn(worker);
  await enterFamilyOffline(phone, 'Kamla');
  await phone.other().demo('faults', { ...refuse, times: 1 });
  await phone.goOnline();
  await phone.press('Back');
  await phone.openMenu();
  await phone.press('Sync Data');
  await phone.press('Sync Data');
  await phone.see(refuse.message);
  await phone.press('Correct');
  await phone.type('Head Member in The Family', 'Kamla Bai');
  await phone.press('Update');
  await phone.answer('Record inserted successfully');
  await phone.press('Back');
  await phone.openMenu();
  await phone.press('Sync Data');
  await phone.see('Everything has been sent');
});
