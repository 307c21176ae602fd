import { testPhone } from '../../../testing/testPhone';

jest.mock('@/base/log');

const one = testPhone(() => jest.requireActual<typeof import('./claim')>('./claim'));
const { own } = one;

test('a line that she has claimed as 0 stays so, where the claim is opened on a breaking line', async () => {
  await one.signIn('61000001');
  await one.app.downloads.firstDownload().run();
  const known = await own.allClaimsOf({ userCode: one.user });
  const [{ fnYearId }] = (await one.onServer('incentive')) as [{ fnYearId: number }];
  // The server has counted a meeting in May, which she has not held.
  const [monthId, meeting] = [5, '2/6'];
  const sheet = await own.newSheet(fnYearId, monthId).load();
  const begun = { ...own.startOfClaim(), fnYearId, monthId, sheet, counts: { [meeting]: '0' } };
  const { saveRecord } = one.app.road;
  expect(await saveRecord(own.claim, begun)).toMatchObject({ state: 'sent' });
  const isNew = ({ id }: { id: number }) => !known.some((claim) => claim.id === id);
  const listed = (await own.allClaimsOf({ userCode: one.user })).find(isNew)!;

  await one.goesWrong('getAllIncentiveList', 'cut');
  // She reads that it could not be opened, and presses it once more.
  const opened = await own.wholeClaim(listed).catch(() => own.wholeClaim(listed));
  const line = opened.incentiveDetails?.find(({ masterIncentivesId }) => Number(masterIncentivesId) === 6);
  expect(line).toMatchObject({ isOverridden: true });
});
