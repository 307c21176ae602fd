import assert from 'node:assert/strict';
import { mkdirSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { after, before, test } from 'node:test';

import { chromium, type BrowserContext } from 'playwright-core';

import { phone as demoPhone } from '../demo-server/phone';
import { startDemoServer, type DemoServer } from '../demo-server/server';

import { app, Phone } from './phone';

export type { Phone };

let server: DemoServer;
before(async () => {
  server = await startDemoServer({ port: 0, app });
});
after(() => server.close());

// Each phone's browser lives for a minute: optimising code costs more than it saves, and so does a further process.
// Without that process, Chromium's software rasteriser sets an environment variable while other threads read theirs,
// and the browser now and then crashes at its start: nothing here needs it.
const thrifty = [
  '--js-flags=--no-opt --no-maglev --liftoff-only',
  '--disable-gpu',
  '--in-process-gpu',
  '--disable-software-rasterizer',
  '--enable-features=NetworkServiceInProcess2',
];

// Sheets and the drawer are in their place at once, and spinners stand still. Their events are still sent.
const stillness = `{
  const sheet = new CSSStyleSheet();
  sheet.replaceSync(\`* {
    animation-duration: 1ms !important;
    animation-iteration-count: 1 !important;
  }
  [style*='transition'] { transition-duration: 1ms !important }\`);
  document.adoptedStyleSheets = [sheet];
}`;

// After a sheet has closed, a browser goes back to the button that opened it, and scrolls there. On a busy machine that
// comes in the middle of the next press, and moves its button away from under it. A phone does not do so.
const steadiness = `{
  let isPressed = false;
  addEventListener('pointerdown', () => (isPressed = true), true);
  addEventListener('mouseup', () => (isPressed = false), true);
  const { focus } = HTMLElement.prototype;
  HTMLElement.prototype.focus = function (options) {
    focus.call(this, isPressed ? { preventScroll: true } : options);
  };
}`;

/** A browser with files of its own. In a private window each write of the database costs far more. */
async function browserIn(folder: string): Promise<BrowserContext> {
  const start = () =>
    chromium.launchPersistentContext(mkdtempSync(join(folder, 'phone-')), {
      executablePath: process.env.KORVEL_BROWSER,
      args: thrifty,
      viewport: { width: 360, height: 640 },
      reducedMotion: 'reduce',
    });
  // Chromium itself sometimes crashes while it starts on a busy machine, before it has seen the app.
  const context = await start().catch(start);
  await context.addInitScript(stillness);
  await context.addInitScript(steadiness);
  // Kept only if the story fails. Pictures of every step would cost half as much time again.
  await context.tracing.start({ snapshots: true, sources: true });
  return context;
}

/**
 * One story of a user with a new phone, and a server that nobody has used yet. Where more people take part,
 * `another` gives each a phone of her own.
 */
export function story(
  name: string,
  tell: (phone: Phone, another: () => Promise<Phone>) => Promise<void>,
): void {
  test(name, async () => {
    await demoPhone(server.url).demo('reset', {});
    const phones: Phone[] = [];
    const folder = mkdtempSync(join(tmpdir(), 'korvel-phones-'));
    const another = async () => {
      const context = await browserIn(folder);
      const phone = new Phone(context.pages()[0]!, server, context);
      phones.push(phone);
      // The app takes no press just after something has come up. The browser would try again, and scroll tables for it:
      // a list that scrolls loses the press.
      const { page } = phone;
      await page.addLocatorHandler(page.getByTestId('second-tap').first(), async () => {});
      await phone.start();
      return phone;
    };
    try {
      await tell(await another(), another);
      assert.deepEqual(
        phones.flatMap(({ errors }) => errors),
        [],
      );
    } catch (error) {
      mkdirSync('test-results', { recursive: true });
      const path = join('test-results', name.replace(/\W+/g, '-'));
      for (const [place, { page }] of phones.entries()) {
        const file = `${path}${place ? `-${place + 1}` : ''}`;
        await page.screenshot({ path: `${file}.png` }).catch(() => undefined);
        await page
          .context()
          .tracing.stop({ path: `${file}.zip` })
          .catch(() => undefined);
      }
      throw error;
    } finally {
      await Promise.all(phones.map(({ page }) => page.context().close()));
      rmSync(folder, { recursive: true, force: true, maxRetries: 3 });
    }
  });
}
