// The answer to her correction was lost, and somebody else has corrected or taken out since the row that she had
// corrected or added.
import '../../../testing/mocks';

import { DateUtils } from '@/base/dates';

import { askedAboutOthers } from '../../../testing/line';
import { correctBoth, expectTheirsToStand, type TwoEdits } from '../../../testing/lostAnswer';
import type { Any } from '../../../testing/twoPhones';

jest.mock('@/base/log');

type Change = (values: Any) => Any;

/** What people do to the rows of a record: `list` is their name in the form, `listed` the one on the server. */
function rowsOf(sample: string, list: string, listed = list) {
  const change =
    (to: (rows: Any[]) => Any[], also?: Any): Change =>
    (values) => ({
      [list]: to(values[list]),
      ...also,
    });
  return {
    first: (changes: Any, also?: Any) =>
      change(([row, ...others]) => [{ ...row, ...changes }, ...others], also),
    last: (changes: Any) => change((rows) => [...rows.slice(0, -1), { ...rows.at(-1), ...changes }]),
    add: (row: Any, also?: Any) => change((rows) => [...rows, { id: null, ...row }], also),
    addLikeFirst: (...news: Any[]) =>
      change((rows) => [...news.map((row) => ({ ...rows[0], ...row })), ...rows]),
    takeOut: change((rows) => rows.slice(1)),
    addAll: (news: readonly Any[]) => change((rows) => [...rows, ...news]),
    /** Of the last two, one is corrected, and the other taken out. */
    keepOneOfTwo: (changes: Any) => change((rows) => [...rows.slice(0, -2), { ...rows.at(-2), ...changes }]),
    turns: (hers: Change, theirs: Change): [string, TwoEdits] => [
      listed,
      { sample, which: (record) => record[listed]?.length && !record.isPregnant, hers, theirs },
    ],
  };
}
const illness = rowsOf('survey', 'homeSurveyDiseaseList');
const child = rowsOf('deworming day', 'nddDetatils', 'nddDetails');
const born = rowsOf('couple', 'ecChildBirthDetail', 'ecChildBirthDetailModel');
const vaccine = rowsOf('vaccination', 'vaccinList');

const munna = { familyMbrId: 1, childName: 'Munna', ageyear: 5, dmMdGiven: 'No', motherName: 'Phulbasn' };
const fever = { diseaseTypeId: 1, diseaseId: 7, homeSurveyFollowUpList: [], remarks: 'Weak' };
const right = { motherName: 'Phulbasan' };

const [illnesses, bothCorrect] = illness.turns(illness.add(fever), illness.last({ remarks: 'Stronger' }));

test.each<[string, ...[string, TwoEdits]]>([
  [
    'an illness that she has added, and found cured after that,',
    illnesses,
    { ...bothCorrect, next: illness.last({ isCured: true }) },
  ],
  [
    'a remark on an illness that is corrected',
    ...illness.turns(
      illness.first({ remarks: 'Weak', isCured: true }),
      illness.first({ remarks: 'Stronger' }),
    ),
  ],
  [
    'a remark on an illness that is cleared',
    ...illness.turns(illness.first({ remarks: 'Weak', isCured: true }), illness.first({ remarks: null })),
  ],
  [
    'a remark on an illness, where her next correction was lost, too,',
    illnesses,
    {
      ...illness.turns(illness.first({ remarks: 'Weak' }), illness.first({ remarks: 'Stronger' }))[1],
      again: { mobNo: '9876512345' },
    },
  ],
  ['the age of a child', ...child.turns(child.first({ ageyear: '5' }), child.first({ ageyear: '9' }))],
  [
    'an illness that she has added',
    ...illness.turns(illness.add(fever), illness.last({ remarks: 'Stronger' })),
  ],
  ['a child that she has added', ...child.turns(child.add(munna), child.last(right))],
  [
    'what somebody has made of two illnesses, which she has added in one save,',
    ...illness.turns(
      illness.addAll([fever, { ...fever, diseaseTypeId: 2, diseaseId: 5, remarks: 'Since Monday' }]),
      illness.keepOneOfTwo({ remarks: 'Stronger' }),
    ),
  ],
  [
    'what somebody has made of two children, whom she has added in one save,',
    ...child.turns(
      child.addAll([munna, { ...munna, familyMbrId: 2, childName: 'Geeta', ageyear: 3 }]),
      child.keepOneOfTwo(right),
    ),
  ],
  [
    'a year of birth that she has added',
    ...born.turns(born.add({ childDob: '2024-02-01' }), born.last({ childDob: '2025-02-01' })),
  ],
  [
    'a year of birth that she has added with the number of children',
    ...born.turns(
      born.add({ childDob: '2020-02-01' }, { survivingChild: 3, girlCount: 2 }),
      born.last({ childDob: '2021-02-01' }),
    ),
  ],
  ['a child that is taken out', ...child.turns(child.first(right, { anmId: 5 }), child.takeOut)],
  [
    'the only illness, which is taken out,',
    ...illness.turns(illness.first({ remarks: 'Better' }, { mobNo: '9876512345' }), illness.takeOut),
  ],
  [
    'one of two vaccines that she has ticked, which is taken out,',
    ...vaccine.turns(
      vaccine.addLikeFirst(
        { vaccineId: 12, vaccineName: 'Vitamin A 1' },
        { vaccineId: 4, vaccineName: 'OPV 1' },
      ),
      vaccine.takeOut,
    ),
  ],
])('%s stays as somebody has left it after a lost answer, or she is asked', (_, list, edits) =>
  expectTheirsToStand(list, edits),
);

test('a new child whose mother somebody has corrected is there beside hers, once she sends hers all the same', async () => {
  const [, edits] = child.turns(child.add(munna), child.last(right));
  const { before, now, left } = await correctBoth({ ...edits, insists: true });
  expect(left).toEqual([expect.stringMatching(askedAboutOthers)]);
  const mothers = now.nddDetails.map(({ motherName }: Any) => motherName);
  expect(mothers.slice(before.nddDetails.length)).toEqual([right.motherName, munna.motherName]);
});

test('a newborn girl of whom somebody else has said that it is a boy is there once, though she sends hers all the same', async () => {
  // The server's own children are some years old, whatever day it is.
  const childDob = DateUtils.addDays(new Date(), -30);
  const { now } = await correctBoth({
    sample: 'couple',
    which: ({ isPregnant, ecChildBirthDetailModel }) => !isPregnant && ecChildBirthDetailModel?.length === 2,
    before: { girlCount: 1, boyCount: 1, survivingChild: 2, statusId: 13, approvedLevelId: 1 },
    hers: born.add({ childDob }, { girlCount: 2, survivingChild: 3 }),
    theirs: { girlCount: 1, boyCount: 2 },
    insists: true,
  });
  const children: Any[] = now.ecChildBirthDetail?.length
    ? now.ecChildBirthDetail
    : now.ecChildBirthDetailModel;
  expect(children.filter((child) => String(child.childDob).startsWith(childDob))).toHaveLength(1);
});
