import { testPhone } from '../../../testing/testPhone';

jest.mock('@/base/log');
const told: string[] = [];
jest.mock('@/base/alerts', () => ({
  ...jest.requireActual('@/base/alerts'),
  AppOkAlert: (message: string) => void told.push(message),
}));

const one = testPhone(() => ({
  ...jest.requireActual<typeof import('./wardTags')>('./wardTags'),
  ...jest.requireActual<typeof import('@/records/townPlaces')>('@/records/townPlaces'),
}));
const { own } = one;

test('after a lost answer she reads whether the wards belong to the cluster, and the list comes anew', async () => {
  await one.signIn('42000001');
  const renew = jest.fn();
  const tags = await own.getClusterWardTaggingData().load();
  const [{ id, wardName, clusterId }] = tags as [(typeof tags)[0]];
  const other = tags.find((tag) => tag.clusterId !== clusterId)!;
  const wards = await own.getUrbanWards().load();
  const ward = wards.find(({ label }) => label === wardName)!;

  for (const [kind, message] of [
    ['cut', 'The server did not answer. The app looks again in a minute and tells you.'],
    ['drop', 'The wards belong to the cluster now.'],
  ] as const) {
    await one.goesWrong('saveClusterWardTagging', kind);
    await own.callWardTag([ward.id], other.clusterId, renew);
    expect(told.pop()).toBe(message);
  }
  expect(renew).toHaveBeenCalledTimes(1);

  await one.goesWrong('releaseClusterWardTagging', 'drop');
  await own.unTagWardCluster(id, renew);
  expect(told.pop()).toBe('The ward no longer belongs to the cluster.');
  expect(renew).toHaveBeenCalledTimes(2);
});
