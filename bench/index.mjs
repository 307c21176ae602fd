// Prints what the app's own layers cost, as ratios measured in one run: in Node.js, then in a browser.
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

import { chromium } from 'playwright-core';

import { ensureBrowser, root, tool } from '../scripts/ground.mjs';

import { compareStoreWithDriver } from './store';

const port = 4410;

async function inNode() {
  process.env.SQLITE_FOLDER = mkdtempSync(join(tmpdir(), 'bench-'));
  try {
    return await compareStoreWithDriver(9);
  } finally {
    rmSync(process.env.SQLITE_FOLDER, { recursive: true });
  }
}

async function inBrowser() {
  const bundler = spawn(tool('expo'), ['start', '--offline', '--port', String(port)], {
    cwd: root,
    env: { ...process.env, CI: '1', EXPO_NO_TYPESCRIPT_SETUP: '1' },
    stdio: ['ignore', 'pipe', 'inherit'],
  });
  const browser = await chromium.launch({
    executablePath: await ensureBrowser(),
    args: ['--no-sandbox', '--js-flags=--expose-gc'],
  });
  try {
    while (!String(await once(bundler.stdout, 'data')).includes('Waiting on'));
    const page = await browser.newPage();
    page.on('pageerror', (error) => console.error(error));
    const script = '/bench/page.bundle?platform=web&dev=false&minify=true&lazy=true';
    await page.route('**/bench', (route) =>
      route.fulfill({
        contentType: 'text/html',
        // Without them the browser does not let SQLite share memory with its worker.
        headers: {
          'Cross-Origin-Embedder-Policy': 'credentialless',
          'Cross-Origin-Opener-Policy': 'same-origin',
        },
        body: `<!doctype html><script src="${script}"></script>`,
      }),
    );
    await page.goto(`http://localhost:${port}/bench`, { timeout: 120_000 });
    return await page.evaluate(() => window.compareStoreWithDriver(5));
  } finally {
    await browser.close();
    bundler.kill();
  }
}

for (const [place, measure] of [
  ['Node.js', inNode],
  ['Browser', inBrowser],
]) {
  console.log(`Local store, 2,000 records of 1 KB, ${place}:`);
  for (const line of await measure()) console.log(`  ${line}`);
}
