// A record that is approved already. Somebody corrects and approves it once more, while the worker's correction waits.
import '../../../testing/mocks';
import { both, desk, later, there, worker, type Any, type Handset } from '../../../testing/twoPhones';

jest.mock('@/base/log');

test.each([1, 2, 8])(
  'before her correction takes the new approval away, she reads of it (from level %s)',
  async (level) => {
    const rows = await there('family');
    const { id } = rows.find((one) => one.userCode === worker)!;
    const stand = async (change: object) => {
      const now = await there('family');
      Object.assign(
        now.find((one) => one.id === id)!,
        change,
      );
      await desk().demo('records', { kind: 'family', rows: now });
    };
    await stand({ statusId: 13, approvedLevelId: level, entryDate: '2026-12-01T10:00:00' });
    const phones = await both();
    const correct = async (phone: Handset, change: Any) => {
      const { kind, start } = phone.app.samples.family!;
      return (await phone.open(kind, start, await phone.find('family', id))).press(change);
    };
    for (const phone of phones) await phone.refresh('family');
    phones[0].connected(false);
    expect(await correct(phones[0], { mobNo: '9876500011' })).toMatchObject({ state: 'kept' });
    later(3_600_000);
    expect(await correct(phones[1], { houseNo: '47' })).toMatchObject({ state: 'sent' });
    // Her Korvel Sathi approves what she has corrected.
    await stand({ statusId: 13, approvedLevelId: 2 });
    later(3_600_000);
    phones[0].connected(true);
    const { left } = await phones[0].upload();
    const { approvedLevelId } = (await there('family')).find((one) => one.id === id)!;
    expect({ left, approvedLevelId }).toEqual({
      left: [expect.stringContaining('has been approved')],
      approvedLevelId: 2,
    });
  },
);
