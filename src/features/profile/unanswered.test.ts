// What nobody has answered in a profile stays open, whatever the server has told of others.
import { signInAsWorker } from '../../../testing/requests';

import { withBlanks } from './people';
import { NONE, trainings } from './profile';
import { startOfProfile } from './ruralForm';

jest.mock('@/base/log');

test('a question that only another profile has answered stays open, and "None" stays "None"', async () => {
  signInAsWorker();
  const answers = Object.fromEntries(trainings.map((name) => [name, 2020]));
  await withBlanks({ id: 1, ...answers, ashaCertResult: 'Pass', emailId: 'radha@example.org' });
  const open = await withBlanks({ id: 2, ashaCertTrYear: null });
  const form = startOfProfile(open) as Record<string, unknown>;
  expect(form.ashaCertTrYear).toBe(NONE);
  expect([form.ashaCertResult, form[trainings.find((name) => name !== 'ashaCertTrYear')!]]).toEqual(['', '']);
  expect(open).toMatchObject({ emailId: null });
});
