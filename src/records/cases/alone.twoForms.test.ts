// Two corrections of one record, one after the other, by one person.
import { testPhone } from '../../../testing/testPhone';
import type { AnyRecord } from '../kinds';

jest.mock('@/base/log');

const one = testPhone();
const { kind, onServer } = one;

test('what one form has corrected in a new survey stays, where another adds a disease', async () => {
  const user = '61000001';
  await one.signIn(user);
  const of = kind('homeSurvey');
  const { startOfSurvey } = jest.requireActual('@/features/home-survey/starts');
  const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
  await refreshList(kind('family'));
  await refreshList(of);
  const member = (await onServer('familyMember'))[0]!;
  const row = { diseaseTypeId: 1, diseaseId: 1, remarks: 'First', facName: 'None' };
  const typed = {
    ...startOfSurvey(undefined, member),
    surveyDate: '2020-01-02',
    homeSurveyDiseaseList: [row],
  };
  await one.offline(() => saveRecord(of, typed));
  one.later(5 * 60_000);
  const openSurvey = async () => {
    const opened = (await listRecords<AnyRecord>(of)).find(({ surveyDate }) =>
      String(surveyDate).startsWith('2020-01-02'),
    )!;
    const [values, editor] = [startOfSurvey(opened), openEditor()];
    return (change: (values: AnyRecord) => AnyRecord) =>
      saveRecord(of, { ...values, ...change(values) }, opened as never, editor);
  };
  const find = async () =>
    (await onServer('homeSurvey', user)).find(({ surveyDate }) =>
      String(surveyDate).startsWith('2020-01-02'),
    )!;
  const [first, second] = [await openSurvey(), await openSurvey()];
  one.later(2 * 60_000);
  expect(await first(() => ({ mobNo: '9876500002' }))).toMatchObject({ state: 'sent' });
  expect(
    await second(({ homeSurveyDiseaseList }) => ({
      homeSurveyDiseaseList: [...(homeSurveyDiseaseList as AnyRecord[]), { ...row, remarks: 'Second' }],
    })),
  ).toMatchObject({ state: 'sent' });
  expect(await find()).toMatchObject({ mobNo: '9876500002' });
});

test('the weeks of a pregnancy follow both dates, where one waits and she corrects the other', async () => {
  await one.signIn('61000001');
  const of = kind('PWRegistration');
  const { startOfRegistration, dueDate, weeksOf } = jest.requireActual('@/features/pregnancy/pregnantWoman');
  const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
  await refreshList(of);
  const { id: key } = (await listRecords<AnyRecord>(of))[0]!;
  const there = async () => (await onServer('pregnantWoman')).find(({ id }) => id === key)!;
  const save = async (change: AnyRecord) => {
    const opened = (await listRecords<AnyRecord>(of)).find(({ id }) => id === key)!;
    const values = { ...startOfRegistration(opened), ...change };
    const typed = { ...values, eddDate: dueDate(values.lmpDate), pregnancyWeeks: weeksOf(values) };
    return one.offline(() => saveRecord(of, typed, opened as never, openEditor()));
  };
  await save({ lmpDate: '2026-06-01' });
  await save({ visitDate: '2026-11-30' });
  expect(await one.upload()).toMatchObject({ left: [] });
  expect(await there()).toMatchObject({ lmpDate: '2026-06-01', visitDate: '2026-11-30', pregnancyWeeks: 26 });
});
