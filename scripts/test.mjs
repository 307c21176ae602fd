// `npm test`: everything that must hold before a change lands. Steps that do not need one another run side by side.
// With --android the bundle for the phone is made as well, and the Android project is generated and checked.
import { mkdtempSync, readdirSync, rmSync } from 'node:fs';
import { availableParallelism, tmpdir } from 'node:os';
import { join } from 'node:path';

import { ensureBrowser, ensureBuild, ensureInstalled, root, run, tool } from './ground.mjs';

await ensureInstalled();

let passed = 0;
let failed = 0;

async function step(name, work) {
  const started = Date.now();
  const { ok, output, counts } = await work();
  const seconds = ((Date.now() - started) / 1000).toFixed(0);
  passed += counts?.passed ?? (ok ? 1 : 0);
  failed += counts?.failed ?? (ok ? 0 : 1);
  if (!ok && counts?.failed === 0) failed += 1;
  const told = counts ? ` (${counts.passed} passed, ${counts.failed} failed)` : '';
  console.log(`${ok ? 'ok    ' : 'FAILED'} ${name}${told}, ${seconds} s`);
  if (!ok) console.log(`${output.slice(-20000)}\n`);
  return ok;
}

const count = (output, pattern) => Number(output.match(pattern)?.[1] ?? 0);

const unitTests = async () => {
  const result = await run(tool('jest'), ['--ci', '--silent', '--maxWorkers=50%']);
  const line = result.output.match(/^Tests:.*$/m)?.[0] ?? '';
  return { ...result, counts: { passed: count(line, /(\d+) passed/), failed: count(line, /(\d+) failed/) } };
};

const browserTests = async () => {
  const browser = await ensureBrowser();
  if (!browser) {
    return { ok: false, output: 'No Chrome or Chromium found: install one, or name it in KORVEL_BROWSER.' };
  }
  const files = readdirSync(join(root, 'e2e')).filter((name) => name.endsWith('.test.ts'));
  // Each file has a browser and a demo server of its own; a story waits for part of its time.
  const atOnce = Math.max(2, Math.floor(availableParallelism() * 0.75));
  const result = await run(
    tool('tsx'),
    ['--test', `--test-concurrency=${atOnce}`, ...files.map((name) => join('e2e', name))],
    { env: { KORVEL_BROWSER: browser } },
  );
  const counts = {
    passed: count(result.output, /^(?:#|ℹ) pass (\d+)/m),
    failed: count(result.output, /^(?:#|ℹ) fail (\d+)/m),
  };
  return { ...result, counts };
};

const androidBundle = async () => {
  const folder = mkdtempSync(join(tmpdir(), 'korvel-android-'));
  const result = await run(tool('expo'), ['export', '--platform', 'android', '--output-dir', folder], {
    env: { CI: '1' },
  });
  rmSync(folder, { recursive: true, force: true });
  return result;
};

// In two rounds: on a new machine, with nothing in a cache yet, all at once would wait for one another.
const [built] = await Promise.all([
  step('browser build', ensureBuild),
  step('types', () => run(tool('tsc'), ['--noEmit'])),
  step('Hindi texts', () => run(tool('tsx'), ['scripts/check-texts.ts'])),
  step('unit tests', unitTests),
]);
await Promise.all([
  built && step('the app in a browser', browserTests),
  step('format', () => run(tool('prettier'), ['--check', '.'])),
  step('lint', () => run(tool('eslint'), ['.', '--max-warnings', '0'])),
  process.argv.includes('--android') && step('Android bundle', androidBundle),
  process.argv.includes('--android') &&
    step('Android project', () => run('node', ['scripts/check-android.mjs'])),
]);

console.log(`${passed} passed, ${failed} failed`);
process.exitCode = failed === 0 ? 0 : 1;
