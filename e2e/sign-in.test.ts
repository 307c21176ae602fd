/*
 * Plays whole sessions in a browser against a demo server: how one begins, is refused, is taken
 * over by another phone, ends, and what stays on the phone afterwards. In each story `phone` is
 * the device under test, while `phone.other()` signs in elsewhere, plants faults or reads the
 * server's records. `tryToSignIn` leaves the outcome open for the story to check, whereas `signIn`
 * carries through to home, also past the question about a session elsewhere. Order matters: a
 * fault or a lost session has to be in place before the step that is meant to run into it.
 */
import assert from 'node:assert/strict';

import { story, type Phone } from './harness';
import { enterFamilyOffline, fillFamily } from './household';
import { button } from './steps';

const worker = '61000001';
const supervisor = '51000001';

story('a worker signs in, and finds herself there after a restart without network', async (phone) => {
  // A Hindi keyboard has digits of its own, and adds a blank.
  await phone.tryToSignIn('६१०००००१ ');
  await phone.see('Sunita Markam');
  await phone.goOffline();
  await phone.start();
  await phone.isHome();
  await phone.see('Sunita Markam');
  await phone.switchLanguage();
  await phone.see('Home');
});

story('a supervisor signs in with the one-time password from her mobile', async (phone) => {
  await phone.tryToSignIn(supervisor);
  await phone.answer('OTP Notification');
  await phone.press('Verify OTP');
  await phone.answer('Please enter OTP');
  await phone.type('Enter OTP', '111111');
  await phone.press('Verify OTP');
  await phone.answer('ओटीपी गलत है।');
  await phone.see('OTP Verification Attempts:');
  // A wrong code does not use up the password: the same window takes the right one next.
  await phone.type('Enter OTP', '123456');
  await phone.press('Verify OTP');
  await phone.isHome();
  await phone.see('Pushpa Thakur');
});

story('a one-time password that has expired, or a closed window, lets her start again', async (phone) => {
  await phone.tryToSignIn(supervisor);
  await phone.answer('OTP Notification');
  // Closing the window leads back to the form, where the same user can ask for a password again.
  await phone.press('close');
  await phone.tryToSignIn(supervisor);
  await phone.answer('OTP Notification');
  // The same wrong code goes in three times. Twice it is called wrong, and the third time the
  // password has expired, so from then on only a new sign-in helps.
  for (const answer of ['ओटीपी गलत है।', 'ओटीपी गलत है।', 'ओटीपी का समय खत्म हो गया']) {
    await phone.type('Enter OTP', '111111');
    await phone.press('Verify OTP');
    await phone.answer(answer);
  }
  await phone.signIn(supervisor);
});

story('a wrong captcha, wrong passwords and a locked account each say what to do', async (phone) => {
  // The first picture has to be there before the fault is planted, or its request could take the
  // refusal meant for the press below.
  await phone.page.getByLabel(phone.say('Captcha code'), { exact: true }).waitFor();
  const message = 'अभी कोड नहीं मिल सकता।';
  await phone.other().demo('faults', { method: 'captchaImg', kind: 'refuse', message });
  await phone.press('Another captcha code');
  await phone.answer(message);
  await phone.see('The picture did not come');
  await phone.shot('no-captcha');
  // Asks once more, because the sign-ins below need a picture to get past the captcha.
  await phone.press('Another captcha code');

  await phone.press('SIGN IN');
  await phone.answer('Please Enter User Id');
  // With the password left at its default, the captcha code is the one thing wrong here.
  await phone.tryToSignIn(worker, undefined, '1');
  await phone.answer('कोड गलत है। नया कोड देखकर लिखें।');
  // An empty body brings no message, so the app has to find its own words for the 401. This reply
  // is planted and does not count as an attempt: the loop below still starts at 1/5.
  await phone.other().demo('faults', { method: 'signIn', kind: 'reply', httpStatus: 401, body: {} });
  await phone.tryToSignIn(worker, 'wrong');
  await phone.answer('Bad Credentials');
  // Four wrong passwords read 1/5 to 4/5. The fifth, after the loop, locks the account and gets
  // another message instead of 5/5.
  for (const attempt of [1, 2, 3, 4]) {
    await phone.tryToSignIn(worker, 'wrong');
    await phone.answer('यूज़र आईडी या पासवर्ड गलत है।');
    await phone.see(`${phone.say('Number of Incorrect Password Attempts:')} ${attempt}/5`);
  }
  await phone.tryToSignIn(worker, 'wrong');
  await phone.answer('आपका खाता बंद हो गया है। अपने सुपरवाइज़र से खुलवाएँ।');
});

story(
  'one who is signed in elsewhere takes her work over, and is told when it is taken from her',
  async (phone) => {
    const other = phone.other();
    await other.signIn(worker);
    await phone.tryToSignIn(worker);
    await phone.answer('आप दूसरे फ़ोन में साइन इन हैं।');
    await phone.signIn(worker);

    await other.signIn(worker);
    // The phone learns of the takeover when it starts again. "Later" must leave her at home, with
    // the way to the sign-in still open under "Sync Data".
    await phone.start();
    await phone.answer('Please sign in again', 'Later');
    await phone.isHome();
    await phone.openMenu();
    await phone.press('Sync Data');
    await phone.shot('sync-signed-out');
    // What the page still reads moves no button away while her finger is on it.
    await button(phone, 'Sign in').click({ delay: 150 });
    await phone.isAtSignIn();
  },
);

story(
  'a save that finds the session ended leads to the sign-in, and goes out once she is home again',
  async (phone) => {
    const elsewhere = 'आप दूसरे फ़ोन में साइन इन हैं।';
    // Searches the records as one text, so the name is found in whichever field holds it.
    const isThere = async () =>
      JSON.stringify(await phone.other().demo(`records?kind=family&userCode=${worker}`)).includes(
        'Nayan Sahu',
      );
    await phone.signIn(worker);
    await phone.press('Family Registration');
    await phone.press('Add');
    await fillFamily(phone, 'Nayan Sahu');
    // The session ends only after the form is filled, so the save is what runs into it.
    await phone.signInElsewhere(worker);
    await phone.press('Save');
    await phone.press('Sign in');
    // What became of the save is told over the sign-in, in passing where she was quicker, and leads nowhere from there.
    await phone.see('Offline Record inserted successfully');
    const ok = phone.page.getByRole('button', { name: 'OK', exact: true });
    if (await ok.isVisible()) await ok.click();
    await phone.shot('signed-out-after-save');
    await phone.tryToSignIn(worker);
    await phone.answer(elsewhere);
    // The sign-in has stopped at the question about the other phone, so the record must still be
    // waiting here. After the full sign-in below it must have gone out without another press.
    assert.equal(await isThere(), false);
    await phone.signIn(worker);
    // Sending runs on after home is shown. Reading the server before this message could miss the
    // record.
    await phone.see('Everything has been sent');
    await phone.shot('sent-after-sign-in');
    assert.equal(await isThere(), true);

    // The same loss once more, now met by a list that is being read. After "Later" the list stays
    // and offers the sign-in itself.
    await phone.signInElsewhere(worker);
    await phone.press('Family Registration');
    await phone.press('Later');
    await phone.shot('list-signed-out');
    await phone.press('Sign in');
    await phone.isAtSignIn();
  },
);

story('the sign-in lies in front, whatever she was picking when her session ended', async (phone) => {
  await phone.signIn(supervisor);
  await phone.press('Korvel Management Profile');
  await phone.press('New Korvel');
  await phone.press('Working Profile');
  await phone.press('Select Villages');
  await phone.signInElsewhere(supervisor);
  // The picker asks the server about each village that she ticks.
  await phone.page.getByRole('checkbox', { name: 'तिलौली' }).click();
  // The alert has to open above the picker, or its button could not be pressed. After it, the
  // sign-in form must be free to type in, though several screens and the picker were open.
  await phone.answer('Please sign in again', 'Sign in');
  await phone.tryToSignIn(supervisor);
  await phone.answer('आप दूसरे फ़ोन में साइन इन हैं।');
  await phone.signIn(supervisor);
});

/**
 * Returns once the question is answered, without waiting for the sign-in screen. A caller that
 * depends on that screen waits for it itself, as the last story does.
 */
async function signOut(phone: Phone) {
  await phone.openMenu();
  await phone.press('Sign-out');
  await phone.answer('Are you sure.You want to Sign-out?', 'Confirm');
}

story('she sends what waits from the question whether to sign out', async (phone) => {
  await phone.signIn(worker);
  await enterFamilyOffline(phone, 'Kamla Bai');
  await phone.press('Back');
  await phone.goOnline();
  await phone.openMenu();
  await phone.press('Sign-out');
  await phone.answer('Are you sure.You want to Sign-out?', 'Send now');
  await phone.see('Everything has been sent');
  await phone.shot('sent-before-sign-out');
  const families: { name: string }[] = await phone.other().demo('records?kind=family');
  // Exactly one: none would mean that the record was lost, two that it was sent twice.
  assert.equal(families.filter(({ name }) => name === 'Kamla Bai').length, 1);
});

story('what she has not sent outlives her sign-out, and no other user sees it', async (phone) => {
  await phone.signIn(worker);
  await enterFamilyOffline(phone, 'Kamla Bai');
  await phone.press('Back');

  await phone.openMenu();
  await phone.press('Sign-out');
  const waiting = 'Records not sent yet: {{count}}. They stay on this phone until you sign in again.';
  // The text is translated with its placeholder still in it, since that is the key it is looked up
  // by. The number goes in afterwards: one family was entered, so 1.
  await phone.see(phone.say(waiting).replace('{{count}}', '1'));
  await phone.see('There is no network now, and you need it to sign in again.');
  await phone.answer('Are you sure.You want to Sign-out?', 'Confirm');

  await phone.see('Signing in needs the network. Please connect and try again.');
  // After a sign-out the phone lets nobody in without network, not even its last user. A session
  // that was merely taken over is different, as a later story shows.
  await phone.tryToSignIn(worker);
  await phone.answer('Signing in needs the network. Please connect and try again.');

  await phone.goOnline();
  await phone.signIn('61000002');
  await phone.see('Radha Netam');
  await phone.press('Family Registration');
  // Waits until the list stands there. On a page not yet drawn, the count of 0 below would prove
  // nothing.
  await phone.see('Pending');
  assert.equal(await phone.page.getByText('Kamla Bai').count(), 0);
  await phone.press('Back');
  await signOut(phone);

  // The server has not heard of the sign-out without network.
  await phone.tryToSignIn(worker);
  await phone.answer('आप दूसरे फ़ोन में साइन इन हैं।');
  await phone.signIn(worker);
  await phone.press('Family Registration');
  await phone.see('Kamla Bai');
  await phone.see('Not sent yet');
});

story('after lost answers she reads what became of her sign-in, and gets in', async (phone) => {
  // How many successful sign-in answers are still to be lost.
  let lost = 1;
  let words = 'Gateway timeout';
  await phone.page.route('**/api/**/signIn?*', async (route) => {
    const reply = await route.fetch();
    // The request has already reached the server, so the session is open there and only the answer
    // goes missing. Replies without a `jwt`, such as the one that announces the OTP, pass through
    // and do not lower `lost`, because `&&` stops before the decrement.
    const takes = (await reply.json()).data?.jwt && lost-- > 0;
    await (takes ? route.fulfill({ status: 504, body: words }) : route.fulfill({ response: reply }));
  });
  const mayBeOwn = 'It may be your last sign-in on this phone: the server has not heard that it ended.';
  await phone.tryToSignIn(worker);
  await phone.answer('The server did not answer. Please sign in again.');

  // Some gateways speak as the server does.
  words = '{"message":"Endpoint request timed out"}';
  // The first loss has counted this down to 0, so it is set again for the supervisor's sign-in.
  lost = 1;
  await phone.tryToSignIn(supervisor);
  await phone.answer('OTP Notification');
  await phone.type('Enter OTP', '123456');
  await phone.press('Verify OTP');
  await phone.answer('Endpoint request timed out');
  // The server took the code on the first press, though its answer never came. The same code
  // therefore cannot work now, and the app must say why instead of calling it wrong.
  await phone.press('Verify OTP');
  await phone.answer('The answer to your OTP was lost, and it works only once. Please sign in again.');
  await phone.tryToSignIn(supervisor);
  await phone.see(mayBeOwn);
  await phone.shot('otp-own-session');
  await phone.answer(mayBeOwn);
  await phone.signIn(supervisor);

  // Another phone that takes the session over is no lost answer.
  await phone.other().signIn(supervisor);
  await phone.start();
  await phone.answer('Please sign in again', 'Sign in');
  await phone.tryToSignIn(supervisor);
  // Waits for the dialog's other sentence first, so that the missing hint is not counted before
  // the dialog is open.
  await phone.see('Click on ok to re-login.');
  assert.equal(await phone.page.getByText(phone.say(mayBeOwn)).count(), 0);
});

story('without network the last user signs in with her own password only', async (phone) => {
  await phone.signIn(worker);
  // Ends her session without a sign-out, so the phone still knows her as its last user.
  await phone.other().signIn(worker);
  await phone.start();
  await phone.answer('Please sign in again', 'Sign in');
  await phone.goOffline();
  await phone.see('If you were the last to sign in on this phone, you can sign in without it.');
  await phone.shot('offline-box');
  await phone.tryToSignIn(worker, 'wrong');
  await phone.answer('Invalid Login Details');

  // The captcha appears with the network; without it, the offline sign-in is back.
  await phone.goOnline();
  await phone.page.getByLabel(phone.say('Captcha code'), { exact: true }).waitFor();
  // A server that says no is no lost one: nothing that she did at home would go out.
  const tooMany = { httpStatus: 429, body: 'Too many attempts' };
  await phone.other().demo('faults', { method: 'signIn', kind: 'reply', ...tooMany });
  await phone.tryToSignIn(worker);
  await phone.answer('Too many attempts');
  await phone.isAtSignIn();
  await phone.goOffline();
  // The app must have noticed the lost network before she tries, or the sign-in could still go to
  // the server.
  await phone.see('No Internet Connection');
  await phone.signIn(worker);
});

story(
  'a server that does not answer can be left, and behind a Wi-Fi page she signs in as without network',
  async (phone) => {
    await phone.signIn(worker);
    await phone.other().signIn(worker);
    await phone.start();
    await phone.answer('Please sign in again', 'Sign in');
    // A handler that neither answers nor passes the request on leaves it hanging, as a silent
    // server would.
    await phone.page.route('**/api/**/signIn?*', () => {});
    await phone.tryToSignIn(worker);
    await phone.see('Stop waiting');
    await phone.shot('sign-in-waiting');
    // Playwright asks the route added last first, so this one now also answers sign-ins. The
    // request already hanging is not touched by it and ends with "Stop waiting".
    await phone.page.route('**/api/**', (route) =>
      route.fulfill({ contentType: 'text/html', body: '<h1>Wi-Fi</h1>' }),
    );
    await phone.press('Stop waiting');
    await phone.see('No Internet Connection');
    // Nothing is typed again: the form must have kept her entries through the wait.
    await phone.press('SIGN IN');
    await phone.isHome();
  },
);

story('after a sign-out the files of the browser hold nothing of her families', async (phone) => {
  await phone.signIn(worker);
  const families = await phone.other().demo(`records?kind=family&userCode=${worker}`);
  // A number can lie across two pages of a file, where nobody finds it whole: so all of them are looked for.
  const numbers: string[] = families.map(({ aadharNo }: { aadharNo: unknown }) => String(aadharNo));
  // A missing number would become the text "undefined", which no file holds as a number, and the
  // search after the sign-out would then pass without proving anything.
  for (const number of numbers) assert.match(number, /^\d{12}$/);
  // Her lists may still be on their way when home is there, and the files are written a little later.
  const comeTo = async (isThere: boolean) => {
    // Looks again every 200 ms, up to 50 waits, so about ten seconds plus the time the searches
    // take.
    for (let tries = 50; (await phone.filesHoldOneOf(numbers)) !== isThere; tries -= 1) {
      assert.ok(tries > 0, isThere ? 'no number has come' : 'a number is still there');
      await phone.page.waitForTimeout(200);
    }
  };
  // The numbers must be found first. Otherwise finding none after the sign-out could just mean
  // that the search does not work.
  await comeTo(true);
  await signOut(phone);
  await phone.isAtSignIn();
  await comeTo(false);
});
