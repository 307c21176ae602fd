// What a signed-in user waits for each morning: from the start of the app to her first screen.
import { readdirSync, readFileSync } from 'node:fs';
import { SourceMap, type SourceMapping } from 'node:module';
import { join, resolve } from 'node:path';

import type { Browser } from 'playwright-core';

import { run, tool } from '../scripts/ground.mjs';

import { beside, downloaded, median, ms, newPhone, processorClock, slowDown } from './measure';

declare global {
  interface Window {
    /** When home was painted, and the modules that had run by then, by their places in the bundle. */
    home: Promise<{ time: number; modules: number[] }>;
  }
}

async function build(name: string, config: string): Promise<string> {
  const folder = resolve('.cache', 'bench', name);
  const { ok, output } = await run(
    'node',
    [tool('expo'), 'export', '--platform', 'web', '--source-maps', '--output-dir', folder],
    { env: { CI: '1', EXPO_OVERRIDE_METRO_CONFIG: resolve(config) } },
  );
  if (!ok) throw new Error(output);
  return folder;
}

/** The file of each module of a build, in the order of the bundle. Data, as pictures and texts, has none. */
function filesIn(app: string): string[] {
  const scripts = join(app, '_expo', 'static', 'js', 'web');
  const bundle = join(
    scripts,
    readdirSync(scripts).find((name) => /^index-\w+\.js$/.test(name))!,
  );
  const map = new SourceMap(JSON.parse(readFileSync(`${bundle}.map`, 'utf8')));
  return readFileSync(bundle, 'utf8')
    .split('\n')
    .flatMap((code, line) => {
      if (!code.startsWith('__d(')) return [];
      const { generatedLine, originalSource } = map.findEntry(line, code.length / 2) as SourceMapping;
      return (generatedLine === line && originalSource) || '';
    });
}

// The page takes its own time: a question from outside comes late, and would add the same to both sides.
const watchStart = (menu: string) => `{
  const modules = [];
  let define, count = 0;
  Object.defineProperty(window, '__d', {
    set: (given) => (define = given),
    get: () => (code, ...rest) => {
      const place = count++;
      define((...needs) => (modules.push(place), code(...needs)), ...rest);
    },
  });
  window.home = new Promise((shown) => {
    const watch = new MutationObserver(() => {
      if (!document.querySelector('[role=button][aria-label="${menu}"]')) return;
      watch.disconnect();
      requestAnimationFrame(() => {
        const painted = new MessageChannel();
        painted.port1.onmessage = () => shown({ time: performance.now(), modules: [...modules] });
        painted.port2.postMessage(null);
      });
    });
    watch.observe(document, { childList: true, subtree: true });
  });
}`;

async function signedIn(browser: Browser, app: string) {
  const { phone, close } = await newPhone(browser, app);
  const { page, server } = phone;
  const context = page.context();
  const sizes: Promise<number>[] = [];
  context.on('requestfinished', (request) => {
    if (!request.url().includes('/api/')) sizes.push(request.sizes().then((size) => size.responseBodySize));
  });
  await phone.start();
  await phone.signIn('61000001');
  context.removeAllListeners('requestfinished');
  const served = (await Promise.all(sizes)).reduce((sum, size) => sum + size, 0);
  await downloaded(phone);
  await page.addInitScript(watchStart(phone.say('Menu')));
  const files = filesIn(app);
  // The processor's clock begins anew with each page.
  const clock = await processorClock(page);

  return {
    served,
    async start(slower?: number) {
      // The end of the last run is no part of this one.
      await page.goto(`${server.url}/metadata.json`);
      await slowDown(page, slower);
      await phone.start();
      const { time, modules } = await page.evaluate(() => window.home);
      const work = (await clock()).all;
      await slowDown(page, 1);
      await page.waitForTimeout(500);
      return { time, work, files: modules.map((place) => files[place]!) };
    },
    close,
  };
}

export async function measureStart(browser: Browser, rounds: number): Promise<string[]> {
  const all = await signedIn(browser, await build('all', 'metro.config.js'));
  const two = await signedIn(browser, await build('two', 'bench/twoFeatures.config.js'));
  const starts = new Map(
    [all, two].map((app) => [app, [] as { time: number; work: number; files: string[] }[]]),
  );
  // The browser keeps a script compiled only after its second run.
  for (const app of [all, two, all, two]) await app.start(1);
  for (let round = 0; round < rounds; round += 1) {
    for (const app of round % 2 ? [two, all] : [all, two]) starts.get(app)!.push(await app.start());
  }
  await Promise.all([all.close(), two.close()]);

  const [whole, first] = [...starts.values()].map((made) => {
    const { files } = made.at(-1)!;
    const ofFeatures = files.filter((file) => /src\/features\/.+\/(?!index\.ts)/.test(file));
    return {
      time: median(made.map(({ time }) => time)),
      work: median(made.map(({ work }) => work)),
      modules: `${files.length} modules run, ${ofFeatures.length} of them a feature's code`,
    };
  });
  return [
    beside('start to home', `${ms(whole!.time)}, ${whole!.modules}`, 'below 3000 ms, and none'),
    beside('with two features', `${ms(first!.time)}, ${first!.modules}`),
    beside('all features to two', (whole!.time / first!.time).toFixed(2), 'at most 1.2'),
    beside(
      'the same by processor time',
      `${(whole!.work / first!.work).toFixed(2)}: ${ms(whole!.work)} to ${ms(first!.work)}`,
    ),
    beside('build as served', `${(all.served / 1e6).toFixed(1)} MB`, 'about 1'),
  ];
}
