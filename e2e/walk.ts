// Opens whatever a role can open, and looks at each screen as a Hindi reader would.
import assert from 'node:assert/strict';

import type { Locator } from 'playwright-core';

import { hindi } from '../scripts/hindi';

import type { Phone } from './phone';
import { watch, type Sight } from './sight';
import { AMBULANCE, HOME, LANGUAGE, type Role, type Way, type Ways } from './ways';

// The buttons that every alert has, and a pregnancy's status, which is kept in the language of its entry.
const fixedWordings = ['OK', 'Cancel', 'Normal', 'High Risk'];
// The app's name above each alert, and the unit of a file's size.
const fixedWords = ['KorvelApp', 'MB'];

const isEnglish = (line: string) => line in hindi && hindi[line] !== line && !fixedWordings.includes(line);

/** Brings the app to where the next press is made, from wherever it is. */
type Reach = () => Promise<void>;

export class Walk {
  readonly faults: string[] = [];

  private constructor(
    private readonly phone: Phone,
    private readonly eye: Awaited<ReturnType<typeof watch>>,
  ) {}

  /** Begins at the home of this user. */
  static async as(phone: Phone, userCode: string): Promise<Walk> {
    // Watching begins before the sign-in, to hear the names that her records bring.
    await phone.isAtSignIn();
    const eye = await watch(phone.page);
    await phone.signIn(userCode);
    return new Walk(phone, eye);
  }

  /** Presses all that a role is offered, and all that lies behind it. */
  async everyWay({ who, home, entryForms, drawer }: Role): Promise<void> {
    const atHome = async () => void (await this.backTo(HOME, who));
    await this.tiles(`${who} home`, 'card', home, atHome);
    if (entryForms) {
      const open = async () => (await atHome(), this.fromDrawer('Entry Forms'));
      await this.tiles(`${who} forms`, 'bar', entryForms, this.reach('EntryFormPage', who, open));
    }
    if (drawer) await this.drawer(`${who} drawer`, drawer, atHome);
  }

  /** Opens each screen that the development build lists, also those that nothing else opens, and names them. */
  async index(skipped: readonly string[]): Promise<string[]> {
    const index = this.screen('ScreenIndex');
    await this.fromDrawer('All screens');
    await index.getByText('HomeScreen', { exact: true }).waitFor();
    const names = (await index.locator('[role=button]').allInnerTexts()).filter(
      (name) => /^[A-Z]\w+$/.test(name) && !skipped.includes(name),
    );
    for (const name of names) {
      await index.getByText(name, { exact: true }).click();
      await index.waitFor({ state: 'hidden' });
      // The screen is opened with a sample, not as a user would: it may lack something, and say so.
      await this.look(name, { ...(await this.eye.rest()), problems: [], latin: [] });
      if ((await this.backTo('ScreenIndex', name)) === HOME) await this.fromDrawer('All screens');
    }
    return names;
  }

  private screen(name: string): Locator {
    return this.phone.page.getByTestId(`screen-${name}`).filter({ visible: true }).last();
  }

  private async fromDrawer(entry: string): Promise<void> {
    await this.phone.openMenu();
    await this.phone.press(entry);
  }

  private expect(place: string, found: readonly unknown[], wanted: readonly unknown[]): void {
    if (found.join() !== wanted.join()) this.faults.push(`${place}: ${found.join()}, not ${wanted.join()}`);
  }

  private async look(place: string, { screen, lines, latin, problems, isBusy }: Sight): Promise<void> {
    const failed = this.phone.say('This screen could not be shown. Your saved records are safe.');
    const wordings = new Set(lines.map((line) => line.replace(/\s*[*:]$/, '').trim()));
    const faults = [
      ...(isBusy ? ['it stays busy'] : []),
      ...(wordings.has(failed) ? ['it failed'] : []),
      ...problems.map((problem) => `it says "${problem}"`),
      ...[...wordings].filter(isEnglish).map((line) => `"${line}" is English`),
      // These may also be a wording that was never translated, a raw key, "undefined" or "NaN".
      ...(screen === 'ScreenIndex' ? [] : latin)
        .filter((word) => !fixedWords.includes(word))
        .map((word) => `"${word}" is neither Hindi nor from the server`),
    ];
    this.faults.push(...faults.map((fault) => `${place}, ${screen}: ${fault}`));
    await this.phone.shot(`${place} ${screen}`.replace(/\W+/g, '-'));
  }

  /** Presses the back key, and agrees to leave, until this screen or home is in front. Tells which. */
  private async backTo(wanted: string, place: string): Promise<string> {
    let sight = await this.eye.rest();
    for (let presses = 0; presses < 20; presses += 1) {
      const { screen, alert, isCovered } = sight;
      if (!isCovered && (screen === wanted || screen === HOME)) return screen;
      sight = alert ? await this.answer('last') : await this.eye.back();
    }
    assert.fail(`${place}: the back key does not lead home from ${sight.screen}`);
  }

  private async answer(button: 'first' | 'last'): Promise<Sight> {
    await this.phone.page.locator('[aria-modal=true] [role=alert] [role=button]')[button]().click();
    return this.eye.rest();
  }

  /** Leads back to a screen; where the back key leads past it, `open` opens it anew. */
  private reach(screen: string, place: string, open: Reach): Reach {
    return async () => {
      if ((await this.backTo(screen, place)) === screen) return;
      await open();
      await this.screen(screen).waitFor();
      await this.eye.rest();
    };
  }

  /** What is offered, from top to bottom. A list draws only the rows near its window, so that grows for a moment. */
  private async offered(rows: Locator, attribute: string, count: number): Promise<string[]> {
    const { page } = this.phone;
    const size = page.viewportSize()!;
    await page.setViewportSize({ ...size, height: 4000 });
    // Where a row is missing, the comparison says which.
    if (count > 0) await Promise.allSettled([rows.nth(count - 1).waitFor()]);
    await this.eye.rest();
    const found = await rows.evaluateAll(
      (all, name) =>
        all
          .sort((one, other) => one.getBoundingClientRect().top - other.getBoundingClientRect().top)
          .map((one) => one.getAttribute(name) ?? ''),
      attribute,
    );
    await page.setViewportSize(size);
    return found;
  }

  private async tiles(place: string, look: 'card' | 'bar', tiles: Role['home'], reach: Reach): Promise<void> {
    const { page } = this.phone;
    await reach();
    const found = await this.offered(page.locator(`[data-testid^=${look}-]`), 'data-testid', tiles.length);
    const wanted = tiles.map(([id]) => `${look}-${id}`);
    this.expect(place, found, wanted);
    for (const [id, way] of tiles) {
      if (!way || !found.includes(`${look}-${id}`)) continue;
      await this.follow(`${place} ${id}`, way, async () => {
        await reach();
        await this.press(page.getByTestId(`${look}-${id}`));
      });
    }
  }

  private async drawer(place: string, entries: Ways, atHome: Reach): Promise<void> {
    const { phone } = this;
    await atHome();
    await phone.openMenu();
    const buttons = phone.page
      .locator(`[role=button]:has-text("${LANGUAGE}")`)
      .locator('../*[@role="button"]');
    await buttons.first().waitFor();
    // The first line of each button is its icon.
    const found = (await buttons.allInnerTexts()).map((text) => text.split('\n').at(-1));
    this.expect(place, found, this.titles(entries));
    await phone.shot(place.replace(/\W+/g, '-'));
    await phone.press('Home');

    await phone.page.evaluate(`navigation.addEventListener('navigate', (event) => {
      if (!event.destination.url.startsWith('tel:')) return;
      window.dialled = event.destination.url;
      event.preventDefault();
    })`);
    for (const [entry, way] of Object.entries(entries)) {
      await this.follow(`${place} ${entry}`, way, async () => {
        await atHome();
        if (entry !== LANGUAGE) return this.fromDrawer(entry);
        await phone.switchLanguage();
        await phone.isHome();
        await phone.switchLanguage();
      });
    }
    await atHome();
    this.expect(`${place} ${AMBULANCE}`, [await phone.page.evaluate('window.dialled')], ['tel:108']);
  }

  private titles(ways: Ways): string[] {
    return Object.keys(ways).map((title) => this.phone.say(title));
  }

  /** Scrolls down to a row that its list has not drawn yet, and presses it. */
  private async press(row: Locator): Promise<void> {
    const { mouse } = this.phone.page;
    for (let turns = 0; turns < 10 && (await row.count()) === 0; turns += 1) {
      await mouse.move(180, 500);
      await mouse.wheel(0, 300);
      await this.eye.rest();
    }
    await row.click();
  }

  /** Makes a press, sees that it leads where it should, and goes on to all that lies behind it. */
  private async follow(place: string, given: Way, open: Reach): Promise<void> {
    const { phone } = this;
    const way = typeof given === 'string' ? { screen: given } : given;
    await open();

    if ('menu' in way) {
      const menu = phone.page.locator('[aria-modal=true]').filter({ hasText: phone.say('Menu') });
      await menu.waitFor();
      await this.look(place, await this.eye.rest());
      const found = await menu.locator('[role=button]').filter({ hasText: /./ }).allInnerTexts();
      this.expect(place, found, [...this.titles(way.menu), phone.say('close')]);
      for (const [title, next] of Object.entries(way.menu)) {
        await this.follow(`${place} ${title}`, next, async () => {
          if ((await menu.count()) === 0) await open();
          await menu.getByText(phone.say(title), { exact: true }).click();
        });
      }
    } else if ('says' in way) {
      await phone.page
        .getByRole('alert')
        .filter({ hasText: phone.say(way.says) })
        .waitFor();
      await this.look(place, await this.eye.rest());
      await this.answer('first');
    } else if ('toast' in way) {
      await phone.see(way.toast);
      this.expect(place, [(await this.eye.rest()).screen], [way.on ?? HOME]);
    } else await this.arrive(place, way, open);
  }

  private async arrive(place: string, way: Extract<Way, { screen: string }>, open: Reach): Promise<void> {
    const { phone } = this;
    const { rows, picks } = way;
    const screen = this.screen(way.screen);
    // Where the screen does not come, the comparison says what came instead.
    await Promise.allSettled([screen.waitFor(), way.alert && phone.see(way.alert)]);
    const sight = await this.eye.rest();
    await this.look(place, sight);
    this.expect(place, [sight.screen, sight.alert], [way.screen, way.alert && phone.say(way.alert)]);
    if (sight.screen !== way.screen) return;

    if (rows) {
      const start = `${phone.say('Service')} `;
      const all = screen.locator(`[role=button][aria-label^="${start}"]`);
      const labels = await this.offered(all, 'aria-label', Object.keys(rows).length);
      const found = labels.map((label) => label.slice(start.length).split(`, ${phone.say('Total')}`)[0]);
      this.expect(place, found, this.titles(rows));
    }
    const reach = this.reach(way.screen, place, open);
    for (const [title, next] of Object.entries({ ...rows, ...picks })) {
      await this.follow(`${place} ${title}`, next, async () => {
        await reach();
        const row = screen.locator('[role=button]').getByText(phone.say(title), { exact: !!rows });
        await this.press(row.first());
      });
    }
  }
}
