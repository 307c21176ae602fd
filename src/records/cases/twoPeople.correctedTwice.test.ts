// Somebody else corrects a record twice, and her phone knows only the first of it.
import '../../../testing/mocks';
import { desk, Handset, later, there, worker, type Any } from '../../../testing/twoPhones';

jest.mock('@/base/log');

test('she is asked about the second correction, too, and nothing of it is taken back unasked', async () => {
  const hers = await new Handset(worker).start();
  const name = 'pregnantWoman';
  await hers.refresh('eligibleCouple', name);
  const { id } = (await there(name, worker)).find(({ approvedLevelId }) => approvedLevelId === 1)!;
  const correct = async (changes: Any) => {
    const rows = (await there(name)).map((one) => (one.id === id ? { ...one, ...changes } : one));
    await desk().demo('records', { kind: name, rows });
  };
  await correct({ prevPregnancyNo: 2, prevLiveBirthsNo: 2 });
  await hers.refresh(name);
  const form = await hers.openListed('pregnancy', await hers.find(name, id));
  await correct({ prevLiveBirthsNo: 1 });
  await hers.refresh(name);
  later();
  await correct({ prevLiveBirthsNo: 0 });
  const said = await form.press({ prevPregnancyNo: 3 });
  expect(said).toMatchObject({ message: expect.stringContaining('corrected the same as you') });
  expect((await there(name)).find((one) => one.id === id)).toMatchObject({
    prevPregnancyNo: 2,
    prevLiveBirthsNo: 0,
  });
});
