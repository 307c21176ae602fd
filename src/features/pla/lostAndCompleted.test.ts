// A planned meeting that she has entered, whose answer got lost, and which her Korvel Sathi has corrected since.
import '../../../testing/mocks';
import { breakLine, later, mendLine } from '../../../testing/line';
import { Handset, there, type Any } from '../../../testing/twoPhones';

jest.mock('@/base/log');
const worker = '61000001';

test.each([
  [
    'she reads that the meeting may be her own, where another corrects a count of hers',
    { menCounts: 12 },
    'press "Delete" beside this one on the page "Sync Data".',
    undefined,
  ],
  [
    'she reads what is deleted with it, where she has corrected the meeting since herself',
    { menCounts: 12 },
    'enter that in your list once more.',
    { womenCounts: 9 },
  ],
  [
    'the meeting is taken for her own, where another fills in a count that she has left blank',
    { scCounts: 12 },
    undefined,
    undefined,
  ],
])('%s', async (_, correction, hint, hersSince) => {
  const hers = await new Handset(worker).start();
  const theirs = await new Handset('51000001', worker).start();
  await hers.refresh('pla');
  const { id } = (await hers.list('pla')).find(({ meetingName }) => !meetingName);
  const open = async (phone: Handset) =>
    phone.open(
      phone.kind('pla'),
      phone.app.samples['participatory meeting']!.start as (opened?: Any) => Any,
      await phone.find('pla', id),
    );
  const form = await open(hers);
  breakLine();
  const typed = { meetingName: 'Water', mtypeId: 1, mtitleId: 1, spId: 1, awcSevikaName: 'Hemlata' };
  expect(await form.press({ ...typed, menCounts: 11 })).toMatchObject({ state: 'kept' });
  mendLine();
  if (hersSince) {
    hers.connected(false);
    expect(await (await open(hers)).press(hersSince)).toMatchObject({ state: 'kept' });
    hers.connected(true);
  }
  later(660_000);
  await theirs.refresh('pla');
  expect(await (await open(theirs)).press(correction)).toMatchObject({ state: 'sent' });
  later(660_000);
  const question = hint ? [expect.stringMatching(new RegExp(`It may also be your own.*${hint}$`))] : [];
  expect(await hers.upload()).toMatchObject({ left: question });
  for (const { row } of await hers.waiting())
    await hers.app.discardRecord(hers.kind('pla'), row.rowKey, worker);
  expect((await there('pla')).find((one) => one.id === id)).toMatchObject(correction);
});
