// A disease that was entered by mistake is taken out of a survey, and stays out when another one is followed up.
import type { AnyRecord } from '@/records/kinds';

import { one, own } from '../../../testing/surveys';

jest.mock('@/base/log');

const worker = '61000001';

test('a disease that she took out without network stays out, where she then follows up another', async () => {
  await one.signIn(worker);
  const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
  // A survey of two diseases, of which the first was followed up before.
  const surveys = await one.onServer('homeSurvey');
  const survey = surveys.find(({ homeSurveyDiseaseList: rows }) =>
    (rows as AnyRecord[] | null)?.some((row) => (row.homeSurveyFollowUpList as [] | null)?.length),
  )!;
  const [row] = (survey.homeSurveyDiseaseList as AnyRecord[]).filter(
    ({ homeSurveyFollowUpList }) => (homeSurveyFollowUpList as [] | null)?.length,
  );
  const [mistake, other] = [900001, 900002];
  Object.assign(survey, {
    statusId: 13,
    approvedLevelId: 1,
    homeSurveyDiseaseList: [
      { ...row, id: mistake, diseaseTypeId: 1, diseaseId: 1 },
      { ...row, id: other, diseaseTypeId: 1, diseaseId: 2, homeSurveyFollowUpList: [] },
    ],
  });
  await one.desk().demo('records', { kind: 'homeSurvey', rows: surveys });
  for (const kind of [one.kind('family'), own.familyMember, own.homeSurvey]) await refreshList(kind);

  const opened = (await listRecords(own.homeSurvey)).find(({ id }) => id === survey.id)!;
  const begun = own.startOfSurvey(opened);
  const homeSurveyDiseaseList = begun.homeSurveyDiseaseList!.filter(({ id }) => id !== mistake);
  const editor = openEditor(undefined, begun);
  await one.offline(() => saveRecord(own.homeSurvey, { ...begun, homeSurveyDiseaseList }, opened, editor));

  // With the network again, she follows up the other one. The list of follow-ups comes from the server.
  const [listed] = (await own.surveysOnServer({ userCode: worker })).filter(({ id }) => id === survey.id);
  const filteredDisease = listed!.homeSurveyDiseaseList!.find(({ id }) => id === other)!;
  const followed = { ...listed!, filteredDisease };
  const start = own.startOfFollowUp(followed);
  expect(await own.saveFollowUp(start, followed, openEditor(undefined, start))).toMatchObject({
    state: 'sent',
  });
  const now = (await one.onServer('homeSurvey')).find(({ id }) => id === survey.id)!;
  expect((now.homeSurveyDiseaseList as AnyRecord[]).map(({ id }) => id)).toEqual([other]);
});
