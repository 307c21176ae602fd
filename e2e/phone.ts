import { existsSync, readFileSync, statSync } from 'node:fs';
import { extname, join, resolve } from 'node:path';

import type { BrowserContext, Locator, Page, Request } from 'playwright-core';

import { isWorker } from '@/records/chain';

import { phone as demoPhone } from '../demo-server/phone';
import type { DemoServer } from '../demo-server/server';
import { oneTimePassword, password as firstPassword, users } from '../demo-server/users';
import { hindi } from '../scripts/hindi';

/** The browser build under test. */
export const app = resolve(process.env.KORVEL_APP ?? 'dist');

// On a busy machine a download takes its time.
const DOWNLOAD = 60_000;

const types: Record<string, string> = {
  '.html': 'text/html',
  '.js': 'text/javascript',
  '.wasm': 'application/wasm',
};

/** Some browsers forget at a restart of the app that they are offline: then a cookie tells it. */
const staysOffline = `if (navigator.onLine && document.cookie.includes('offline=yes')) {
  Object.defineProperty(navigator, 'onLine', { get: () => !document.cookie.includes('offline=yes') });
  addEventListener('back-online', () => dispatchEvent(new Event('online')));
}`;

/**
 * A phone with the app on it, as its user sees it. Wordings are given in English, as in the code; the phone
 * finds them in the language that it shows.
 */
export class Phone {
  language: 'hi' | 'en' = 'hi';
  readonly errors: string[] = [];
  private captchaId = '';
  private captchaRequest?: Request;
  /** The requests of the app that are under way. */
  private readonly underWay = new Set<Request>();
  private requestedAt = 0;

  constructor(
    readonly page: Page,
    readonly server: DemoServer,
    private readonly context: BrowserContext,
  ) {
    page.setDefaultTimeout(20_000);
    page.on('pageerror', (error) => this.errors.push(error.stack ?? error.message));
    page.on('request', (request) => {
      if (!request.url().includes('/api/')) return;
      this.underWay.add(request);
      this.requestedAt = Date.now();
      if (!request.url().includes('captchaImg')) return;
      this.captchaId = '';
      this.captchaRequest = request;
    });
    page.on('requestfailed', (request) => this.underWay.delete(request));
    // An answer that the app does not read to its end never counts as finished.
    page.on('response', (response) => this.underWay.delete(response.request()));
    page.on('response', async (response) => {
      if (!response.url().includes('captchaImg')) return;
      const reply = await response.json().catch(() => undefined);
      // The server still takes the one before it, but not for this picture.
      if (response.request() === this.captchaRequest) this.captchaId = reply?.data?.captchaId ?? '';
    });
  }

  say(wording: string): string {
    return this.language === 'hi' ? (hindi[wording] ?? wording) : wording;
  }

  /** Keeps a picture of the screen in the folder that KORVEL_SHOTS names, for a person to look at. */
  async shot(name: string): Promise<void> {
    const folder = process.env.KORVEL_SHOTS;
    if (!folder) return;
    // Lists and long forms draw their last rows a moment after their first.
    await this.page.waitForTimeout(200);
    await this.page.screenshot({ path: join(folder, `${name}.png`) });
  }

  /** Waits until a text is on the screen. The screen under it may hold the same text. */
  async see(wording: string): Promise<void> {
    await this.page.getByText(this.say(wording)).filter({ visible: true }).first().waitFor();
  }

  /** Waits until the open form has all that it asks the server for: before, it can be neither saved nor approved. */
  async allHasCome(): Promise<void> {
    await this.page
      .getByText(this.say('Loading from the server…'))
      .filter({ visible: true })
      .first()
      .waitFor({ state: 'hidden' });
  }

  /** Presses the button of this name that lies in front. */
  async press(wording: string): Promise<void> {
    if (['Save', 'Update', 'Submit'].includes(wording)) await this.allHasCome();
    await this.page
      .getByRole('button', { name: this.say(wording), exact: true })
      .last()
      .click();
  }

  /** Reads an alert, and presses one of its buttons: those that every alert has are in English. */
  async answer(message: string, button = 'OK'): Promise<void> {
    // A notice on the screen is an alert, too, and may say the same.
    const alert = this.page
      .getByRole('alert')
      .filter({ hasText: this.say(message) })
      .filter({ has: this.page.getByRole('button') });
    await this.close(
      alert.getByRole('button', { name: this.say(button) }).or(alert.getByRole('button', { name: button })),
    );
  }

  /** Presses a button, and waits until this very one is gone: the next alert may say the same. */
  async close(button: Locator): Promise<void> {
    const pressed = await button.elementHandle();
    await button.click();
    await pressed!.waitForElementState('hidden');
  }

  async type(field: string, text: string): Promise<void> {
    // While the app is busy, nobody can reach its fields.
    await this.page.locator('[aria-modal=true] [role=progressbar]').first().waitFor({ state: 'hidden' });
    await this.page.getByLabel(this.say(field), { exact: true }).fill(text);
  }

  /** Picks an entry of a field's list, the first unless told. */
  async pick(field: string, entry = ''): Promise<void> {
    await this.page.getByRole('combobox', { name: this.say(field) }).click();
    await this.page
      .locator('[aria-modal=true] [role=radio]')
      .filter({ hasText: this.say(entry) })
      .first()
      .click();
  }

  /** Answers a question that has its answers under it. */
  async choose(question: string, answer: string): Promise<void> {
    const answers = this.page.getByRole('radiogroup', { name: this.say(question) });
    await answers.getByRole('radio', { name: this.say(answer), exact: true }).click();
  }

  /** Opens the entry of a list that shows this text. */
  async open(wording: string): Promise<void> {
    await this.page
      .getByRole('button')
      .filter({ hasText: this.say(wording) })
      .last()
      .click();
  }

  /** Whether a file of the database passes this test of its `content`. */
  private fileWith(test: string): Promise<boolean> {
    return this.page.evaluate(`navigator.storage.getDirectory().then(async function holds(entry) {
      if (entry.kind === 'file') {
        const content = await entry.getFile().then((file) => file.text()).catch(() => '');
        return ${test};
      }
      for await (const inner of entry.values()) if (await holds(inner)) return true;
      return false;
    })`);
  }

  /** Whether the database's files hold one of these texts, in a row or in what a deleted one left behind. */
  filesHoldOneOf(texts: readonly string[]): Promise<boolean> {
    return this.fileWith(`${JSON.stringify(texts)}.some((text) => content.includes(text))`);
  }

  /** Waits until a draft with this text has reached the database's files. */
  async hasDraft(text: string): Promise<void> {
    const wanted = JSON.stringify(text);
    const end = Date.now() + DOWNLOAD;
    const isIn = `content.split('@draft/').slice(1).some((rest) => rest.split('\\0')[0].includes(${wanted}))`;
    while (!(await this.fileWith(isIn))) {
      if (Date.now() > end) throw new Error(`No draft holds "${text}"`);
      await this.page.waitForTimeout(200);
    }
  }

  /** Opens the app, on a new phone or on one that knows it. */
  async start(): Promise<void> {
    this.language = 'hi';
    await this.page.goto(this.server.url);
  }

  async openMenu(): Promise<void> {
    await this.press('Menu');
  }

  /** From home to a screen that no tile opens, through the index of the development build. */
  async openScreen(name: string): Promise<void> {
    await this.openMenu();
    await this.press('All screens');
    await this.type('Search', name);
    await this.press(name);
  }

  async switchLanguage(): Promise<void> {
    await this.openMenu();
    await this.press('भाषा / Language');
    this.language = this.language === 'hi' ? 'en' : 'hi';
  }

  /** Fills the sign-in and sends it, reading the captcha from its picture unless told another. */
  async tryToSignIn(userCode: string, password = firstPassword, captcha?: string): Promise<void> {
    await this.isAtSignIn();
    await this.type('Enter User Id', userCode);
    await this.type('Enter Password', password);
    if (await this.page.evaluate(() => navigator.onLine)) {
      await this.page.getByLabel(this.say('Captcha code'), { exact: true }).waitFor();
      const read = () => this.other().demo(`captcha?id=${this.captchaId}`);
      let { answer } = await read();
      // On a busy machine its picture is on the screen before its number is known here.
      for (let tries = 0; typeof answer !== 'string' && tries < 50; tries += 1) {
        await this.page.waitForTimeout(100);
        ({ answer } = await read());
      }
      await this.type('Enter Captcha code', captcha ?? answer);
    }
    await this.press('SIGN IN');
  }

  /** Another phone, which talks to the same server without the app. */
  other() {
    return demoPhone(this.server.url);
  }

  /** Waits until the app asks the server for nothing more, as it does for a while behind home. */
  async isQuiet(): Promise<void> {
    const end = Date.now() + DOWNLOAD;
    while (this.underWay.size > 0 || Date.now() - this.requestedAt < 1000) {
      if (Date.now() > end) throw new Error('The app does not stop asking the server');
      await this.page.waitForTimeout(100);
    }
  }

  /** Signs her in on another phone: it is what she does next on this one that finds her session ended. */
  async signInElsewhere(userCode: string): Promise<void> {
    await this.isQuiet();
    await this.other().signIn(userCode);
  }

  /** All the way from the sign-in to home. */
  async signIn(userCode: string, password?: string): Promise<void> {
    await this.tryToSignIn(userCode, password);
    const user = users.find((one) => one.userCode === userCode);
    if (user && !isWorker(user.roleId) && (await this.page.evaluate(() => navigator.onLine))) {
      await this.answer('OTP Notification');
      await this.type('Enter OTP', oneTimePassword);
      await this.press('Verify OTP');
    }
    await this.isHome();
  }

  async isAtSignIn(): Promise<void> {
    await this.page.getByLabel(this.say('Enter User Id'), { exact: true }).waitFor({ timeout: DOWNLOAD });
  }

  async isHome(): Promise<void> {
    await this.page
      .getByRole('button', { name: this.say('Menu'), exact: true })
      .waitFor({ timeout: DOWNLOAD });
  }

  async goOffline(): Promise<void> {
    await this.context.addCookies([{ name: 'offline', value: 'yes', url: this.server.url }]);
    await this.context.addInitScript(staysOffline);
    await this.context.setOffline(true);
    // Offline, the app itself still opens, as on a phone where it is installed: only the server is out of reach.
    await this.context.route(
      (url) => url.origin === this.server.url && !url.pathname.startsWith('/api'),
      (route) => {
        const wanted = join(app, new URL(route.request().url()).pathname);
        const file = existsSync(wanted) && statSync(wanted).isFile() ? wanted : join(app, 'index.html');
        return route.fulfill({
          body: readFileSync(file),
          contentType: types[extname(file)] ?? 'application/octet-stream',
          headers: {
            'Cross-Origin-Opener-Policy': 'same-origin',
            'Cross-Origin-Embedder-Policy': 'credentialless',
          },
        });
      },
    );
  }

  async goOnline(): Promise<void> {
    await this.context.unrouteAll();
    await this.context.clearCookies({ name: 'offline' });
    await this.context.setOffline(false);
    await this.page.evaluate(() => window.dispatchEvent(new Event('back-online')));
  }
}
