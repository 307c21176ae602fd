import { one, own } from '../../../testing/surveys';

import type { SurveyRow } from './record';

jest.mock('@/base/log');

const worker = '61000001';

test('an illness that two people have added is one, also where one of them reads Hindi, and the other English', async () => {
  await one.signIn(worker);
  const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
  await refreshList(one.kind('family'));
  await refreshList(own.familyMember);
  const head = (await listRecords(own.familyMember)).find(({ isHof }) => isHof);
  // The form names a chosen illness in the language of its screen.
  const illness = (diseaseId: number, diseaseType: string): SurveyRow => ({
    ...own.newRow(),
    diseaseTypeId: 1,
    diseaseId,
    diseaseType,
  });
  const known = new Set((await one.onServer('homeSurvey')).map(({ id }) => id));
  const start = own.startOfSurvey(undefined, head);
  const first = { ...start, homeSurveyDiseaseList: [illness(2, 'टीबी')] };
  expect(await saveRecord(own.newSurvey, first, undefined, openEditor())).toMatchObject({ state: 'sent' });
  await refreshList(own.homeSurvey);
  const opened = (await listRecords(own.homeSurvey)).find(({ id }) => !known.has(id))!;
  const values = own.startOfSurvey(opened);
  const editor = openEditor(undefined, values);

  const rows = await one.desk().demo('records?kind=homeSurvey');
  const there = rows.find(({ id }: { id: number }) => id === opened.id);
  there.homeSurveyDiseaseList.push({ ...illness(1, 'Malaria'), id: 900_001, homeSurveyFollowUpList: [] });
  await one.desk().demo('records', { kind: 'homeSurvey', rows });
  one.later(601_000);
  const homeSurveyDiseaseList = [...values.homeSurveyDiseaseList!, illness(1, 'मलेरिया')];
  expect(
    await saveRecord(own.homeSurvey, { ...values, homeSurveyDiseaseList }, opened, editor),
  ).toMatchObject({ state: 'sent' });
  const now = (await one.onServer('homeSurvey')).find(({ id }) => id === opened.id)!;
  expect((now.homeSurveyDiseaseList as SurveyRow[]).map(({ diseaseId }) => diseaseId)).toEqual([2, 1]);
});
