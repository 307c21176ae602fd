import '../../../testing/mocks';

import { screen } from '@testing-library/react-native';

import { openEditor } from '@/records/save';

import { press, until } from '../../../testing/hands';
import { loseSaves } from '../../../testing/line';
import { open, signIn } from '../../../testing/screens';

import { surveysOnServer } from './kinds';
import { followUpRows, followUps } from './lists';
import { saveFollowUp } from './saveFollowUp';
import { startOfFollowUp } from './starts';

jest.mock('@/base/log');

const worker = '61000001';

test('a follow-up whose answer was lost is marked in the list', async () => {
  await signIn(worker);
  const rows = followUpRows(await surveysOnServer({ userCode: worker }));
  const survey = rows.find(({ approvedLevelId }) => Number(approvedLevelId) <= 1)!;
  const start = startOfFollowUp(survey);
  loseSaves();
  expect(await saveFollowUp(start, survey, openEditor(undefined, start))).toMatchObject({ state: 'kept' });

  open('HomeSurveyFamilyListScreen');
  await press('Follow-up');
  await press(followUps.tabs![Number(survey.filteredDisease.diseaseTypeId) - 1]!.title);
  await until(() => screen.queryAllByText(survey.bnfName!, { exact: false })[0], 'The list');
  await until(() => screen.queryByText('No answer from the server yet'), 'The mark');
});
