// What a letter costs. Pages that are compared get their keys in turns, so that a busy machine slows them alike.
import type { Browser, Locator, Page } from 'playwright-core';

import { answerBox, openSchedule } from '../e2e/child';
import { app, type Phone } from '../e2e/phone';
import { openTile } from '../e2e/steps';

import {
  below,
  beside,
  countsDrawing,
  downloaded,
  drawnDuring,
  median,
  ms,
  newPhone,
  processorClock,
  slowDown,
} from './measure';

declare global {
  interface Window {
    /** From each press of a key to the end of the painting that shows its letter, in milliseconds. */
    letterTimes: number[];
  }
}

const watchLetters = `{
  window.letterTimes = [];
  let pressedAt = 0;
  addEventListener('keydown', ({ timeStamp }) => (pressedAt = timeStamp), true);
  addEventListener('input', () => requestAnimationFrame(() => {
    const painted = new MessageChannel();
    painted.port1.onmessage = () => window.letterTimes.push(performance.now() - pressedAt);
    painted.port2.postMessage(null);
  }), true);
}`;

// Keys that every field takes, and that each change it.
const keys = ['1', '2', 'Backspace', 'Backspace'];

async function typeInTurns(pages: readonly Page[], letters: number, pause: number): Promise<void> {
  for (let letter = 0; letter < letters; letter += 1) {
    for (const page of pages) {
      await page.keyboard.press(keys[letter % keys.length]!);
      // A steady beat would meet the browser's frames always at the same moment.
      await page.waitForTimeout(pause + Math.random() * 17);
    }
  }
}

/** Puts the cursor into each field and types a little: the first letter also begins the draft. */
async function begin(fields: readonly Locator[]): Promise<Page[]> {
  const pages = fields.map((field) => field.page());
  for (const field of fields) {
    await field.fill('');
    await field.click();
    // A phone has no pointer, under which the browser would look for the hovered element after each letter.
    await field.page().mouse.move(-1, -1);
  }
  await typeInTurns(pages, 2 * keys.length, 40);
  return pages;
}

/** Measures from each key to its painted letter in these fields, in a browser that is slowed down. */
export async function letterTimes(fields: readonly Locator[], letters = 100) {
  const pages = await begin(fields);
  for (const page of pages) await Promise.all([page.evaluate(watchLetters), slowDown(page)]);
  await typeInTurns(pages, letters, 60);
  return Promise.all(
    pages.map(async (page) => {
      await page.waitForFunction((all) => window.letterTimes.length === all, letters);
      await slowDown(page, 1);
      const times = await page.evaluate(() => window.letterTimes);
      return { median: median(times), slow: below(times, 0.95) };
    }),
  );
}

/** Measures the processor's time for the keys in each field. Unlike the clock's, it hardly moves with the load. */
export async function letterWork(fields: readonly Locator[], letters = 160) {
  const pages = await begin(fields);
  const clocks = await Promise.all(pages.map(processorClock));
  await typeInTurns(pages, letters, 20);
  return Promise.all(clocks.map((read) => read()));
}

export async function drawnForLetter(page: Page): Promise<string> {
  const { passes, components } = await drawnDuring(page, () => typeInTurns([page], keys.length, 100));
  return `components drawn: ${components / keys.length}, passes: ${passes / keys.length}`;
}

/** A plain field, for what the browser itself needs on this machine, under the load of this moment. */
export async function bareField(browser: Browser): Promise<Locator> {
  const page = await browser.newPage({ viewport: { width: 360, height: 640 } });
  await page.setContent('<input>');
  return page.locator('input');
}

const field = (phone: Phone, label: string) => phone.page.getByLabel(phone.say(label), { exact: true });

/** The longest forms: who opens each, and her way from home to a field. */
const longForms: Record<string, [user: string, open: (phone: Phone) => Promise<Locator>]> = {
  'profile, all unfolded': [
    '61000001',
    async (phone) => {
      await openTile(phone, 'Korvel Management Profile');
      await phone.see('Social Security Benefits');
      const folded = phone.page
        .getByRole('button', { expanded: false })
        .and(phone.page.locator('[aria-expanded]'));
      while ((await folded.count()) > 0) await folded.first().click();
      return field(phone, 'Personal Mobile Number');
    },
  ],
  'home visit': [
    '61000001',
    async (phone) => {
      await openTile(phone, 'HBNC Home Visit');
      await openSchedule(phone, 'Kanha');
      await phone.press('Fill');
      return answerBox(phone, 'feeds');
    },
  ],
  'risk checklist': [
    '61000001',
    async (phone) => {
      await phone.openScreen('CBACEditPage');
      return field(phone, 'Contact Number');
    },
  ],
  'HBYC grid': [
    '51000001',
    async (phone) => {
      await phone.openScreen('HomeBasedChildScreen');
      await phone.pick('Select Year');
      await phone.pick('Select Month');
      return phone.page.locator(`input[aria-label^="2. "][aria-label$="${phone.say('6 Month')}"]`);
    },
  ],
};

export async function* measureLetters(browser: Browser): AsyncGenerator<string> {
  for (const [name, [user, open]] of Object.entries(longForms)) {
    const { phone, close } = await newPhone(browser, app);
    await countsDrawing(phone.page);
    await phone.start();
    await phone.signIn(user);
    await downloaded(phone);
    const bare = await bareField(browser);
    const [form, alone] = await letterTimes([await open(phone), bare]);
    const drawn = await drawnForLetter(phone.page);
    await Promise.all([close(), bare.page().close()]);
    const ratio = (form!.median / alone!.median).toFixed(2);
    yield beside(
      name,
      `${ratio} times a bare field: ${ms(form!.median)} to ${ms(alone!.median)}; ${drawn}`,
      'at most 2',
    );
  }
}
