// What she takes back herself after a lost answer stays taken back.
import { breakLine, isSave, mendLine, reachServer } from '../../../testing/line';
import { testPhone } from '../../../testing/testPhone';
import type { AnyRecord, RecordKind } from '../kinds';

jest.mock('@/base/log');

// eslint-disable-next-line @typescript-eslint/no-explicit-any -- records of all kinds
type Any = any;
let own: Any;
const one = testPhone(() => {
  own = {
    ...jest.requireActual('@/features/pla/meeting'),
    ...jest.requireActual('@/features/births-deaths/birth'),
    ...jest.requireActual('@/features/births-deaths/kinds'),
    ...jest.requireActual('@/features/couples/couple'),
    ...jest.requireActual('@/features/malnutrition/treatment'),
    ...jest.requireActual('@/features/immunisation/vaccination'),
    ...jest.requireActual('@/features/pregnancy/anc'),
    ...jest.requireActual('@/forms/check'),
  };
});
const worker = '61000001';

/** Opens a record of her list as its form does it, and gives what a press does. */
const opener = (kind: RecordKind, start: (opened: Any) => Any) => (opened: Any) => {
  const begun = start(opened);
  const editor = one.app.road.openEditor(() => false, begun);
  return (change: (values: Any) => object) =>
    one.app.road.saveRecord(kind, { ...begun, ...change(begun) }, opened, editor);
};

/** She adds something, the answer is lost, and she takes it out again. */
async function addAndTakeOut(
  kind: RecordKind,
  table: string,
  id: unknown,
  start: (opened: Any) => Any,
  add: (values: Any) => object,
  takeOut: (values: Any) => object,
) {
  const { refreshList, listRecords } = one.app.road;
  await refreshList(kind);
  const find = async () => (await listRecords<AnyRecord>(kind)).find((record) => record.id === id)!;
  const open = opener(kind, start);
  breakLine();
  const first = await open(await find())(add);
  mendLine();
  expect(first).toMatchObject({ state: 'kept' });
  one.later(5_000);
  const again = await one.offline(async () => open(await find())(takeOut));
  expect(again).toMatchObject({ state: 'kept' });
  one.later(601_000);
  expect(await one.upload()).toMatchObject({ left: [] });
  return (await one.onServer(table, worker)).find((record) => record.id === id)!;
}

test('someone who held a meeting, named by mistake, stays out once she has taken him out', async () => {
  await one.signIn(worker);
  const rows = await one.onServer('pla', worker);
  const ram = { spId: 3, spName: 'Ram', spDesig: 'Panch' };
  const place = 0;
  rows[place] = { ...rows[place], approvedLevelId: 1, statusId: 13, spId: 3, plaMeetingProviderList: [ram] };
  await one.desk().demo('records', { kind: 'pla', rows });
  const there = await addAndTakeOut(
    own.pla,
    'pla',
    rows[place]!.id,
    own.PLAFormInitialValues,
    (values) => ({
      otherServiceProviders: [
        ...values.otherServiceProviders,
        { spId: 3, spName: 'Wrong', spDesig: 'Panch' },
      ],
    }),
    (values) => ({
      otherServiceProviders: values.otherServiceProviders.filter((one: Any) => one.spName !== 'Wrong'),
    }),
  );
  expect((there.plaMeetingProviderList as Any[]).map(({ spName }) => spName)).toEqual(['Ram']);
});

test('a status of a newborn that she has ticked by mistake stays out', async () => {
  await one.signIn(worker);
  const rows = await one.onServer('birth', worker);
  const record = rows.find(
    ({ statusId, birthStatusList }) => statusId === 13 && (birthStatusList as Any[])?.length,
  )!;
  const before = (record.birthStatusList as Any[]).map(({ birthStatusId }) => birthStatusId);
  const start = (opened: Any) => own.startOfBirth({ birthStatusId: 1, birthStatus: 'Normal Birth' }, opened);
  const there = await addAndTakeOut(
    own.birth,
    'birth',
    record.id,
    start,
    (values) => ({
      birthStatusList: [...values.birthStatusList, { birthStatusId: 3, birthStatus: 'Low Birth Weight' }],
    }),
    (values) => ({
      birthStatusList: values.birthStatusList.filter((one: Any) => one.birthStatusId !== 3),
    }),
  );
  expect((there.birthStatusList as Any[]).map(({ birthStatusId }) => birthStatusId)).toEqual(before);
});

test.each([
  ['after a lost answer', true],
  ['at once, before the list has come anew', false],
])('a couple that uses no means of family planning, as she says %s, has none', async (_, isLost) => {
  await one.signIn(worker);
  const { refreshList, listRecords } = one.app.road;
  const kind: RecordKind = one.kind('eligibleCouple');
  await refreshList(one.kind('family'));
  const rows = await one.onServer('eligibleCouple', worker);
  const record = rows.find(({ statusId }) => statusId === 13)!;
  Object.assign(record, { isPregnant: false, isFamilyPlanning: false, ecRegConMethodList: [] });
  await one.desk().demo('records', { kind: 'eligibleCouple', rows });
  await refreshList(kind);
  const open = async () =>
    opener(kind, own.startOfCouple)((await listRecords<AnyRecord>(kind)).find(({ id }) => id === record.id));

  // "Yes", and a method: she meant another couple.
  const first = await open();
  if (isLost) breakLine();
  else await one.goesWrong('getEcListById', 'fail');
  const said = await first(() => ({
    isFamilyPlanning: true,
    ecRegConMethodList: [{ id: 0, ecId: 0, conMethodId: 6, isDeleted: false }],
  }));
  mendLine();
  expect(said).toMatchObject({ state: isLost ? 'kept' : 'sent' });
  one.later(isLost ? 601_000 : 20_000);
  const requests: Any[] = [];
  globalThis.fetch = async (address, options) => {
    if (isSave(address)) requests.push(JSON.parse(String(options?.body)));
    return reachServer(address, options);
  };
  const second = await open();
  const again = await second(({ ecRegConMethodList }) => ({
    isFamilyPlanning: false,
    ecRegConMethodList: own.marked(ecRegConMethodList, 'isDeleted'),
  }));
  expect(again).toMatchObject({ state: 'sent' });
  // The server keeps what a request leaves out of this list.
  expect(requests).toMatchObject([
    { isFamilyPlanning: false, ecRegConMethodList: [{ conMethodId: 6, isDeleted: true }] },
  ]);
});

const methods = { ecRegConMethodList: [5, 3].map((conMethodId) => ({ id: 900 + conMethodId, conMethodId })) };
test.each<
  [
    string,
    'eligibleCouple' | 'mtc' | 'childVaccination' | 'anc',
    (opened: Any) => Any,
    Any,
    Any,
    (values: Any) => Any,
    Any,
  ]
>([
  [
    'a means of family planning is out that she takes out after another answer of hers was lost',
    'eligibleCouple',
    (opened) => own.startOfCouple(opened),
    { isPregnant: false, isFamilyPlanning: true, ...methods },
    { mobNo: '9876501111' },
    ({ ecRegConMethodList }) => ({
      ecRegConMethodList: ecRegConMethodList.map((method: Any) => ({
        ...method,
        isDeleted: method.conMethodId === 3,
      })),
    }),
    { mobNo: '9876501111', ecRegConMethodList: [{ conMethodId: 5 }] },
  ],
  [
    'a remark on a malnourished child stands that she has cleared by mistake',
    'mtc',
    (opened) => own.openedCase({ ...opened, ...own.withAllKeys(opened) }),
    { mtcVital: { otherRemarks: 'Eats well' } },
    { otherRemarks: null },
    () => ({ otherRemarks: 'Eats well' }),
    { mtcVital: { otherRemarks: 'Eats well' } },
  ],
  [
    'the place of a vaccination, which no list tells, goes after another answer of hers was lost',
    'childVaccination',
    (opened) => own.ChildVaccinationFormInitialValues(opened),
    {},
    { beneficiaryName: 'Munna' },
    () => ({ vaccinationPlace: 'Anganwadi' }),
    { beneficiaryName: 'Munna', vaccinationPlace: 'Anganwadi' },
  ],
  [
    'the state of a woman, which her symptoms give and anybody can type, is as she has typed it last',
    'anc',
    (opened) => own.startOfAnc(opened),
    { pwStatus: 'Normal' },
    { diastolic: 81 },
    () => ({ pwStatus: 'High Risk' }),
    { diastolic: 81, pwStatus: 'High Risk' },
  ],
])('%s', async (_, table, start, before, lost, next, expected) => {
  await one.signIn(worker);
  const { refreshList, listRecords } = one.app.road;
  const kind: RecordKind = one.kind(table);
  for (const other of ['family', 'birth'] as const) await refreshList(one.kind(other));
  const rows = await one.onServer(table, worker);
  const record = rows.find(({ statusId }) => statusId === 13)!;
  Object.assign(record, before);
  await one.desk().demo('records', { kind: table, rows });
  await refreshList(kind);
  const open = async () =>
    opener(kind, start)((await listRecords<AnyRecord>(kind)).find(({ id }) => id === record.id));
  breakLine();
  expect(await (await open())(() => lost)).toMatchObject({ state: 'kept' });
  mendLine();
  one.later(601_000);
  expect(await (await open())(next)).toMatchObject({ state: 'sent' });
  const there = (await one.onServer(table, worker)).find(({ id }) => id === record.id);
  expect(there).toMatchObject(expected);
});
