// She corrects a meeting that she has saved a moment ago, before its list has come anew.
import { gaveUp, isSave, mendLine, reachServer } from '../../../testing/line';
import { testPhone } from '../../../testing/testPhone';

import type { Meeting } from './meeting';

jest.mock('@/base/log');

let own: typeof import('./meeting');
const one = testPhone(() => {
  own = jest.requireActual('./meeting');
});

test('a meeting keeps the day on which it was held', async () => {
  await one.signIn('61000001');
  const { refreshList, listRecords, openEditor } = one.app.road;
  await refreshList(own.pla);
  const [planned] = (await listRecords(own.pla)).filter((meeting) => !own.isEntered(meeting));
  const inList = async () => (await listRecords(own.pla)).find(({ id }) => id === planned!.id)!;
  const save = async (changes: Partial<Meeting>) => {
    const opened = await inList();
    const begun = own.PLAFormInitialValues(opened);
    return own.saveMeeting({ ...begun, ...changes }, opened, openEditor(undefined, begun));
  };
  // The server takes the meeting, and then there is no line for a while.
  let isBroken = false;
  globalThis.fetch = async (address, options) => {
    if (isBroken) return gaveUp();
    isBroken = isSave(address);
    return reachServer(address, options);
  };
  const typed = { meetingDate: '2026-12-20', mtypeId: 1, mtitleId: 1, meetingName: 'Health', menCounts: 3 };
  expect(await save(typed)).toMatchObject({ state: 'sent' });
  await new Promise((resolve) => setTimeout(resolve, 300));
  await one.offline(() => save({ menCounts: 4 }));
  mendLine();
  one.later();
  expect(await one.upload()).toMatchObject({ left: [] });
  const there = (await one.onServer('pla')).find(({ id }) => id === planned!.id);
  expect(there).toMatchObject({ menCounts: 4, meetingDate: '2026-12-20' });
});
