// How a waiting record stands, and what she is offered then on Sync Data. docs/waiting-records.md shows what leads from
// one standing to the next.
import { isPhoneKey, type RecordRow } from '@/store/road';

import { mayHaveArrived } from './attempts';
import type { RecordKind } from './kinds';
import type { Reason } from './reason';
import { listed, readRecord } from './rows';

/** What can be done about a waiting record, in the order of the buttons. */
export type Offer = 'sendAgain' | 'sendAllTheSame' | 'correct' | 'isInList' | 'leave' | 'delete';

export const offered = {
  /** A new record of which no request has gone out. One of the wrong person can be taken back until then. */
  neverSent: ['correct', 'delete'],
  editNeverSent: ['correct'],
  /** A request went out, of a new record or an edit, and nobody has told its end. */
  unanswered: ['correct'],
  /** The server has said no, to a new record or to an edit. "Delete" gives an edited one back as the server has it. */
  refused: ['correct', 'delete'],
  /** The same for a new record, where an earlier request of it may have arrived. */
  refusedInDoubt: ['correct', 'isInList', 'delete'],
  /** The same where the server has no list to look in: nothing tells that it can go. */
  refusedUnlisted: ['correct', 'leave'],

  // What only she can say, and what she has said: see `asks` of a reason.
  arrived: ['sendAgain', 'isInList'],
  unlisted: ['sendAgain', 'leave'],
  anyway: ['sendAllTheSame', 'correct', 'delete'],
  found: ['sendAgain'],
  stays: ['sendAgain'],
  over: ['delete'],
} as const satisfies Record<string, readonly Offer[]>;

export type Standing = keyof typeof offered;

/** Whether the server has an earlier state of the record, also one that it has only planned. */
export const isEditHere = ({ rowKey, madeFrom }: Pick<RecordRow, 'rowKey' | 'madeFrom'>): boolean =>
  !isPhoneKey(rowKey) || !!madeFrom;

/** Why a record was not taken, or what she is asked about it. What the phone knows of a rejection comes first. */
export function whyItWaits({ overOnceRejected }: RecordKind, row: RecordRow): Reason | undefined {
  const record = overOnceRejected ? listed(row) : undefined;
  if (record?.isReturned) return { message: overOnceRejected, remark: record.returnedFor, asks: 'over' };
  return readRecord(row.refusal);
}

export function standingOf(kind: RecordKind, row: RecordRow): Standing {
  // A question stays until the next request goes out, whatever she has answered: so the refusal tells before the note.
  const { asks } = whyItWaits(kind, row) ?? {};
  if (asks) return asks;
  const isEdit = isEditHere(row);
  if (!row.refusal) return row.attempt ? 'unanswered' : isEdit ? 'editNeverSent' : 'neverSent';
  if (isEdit || !mayHaveArrived(row)) return 'refused';
  return kind.list ? 'refusedInDoubt' : 'refusedUnlisted';
}
