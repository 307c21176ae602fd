/*
 * Covers what a phone shows while lists and records are fetched, and how it goes on when something
 * is missing. The stories tell the demo server to fail chosen methods, or hold up and alter
 * requests in the browser, and then follow the app to its home screen or to the message that
 * explains why it cannot open. Order matters throughout: a fault or route must be in place before
 * the request it is meant for, and a wait for a response must begin before the start that causes
 * it.
 */
import assert from 'node:assert/strict';

import { story } from './harness';
import { Phone } from './phone';

story('a new phone names the list that does not come, and goes on from there', async (first, another) => {
  // An app that has begun may have the list before the server is told to refuse it.
  await first.isAtSignIn();
  const message = 'यह सूची अभी नहीं मिल सकती।';
  const body = { status: 500, message };
  // The fault is limited to two replies, so it must be set after the first phone is done and
  // before the second one is made. Its Hindi message has to appear on the screen as it is.
  const fault = { method: 'getAllHomeVisitQuestions', kind: 'reply', times: 2, body };
  await first.other().demo('faults', fault);
  const phone = await another();
  await phone.see(message);
  await phone.page.getByRole('alert').getByText(phone.say('Home visit questions')).waitFor();
  await phone.press('Try again');

  // She closes the app before her villages have come: the next start brings them.
  const method = 'getAllHscGpByVillageIds';
  const failure = { kind: 'fail', times: 2 };
  await phone.other().demo('faults', { ...failure, method });
  await phone.tryToSignIn('61000001');
  await phone.see('Go on without it');
  // The wait is begun before the app starts, so that the response cannot slip by unnoticed.
  const villages = phone.page.waitForResponse((response) => response.url().includes(method));
  await phone.start();
  await villages;
  await phone.isHome();

  // A refresh that misses a list does not keep her from the old ones.
  await phone.other().demo('faults', { ...fault, ...failure });
  await phone.openScreen('AllMastersDownloadContainer');
  await phone.press('Go on without it');
  await phone.isHome();
});

story('the first screen says in her language why nothing opens', async (phone, another) => {
  await phone.isAtSignIn();
  const context = phone.page.context();
  // A page in the same browser context shares its storage with the first, which makes it a second
  // window of the same app.
  const second = new Phone(await context.newPage(), phone.server, context);
  await second.start();
  await second.see('The app is already open in another window. Close that window and try again.');
  await second.shot('second-window');
  await context.setOffline(true);
  await second.press('Try again');
  await second.see('No Internet connection. Make sure that Wi-Fi or mobile data is turned on,then try again');
  await context.setOffline(false);
  // The network is back, but the other window would still block this one; both causes have to go
  // before the next try can succeed.
  await phone.page.close();
  await second.press('Try again');
  await second.isAtSignIn();

  const full = await another();
  const { origin } = new URL(full.server.url);
  const browser = await full.page.context().newCDPSession(full.page);
  // Leaves the app first, so that it does not use the storage while that is cleared. The quota of
  // 3 million bytes is set before the start, so the app meets it from the beginning.
  await full.page.goto('about:blank');
  await browser.send('Storage.clearDataForOrigin', { origin, storageTypes: 'all' });
  await browser.send('Storage.overrideQuotaForOrigin', { origin, quotaSize: 3e6 });
  await full.start();
  await full.see('The phone has no space left. Delete some photos or videos and try again.');
  await full.shot('full-disk');
  await full.page.close();
  // The database's worker also tells the browser.
  for (const error of full.errors.splice(0)) assert.match(error, /^QuotaExceededError/);

  // As in a browser whose files only the page can write.
  const old = await another();
  await old.isAtSignIn();
  // Fetches the real worker script and puts one line before it, so the method is already gone when
  // the script's own code runs.
  await old.page.route(/worker/, async (route) => {
    const response = await route.fetch();
    const lack = 'delete FileSystemFileHandle.prototype.createSyncAccessHandle;';
    await route.fulfill({ response, body: lack + (await response.text()) });
  });
  await old.start();
  await old.see(
    'This browser cannot keep the data of the app. Open the app in Chrome, Edge or Firefox, and not in a private window.',
  );
  await old.shot('no-database');
  // This message stands alone, with no button to try again and no note of a stopped download.
  assert.equal(await old.page.getByRole('button').count(), 0);
  assert.equal(await old.page.getByText(old.say('Download stopped')).count(), 0);
});

story(
  'on a slow line a supervisor sees what comes, and goes home without the list that does not',
  async (phone) => {
    const message = 'यह सूची अभी नहीं मिल सकती।';
    const body = { status: 500, message };
    await phone.other().demo('faults', { method: 'getEcListById', kind: 'reply', times: 99, body });
    const lost = { kind: 'reply', httpStatus: 504, body: 'Gateway timeout' };
    await phone.other().demo('faults', { method: 'getProfileById', ...lost });
    await phone.tryToSignIn('51000001');
    await phone.answer('OTP Notification');
    // Set after the sign-in has begun, so the half second is added to requests from here on. A
    // request may still be held when its page goes away; continuing it then fails, and the catch
    // lets that pass.
    await phone.page.route('**/api/**', async (route) => {
      await new Promise((resolve) => setTimeout(resolve, 500));
      await route.continue().catch(() => undefined);
    });
    await phone.type('Enter OTP', '123456');
    await phone.press('Verify OTP');
    await phone.see('Your records come onto this phone. Then you can work without internet.');
    await phone.shot('slow-download');
    assert.equal(await phone.page.locator('[aria-modal=true]').count(), 0);

    // The back key puts the app away. Opened again, it goes on.
    await phone.page.goBack();
    await phone.page.waitForURL('about:blank');
    await phone.start();

    await phone.see(message);
    await phone.shot('slow-download-stopped');
    await phone.press('Go on without it');
    await phone.isHome();
  },
);

story(
  'where another phone takes her session during the download, she signs in anew from there',
  async (phone) => {
    const supervisor = '51000001';
    await phone.tryToSignIn(supervisor);
    await phone.answer('OTP Notification');
    await phone.type('Enter OTP', '123456');
    await phone.page.route(/getProfileById/, async (route) => {
      // The reply is fetched while her session still holds, and handed over only after the other
      // phone has signed in. The download thus goes on with a good reply and loses the session in
      // the middle.
      const reply = await route.fetch();
      await phone.other().signIn(supervisor);
      await route.fulfill({ response: reply });
    });
    await phone.press('Verify OTP');
    await phone.answer('Please sign in again', 'Later');
    await phone.shot('download-signed-out');
    // Without this the new sign-in would run into the same route, and the other phone would take
    // the session again.
    await phone.page.unrouteAll();
    await phone.press('Sign in');
    await phone.tryToSignIn(supervisor);
    await phone.answer('Click on ok to re-login.');
    await phone.signIn(supervisor);
  },
);

story(
  'who has no records yet is home without an alarm, however the server says so',
  async (phone, another) => {
    await phone.other().demo('faults', { method: '*', kind: 'none' });
    await phone.tryToSignIn('61000004');
    // Collects the text of polite live regions whenever the page changes. The list is made at the
    // first find, so undefined at the end means that none was seen on the way home.
    await phone.page.evaluate(`new MutationObserver(() => {
    for (const { textContent } of document.querySelectorAll('[aria-live=polite]')) (window.said ??= []).push(textContent);
  }).observe(document.body, { childList: true, subtree: true })`);
    await phone.isHome();
    await phone.see('Lata Sahu');
    await phone.shot('home-of-none');
    assert.equal(await phone.page.evaluate('window.said'), undefined);

    const supervisor = await another();
    // The same lack of records, now told by status 404 and a page of HTML, must lead home as well.
    await phone
      .other()
      .demo('faults', { method: '*', kind: 'none', httpStatus: 404, body: '<h1>Not Found</h1>' });
    await supervisor.signIn('53000001');
    await supervisor.shot('home-of-none-supervisor');

    // Her villages are never "none": she reads that they are missing, and the next start brings them.
    await phone.other().demo('faults', { method: 'getAllHscGpByVillageIds', kind: 'refuse', times: 2 });
    const third = await another();
    await third.tryToSignIn('61000002');
    // The sentence is translated first, with its placeholder, and the translated name of the list
    // is then put in.
    await third.see(third.say('Not downloaded: {{names}}').replace('{{names}}', third.say('Villages')));
    await third.isHome();
    const villages = third.page.waitForResponse((response) =>
      response.url().includes('getAllHscGpByVillageIds'),
    );
    await third.start();
    await villages;
  },
);

story('a download that was cut short goes on once there is a network again', async (phone) => {
  // A second for each request leaves time to cut the network while the download is still running.
  await phone.page.route('**/api/**', async (route) => {
    await new Promise((resolve) => setTimeout(resolve, 1000));
    await route.continue().catch(() => undefined);
  });
  await phone.tryToSignIn('61000001');
  const note = 'Your records come onto this phone. Then you can work without internet.';
  await phone.see(note);
  await phone.goOffline();
  await phone.start();
  await phone.isHome();
  await phone.goOnline();
  // Nothing is pressed here: the return of the network alone must bring the download back and then
  // lead home.
  await phone.see(note);
  await phone.isHome();

  // Also that of one who takes over a phone whose last user has not signed out.
  await phone.other().signIn('61000001');
  await phone.start();
  await phone.answer('Please sign in again', 'Sign in');
  await phone.tryToSignIn('61000002');
  await phone.see(note);
  await phone.goOffline();
  await phone.start();
  await phone.isHome();
  await phone.goOnline();
  await phone.see(note);
  await phone.isHome();
});
