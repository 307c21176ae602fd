// What a signed-in user waits for each morning: from the start of the app to her first screen.
import type { Browser } from 'playwright-core';

import { startDemoServer } from '../demo-server/server';
import { app, Phone } from '../e2e/phone';

const SLOWER = 6;

export async function measureStart(browser: Browser, rounds: number): Promise<string[]> {
  const server = await startDemoServer({ port: 0, app });
  const context = await browser.newContext({ viewport: { width: 360, height: 640 } });
  const phone = new Phone(await context.newPage(), server, context);
  const sizes: Promise<number>[] = [];
  context.on('requestfinished', (request) => {
    if (!request.url().includes('/api/')) sizes.push(request.sizes().then((size) => size.responseBodySize));
  });
  await phone.start();
  await phone.signIn('61000001');
  context.removeAllListeners('requestfinished');
  const served = (await Promise.all(sizes)).reduce((sum, size) => sum + size, 0);

  const devtools = await context.newCDPSession(phone.page);
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: SLOWER });
  const times: number[] = [];
  for (let round = 0; round < rounds; round += 1) {
    await phone.start();
    await phone.isHome();
    times.push(await phone.page.evaluate(() => performance.now()));
  }
  await context.close();
  await server.close();
  const median = times.sort((a, b) => a - b)[Math.floor(rounds / 2)]!;
  return [
    `start to home        ${median.toFixed(0)} ms (goal: below 3000)`,
    `build as served      ${(served / 1e6).toFixed(1)} MB (goal: about 1)`,
  ];
}
