// A row inside a record that she has corrected, whose answer got lost, and that somebody else has corrected since.
import '../../testing/mocks';
import { breakLine, mendLine } from '../../testing/line';
import { Handset, later, there, type Any } from '../../testing/twoPhones';

jest.mock('@/base/log');
const worker = '61000001';

const claim = {
  table: 'incentive',
  async open(phone: Handset, id: number) {
    const { claim: kind, wholeClaim, allClaimsOf, openedSheet } = phone.app.own;
    const opened = await wholeClaim(
      (await allClaimsOf({ userCode: worker })).find((one: Any) => one.id === id),
    );
    const sheet = await openedSheet(opened.fnYearId, opened.monthId, opened.incentiveDetails, true).ask();
    const form = await phone.open(kind, () => ({ ...opened, sheet }), {
      ...opened,
      rowKey: id,
      sync_status: 1,
    });
    return (value: string) => form.press({ counts: { '2/7': value } });
  },
  said: ({ incentiveDetails }: Any) =>
    incentiveDetails.find((line: Any) => line.masterIncentivesId === 7).claimedCount,
};
const child = {
  table: 'ndd',
  async open(phone: Handset, id: number) {
    const { kind, start, opens } = phone.app.samples['deworming day']!;
    const { data } = (await (kind as Any).list({ userCode: worker }, 0)) as { data: Any[] };
    const listed = { ...data.find((one) => one.id === id), rowKey: id, sync_status: 1 };
    const opened = { ...listed, ...((await opens?.(listed))?.params as Any)?.formData };
    const form = await phone.open(kind, start as (one?: Any) => Any, {
      ...opened,
      rowKey: id,
      sync_status: 1,
    });
    return (ageyear: string) =>
      form.press(({ nddDetatils: [first, ...others] }: Any) => ({
        nddDetatils: [{ ...first, ageyear }, ...others],
      }));
  },
  said: ({ nddDetails }: Any) => nddDetails[0].ageYears,
};

test.each([
  ['the count of a claim', claim],
  ['the age of a child on a deworming day', child],
])('%s stays as the other has corrected it, or she is asked', async (_, { table, open, said }) => {
  const [hers, theirs] = [await new Handset(worker).start(), await new Handset('51000001', worker).start()];
  const { id } = (await there(table, worker))
    .filter((one) => one.incentiveDetails || one.nddDetails?.length)
    .at(-1)!;
  const save = await open(hers, id);
  breakLine();
  expect(await save('5')).toMatchObject({ state: 'kept' });
  mendLine();
  later(660_000);
  expect(await (await open(theirs, id))('9')).toMatchObject({ state: 'sent' });
  later(660_000);
  await hers.upload();
  expect(String(said((await there(table)).find((one) => one.id === id)))).toBe('9');
});
