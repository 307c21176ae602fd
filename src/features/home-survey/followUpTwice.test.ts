// She enters a follow-up, and corrects its survey a moment later, while the list behind that save has not come.
import type { AnyRecord } from '@/records/kinds';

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
const noAnswer = { httpStatus: 504, body: { status: 504 } };

test.each([
  ['is slow', 'late', { delay: 400 }],
  ['does not come', 'reply', noAnswer],
] as const)('a follow-up is there once, where the list %s', async (_, how, fault) => {
  await one.signIn(worker);
  const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
  await refreshList(one.kind('family'));
  await refreshList(own.familyMember);
  await refreshList(own.homeSurvey);
  const survey = (await own.surveysOnServer({ userCode: worker })).find(
    ({ homeSurveyDiseaseList, approvedLevelId }) =>
      homeSurveyDiseaseList?.length && Number(approvedLevelId) <= 1,
  )!;
  const followUps = async () => {
    const now = (await one.onServer('homeSurvey')).find(({ id }) => id === survey.id)!;
    return (now.homeSurveyDiseaseList as AnyRecord[]).flatMap(
      (row) => (row.homeSurveyFollowUpList ?? []) as AnyRecord[],
    );
  };

  const start = own.startOfFollowUp(survey);
  const [disease, ...others] = start.homeSurveyDiseaseList!;
  const typed = { ...disease!.editFollowUpData![0]!, isFacVisited: true, facName: 'Belpani' };
  const values = { ...start, homeSurveyDiseaseList: [{ ...disease!, editFollowUpData: [typed] }, ...others] };
  await one.goesWrong('getHomeSurveyListById', how, fault);
  expect(await own.saveFollowUp(values, survey, openEditor(undefined, start))).toMatchObject({
    state: 'sent',
  });

  // Her mobile number was wrong: she opens the survey as the phone has it.
  const opened = (await listRecords(own.homeSurvey)).find(({ id }) => id === survey.id)!;
  const begun = own.startOfSurvey(opened);
  const editor = openEditor(undefined, begun);
  await new Promise((resolve) => setTimeout(resolve, 600));
  const outcome = await saveRecord(own.homeSurvey, { ...begun, mobNo: '9876500009' }, opened, editor);
  expect(outcome).toMatchObject({ state: 'sent' });
  expect((await followUps()).filter(({ facName }) => facName === 'Belpani')).toHaveLength(1);
});

test('a follow-up is there also where she leaves it as the form proposes it, and somebody has entered one since', async () => {
  await one.signIn(worker);
  const { refreshList, openEditor } = one.app.road;
  await refreshList(own.homeSurvey);
  const isOpen = ({ approvedLevelId }: AnyRecord) => Number(approvedLevelId) <= 1;
  const all = await own.surveysOnServer({ userCode: worker });
  const survey = all.find((each) => each.homeSurveyDiseaseList?.length === 1 && isOpen({ ...each }))!;
  const followUps = async () => {
    const now = (await one.onServer('homeSurvey')).find(({ id }) => id === survey.id)!;
    return (now.homeSurveyDiseaseList as AnyRecord[])[0]!.homeSurveyFollowUpList as AnyRecord[];
  };
  const start = own.startOfFollowUp(survey);
  const before = (await followUps()).length;
  const theirs = { id: 0, followUpNum: before + 1, followupDate: '03-02-2026', isCured: false };
  const [disease] = survey.homeSurveyDiseaseList!;
  const homeSurveyDiseaseList = [{ ...disease!, homeSurveyFollowUpList: [theirs] }];
  await one.app.api.user.saveHomeSurveyReg({ userCode: worker }, {
    ...survey,
    homeSurveyDiseaseList,
  } as never);
  one.later(11 * 60_000);
  expect(await own.saveFollowUp(start, survey, openEditor(undefined, start))).toMatchObject({
    state: 'sent',
  });
  expect(await followUps()).toHaveLength(before + 2);
});
