// One person alone corrects a record, its answer is lost, and she corrects it once more:
// nobody else has changed anything.
import { breakLine, mendLine } from '../../../testing/line';
import type { Sample } from '../../../testing/samples';
import { testPhone } from '../../../testing/testPhone';
import type { AnyRecord } from '../kinds';

jest.mock('@/base/log');

let samples: Record<string, Sample>;
const one = testPhone(() => {
  ({ samples } = jest.requireActual('../../../testing/samples'));
});
const worker = '61000001';

type Change = (values: AnyRecord) => object;

/** She corrects a record `first`, which arrives without an answer, and `then` once more. Gives what the server has. */
async function twice(sample: string, table: string, before: object, [first, then]: readonly Change[]) {
  const rows: AnyRecord[] = await one.desk().demo(`records?kind=${table}`);
  const record = rows.find(({ userCode, statusId }) => userCode === worker && statusId === 13)!;
  Object.assign(record, { approvedLevelId: 1 }, before);
  await one.desk().demo('records', { kind: table, rows });
  await one.signIn(worker);
  const { kind, start, finish = (values) => values } = samples[sample]!;
  const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
  await refreshList(kind);
  const correct = async (change: Change) => {
    const opened = (await listRecords<AnyRecord>(kind)).find(({ id }) => id === record.id)!;
    const begun = (await start(opened)) as AnyRecord;
    const typed = await finish({ ...begun, ...change(begun) });
    return saveRecord(kind, typed, opened, openEditor(undefined, begun));
  };
  breakLine();
  expect(await correct(first!)).toMatchObject({ state: 'kept' });
  mendLine();
  one.later();
  expect(await correct(then!)).toMatchObject({ state: 'sent' });
  return (await one.onServer(table, worker)).find(({ id }) => id === record.id)!;
}

const birthWith = (birthStatusId: number, birthStatus: string) => () => ({
  birthStatusList: [{ birthStatusId, birthStatus }],
});
const twins = {
  childName2: 'Munni',
  genderId2: 2,
  brTime2: '10:45',
  brWeightGram2: 2100,
  birthStatusList: [{ birthStatusId: 2, birthStatus: 'Twins' }],
  twinList: [{ id: 1, childName: 'Munni', genderId: 2, brTime: '10:45', brWeightGram: 2100 }],
};
const heldBy = (spName: string) => () => ({
  otherServiceProviders: [{ spId: 3, spName, spDesig: 'Panch' }],
});
const having = (id: number) => ({ id, mtcSymptoms: `Symptom ${id}` });
const ill =
  (changes: object): Change =>
  ({ homeSurveyDiseaseList }) => ({
    homeSurveyDiseaseList: (homeSurveyDiseaseList as AnyRecord[]).map((row) => ({ ...row, ...changes })),
  });
const illness = (...[more]: object[]) => ({
  homeSurveyDiseaseList: [{ id: 5, diseaseTypeId: 3, diseaseId: 2, isCured: false, ...more }],
});

test.each<[string, string, string, object, readonly Change[], object]>([
  [
    'the status of a newborn, as it was at first',
    'birth',
    'birth',
    { ...birthWith(1, 'Normal Birth')(), twinList: [] },
    [birthWith(3, 'Low Birth Weight'), birthWith(1, 'Normal Birth')],
    { birthStatusList: [{ birthStatusId: 1 }] },
  ],
  [
    'a twin, whom she had taken out by mistake',
    'birth',
    'birth',
    twins,
    [birthWith(1, 'Normal Birth'), () => twins],
    { childName2: 'Munni', birthStatusList: [{ birthStatusId: 2 }] },
  ],
  [
    'who held a meeting, as it was at first',
    'participatory meeting',
    'pla',
    { spId: 3, plaMeetingProviderList: [{ id: 5, spId: 3, spName: 'Ram', spDesig: 'Panch' }] },
    [heldBy('Sita'), heldBy('Ram')],
    { plaMeetingProviderList: [{ spName: 'Ram' }] },
  ],
  [
    'the symptoms of a malnourished child, as they were at first',
    'treatment of a child',
    'mtc',
    { mtcVital: { id: 7, symptoms: JSON.stringify([having(2)]) } },
    [() => ({ symptoms: [having(3)] }), () => ({ symptoms: [having(2)] })],
    { mtcVital: { symptoms: JSON.stringify([having(2)]) } },
  ],
  [
    'another illness of the sort that she has corrected before',
    'survey',
    'homeSurvey',
    illness(),
    [ill({ diseaseTypeId: 1, diseaseId: 1 }), ill({ diseaseId: 3 })],
    { homeSurveyDiseaseList: [{ diseaseTypeId: 1, diseaseId: 3 }] },
  ],
  [
    'another facility of the type that she has named before',
    'survey',
    'homeSurvey',
    illness({ isFacVisited: true, facTypeId: 1, facSubtypeId: 2 }),
    [ill({ facTypeId: 2, facSubtypeId: 3 }), ill({ facSubtypeId: 5 })],
    { homeSurveyDiseaseList: [{ facTypeId: 2, facSubtypeId: 5 }] },
  ],
])('%s', async (_, sample, table, before, changes, expected) => {
  expect(await twice(sample, table, before, changes)).toMatchObject(expected);
});
