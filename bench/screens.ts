// What a health worker waits for: letters in a form, the first rows of a list. In a browser slowed down six times.
import type { Browser, Page } from 'playwright-core';

const SLOWER = 6;
const LETTERS = 150;
const FILL = 'html, body, #root { display: flex; flex: 1; height: 100%; margin: 0 }';

/** Opens the page of screens.page.tsx. */
export type OpenPage = (browser: Browser, query: string) => Promise<Page>;

async function slowPage(browser: Browser, open: OpenPage, query: string): Promise<Page> {
  const page = await open(browser, query);
  await page.setViewportSize({ width: 360, height: 640 });
  await page.addStyleTag({ content: FILL });
  await page.getByRole('button', { name: 'Open' }).waitFor();
  await slowDown(page);
  return page;
}

export async function slowDown(page: Page): Promise<void> {
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: SLOWER });
}

async function type(
  page: Page,
  label = 'Field 4',
  keys = [...'abcdefghij'],
): Promise<{ median: number; slow: number }> {
  await page.getByLabel(label, { exact: true }).click();
  for (let letter = 0; letter < LETTERS; letter += 1) {
    await page.keyboard.press(keys[letter % keys.length]!);
    await page.waitForTimeout(60);
  }
  const times = await page.evaluate(() => window.letterTimes.sort((one, other) => one - other));
  await page.close();
  return { median: times[Math.floor(times.length / 2)]!, slow: times[Math.floor(times.length * 0.95)]! };
}

async function typeInForm(browser: Browser, open: OpenPage, fields: number) {
  const page = await slowPage(browser, open, `fields=${fields}`);
  await page.getByRole('button', { name: 'Open' }).click();
  await page.getByLabel(`Field ${fields - 1}`, { exact: true }).waitFor();
  return type(page);
}

/** Every key changes the cell and its row's total. */
async function typeInGrid(browser: Browser, open: OpenPage) {
  const page = await slowPage(browser, open, 'cells=65');
  await page.getByRole('button', { name: 'Open' }).click();
  await page.getByLabel('Row 12, Age 4', { exact: true }).waitFor();
  return type(page, 'Row 1, Age 1', ['1', '2', 'Backspace', 'Backspace']);
}

/** What the browser itself needs on this machine, under the load of this moment. */
async function typeAlone(browser: Browser, open: OpenPage) {
  const page = await slowPage(browser, open, 'fields=0');
  await page.evaluate(() => (document.body.innerHTML = '<input aria-label="Field 4">'));
  return type(page);
}

/** From the press that opens a list to its first rows: once on a page that has drawn nothing yet, and then again. */
async function firstRows(browser: Browser, open: OpenPage, records: number): Promise<number[]> {
  const page = await slowPage(browser, open, `records=${records}`);
  const times: number[] = [];
  for (const _ of ['first', 'again']) {
    const time = await page.evaluate(async () => {
      const start = performance.now();
      (document.querySelector('[role=button]') as HTMLElement).click();
      while (!document.body.innerText.includes('FM100000')) {
        await new Promise((drawn) => requestAnimationFrame(drawn));
      }
      await new Promise((painted) => requestAnimationFrame(() => setTimeout(painted)));
      return performance.now() - start;
    });
    times.push(time);
    await page.evaluate(() => window.close());
    await page.getByRole('button', { name: 'Open' }).waitFor();
  }
  await page.close();
  return times;
}

/**
 * The processor's time for a key in the form and in the grid, typed in turns and not slowed down: unlike the clock's,
 * it hardly moves with the load of the machine.
 */
async function compareKeys(browser: Browser, open: OpenPage): Promise<string> {
  const keys = ['1', '2', 'Backspace', 'Backspace'];
  const start = async (query: string, last: string, label: string) => {
    const page = await open(browser, query);
    await page.setViewportSize({ width: 360, height: 640 });
    await page.addStyleTag({ content: FILL });
    await page.getByRole('button', { name: 'Open' }).click();
    await page.getByLabel(last, { exact: true }).waitFor();
    await page.getByLabel(label, { exact: true }).focus();
    const devtools = await page.context().newCDPSession(page);
    await devtools.send('Performance.enable', { timeDomain: 'threadTicks' });
    return { page, devtools };
  };
  const both = [
    await start('cells=65', 'Row 12, Age 4', 'Row 1, Age 1'),
    await start('fields=60', 'Field 59', 'Field 4'),
  ];
  for (let letter = 0; letter < LETTERS; letter += 1) {
    for (const { page } of both) {
      await page.keyboard.press(keys[letter % keys.length]!);
      await page.waitForTimeout(20);
    }
  }
  const [grid, form] = await Promise.all(
    both.map(async ({ page, devtools }) => {
      const { metrics } = await devtools.send('Performance.getMetrics');
      await page.close();
      return (wanted: string) => metrics.find(({ name }) => name === wanted)!.value;
    }),
  );
  const ratio = (name: string) => (grid!(name) / form!(name)).toFixed(2);
  return `65 cells to 60 fields   ${ratio('ScriptDuration')} in the app's code, ${ratio('TaskDuration')} with the browser's drawing (goal: 1)`;
}

export async function measureScreens(browser: Browser, open: OpenPage): Promise<string[]> {
  const ms = (time: number) => `${time.toFixed(0)} ms`;
  const alone = await typeAlone(browser, open);
  const lines = [
    `a letter, no form`.padEnd(24) + `${ms(alone.slow)} for 95 of 100 (median ${ms(alone.median)})`,
  ];
  for (const fields of [60, 120]) {
    const { median, slow } = await typeInForm(browser, open, fields);
    lines.push(
      `a letter, ${fields} fields`.padEnd(24) +
        `${ms(slow)} for 95 of 100 (goal: below 50 ms; median ${ms(median)})`,
    );
  }
  const grid = await typeInGrid(browser, open);
  lines.push(
    'a letter, 65 cells'.padEnd(24) +
      `${ms(grid.slow)} for 95 of 100 (goal: as with 60 fields; median ${ms(grid.median)})`,
  );
  lines.push(await compareKeys(browser, open));
  const [first, again] = await firstRows(browser, open, 2000);
  lines.push(
    `rows of 2,000 records   ${ms(again!)} (goal: below 500 ms; ${ms(first!)} where nothing else was drawn before, not even home)`,
  );
  return lines;
}
