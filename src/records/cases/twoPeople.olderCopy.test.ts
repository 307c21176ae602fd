// The phone's copy of a record is older than what she has opened, or than what somebody else has made of it.
import { testPhone } from '../../../testing/testPhone';
import type { AnyRecord, RecordKind } from '../kinds';

jest.mock('@/base/log');

const one = testPhone(() => ({
  ...jest.requireActual<typeof import('@/features/home-survey/starts')>('@/features/home-survey/starts'),
  ...jest.requireActual<typeof import('@/features/home-survey/kinds')>('@/features/home-survey/kinds'),
  ...jest.requireActual<typeof import('@/features/home-survey/saveFollowUp')>(
    '@/features/home-survey/saveFollowUp',
  ),
  ...jest.requireActual<typeof import('@/features/immunisation/saving')>('@/features/immunisation/saving'),
}));
const { kind, goesWrong, onServer, own } = one;

const [worker, sathi, villageWorker, herSathi] = ['61000003', '51000002', '61000001', '51000001'];

const ramesh = { id: 0, name: 'Ramesh', mobNo: '9876500001', villageId: 4, tolaName: 'Upper' };

const families = async () =>
  (await onServer('family', worker)).filter(({ mobNo }) => String(mobNo).startsWith('98765000'));

const newest = async (of: RecordKind) => (await one.app.road.listRecords(of))[0]!;

/** A family that the server has, as her list shows it. */
async function listedFamily() {
  await one.signIn(worker);
  const { saveRecord, refreshList } = one.app.road;
  await saveRecord(kind('family'), ramesh);
  await refreshList(kind('family'));
  return newest(kind('family'));
}

const correct = async (changes: AnyRecord) =>
  one.elsewhere(sathi, 'saveFamilyReg', { ...(await families())[0], ...changes, workForUserCode: worker });

test.each([false, true])(
  'a record from a report, which is newer than the phone’s copy, goes as she saw it; its list is refused: %s',
  async (isRefused) => {
    await listedFamily();
    await correct({ tolaName: 'Lower' });
    const [reported] = (await families()) as [AnyRecord];
    const opened = { ...reported, rowKey: Number(reported.id) };
    if (isRefused) await goesWrong('getFamilyListById', 'refuse', { times: 9 });
    const { saveRecord, openEditor } = one.app.road;
    const press = saveRecord(kind('family'), { ...opened, mobNo: '9876500009' }, opened, openEditor());
    expect(await press).toMatchObject({ state: 'sent' });
    expect(await families()).toMatchObject([{ mobNo: '9876500009', tolaName: 'Lower' }]);
  },
);

test('a follow-up of one disease keeps another, which the phone’s copy of the survey lacks', async () => {
  await one.signIn(villageWorker);
  const { refreshList, listRecords } = one.app.road;
  await refreshList(own.homeSurvey);
  const held = (await listRecords(own.homeSurvey)).find((survey) => survey.homeSurveyDiseaseList?.length)!;
  const there = async () => (await onServer('homeSurvey')).find(({ id }) => id === held.id)!;
  const diseases = async () => (await there()).homeSurveyDiseaseList as AnyRecord[];
  const others = [...(await diseases()), { id: 0, diseaseId: 3, remarks: 'Theirs' }];
  await one.elsewhere(villageWorker, 'saveHomeSurveyReg', {
    ...(await there()),
    homeSurveyDiseaseList: others,
  });
  await one.signIn(villageWorker);

  const survey = (await own.surveysOnServer({ userCode: villageWorker })).find(({ id }) => id === held.id)!;
  const values = own.startOfFollowUp(survey);
  const [row, ...rest] = values.homeSurveyDiseaseList!;
  const typed = { ...row, editFollowUpData: [{ ...own.seededFollowUp(row!), isCured: true }] };
  const followUp = { ...values, homeSurveyDiseaseList: [typed, ...rest] };
  expect(await own.saveFollowUp(followUp, survey, one.app.road.openEditor())).toMatchObject({
    state: 'sent',
  });
  expect((await diseases()).map(({ diseaseId }) => diseaseId)).toContain(3);
});

test('a question about a waiting record is answered on Sync Data alone, and her correction of it is kept', async () => {
  await one.signIn(worker);
  const { saveRecord, openEditor } = one.app.road;
  await goesWrong('saveFamilyReg', 'drop');
  await goesWrong('getFamilyListById', 'cut');
  await saveRecord(kind('family'), ramesh);
  await correct({ tolaName: 'Lower', houseNo: '7', isBpl: true });
  one.later();
  expect((await one.upload()).left).toEqual([expect.stringContaining('It may be in your list already')]);
  const opened = await newest(kind('family'));
  const kept = await saveRecord(kind('family'), { ...opened, name: 'Rameshwar' }, opened, openEditor());
  expect(kept).toMatchObject({
    state: 'kept',
    message: expect.stringContaining('You find it under Sync Data'),
  });
  expect(await newest(kind('family'))).toMatchObject({ sync_status: 0, name: 'Rameshwar' });
  expect(await families()).toHaveLength(1);
});

const says = (words: string) => ({ state: 'refused', message: expect.stringContaining(words) });

test('a form that was just opened from an old list takes back no correction, and no approval unread', async () => {
  const opened = await listedFamily();
  await correct({ tolaName: 'Lower' });
  const [{ id, modeId } = {}] = await families();
  await one.elsewhere(sathi, 'sendFormApproval', { id, modeId, aprStatusId: 14 });
  one.later(15 * 60_000);
  const { saveRecord, openEditor } = one.app.road;
  const editor = openEditor();
  const press = () => saveRecord(kind('family'), { ...opened, mobNo: '9876500009' }, opened, editor);
  expect(await press()).toMatchObject(says('approved meanwhile'));
  expect(await press()).toMatchObject({ state: 'sent' });
  expect(await families()).toMatchObject([{ mobNo: '9876500009', tolaName: 'Lower' }]);
});

test('another date for a vaccine keeps one that somebody else has entered, and asks about an approval once', async () => {
  await one.signIn(villageWorker);
  const of = kind('childVaccination');
  await one.app.road.refreshList(of);
  const opened = await newest(of);
  const there = async () => (await onServer('childVaccination')).find(({ id }) => id === opened.id)!;
  const [given] = opened.vaccinList as [AnyRecord];
  const another = { ...given, id: 0, vaccineId: 77 };
  const vaccinList = [...((await there()).vaccinList as AnyRecord[]), another];
  await one.elsewhere(herSathi, 'saveChildVaccinationReg', {
    ...(await there()),
    vaccinList,
    workForUserCode: villageWorker,
  });
  const { modeId } = of.mode!;
  await one.elsewhere(herSathi, 'sendFormApproval', { id: opened.id, modeId, aprStatusId: 14 });
  one.later(601_000);
  const editor = one.app.road.openEditor();
  const press = () => own.saveDate(opened as never, given as never, '2026-01-05', editor);
  expect(await press()).toMatchObject(says('approved meanwhile'));
  expect(await press()).toMatchObject({ state: 'sent' });
  const vaccines = (await there()).vaccinList as AnyRecord[];
  expect(vaccines.map(({ vaccineId }) => vaccineId)).toEqual(vaccinList.map(({ vaccineId }) => vaccineId));
});

test('a correction is not sent where she deletes it, and somebody else the record, while their copies are compared', async () => {
  await one.signIn(villageWorker);
  const of = kind('pregnantWoman');
  const { saveRecord, refreshList, listRecords, discardRecord } = one.app.road;
  const { id } = (await onServer('pregnantWoman')).find(({ statusId }) => statusId === 13)!;
  await one.there('pregnantWoman', id, { prevPregnancyNo: 2, prevLiveBirthsNo: 2 });
  await refreshList(of);
  const opened = (await listRecords<AnyRecord>(of)).find((record) => record.id === id)!;
  await one.offline(() => saveRecord(of, { ...opened, prevPregnancyNo: 3 }, opened as never));
  await one.there('pregnantWoman', id, { prevLiveBirthsNo: 1 });
  const bring = of.list!;
  const list = jest.spyOn(of, 'list').mockImplementation(async (...given) => {
    if (list.mock.calls.length < 3) return bring(...given);
    await discardRecord(of, opened.rowKey, villageWorker);
    return { status: 'OK', data: [] };
  });
  expect((await one.upload()).left).toEqual([expect.stringContaining('no longer on this phone')]);
});
