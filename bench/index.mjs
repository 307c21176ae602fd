// Prints what the app's own layers cost, as ratios measured in one run: in Node.js, then in a browser.
// `npm run bench -- start letters` measures only those: the names stand in `measurements`.
import { spawn } from 'node:child_process';
import { once } from 'node:events';

import { chromium } from 'playwright-core';

import { startDemoServer } from '../demo-server/server';
import { ensureBrowser, ensureBuild, root, tool } from '../scripts/ground.mjs';
import { newFolder, removeFolder } from '../testing/folders';

import { measureFullPhone } from './fullPhone';
import { measureLetters } from './letters';
import { countsDrawing } from './measure';
import { compareGridWithForm, measureScreens } from './screens';
import { measureStart } from './start';
import { compareStoreWithDriver } from './store';
import { measureVaccineGrid } from './vaccines';

const port = 4410;

async function print(title, lines) {
  console.log(title);
  for await (const line of lines) console.log(`  ${line}`);
}

let bundler;
let bundling;

async function startBundler() {
  bundler = spawn('node', [tool('expo'), 'start', '--offline', '--port', String(port)], {
    cwd: root,
    env: { ...process.env, CI: '1', EXPO_NO_TYPESCRIPT_SETUP: '1' },
    stdio: ['ignore', 'pipe', 'ignore'],
  });
  while (!String(await once(bundler.stdout, 'data')).includes('Waiting on'));
}

async function built() {
  const { ok, output } = await ensureBuild();
  if (!ok) throw new Error(output);
}

/** Opens a page that runs one of the modules in this folder, bundled as the app is. */
const openPage =
  (entry) =>
  async (browser, query = '') => {
    await (bundling ??= startBundler());
    const page = await browser.newPage();
    await countsDrawing(page);
    page.on('pageerror', (error) => console.error(error));
    const script = `/bench/${entry}.bundle?platform=web&dev=false&minify=true&lazy=true`;
    await page.route('**/bench?*', (route) =>
      route.fulfill({
        contentType: 'text/html',
        // Without these headers the browser does not let SQLite share memory with its worker.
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

const executablePath = await ensureBrowser();
if (!executablePath) process.exit(1);
const browser = await chromium.launch({
  executablePath,
  // These pages have no server of their own, so the browser would block their requests to the demo server.
  args: ['--no-sandbox', '--js-flags=--expose-gc', '--disable-features=LocalNetworkAccessChecks'],
});

async function measureLayers() {
  process.env.SQLITE_FOLDER = newFolder();
  await print('Local store, 2,000 records of 1 KB, Node.js', await compareStoreWithDriver(9));
  removeFolder(process.env.SQLITE_FOLDER);

  const list = await openPage('records.page')(browser);
  await print(
    'A downloaded list of 2,000 records of 1 KB, browser',
    await list.evaluate(() => window.compareDownloadedList(7)),
  );
  // Only one window can have the store open.
  await list.close();

  const page = await openPage('page')(browser);
  const lines = await page.evaluate(() => window.compareStoreWithDriver(5));
  await print('Local store, 2,000 records of 1 KB, browser', lines);

  const server = await startDemoServer({ port: 0 });
  const download = await page.evaluate((url) => window.compareFirstDownload(url, 9), server.url);
  await print('First download from a server that takes 0.1 s to answer, browser', download);
  await server.close();
}

const slowed = 'browser slowed down six times';

const measurements = {
  layers: measureLayers,
  start: async () => print(`The start, ${slowed}`, await measureStart(browser, 15)),
  letters: () =>
    built().then(() => print(`A letter in the longest forms, ${slowed}`, measureLetters(browser))),
  vaccines: () =>
    built().then(async () => print(`Opening, ${slowed}`, [await measureVaccineGrid(browser, 5)])),
  grid: async () =>
    print(
      'A letter in a grid against one in a form, by processor time',
      await compareGridWithForm(browser, openPage('screens.page'), 5),
    ),
  screens: async () =>
    print(`A form or a list alone, ${slowed}`, await measureScreens(browser, openPage('screens.page'))),
  full: () =>
    print('A full phone, 0.3 s a request, browser', measureFullPhone(browser, openPage('fullPhone.page'))),
};

try {
  const all = Object.keys(measurements);
  const asked = process.argv.slice(2);
  if (asked.some((name) => !all.includes(name))) throw new Error(`The measurements are: ${all.join(', ')}`);
  for (const name of asked.length > 0 ? asked : all) await measurements[name]();
} finally {
  await browser.close();
  bundler?.kill();
}
