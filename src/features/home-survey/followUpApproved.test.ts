// The answer to a follow-up got lost, and the survey was approved with it since.
import { breakLine, mendLine } from '../../../testing/line';
import { testPhone } from '../../../testing/testPhone';

jest.mock('@/base/log');

let own: typeof import('./kinds') & typeof import('./starts') & typeof import('./saveFollowUp');
const one = testPhone(() => {
  own = {
    ...jest.requireActual('./kinds'),
    ...jest.requireActual('./starts'),
    ...jest.requireActual('./saveFollowUp'),
  };
});
const worker = '61000001';

test.each([false, true])('she is asked nothing, where the illness is cured: %p', async (isCured) => {
  await one.signIn(worker);
  const { refreshList, openEditor } = one.app.road;
  await refreshList(one.kind('family'));
  await refreshList(own.familyMember);
  await refreshList(own.homeSurvey);
  const survey = (await own.surveysOnServer({ userCode: worker })).find(
    ({ homeSurveyDiseaseList, approvedLevelId }) =>
      homeSurveyDiseaseList?.length && Number(approvedLevelId) <= 1,
  )!;
  const start = own.startOfFollowUp(survey);
  const [disease, ...others] = start.homeSurveyDiseaseList!;
  const typed = { ...disease!.editFollowUpData![0]!, isFacVisited: true, facName: 'Belpani', isCured };
  const values = { ...start, homeSurveyDiseaseList: [{ ...disease!, editFollowUpData: [typed] }, ...others] };
  breakLine();
  await own.saveFollowUp(values, survey, openEditor(undefined, start));
  mendLine();
  one.later(660_000);
  const rows: Record<string, unknown>[] = await one.desk().demo('records?kind=homeSurvey');
  const record = rows.find(({ id }) => id === survey.id)!;
  expect(JSON.stringify(record)).toContain('Belpani');
  Object.assign(record, { approvedLevelId: 8, statusId: 14 });
  await one.desk().demo('records', { kind: 'homeSurvey', rows });
  expect(await one.upload()).toMatchObject({ left: [] });
});
