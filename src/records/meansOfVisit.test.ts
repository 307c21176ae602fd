// A visit to a couple: the answer was lost to a correction of its day and of the means of family planning. Somebody else has put
// another means in the place of hers since.
import '../../testing/mocks';
import { breakLine, mendLine } from '../../testing/line';
import { desk, Handset, later, there, type Any } from '../../testing/twoPhones';

jest.mock('@/base/log');
jest.setTimeout(60_000);

const [worker, sathi] = ['61000001', '51000001'];
const list = 'ecTrackingConMethodList';

test.each([
  ['with the day', { visitDate: '2026-12-14' }],
  ['alone', {}],
])('the means that somebody else has chosen stays, or she is asked (%s)', async (_, also) => {
  const rows = await there('ecTracking');
  const visit = rows.find((one) => one.userCode === worker)!;
  const before = [{ id: 9002, conMethodId: 3, conMethodDate: null }];
  Object.assign(visit, { statusId: 13, approvedLevelId: 1, isPregnant: false, isFamilyPlanning: true });
  Object.assign(visit, { visitDate: '2026-12-17', [list]: before });
  await desk().demo('records', { kind: 'ecTracking', rows });
  const hers = await new Handset(worker).start();
  const theirs = await new Handset(sathi, worker).start();
  const choose = async (phone: Handset, conMethodId: number, more: object) => {
    await phone.refresh('family', 'eligibleCouple', 'ecTracking');
    const { kind, start } = phone.app.samples['visit to a couple']!;
    const form = await phone.open(kind, start, await phone.find('ecTracking', visit.id));
    await form.press({ [list]: [{ conMethodId, conMethodDate: null }], ...more });
    later(3_600_000);
  };
  const chosen = async () =>
    (await there('ecTracking')).find(({ id }) => id === visit.id)[list].map((one: Any) => one.conMethodId);

  breakLine();
  await choose(hers, 10, also);
  mendLine();
  expect(await chosen()).toEqual([10]);
  await choose(theirs, 11, {});
  expect(await chosen()).toEqual([11]);
  const { left } = await hers.upload();
  expect(left.length > 0 || (await chosen())).toEqual(true);
});
