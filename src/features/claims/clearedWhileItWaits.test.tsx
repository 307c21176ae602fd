// A claim that waits on the phone, corrected in its real form: that begins before its rows have come from the server.
import '../../../testing/mocks';

import { cleanup } from '@testing-library/react-native';

import { listRecords } from '@/records/lists';

import { save, type } from '../../../testing/hands';
import { later, loseSaves, mendLine } from '../../../testing/line';
import { desk, open, signIn } from '../../../testing/screens';

import { allClaimsOf, claim, wholeClaim } from './claim';

jest.mock('@/platform/filePart', () => jest.requireActual('@/platform/filePart.web'));

const worker = '61000001';
const linesThere = async (id: number) => {
  const claims = (await desk().demo('records?kind=incentive')) as Record<string, unknown>[];
  const lines = claims.find((one) => one.id === id)!.incentiveDetails as Record<string, unknown>[];
  return lines
    .filter(({ claimedCount }) => claimedCount)
    .map((line) => [line.masterIncentivesId, line.claimedCount]);
};

test('a count that she clears in a claim that waits is not claimed', async () => {
  await signIn(worker);
  const [listed] = await allClaimsOf({ userCode: worker });
  open('IncentivesModuleEditPage', { formData: await wholeClaim(listed!) });
  // One meeting, and two malaria slides.
  await type('Claimed Count', '1', 1);
  await type('Claimed Count', '2', 2);
  loseSaves();
  expect(await save()).toContain('The server did not say whether it has the record');
  cleanup();
  mendLine();
  later();
  const [waiting] = await listRecords(claim, { sync_status: 0 });
  open('IncentivesModuleEditPage', { formData: waiting });
  await type('Claimed Count', '', 2);
  expect(await save()).toBe('Record saved successfully');
  expect(await linesThere(listed!.id)).toEqual([[6, 1]]);
});
