import './mocks';

import { screen } from '@testing-library/react-native';

import { homeSurvey } from '@/features/home-survey/kinds';
import { homeSurveyMode } from '@/features/home-survey/modes';
import { acting } from '@/records/acting';
import { decide } from '@/records/decide';
import { listRecords } from '@/records/lists';

import { desk, open, signIn } from './mounted';

test('a survey that somebody else has rejected meanwhile stays in the list, with the reason', async () => {
  await signIn('51000001', '61000001');
  const [waiting] = (await desk().demo('records?kind=homeSurvey&userCode=61000001')).filter(
    ({ approvedLevelId, isDiarrhoeaCamp }: Record<string, unknown>) =>
      approvedLevelId === 1 && !isDiarrhoeaCamp,
  );
  open('KorvelHomeSurveyListScreen', { memberId: waiting.memberId, approval: true });
  await screen.findByText(waiting.bnfName, { exact: false });

  const user = acting().user!;
  const other = desk();
  other.keep(String(user.jwt));
  const body = { id: waiting.id, modeId: homeSurveyMode.modeId, aprStatusId: 5, aprRemarks: 'Wrong day' };
  expect(await other.call('user.sendFormApproval', { body })).toMatchObject({ status: 'OK' });
  const survey = (await listRecords(homeSurvey)).find(({ id }) => id === waiting.id)!;
  expect(await decide(homeSurvey, survey, { choice: 'approve', reason: '' })).toMatchObject({
    state: 'refused',
    message: 'Already decided.',
  });
  await screen.findByText('Rejected: Wrong day');
});
