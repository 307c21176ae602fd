import assert from 'node:assert/strict';
import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import { after, before, test } from 'node:test';

import { chromium, type Browser } from 'playwright-core';

import { phone as demoPhone } from '../demo-server/phone';
import { startDemoServer, type DemoServer } from '../demo-server/server';

import { app, Phone } from './phone';

export type { Phone };

let server: DemoServer;
let browser: Browser;
before(async () => {
  [server, browser] = await Promise.all([
    startDemoServer({ port: 0, app }),
    chromium.launch({ executablePath: process.env.KORVEL_BROWSER }),
  ]);
});
after(() => Promise.all([browser.close(), server.close()]));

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
    const another = async () => {
      const context = await browser.newContext({
        viewport: { width: 360, height: 640 },
        reducedMotion: 'reduce',
      });
      const phone = new Phone(await context.newPage(), server, context);
      phones.push(phone);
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
        await page.screenshot({ path: `${path}${place ? `-${place + 1}` : ''}.png` }).catch(() => undefined);
      }
      throw error;
    } finally {
      for (const { page } of phones) await page.context().close();
    }
  });
}
