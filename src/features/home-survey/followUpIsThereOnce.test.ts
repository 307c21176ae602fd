// A follow-up is there once, and she is asked nothing:
// where its answer or the list behind it does not come, and where others were there.
import type { AnyRecord } from '@/records/kinds';

import { breakLine, mendLine } from '../../../testing/line';
import { one, own } from '../../../testing/surveys';

jest.mock('@/base/log');

const worker = '61000001';
const noAnswer = { httpStatus: 504, body: { status: 504 } };

/** A follow-up in its form, with the survey that it belongs to. */
async function followUpTyped(more: object = {}) {
  await one.signIn(worker);
  const { refreshList } = one.app.road;
  for (const kind of [one.kind('family'), own.familyMember, own.homeSurvey]) await refreshList(kind);
  const survey = (await own.surveysOnServer({ userCode: worker })).find(
    ({ homeSurveyDiseaseList, approvedLevelId }) =>
      homeSurveyDiseaseList?.length && Number(approvedLevelId) <= 1,
  )!;
  const start = own.startOfFollowUp(survey);
  const [disease, ...others] = start.homeSurveyDiseaseList!;
  const typed = { ...disease!.editFollowUpData![0]!, isFacVisited: true, facName: 'Belpani', ...more };
  const values = { ...start, homeSurveyDiseaseList: [{ ...disease!, editFollowUpData: [typed] }, ...others] };
  const editor = one.app.road.openEditor(undefined, start);
  return { survey, save: () => own.saveFollowUp(values, survey, editor) };
}

test.each([
  ['is slow', 'late', { delay: 400 }],
  ['does not come', 'reply', noAnswer],
] as const)('a follow-up is there once, where the list %s', async (_, how, fault) => {
  const { survey, save } = await followUpTyped();
  const { listRecords, saveRecord, openEditor } = one.app.road;
  const followUps = async () => {
    const now = (await one.onServer('homeSurvey')).find(({ id }) => id === survey.id)!;
    return (now.homeSurveyDiseaseList as AnyRecord[]).flatMap(
      (row) => (row.homeSurveyFollowUpList ?? []) as AnyRecord[],
    );
  };
  await one.goesWrong('getHomeSurveyListById', how, fault);
  expect(await save()).toMatchObject({ state: 'sent' });

  // Her mobile number was wrong: she opens the survey as the phone has it.
  const opened = (await listRecords(own.homeSurvey)).find(({ id }) => id === survey.id)!;
  const begun = own.startOfSurvey(opened);
  const editor = openEditor(undefined, begun);
  await new Promise((resolve) => setTimeout(resolve, 600));
  const outcome = await saveRecord(own.homeSurvey, { ...begun, mobNo: '9876500009' }, opened, editor);
  expect(outcome).toMatchObject({ state: 'sent' });
  expect((await followUps()).filter(({ facName }) => facName === 'Belpani')).toHaveLength(1);
});

/** A survey of one illness, and what the server has of its follow-ups. */
async function surveyOfOne() {
  await one.signIn(worker);
  await one.app.road.refreshList(own.homeSurvey);
  const isOpen = ({ approvedLevelId }: AnyRecord) => Number(approvedLevelId) <= 1;
  const all = await own.surveysOnServer({ userCode: worker });
  const survey = all.find((each) => each.homeSurveyDiseaseList?.length === 1 && isOpen({ ...each }))!;
  const followUps = async () => {
    const now = (await one.onServer('homeSurvey')).find(({ id }) => id === survey.id)!;
    return (now.homeSurveyDiseaseList as AnyRecord[])[0]!.homeSurveyFollowUpList as AnyRecord[];
  };
  /** Somebody else saves it, with one more follow-up. */
  const saveThere = async (isCured: boolean) => {
    const followUpNum = (await followUps()).length + 1;
    const theirs = { id: 0, followUpNum, followupDate: '03-02-2026', isCured };
    const [disease] = survey.homeSurveyDiseaseList!;
    const homeSurveyDiseaseList = [{ ...disease!, isCured, homeSurveyFollowUpList: [theirs] }];
    const body = { ...survey, homeSurveyDiseaseList } as never;
    await one.app.api.user.saveHomeSurveyReg({ userCode: worker }, body);
  };
  return { survey, followUps, saveThere };
}

test('a follow-up is there also where she leaves it as the form proposes it, and somebody has entered one since', async () => {
  const { survey, followUps, saveThere } = await surveyOfOne();
  const start = own.startOfFollowUp(survey);
  const before = (await followUps()).length;
  await saveThere(false);
  one.later(11 * 60_000);
  const said = own.saveFollowUp(start, survey, one.app.road.openEditor(undefined, start));
  expect(await said).toMatchObject({ state: 'sent' });
  expect(await followUps()).toHaveLength(before + 2);
});

test('a follow-up that never arrived is not lost, where somebody else has found the member cured, too', async () => {
  const { survey, followUps, saveThere } = await surveyOfOne();
  const start = own.startOfFollowUp(survey);
  const [disease] = start.homeSurveyDiseaseList!;
  const typed = { ...disease!.editFollowUpData![0]!, isCured: true, isFacVisited: true, facName: 'Belpani' };
  const values = { ...start, homeSurveyDiseaseList: [{ ...disease!, editFollowUpData: [typed] }] };
  await one.goesWrong('saveHomeSurveyReg', 'reply', noAnswer);
  const said = own.saveFollowUp(values, survey, one.app.road.openEditor(undefined, start));
  expect(await said).toMatchObject({ state: 'kept' });
  await saveThere(true);
  one.later();
  await one.sendAllTheSame(own.followedUp, Number(survey.id));
  expect((await followUps()).filter(({ facName }) => facName === 'Belpani')).toHaveLength(1);
});

test.each([false, true])(
  'she is asked nothing where the survey was approved with a follow-up that got no answer, the illness cured: %p',
  async (isCured) => {
    const { survey, save } = await followUpTyped({ isCured });
    breakLine();
    await save();
    mendLine();
    one.later(660_000);
    expect(JSON.stringify(await one.there('homeSurvey', survey.id))).toContain('Belpani');
    await one.there('homeSurvey', survey.id, { approvedLevelId: 8, statusId: 14 });
    expect(await one.upload()).toMatchObject({ left: [] });
  },
);

test('a member who was found cured since stays cured, where her first follow-up says nothing of it', async () => {
  const { survey, followUps } = await surveyOfOne();
  const foundCured = async (isCured: boolean) => {
    const [disease] = survey.homeSurveyDiseaseList!;
    const homeSurveyDiseaseList = [{ ...disease, isCured, homeSurveyFollowUpList: [] }];
    await one.there('homeSurvey', survey.id, { homeSurveyDiseaseList });
  };
  await foundCured(false);
  await one.app.road.refreshList(own.homeSurvey);
  const opened = (await own.surveysOnServer({ userCode: worker })).find(({ id }) => id === survey.id)!;
  const start = own.startOfFollowUp(opened);
  await foundCured(true);
  one.later(11 * 60_000);
  const said = own.saveFollowUp(start, opened, one.app.road.openEditor(undefined, start));
  expect(await said).toMatchObject({ state: 'sent' });
  expect(await followUps()).toMatchObject([{ isCured: true }]);
});

test.each([
  ['no list comes', false],
  ['the last list came before the clock was set back', true],
])(
  'a follow-up does not undo what she has corrected in its survey since it was opened, where %s',
  async (_, came) => {
    const { survey, save } = await followUpTyped();
    const { listRecords, saveRecord, openEditor } = one.app.road;
    const opened = (await listRecords(own.homeSurvey)).find(({ id }) => id === survey.id)!;
    const begun = own.startOfSurvey(opened);
    const breakList = () => one.goesWrong('getHomeSurveyListById', 'reply', { ...noAnswer, times: 99 });
    if (!came) await breakList();
    one.later(1_000);
    const corrected = { ...begun, mobNo: '9876500009' };
    expect(await saveRecord(own.homeSurvey, corrected, opened, openEditor(undefined, begun))).toMatchObject({
      state: 'sent',
    });
    if (came) {
      one.later(7_200_000);
      await one.app.road.refreshList(own.homeSurvey);
      one.later(-3_600_000);
      await breakList();
    } else one.later();
    expect(await save()).toMatchObject({ message: expect.stringContaining('press once more') });
    expect(await save()).toMatchObject({ state: 'sent' });
    expect(await one.there('homeSurvey', survey.id)).toMatchObject({ mobNo: '9876500009' });
  },
);
