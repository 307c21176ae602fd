import assert from 'node:assert/strict';

import { story, type Phone } from './harness';
import { enterFamilyOffline } from './household';
import { changeOnServer } from './steps';

const worker = '61000001';

const familiesOf = async (phone: Phone, head: string): Promise<Record<string, unknown>[]> =>
  (await phone.other().demo('records?kind=family')).filter(({ name }: { name: string }) => name === head);

story('a list that does not come after the sign-in is named, and comes at the second try', async (phone) => {
  const body = { status: 500, message: 'थोड़ी देर बाद कोशिश करें' };
  const fails = { method: 'getBirthListById', kind: 'reply', httpStatus: 500, body };
  await phone.other().demo('faults', { ...fails, times: 2 });
  await phone.tryToSignIn(worker);
  await phone.see(body.message);
  await phone.press('Try again');
  await phone.see(body.message);
  await phone.press('Try again');
  await phone.isHome();

  await phone.openMenu();
  await phone.press('Sync Data');
  await phone.see('Everything has been sent');
});

story('the network goes while her records come: she goes on with what the phone has', async (phone) => {
  // The first list takes the network with it; those that were asked for beside it end with it.
  let gone: Promise<void> | undefined;
  await phone.page.route('**/get*ListById?*', async (route) => {
    await (gone ??= phone.goOffline());
    await route.abort();
  });
  await phone.tryToSignIn(worker);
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
  await phone.see('Everything has been sent');
});

story(
  'the answer is lost and the name is corrected meanwhile: she is asked, and nothing is there twice',
  async (phone) => {
    await phone.signIn(worker);
    await enterFamilyOffline(phone, 'Kamla');
    await phone.goOnline();
    await phone.press('Back');
    await phone.page.route('**/saveFamilyReg?*', async (route) => {
      const { data } = await (await route.fetch()).json();
      const sathi = phone.other();
      await sathi.signIn('51000001');
      await sathi.call('user.saveFamilyReg', {
        query: { userCode: '51000001' },
        body: { ...data, name: 'Kamla Bai' },
      });
      await route.abort();
    });
    await phone.openMenu();
    await phone.press('Sync Data');
    await phone.press('Sync Data');
    await phone.see('The server did not say whether it has the record. It will be checked and sent later.');
    await phone.press('Sync Data');
    await phone.see('It is in my list');
    await phone.shot('sync-doubt');
    await phone.press('It is in my list');
    await phone.answer('Is it really in your list? Then it will not be sent again.');
    await phone.see('Everything has been sent');
    await phone.shot('sync-done');
    assert.equal(await phone.page.getByText('नहीं भेजा जा सका').count(), 0);
    const families: { name: string }[] = await phone.other().demo(`records?kind=family&userCode=${worker}`);
    assert.deepEqual(
      families.map(({ name }) => name).filter((name) => ['Kamla', 'Kamla Bai'].includes(name)),
      ['Kamla Bai'],
    );
  },
);

story('a household that was entered by mistake is deleted before it was sent', async (phone) => {
  await phone.signIn(worker);
  await enterFamilyOffline(phone, 'Kamla');
  await phone.press('Back');
  await phone.openMenu();
  await phone.press('Sync Data');
  await phone.shot('sync-unsent');
  await phone.press('Delete');
  await phone.answer('This record is only on this phone. Delete it?');
  await phone.see('Everything has been sent');
});

story('where both have counted the members of a household, she is asked, and hers goes', async (phone) => {
  await phone.signIn(worker);
  await phone.goOffline();
  await phone.press('Family Registration');
  await phone.open('Prakash Netam');
  await phone.press(`${phone.say('One more')}: ${phone.say('No. of Female in the Family')}`);
  await phone.press('Update');
  await phone.answer('Offline Record updated successfully');
  // Her Korvel Sathi has counted there, too, and put the tola right.
  const one = { userCode: worker, name: 'Prakash Netam' };
  await changeOnServer(phone, 'family', one, { mcounts: 3, totalMbrCounts: 9, tolaName: 'Naya Para' });
  const [before] = await familiesOf(phone, one.name);
  await phone.goOnline();
  await phone.press('Back');
  await phone.openMenu();
  await phone.press('Sync Data');
  await phone.press('Sync Data');
  await phone.see('Send all the same');
  await phone.shot('asked');
  await phone.page.route('**/api/**', (route) => route.abort());
  await phone.press('Send all the same');
  await phone.see(
    'The server does not answer just now. What you have entered is kept on this phone and will be sent.',
  );
  await phone.page.unrouteAll();
  await phone.press('Send all the same');
  await phone.see('Everything has been sent');
  const [now] = await familiesOf(phone, one.name);
  assert.deepEqual(
    [now?.fcounts, now?.mcounts === before?.mcounts, now?.tolaName],
    [Number(before?.fcounts) + 1, false, 'Naya Para'],
  );
});
