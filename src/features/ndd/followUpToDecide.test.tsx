// A Korvel Sathi reads the follow-up of a deworming record before she decides on it.
import '../../../testing/mocks';

import { screen } from '@testing-library/react-native';

import { press, until } from '../../../testing/hands';
import { desk, signIn, walkFrom } from '../../../testing/screens';

import { nddMode } from './modes';

test('what the hub has picked for her opens, also where the server does not say so of each record', async () => {
  await signIn('51000001', '61000001');
  const all: object[] = await desk().demo('records?kind=ndd&userCode=61000001');
  const formData = all.filter((one) => 'approvedLevelId' in one && one.approvedLevelId === 1);
  walkFrom('NDDListFormPage', { formId: nddMode.approval.formId, approval: true, formData });
  await press('NDD Follow-UP');
  await press('Follow-UP NDD');
  await until(() => screen.queryByText('Approve'), 'the decision');
});
