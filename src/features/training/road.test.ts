import { breakLine, mendLine } from '../../../testing/line';
import { testPhone } from '../../../testing/testPhone';

jest.mock('@/base/log');

const one = testPhone(() => ({
  ...jest.requireActual<typeof import('./training')>('./training'),
  ...jest.requireActual<typeof import('./kinds')>('./kinds'),
  ...jest.requireActual<typeof import('./queries')>('./queries'),
}));
const { own } = one;

test('a training whose answer was lost is found in the list by itself, though that names its trainers', async () => {
  await one.signIn('51000001');
  const { refreshList, saveRecord } = one.app.road;
  await refreshList(own.trainingRecord);
  const values = {
    ...own.startOfTraining(),
    name: 'Breastfeeding',
    topicId: 1,
    trainerList: [{ id: 0, trainerId: 13 }],
  };
  await one.goesWrong('saveTraining', 'drop');
  await one.goesWrong('getTrainings', 'cut');
  expect((await saveRecord(own.trainingRecord, values)).state).toBe('kept');
  one.later();
  expect(await one.upload()).toMatchObject({ left: [] });
  const saved = await one.onServer('training', '51000001');
  expect(saved.filter(({ name }) => name === 'Breastfeeding')).toHaveLength(1);
});

test('the trainers of a new training can be corrected after a lost answer', async () => {
  await one.signIn('51000001');
  const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
  await refreshList(own.trainingRecord);
  const trainerList = [11, 13].map((trainerId) => ({ id: 0, trainerId }));
  const values = { ...own.startOfTraining(), name: 'Breastfeeding', topicId: 1, trainerList };
  breakLine();
  expect(await saveRecord(own.trainingRecord, values)).toMatchObject({ state: 'kept' });
  mendLine();
  one.later();
  const [waiting] = await listRecords(own.trainingRecord);
  const { upDateFormData } = own.trainingRecord.reopened!(waiting as never) as { upDateFormData: object };
  const begun = own.startOfTraining(upDateFormData);
  const corrected = { ...begun, trainerList: begun.trainerList.slice(1) };
  expect(
    await saveRecord(own.trainingRecord, corrected, waiting as never, openEditor(undefined, begun)),
  ).toMatchObject({ state: 'sent' });
  const there = (await one.onServer('training')).filter(({ name }) => name === 'Breastfeeding');
  expect(there).toEqual([
    expect.objectContaining({ trainerList: [expect.objectContaining({ trainerId: 13 })] }),
  ]);
});

test('a batch that was made beside a training is found after a lost answer', async () => {
  await one.signIn('41000001');
  await own.pickLists.batches().load();
  await one.goesWrong('postTrainingBatchSave', 'drop');
  const batch = { ...own.startOfBatch(), batchName: 'Belpani 2', batchSize: 20 };
  expect(await one.app.road.saveRecord(own.trainingBatch, batch)).toMatchObject({ state: 'sent' });
});

test('she reads what the server says of a test that she has given already', async () => {
  await one.signIn('61000001');
  const kind = one.kind('testAnswers');
  const message = 'You have given this test already.';
  const refused = { status: 'EXPECTATION_FAILED', message };
  const completed = { status: 'OK', data: { completedAssessments: [{ id: 5 }] } };
  await one.goesWrong('postSaveAssessmentDetails', 'reply', { body: refused });
  await one.goesWrong('getAllAssessmentRecords', 'reply', { body: completed, times: 2 });
  const saved = await one.app.road.saveRecord(kind, { asmnntId: 5, answers: [{ id: 1 }] });
  expect(saved).toMatchObject({ message });
});
