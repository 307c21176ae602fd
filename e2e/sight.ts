// What the walk asks of a page. It runs in the browser, so that a look costs one call.
import type { Page } from 'playwright-core';

export interface Sight {
  /** The screen in front, also under a dialog. */
  screen: string;
  /** The texts of that screen and of what lies over it, with the hints of empty fields. */
  lines: string[];
  /** The words in Latin letters among them that the server has not sent: they are the app's own. */
  latin: string[];
  /** What the screen itself complains of, as a list that did not come. */
  problems: string[];
  /** The message of the alert that is open. */
  alert?: string;
  isCovered: boolean;
  isBusy: boolean;
}

function watcher() {
  // Answers of server and database that are on their way, and short waits, as that before an alert opens.
  const expected = new Set<unknown>();
  const { fetch, setTimeout, clearTimeout } = window;
  let changedAt = 0;
  const ended = (what: unknown) => expected.delete(what) && (changedAt = performance.now());
  const wordsOf = (text: string) => text.match(/[A-Za-z]{2,}/g) ?? [];
  const sent = new Set<string>();
  async function hear(answer: Response) {
    const values = (await answer.text()).replace(/"\w+":|\b(null|undefined|NaN|true|false)\b/g, '');
    for (const word of wordsOf(values)) sent.add(word);
  }
  Object.assign(window, {
    fetch(...request: Parameters<typeof fetch>) {
      expected.add(request);
      const answer = fetch(...request);
      void Promise.allSettled([answer.then((one) => hear(one.clone()))]).then(() => ended(request));
      return answer;
    },
    setTimeout(work: (...values: unknown[]) => void, delay = 0, ...values: unknown[]) {
      const timer = setTimeout(() => (ended(timer), work(...values)), delay);
      if (delay <= 300) expected.add(timer);
      return timer;
    },
    clearTimeout: (timer: number) => (expected.delete(timer), clearTimeout(timer)),
  });
  const { postMessage } = Worker.prototype;
  const answered = ({ data }: MessageEvent) => ended(`query ${data.id}`);
  Worker.prototype.postMessage = function (message) {
    this.addEventListener('message', answered);
    if (!message.isSync) expected.add(`query ${message.id}`);
    postMessage.call(this, message);
  };
  new MutationObserver(() => (changedAt = performance.now())).observe(document.body, {
    subtree: true,
    childList: true,
    characterData: true,
  });

  const all = (selector: string, within: ParentNode = document) =>
    Array.from(within.querySelectorAll<HTMLElement>(selector));
  const front = () =>
    document
      .elementsFromPoint(350, 400)
      .flatMap((one) => one.closest<HTMLElement>('[data-testid^=screen-]') ?? [])[0];
  const isBusy = () => all('[role=progressbar]').some((one) => one.checkVisibility());
  const moment = () => new Promise((done) => setTimeout(done, 25));

  /** Waits until nothing is expected, nothing is busy and nothing changes, and tells what is there. */
  async function rest(): Promise<Sight> {
    const end = performance.now() + 60_000;
    do await moment();
    while (performance.now() < end && (expected.size > 0 || performance.now() < changedAt + 40 || isBusy()));
    const screen = front();
    const covers = all('[aria-modal=true]');
    const shown = [...(screen ? [screen] : []), ...covers, ...all('[aria-live=polite]')];
    const lines = shown.flatMap((one) => [
      ...one.innerText.split(/\n|\s:\s/),
      ...all('[placeholder]', one).map((field) => field.getAttribute('placeholder') ?? ''),
    ]);
    return {
      screen: screen?.dataset.testid?.replace('screen-', '') ?? '',
      lines,
      latin: [...new Set(lines.flatMap(wordsOf))].filter((word) => !sent.has(word)),
      problems: screen ? all('[role=alert]', screen).map((one) => one.innerText) : [],
      alert: all('[aria-modal=true] [role=alert]')[0]?.innerText.split('\n')[1],
      isCovered: covers.length > 0,
      isBusy: isBusy(),
    };
  }

  /** Presses the back key. The app takes it by stepping forward again. */
  async function back(): Promise<Sight> {
    const inside = history.state;
    await new Promise<void>((done) => {
      const moved = () => history.state === inside && (removeEventListener('popstate', moved), done());
      addEventListener('popstate', moved);
      history.back();
    });
    return rest();
  }

  return { rest, back };
}

/** Begins to watch a page that is not loaded again. */
export async function watch(page: Page): Promise<ReturnType<typeof watcher>> {
  // The compiler wraps each named function in a `__name`, which the page does not know.
  await page.evaluate(`{ const __name = (one) => one; window.watcher = (${watcher})(); }`);
  return { rest: () => page.evaluate('watcher.rest()'), back: () => page.evaluate('watcher.back()') };
}
