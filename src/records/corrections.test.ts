// What becomes of a correction where somebody else has been at the same record:
// the whole rule as tables, without a phone.
import { SENT } from '@/store/road';

import { BEGAN } from './answers';
import { afterLost, laidOver, saysTheSame, type Lost } from './corrections';
import type { AnyRecord, RecordKind } from './kinds';

/** What a kind may say of its answers. One that stands in no group stands by itself. */
const family = {
  title: 'Families',
  entity: 'FamilyRegistration',
  together: [
    ['isMarried', 'husband'],
    ['dob', 'age'],
    ['members.isIll', 'members.illness'],
  ],
  workedOut: ['age'],
  rows: { members: 'id' },
  aadhaar: ['cipher'],
} as unknown as RecordKind;

interface Case {
  name: string;
  kind?: object;
  /** The record as she has opened it; rows alone are those of its `members`. */
  opened: AnyRecord | AnyRecord[];
  /** Her requests that went out before, without an answer. */
  lost?: (AnyRecord | AnyRecord[])[];
  /** Her request. */
  hers: AnyRecord | AnyRecord[];
  /** The record as the server has it by now. */
  newest: AnyRecord | AnyRecord[];
  /** What goes out: where she is asked, after "Send all the same". */
  goes: AnyRecord | AnyRecord[];
  asks?: true;
}

const asRecord = (one: AnyRecord | AnyRecord[]): AnyRecord => (Array.isArray(one) ? { members: one } : one);
const asLost = (one: AnyRecord | AnyRecord[]): Lost => {
  const body = asRecord(one);
  return { json: JSON.stringify(body), body };
};

function hold({ kind, opened, lost = [], hers, newest, goes, asks = undefined }: Case) {
  const of = { ...family, ...kind };
  const there = asRecord(newest);
  const stands = afterLost(of, lost.map(asLost), { opened: asRecord(opened), newest: there });
  const { body, both } = laidOver(of, { opened: stands.opened, hers: asRecord(hers), newest: there });
  expect({ goes: body, asks: both.length > 0 || stands.isCorrected || undefined }).toEqual({
    goes: asRecord(goes),
    asks,
  });
}

describe('somebody else has changed', () => {
  test.each<Case>([
    {
      name: 'nothing: hers goes as her form has made it',
      opened: { head: 'Sita', mobNo: 1 },
      hers: { head: 'Sita', mobNo: '2' },
      newest: { head: 'Sita', mobNo: 1 },
      goes: { head: 'Sita', mobNo: '2' },
    },
    {
      name: 'another answer: both stay',
      opened: { head: 'Sita', mobNo: 1 },
      hers: { head: 'Sita', mobNo: 2 },
      newest: { head: 'Gita', mobNo: 1 },
      goes: { head: 'Gita', mobNo: 2 },
    },
    {
      name: 'the same single answer: hers stands',
      opened: { head: 'Sita', mobNo: 1 },
      hers: { head: 'Rita', mobNo: 1 },
      newest: { head: 'Gita', mobNo: 1 },
      goes: { head: 'Rita', mobNo: 1 },
    },
    {
      name: 'the same single answer, from which another is worked out: hers stands, with what follows from it',
      opened: { dob: '2000-01-01', age: 26 },
      hers: { dob: '1996-01-01', age: 30 },
      newest: { dob: '1986-01-01', age: 40 },
      goes: { dob: '1996-01-01', age: 30 },
    },
    {
      name: 'what belongs together with hers: she is asked, and then all of that stands as her form had it',
      opened: { isMarried: true, husband: 'Ram', mobNo: 1 },
      hers: { isMarried: true, husband: 'Raju', mobNo: 1 },
      newest: { isMarried: false, husband: null, mobNo: 2 },
      goes: { isMarried: true, husband: 'Raju', mobNo: 2 },
      asks: true,
    },
    {
      name: 'what belongs together with hers, but just as she has: nobody is asked',
      opened: { isMarried: true, husband: 'Ram' },
      hers: { isMarried: false, husband: '' },
      newest: { isMarried: false, husband: null },
      goes: { isMarried: false, husband: '' },
    },
    {
      name: 'the same list, whose rows nothing tells apart: she is asked',
      opened: { symptoms: [{ symptomId: 1 }] },
      hers: { symptoms: [{ symptomId: 1 }, { symptomId: 2 }] },
      newest: { symptoms: [{ symptomId: 1 }, { symptomId: 3 }] },
      goes: { symptoms: [{ symptomId: 1 }, { symptomId: 2 }] },
      asks: true,
    },
    {
      name: 'the same list of plain numbers: she is asked',
      opened: { members: [1, 2] },
      hers: { members: [1] },
      newest: { members: [1, 2, 3] },
      goes: { members: [1] },
      asks: true,
    },
  ])('$name', hold);
});

const member = (id: number, name: string) => ({ id, name, village: 4, isIll: null, illness: null });
const [ram, sita, gita] = [member(1, 'Ram'), member(2, 'Sita'), member(3, 'Gita')];
const [hari, mohan] = [member(0, 'Hari'), { ...member(0, 'Mohan'), village: 7 }];
const empty = { ...member(0, ''), village: null };
const [hariThere, mohanThere] = [
  { ...hari, id: 8 },
  { ...mohan, id: 9 },
];

describe('in a list whose rows have numbers, somebody else has', () => {
  test.each<Case>([
    {
      name: 'added a row, as she has: both stay',
      opened: [ram, sita],
      hers: [ram, sita, hari],
      newest: [ram, sita, gita],
      goes: [ram, sita, gita, hari],
    },
    {
      name: 'added the same as she has: it is there once',
      opened: [ram],
      hers: [ram, hari],
      newest: [ram, hariThere],
      goes: [ram, hariThere],
    },
    {
      name: 'added a row, where she has taken one out',
      opened: [ram, sita],
      hers: [sita],
      newest: [ram, sita, gita],
      goes: [sita, gita],
    },
    {
      name: 'corrected another answer of her row',
      opened: [ram, sita],
      hers: [{ ...ram, name: 'Rama' }, sita],
      newest: [{ ...ram, village: 5 }, sita],
      goes: [{ ...ram, name: 'Rama', village: 5 }, sita],
    },
    {
      name: 'corrected the same answer of her row: hers stands',
      opened: [ram, sita],
      hers: [{ ...ram, name: 'Rama' }, sita],
      newest: [{ ...ram, name: 'Ramu' }, sita],
      goes: [{ ...ram, name: 'Rama' }, sita],
    },
    {
      name: 'corrected what belongs together with hers in one row: she is asked',
      opened: [{ ...ram, isIll: true, illness: 'TB' }, sita],
      hers: [{ ...ram, isIll: true, illness: 'Malaria' }, sita],
      newest: [
        { ...ram, isIll: false, illness: null },
        { ...sita, village: 5 },
      ],
      goes: [
        { ...ram, isIll: true, illness: 'Malaria' },
        { ...sita, village: 5 },
      ],
      asks: true,
    },
    {
      name: 'corrected the same in another row: both stay',
      opened: [ram, sita],
      hers: [{ ...ram, isIll: true, illness: 'Malaria' }, sita],
      newest: [ram, { ...sita, isIll: true, illness: 'TB' }],
      goes: [
        { ...ram, isIll: true, illness: 'Malaria' },
        { ...sita, isIll: true, illness: 'TB' },
      ],
    },
    {
      name: 'answered another question that belongs together with hers: she is asked',
      kind: { rows: { members: 'quesId' }, together: [['members/4', 'members/5']] },
      opened: [4, 5, 6].map((quesId) => ({ quesId, answer: 'No' })),
      hers: ['Yes', 'No', 'No'].map((answer, place) => ({ quesId: 4 + place, answer })),
      newest: ['No', 'Yes', 'Yes'].map((answer, place) => ({ quesId: 4 + place, answer })),
      goes: ['Yes', 'No', 'Yes'].map((answer, place) => ({ quesId: 4 + place, answer })),
      asks: true,
    },
    {
      name: 'saved it, and the server has numbered all rows anew: nobody is asked',
      kind: { rows: { members: 'quesId' }, together: [['members/4', 'members/5']] },
      opened: [4, 5].map((quesId) => ({ id: quesId, quesId, answer: 'No' })),
      hers: ['Yes', 'No'].map((answer, place) => ({ id: 4 + place, quesId: 4 + place, answer })),
      newest: [4, 5].map((quesId) => ({ id: 10 + quesId, quesId, answer: 'No' })),
      goes: ['Yes', 'No'].map((answer, place) => ({ id: 14 + place, quesId: 4 + place, answer })),
    },
    {
      name: 'taken out one that she has left alone',
      opened: [ram, sita],
      hers: [{ ...ram, name: 'Rama' }, sita],
      newest: [ram],
      goes: [{ ...ram, name: 'Rama' }],
    },
    {
      name: 'taken out the one that she has corrected: the server gets it anew',
      opened: [ram, sita],
      hers: [{ ...ram, name: 'Rama' }, sita],
      newest: [sita],
      goes: [{ ...ram, name: 'Rama', id: 0 }, sita],
    },
    {
      name: 'corrected the one that she has taken out: it is out',
      opened: [ram, sita],
      hers: [sita],
      newest: [{ ...ram, name: 'Ramu' }, sita],
      goes: [sita],
    },
    {
      name: 'corrected a new one of hers before she knew its number',
      opened: [ram, hari],
      hers: [{ ...ram, name: 'Rama' }, hari],
      newest: [ram, { ...hariThere, village: 5 }],
      goes: [
        { ...ram, name: 'Rama' },
        { ...hariThere, village: 5 },
      ],
    },
    {
      name: 'added a row, where her form shows empty ones to be filled in',
      opened: [ram, empty, empty],
      hers: [ram, hari, empty],
      newest: [ram, gita, empty],
      goes: [ram, hari, empty, gita],
    },
    {
      name: 'entered another year, where two rows have the same key: nothing tells them apart, and she is asked',
      kind: { rows: { members: 'topic' } },
      opened: [
        { topic: 5, year: 2020 },
        { topic: 5, year: 2023 },
      ],
      hers: [
        { topic: 5, year: 2019 },
        { topic: 5, year: 2023 },
      ],
      newest: [
        { topic: 5, year: 2020 },
        { topic: 5, year: 2024 },
      ],
      goes: [
        { topic: 5, year: 2019 },
        { topic: 5, year: 2023 },
      ],
      asks: true,
    },
    {
      name: 'entered another year, where the key is a word, which she has corrected: she is asked',
      kind: { rows: { members: 'topic' } },
      opened: [{ topic: 'Malria', year: 2022 }],
      hers: [{ topic: 'Malaria', year: 2022 }],
      newest: [{ topic: 'Malria', year: 2023 }],
      goes: [{ topic: 'Malaria', year: 2022 }],
      asks: true,
    },
  ])('$name', hold);
});

describe('new rows whose request got no answer have arrived, and she', () => {
  test.each<Case>([
    {
      name: 'leaves them as they are: each gets its number once',
      opened: [ram],
      lost: [[ram, hari, mohan]],
      hers: [ram, hari, mohan],
      newest: [ram, mohanThere, hariThere],
      goes: [ram, hariThere, mohanThere],
    },
    {
      name: 'corrects one of two',
      opened: [ram],
      lost: [[ram, hari, mohan]],
      hers: [ram, hari, { ...mohan, name: 'Mohanlal' }],
      newest: [ram, mohanThere, hariThere],
      goes: [ram, hariThere, { ...mohanThere, name: 'Mohanlal' }],
    },
    {
      name: 'corrects one of twins',
      opened: [],
      lost: [[hari, hari]],
      hers: [hari, { ...hari, name: 'Harilal' }],
      newest: [hariThere, { ...hariThere, id: 9 }],
      goes: [hariThere, { ...hariThere, id: 9, name: 'Harilal' }],
    },
    {
      name: 'takes one out',
      opened: [ram],
      lost: [[ram, hari]],
      hers: [ram],
      newest: [ram, hariThere],
      goes: [ram],
    },
    {
      name: 'takes out the last of hers, where another has added one',
      opened: [],
      lost: [[hari]],
      hers: [],
      newest: [hariThere, gita],
      goes: [gita],
    },
    {
      name: 'enters another in its place',
      opened: [],
      lost: [[hari]],
      hers: [mohan],
      newest: [hariThere],
      goes: [mohan],
    },
    {
      name: 'answers anew, where the key of a row is its question: it gets the number that the server has given',
      kind: { rows: { members: 'quesId' } },
      opened: [],
      lost: [[{ quesId: 4, answer: 'Yes' }]],
      hers: [{ quesId: 4, answer: 'No' }],
      newest: [{ id: 77, quesId: 4, answer: 'Yes' }],
      goes: [{ id: 77, quesId: 4, answer: 'No' }],
    },
    {
      name: 'corrects one of a list that is one answer: its number is nobody’s correction',
      kind: { rows: { members: 'topic' } },
      opened: [],
      lost: [[{ topic: 'TB' }]],
      hers: [{ topic: 'Malaria' }],
      newest: [{ id: 5, topic: 'TB' }],
      goes: [{ topic: 'Malaria' }],
    },
  ])('$name', hold);
});

describe('a server that', () => {
  const [digits, others] = ['234567890124', '345678901238'];
  test.each<Case>([
    {
      name: 'numbers all rows anew at a save',
      opened: [ram, sita],
      hers: [{ ...ram, name: 'Rama' }, sita],
      newest: [
        { ...ram, id: 11 },
        { ...sita, id: 12, village: 5 },
      ],
      goes: [
        { ...ram, id: 11, name: 'Rama' },
        { ...sita, id: 12, village: 5 },
      ],
    },
    {
      name: 'keeps the rows that a request leaves out is told which she has taken out',
      kind: { keepsRows: ['members'] },
      opened: [ram, sita],
      hers: [sita],
      newest: [ram, sita],
      goes: [sita, { ...ram, isDeleted: true }],
    },
    {
      name: 'leaves out what is blank has what somebody else has filled in',
      opened: [{ id: 1, name: 'Ram' }],
      hers: [{ id: 1, name: 'Rama', isIll: null }],
      newest: [{ id: 1, name: 'Ram', isIll: true, illness: 'TB' }],
      goes: [{ id: 1, name: 'Rama', isIll: true, illness: 'TB' }],
    },
    {
      name: 'leaves an answer out has not changed it',
      opened: { head: 'Sita', isMarried: true, husband: 'Ram' },
      hers: { head: 'Sita', isMarried: true, husband: 'Raju' },
      newest: { head: 'Sita' },
      goes: { head: 'Sita', isMarried: true, husband: 'Raju' },
    },
    {
      name: 'leaves out what is blank has not taken back what her form has filled in there',
      opened: { mobNo: 1, [BEGAN]: { mobNo: 1, year: 2027 } },
      hers: { mobNo: 2, year: 2027 },
      newest: { mobNo: 1, year: undefined },
      goes: { mobNo: 2, year: 2027 },
    },
    {
      name: 'writes ciphers, links and decisions otherwise has changed nothing',
      kind: { together: [['head', 'aadhaar', 'photoUrl', 'members']], rows: {} },
      opened: { head: 'Sita', aadhaar: 'q8Zt==', photoUrl: '/1?key=1', members: [{ id: 1, statusId: 1 }] },
      hers: { head: 'Gita', aadhaar: 'q8Zt==', photoUrl: '/1?key=1', members: [{ id: 1, statusId: 1 }] },
      newest: { head: 'Sita', aadhaar: 'x1Lp==', photoUrl: '/1?key=2', members: [{ id: 1, statusId: 13 }] },
      goes: { head: 'Gita', aadhaar: 'x1Lp==', photoUrl: '/1?key=2', members: [{ id: 1, statusId: 1 }] },
    },
    {
      name: 'writes its days in another pattern has changed none',
      opened: { day: '2026-02-01', members: [{ id: 1, day: '2020-02-01' }] },
      hers: { day: '01-02-2026', members: [{ id: 1, day: '01-02-2020' }] },
      newest: {
        day: '2026-02-01T00:00:00',
        members: [
          { id: 1, day: '2020-02-01' },
          { id: 2, day: '2024-02-01' },
        ],
      },
      goes: {
        day: '01-02-2026',
        members: [
          { id: 1, day: '01-02-2020' },
          { id: 2, day: '2024-02-01' },
        ],
      },
    },
    {
      name: 'has numbered what stands together under one name: her next request names that',
      opened: { vitals: null },
      lost: [{ vitals: { hb: 9 } }],
      hers: { vitals: { hb: 10 } },
      newest: { vitals: { id: 7, hb: 9 } },
      goes: { vitals: { id: 7, hb: 10 } },
    },
    {
      name: 'lists an Aadhaar number without its cipher: that of somebody else stays',
      opened: { aadharNo: digits, cipher: null, mobNo: 1 },
      hers: { aadharNo: digits, cipher: digits, mobNo: 2 },
      newest: { aadharNo: others, cipher: null, mobNo: 1 },
      goes: { aadharNo: others, cipher: others, mobNo: 2 },
    },
    {
      name: 'lists an Aadhaar number with its cipher: hers does not go beside that of the old one',
      opened: { aadharNo: digits, cipher: null, mobNo: 1 },
      hers: { aadharNo: others, cipher: null, mobNo: 1 },
      newest: { aadharNo: digits, cipher: 'q8Zt==', mobNo: 2 },
      goes: { aadharNo: others, cipher: null, mobNo: 2 },
    },
  ])('$name', hold);
});

interface LostCase {
  name: string;
  opened: AnyRecord | AnyRecord[];
  /** Her requests without an answer, the last one last. */
  sent: (AnyRecord | AnyRecord[])[];
  /** The copy over which they were laid, where that is not as she has opened it. */
  over?: AnyRecord;
  newest: AnyRecord | AnyRecord[];
  /** Which of them has arrived: on that her next request stands. */
  arrived?: number;
  /** What she has sent after that reads otherwise, or may have been put back: she is asked. Else it goes again. */
  asks?: true;
}

describe('after a lost answer, the server', () => {
  const opened = { head: 'Sita', mobNo: 1 };
  test.each<LostCase>([
    {
      name: 'has all that she had changed: it is there',
      opened,
      sent: [{ head: 'Gita', mobNo: 2 }],
      newest: { head: 'Gita', mobNo: 2 },
      arrived: 1,
    },
    {
      name: 'has nothing of it: it goes again',
      opened,
      sent: [{ head: 'Gita', mobNo: 1 }],
      newest: opened,
    },
    {
      name: 'has nothing of it, and the list over which it went told less than she has seen: it goes again',
      opened,
      sent: [{ head: 'Sita', mobNo: 2 }],
      over: { head: 'Sita' },
      newest: opened,
    },
    {
      name: 'has nothing of it, but another answer is new: her slip may have been put right, and she is asked',
      opened,
      sent: [{ head: 'Gita', mobNo: 1 }],
      newest: { head: 'Sita', mobNo: 3 },
      asks: true,
    },
    {
      name: 'has nothing of it, and tells that it was saved since',
      opened: { ...opened, entryDate: '2026-12-01T10:00:00' },
      sent: [{ ...opened, head: 'Gita', entryDate: '2026-12-01T10:00:00' }],
      newest: { ...opened, entryDate: '2026-12-02T10:00:00' },
      asks: true,
    },
    {
      name: 'has something else there: she is asked',
      opened,
      sent: [{ head: 'Gita', mobNo: 1 }],
      newest: { head: 'Rita', mobNo: 1 },
      asks: true,
    },
    {
      name: 'has some of it, and some not: somebody has corrected it since, and she is asked',
      opened,
      sent: [{ head: 'Gita', mobNo: 2 }],
      newest: { head: 'Gita', mobNo: 1 },
      asks: true,
    },
    {
      name: 'has the first of two, which the second has changed back: that goes again',
      opened,
      sent: [{ head: 'Gita', mobNo: 1 }, opened],
      newest: { head: 'Gita', mobNo: 1 },
      arrived: 1,
    },
    {
      name: 'has both',
      opened,
      sent: [
        { head: 'Gita', mobNo: 1 },
        { head: 'Gita', mobNo: 2 },
      ],
      newest: { head: 'Gita', mobNo: 2 },
      arrived: 2,
    },
    {
      name: 'lists an answer, but not the other that she had changed',
      opened,
      sent: [{ head: 'Gita', mobNo: 1, remark: 'Ill' }],
      newest: { head: 'Gita', mobNo: 1 },
      arrived: 1,
    },
    {
      name: 'does not list what she had changed: that proves nothing',
      opened,
      sent: [{ ...opened, remark: 'Ill' }],
      newest: opened,
    },
    {
      name: 'writes her "no" as a word',
      opened: { ...opened, isIll: true },
      sent: [{ ...opened, isIll: false }],
      newest: { ...opened, isIll: 'false' },
      arrived: 1,
    },
    {
      name: 'lists a blank, as before, where she has said "no": that proves nothing',
      opened: { isIll: null, [BEGAN]: { isIll: null } },
      sent: [{ isIll: false }],
      newest: { isIll: null },
    },
    {
      name: 'has her row, and that of another',
      opened: [ram],
      sent: [[ram, hari]],
      newest: [ram, gita, hariThere],
      arrived: 1,
    },
    {
      name: 'lacks her row',
      opened: [ram],
      sent: [[ram, hari]],
      newest: [ram],
    },
    {
      name: 'has more in her row than she has sent',
      opened: [{ ...ram, visits: [{ no: 1 }] }],
      sent: [[{ ...ram, visits: [{ no: 2 }] }]],
      newest: [{ ...ram, visits: [{ no: 1 }, { no: 2 }] }],
      arrived: 1,
    },
    {
      name: 'lacks the row that she had taken out',
      opened: [ram, sita],
      sent: [[ram]],
      newest: [ram],
      arrived: 1,
    },
    {
      name: 'still has the row that she had taken out, though it has her other change',
      opened: [ram, sita],
      sent: [[{ ...ram, name: 'Rama' }]],
      newest: [{ ...ram, name: 'Rama' }, sita],
      asks: true,
    },
    {
      name: 'has a namesake of her new row from another village: that is not hers, and she is asked',
      opened: [ram],
      sent: [[ram, hari]],
      newest: [ram, { ...hariThere, village: 9 }],
      asks: true,
    },
    {
      name: 'was sent as it stood, and that proves nothing: a decision that she has seen stays known',
      opened,
      sent: [opened],
      newest: opened,
    },
  ])('$name', ({ opened, sent, over, newest, arrived, asks = false }) => {
    const copies = { opened: asRecord(opened), newest: asRecord(newest) };
    const lost = sent.map((one) => ({ ...asLost(one), over }));
    const after = afterLost(family, lost, copies);
    const stands = arrived ? { ...asRecord(sent[arrived - 1]!), [SENT]: true } : copies.opened;
    expect(after).toMatchObject({ opened: stands, hasArrived: !!arrived, isCorrected: asks });
  });
});

test.each([
  ['the same number', '234567890135', '234567890135', true],
  ['a number that was put right', '345678901238', '234567890135', false],
  ['two ciphers, which may be of the same number', 'q8Zt==', 'x1Lp==', true],
])('two readings of a record with %s', (_, here, there, isSame) => {
  const [one, other] = [here, there].map((aadharNo) => ({ mobNo: '9', aadharNo }));
  expect(saysTheSame(family, one!, other!)).toBe(isSame);
});
