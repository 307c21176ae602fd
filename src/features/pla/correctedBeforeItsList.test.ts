// One person alone corrects a planned meeting that she has just entered.
import { breakLine, gaveUp, isSave, mendLine, reachServer } from '../../../testing/line';
import { testPhone } from '../../../testing/testPhone';

import type { Meeting } from './meeting';

jest.mock('@/base/log');

const one = testPhone(() => jest.requireActual<typeof import('./meeting')>('./meeting'));
const { own } = one;

const entered = { meetingDate: '2026-12-20', mtypeId: 1, mtitleId: 1, meetingName: 'Health', menCounts: 3 };

/** A planned meeting of her list: opened and saved by its form, and as the server has it. */
async function plannedMeeting() {
  await one.signIn('61000001');
  const { refreshList, listRecords, openEditor } = one.app.road;
  await refreshList(own.pla);
  const [planned] = (await listRecords(own.pla)).filter((meeting) => !own.isEntered(meeting));
  return {
    async save(changes: Partial<Meeting>) {
      const opened = (await listRecords(own.pla)).find(({ id }) => id === planned!.id)!;
      const begun = own.PLAFormInitialValues(opened);
      return own.saveMeeting({ ...begun, ...changes }, opened, openEditor(undefined, begun));
    },
    there: async () => (await one.onServer('pla')).find(({ id }) => id === planned!.id),
  };
}

test('it keeps the day on which it was held, where the list has not come since', async () => {
  const { save, there } = await plannedMeeting();
  // The server takes the meeting, and then there is no line for a while.
  let isBroken = false;
  globalThis.fetch = async (address, options) => {
    if (isBroken) return gaveUp();
    isBroken = isSave(address);
    return reachServer(address, options);
  };
  expect(await save(entered)).toMatchObject({ state: 'sent' });
  await new Promise((resolve) => setTimeout(resolve, 300));
  await one.offline(() => save({ menCounts: 4 }));
  mendLine();
  one.later();
  expect(await one.upload()).toMatchObject({ left: [] });
  expect(await there()).toMatchObject({ menCounts: 4, meetingDate: '2026-12-20' });
});

test('her own meeting is not taken for somebody else’s, where no answer came twice', async () => {
  const { save, there } = await plannedMeeting();
  breakLine();
  await save(entered);
  mendLine();
  one.later();
  breakLine(false);
  await save({ menCounts: 4 });
  mendLine();
  one.later(601_000);
  expect(await one.upload()).toMatchObject({ left: [] });
  expect(await there()).toMatchObject({ menCounts: 4 });
});

test('the number that the server gives a new meeting is nobody’s correction, where her next request never arrived', async () => {
  await one.signIn('61000001');
  const { refreshList, listRecords, openEditor } = one.app.road;
  await refreshList(own.pla);
  const day = '2020-04-05';
  const save = (changes: Partial<Meeting>, opened?: Meeting) => {
    const begun = own.PLAFormInitialValues(opened);
    return own.saveMeeting({ ...begun, ...changes }, opened, openEditor(undefined, begun));
  };
  // She sees a slip at once, while the list with the number is still on its way.
  await one.goesWrong('getPlaListById', 'late', { delay: 400 });
  expect(await save({ ...entered, meetingDate: day })).toMatchObject({ state: 'sent' });
  const [opened] = (await listRecords(own.pla)).filter(({ meetingDate }) => meetingDate === day);
  breakLine(false);
  expect(await save({ menCounts: 4 }, opened)).toMatchObject({ state: 'kept' });
  mendLine();
  one.later(601_000);
  expect(await one.upload()).toMatchObject({ left: [] });
  const there = (await one.onServer('pla')).filter(({ meetingDate }) => meetingDate === day);
  expect(there).toEqual([expect.objectContaining({ menCounts: 4 })]);
});
