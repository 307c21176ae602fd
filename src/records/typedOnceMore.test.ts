// What she types once more, as it had been before, is a change of hers.
import { correctBoth } from '../../testing/lostAnswer';

jest.mock('@/base/log');

test('the hospital of a birth is there again, where she has answered "At home" by mistake', async () => {
  const born = { brPlace: 'Institute', instTypeId: 1, instName: 'Community health centre' };
  const { hers, now, left } = await correctBoth({
    sample: 'birth',
    before: born,
    hers: { brPlace: 'home', instTypeId: null, instName: '' },
    again: { childName: 'Naya' },
    againArrives: true,
    next: born,
  });
  expect(hers).toMatchObject({ brPlace: 'home', instName: '', childName: 'Naya' });
  expect(left).toEqual([]);
  expect(now).toMatchObject({ ...born, childName: 'Naya' });
});
