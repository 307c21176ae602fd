import type { ListSituation, Tap } from '@/lists/declaration';
import { tapFor } from '@/lists/taps';
import { columnsOf, textsOf } from '@/lists/texts';

import type { Birth } from './birth';
import type { Death } from './death';
import { birthCards, birthTables, cardsFor, deathCards, deathTables } from './lists';

const at = (role: number, approval = false): ListSituation => ({
  role,
  approval,
  urban: false,
  language: 'en',
  statusText: () => 'status',
  levelText: () => 'level',
});

type Row = Birth & Death;
function outcome(taps: readonly Tap<Row>[] | undefined, record: object, where: ListSituation) {
  const { say, ask, open } = tapFor(taps!, record as Row, where) ?? {};
  return say ? 'refuse' : ask ? 'ask' : (open ?? 'nothing');
}

// prettier-ignore
test.each<[number, number | undefined, string, string, string]>([
  // In each line: the table, the card and its arrow.
  [6, undefined, '', 'edit edit edit', 'edit edit edit'],
  [6, 2, '', 'ask refuse refuse', 'ask refuse refuse'],
  [6, 3, '', 'ask refuse view', 'ask refuse view'],
  [12, 2, '', 'edit view refuse', 'ask refuse refuse'],
  [12, 3, '', 'edit edit edit', 'ask refuse view'],
  [5, 2, 'own', 'edit edit edit', 'ask edit edit'],
  [13, 6, 'own', 'ask refuse view', 'ask edit edit'],
  [4, 3, '', 'edit edit edit', 'ask edit edit'],
  [11, 2, '', 'ask refuse view', 'edit edit edit'],
  [11, 2, 'approval', 'edit edit edit', 'edit edit edit'],
  [8, 6, 'approval', 'edit view view', 'nothing view view'],
])('role %i at level %p %s: a birth gives "%s", a death "%s"', (role, approvedLevelId, how, ofBirth, ofDeath) => {
  const all = (...tables: (readonly Tap<Row>[] | undefined)[]) =>
    tables.map((taps) => outcome(taps, { approvedLevelId, isWorkForOther: how === 'own' }, at(role, how === 'approval'))).join(' ');
  expect(all(birthTables.taps, birthCards.taps, birthCards.arrowTaps)).toBe(ofBirth);
  expect(all(deathTables.taps, deathCards.taps, deathCards.arrowTaps)).toBe(ofDeath);
});

test('the reason at level 17 is read by the worker, and of a death by the Korvel Sathi who entered it', () => {
  const record = { approvedLevelId: 17, bttAprRemarks: 'WRONG DATE', isWorkForOther: true } as Row;
  const reads = (role: number) => [
    textsOf(columnsOf(birthTables, undefined, at(role)), at(role))(record).includes('Wrong date'),
    textsOf(columnsOf(deathTables, undefined, at(role)), at(role))(record).includes('Wrong date'),
  ];
  expect([12, 5, 13].map(reads)).toEqual([
    [true, true],
    [false, true],
    [false, false],
  ]);
});

test('cards behind the tile of the approvals name nobody and begin nothing', () => {
  const { columns, closedTo } = cardsFor(birthCards, 33);
  expect(columns.filter(({ title }) => title.endsWith('Name'))).toEqual([]);
  expect(closedTo).toContain(6);
  expect(cardsFor(birthCards, 3)).toEqual(birthCards);
});
