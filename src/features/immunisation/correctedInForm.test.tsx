// A vaccination that came back is corrected in its whole form, which stays open on the child.
import '../../../testing/mocks';

import { screen } from '@testing-library/react-native';

import { named, press, read, save, type, until } from '../../../testing/hands';
import { desk, open, signIn } from '../../../testing/screens';

import type { VaccinationRecord } from './vaccination';

jest.mock('@/base/log');

test('a record that came back says why, and lets its days be corrected, until it is saved', async () => {
  await signIn('61000001');
  const all = (): Promise<VaccinationRecord[]> =>
    desk().demo('records?kind=childVaccination&userCode=61000001');
  const formData = (await all()).find(({ approvedLevelId }) => approvedLevelId === 10)!;
  open('ChildVaccinationScreen', { formId: 5, formData });
  const reason = () => screen.queryByText(/^Reject Reason/);
  await until(reason, 'the reason');
  await press('View All Vaccines');
  // The child is two years old.
  await press('Edit vaccine: BCG');
  await press(/^Vaccination Date/);
  await press('Next month');
  await press('OK');
  await press('Submit');
  expect(await read()).toBe('BCG is added');
  await type('Mobile Number', '9876599999');
  expect(await save()).toBe('Record inserted successfully');
  await until(() => (reason() ? undefined : true), 'the form without it');
  await press('View All Vaccines');
  await named('Vaccine done: BCG');
  const now = (await all()).find(({ id }) => id === formData.id)!;
  const [before, after] = [formData, now].map(({ vaccinList }) =>
    Date.parse(vaccinList[0]!.vaccinationDate!),
  );
  expect([28, 29, 30, 31]).toContain((after! - before!) / 86_400_000);
});
