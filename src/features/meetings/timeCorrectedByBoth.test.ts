// A meeting whose time two people correct, each from their own phone.
import '../../../testing/mocks';

import { both, desk, later, there, worker, type Handset } from '../../../testing/twoPhones';

jest.mock('@/base/log');

const morning = { time: '10:15', hour: '10:15:00', meridianType: 'AM' };
test.each([
  ['otherMeeting', 'other meeting', 'meetingTime', morning],
  ['wellness', 'wellness activity', 'activityTime', morning],
  ['diaryMeeting', 'diary meeting', 'meetingTime', morning],
  // Only one of its two fields is another than before.
  ['wellness', 'wellness activity', 'activityTime', { time: '22:00', hour: '10:00:00', meridianType: 'PM' }],
])('the time of a meeting (%s) is as she has said', async (table, sample, key, { hour, ...said }) => {
  const phones = await both();
  const rows = await there(table);
  const meeting = rows.find(({ userCode }) => userCode === worker)!;
  Object.assign(meeting, { [key]: '10:00:00', meridianType: 'AM', statusId: 13, approvedLevelId: 1 });
  await desk().demo('records', { kind: table, rows });
  for (const phone of phones) await phone.refresh(table);
  const open = async (phone: Handset) =>
    phone.open(
      phone.kind(table),
      phone.app.samples[sample]!.start as never,
      await phone.find(table, meeting.id),
    );
  const [hers, theirs] = [await open(phones[0]), await open(phones[1])];
  // The form writes a time in two fields.
  const theirTime =
    said.meridianType === 'AM'
      ? { time: '15:00', [key]: '03:00:00', meridianType: 'PM' }
      : { time: '09:00', [key]: '09:00:00', meridianType: 'AM' };
  expect(await theirs.press(theirTime)).toMatchObject({ state: 'sent' });
  later(601_000);
  expect(await hers.press({ ...said, [key]: hour })).toMatchObject({ state: 'sent' });
  const now = (await there(table)).find(({ id }) => id === meeting.id);
  expect([now[key], now.meridianType]).toEqual([hour, said.meridianType]);
});
