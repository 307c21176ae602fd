// How long a save keeps her waiting, and what it asks the server for: one worker, nobody beside her.
import '../../testing/mocks';
import { mendLine, reachServer } from '../../testing/line';
import { Handset, later, type Any } from '../../testing/twoPhones';

jest.mock('@/base/log');

const worker = '61000001';
/** The methods that are requested, in their order. */
let requested: string[] = [];
/** Watches the line. A list that is `slow` takes a minute, or `fails`. */
function watch({ slow = /^$/, fails = /^$/ } = {}) {
  requested = [];
  globalThis.fetch = async (address, options) => {
    const method = String(address).split('?')[0]!.split('/').pop()!;
    requested.push(method);
    if (fails.test(method)) return new Response('{"status":502}', { status: 502 });
    if (slow.test(method)) await new Promise((resolve) => setTimeout(resolve, 12_000));
    return reachServer(address, options);
  };
}
const untilSave = () =>
  requested.slice(
    0,
    requested.findIndex((method) => /^(save|create)/.test(method)),
  );
afterEach(mendLine);

test('an upload asks for a list that fails once for all that copies from it, and once more', async () => {
  const hers = await new Handset(worker).start();
  await hers.refresh('family', 'eligibleCouple');
  const [couple] = (await hers.list('eligibleCouple')).filter(({ isPregnant }) => !isPregnant);
  const { kind, start } = hers.app.samples['visit to a couple']!;
  hers.connected(false);
  for (let day = 1; day <= 6; day += 1) {
    const { familyMbrId, femaleName, id: ecId, regNo, caseNo } = couple!;
    const visitDate = `2026-11-0${day}`;
    await (
      await hers.open(kind, start)
    ).press({ familyMbrId, femaleName, ecId, regNo, caseNo, visitDate, visitNo: day });
  }
  later(660_000);
  hers.connected(true);
  watch({ fails: /getEcListById/ });
  await hers.upload();
  expect(requested.filter((method) => method === 'saveEligibleCoupleTrackingReg')).toHaveLength(6);
  const last = requested.lastIndexOf('saveEligibleCoupleTrackingReg');
  expect(requested.slice(0, last).filter((method) => method === 'getEcListById').length).toBeLessThanOrEqual(
    2,
  );
});

test.each([
  ["worker's profile", '51000001'],
  ['own profile', worker],
])('a correction of a %s that its screen has just read goes out at once', async (name, user) => {
  const hers = await new Handset(user, user === worker ? undefined : worker).start();
  const { kind, start, planned } = hers.app.samples[name]!;
  const opened = (
    planned
      ? await planned({} as never)
      : await hers.app.own.newestProfile(
          kind as Any,
          ((await hers.app.api.user.getProfileById(worker)) as Any).data,
        )
  ) as Any;
  const form = await hers.open(kind, start, { ...opened, rowKey: opened.rowKey ?? opened.id });
  watch();
  expect(await form.press({ motherName: 'Phulbasan' })).toMatchObject({ state: 'sent' });
  expect(untilSave()).toEqual([]);
});

test.each([
  ['an antenatal visit', 'anc', 'antenatal visit', /getAncListById|getPwListById/],
  ['a home survey', 'homeSurvey', 'survey', /getFamilyMembersById|getMemberDetailsById/],
])('%s from an open form waits three seconds for lists at most', async (_, mode, sample, slow) => {
  const hers = await new Handset(worker).start();
  await hers.refresh('family', 'eligibleCouple', 'pregnantWoman', 'anc', 'familyMember', 'homeSurvey');
  const { kind, start } = hers.app.samples[sample]!;
  const [last] = (await hers.list(mode)).filter(
    ({ isAborted, isDeliveryDone }) => !isAborted && !isDeliveryDone,
  );
  const { id: _id, rowKey: _key, sync_status: _status, ...rest } = last!;
  later(660_000);
  const form = await hers.open(kind, start);
  watch({ slow });
  const startedAt = performance.now();
  const said = await form.press({
    ...rest,
    id: 0,
    surveyDate: '2026-12-30',
    visitDate: '2026-12-30',
    ancDate: '2026-12-30',
    isAncDone: true,
  });
  expect(said).toMatchObject({ state: 'sent' });
  expect(performance.now() - startedAt).toBeLessThan(6_000);
});

test('a deworming day without a file is saved without a wait for its list, which alone tells its number', async () => {
  const hers = await new Handset(worker).start();
  const { kind, start, typed, mark, corrected, finish } = hers.app.samples['deworming day']!;
  const begun = { ...(await start()), ...(await typed({} as never)) } as Any;
  const values = { ...begun, ...corrected(mark(1), begun) };
  watch({ slow: /getNDDList/ });
  const startedAt = performance.now();
  const said = await hers.app.saveRecord(kind as Any, (await finish?.(values)) ?? values);
  expect(said).toMatchObject({ state: 'sent' });
  expect(performance.now() - startedAt).toBeLessThan(6_000);
});
