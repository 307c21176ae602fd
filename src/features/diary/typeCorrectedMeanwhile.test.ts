// A diary meeting whose type somebody else has corrected.
// The server leaves out the lists of questions that it does not have.
import '../../../testing/mocks';

import { both, later, there, type Handset } from '../../../testing/twoPhones';

process.env.KORVEL_AWKWARD = 'yes';
jest.mock('@/base/log');

test('the worker can correct the agenda of a meeting that has another type by now, and no answers yet', async () => {
  const phones = await both();
  for (const phone of phones) await phone.refresh('diaryMeeting');
  const { id } = (await phones[0].list('diaryMeeting')).find(({ meetingTypeId }) => meetingTypeId === 2);
  const open = async (phone: Handset) =>
    phone.open(
      phone.kind('diaryMeeting'),
      phone.app.samples['diary meeting']!.start as never,
      await phone.find('diaryMeeting', id),
    );
  const [hers, theirs] = [await open(phones[0]), await open(phones[1])];
  expect(await theirs.press({ meetingTypeId: 1, hscHwcMeetingList: [] })).toMatchObject({ state: 'sent' });
  later(601_000);
  expect(await hers.press({ meetingAgenda: 'Fever' })).toMatchObject({ state: 'sent' });
  const now = (await there('diaryMeeting')).find((one) => one.id === id);
  expect(now).toMatchObject({ meetingTypeId: 1, meetingAgenda: 'Fever' });
});
