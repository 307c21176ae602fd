// A row that she has added to a record, whose answer got lost, and that somebody has corrected since.
import '../../testing/mocks';
import { breakLine, mendLine } from '../../testing/line';
import { Handset, later, there, type Any } from '../../testing/twoPhones';

jest.mock('@/base/log');
const worker = '61000001';

/** Opens a record as its list has it by now. */
async function open(phone: Handset, sample: string, id: number) {
  const { kind, start, opens } = phone.app.samples[sample]!;
  const { data } = (await (kind as Any).list({ userCode: worker }, 0)) as { data: Any[] };
  const listed = data.find((one) => one.id === id);
  const opened = {
    ...listed,
    ...((await opens?.(listed))?.params as Any)?.formData,
    rowKey: id,
    sync_status: 1,
  };
  return phone.open(kind, start as (one?: Any) => Any, opened);
}

const child = { familyMbrId: 1, childName: 'Munna', ageyear: 5, dmMdGiven: 'No', motherName: 'Phulbasn' };
const illness = { diseaseTypeId: 1, diseaseId: 7, homeSurveyFollowUpList: [], remarks: 'Phulbasn' };

test.each([
  ['a child of a deworming day', 'deworming day', 'ndd', 'nddDetails', 'nddDetatils', 'motherName', child],
  [
    'an illness of a survey',
    'survey',
    'homeSurvey',
    'homeSurveyDiseaseList',
    'homeSurveyDiseaseList',
    'remarks',
    illness,
  ],
])('%s is there once, as the other has corrected it, or she is asked', async (...given) => {
  const [, sample, table, list, typed, field, row] = given;
  const [hers, theirs] = [await new Handset(worker).start(), await new Handset('51000001', worker).start()];
  const { id } = (await there(table, worker)).find((one) => one[list]?.length)!;
  const rows = async () =>
    (await there(table)).find((one) => one.id === id)[list].map((one: Any) => one[field]);
  const form = await open(hers, sample, id);
  breakLine();
  await form.press((values: Any) => ({ [typed]: [...values[typed], { id: null, ...row }] }));
  mendLine();
  later(660_000);
  const other = await open(theirs, sample, id);
  const correct = (one: Any) => (one[field] === 'Phulbasn' ? { ...one, [field]: 'Phulbasan' } : one);
  await other.press((values: Any) => ({ [typed]: values[typed].map(correct) }));
  const corrected = await rows();
  expect(corrected.at(-1)).toBe('Phulbasan');
  later(660_000);
  const { left } = await hers.upload();
  if (left.length === 0) expect(await rows()).toEqual(corrected);
});
