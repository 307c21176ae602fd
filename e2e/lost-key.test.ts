import { story } from './harness';

// A browser's database has no key, so its opening is made to fail as the phone's would.
story('a worker whose phone has lost its key is told what is lost, and is asked first', async (phone) => {
  await phone.page.addInitScript(`navigator.locks.request = function (...args) {
    if (!window.hasKey) throw new Error('the key of the database is lost');
    return LockManager.prototype.request.apply(this, args);
  }`);
  await phone.start();
  await phone.see('चाबी खो गई');
  await phone.shot('lost-key');
  await phone.press('Begin without the old data');
  await phone.see('दोबारा भरना होगा');
  await phone.shot('lost-key-question');
  await phone.answer('दोबारा भरना होगा', 'Cancel');

  // The key store has recovered.
  await phone.page.evaluate('window.hasKey = true');
  await phone.press('Try again');
  await phone.tryToSignIn('61000001');
  await phone.isHome();
});
