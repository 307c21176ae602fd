import { testPhone } from '../../../scripts/test-phone';

jest.mock('@/base/log');

const one = testPhone();

test('a survey whose request was lost is not taken for the campaign visit of the same day', async () => {
  await one.signIn('61000001');
  const kind = one.kind('homeSurvey');
  const [head] = await one.onServer('familyMember');
  const same = { id: 0, memberId: head?.id, surveyDate: '2026-02-03', bnfName: 'Ramesh' };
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
