// A Korvel Sathi corrects only why she works for her worker, and her request or its answer is lost.
import '../../../testing/mocks';
import { breakLine, later, mendLine } from '../../../testing/line';
import { Handset, sathi, there, worker } from '../../../testing/twoPhones';

jest.mock('@/base/log');

test.each([
  ['never arrives', false],
  ['arrives without an answer', true],
])('where her request %s, the reason is there after the next upload', async (_, arrives) => {
  const hers = await new Handset(sathi, worker).start();
  await hers.refresh('family');
  const id = (await hers.list('family'))[0]!.id;
  const open = async () => hers.openListed('family', await hers.find('family', id));
  expect(await (await open()).press({ workingReasonOnbehalfOthers: 'She is ill' })).toMatchObject({
    state: 'sent',
  });
  await hers.refresh('family');
  const form = await open();
  breakLine(arrives);
  expect(await form.press({ workingReasonOnbehalfOthers: 'Her phone is broken' })).toMatchObject({
    state: 'kept',
  });
  mendLine();
  later(601_000);
  expect(await hers.upload()).toMatchObject({ left: [] });
  expect((await there('family', worker)).find((one) => one.id === id)).toMatchObject({
    workingReasonOnbehalfOthers: 'Her phone is broken',
  });
  expect(await hers.waiting()).toEqual([]);
});
