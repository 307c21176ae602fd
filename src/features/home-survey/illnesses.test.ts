// The illnesses of a survey, where a request got lost or somebody else has corrected them.

import { testPhone } from '../../../testing/testPhone';

import type { Survey } from './record';

jest.mock('@/base/log');

const one = testPhone();

test('a survey whose request was lost is not taken for the campaign visit of the same day', async () => {
  await one.signIn('61000001');
  const kind = one.kind('homeSurvey');
  const [head] = await one.onServer('familyMember');
  const same = { id: 0, memberId: Number(head?.id), surveyDate: '2026-02-03', bnfName: 'Ramesh' };
  const { saveRecord, refreshList } = one.app.road;
  await refreshList(kind);
  jest.spyOn(globalThis, 'fetch').mockRejectedValueOnce(new Error('lost'));
  const lost = await saveRecord(kind, { ...same, homeSurveyDiseaseList: [{ diseaseId: 1 }] });
  expect(lost.state).toBe('kept');
  await one.app.api.user.saveHomeSurveyReg({ userCode: one.user }, { ...same, isDiarrhoeaCamp: true });

  one.later();
  expect(await one.upload()).toMatchObject({ sent: 1, left: [] });
  const there = (await one.onServer('homeSurvey')).filter(({ surveyDate }) => surveyDate === same.surveyDate);
  expect(there.map(({ isDiarrhoeaCamp }) => isDiarrhoeaCamp)).toEqual([true, false]);
});

test('a disease that another has added stays when her own request is repeated', async () => {
  await one.signIn('61000001');
  const kind = one.kind('homeSurvey');
  const { saveRecord, refreshList, listRecords } = one.app.road;
  await refreshList(kind);
  const opened = (await listRecords(kind)).find((survey) => survey.homeSurveyDiseaseList?.length > 0)!;
  const withRow = (remarks: string, diseaseId: number) => ({
    ...opened,
    homeSurveyDiseaseList: [...opened.homeSurveyDiseaseList, { id: 0, diseaseId, remarks }],
  });
  await one.goesWrong('saveHomeSurveyReg', 'cut');
  await one.goesWrong('getHomeSurveyListById', 'cut');
  await saveRecord(kind, withRow('Hers', 1), opened);
  await one.app.api.user.saveHomeSurveyReg({ userCode: one.user }, withRow('Theirs', 2));
  one.later();
  await one.sendAllTheSame(kind, opened.rowKey);
  const there = (await one.onServer('homeSurvey')).find(({ id }) => id === opened.id) as unknown as Survey;
  expect(there.homeSurveyDiseaseList?.slice(-2).map(({ remarks }) => remarks)).toEqual(['Theirs', 'Hers']);
});

test.each([1, 2])(
  'an illness that both have entered stands once for them, though she has it %s times',
  async (times) => {
    await one.signIn('61000001');
    const kind = one.kind('homeSurvey');
    const { saveRecord, refreshList, listRecords, openEditor } = one.app.road;
    await refreshList(kind);
    const opened = (await listRecords(kind)).find((survey) => survey.homeSurveyDiseaseList?.length === 1)!;
    const withRow = (more: object, rows = 1) => {
      const row = { id: 0, diseaseTypeId: 1, diseaseId: 5, homeSurveyFollowUpList: [], ...more };
      return {
        ...opened,
        homeSurveyDiseaseList: [...opened.homeSurveyDiseaseList, ...Array(rows).fill(row)],
      };
    };
    const editor = openEditor(undefined, opened);
    await one.app.api.user.saveHomeSurveyReg({ userCode: one.user }, withRow({ remarks: 'Theirs' }) as never);
    one.later(601_000);
    const said = saveRecord(kind, withRow({ isServiceRec: true, remarks: null }, times), opened, editor);
    expect(await said).toMatchObject({ state: 'sent' });
    const there = (await one.onServer('homeSurvey')).find(({ id }) => id === opened.id) as unknown as Survey;
    expect(there.homeSurveyDiseaseList?.filter(({ diseaseId }) => diseaseId === 5)).toMatchObject([
      { remarks: 'Theirs', isServiceRec: true },
      ...[{ remarks: null, isServiceRec: true }].slice(0, times - 1),
    ]);
  },
);

test('an illness that she corrects is not put under the sort that somebody else has chosen since', async () => {
  await one.signIn('61000001');
  const kind = one.kind('homeSurvey');
  const { saveRecord, refreshList, listRecords, openEditor } = one.app.road;
  await refreshList(kind);
  const opened = (await listRecords(kind)).find((survey) => survey.homeSurveyDiseaseList?.length === 1)!;
  const having = (diseaseTypeId: number, diseaseId: number) => ({
    ...opened,
    homeSurveyDiseaseList: [{ ...opened.homeSurveyDiseaseList[0], diseaseTypeId, diseaseId }],
  });
  const [{ diseaseTypeId }] = opened.homeSurveyDiseaseList;
  const editor = openEditor(undefined, opened);
  await one.app.api.user.saveHomeSurveyReg({ userCode: one.user }, having(diseaseTypeId + 1, 9) as never);
  one.later(601_000);
  const press = () => saveRecord(kind, having(diseaseTypeId, 4), opened, editor);
  expect(await press()).toMatchObject({
    message: expect.stringContaining('Somebody else has corrected the same as you'),
  });
  expect(await press()).toMatchObject({ state: 'sent' });
  const there = (await one.onServer('homeSurvey')).find(({ id }) => id === opened.id) as unknown as Survey;
  expect(there.homeSurveyDiseaseList).toMatchObject([{ diseaseTypeId, diseaseId: 4 }]);
});
