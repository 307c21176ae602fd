import type { RecordRow } from '@/store/road';

import type { RecordKind } from './kinds';
import { offered, standingOf } from './standing';

const listed = { entity: 'FamilyRegistration', list: async () => ({}) } as unknown as RecordKind;
const unlisted = { ...listed, list: undefined };
const plan = { ...listed, overOnceRejected: 'This plan was rejected' };

const refusal = JSON.stringify({ message: 'Not this one' });
const asking = (asks: string) => JSON.stringify({ message: 'Is it there?', asks });
const note = (state: string, more: object = { made: { json: '{}', body: {} } }) =>
  JSON.stringify({ state, ...more });
const edit = { rowKey: 7, madeFrom: '{}' };
const planned = { rowKey: 7 };
const rejected = { ...edit, serverJson: JSON.stringify({ id: 7, statusId: 5 }) };

test.each<[string, Partial<RecordRow>, string, RecordKind?]>([
  ['is new', {}, 'correct, delete'],
  ['corrects what the server has', edit, 'correct'],
  ['fills in what the server has planned', planned, 'correct'],
  ['is new, and went out without an answer', { attempt: note('unanswered') }, 'correct'],
  [
    'is an edit without an answer',
    { ...edit, attempt: note('editUnanswered', { changed: ['a'] }) },
    'correct',
  ],
  ['was refused', { refusal }, 'correct, delete'],
  ['was refused as an edit', { ...edit, refusal }, 'correct, delete'],
  ['was refused after a lost answer', { refusal, attempt: note('unanswered') }, 'correct, isInList, delete'],
  [
    'was refused after a lost answer, and has no list to look in',
    { refusal, attempt: note('unanswered') },
    'correct, leave',
    unlisted,
  ],
  [
    'the server took without telling its id, and refused once she had corrected it',
    { refusal, attempt: note('unanswered'), madeFrom: '{}' },
    'correct, delete',
  ],
  [
    'may be in her list, so that she is asked',
    { refusal: asking('arrived'), attempt: note('unanswered') },
    'sendAgain, isInList',
  ],
  [
    'may be on the server, and has no list to look in',
    { refusal: asking('unlisted') },
    'sendAgain, leave',
    unlisted,
  ],
  // Until the request goes out, the question stands beside her answer.
  [
    'is to be sent again, and has not gone out',
    { refusal: asking('arrived'), attempt: note('again') },
    'sendAgain, isInList',
  ],
  [
    'would undo a decision, so that she is asked',
    { ...edit, refusal: asking('anyway'), attempt: note('editAsked', { asked: ['5'] }) },
    'sendAllTheSame, correct, delete',
  ],
  ['was corrected after that question', { ...edit, attempt: note('editAsked', { asked: ['5'] }) }, 'correct'],
  ['was found in her list', { refusal: asking('found'), attempt: note('found') }, 'sendAgain'],
  [
    'she leaves as it is, since there is no list',
    { refusal: asking('stays'), attempt: note('found') },
    'sendAgain',
    unlisted,
  ],
  ['is over', { ...edit, refusal: asking('over') }, 'delete', plan],
  ['is over by what the list has shown since', rejected, 'delete', plan],
  ['corrects a rejected record of another kind', rejected, 'correct'],
])('a record that %s', (_, row, buttons, kind = listed) => {
  const whole = {
    rowKey: -5,
    json: '{"id":0}',
    sync_status: 0,
    refusal: null,
    attempt: null,
    madeFrom: null,
  };
  expect(offered[standingOf(kind, { ...whole, serverJson: null, ...row } as RecordRow)].join(', ')).toBe(
    buttons,
  );
});
