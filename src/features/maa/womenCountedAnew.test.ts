import { testPhone } from '../../../testing/testPhone';

import type { Meeting } from './meeting';

jest.mock('@/base/log');

let newMeeting: typeof import('./meeting').newMeeting;
const one = testPhone(() => ({ newMeeting } = jest.requireActual('./meeting')));

test('a waiting meeting goes with the number of women who are registered when she corrects it', async () => {
  await one.signIn('61000001');
  const { openEditor, saveRecord, listRecords } = one.app.road;
  const maa = one.kind('maa');
  const first = {
    ...newMeeting(),
    monthId: 12,
    programDateTime: '2026-12-20',
    pwCount: 1,
    totalMothersAttended: 1,
  };
  await one.offline(() => saveRecord(maa, first as Meeting));
  const [waiting] = await listRecords<Meeting>(maa, { sync_status: 0 });

  // Her form counts them anew as it opens.
  const begun = { ...waiting!, pwCount: 3 };
  const editor = openEditor(() => false, begun);
  await one.offline(() => saveRecord(maa, { ...begun, totalMothersAttended: 3 }, waiting, editor));
  expect(await one.upload()).toMatchObject({ sent: 1, left: [] });
  expect(
    (await one.onServer('maa')).find(({ totalMothersAttended }) => totalMothersAttended === 3),
  ).toMatchObject({ pwCount: 3 });
});
