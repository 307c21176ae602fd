// A child that she has added to a couple, whose answer got lost, and that somebody else has corrected since.
import '../../testing/mocks';
import { breakLine, mendLine } from '../../testing/line';
import { Handset, later, there, type Any } from '../../testing/twoPhones';

jest.mock('@/base/log');
const worker = '61000001';

test('the child is not there once more, or she is asked', async () => {
  const phones = [await new Handset(worker).start(), await new Handset('51000001', worker).start()];
  const [hers, theirs] = phones as [Handset, Handset];
  await hers.refresh('eligibleCouple');
  const { id, ...before } = (await there('eligibleCouple', worker)).find(
    ({ ecChildBirthDetailModel: children }) => children?.length === 2,
  );
  const children = (dates: string[]) => (values: Any) => ({
    survivingChild: 2 + dates.length,
    girlCount: before.girlCount + dates.length,
    ecChildBirthDetail: [
      ...values.ecChildBirthDetail.slice(0, 2),
      ...dates.map((childDob, place) => ({ ...values.ecChildBirthDetail[2 + place], childDob })),
    ],
  });
  const correct = async (phone: Handset) => {
    await phone.refresh('eligibleCouple');
    const { kind, start } = phone.app.samples.couple!;
    return phone.open(kind, start as (one?: Any) => Any, await phone.find('eligibleCouple', id));
  };
  const form = await correct(hers);
  breakLine();
  expect(await form.press(children(['2020-02-01']))).toMatchObject({ state: 'kept' });
  mendLine();
  later(660_000);
  expect(await (await correct(theirs)).press(children(['2021-02-01']))).toMatchObject({ state: 'sent' });
  later(660_000);
  await hers.upload();
  const now = (await there('eligibleCouple')).find((one) => one.id === id);
  expect(now).toMatchObject({ survivingChild: 3, girlCount: before.girlCount + 1 });
  expect(now.ecChildBirthDetailModel).toHaveLength(3);
});
