// She has said that hers takes the place of the other one; that answer gets lost, too, and the other corrects it once more.
import '../../testing/mocks';
import { breakLine, mendLine } from '../../testing/line';
import { Handset, later, there, type Any } from '../../testing/twoPhones';

jest.mock('@/base/log');
const worker = '61000001';

test('she is asked about the second correction, too', async () => {
  const [hers, theirs] = [await new Handset(worker).start(), await new Handset('51000001', worker).start()];
  await hers.refresh('maa');
  const [{ id }] = (await hers.list('maa')) as [Any];
  const correct = async (phone: Handset, remarks: string) => {
    await phone.refresh('maa');
    const { kind, start } = phone.app.samples["mothers' meeting"]!;
    const form = await phone.open(kind, start as (one?: Any) => Any, await phone.find('maa', id));
    return form.press({ remarks });
  };
  const lost = async (send: () => Promise<unknown>) => {
    breakLine();
    await send();
    mendLine();
    later(660_000);
  };
  const asked = { left: [expect.stringContaining('Somebody else has corrected')] };
  await lost(() => correct(hers, 'Few came'));
  await correct(theirs, 'Many came');
  later(660_000);
  expect(await hers.upload()).toMatchObject(asked);
  const [{ kind, row }] = (await hers.waiting()) as [Any];
  await hers.app.sendAgain(kind, row.rowKey, worker);
  await lost(() => hers.upload());
  expect((await there('maa')).find((one) => one.id === id)).toMatchObject({ remarks: 'Few came' });
  await correct(theirs, 'Many came');
  later(660_000);
  expect(await hers.upload()).toMatchObject(asked);
});
