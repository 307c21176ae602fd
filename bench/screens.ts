// What a health worker waits for: letters in a form, the first rows of a list. In a browser slowed down six times.
import type { Browser, Locator, Page } from 'playwright-core';

import { bareField, drawnForLetter, letterTimes, letterWork } from './letters';
import { beside, median, ms, slowDown } from './measure';

const FILL = 'html, body, #root { display: flex; flex: 1; height: 100%; margin: 0 }';

/** Opens the page of screens.page.tsx. */
export type OpenPage = (browser: Browser, query: string) => Promise<Page>;

async function phonePage(browser: Browser, open: OpenPage, query: string): Promise<Page> {
  const page = await open(browser, query);
  await page.setViewportSize({ width: 360, height: 640 });
  await page.addStyleTag({ content: FILL });
  await page.getByRole('button', { name: 'Open' }).waitFor();
  return page;
}

/** Opens a form, waits for its last field, and gives the one to type into. */
async function fieldOn(page: Page, last: string, label: string): Promise<Locator> {
  await page.getByRole('button', { name: 'Open' }).click();
  await page.getByLabel(last, { exact: true }).waitFor();
  return page.getByLabel(label, { exact: true });
}

const inForm = async (browser: Browser, open: OpenPage, fields: number) =>
  fieldOn(await phonePage(browser, open, `fields=${fields}`), `Field ${fields - 1}`, 'Field 4');

/** Every key changes the cell and its row's total. */
const inGrid = async (browser: Browser, open: OpenPage) =>
  fieldOn(await phonePage(browser, open, 'cells=65'), 'Row 12, Age 4', 'Row 1, Age 1');

const closeAll = (fields: readonly Locator[]) => Promise.all(fields.map((field) => field.page().close()));

/** Measures from the press that opens a list to its first rows: on a page that has drawn nothing yet, then again. */
async function firstRows(browser: Browser, open: OpenPage, records: number): Promise<number[]> {
  const page = await phonePage(browser, open, `records=${records}`);
  await slowDown(page);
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

/** Compares several times, on new pages: one page is a few hundredths quicker than its twin while it is open. */
export async function compareGridWithForm(
  browser: Browser,
  open: OpenPage,
  rounds: number,
): Promise<string[]> {
  const ratios = { script: [] as number[], all: [] as number[] };
  let drawn: string[] = [];
  for (let round = 0; round < rounds; round += 1) {
    const fields = [await inGrid(browser, open), await inForm(browser, open, 60)];
    const [grid, form] = await letterWork(fields);
    for (const part of ['script', 'all'] as const) ratios[part].push(grid![part] / form![part]);
    drawn = await Promise.all(fields.map((field) => drawnForLetter(field.page())));
    await closeAll(fields);
  }
  const told = (all: number[]) =>
    `${median(all).toFixed(2)}, from ${Math.min(...all).toFixed(2)} to ${Math.max(...all).toFixed(2)}`;
  return [
    beside('65 cells', drawn[0]!),
    beside('60 fields', drawn[1]!),
    beside("in the app's code", told(ratios.script), 'at most 1'),
    beside("with the browser's drawing", told(ratios.all), 'at most 1'),
  ];
}

export async function measureScreens(browser: Browser, open: OpenPage): Promise<string[]> {
  const fields = [
    await bareField(browser),
    await inForm(browser, open, 60),
    await inForm(browser, open, 120),
  ];
  const times = await letterTimes(fields, 152);
  await closeAll(fields);
  const [first, again] = await firstRows(browser, open, 2000);
  return [
    ...['no form', '60 fields', '120 fields'].map((name, place) => {
      const { slow, median: usual } = times[place]!;
      const measured = `${ms(slow)} for 95 of 100, median ${ms(usual)}`;
      return beside(`a letter, ${name}`, measured, place > 0 ? 'below 50 ms' : undefined);
    }),
    beside(
      'rows of 2,000 records',
      `${ms(again!)}; ${ms(first!)} where nothing else was drawn before, not even home`,
      'below 500 ms',
    ),
  ];
}
