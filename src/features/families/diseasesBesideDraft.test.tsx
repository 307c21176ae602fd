// She turns from a household's form to its checklist of diseases with something typed: it waits for her in the form.
import '../../../testing/mocks';

import { act, screen } from '@testing-library/react-native';

import { answer, shownAlert } from '@/base/alerts';
import { listRecords } from '@/records/lists';
import { openScreen } from '@/routes';

import { press, type, until } from '../../../testing/hands';
import { signIn, walkFrom } from '../../../testing/screens';

import { family } from './family';

test('the checklist opens without a question, and the form offers what she had typed', async () => {
  await signIn('61000001');
  const formData = (await listRecords(family)).find(({ statusId }) => Number(statusId) === 13)!;
  walkFrom('FamilyRegistrationScreen', { formData });
  await type('Tola Name', 'Naya Para');
  await press('Diseases Form');
  await until(() => screen.queryAllByLabelText('Dengue').at(0), 'the checklist');
  expect(shownAlert.get()).toBeUndefined();

  act(() => openScreen('FamilyRegistrationScreen', { formData }));
  const offer = await until(() => shownAlert.get(), 'the offer');
  expect(offer.message).toContain('You had not finished this form');
  act(() => answer(offer, offer.buttons.at(-1)!));
  await until(() => screen.queryByDisplayValue('Naya Para'), 'what she had typed');
});
