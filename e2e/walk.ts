// Opens whatever a role can open, and looks at each screen as a Hindi reader would.
import assert from 'node:assert/strict';

import type { Locator } from 'playwright-core';

import { hindi } from '../scripts/hindi';

import type { Phone } from './phone';

const HOME = 'homeScreenStack';

/** The name of the screen in front, also under a dialog. */
const inFront = ({ page }: Phone) =>
  page.evaluate(() => {
    const screens = document
      .elementsFromPoint(350, 400)
      .flatMap((one) => one.closest('[data-testid^=screen-]') ?? []);
    return screens[0]?.getAttribute('data-testid')?.replace('screen-', '') ?? '';
  });

/** Waits until nothing is busy and the screen has stopped changing. */
async function settle(phone: Phone): Promise<string> {
  const { page } = phone;
  let before;
  for (let round = 0; round < 400; round += 1) {
    const now = await page.evaluate(() => {
      const isBusy = Array.from(document.querySelectorAll('[role=progressbar]')).some((one) =>
        one.checkVisibility(),
      );
      return isBusy ? undefined : document.body.innerText;
    });
    if (now !== undefined && now === before) return now;
    before = now;
    await page.waitForTimeout(150);
  }
  assert.fail(`${await inFront(phone)} stays busy`);
}

const alertButtons = ({ page }: Phone) => page.locator('[aria-modal=true] [role=alert] [role=button]');

/** What is wrong with the screen in front. */
async function faultsOf(phone: Phone): Promise<string[]> {
  const shown = await settle(phone);
  const failed = phone.say('This screen could not be shown. Your saved records are safe.');
  const english = shown
    .split(/\n|\s:\s/)
    .map((line) => line.replace(/\s*\*$/, '').trim())
    .filter((line) => line in hindi && hindi[line] !== line && !fixedWordings.includes(line));
  return [...(shown.includes(failed) ? ['it failed'] : []), ...english.map((line) => `"${line}" is English`)];
}

// The buttons that every alert has, and a pregnancy's status, which is kept in the language of its entry.
const fixedWordings = ['OK', 'Cancel', 'Normal', 'High Risk'];

/** Presses the back key, and agrees to leave, until this screen is in front. */
export async function backTo(phone: Phone, wanted = HOME): Promise<string> {
  for (let presses = 0; presses < 40; presses += 1) {
    await settle(phone);
    const isCovered = (await phone.page.locator('[aria-modal=true]').count()) > 0;
    const screen = await inFront(phone);
    if (!isCovered && (screen === wanted || screen === HOME)) return screen;
    if (await alertButtons(phone).count()) await alertButtons(phone).last().click();
    else {
      await phone.page.evaluate(() => history.back());
      // An alert opens a moment after it is asked for.
      await Promise.any([
        alertButtons(phone).first().waitFor({ timeout: 1000 }),
        phone.page.getByTestId(`screen-${screen}`).last().waitFor({ state: 'hidden', timeout: 1000 }),
      ]).catch(() => undefined);
    }
  }
  assert.fail(`The back key does not lead home from ${await inFront(phone)}`);
}

export class Walk {
  /** Each place that was pressed, with the screen that was then in front. */
  readonly opened: Record<string, string> = {};
  readonly faults: string[] = [];

  constructor(private readonly phone: Phone) {}

  async look(place: string): Promise<string> {
    const faults = await faultsOf(this.phone);
    const screen = (this.opened[place] = await inFront(this.phone));
    this.faults.push(...faults.map((fault) => `${place}, ${screen}: ${fault}`));
    await this.phone.shot(`${place} ${screen}`.replace(/\W+/g, '-'));
    return screen;
  }

  /** Opens each screen that the development build lists, also those that nothing else opens. */
  async index(skipped: readonly string[]): Promise<void> {
    const { phone } = this;
    const begin = async () => {
      if ((await backTo(phone, 'ScreenIndex')) === 'ScreenIndex') return;
      await phone.openMenu();
      await phone.press('All screens');
    };
    await begin();
    const index = phone.page.getByTestId('screen-ScreenIndex');
    await index.getByText('HomeScreen', { exact: true }).waitFor();
    const names = (await index.locator('[role=button]').allInnerTexts()).filter((name) =>
      /^[A-Z]\w+$/.test(name),
    );
    for (const name of names.filter((one) => !skipped.includes(one))) {
      await index.getByText(name, { exact: true }).click();
      await index.waitFor({ state: 'hidden' });
      await this.look(name);
      await begin();
    }
  }

  private async tileIds(list: Locator): Promise<string[]> {
    // The list draws its last tiles a moment after its first.
    await settle(this.phone);
    await list.last().scrollIntoViewIfNeeded();
    await settle(this.phone);
    return list.evaluateAll((tiles) => tiles.map((tile) => tile.getAttribute('data-testid') ?? ''));
  }

  /** Presses every tile, every entry of the menus behind them, and the worker where one is to be picked. */
  async tiles(catalogue: 'home' | 'hub', worker?: string): Promise<void> {
    const { phone } = this;
    const start = catalogue === 'home' ? HOME : 'EntryFormPage';
    const begin = async () => {
      if ((await backTo(phone, start)) === start) return;
      await phone.openMenu();
      await phone.press('Entry Forms');
    };
    await begin();
    const menu = phone.page
      .locator('[aria-modal=true]')
      .filter({ has: phone.page.getByRole('heading', { name: phone.say('Menu') }) })
      .getByRole('button')
      .filter({ hasText: /./, hasNotText: phone.say('close') });
    for (const id of await this.tileIds(
      phone.page.locator(`[data-testid^=${catalogue === 'home' ? 'card' : 'bar'}-]`),
    )) {
      for (let entry = 0, entries = 1; entry < entries; entry += 1) {
        await phone.page.getByTestId(id).click();
        await settle(phone);
        entries = Math.max(1, await menu.count());
        if (entries > 1) await menu.nth(entry).click();
        const place = entries > 1 ? `${id}.${entry + 1}` : id;
        const screen = await this.look(place);
        const row = phone.page.getByRole('button').filter({ hasText: worker ?? '' });
        if (worker && screen === 'KorvelListPage' && (await row.count())) {
          await row.first().click();
          await this.look(`${place} worker`);
        }
        await begin();
      }
    }
    await backTo(phone);
  }
}
