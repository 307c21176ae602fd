// Her answer got lost, she has corrected something else since, and somebody else the same as she had.
import '../../../testing/mocks';
import { breakLine, later, mendLine } from '../../../testing/line';
import { Handset, there, type Any } from '../../../testing/twoPhones';

jest.mock('@/base/log');
const worker = '61000001';

test.each([
  ['in her list', false],
  ['in the report, where she reads the tola as it was corrected', true],
])(
  'the tola that her Korvel Sathi has corrected after her is not taken back unasked, where she corrects the mobile number %s',
  async (_, isInReport) => {
    const hers = await new Handset(worker).start();
    const theirs = await new Handset('51000001', worker).start();
    await hers.refresh('family');
    const { id } = (await hers.list('family')).find(({ approvedLevelId }) => approvedLevelId === 1);
    const stored = async () => (await there('family')).find((one) => one.id === id);
    const correct = async (phone: Handset, changes: Any, opened?: Any) => {
      const start = phone.app.samples.family!.start as (opened?: Any) => Any;
      const form = await phone.open(phone.kind('family'), start, opened ?? (await phone.find('family', id)));
      return form.press(changes);
    };
    breakLine();
    expect(await correct(hers, { tolaName: 'Upper' })).toMatchObject({ state: 'kept' });
    mendLine();
    hers.connected(false);
    later(660_000);
    await theirs.refresh('family');
    expect(await theirs.find('family', id)).toMatchObject({ tolaName: 'Upper' });
    expect(await correct(theirs, { tolaName: 'Lower' })).toMatchObject({ state: 'sent' });
    later(660_000);
    const shown = isInReport ? { ...(await stored()), rowKey: id } : undefined;
    await correct(hers, { mobNo: '9876511111' }, shown);
    hers.connected(true);
    const { left } = await hers.upload();
    // She is asked, or the later correction stands.
    if (left.length === 0) expect(await stored()).toMatchObject({ tolaName: 'Lower' });
  },
);
