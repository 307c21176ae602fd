// What she is asked about an edit before it goes: somebody else has corrected or decided on the same record since, or
// nothing tells whether somebody has.
import { text } from '@/base/texts';
import { withOnly } from '@/base/values';
import { isRefused } from '@/server/api';
import { signedInRole, signedInUserCode } from '@/server/session';
import { visibleRow, type RecordRow } from '@/store/road';

import type { Copies } from './answers';
import { attemptOfEdit, mayHaveArrived, noteQuestion, readAttempt } from './attempts';
import { rejectRemark } from './chain';
import { echoOf } from './compare';
import type { Laid, Lost } from './corrections';
import { decidedSince, decisionOn, isAnotherPerson, markOf, rowsDecidedSince } from './decisions';
import type { AnyRecord, RecordKind } from './kinds';
import { correctedByBoth, rejectedMeanwhile, otherwiseSinceLost, type Reason } from './reason';
import type { ListFailure } from './recent';
import { dayOf, readRecord, withoutDecision } from './rows';
import { refuse, type Sent, type Trip } from './trip';

/** What became of a record after she changed it. */
const decidedMeanwhile = {
  approved: text(
    'This record has been approved meanwhile. If you send your change, it must be approved again.',
  ),
  rejected: rejectedMeanwhile,
};
const maybeHers = text(
  'It may also be your own, which somebody has corrected since. If so, press "Delete" beside this one on the page "Sync Data".',
);
const maybeHersBefore = text(
  'It may also be your own, which somebody has corrected since. If so, press "Delete" beside this one on the page "Sync Data". That also deletes what you have changed since you first sent it: enter that in your list once more.',
);
const partlyDecided = text(
  'Some of what you changed was approved or rejected meanwhile, and stays as it was decided. If you have changed more, that can still be sent.',
);
const anotherPerson = text(
  'This profile has another person by now. If you send your change, it goes into the profile of that person.',
);
const notCompared = text(
  'The server does not show this record now. If you send your change, it may undo what others have changed.',
);
const listFails = text(
  'The list of these records does not come from the server. If you send your change, it may undo what others have changed.',
);

/**
 * Whether she has been asked about an edit, and has said nothing yet. Where the server has refused the record since, she
 * had.
 */
const isAsked = (row: RecordRow): boolean =>
  (readRecord(row.refusal) as Reason | undefined)?.asks === 'anyway' &&
  attemptOfEdit(row).state === 'editAsked';

/**
 * Has her say whether an edit is to go all the same. Once she has, or has corrected the record after reading the
 * question, it is not asked again; but her answer holds for this one alone.
 */
async function askAboutEdit(
  trip: Trip,
  kind: RecordKind,
  row: RecordRow,
  question: string,
  reason: Reason,
): Promise<Sent | undefined> {
  const { asked = [] } = attemptOfEdit(row);
  const answered = isAsked(row) ? asked.slice(0, -1) : asked;
  if (answered.includes(question)) return undefined;
  const refused = await refuse(kind, row, { ...reason, asks: 'anyway' });
  // A record that she has changed meanwhile has no refusal any more: she has not read the question.
  const { refusal } = (await visibleRow(kind, row.rowKey, trip.user)) ?? {};
  if (refusal) await noteQuestion(kind, row.rowKey, trip.user, [...answered, question]);
  return refused;
}

/** Asks her where the list does not show the record, or does not come: nothing tells what others have changed. */
export const askUncompared = (
  trip: Trip,
  kind: RecordKind,
  row: RecordRow,
  failure: ListFailure | undefined,
): Promise<Sent | undefined> => {
  const isUntold = !!failure && !isRefused(failure.reply);
  return askAboutEdit(trip, kind, row, 'compared', { message: isUntold ? listFails : notCompared });
};

/** The role of the user whose record it is, where she is the one signed in. Supervisors have records of their own. */
const ownersRole = async ({ userCode }: RecordRow): Promise<unknown> =>
  userCode === (await signedInUserCode()) ? signedInRole() : undefined;

/** What somebody else has changed in the record of an edit. */
type Others = Pick<Laid, 'both' | 'changed'> & { isCorrected: boolean };

const questionOfBoth = (
  kind: RecordKind,
  newest: AnyRecord,
  { both, isCorrected, changed }: Others,
): string => {
  const now = isCorrected ? withOnly(echoOf(kind, newest), [...changed, 'entryDate']) : {};
  return `both/${markOf({ both, now })}`;
};

const questionOfOther = (newest: AnyRecord): string => `other/${decisionOn(newest)}/${markOf(newest)}`;

/** Whether just this question is open. It never is where the server writes a field of its own anew at each reading. */
export const isAskedAlready = (
  kind: RecordKind,
  row: RecordRow,
  newest: AnyRecord,
  others?: Others,
): boolean => {
  const open = isAsked(row) && attemptOfEdit(row).asked?.at(-1);
  return open === questionOfOther(newest) || (!!others && open === questionOfBoth(kind, newest, others));
};

/** Asks her where somebody has changed what belongs together with hers, or corrected it since her request went out. */
export async function askAboutBoth(
  trip: Trip,
  kind: RecordKind,
  row: RecordRow,
  newest: AnyRecord,
  others: Others,
): Promise<Sent | undefined> {
  const isOfBoth = others.both.length > 0;
  if (!isOfBoth && !others.isCorrected) return undefined;
  return askAboutEdit(trip, kind, row, questionOfBoth(kind, newest, others), {
    message: isOfBoth ? correctedByBoth : otherwiseSinceLost,
  });
}

/** Asks her where somebody else has filled in what was only planned when she began. */
export async function askAboutOther(
  trip: Trip,
  kind: RecordKind,
  row: RecordRow,
  newest: AnyRecord,
): Promise<Sent | undefined> {
  if (!kind.isFilledIn?.(newest)) return undefined;
  const last = readAttempt(row)?.lost.at(-1);
  const maybe = last?.json === row.json ? maybeHers : maybeHersBefore;
  const hint = mayHaveArrived(row) ? maybe : undefined;
  const reason = {
    message: kind.filledInMeanwhile?.(newest),
    remark: rejectRemark(newest) || undefined,
    hint,
  };
  return askAboutEdit(trip, kind, row, questionOfOther(newest), reason);
}

/** Asks her where somebody has decided on the record, or on some of its rows, since she began her edit. */
export async function askAboutDecision(
  trip: Trip,
  kind: RecordKind,
  row: RecordRow,
  copies: Copies,
  edit: {
    madeFrom: AnyRecord;
    changed: readonly string[];
    /** An earlier request of hers is there, and has taken back what was decided before it. */
    hasArrived: boolean;
    lost: readonly Lost[];
  },
): Promise<Sent | undefined> {
  const { hers, newest } = copies;
  const { madeFrom, changed, hasArrived, lost } = edit;
  const ownRequests = [hers, ...lost.map(({ body }) => body)];
  if (kind.person && isAnotherPerson(kind.person, madeFrom, newest, ownRequests)) {
    const names = kind.person.map((name) => newest[name]).join('/');
    return askAboutEdit(trip, kind, row, `person/${names}`, { message: anotherPerson });
  }
  const decided = decidedSince(kind, hasArrived ? withoutDecision(madeFrom) : madeFrom, newest, {
    role: await ownersRole(row),
    changed,
  });
  // What was decided row by row stays so: of the whole it would be wrong to say that it must be approved again.
  const rows = decided === 'rejected' ? [] : rowsDecidedSince(kind, copies);
  if (rows.length > 0) {
    const remark = rows.flatMap((one) => rejectRemark(one) || []).join(', ') || undefined;
    const about = rows.flatMap(({ date }) => (date ? dayOf(date) : []));
    const question = `rows/${rows.map((one) => one.id).join()}`;
    return askAboutEdit(trip, kind, row, question, { message: partlyDecided, remark, about });
  }
  if (decided) {
    const remark = (decided === 'rejected' && rejectRemark(newest)) || undefined;
    if (decided === 'rejected' && kind.overOnceRejected)
      return refuse(kind, row, { message: kind.overOnceRejected, remark, asks: 'over' });
    // One that came after a request of hers is another decision, though many lists tell both alike.
    const question = [decisionOn(newest), ...(hasArrived ? [markOf(copies.opened)] : [])].join('/');
    return askAboutEdit(trip, kind, row, question, { message: decidedMeanwhile[decided], remark });
  }
  return kind.isFilledIn?.(madeFrom) === false && !hasArrived
    ? askAboutOther(trip, kind, row, newest)
    : undefined;
}
