import { testPhone } from '../../../testing/testPhone';

import type { Stored } from './record';

jest.mock('@/base/log');

const one = testPhone(() => ({
  ...jest.requireActual<typeof import('./kinds')>('./kinds'),
  ...jest.requireActual<typeof import('./lookups')>('./lookups'),
  ...jest.requireActual<typeof import('./record')>('./record'),
}));
const { own } = one;

// Of a day that nobody has followed up so far, the list tells nothing of a follow-up. Of the others it does.
test('a deworming day that is followed up after another one says so, too', async () => {
  await one.signIn('61000001');
  const { saveRecord, openEditor } = one.app.road;
  const followUp = async (isIts: (day: Stored) => boolean) => {
    const { sync_status: _, ...day } = (await own.ownRecords().load()).find(isIts)!;
    const start = own.startOfFollowUp(day);
    const editor = openEditor(undefined, start);
    // She goes from house to house, and the list comes anew before her request.
    one.later(601_000);
    const saved = saveRecord(own.nddFollowUp, start, { ...day, rowKey: Number(day.id) }, editor);
    expect(await saved).toMatchObject({ state: 'sent' });
    return (await one.onServer('ndd')).find(({ id }) => id === day.id);
  };
  const first = await followUp(({ approvedLevelId }) => approvedLevelId === 1);
  const rejected = await followUp(({ approvedLevelId }) => approvedLevelId === 9);
  expect([first, rejected]).toMatchObject([{ isFollowUpDone: true }, { isFollowUpDone: true }]);
});
