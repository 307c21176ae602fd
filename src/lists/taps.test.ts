import { RoleId } from '@/records/chain';

import { offerToView, refusing, ruralWorkerAndSathi, usualLevels } from './chain';
import type { ListSituation } from './declaration';
import { tapFor } from './taps';

const at = (role: number, beginsWithBlock?: true) => ({ role, beginsWithBlock }) as ListSituation;
const refuse = [...refusing(ruralWorkerAndSathi, usualLevels), { open: 'edit' as const }];

test.each([
  ['a village', RoleId.KORVEL_RURAL, 2],
  ['a town', RoleId.KORVEL_URBAN, 16],
])('what a Korvel Sathi has approved in %s is not opened for a correction', (_, role, approvedLevelId) => {
  expect(tapFor(offerToView, { approvedLevelId }, at(role))).toMatchObject({ open: 'view' });
  expect(tapFor(refuse, { approvedLevelId }, at(role))).toMatchObject({
    say: 'Approval already done by Korvel Sathi.',
  });
});

test("a town's record that waits for the UCF from the first can be corrected, and she decides on it", () => {
  const waiting = { approvedLevelId: 16 };
  expect(tapFor(offerToView, waiting, at(RoleId.KORVEL_URBAN, true))).toMatchObject({ open: 'edit' });
  expect(tapFor(offerToView, waiting, at(RoleId.UCF))).toMatchObject({ open: 'edit' });
});
