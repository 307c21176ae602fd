// The first download compared with its bare requests: how much time storing the lists adds.
import { settings } from '@/base/settings';
import { sideBySide } from '@/base/sideBySide';
import { firstDownload } from '@/download/downloads';
import { startDataSource } from '@/store';

const atOnce = 12;
const delay = 100;

/** `server` is the address of a demo server; it answers each request late by the same time. */
export async function compareFirstDownload(server: string, rounds: number): Promise<string[]> {
  settings.API_URL = `${server}/api`;
  await startDataSource();

  const reach = globalThis.fetch;
  const requests: Parameters<typeof fetch>[] = [];
  globalThis.fetch = (address, options) => {
    requests.push([address, options]);
    return reach(address, options);
  };
  await firstDownload().run();
  globalThis.fetch = reach;
  for (const method of new Set(requests.map(([address]) => /\/(\w+)\?/.exec(String(address))?.[1]))) {
    const body = JSON.stringify({ method, kind: 'late', delay, times: 1e6 });
    await reach(`${server}/demo/faults`, { method: 'POST', body });
  }

  const time = async (work: () => Promise<unknown>): Promise<number> => {
    const start = performance.now();
    await work();
    return performance.now() - start;
  };
  const median = (values: number[]): number => values.sort((a, b) => a - b)[Math.floor(values.length / 2)]!;
  const download: number[] = [];
  const requestsAlone: number[] = [];
  for (let round = 0; round < rounds; round += 1) {
    requestsAlone.push(
      await time(() =>
        sideBySide(atOnce, requests, async ([address, { signal: _, ...options } = {}]) =>
          (await reach(address, options)).json(),
        ),
      ),
    );
    download.push(await time(() => firstDownload().run()));
  }
  const [own, other] = [median(download), median(requestsAlone)];
  return [
    `first download       ${(own / other).toFixed(2)} (goal: below 1.1; ${own.toFixed(0)} ms, its ${requests.length} requests alone ${other.toFixed(0)} ms)`,
  ];
}
