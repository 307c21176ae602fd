// Prints what the app's own layers cost, as ratios measured in one run: in Node.js, then in a browser.
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

import { chromium } from 'playwright-core';

import { startDemoServer } from '../demo-server/server';
import { ensureBrowser, ensureBuild, root, tool } from '../scripts/ground.mjs';

import { measureFullPhone } from './fullPhone';
import { measureScreens } from './screens';
import { measureStart } from './start';
import { compareStoreWithDriver } from './store';

const port = 4410;
// `npm run bench -- full` measures only the full phone.
const onlyFull = process.argv.includes('full');

function print(title, lines) {
  console.log(title);
  for (const line of lines) console.log(`  ${line}`);
}

/** Opens a page that runs one of the modules in this folder, bundled as the app is. */
const openPage =
  (entry) =>
  async (browser, query = '') => {
    const page = await browser.newPage();
    page.on('pageerror', (error) => console.error(error));
    const script = `/bench/${entry}.bundle?platform=web&dev=false&minify=true&lazy=true`;
    await page.route('**/bench?*', (route) =>
      route.fulfill({
        contentType: 'text/html',
        // Without them the browser does not let SQLite share memory with its worker.
        headers: {
          'Cross-Origin-Embedder-Policy': 'credentialless',
          'Cross-Origin-Opener-Policy': 'same-origin',
        },
        body: `<!doctype html><meta charset="utf-8"><div id="root"></div><script src="${script}"></script>`,
      }),
    );
    await page.goto(`http://localhost:${port}/bench?${query}`, { timeout: 120_000 });
    return page;
  };

if (!onlyFull) {
  process.env.SQLITE_FOLDER = mkdtempSync(join(tmpdir(), 'bench-'));
  print('Local store, 2,000 records of 1 KB, Node.js', await compareStoreWithDriver(9));
  rmSync(process.env.SQLITE_FOLDER, { recursive: true });
}

const bundler = spawn(tool('expo'), ['start', '--offline', '--port', String(port)], {
  cwd: root,
  env: { ...process.env, CI: '1', EXPO_NO_TYPESCRIPT_SETUP: '1' },
  stdio: ['ignore', 'pipe', 'ignore'],
});
const browser = await chromium.launch({
  executablePath: await ensureBrowser(),
  // These pages have no server of their own, so the browser would block their requests to the demo server.
  args: ['--no-sandbox', '--js-flags=--expose-gc', '--disable-features=LocalNetworkAccessChecks'],
});

async function measureLayers() {
  const list = await openPage('records.page')(browser);
  print(
    'A downloaded list of 2,000 records of 1 KB, browser',
    await list.evaluate(() => window.compareDownloadedList(7)),
  );
  // Two windows cannot have the store open.
  await list.close();

  const page = await openPage('page')(browser);
  const lines = await page.evaluate(() => window.compareStoreWithDriver(5));
  print('Local store, 2,000 records of 1 KB, browser', lines);

  const server = await startDemoServer({ port: 0 });
  const download = await page.evaluate((url) => window.compareFirstDownload(url, 9), server.url);
  print('First download from a server that takes 0.1 s to answer, browser', download);
  await server.close();

  await ensureBuild();
  print('What a user waits for, browser slowed down six times', [
    ...(await measureStart(browser, 7)),
    ...(await measureScreens(browser, openPage('screens.page'))),
  ]);
}

try {
  while (!String(await once(bundler.stdout, 'data')).includes('Waiting on'));
  if (!onlyFull) await measureLayers();
  console.log('A full phone, 0.3 s a request, browser');
  for await (const line of measureFullPhone(browser, openPage('fullPhone.page'))) console.log(`  ${line}`);
} finally {
  await browser.close();
  bundler.kill();
}
