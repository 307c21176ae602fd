// One person alone enters a planned meeting, and leaves the day as her form shows it.
import { testPhone } from '../../../testing/testPhone';

jest.mock('@/base/log');

const one = testPhone(() => jest.requireActual<typeof import('./meeting')>('./meeting'));
const { own } = one;

test('the day and the number that her form has shown are there, whatever the planned record had', async () => {
  await one.signIn('61000001');
  const { refreshList, listRecords, openEditor } = one.app.road;
  await refreshList(own.pla);
  const planned = (await listRecords(own.pla)).find((meeting) => !own.isEntered(meeting))!;
  const rows = await one.onServer('pla');
  Object.assign(
    rows.find(({ id }) => id === planned.id)!,
    {
      meetingDate: '2026-10-02',
      scheduledDate: '2026-11-05',
    },
  );
  await one.desk().demo('records', { kind: 'pla', rows });
  await refreshList(own.pla);
  const opened = (await listRecords(own.pla)).find(({ id }) => id === planned.id)!;
  const begun = own.PLAFormInitialValues(opened);
  expect(begun).toMatchObject({ meetingDate: '2026-11-05' });
  const typed = { ...begun, mtypeId: 1, mtitleId: 1, meetingName: 'Health', menCounts: 3 };
  expect(await own.saveMeeting(typed, opened, openEditor(undefined, begun))).toMatchObject({ state: 'sent' });
  expect((await one.onServer('pla')).find(({ id }) => id === planned.id)).toMatchObject({
    meetingDate: '2026-11-05',
  });
});
