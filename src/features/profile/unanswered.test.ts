// What nobody has answered in a profile stays open, whatever the server has told of others.
import { store } from '@/state';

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

test('a result that the server tells by its id alone stays, though it has told others in words', async () => {
  signInAsWorker();
  const now = store.getState();
  const ashaCertResultTypes = [{ id: 1, certResult: 'Passed' }];
  jest
    .spyOn(store, 'getState')
    .mockReturnValue({ ...now, master: { ...now.master, ashaCertResultTypes } } as typeof now);
  await withBlanks({ id: 1, ashaCertResult: 'Passed' });
  expect(startOfProfile(await withBlanks({ id: 2, ashaCertResultId: 1 }))).toMatchObject({
    ashaCertResult: 1,
  });
});
