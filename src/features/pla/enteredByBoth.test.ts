// A planned meeting that two people enter:
// the worker's request got lost on its way, and her Korvel Sathi has entered the same.
import '../../../testing/mocks';
import { later, loseSaves, mendLine } from '../../../testing/line';
import { Handset, there, type Any } from '../../../testing/twoPhones';

jest.mock('@/base/log');
const worker = '61000001';

test('what she has counted is not taken for sent, where another has entered the meeting with another count', async () => {
  const hers = await new Handset(worker).start();
  const theirs = await new Handset('51000001', worker).start();
  for (const phone of [hers, theirs]) await phone.refresh('pla');
  const { id } = (await hers.list('pla')).find(({ meetingName }) => !meetingName);
  const open = async (phone: Handset) =>
    phone.open(
      phone.kind('pla'),
      phone.app.samples['participatory meeting']!.start as (opened?: Any) => Any,
      await phone.find('pla', id),
    );
  const [form, other] = [await open(hers), await open(theirs)];
  const typed = { meetingName: 'Water', mtypeId: 1, mtitleId: 1, spId: 1, awcSevikaName: 'Hemlata' };
  loseSaves();
  expect(await form.press({ ...typed, menCounts: 11 })).toMatchObject({ state: 'kept' });
  mendLine();
  later(660_000);
  expect(await other.press({ ...typed, menCounts: 4 })).toMatchObject({ state: 'sent' });
  later(660_000);
  const { left } = await hers.upload();
  const { menCounts } = (await there('pla')).find((one) => one.id === id);
  // Either the server has hers, or she is asked.
  expect({ menCounts, asked: left.length }).not.toEqual({ menCounts: 4, asked: 0 });
});
