// A vaccination that came back is corrected in its whole form, which stays open on the child.
import '../../../testing/mocks';

import { screen } from '@testing-library/react-native';

import { named, save, type, until } from '../../../testing/hands';
import { desk, open, signIn } from '../../../testing/screens';

import type { VaccinationRecord } from './vaccination';

jest.mock('@/base/log');

test('why a record came back is no longer said once it is corrected', async () => {
  await signIn('61000001');
  const all: VaccinationRecord[] = await desk().demo('records?kind=childVaccination&userCode=61000001');
  const formData = all.find(({ approvedLevelId }) => approvedLevelId === 10)!;
  open('ChildVaccinationScreen', { formId: 5, formData });
  const reason = () => screen.queryByText(/^Reject Reason/);
  await until(reason, 'the reason');
  await named('Update');
  await type('Mobile Number', '9876599999');
  expect(await save()).toBe('Record inserted successfully');
  await until(() => (reason() ? undefined : true), 'the form without it');
});
