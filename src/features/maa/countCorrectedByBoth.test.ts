// A correction that never arrived, where the forms of two people have both filled in today's number of pregnant women.
import '../../../testing/mocks';

import { breakLine, mendLine } from '../../../testing/line';
import { both, later, there, type Any, type Handset } from '../../../testing/twoPhones';

jest.mock('@/base/log');

test.each([
  ['as it was', 0],
  ['another by now', 7],
])(
  'she is asked about a count that somebody else has corrected, the number registered being %s',
  async (_, more) => {
    const [hers, theirs] = await both();
    await Promise.all([hers.refresh('maa'), theirs.refresh('maa')]);
    const [{ id }] = await hers.list('maa');
    const open = async (phone: Handset) => {
      const start = (opened: Any) => {
        const values = phone.app.samples["mothers' meeting"]!.start(opened) as Any;
        return { ...values, pwCount: Number(values.pwCount) + more };
      };
      return phone.open(phone.kind('maa'), start, await phone.find('maa', id));
    };
    const form = await open(hers);
    breakLine(false);
    await form.press({ others: 3 });
    mendLine();
    later(61_000);
    await (await open(theirs)).press({ others: 5 });
    later(601_000);
    const { left } = await hers.upload();
    expect((await there('maa')).find((one) => one.id === id)).toMatchObject({ others: 5 });
    expect(left.join()).toContain('Somebody else may have corrected it since');
  },
);
