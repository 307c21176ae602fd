// What the server will not give keeps nobody from home: it is named, and requested again at the next start.
import { t } from '@/base/texts';
import { showToast } from '@/base/toast';
import { getRefusedLists, noted, saveRefusedLists } from '@/server/session';
import type { LoginData } from '@/state';

import { isNo, isNone, Refusal, type DownloadStep } from './steps';

const MOST = 4;

/** Names for a toast: one that fills the screen is gone before anybody has read it. */
export function namesInPassing(titles: Iterable<string>): string {
  const all = [...titles].map((title) => t(title));
  if (all.length <= MOST + 1) return all.join(', ');
  const names = all.slice(0, MOST).join(', ');
  return t('{{names}} and {{count}} others', { names, count: all.length - MOST });
}

/** The names of the steps that the server refused this user, or that she went home without, until they pass. */
async function refusedFor({ userCode }: LoginData): Promise<string[]> {
  const { user, names } = noted(await getRefusedLists(), { user: userCode, names: [] as string[] });
  return user === userCode ? names : [];
}

let writing: Promise<void> = Promise.resolve();

/** Notes what has to be requested again. Steps end side by side, so one note waits for the other. */
export function noteRefused(user: LoginData, name: string, isRefused: boolean): Promise<void> {
  const noting = writing.then(async () => {
    const before = await refusedFor(user);
    if (before.includes(name) === isRefused) return;
    const names = isRefused ? [...before, name] : before.filter((one) => one !== name);
    await saveRefusedLists(JSON.stringify({ user: user.userCode, names }));
  });
  writing = noting.catch(console.warn);
  return noting;
}

/**
 * Lets the steps of one download pass where the server refuses them, and without a word where it has none. With
 * `evenFailed` also where the server itself fails.
 */
export function passing(user: LoginData): (step: DownloadStep, evenFailed?: boolean) => DownloadStep {
  const refused = new Set<string>();
  return (step, evenFailed = false) => ({
    ...step,
    async run(report) {
      try {
        await step.run(report);
      } catch (error) {
        if (!isNo(error) && !(evenFailed && error instanceof Refusal)) throw error;
        if (!isNone(error)) {
          refused.add((error as Refusal).what ?? step.name);
          showToast(t('Not downloaded: {{names}}', { names: namesInPassing(refused) }));
          return noteRefused(user, step.name, true);
        }
      }
      return noteRefused(user, step.name, false);
    },
  });
}

/** Those of a download's steps that did not come when they were last requested. */
export async function refusedAmong(user: LoginData, steps: readonly DownloadStep[]): Promise<DownloadStep[]> {
  const names = await refusedFor(user);
  return steps.filter(({ name }) => names.includes(name));
}
