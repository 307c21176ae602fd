import type { AnyRecord, RecordKind } from './kinds';
import { findLost, type Listing, type LostRecord } from './matching';

const families = {
  title: 'Families',
  entity: 'FamilyRegistration',
  identity: ['name', 'village'],
} as RecordKind;
const only: RecordKind = { ...families, single: true };
const vaccinations: RecordKind = { ...families, parts: ({ vaccines }: AnyRecord) => vaccines as number[] };
const needs = [{ link: 'mother' }] as unknown as RecordKind['needs'];
const children: RecordKind = { ...families, needs, identity: ['mother', 'name'] };
const checks: RecordKind = { ...children, identity: ['mother', 'village'] };
const ofMother = (mother: number) => ({ mother });
const visits: RecordKind = { ...families, isFilledIn: ({ weight }: AnyRecord) => !!weight };

const brief = { name: 'Kamla', village: 3, mobile: '98', caste: 'A', house: '12', members: 4 };
const kamla = { ...brief, water: 'Well', light: 'Lamp', stove: 'Gas', roof: 'Tin' };
const listed = (id: number, changes: AnyRecord = {}) => ({ ...kamla, id, ...changes });

/** A record that went out when the highest id known was 10. */
const sent = (more: AnyRecord = {}): LostRecord => ({
  body: { ...kamla, ...more },
  highest: 10,
  isThere: false,
});
const hers = sent();
const withBlank = sent({ mobile: '' });
const visit = sent({ id: 9, weight: 3 });
/** The server is known to have it: it said "OK" without a number, or she has found it. */
const accepted = { ...hers, isThere: true };
/** It went out before any list had come. */
const early = (lost: LostRecord): LostRecord => ({ ...lost, highest: undefined });

const at = (entryDate: string) => ({ entryDate });
const kamala = { name: 'Kamala' };
const elsewhere = { ...kamala, village: 4 };
const one = { members: 5 };
const much = { ...one, mobile: '99', house: '14', water: 'Pump' };

// For each lost record: the id of the listed one that it is, or a list of those that it could be; none means that
// nothing there is hers. A "name" is a value under the kind's `identity`, here also the village.
test.each<[string, LostRecord[], AnyRecord[], (number | number[])[], Partial<Listing>?, RecordKind?]>([
  // Which of the listed records may be hers at all?
  ['is new and says the same', [hers], [listed(11)], [11]],
  ['was there before it was sent', [hers], [listed(9)], [[]], { held: new Set([9]) }],
  ['has an older number, and was never on this phone', [hers], [listed(9)], [[9]]],
  ['may have been there before it was sent', [early(hers)], [listed(11)], [[11]]],
  ['is that of another row of this phone', [hers], [listed(11)], [[]], { owned: new Set([11]) }],
  ['has no number', [hers], [listed(0)], [[]]],
  ['is one of two that say the same', [hers], [listed(11), listed(12)], [[11, 12]]],
  ['was a doubt already', [{ ...hers, doubt: [9] }], [listed(9, kamala)], [[9]], { held: new Set([9]) }],

  [
    'is the nearer one of two namesakes',
    [accepted],
    [listed(11, { ...much, water: 'Tap', light: 'None', stove: 'Wood' }), listed(12, much)],
    [12],
  ],

  [
    'is each one of two that she has found, and that somebody has corrected',
    [
      { ...accepted, doubt: [11, 12] },
      { ...sent({ name: 'Rekha' }), isThere: true, doubt: [11, 12] },
    ],
    [listed(11, { village: 4 }), listed(12, { name: 'Rani' })],
    [11, 12],
  ],

  // What proves that it is hers?
  [
    'was entered at the same moment',
    [early(sent(at('2026-12-01T10:00:07')))],
    [listed(8, at('2026-12-01T10:00:08')), listed(9, { ...at('2026-12-01T10:00:07'), ...one })],
    [9],
  ],
  [
    'is the first of twins without names of their own',
    [sent(at('2026-12-01T10:00:07'))],
    [listed(11, at('2026-12-01T10:00:07')), listed(12, { ...at('2026-12-01T10:00:07'), ...one })],
    [11],
  ],
  [
    'is one of such twins, of whom somebody has corrected the first',
    [sent(at('2026-12-01T10:00:07'))],
    [
      listed(11, { ...at('2026-12-01T11:00:00'), ...one }),
      listed(12, { ...at('2026-12-01T10:00:07'), ...much }),
    ],
    [[11, 12]],
  ],
  [
    'is the first of them, which she has found',
    [{ ...sent(at('2026-12-01T10:00:07')), isThere: true, doubt: [11, 12] }],
    [
      listed(11, { ...at('2026-12-01T11:00:00'), ...one }),
      listed(12, { ...at('2026-12-01T10:00:07'), ...much }),
    ],
    [11],
  ],
  [
    'was entered at the same moment under another name',
    [sent(at('2026-12-01T10:00:07'))],
    [listed(11, { ...at('2026-12-01T10:00:07'), ...kamala })],
    [[11]],
  ],
  ['was entered that day', [early(sent(at('2026-12-01')))], [listed(9, at('2026-12-01'))], [[9]]],
  ['is the only one that the server takes of this name', [early(hers)], [listed(9)], [9], {}, only],

  [
    'is the only one that the server takes of this name, but differs in an answer',
    [early(hers)],
    [listed(9, one)],
    [[9]],
    {},
    only,
  ],

  // Is it about the same?
  [
    'has none of the vaccines that were sent',
    [sent({ vaccines: [4, 6] }), { ...accepted, body: { ...kamla, vaccines: [4, 6] } }],
    [listed(11, { vaccines: [5] })],
    [[11], [11]],
    {},
    vaccinations,
  ],
  [
    'has one of them left',
    [sent({ vaccines: [4, 6] })],
    [listed(11, { vaccines: [6] })],
    [[11]],
    {},
    vaccinations,
  ],
  ['is listed without them', [sent({ vaccines: [4, 6] })], [listed(11)], [11], {}, vaccinations],

  // How far may it differ?
  [
    'has numbers that the server gave',
    [sent({ id: 0, regNo: 0, statusId: 1 })],
    [listed(11, { regNo: 7, statusId: 6 })],
    [11],
  ],
  ['has a blank filled in', [withBlank], [listed(11)], [11]],
  ['has a name filled in', [sent({ village: '' })], [listed(11)], [11]],
  ['has a blank for her "no"', [sent({ isPoor: false })], [listed(11, { isPoor: null })], [11]],
  ['has a "yes" for her "no"', [sent({ isPoor: false })], [listed(11, { isPoor: true })], [[11]]],
  [
    'differs in an answer that was left out of the request',
    [{ ...hers, outgoing: { name: 'Kamla' } }],
    [listed(11, one)],
    [11],
  ],
  [
    'differs in what was added to the request',
    [{ ...hers, outgoing: { ...kamla, gps: '26,80' } }],
    [listed(11, { gps: '27,81' })],
    [[11]],
  ],
  ['differs in an answer', [hers], [listed(11, one)], [[11]]],
  [
    'has no name, or one of its own, for what she has chosen',
    [
      sent({
        casteId: 4,
        casteName: 'SC',
        casteNameHn: 'अजा',
        works: [{ workId: 3, workName: 'Camp', workNameHn: 'शिविर' }],
      }),
    ],
    [
      listed(11, {
        casteId: 4,
        casteName: 'Sch. C.',
        works: [{ workId: 3, workName: '', workNameHn: null }],
      }),
    ],
    [11],
  ],
  [
    'differs in what she has chosen',
    [sent({ works: [{ workId: 3, workName: 'Camp' }] })],
    [listed(11, { works: [{ workId: 5, workName: 'Camp' }] })],
    [[11]],
  ],
  [
    'differs in a name that she has typed beside a choice',
    [sent({ providers: [{ spId: 3, spName: 'Ram' }] })],
    [listed(11, { providers: [{ spId: 3, spName: 'Shyam' }] })],
    [[11]],
  ],
  ['differs in a name', [hers], [listed(11, kamala)], [[11]]],
  ['differs in a name and much else', [hers], [listed(11, { ...kamala, ...much })], [[11]]],
  [
    'differs in its only name and much else',
    [hers],
    [listed(11, { ...kamala, ...much })],
    [[]],
    {},
    { ...families, identity: ['name'] },
  ],
  ['differs in a name, and is older', [hers], [listed(9, kamala)], [[]]],
  ['differs in both names', [hers], [listed(11, elsewhere)], [[11]]],
  ['differs in both names, and says little else', [{ ...hers, body: brief }], [listed(11, elsewhere)], [[]]],
  ['differs in both names and an answer', [hers], [listed(11, { ...elsewhere, ...one })], [[]]],
  ['has no names to know it by', [hers], [listed(11)], [[11]], {}, { ...families, identity: [] }],
  ['was given to another mother', [sent(ofMother(5))], [listed(11, ofMother(6))], [[11]], {}, children],
  [
    'was given to another mother, and is known to be there',
    [{ ...sent(ofMother(5)), isThere: true }],
    [listed(11, ofMother(6))],
    [11],
    {},
    children,
  ],
  ['is a visit to another woman', [sent(ofMother(5))], [listed(11, ofMother(6))], [[]], {}, checks],
  [
    'is of another sort',
    [hers],
    [listed(11, one)],
    [[]],
    {},
    { ...families, sortOf: ({ members }: AnyRecord) => members },
  ],

  // What the server has planned, she fills in under its number.
  ['is the plan of it', [visit], [listed(9)], [[]], {}, visits],
  [
    'is the plan of it, filled in as she did',
    [visit],
    [listed(9, { weight: 3 })],
    [9],
    { held: new Set([9]) },
    visits,
  ],
  ['is the plan of it, filled in by another', [visit], [listed(9, { weight: 4 })], [[]], {}, visits],
  ['is another visit', [visit], [listed(11, { weight: 3 })], [[]], {}, visits],

  // Where several are lost, the one that says most chooses first.
  ['fits two lost ones, of which one has a blank', [withBlank, hers], [listed(11)], [[], 11]],
  [
    'fits two lost ones, and says the same as the second',
    [hers, sent({ ...one, mobile: '' })],
    [listed(11, one)],
    [[], 11],
  ],
  [
    'is one of two, each of which fits a lost one',
    [withBlank, hers],
    [listed(11), listed(12, { mobile: '' })],
    [12, 11],
  ],

  // What the server is known to have chooses before them, and takes what comes nearest.
  [
    'is one of two, and the server has accepted two',
    [accepted, accepted],
    [listed(12), listed(11)],
    [11, 12],
  ],
  ['fits two lost ones, of which the second was accepted', [hers, accepted], [listed(11)], [[], 11]],
  ['was accepted, and an answer corrected since', [accepted], [listed(11, kamala), listed(12, one)], [12]],
  ['was accepted, and a name corrected since', [accepted], [listed(11, kamala)], [11]],
  [
    'was accepted, and a name corrected since, unless that is another one',
    [accepted],
    [listed(11, kamala), listed(12, { name: 'Kamli' })],
    [[11, 12]],
  ],

  // A list that was asked for before the request need not hold it.
  [
    'differs in an answer, in a list that was asked for after the request',
    [{ ...accepted, sentAt: 90 }],
    [listed(11, one)],
    [11],
  ],
  [
    'differs in an answer, in a list that was asked for before the request',
    [{ ...accepted, sentAt: 110 }],
    [listed(11, one)],
    [[11]],
  ],
  [
    'says the same, in a list that was asked for before the request',
    [{ ...accepted, sentAt: 110 }],
    [listed(11)],
    [11],
  ],
  [
    'differs in an answer, in a list that only seems older, since the clock was set back',
    [{ ...accepted, sentAt: 300 }],
    [listed(11, one)],
    [11],
  ],
])('a listed record that %s', (_, lost, records, told, known = {}, kind = families) => {
  const listing = { records, requestedAt: 100, now: 200, held: new Set<number>(), owned: new Set<number>() };
  const found = findLost(kind, lost, { ...listing, ...known });
  expect(found.map(({ match, doubt }) => match?.id ?? doubt)).toEqual(told);
});

// Each is 10:00:07.640 in Greenwich as a server may write it, or another moment.
test.each<[unknown, boolean]>([
  ['2026-12-01T10:00:07.000+0000', true],
  ['2026-12-01T15:30:07+05:30', true],
  ['2026-12-01T10:00:08', true],
  ['2026-12-01 10:00:07', true],
  // In the phone's own zone.
  [new Date('2026-12-01T10:00:07Z').toLocaleString('sv'), true],
  [Date.parse('2026-12-01T10:00:07.640Z'), true],
  [String(Date.parse('2026-12-01T10:00:07Z')), true],
  ['2026-12-01T10:00:09Z', false],
  ['2026-12-01T10:00:07+0530', false],
  [Date.parse('2026-12-01T10:00:09Z'), false],
  ['2026-12-01', false],
])('it is known by its moment, which its server writes as %s: %s', (entryDate, isHers) => {
  const lost = early(sent(at('2026-12-01T10:00:07.640Z')));
  const listing = { requestedAt: 0, now: 0, held: new Set<number>(), owned: new Set<number>() };
  const [told] = findLost(families, [lost], { ...listing, records: [listed(9, { entryDate, ...one })] });
  expect(!!told!.match).toBe(isHers);
});
