// A correction waits, and an upload has met a question about it that she has not read:
// her next "Save" is no answer to it.
import '../../../testing/mocks';
import { desk, Handset, later, there, type Any } from '../../../testing/twoPhones';

jest.mock('@/base/log');

test.each([
  ['was open before the question came', (phone: Handset, id: number) => phone.find('family', id), true],
  [
    'shows the household as the server has it',
    async (_: Handset, id: number) => ({
      ...(await there('family')).find((one) => one.id === id),
      rowKey: id,
    }),
    false,
  ],
])('a rejection is not taken back unread by a form that %s', async (_, look, isOpenBefore) => {
  const hers = await new Handset('61000001').start();
  const { kind, start } = hers.app.samples.family!;
  await hers.refresh('family');
  const { id } = (await hers.list('family'))[0];
  const open = async (opened: Any) => hers.open(kind, start as (one?: Any) => Any, opened);
  hers.connected(false);
  await (await open(await hers.find('family', id))).press({ tolaName: 'Upper' });
  later(3_600_000);
  const rows = await there('family');
  Object.assign(
    rows.find((one) => one.id === id),
    { statusId: 5, approvedLevelId: 9, ksAprRemarks: 'Count anew' },
  );
  await desk().demo('records', { kind: 'family', rows });
  hers.connected(true);
  const before = isOpenBefore ? await open(await look(hers, id)) : undefined;
  expect((await hers.upload()).left).toEqual([expect.stringContaining('rejected meanwhile')]);
  const form = before ?? (await open(await look(hers, id)));
  const saved = async () => (await there('family')).find((one) => one.id === id);
  expect(await form.press({ houseNo: '77' })).toMatchObject({
    state: 'refused',
    message: expect.stringContaining('Count anew'),
  });
  expect(await saved()).toMatchObject({ approvedLevelId: 9 });
  expect(await form.press({})).toMatchObject({ state: 'sent' });
  expect(await saved()).toMatchObject({ tolaName: 'Upper', houseNo: '77' });
});
