// A value that she has entered, whose answer got lost, and that somebody else has corrected or cleared since.
import '../../testing/mocks';
import { breakLine, mendLine } from '../../testing/line';
import { desk, Handset, later, there, type Any } from '../../testing/twoPhones';

jest.mock('@/base/log');
const worker = '61000001';

test.each([
  ["mothers' meeting", 'maa', 'remarks', [null, 'Few came', 'Many came']],
  ['newborn care report', 'hbnc', 'stillBirthCount', [0, 2, 1]],
  ['newborn care report, where it is cleared', 'hbnc', 'stillBirthCount', [1, 3, 0]],
] as const)(
  'in a %s, the correction is not taken back in silence',
  async (called, table, field, [before, hers, theirs]) => {
    const sample = called.split(',')[0]!;
    const phones = [
      await new Handset(worker).start(),
      await new Handset('51000001', worker).start(),
    ] as const;
    const { kind } = phones[0].app.samples[sample]!;
    await phones[0].app.refreshList(kind);
    const [{ id }] = await phones[0].app.listRecords<Any>(kind);
    const rows = await there(table);
    Object.assign(
      rows.find((one) => one.id === id),
      { statusId: 13, approvedLevelId: 2, [field]: before },
    );
    await desk().demo('records', { kind: table, rows });
    const correct = async (phone: Handset, value: unknown) => {
      const { kind: of, start } = phone.app.samples[sample]!;
      await phone.app.refreshList(of);
      const opened = (await phone.app.listRecords<Any>(of)).find((one) => one.id === id);
      const form = await phone.open(of, start, opened);
      return () => form.press({ [field]: value });
    };
    const save = await correct(phones[0], hers);
    breakLine();
    expect(await save()).toMatchObject({ state: 'kept' });
    mendLine();
    later(660_000);
    expect(await (await correct(phones[1], theirs))()).toMatchObject({ state: 'sent' });
    later(660_000);
    await phones[0].upload();
    expect((await there(table)).find((one) => one.id === id)).toMatchObject({ [field]: theirs });
  },
);
