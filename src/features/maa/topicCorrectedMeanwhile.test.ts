// A mothers' meeting that two people correct. The server lists its topic by name alone.
import '../../../testing/mocks';

import { pickList } from '@/state/pickLists';

import { both, later, there, type Any, type Handset } from '../../../testing/twoPhones';

import { openedMeeting } from './meeting';

process.env.KORVEL_AWKWARD = 'yes';
jest.mock('@/base/log');

test('the topic that the Korvel Sathi has corrected stays, where the worker corrects a count', async () => {
  const phones = await both();
  const open = async (phone: Handset) => {
    await phone.refresh('maa');
    const [listed] = await phone.list('maa');
    const { subjectsList, monthsList } = phone.app.state.store.getState().master;
    const lists = {
      places: [],
      quarters: [],
      years: [],
      subjects: pickList('subjectsList', subjectsList),
      months: pickList('monthsList', monthsList),
    };
    return phone.open(phone.kind('maa'), (opened: Any) => openedMeeting(opened, lists), listed);
  };
  const [hers, theirs] = [await open(phones[0]), await open(phones[1])];
  expect(hers.begun.subjectId).toBe(4);
  expect(await theirs.press({ subjectId: 2 })).toMatchObject({ state: 'sent' });
  later(601_000);
  expect(await hers.press({ adlocentsGirls: 7 })).toMatchObject({ state: 'sent' });
  const now = (await there('maa')).find(({ id }) => id === hers.begun.id);
  expect(now).toMatchObject({ adlocentsGirls: 7, subjectId: 2 });
});
