// A visit finds a woman pregnant, which the server notes with her couple. The line ends before the list of couples comes.
import '../../testing/mocks';
import { gaveUp, isSave, mendLine, reachServer } from '../../testing/line';
import { Handset, later, there, type Any } from '../../testing/twoPhones';

jest.mock('@/base/log');
const worker = '61000001';

test('a couple stays pregnant, where its mobile number is corrected some minutes after the visit that found it so', async () => {
  const hers = await new Handset(worker).start();
  await hers.refresh('eligibleCouple');
  const listed = (await hers.list('eligibleCouple')).find(({ isPregnant }) => !isPregnant);
  const { id: ecId, familyMbrId, femaleName, encrAadharNo } = listed;
  const couple = async () => (await there('eligibleCouple')).find(({ id }) => id === ecId);

  const visit = hers.app.samples['visit to a couple']!;
  const form = await hers.open(visit.kind, visit.start);
  let isSaved = false;
  globalThis.fetch = async (address, options) => {
    if (isSaved) return gaveUp();
    isSaved = isSave(address);
    return reachServer(address, options);
  };
  const found = { ecId, familyMbrId, femaleName, encrAadharNo, visitDate: '2026-12-01', isPregnant: true };
  expect(await form.press(found)).toMatchObject({ state: 'sent' });
  expect(await couple()).toMatchObject({ isPregnant: true });

  // Her list shows the couple as it was: there is a network again only when she presses "Update".
  later();
  const { kind, start } = hers.app.samples.couple!;
  const correction = await hers.open(
    kind,
    start as (one?: Any) => Any,
    await hers.find('eligibleCouple', ecId),
  );
  mendLine();
  expect(await correction.press({ mobNo: '9876500009' })).toMatchObject({ state: 'sent' });
  expect(await couple()).toMatchObject({ mobNo: '9876500009', isPregnant: true });
});
