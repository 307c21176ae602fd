// Her supervisor has rejected a birth for its date.
import '../../../testing/mocks';

import { named, press, save } from '../../../testing/hands';
import { desk, open, signIn } from '../../../testing/screens';

import type { Birth } from './birth';

jest.mock('@/base/log');

test('a birth that came back can get another birthday', async () => {
  await signIn('61000001');
  const births = (): Promise<Birth[]> => desk().demo('records?kind=birth&userCode=61000001');
  const formData = (await births()).find(({ approvedLevelId }) => approvedLevelId === 9)!;
  open('BirthRegistrationScreen', { formId: 3, formData });
  await named('Update');
  await press(/^Date of Birth/);
  await press('Previous month');
  await press('OK');
  expect(await save()).toBe('Record inserted successfully');
  const saved = (await births()).find(({ id }) => id === formData.id)!;
  expect(saved.dob! < formData.dob!).toBe(true);
});
