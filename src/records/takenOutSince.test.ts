// A row that she has corrected beside something else, whose answer got lost, and that somebody has taken out since.
import '../../testing/mocks';
import { breakLine, mendLine } from '../../testing/line';
import { Handset, later, there, type Any } from '../../testing/twoPhones';

jest.mock('@/base/log');
const worker = '61000001';

/** Opens a record as its list has it by now. */
async function open(phone: Handset, sample: string, id: number) {
  const { kind, start, opens } = phone.app.samples[sample]!;
  const { data } = (await (kind as Any).list({ userCode: worker }, 0)) as { data: Any[] };
  const listed = { ...data.find((one) => one.id === id), rowKey: id, sync_status: 1 };
  const opened = {
    ...listed,
    ...((await opens?.(listed))?.params as Any)?.formData,
    rowKey: id,
    sync_status: 1,
  };
  return phone.open(kind, start as (one?: Any) => Any, opened);
}

test.each<[string, string, string, string, string, (values: Any) => Any]>([
  [
    'a child of a deworming day',
    'deworming day',
    'ndd',
    'nddDetails',
    'nddDetatils',
    ({ nddDetatils: [first, ...others] }) => ({
      anmId: 5,
      nddDetatils: [{ ...first, motherName: 'Phulbasan' }, ...others],
    }),
  ],
  [
    'an illness of a survey',
    'survey',
    'homeSurvey',
    'homeSurveyDiseaseList',
    'homeSurveyDiseaseList',
    ({ homeSurveyDiseaseList: [first, ...others] }) => ({
      mobNo: '9876512345',
      homeSurveyDiseaseList: [{ ...first, remarks: 'Better' }, ...others],
    }),
  ],
  [
    'one of two vaccines that she has ticked',
    'vaccination',
    'childVaccination',
    'vaccinList',
    'vaccinList',
    ({ vaccinList }) => ({
      vaccinList: [
        { ...vaccinList[0], vaccineId: 12, vaccineName: 'Vitamin A 1' },
        { ...vaccinList[0], vaccineId: 4, vaccineName: 'OPV 1' },
        ...vaccinList,
      ],
    }),
  ],
])('%s stays out, or she is asked', async (_, sample, table, list, typed, correct) => {
  const [hers, theirs] = [await new Handset(worker).start(), await new Handset('51000001', worker).start()];
  const { id } = (await there(table, worker)).find((one) => one[list]?.length)!;
  const rows = async (): Promise<Any[]> => (await there(table)).find((one) => one.id === id)[list];
  const form = await open(hers, sample, id);
  breakLine();
  expect(await form.press(correct)).toMatchObject({ state: 'kept' });
  mendLine();
  later(660_000);
  const before = (await rows()).length;
  const other = await open(theirs, sample, id);
  const takeOut = (values: Any) => ({ [typed]: values[typed].slice(1) });
  expect(await other.press(takeOut)).toMatchObject({ state: 'sent' });
  expect(await rows()).toHaveLength(before - 1);
  later(660_000);
  const { left } = await hers.upload();
  if (left.length === 0) expect(await rows()).toHaveLength(before - 1);
});
