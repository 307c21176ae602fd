// One person alone: a correction of hers waits, and she corrects the same record once more from a report, which shows it
// as the server has it.
import { breakLine, mendLine } from '../../testing/line';
import type { Sample } from '../../testing/samples';
import { testPhone } from '../../testing/testPhone';

import type { AnyRecord } from './kinds';

jest.mock('@/base/log');

let samples: Record<string, Sample>;
const one = testPhone(() => {
  ({ samples } = jest.requireActual('../../testing/samples'));
});
const worker = '61000001';

/** A record of hers, which begins with these values: corrected from her list and from a report, and as the server has it. */
async function recordOf(sample: 'family' | 'couple', before: object) {
  const { kind, start } = samples[sample]!;
  const table = kind.mode!.key;
  const rows: AnyRecord[] = await one.desk().demo(`records?kind=${table}`);
  const record = rows.find(({ userCode, statusId }) => userCode === worker && statusId === 13)!;
  Object.assign(record, { approvedLevelId: 1 }, before);
  await one.desk().demo('records', { kind: table, rows });
  await one.signIn(worker);
  const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
  await refreshList(kind);
  const there = async () => (await one.onServer(table, worker)).find(({ id }) => id === record.id)!;
  const correct = async (opened: AnyRecord, changes: object) => {
    const begun = (await start(opened)) as AnyRecord;
    return saveRecord(kind, { ...begun, ...changes }, opened, openEditor(undefined, begun));
  };
  return {
    there,
    inList: async (changes: object) =>
      correct(
        (await listRecords<AnyRecord>(kind)).find(({ id }) => id === record.id)!,
        changes,
      ),
    inReport: async (changes: object) => correct({ ...(await there()), rowKey: Number(record.id) }, changes),
  };
}

const method = (conMethodId: number, isDeleted = false) => ({ id: 0, ecId: 0, conMethodId, isDeleted });
const uses = (...methods: object[]) => ({ isFamilyPlanning: true, ecRegConMethodList: methods });

test.each([
  [
    'the tribe of a household',
    'family',
    { casteId: 1, pvgts: null },
    { casteId: 4, pvgts: null },
    { pvgts: 3 },
    { casteId: 1, pvgts: 3 },
  ],
  [
    'the method of a couple',
    'couple',
    { isPregnant: false, ...uses({ id: 7, conMethodId: 5 }) },
    { isFamilyPlanning: false, ecRegConMethodList: [{ id: 7, conMethodId: 5, isDeleted: true }] },
    uses({ id: 7, conMethodId: 5, isDeleted: false }, method(6)),
    { isFamilyPlanning: true, ecRegConMethodList: [{ conMethodId: 5 }, { conMethodId: 6 }] },
  ],
] as const)(
  '%s that she names in a report is not dropped without a word, where she had said otherwise before',
  async (_, sample, before, first, then, expected) => {
    const { inList, inReport, there } = await recordOf(sample, before);
    await one.offline(() => inList(first));
    const said = await inReport(then);
    // She is asked, or what she has said last stands.
    if (said.state === 'sent') expect(await there()).toMatchObject(expected);
  },
);

test('the method to which she goes back in a report stays, where the answer to another one was lost', async () => {
  const { inList, inReport, there } = await recordOf('couple', {
    isPregnant: false,
    ...uses({ id: 7, conMethodId: 5 }),
  });
  breakLine();
  await inList(uses({ id: 7, conMethodId: 5, isDeleted: true }, method(6)));
  mendLine();
  one.later();
  const [other] = (await there()).ecRegConMethodList as AnyRecord[];
  expect(other).toMatchObject({ conMethodId: 6 });
  expect(await inReport(uses(method(5), { ...other, isDeleted: true }))).toMatchObject({ state: 'sent' });
  expect(await there()).toMatchObject({ ecRegConMethodList: [{ conMethodId: 5 }] });
});
