// A correction of hers waits, and she corrects the record once more in a list to decide on, which shows it as the
// server has it: nothing that she has entered in either form is lost without a word.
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

type Changes = AnyRecord | ((values: AnyRecord) => AnyRecord);

/** A record of hers: as the server has it, and corrected from her list and from one to decide on. */
async function recordOf(sample: string, before: AnyRecord = {}, which = (_record: AnyRecord) => true) {
  const { kind, start } = samples[sample]!;
  const table = kind.mode!.key;
  const rows: AnyRecord[] = await one.desk().demo(`records?kind=${table}`);
  const isHers = ({ userCode, statusId }: AnyRecord) => userCode === worker && statusId === 13;
  const { id } = rows.find((record) => isHers(record) && which(record))!;
  const there = (changes?: AnyRecord) => one.there(table, id, changes);
  await there({ approvedLevelId: 1, ...before });
  await one.signIn(worker);
  const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
  for (const name of ['family', 'eligibleCouple', 'pregnantWoman'] as const)
    await refreshList(one.kind(name));
  await refreshList(kind);
  const open = async (opened: AnyRecord) => {
    const begun = (await start(opened)) as AnyRecord;
    const editor = openEditor(undefined, begun);
    let values = begun;
    return (changes: Changes) => {
      values = { ...values, ...(typeof changes === 'function' ? changes(values) : changes) };
      return saveRecord(kind, values, opened, editor);
    };
  };
  return {
    there,
    shown: async () => ({ ...(await there()), rowKey: Number(id) }) as AnyRecord,
    inList: async () => open((await listRecords<AnyRecord>(kind)).find((record) => record.id === id)!),
    open,
  };
}

const disability = { isDisability: true, disabilityTypeId: 1, tolaName: 'Upper' };
const noDisability = { isDisability: false, disabilityTypeId: null, tolaName: 'Lower' };
const method = (conMethodId: number, isDeleted = false) => ({ id: 0, ecId: 0, conMethodId, isDeleted });
const uses = (...methods: object[]) => ({
  isPregnant: false,
  isFamilyPlanning: true,
  ecRegConMethodList: methods,
});
const nowhere = { cdistrictId: null, cblockId: null, cclusterId: null, cvillageId: null };
const symptoms = (...ids: number[]) => ({ pwSymptomList: ids.map((symptomId) => ({ symptomId })) });

interface Case {
  name: string;
  sample: string;
  before: AnyRecord;
  /** What she corrects in her list without a network, and what somebody else does since. */
  first: AnyRecord;
  theirs?: AnyRecord;
  /** What she corrects in the list to decide on. */
  then: AnyRecord;
  /** What the server has in the end, once she has said so where she is asked. */
  stands: AnyRecord;
}

test.each<Case>([
  {
    name: 'the kind of a disability that somebody else denies',
    sample: 'family',
    before: disability,
    first: { disabilityTypeId: 3 },
    theirs: noDisability,
    then: { mobNo: '9876511111' },
    stands: { mobNo: '9876511111', disabilityTypeId: 3 },
  },
  {
    name: 'the hamlet that she puts back',
    sample: 'family',
    before: disability,
    first: { disabilityTypeId: 3 },
    theirs: noDisability,
    then: { tolaName: 'Upper' },
    stands: { tolaName: 'Upper' },
  },
  {
    name: 'the disability that she puts back',
    sample: 'family',
    before: disability,
    first: { disabilityTypeId: 3 },
    theirs: noDisability,
    then: { isDisability: true, disabilityTypeId: 1 },
    stands: { isDisability: true, disabilityTypeId: 1 },
  },
  {
    name: 'the live births before a pregnancy',
    sample: 'pregnancy',
    before: { prevPregnancyNo: 3, prevLiveBirthsNo: 1 },
    first: { prevLiveBirthsNo: 3 },
    theirs: { prevPregnancyNo: 1 },
    then: { mobNo: '9876511111' },
    stands: { prevLiveBirthsNo: 3 },
  },
  {
    name: 'a symptom that somebody else has unticked, and that she ticks again',
    sample: 'pregnancy',
    before: symptoms(1, 2),
    first: { weightKg: '61' },
    theirs: symptoms(1),
    then: symptoms(1, 2),
    stands: { weightKg: '61', ...symptoms(1, 2) },
  },
  {
    name: 'a disability that somebody else has entered, and that she leaves alone',
    sample: 'family',
    before: { isDisability: false },
    first: { tolaName: 'Upper' },
    theirs: { isDisability: true },
    then: { houseNo: '7' },
    stands: { tolaName: 'Upper', houseNo: '7', isDisability: true },
  },
  {
    name: 'the block and the village of a death, which a form fills in by itself',
    sample: 'death',
    before: nowhere,
    first: { cblockId: 202, cclusterId: 311, cvillageId: 650 },
    then: { familyMob: '9876511111' },
    stands: { cblockId: 202, cclusterId: 311, cvillageId: 650, familyMob: '9876511111' },
  },
  {
    name: 'how a child moves, which a form fills in by itself',
    sample: 'antenatal visit',
    before: { isAborted: false, isAncDone: true, ancDate: '2026-12-01', fetalMoveId: null },
    first: { fetalMoveId: 3 },
    then: { diastolic: 88 },
    stands: { fetalMoveId: 3, diastolic: 88 },
  },
  {
    name: 'the tribe that she names where she had said before that there is none',
    sample: 'family',
    before: { casteId: 1, pvgts: null },
    first: { casteId: 4, pvgts: null },
    then: { pvgts: 3 },
    stands: { casteId: 1, pvgts: 3 },
  },
  {
    name: 'the methods that she names where she had said before that there are none',
    sample: 'couple',
    before: uses({ id: 7, conMethodId: 5 }),
    first: { isFamilyPlanning: false, ecRegConMethodList: [{ id: 7, conMethodId: 5, isDeleted: true }] },
    then: uses({ id: 7, conMethodId: 5, isDeleted: false }, method(6)),
    stands: { isFamilyPlanning: true, ecRegConMethodList: [{ conMethodId: 5 }, { conMethodId: 6 }] },
  },
  {
    name: 'a method, where she names another',
    sample: 'couple',
    before: uses({ id: 7, conMethodId: 5 }),
    first: uses({ id: 7, conMethodId: 5 }, method(3)),
    then: uses({ id: 7, conMethodId: 5 }, method(4)),
    stands: { ecRegConMethodList: [5, 3, 4].map((conMethodId) => ({ conMethodId })) },
  },
])('$name', async ({ sample, before, first, theirs, then, stands }) => {
  const { there, shown, inList, open } = await recordOf(sample, before);
  const correct = await inList();
  await one.offline(() => correct(first));
  one.later(theirs && 700_000);
  if (theirs) await there(theirs);
  const press = await open(await shown());
  if ((await press(then)).state === 'refused') expect(await press({})).toMatchObject({ state: 'sent' });
  expect(await there()).toMatchObject(stands);
});

type Rows = readonly AnyRecord[];
const bornIn = (year: number) => ({ childDob: `${year}-02-01` });
const addBorn =
  (year: number) =>
  (children: Rows): Rows => [...children, bornIn(year)];
const correctBorn =
  (at: number, year: number) =>
  (children: Rows): Rows =>
    children.map((child, place) => (place === at ? { ...child, ...bornIn(year) } : child));
const takeOut = (children: Rows): Rows => children.slice(0, -1);
const childrenOf = ({ ecChildBirthDetail, ecChildBirthDetailModel }: AnyRecord) =>
  ((ecChildBirthDetail as Rows)?.length ? ecChildBirthDetail : ecChildBirthDetailModel) as Rows;
const inCouple = (change: (children: Rows) => Rows) => (values: AnyRecord) => ({
  ecChildBirthDetail: change(values.ecChildBirthDetail as Rows),
});

/** A couple whose children were born in 2011 and 2013. */
async function coupleOfTwo() {
  const couple = await recordOf(
    'couple',
    {},
    (record) => !record.isPregnant && (record.ecChildBirthDetailModel as Rows | undefined)?.length === 2,
  );
  const children = childrenOf(await couple.there());
  const born = [2011, 2013].map((year, place) => ({ ...children[place], ...bornIn(year) }));
  await couple.there({ ecChildBirthDetailModel: born });
  await one.app.road.refreshList(one.kind('eligibleCouple'));
  const years = async () =>
    childrenOf(await couple.there()).map(({ childDob }) => parseInt(String(childDob), 10));
  return { ...couple, years };
}

interface Couple {
  name: string;
  /**
   * What she does to the children in her list, without a network unless `isUnanswered`, and somebody else after that.
   */
  first?: (children: Rows) => Rows;
  isUnanswered?: true;
  theirs?: (children: Rows) => Rows;
  /** What she does in the list to decide on. */
  then: (children: Rows) => Rows;
  born: number[];
}

test.each<Couple>([
  { name: 'a corrected year', first: correctBorn(0, 2010), then: addBorn(2015), born: [2010, 2013, 2015] },
  { name: 'a child', first: addBorn(2014), then: addBorn(2015), born: [2011, 2013, 2014, 2015] },
  { name: 'a child that is taken out', first: takeOut, then: addBorn(2015), born: [2011, 2015] },
  { name: 'a couple without children', then: () => [], born: [] },
  {
    name: 'a child that has arrived without an answer',
    first: addBorn(2014),
    isUnanswered: true,
    then: addBorn(2015),
    born: [2011, 2013, 2014, 2015],
  },
  {
    name: 'the year of a child that has arrived without an answer',
    first: addBorn(2014),
    isUnanswered: true,
    then: correctBorn(2, 2015),
    born: [2011, 2013, 2015],
  },
  {
    name: 'a child of somebody else that she takes out',
    theirs: addBorn(2014),
    then: takeOut,
    born: [2011, 2013],
  },
  {
    name: 'a child of somebody else whose year she corrects',
    theirs: addBorn(2014),
    then: correctBorn(2, 2015),
    born: [2011, 2013, 2015],
  },
])('the children of a couple: $name', async ({ first = (children) => children, isUnanswered, ...couple }) => {
  const { there, shown, inList, open, years } = await coupleOfTwo();
  const correct = await inList();
  const press = () => correct((values) => ({ mobNo: '9876511111', ...inCouple(first)(values) }));
  if (isUnanswered) breakLine();
  expect(await (isUnanswered ? press() : one.offline(press))).toMatchObject({ state: 'kept' });
  mendLine();
  one.later(700_000);
  if (couple.theirs) await there({ ecChildBirthDetailModel: couple.theirs(childrenOf(await there())) });
  const again = await open(await shown());
  expect(await again(inCouple(couple.then))).toMatchObject({ state: 'sent' });
  expect(await years()).toEqual(couple.born);
  expect(await there()).toMatchObject({ mobNo: '9876511111' });
});

test('the year that she has corrected before she was asked is there, too, where she corrects another one after that', async () => {
  const { there, shown, inList, open, years } = await coupleOfTwo();
  const correct = await inList();
  await one.offline(() => correct({ mobNo: '9876511111' }));
  one.later(700_000);
  await there({ statusId: 5, approvedLevelId: 9, rejectReason: 'Look at the children' });
  const press = await open(await shown());
  expect(await press(inCouple(correctBorn(0, 2012)))).toMatchObject({ state: 'refused' });
  expect(await press(inCouple(correctBorn(1, 2014)))).toMatchObject({ state: 'sent' });
  expect(await years()).toEqual([2012, 2014]);
});

test('the method to which she goes back stays, where the answer to another one was lost', async () => {
  const { there, shown, inList, open } = await recordOf('couple', uses({ id: 7, conMethodId: 5 }));
  const correct = await inList();
  breakLine();
  await correct(uses({ id: 7, conMethodId: 5, isDeleted: true }, method(6)));
  mendLine();
  one.later();
  const [other] = (await there()).ecRegConMethodList as AnyRecord[];
  expect(other).toMatchObject({ conMethodId: 6 });
  const press = await open(await shown());
  expect(await press(uses(method(5), { ...other, isDeleted: true }))).toMatchObject({ state: 'sent' });
  expect(await there()).toMatchObject({ ecRegConMethodList: [{ conMethodId: 5 }] });
});

test('the number to which she has gone back stays, where a list that came before that shows the same', async () => {
  const { there, shown, inList, open } = await recordOf('family', { mobNo: '9876500000' });
  const older = await shown();
  expect(await (await inList())({ mobNo: '9876511111' })).toMatchObject({ state: 'sent' });
  one.later();
  await one.app.road.refreshList(one.kind('family'));
  const correct = await inList();
  await one.offline(() => correct({ mobNo: '9876500000' }));
  one.later();
  expect(await (await open(older))({ tolaName: 'Upper' })).toMatchObject({ state: 'sent' });
  expect(await there()).toMatchObject({ mobNo: '9876500000', tolaName: 'Upper' });
});

test.each([
  ['the hamlet of a vaccinated child', 'vaccination', 'tolaName'],
  ['the remark on a survey', 'survey', 'remarks'],
])(
  '%s, which she has read there and left alone, stays as it is corrected after that',
  async (_, sample, field) => {
    const { there, shown, inList, open } = await recordOf(sample, { [field]: undefined });
    const correct = await inList();
    await one.offline(() => correct({ mobNo: '9876511111' }));
    one.later(660_000);
    await there({ [field]: 'First' });
    const again = await open(await shown());
    await one.offline(() => again({ mobNo: '9876522222' }));
    one.later(660_000);
    await there({ [field]: 'Last' });
    await one.upload();
    expect(await there()).toMatchObject({ mobNo: '9876522222', [field]: 'Last' });
  },
);
