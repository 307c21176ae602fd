// A couple's record also holds which method was chosen last. No form shows that, so nobody has corrected it.
import '../../testing/mocks';
import { breakLine, mendLine } from '../../testing/line';
import { Handset, later, there, type Any } from '../../testing/twoPhones';

jest.mock('@/base/log');

const [worker, sathi] = ['61000001', '51000001'];

test.each([
  ['has arrived', true],
  ['never arrived', false],
])(
  'she is not told that her method was corrected, where her request %s and another was added',
  async (_, arrives) => {
    const hers = await new Handset(worker).start();
    const theirs = await new Handset(sathi, worker).start();
    await hers.refresh('eligibleCouple');
    const { id } = (await hers.list('eligibleCouple')).find(
      (one) => !one.isPregnant && one.ecRegConMethodList?.length === 1,
    );
    const choose = async (phone: Handset, conMethodId: number) => {
      await phone.refresh('eligibleCouple');
      const { start } = phone.app.samples.couple!;
      const form = await phone.open(
        phone.kind('eligibleCouple'),
        start,
        await phone.find('eligibleCouple', id),
      );
      // As the form does it at each tick.
      return form.press(({ ecRegConMethodList: chosen }: Any) => ({
        isFamilyPlanning: true,
        ecRegConMethodList: [...(chosen ?? []), { conMethodId }],
        fpInstrumentNameId: conMethodId,
      }));
    };
    breakLine(arrives);
    expect(await choose(hers, 11)).toMatchObject({ state: 'kept' });
    mendLine();
    later(3_600_000);
    expect(await choose(theirs, 12)).toMatchObject({ state: 'sent' });
    later(3_600_000);
    const { left } = await hers.upload();
    expect(left).not.toEqual([expect.stringContaining('it takes the place of that')]);
    const { ecRegConMethodList } = (await there('eligibleCouple')).find((one) => one.id === id)!;
    expect(ecRegConMethodList).toHaveLength(arrives ? 3 : 2);
  },
);
