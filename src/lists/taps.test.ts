import { shownAlert } from '@/base/alerts';
import { setLanguage } from '@/base/texts';
import { RoleId } from '@/records/chain';

import { offerToView, refusing, ruralWorkerAndSathi, usualLevels } from './chain';
import type { ListSituation } from './declaration';
import { followTaps, tapFor } from './taps';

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

test('a refusal has words also where the server has no name for the level', async () => {
  await setLanguage('en');
  const open = jest.fn();
  jest.useFakeTimers();
  followTaps([{ say: () => '', open: 'edit' }], {}, at(RoleId.UCF), open);
  jest.runAllTimers();
  expect([shownAlert.get()?.message, open.mock.calls]).toEqual(['Already Approved', []]);
});
