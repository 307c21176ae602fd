/*
 * Checks the home screen and what is reached from it: the tiles of each role, notifications,
 * events and the change of password. The stories prepare or confirm the server's side through
 * phone.other(), by a planted reply, a message or a second sign-in. Several cut the network and
 * start the app again, so that only what the phone has kept can make them pass.
 */
import assert from 'node:assert/strict';

import { story } from './harness';

const worker = '61000001';
const supervisor = '51000001';

/** For one user of each tile list: tiles that she must see, and tiles that she must not. */
const homes: [role: string, userCode: string, has: string[], lacks: string[]][] = [
  ['a rural worker', worker, ['Child Vaccination', 'Incentives Registration Form'], ['Locked User']],
  ['an urban worker', '62000001', ['Child Vaccination'], ['Incentives Registration Form']],
  ['a Korvel Sathi', supervisor, ['Approval', 'Family Registration'], ['Child Vaccination']],
  ['a block supervisor', '41000001', ['Approval', 'Locked User'], ['Family Registration']],
  ['an ANM', '81000001', ['View Profile'], ['Family Registration', 'Approval']],
];

story('each role finds her own tiles at home', async (phone) => {
  const tile = (title: string) => phone.page.getByRole('button', { name: phone.say(title), exact: true });
  for (const [role, userCode, has, lacks] of homes) {
    await phone.signIn(userCode);
    // The tiles that must be there are awaited first. The count of the others does not wait and
    // would be 0 on a home screen that is not drawn yet.
    for (const title of has) await tile(title).waitFor();
    for (const title of lacks) assert.equal(await tile(title).count(), 0, `${title} of ${role}`);
    await phone.openMenu();
    await phone.press('Sign-out');
    await phone.answer('Are you sure.You want to Sign-out?', 'Confirm');
  }
});

story('a tile follows the meetings that were never entered, also without network', async (phone) => {
  // The reply is planted before the sign-in, so that the first request for the flag already meets
  // it.
  await phone.other().demo('faults', {
    method: 'getPLABacklogFlag',
    kind: 'reply',
    times: 9,
    body: { status: 'OK', data: { isBackLog: true } },
  });
  await phone.signIn(worker);
  await phone.see('Backlog PLA Registration');
  await phone.goOffline();
  await phone.start();
  await phone.see('Backlog PLA Registration');
  await phone.press('Grievance');
  await phone.press('Raise New Grievance');
  await phone.see('Raise a Grievance');
});

story('a notification rings, is read, is there without network, and goes', async (phone) => {
  // Screens underneath have a bell too: take the topmost.
  const bell = phone.page.getByLabel(phone.say('Notifications')).last();
  // An exact match keeps a 1 from being found in 10 or 12.
  const rings = (count: number) => bell.getByText(String(count), { exact: true }).waitFor();
  await phone.signIn(worker);
  await rings(1);

  const other = phone.other();
  await other.signIn(supervisor);
  // The message is addressed to a token, not to a user code, so the worker's phone has to be
  // signed in before the token is fetched.
  const { fcmToken } = (await other.call('user.getFcmToken', { query: { userId: 1 } })).data;
  const message = { title: 'Meeting', body: 'कल सुबह 10 बजे बैठक है', tokenList: [fcmToken] };
  await other.call('user.sendNotification', { body: message });
  await rings(2);

  await bell.click();
  await phone.page.getByText(message.body).click();
  // Reading one of the two messages takes the count from 2 back to 1.
  await rings(1);

  await phone.goOffline();
  await phone.start();
  await phone.isHome();
  await bell.click();
  await phone.see(message.body);

  await phone.goOnline();
  await phone.press('Menu');
  await phone.press('Remove this Notification');
  // Detached means gone from the page, not merely hidden.
  await phone.page.getByText(message.body).waitFor({ state: 'detached' });
});

story('events pass by, are found, and open as web pages', async (phone) => {
  await phone.signIn(worker);
  // The click lands near the corner instead of the centre, which Playwright would take by default.
  await phone.page.getByLabel(phone.say('Events'), { exact: true }).click({ position: { x: 5, y: 5 } });
  await phone.see('Events List');
  // The search ignores case: the event is titled with a capital letter.
  await phone.type('Search', 'immunisation');
  assert.equal(await phone.page.getByText('Cluster meeting').count(), 0);
  // The event opens in a new page, which a route set on phone.page would not cover. The route
  // belongs to the context for that reason, and nothing is loaded from the web.
  await phone.page.context().route('https://example.org/**', (route) => route.fulfill({ body: '' }));
  // The popup is awaited from before the click, or it could open unnoticed.
  const opened = phone.page.waitForEvent('popup');
  await phone.page.getByText('Immunisation week').click();
  assert.equal((await opened).url(), 'https://example.org/events');
});

story('a new password whose answer was lost may hold already, and she is told so', async (phone) => {
  await phone.signIn(supervisor);
  await phone.openMenu();
  await phone.press('Change Password');
  await phone.type('Old Password', 'demo1234');
  await phone.type('New Password', 'naya-5678');
  await phone.page.route('**/saveResetPassword*', async (route) => {
    // The request does reach the server and changes the password; only its answer is thrown away
    // and replaced by a 504. Without this fetch the old password would still hold.
    await route.fetch();
    await route.fulfill({ status: 504, contentType: 'application/json', body: '{"status":504}' });
  });
  await phone.press('Submit');
  const mayHold =
    'The server did not answer. Your new password may hold already: try it at the next sign-in, and the old one if it fails.';
  await phone.see(mayHold);
  await phone.shot('password-unanswered');
  await phone.answer(mayHold);
  // Signing in elsewhere with the new password proves that the change took effect despite the
  // error.
  await phone.other().signIn(supervisor, 'naya-5678');
});

story('a new password opens the app from then on, also without network', async (phone) => {
  await phone.signIn(supervisor);
  await phone.openMenu();
  await phone.press('Change Password');
  await phone.press('Submit');
  await phone.see('Please Enter New Password');
  await phone.type('Old Password', 'wrong');
  await phone.type('New Password', 'naya-5678');
  await phone.press('Submit');
  await phone.answer('पुराना पासवर्ड गलत है।');
  // Only the old password is typed again: the new one must have stayed in its field after the
  // refusal.
  await phone.type('Old Password', 'demo1234');
  await phone.press('Submit');
  await phone.answer('पासवर्ड बदल गया');

  await phone.other().signIn(supervisor, 'naya-5678');
  await phone.start();
  await phone.answer('Please sign in again', 'Sign in');
  await phone.goOffline();
  // Without a network the phone itself must refuse the old password and accept the new one, so the
  // change has to have reached what it keeps for offline sign-in.
  await phone.tryToSignIn(supervisor);
  await phone.answer('Invalid Login Details');
  await phone.signIn(supervisor, 'naya-5678');
});
