// `npm test`: everything that must hold before a change lands. Steps that do not need one another run side by side.
// With --android the bundle for the phone is made as well, and the Android project is generated and checked.
import { mkdtempSync, readdirSync, rmSync, statSync } from 'node:fs';
import { availableParallelism, tmpdir, totalmem } from 'node:os';
import { join } from 'node:path';

import { ensureBrowser, ensureBuild, ensureInstalled, npm, root, run, tool } from './ground.mjs';

await ensureInstalled();

let passed = 0;
let failed = 0;

const secondsSince = (started) => ((Date.now() - started) / 1000).toFixed(0);

async function step(name, work) {
  const started = Date.now();
  const { ok, output, counts } = await work();
  passed += counts?.passed ?? (ok ? 1 : 0);
  failed += counts?.failed ?? (ok ? 0 : 1);
  if (!ok && counts?.failed === 0) failed += 1;
  const told = counts ? ` (${counts.passed} passed, ${counts.failed} failed)` : '';
  console.log(`${ok ? 'ok    ' : 'FAILED'} ${name}${told}, ${secondsSince(started)} s`);
  if (!ok) console.log(`${output.slice(-20000)}\n`);
  return ok;
}

const count = (output, pattern) => Number(output.match(pattern)?.[1] ?? 0);

/** How much runs side by side: each takes a core, and up to 2 GB of memory. */
const lanes = Math.max(2, Math.min(availableParallelism(), Math.floor(totalmem() / 2e9)));

const unitTests = async () => {
  // A third of their time is waiting: with one more than there are cores, none stands idle.
  const result = await npm(`run test:unit -- --ci --silent --maxWorkers=${lanes + 1}`);
  const line = result.output.match(/^Tests:.*$/m)?.[0] ?? '';
  return { ...result, counts: { passed: count(line, /(\d+) passed/), failed: count(line, /(\d+) failed/) } };
};

/** The walk of all roles drives seven phones at once, and takes the place of several files. */
const walk = { file: 'all-tiles.test.ts', lanes: 2 };

/** The other files of stories, the longest first: begun last, it would keep all cores but one waiting. */
function storyFiles() {
  const length = (name) =>
    name === 'every-screen.test.ts' ? Infinity : statSync(join(root, 'e2e', name)).size;
  return readdirSync(join(root, 'e2e'))
    .filter((name) => name.endsWith('.test.ts') && name !== walk.file)
    .sort((one, other) => length(other) - length(one));
}

const browserTests = async () => {
  const browser = await ensureBrowser();
  if (!browser) return { ok: false, output: '' };
  const all = { ok: true, output: '', counts: { passed: 0, failed: 0 } };
  // Each file has a demo server of its own, and keeps about one core busy.
  const tell = async (name) => {
    const started = Date.now();
    const { ok, output } = await run('node', ['--import', 'tsx', '--test-reporter=spec', join('e2e', name)], {
      env: { KORVEL_BROWSER: browser, FORCE_COLOR: '0' },
    });
    all.counts.passed += count(output, /^ℹ pass (\d+)/m);
    all.counts.failed += count(output, /^ℹ fail (\d+)/m);
    console.log(`       ${name}${ok ? '' : ' FAILED'}, ${secondsSince(started)} s`);
    if (!ok) Object.assign(all, { ok, output: `${all.output}\n${name}\n${output.slice(-5000)}` });
  };
  const walking = tell(walk.file);
  const waiting = storyFiles();
  const inLanes = Array.from({ length: lanes }, async (_, lane) => {
    if (lane < walk.lanes) await walking;
    while (waiting.length > 0) await tell(waiting.shift());
  });
  await Promise.all(inLanes);
  return all;
};

const androidBundle = async () => {
  const folder = mkdtempSync(join(tmpdir(), 'korvel-android-'));
  const result = await run(
    'node',
    [tool('expo'), 'export', '--platform', 'android', '--output-dir', folder],
    {
      env: { CI: '1' },
    },
  );
  rmSync(folder, { recursive: true, force: true });
  return result;
};

// The lint takes minutes of one core, and nothing waits for it.
const linted = step('lint', () => run('node', [tool('eslint'), '.', '--max-warnings', '0']));
// The steps run in two rounds: on a new machine, with nothing in a cache yet, all at once would hold one another up.
const [built] = await Promise.all([
  step('browser build', ensureBuild),
  step('types', () => run('node', [tool('tsc'), '--noEmit'])),
  step('Hindi texts', () => run('node', [tool('tsx'), 'scripts/check-texts.ts'])),
  step('format', () => run('node', [tool('prettier'), '--check', '.'])),
  step('unit tests', unitTests),
]);
await Promise.all([
  built && step('the app in a browser', browserTests),
  linted,
  process.argv.includes('--android') && step('Android bundle', androidBundle),
  process.argv.includes('--android') &&
    step('Android project', () => run('node', ['scripts/check-android.mjs'])),
]);

console.log(`${passed} passed, ${failed} failed`);
process.exitCode = failed === 0 ? 0 : 1;
