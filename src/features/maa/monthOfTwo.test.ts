// A mothers' meeting whose day two people correct, each from their own phone.
import '../../../testing/mocks';

import { desk, Handset, later, there } from '../../../testing/twoPhones';

jest.mock('@/base/log');
const [worker, sathi] = ['61000001', '51000001'];

test('the month of a mothers’ meeting is that of its day, where two people have corrected the day', async () => {
  const phones = [await new Handset(worker).start(), await new Handset(sathi, worker).start()] as const;
  const rows = await there('maa');
  const meeting = rows.find(({ userCode }) => userCode === worker)!;
  const held = { programDateTime: '2026-10-05T05:30:00.000Z', monthId: 10, statusId: 13, approvedLevelId: 1 };
  Object.assign(meeting, held);
  await desk().demo('records', { kind: 'maa', rows });
  for (const phone of phones) await phone.refresh('maa');
  const open = async (phone: Handset) =>
    phone.open(
      phone.kind('maa'),
      phone.app.samples["mothers' meeting"]!.start as never,
      await phone.find('maa', meeting.id),
    );
  const [hers, theirs] = [await open(phones[0]), await open(phones[1])];
  // The form sets the month to that of the day which is picked.
  expect(await theirs.press({ programDateTime: '2026-11-07', monthId: 11 })).toMatchObject({ state: 'sent' });
  later(601_000);
  expect(await hers.press({ programDateTime: '2026-10-12', monthId: 10 })).toMatchObject({ state: 'sent' });
  const now = (await there('maa')).find(({ id }) => id === meeting.id);
  expect([new Date(now.programDateTime).getMonth() + 1, now.monthId]).toEqual([10, 10]);
});
