// What `npm start` and `npm test` need: installed packages, a browser build, a browser.
// Plain Node.js, since it runs before anything is installed.
import { spawn, spawnSync } from 'node:child_process';
import { existsSync, readdirSync, readFileSync, statSync } from 'node:fs';
import { delimiter, dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';

export const root = dirname(dirname(fileURLToPath(import.meta.url)));

// With an older one, the packages fail in pages of errors that do not name the reason. Some before 20.9 will do.
if (Number.parseInt(process.versions.node) < 20) {
  console.error(
    `The app needs Node.js 20.9 or newer, and this is ${process.version}: get one from nodejs.org.`,
  );
  process.exit(1);
}

/** Runs a command to its end; its output is collected, or shown at once. */
export function run(command, args, { show = false, env = {}, shell = false } = {}) {
  return new Promise((resolve) => {
    const child = spawn(command, args, {
      cwd: root,
      env: { ...process.env, ...env },
      stdio: ['ignore', show ? 'inherit' : 'pipe', show ? 'inherit' : 'pipe'],
      shell,
    });
    let output = '';
    child.stdout?.on('data', (data) => (output += data));
    child.stderr?.on('data', (data) => (output += data));
    child.on('error', (error) => resolve({ ok: false, output: String(error) }));
    child.on('close', (code) => resolve({ ok: code === 0, output }));
  });
}

/** Runs npm. Windows needs a shell for it. */
export const npm = (line, options) => run(`npm ${line}`, [], { ...options, shell: true });

const packagesIn = (lock) => (existsSync(lock) ? JSON.parse(readFileSync(lock, 'utf8')).packages : {});

/** The file of a package's command, for Node.js: a shell would cut its path at a space. */
export function tool(name) {
  const packages = Object.entries(packagesIn(join(root, 'package-lock.json')));
  const [folder, { bin }] = packages.find(([, one]) => one.bin?.[name]);
  return join(root, folder, bin[name]);
}

/** Whether every package of the lock file is there in its version. Those for other systems are optional. */
function isInstalled() {
  const installed = packagesIn(join(root, 'node_modules', '.package-lock.json'));
  return Object.entries(packagesIn(join(root, 'package-lock.json'))).every(
    ([path, { version, optional }]) =>
      !path || (path in installed ? installed[path].version === version : optional),
  );
}

export async function ensureInstalled() {
  if (isInstalled()) return;
  console.log('Installing packages. This takes some minutes ...');
  const { ok } = await npm('ci --no-progress', { show: true });
  if (!ok) {
    console.error('The packages could not be installed: see above.');
    process.exit(1);
  }
}

const newest = (path) => {
  const stats = statSync(path);
  if (!stats.isDirectory()) return stats.mtimeMs;
  return Math.max(stats.mtimeMs, ...readdirSync(path).map((name) => newest(join(path, name))));
};

/** Nothing of one's own settings: the stories would sign in at the programme's server. */
const settingsOfDemo = () => ({
  EXPO_NO_DOTENV: '1',
  ...Object.fromEntries(
    Object.keys(process.env)
      .filter((name) => name.startsWith('EXPO_PUBLIC_'))
      .map((name) => [name, undefined]),
  ),
});

/** Makes the browser build for the demo server, where the sources are newer than it. */
export async function ensureBuild() {
  const page = join(root, 'dist', 'index.html');
  const sources = ['src', 'index.ts', 'app.config.ts', 'package.json', 'babel.config.js', 'metro.config.js'];
  const changed = Math.max(...sources.map((name) => newest(join(root, name))));
  if (existsSync(page) && statSync(page).mtimeMs > changed) return { ok: true, output: 'up to date' };
  return run('node', [tool('expo'), 'export', '--platform', 'web', '--output-dir', 'dist'], {
    env: { CI: '1', ...settingsOfDemo() },
  });
}

function findBrowser() {
  const set = process.env.KORVEL_BROWSER ?? process.env.CHROME_PATH;
  if (set) return set;
  // The shell draws no window of its own, and leaves the processor to the app.
  const names = [
    'chromium-headless-shell',
    'chromium',
    'chromium-browser',
    'google-chrome',
    'google-chrome-stable',
    'chrome',
  ];
  const folders = (process.env.PATH ?? '').split(delimiter);
  const places = [
    ...names.flatMap((name) =>
      folders.map((folder) => join(folder, process.platform === 'win32' ? `${name}.exe` : name)),
    ),
    '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
    '/Applications/Chromium.app/Contents/MacOS/Chromium',
    join(process.env.PROGRAMFILES ?? '', 'Google/Chrome/Application/chrome.exe'),
  ];
  return places.find((place) => existsSync(place));
}

const canInstall = () => process.getuid?.() === 0 && spawnSync('apt-get', ['--version']).status === 0;
const install = (...names) =>
  run('apt-get', ['install', '-y', ...names], { env: { DEBIAN_FRONTEND: 'noninteractive' } });

/** A browser without a Hindi font draws boxes, and what they measure is nothing that she sees. */
async function ensureHindiFont() {
  const fonts = spawnSync('fc-list', [':lang=hi', 'family'], { encoding: 'utf8' });
  // Where nothing can tell, as on a Mac, the system has its own.
  if (process.platform !== 'linux' || fonts.stdout?.trim()) return;
  if (canInstall()) {
    await run('apt-get', ['update']);
    if ((await install('fonts-noto-core')).ok) return;
  }
  console.log(
    'No font for Hindi here: install one, as "Noto Sans Devanagari". Stories that measure texts may fail.',
  );
}

async function installBrowser() {
  console.log('No Chrome or Chromium here: installing one ...');
  const packages = canInstall();
  if (packages) {
    await run('apt-get', ['update']);
    if (!(await install('chromium-headless-shell')).ok) await install('chromium');
    const installed = findBrowser();
    if (installed) return installed;
  }
  // Not every system has it among its packages.
  const also = packages ? ['--with-deps'] : [];
  await run('node', [tool('playwright-core'), 'install', ...also, 'chromium']);
  const { chromium } = await import('playwright-core');
  return existsSync(chromium.executablePath()) ? chromium.executablePath() : undefined;
}

/** Why a browser does not start. One that was downloaded may lack the system's libraries. */
function whyNotStarted(browser) {
  // On Windows, Chrome would open a window instead of telling its version.
  if (process.platform !== 'linux') return undefined;
  const { status, stderr, error } = spawnSync(browser, ['--version'], { encoding: 'utf8' });
  return status === 0 ? undefined : (error?.message ?? (stderr.trim() || 'it ended at once'));
}

/** The path of Chrome or Chromium; installs one where the machine has none. Where that fails, it says why. */
export async function ensureBrowser() {
  await ensureHindiFont();
  const browser = findBrowser() ?? (await installBrowser());
  if (!browser) {
    console.error('No Chrome or Chromium found: install one, or name it in KORVEL_BROWSER.');
    return undefined;
  }
  if (!existsSync(browser)) {
    console.error(`There is no ${browser}: name the file of Chrome or Chromium in KORVEL_BROWSER.`);
    return undefined;
  }
  const reason = whyNotStarted(browser);
  if (!reason) return browser;
  console.error(`The browser does not start: ${reason}`);
  console.error(
    'As an administrator, "npx playwright-core install-deps chromium" installs what it lacks. Or name another in KORVEL_BROWSER.',
  );
  return undefined;
}
