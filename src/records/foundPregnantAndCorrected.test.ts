// A visit finds a woman pregnant, which the server notes with her couple. She corrects the couple before its list has come.
import '../../testing/mocks';
import { gaveUp, isSave, mendLine, reachServer } from '../../testing/line';
import { Handset, later, there, type Any } from '../../testing/twoPhones';

jest.mock('@/base/log');
const worker = '61000001';

/** What becomes of the lists that follow the visit. */
const ways: Record<string, typeof fetch> = {
  'the line has ended before its list came': async () => gaveUp(),
  'its list is still on its way': async (...request) => {
    await new Promise((come) => setTimeout(come, 1000));
    return reachServer(...request);
  },
};

test.each(Object.entries(ways))(
  'a couple stays pregnant, where it is corrected while %s',
  async (_, list) => {
    const hers = await new Handset(worker).start();
    await hers.refresh('eligibleCouple');
    const listed = (await hers.list('eligibleCouple')).find(({ isPregnant }) => !isPregnant);
    const { id: ecId, familyMbrId, femaleName, encrAadharNo } = listed;
    const couple = async () => (await there('eligibleCouple')).find(({ id }) => id === ecId);

    const visit = hers.app.samples['visit to a couple']!;
    const form = await hers.open(visit.kind, visit.start);
    let isSaved = false;
    globalThis.fetch = async (address, options) => {
      if (isSaved) return list(address, options);
      isSaved = isSave(address);
      return reachServer(address, options);
    };
    const found = { ecId, familyMbrId, femaleName, encrAadharNo, visitDate: '2026-12-01', isPregnant: true };
    expect(await form.press(found)).toMatchObject({ state: 'sent' });
    expect(await couple()).toMatchObject({ isPregnant: true });

    later();
    const { kind, start } = hers.app.samples.couple!;
    const opened = await hers.find('eligibleCouple', ecId);
    const correction = await hers.open(kind, start as (one?: Any) => Any, opened);
    mendLine();
    expect(await correction.press({ mobNo: '9876500009' })).toMatchObject({ state: 'sent' });
    expect(await couple()).toMatchObject({ mobNo: '9876500009', isPregnant: true });
  },
);
