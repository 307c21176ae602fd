// What a press on "Save" is to keep: her request, and the record on which it stands. Another form of hers may have kept
// or sent something else since this one was opened: then her request is laid over that.
import { without } from '@/base/values';
import { SENT, type RecordRow, type Whose } from '@/store/road';

import { isAlike, isGroup, isNothing } from './alike';
import { asRequest, BEGAN, type Copies } from './answers';
import { sentSince } from './attempts';
import { echoOf } from './compare';
import { laidOver, saysTheSame } from './corrections';
import type { AnyRecord, RecordKind } from './kinds';
import { copyWithBlanks } from './loaded';
import { hasBeen, isCopyNewer } from './recent';
import { requestOf } from './request';
import { readRecord, recordIn, withGivenNumbers, withoutDecision, withoutMarks, type Marks } from './rows';

/** The values that a form has held. */
export interface FormValues {
  /** The values with which it began, with what it has filled in by itself. */
  begun?: object;
  /** The values on which a draft stands that she has gone on with in it. */
  stood?: object;
  /** What the row that waits has last got from this form, after a press that did not go through. */
  kept?: object;
}

/** How she came to what she has typed. */
export interface Typing {
  whose: Whose;
  /** The record that she has opened, as a list told it, and when that was. */
  listed?: Partial<Marks>;
  openedAt: number;
  editor?: FormValues;
  /** The row that the phone held of the record until now. */
  before?: RecordRow;
  /** The save needs the network, and keeps nothing without it. */
  isAtOnce: boolean;
}

interface Typed {
  /** Her request. */
  request: AnyRecord;
  /** The record on which it stands, as she has opened it; nothing for a new one. */
  opened?: AnyRecord;
  /** What she has opened was newer than the phone's copy. */
  isOldCopy: boolean;
  /** The request that her form would have made as it began. */
  began?: AnyRecord;
}

/** What the server has planned is filled in, not corrected: nothing has to show it as it was. */
export const isPlan = (kind: RecordKind, listed: Partial<Marks>): boolean =>
  kind.isFilledIn?.(listed) === false;

/** The values with which a form began have passed no check: a list that they lack must not keep her from saving. */
function tryTo<Value>(make: () => Value): Value | undefined {
  try {
    return make();
  } catch {
    return undefined;
  }
}

/** What her form makes of the record. */
interface Made extends Omit<Copies, 'newest'> {
  /** The record that she has opened, with what the phone knows of it besides. */
  known: AnyRecord;
  /** What she has seen of it, with what was blank in her form: the list may have left that out. */
  seen: AnyRecord;
  /** The request that her form would have made as it began. */
  began?: AnyRecord;
}

function madeByForm(
  kind: RecordKind,
  fields: object,
  { listed, editor: { begun, stood, kept } = {}, before, isAtOnce, whose }: Typing,
): Made {
  const seen = withoutMarks<AnyRecord>(listed ?? {});
  const hasWaited = listed?.sync_status === 0;
  const isOfPlan = !!listed && isPlan(kind, listed);
  const requestFrom = (record: object) =>
    requestOf(
      kind,
      withGivenNumbers(withoutMarks<AnyRecord>({ ...record }), before?.json),
      whose,
    ) as AnyRecord;
  const requestAt = (values?: object) => values && tryTo(() => requestFrom({ ...seen, ...values }));

  const began = requestAt(begun);
  const whole = requestFrom({ ...seen, ...fields });
  const known = asOpened(kind, { seen, began: began ?? whole, hasWaited }, before);
  // What an older draft stands on, or what this form has kept last, is a request, and no list.
  const earlier = requestAt(kept ?? stood);
  const start = kept ? earlier : began;
  const opened: AnyRecord = {
    ...known,
    ...earlier,
    ...((earlier || hasWaited) && { [SENT]: true }),
    // In what the server has planned, all is hers, as the day and the number of a meeting.
    ...(start && !isOfPlan && { [BEGAN]: earlier ?? start }),
  };
  const isOverCopy = before?.sync_status === 1 && !!listed;
  // A save that needs the network sends what its form holds, and no more.
  const hers = isAtOnce ? requestFrom(fields) : isOverCopy ? requestFrom({ ...known, ...fields }) : whole;
  const blank = Object.entries(start ?? {}).filter(([, value]) => isNothing(value));
  return { opened, hers, known, seen: { ...Object.fromEntries(blank), ...seen }, began };
}

/** Makes her request of the `fields` that she has typed, and tells on what it stands. */
export function requestTyped(kind: RecordKind, fields: object, typing: Typing): Typed {
  const { listed, openedAt, editor, before, isAtOnce } = typing;
  const { known, seen, began, ...copies } = madeByForm(kind, fields, typing);
  if (!before) {
    const isEdit = !!listed && !isPlan(kind, listed);
    return { request: copies.hers, opened: isEdit ? copies.opened : undefined, isOldCopy: false, began };
  }
  // It waits already: what she has typed goes over that.
  if (before.sync_status !== 1) {
    const laid =
      listed?.sync_status === 0
        ? overWaiting(kind, copies, readRecord(before.json), readRecord(before.madeFrom))
        : overUnseen(kind, copies, before, known, openedAt);
    return { ...laid, isOldCopy: false, began };
  }

  // Another form of hers may have sent the record meanwhile. Both are hers: what she has entered last stands.
  // It goes by the key that she has opened: two rows of this phone may be one record by now, as the days of a report.
  const last = sentSince(kind, listed?.rowKey ?? before.rowKey, openedAt);
  const sent = listed && !isAtOnce && !editor?.kept ? readRecord(last ?? null) : undefined;
  const overSent = sent && overWaiting(kind, copies, sent, { ...sent, [SENT]: true });
  // What belongs together, and she has sent otherwise, is not replaced unread.
  const laid =
    overSent && !overSent.isOfBoth
      ? overSent
      : { request: copies.hers, opened: listed ? copies.opened : undefined };
  const copy = readRecord(before.json) ?? {};
  const isOldCopy =
    !!laid.opened &&
    // What she has sent since is in the copy.
    !last &&
    !saysTheSame(kind, seen, copyWithBlanks(kind, before) ?? copy) &&
    !isCopyNewer(kind, before, copy, openedAt);
  return { ...laid, isOldCopy, began };
}

/**
 * The record as her form was opened with it, on which her edit stands. What that lacked, under any key, is as the phone
 * has it, but for a decision: one that came since, she has not read. Nor is it where her form began with a value of its
 * own: that is what she has seen.
 */
function asOpened(
  kind: RecordKind,
  { seen, began, hasWaited }: { seen: AnyRecord; began: AnyRecord; hasWaited: boolean },
  before?: RecordRow,
): AnyRecord {
  const known = (before && recordIn(before)) ?? {};
  if (Object.keys(seen).length === 0) return known;
  const told = Object.keys({ ...echoOf(kind, seen), ...began });
  // Of a record that waited then, she has seen all that there was. What waits since, she has not seen in this one.
  const others = hasWaited || before?.sync_status === 0 ? {} : without(withoutDecision(known), told);
  // What had no number yet may have been numbered since: else it would be there twice.
  return withGivenNumbers({ ...others, ...seen }, before?.json);
}

/** The kind, for a request that is laid over another one on this phone: there all rows may be new. */
const ofPhone = (kind: RecordKind): RecordKind => ({ ...kind, fixed: undefined, keepsRows: undefined });

/**
 * Her request over what waits on this phone, which stands on what she had `opened` then. What this form has filled in
 * by itself, or only shows as somebody else has it by now, is no answer.
 */
function overWaiting(
  kind: RecordKind,
  { opened, hers }: Omit<Copies, 'newest'>,
  waits: AnyRecord = {},
  stood?: AnyRecord,
): { request: AnyRecord; opened?: AnyRecord; isOfBoth: boolean } {
  const { body, changed, both } = laidOver(ofPhone(kind), {
    opened,
    hers,
    newest: { ...waits, [SENT]: true },
  });
  const isLeft = (name: string) =>
    !changed.includes(name) &&
    (name in waits ? !isGroup(body[name]) && isAlike(body[name], waits[name]) : !!stood && name in opened);
  const request = { ...waits, ...without(body, Object.keys(body).filter(isLeft)) };
  return { request, opened: stood, isOfBoth: both.length > 0 };
}

/**
 * The same where a correction of hers waits, but she has opened the server's record, `seen`, from a list to decide on:
 * what she had left alone in the one that waits is by now as she has just seen it.
 */
function overUnseen(
  kind: RecordKind,
  copies: Omit<Copies, 'newest'>,
  { json, madeFrom, createdAt }: RecordRow,
  seen: AnyRecord,
  openedAt: number,
): { request: AnyRecord; opened?: AnyRecord } {
  const [kept, stood] = [readRecord(json) ?? {}, readRecord(madeFrom)];
  if (!stood) return overWaiting(kind, copies, kept);
  const newest = { ...asRequest(kind, seen), [SENT]: true };
  const isSeenSince = openedAt > createdAt.getTime() && hasBeen(openedAt);
  const waits = isSeenSince ? laidOver(ofPhone(kind), { opened: stood, hers: kept, newest }).body : kept;
  const { request } = overWaiting(kind, copies, waits, stood);
  // Fields that she has changed in this form are compared with the server's record as she saw it, all others with the
  // record under the correction that waits.
  const alone = { ...ofPhone(kind), together: undefined };
  const sent = { ...copies.hers, [SENT]: true };
  const onBoth = (shown: AnyRecord, before: AnyRecord) =>
    laidOver(alone, { opened: sent, hers: asRequest(kind, shown), newest: before }).body;
  const [began, beganNow] = [stood, copies.opened].map((one) => one[BEGAN] as AnyRecord | undefined);
  return {
    request,
    opened: {
      ...stood,
      ...onBoth(seen, stood),
      ...(began && { [BEGAN]: onBoth({ ...seen, ...beganNow, [SENT]: true }, began) }),
      [SENT]: true,
    },
  };
}
