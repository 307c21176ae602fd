import { startDataSource } from '@/store';
import { write } from '@/store/database';
import { keepUnsentRow, noteAttempt, replaceServerCopies, settleSentRow, visibleRow } from '@/store/road';

import { findUnanswered, readAttempt } from './attempts';
import type { AnyRecord, RecordKind } from './kinds';

interface Lost {
  body: AnyRecord;
  left?: AnyRecord;
  highest?: number;
  doubt?: readonly number[];
  sentAt?: number;
  isThere?: boolean;
}

interface Listing {
  requestedAt?: number;
  now?: number;
  held?: readonly number[];
  owned?: readonly number[];
}

beforeAll(startDataSource);

/** For each lost record the id of the listed one that it is, or the ids of those that it could be. */
async function look(
  kind: RecordKind,
  lost: readonly Lost[],
  records: readonly AnyRecord[],
  { requestedAt = 100, now = 200, held = [], owned = [] }: Listing = {},
): Promise<(number | number[])[]> {
  await write(async (sql) => {
    for (const table of ['server_ids', 'entity_FamilyRegistration']) await sql.run(`DELETE FROM ${table}`);
  });
  const keep = ({ id }: AnyRecord) =>
    keepUnsentRow(kind, { key: Number(id), values: { userCode: 'W', json: '{}' }, enteredBy: 'W' });
  for (const serverId of owned) {
    const { rowKey } = await keep({});
    await settleSentRow(kind, rowKey, { sentJson: '{}', values: { userCode: 'X' }, serverId });
  }
  await replaceServerCopies(
    kind,
    null,
    held.map((id) => ({ id, userCode: 'W', json: '{}' })),
    0,
  );
  const keys = [];
  for (const { body, left, highest, isThere, ...more } of lost) {
    const { rowKey } = await keep(body);
    keys.push(rowKey);
    const made = { json: '{}', body, left, highest };
    const note = { state: isThere ? 'accepted' : 'unanswered', made, ...more };
    await noteAttempt(kind, rowKey, JSON.stringify(note));
  }
  jest.spyOn(Date, 'now').mockReturnValue(now);
  await findUnanswered(kind, 'W', records, requestedAt);
  jest.restoreAllMocks();
  const rows = await Promise.all(keys.map((key) => visibleRow(kind, key, 'W')));
  return rows.map((row) => {
    const note = row!.sync_status === 0 && readAttempt(row!);
    return note && 'made' in note ? [...(note.doubt ?? [])] : row!.rowKey;
  });
}

const families = {
  title: 'Families',
  entity: 'FamilyRegistration',
  identity: ['name', 'village'],
} as RecordKind;
const visits: RecordKind = { ...families, isFilledIn: ({ weight }: AnyRecord) => !!weight };

const kamla = { name: 'Kamla', village: 3, mobile: '98', caste: 'A', house: '12', members: 4, water: 'Well' };
const listed = (id: number, changes: AnyRecord = {}) => ({ ...kamla, id, ...changes });

/** A record that went out when the highest id known was 10. */
const sent = (more: AnyRecord = {}): Lost => ({ body: { ...kamla, ...more }, highest: 10 });
const hers = sent();
const withBlank = sent({ mobile: '' });
const visit = sent({ id: 9, weight: 3 });
/** The server is known to have it: it said "OK" without a number, or she has found it. */
const taken = { ...hers, isThere: true };
/** It went out before any list had come. */
const early = (lost: Lost): Lost => ({ ...lost, highest: undefined });

const at = (entryDate: string) => ({ entryDate });
const kamala = { name: 'Kamala' };
const elsewhere = { ...kamala, village: 4 };
const one = { members: 5 };

// For each lost record: the id of the listed one that it is, or a list of those that she is asked about.
test.each<[string, Lost[], AnyRecord[], (number | number[])[], Listing?, RecordKind?]>([
  // Which of the listed records may be hers at all?
  ['is new and says the same', [hers], [listed(11)], [11]],
  ['was there before it was sent', [hers], [listed(9)], [[]], { held: [9] }],
  ['has an older number, and was never on this phone', [hers], [listed(9)], [[9]]],
  ['may have been there before it was sent', [early(hers)], [listed(11)], [[11]]],
  ['is that of another row of this phone', [hers], [listed(11)], [[]], { owned: [11] }],
  ['is one of two that say the same', [hers], [listed(11), listed(12)], [[11, 12]]],
  ['was a doubt already', [{ ...hers, doubt: [9] }], [listed(9, kamala)], [[9]], { held: [9] }],

  // What proves that it is hers?
  [
    'was entered at the same moment',
    [early(sent(at('2026-12-01T10:00:07')))],
    [listed(8, at('2026-12-01T10:00:08')), listed(9, { ...at('2026-12-01T10:00:07'), ...one })],
    [9],
  ],
  ['was entered that day', [early(sent(at('2026-12-01')))], [listed(9, at('2026-12-01'))], [[9]]],
  ['can be the only one', [early(hers)], [listed(9)], [9], {}, { ...families, single: true }],

  // How far may it differ?
  ['has numbers', [sent({ id: 0, regNo: 0, statusId: 1 })], [listed(11, { regNo: 7, statusId: 6 })], [11]],
  ['has a blank filled in', [withBlank], [listed(11)], [11]],
  ['has a blank for her "no"', [sent({ isPoor: false })], [listed(11, { isPoor: null })], [11]],
  ['has a "yes" for her "no"', [sent({ isPoor: false })], [listed(11, { isPoor: true })], [[11]]],
  [
    'differs in what did not leave the phone',
    [{ ...hers, left: { name: 'Kamla' } }],
    [listed(11, one)],
    [11],
  ],
  ['differs in an answer', [hers], [listed(11, one)], [[11]]],
  ['differs in a name', [hers], [listed(11, kamala)], [[11]]],
  ['differs in a name, and is older', [hers], [listed(9, kamala)], [[]]],
  ['differs in both names', [hers], [listed(11, elsewhere)], [[11]]],
  ['differs in both names, and says little else', [sent({ water: '' })], [listed(11, elsewhere)], [[]]],
  ['differs in both names and an answer', [hers], [listed(11, { ...elsewhere, ...one })], [[]]],
  ['has no names to know it by', [hers], [listed(11)], [[11]], {}, { ...families, identity: [] }],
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
  ['is that plan, filled in', [visit], [listed(9, { weight: 3 })], [9], { held: [9] }, visits],
  ['is that plan, filled in by another', [visit], [listed(9, { weight: 4 })], [[]], {}, visits],
  ['is another visit', [visit], [listed(11, { weight: 3 })], [[]], {}, visits],

  // Where several are lost, the one that says most chooses first.
  ['says more than one of them', [withBlank, hers], [listed(11)], [[], 11]],
  ['is there for each', [withBlank, hers], [listed(11), listed(12, { mobile: '' })], [12, 11]],

  // What the server is known to have chooses before them, and takes what comes nearest.
  ['is one of two, and both were taken', [taken, taken], [listed(11), listed(12)], [11, 12]],
  ['was taken from one of two', [hers, taken], [listed(11)], [[], 11]],
  ['was taken, and an answer corrected', [taken], [listed(11, kamala), listed(12, one)], [12]],
  ['was taken, and a name corrected', [taken], [listed(11, kamala)], [11]],
  [
    'is one of two with other names',
    [taken],
    [listed(11, kamala), listed(12, { name: 'Kamli' })],
    [[11, 12]],
  ],

  // A list that was asked for before the request need not hold it.
  ['came in time', [{ ...taken, sentAt: 90 }], [listed(11, one)], [11]],
  ['came too early', [{ ...taken, sentAt: 110 }], [listed(11, one)], [[11]]],
  ['came too early, and says the same', [{ ...taken, sentAt: 110 }], [listed(11)], [11]],
  ['seems too early since the clock was set back', [{ ...taken, sentAt: 300 }], [listed(11, one)], [11]],
])('a listed record that %s', async (_, lost, records, told, listing = {}, kind = families) => {
  expect(await look(kind, lost, records, listing)).toEqual(told);
});
