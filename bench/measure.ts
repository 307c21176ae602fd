// What the measurements in a browser share.
import type { Browser, CDPSession, Page } from 'playwright-core';

import { startDemoServer } from '../demo-server/server';
import { Phone } from '../e2e/phone';

const SLOWER = 6;

const sessions = new WeakMap<Page, Promise<CDPSession>>();

function devtoolsOf(page: Page): Promise<CDPSession> {
  if (!sessions.has(page)) sessions.set(page, page.context().newCDPSession(page));
  return sessions.get(page)!;
}

export async function slowDown(page: Page, rate = SLOWER): Promise<void> {
  await (await devtoolsOf(page)).send('Emulation.setCPUThrottlingRate', { rate });
}

/** Reads how long the processor has worked for a page, in milliseconds: in scripts, and with the browser's drawing. */
export async function processorClock(page: Page) {
  const devtools = await devtoolsOf(page);
  await devtools.send('Performance.enable', { timeDomain: 'threadTicks' });
  return async () => {
    const { metrics } = await devtools.send('Performance.getMetrics');
    const read = (wanted: string) => metrics.find(({ name }) => name === wanted)!.value * 1000;
    return { script: read('ScriptDuration'), all: read('TaskDuration') };
  };
}

/** The value that this share of all stays below. */
export const below = (values: readonly number[], share: number): number =>
  [...values].sort((one, other) => one - other)[Math.floor(values.length * share)]!;

export const median = (values: readonly number[]): number => below(values, 0.5);

export const ms = (time: number): string => `${time.toFixed(0)} ms`;

export const beside = (what: string, measured: string, goal?: string): string =>
  `${what.padEnd(32)}${measured}${goal ? ` (goal: ${goal})` : ''}`;

/** A new phone with this build on it, and a demo server of its own. */
export async function newPhone(browser: Browser, app: string) {
  const server = await startDemoServer({ port: 0, app });
  const context = await browser.newContext({ viewport: { width: 360, height: 640 } });
  const phone = new Phone(await context.newPage(), server, context);
  return { phone, close: () => context.close().then(() => server.close()) };
}

/** What a sign-in goes on to download behind home would be measured too. */
export const downloaded = ({ page }: Phone) =>
  page.waitForFunction(() => !localStorage.getItem('@lateLists'), undefined, { timeout: 120_000 });

declare global {
  interface Window {
    /** React's passes and the components that it drew in them, counted only while this is set. */
    drawn?: { passes: number; components: number };
  }
}

// React tells its developer tools of each pass, also in a production build. Flag 1 marks a component that has run.
const watchReact = `window.__REACT_DEVTOOLS_GLOBAL_HOOK__ = {
  supportsFiber: true,
  inject: () => 1,
  onCommitFiberRoot(_, { current }) {
    if (!window.drawn) return;
    window.drawn.passes += 1;
    (function walk(fiber) {
      if (fiber.flags & 1) window.drawn.components += 1;
      if (fiber.child === fiber.alternate?.child) return;
      for (let child = fiber.child; child; child = child.sibling) walk(child);
    })(current);
  },
}`;

/** Prepares a page for `drawnDuring`, before it is opened. */
export const countsDrawing = (page: Page) => page.addInitScript(watchReact);

/**
 * What React draws during some work, on a page that `countsDrawing`. Unlike a time, it is the same on every machine.
 */
export async function drawnDuring(page: Page, work: () => Promise<unknown>) {
  await page.evaluate('window.drawn = { passes: 0, components: 0 }');
  await work();
  const drawn = await page.evaluate(() => window.drawn!);
  await page.evaluate('window.drawn = undefined');
  return drawn;
}
