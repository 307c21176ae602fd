import { prepareDownload, Refusal, type DownloadStep } from './steps';

test('runs a group side by side, the next group after it, and later only what failed', async () => {
  const log: string[] = [];
  let broken = true;
  const step = (name: string, work: () => void = () => {}): DownloadStep => ({
    name,
    async run(report) {
      log.push(`${name} starts`);
      report(0.5);
      await new Promise((resolve) => setTimeout(resolve, 5));
      work();
      log.push(`${name} ends`);
    },
  });
  const failing = step('castes', () => {
    if (broken) throw new Error('No answer');
  });
  const download = prepareDownload([[step('states'), failing, step('months')], [step('workers')]], 2);
  const seen = new Set<string>();
  download.subscribe(() =>
    seen.add(
      download
        .steps()
        .map(({ state, share }) => `${state} ${share}`)
        .join(),
    ),
  );

  const first = download.run();
  expect(download.run()).toBe(first);
  expect(await first).toBe(false);
  expect(log).toEqual([
    'states starts',
    'castes starts',
    'states ends',
    'months starts',
    'months ends',
    'workers starts',
    'workers ends',
  ]);
  expect(seen).toContain('running 0.5,running 0.5,waiting 0,waiting 0');
  expect(download.steps()[1]).toEqual({ name: 'castes', state: 'failed', share: 0.5, problem: 'No answer' });

  broken = false;
  log.length = 0;
  expect(await download.run()).toBe(true);
  expect(log).toEqual(['castes starts', 'castes ends']);
});

test.each([
  ['a broken line', 'stop', new Error('No answer'), 'waiting'],
  ['a refusal', 'stop', new Refusal('Not now'), 'waiting'],
  ['a broken line', 'finishGroup', new Error('No answer'), 'waiting'],
  ['a refusal', 'finishGroup', new Refusal('Not now'), 'done'],
] as const)('after %s does what it was told (%s), and goes on from there', async (_, told, error, months) => {
  const log: string[] = [];
  let broken = true;
  const step = (name: string): DownloadStep => ({
    name,
    async run() {
      log.push(name);
      if (broken && name === 'castes') throw error;
    },
  });
  const download = prepareDownload(
    [[step('states'), step('castes'), step('months')], [step('end')]],
    1,
    told,
  );

  expect(await download.run()).toBe(false);
  expect(download.steps().map(({ state }) => state)).toEqual(['done', 'failed', months, 'waiting']);
  broken = false;
  expect(await download.run()).toBe(true);
  expect(log.toSorted()).toEqual(['castes', 'castes', 'end', 'months', 'states']);
  expect(log.at(-1)).toBe('end');
});
