import type { ListSituation } from '@/lists/declaration';
import { tapFor } from '@/lists/taps';
import { columnsOf, textsOf } from '@/lists/texts';

import { familyCards, familyTables } from './FamilyListScreen';
import type { Family } from './family';

const at = (role: number): ListSituation => ({
  role,
  urban: false,
  language: 'en',
  approval: false,
  statusText: () => 'status',
  levelText: (id) => `level ${id}`,
});

test.each([
  [6, 8, 'Already Approved', 'Already Approved'],
  [6, 3, 'level 3', 'Approval already done by DAF.'],
  [6, 9, 'edit', 'edit'],
  [4, 3, 'edit', 'edit'],
])('role %i at level %i: the card gives "%s", its arrow "%s"', (role, approvedLevelId, card, arrow) => {
  const record = { approvedLevelId } as Family;
  const outcomes = [familyCards.taps, familyCards.arrowTaps!].map((taps) => {
    const { say, open } = tapFor(taps, record, at(role))!;
    return typeof say === 'function' ? say(record, at(role)) : (say ?? open);
  });
  expect(outcomes).toEqual([card, arrow]);
});

test('the ANM is not shown the chain, and opens nothing from any tab', () => {
  for (const tab of familyTables.tabs!) {
    expect(tapFor(tab.taps ?? familyTables.taps, { approvedLevelId: 8 } as Family, at(8))).toBeUndefined();
  }
  expect(columnsOf(familyTables, familyTables.tabs![0], at(8)).map(({ title }) => title)).toEqual([
    'Family ID',
    'Village Name',
    'Name of mother/father/husband',
    'Head Member',
    'Reject Reason',
  ]);
});

test('a card names the place that its family lies in, and why it came back', () => {
  const record = {
    familyMbrId: 7,
    locationTypeId: 2,
    wardName: 'Ward 3',
    name: 'Ganga',
    approvedLevelId: 9,
    ksAprRemarks: 'WRONG',
  };
  const lines = textsOf(columnsOf(familyCards, undefined, at(6)), at(6))(record as Family);
  expect(lines.filter(Boolean)).toEqual(['7', 'Ward 3', 'Ganga', 'status', 'level 9', 'Wrong', 'level 9']);
});

test.each([familyCards, familyTables])('a family that the UCF sent back tells why, on $look', (list) => {
  const record = { approvedLevelId: 17, bttAprRemarks: 'WRONG WARD' } as Family;
  expect(textsOf(columnsOf(list, list.tabs?.[0], at(12)), at(12))(record)).toContain('Wrong ward');
});
