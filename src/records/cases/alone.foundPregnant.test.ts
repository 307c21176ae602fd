// A visit finds a woman pregnant, which the server notes with her couple.
// She corrects the couple before its list has come.
import '../../../testing/mocks';
import { gaveUp, isSave, mendLine, reachServer } from '../../../testing/line';
import { Handset, later, there, type Any } from '../../../testing/twoPhones';

jest.mock('@/base/log');
const worker = '61000001';

/** What becomes of the visit's answer, and of the lists that follow it. */
const ways: Record<string, { answer?: 'late' | 'lost'; list?: typeof fetch }> = {
  'the line has ended before its list came': { list: async () => gaveUp() },
  'its list is still on its way': {
    list: async (...request) => {
      await new Promise((come) => setTimeout(come, 1000));
      return reachServer(...request);
    },
  },
  "the visit's answer is still on its way": { answer: 'late' },
  "the visit's answer was lost": { answer: 'lost', list: async () => gaveUp() },
};

test.each(Object.entries(ways))(
  'a couple stays pregnant, where it is corrected while %s',
  async (_, { answer, list = reachServer }) => {
    const hers = await new Handset(worker).start();
    await hers.refresh('eligibleCouple');
    const listed = (await hers.list('eligibleCouple')).find(({ isPregnant }) => !isPregnant);
    const { id: ecId, familyMbrId, femaleName, encrAadharNo } = listed;
    const couple = async () => (await there('eligibleCouple')).find(({ id }) => id === ecId);

    const visit = hers.app.samples['visit to a couple']!;
    const form = await hers.open(visit.kind, visit.start);
    let arrived = () => {};
    const arrival = new Promise<void>((resolve) => (arrived = resolve));
    let letThrough = () => {};
    const delay = new Promise<void>((resolve) => (letThrough = resolve));
    let isSaved = false;
    globalThis.fetch = async (address, options) => {
      if (isSaved) return list(address, options);
      isSaved = isSave(address);
      const reply = await reachServer(address, options);
      if (!isSaved) return reply;
      arrived();
      if (answer === 'late') await delay;
      return answer === 'lost' ? gaveUp() : reply;
    };
    const found = { ecId, familyMbrId, femaleName, encrAadharNo, visitDate: '2026-12-01', isPregnant: true };
    const saving = form.press(found);
    await (answer === 'late' ? arrival : saving);
    expect(await couple()).toMatchObject({ isPregnant: true });

    later(30_000);
    const { kind, start } = hers.app.samples.couple!;
    const opened = await hers.find('eligibleCouple', ecId);
    const correction = await hers.open(kind, start as (one?: Any) => Any, opened);
    mendLine();
    expect(await correction.press({ mobNo: '9876500009' })).toMatchObject({ state: 'sent' });
    letThrough();
    expect(await saving).toMatchObject({ state: answer === 'lost' ? 'kept' : 'sent' });
    expect(await couple()).toMatchObject({ mobNo: '9876500009', isPregnant: true });
  },
);
