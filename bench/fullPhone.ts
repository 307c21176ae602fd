// What a full phone costs. The counts of statements, rows and requests do not depend on the machine; the times do.
import type { Browser, Page } from 'playwright-core';

import type { Cost } from './fullPhone.page';
import { slowDown } from './measure';
import type { OpenPage } from './screens';

const DELAY = 300;

const line = (what: string, { ms, statements, rows, requests }: Cost, goal: string) =>
  `${what.padEnd(36)}${ms.toFixed(0)} ms, ${statements} statements, ${rows} rows, ${requests} requests (${goal})`;

export async function* measureFullPhone(browser: Browser, open: OpenPage): AsyncGenerator<string> {
  const phone = async (families?: number): Promise<Page> => {
    const page = await open(browser, '');
    await page.setViewportSize({ width: 360, height: 640 });
    await page.addStyleTag({
      content: 'html, body, #root { display: flex; flex: 1; height: 100%; margin: 0 }',
    });
    if (families) await page.evaluate((count) => window.fullPhone.fill(count), families);
    return page;
  };

  for (const families of [200, 1000, 5000]) {
    const page = await phone(families);
    // A user has seen home before, so the code that draws is warm.
    await page.evaluate(() => window.fullPhone.firstRows());
    await slowDown(page);
    const rows = await page.evaluate(() => window.fullPhone.firstRows());
    yield line(`first rows, ${families} families`, rows, 'slowed six times; goal: below 500 ms');
    const saved = await page.evaluate(() => window.fullPhone.saveVisit());
    yield line(`saving a visit, ${families} families`, saved, 'slowed six times; goal: below 500 ms');
    await page.close();
  }

  for (const waiting of [50, 500]) {
    const page = await phone(1000);
    const sync = await page.evaluate(
      ([count, delay]) => window.fullPhone.sync(count!, delay!),
      [waiting, DELAY],
    );
    const each = (count: number) => (count / waiting).toFixed(1);
    const ratio = (sync.ms / (waiting * DELAY)).toFixed(2);
    const note = `${each(sync.statements)} statements and ${each(sync.rows)} rows each; ${ratio} times the bare requests, goal: below 1.3`;
    yield line(`sync of ${waiting} records`, sync, note);
    await page.close();
  }

  const page = await phone();
  const signIn = await page.evaluate((delay) => window.fullPhone.signIn(200, delay), DELAY);
  yield line('sign-in, 20 workers of 200 families', signIn, 'goal: about 35,000 ms');
  await page.close();
}
