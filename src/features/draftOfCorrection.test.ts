// She goes on with the draft of a correction, and the record reads otherwise by now.
// Nobody asks her before she saves it.
import '../../testing/mocks';

import { draftText, standsOn, typedIn } from '@/forms/draft';

import { desk, Handset, later, there, type Any } from '../../testing/twoPhones';

jest.mock('@/base/log');

const worker = '61000001';
const child = (id: number, year: number) => ({ id, pregnant: false, childDob: `${year}-02-01` });

test.each<[string, string, Any, Any, Any, Any, boolean]>([
  [
    'what somebody else has corrected stays',
    'family',
    {},
    { tolaName: 'Naya Para' },
    { mobNo: '9876500009' },
    { tolaName: 'Naya Para', mobNo: '9876500009' },
    false,
  ],
  [
    'she is asked about a disability that somebody else has taken back',
    'family',
    { isDisability: true, disabilityTypeId: 2 },
    { isDisability: false, disabilityTypeId: null, tolaName: 'Naya Para' },
    { disabilityTypeId: 3 },
    { isDisability: true, disabilityTypeId: 3, tolaName: 'Naya Para' },
    true,
  ],
  [
    'a symptom that somebody else has ticked stays where she has corrected the weight',
    'pregnancy',
    { pwSymptomList: [] },
    { pwSymptomList: [{ symptomId: 3 }] },
    { weightKg: '51' },
    { pwSymptomList: [{ symptomId: 3 }], weightKg: '51' },
    false,
  ],
  [
    'she is asked about the children of a couple that somebody else has counted anew',
    'couple',
    { survivingChild: 1, girlCount: 1, boyCount: 0, ecChildBirthDetailModel: [child(901, 2020)] },
    {
      survivingChild: 2,
      girlCount: 2,
      ecChildBirthDetailModel: [child(901, 2020), child(902, 2024)],
    },
    { girlCount: 0, boyCount: 1 },
    // The other child stays, and counts.
    { survivingChild: 2, girlCount: 0, boyCount: 1 },
    true,
  ],
])('%s', async (_, sample, before, theirs, hers, both, isAsked) => {
  const phone = await new Handset(worker).start();
  const { kind, start } = phone.app.samples[sample]!;
  const table = kind.mode!.key;
  const change = async (changes: Any) => {
    const rows = await there(table);
    const record = rows.find(({ userCode }) => userCode === worker);
    Object.assign(record, { statusId: 13, approvedLevelId: 1 }, changes);
    await desk().demo('records', { kind: table, rows });
    await phone.refresh(table);
    return phone.find(table, record.id);
  };
  const first = { ...((await start(await change(before))) as Any) };
  const draft = JSON.parse(draftText([], first, { ...first, ...hers }, { isEdit: true })!);

  later(86_400_000);
  const opened = await change(theirs);
  const begun = (await start(opened)) as Any;
  const stood = standsOn(draft, begun, kind.together);
  const editor = { ...phone.app.openEditor(undefined, begun), stood };
  const values = { ...begun, ...stood, ...typedIn(draft) };
  const press = () => phone.app.saveRecord<Any>(kind, values, opened, editor);
  if (isAsked) {
    expect(await press()).toMatchObject({
      message: expect.stringContaining('Somebody else has corrected the same as you'),
    });
  }
  expect(await press()).toMatchObject({ state: 'sent' });
  expect((await there(table)).find(({ id }) => id === opened.id)).toMatchObject(both);
});
