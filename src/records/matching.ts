// Whether a listed record is one that went out without an answer. Taken for another, a record is lost; not recognised,
// it is there twice. `matching.test.ts` has the cases as a table.
import { isMoment } from '@/base/sameDates';
import { isAadhaarNumber } from '@/server/aadhaar';

import { isAlike, isNothing } from './alike';
import { echoOf, saysOf, type Request } from './compare';
import { identityOf, type AnyRecord, type RecordKind } from './kinds';
import { readRecord } from './rows';

/** A new record of which a request went out, and whose number the phone does not know. */
export interface LostRecord extends Request {
  /** The row's text at the time of the request. */
  json?: string;
  /** The highest number that the phone knew then, if any: the server gives a new record a higher one. */
  highest?: number;
  /** The numbers of listed records that could be this one, from an earlier list. */
  doubt?: readonly number[];
  /** When its last request went out; absent once the server is known to have ended it. */
  sentAt?: number;
  /** The server is known to have it: it said "OK" without telling the number, or she has found it there. */
  isThere: boolean;
}

/** A list that has come, and what the phone knew before. */
export interface Listing {
  records: readonly AnyRecord[];
  requestedAt: number;
  now: number;
  /** The numbers under which the phone holds records of this worker. */
  held: ReadonlySet<number>;
  /** The numbers of all records that were made on this phone. */
  owned: ReadonlySet<number>;
}

/** What a list tells of a lost record: the one that it is, or the numbers of those that it could be. */
interface Told {
  match?: AnyRecord;
  doubt: readonly number[];
}

/** Fields that the server sets itself, whatever it was sent, or that only tell who has saved a record last. */
export const noAnswers: readonly string[] = [
  ...['id', 'regNo', 'caseNo', 'visitNo', 'meetingNo', 'hashCode', 'createdOn', 'modifiedOn'],
  ...['statusId', 'approvedLevelId', 'rejectReason', 'korvelId'],
  ...['createdBy', 'isWorkForOther', 'workForUserCode', 'workingReasonOnbehalfOthers'],
];

/** So many answers may have been corrected since a record was sent: of a household, which has many, some more. */
const mayDiffer = (wrong: number, told: number): boolean =>
  wrong <= Math.max(2, told / 8) && told > 3 * wrong;

/**
 * How a listed record agrees with a request: it is the `same` in all that was sent, only in what `names` a record, or
 * `near` enough to be the one that was sent, corrected since. One that belongs `together` with it, as another visit to
 * the same woman, and agrees in most, could be it, too, but nothing shows that.
 */
type Likeness = 'same' | 'names' | 'near' | 'together';

/** Whether a listed record has none of the things that were sent, as the vaccines of a child. */
function isAboutOthers({ parts }: RecordKind, sent: AnyRecord, listed: AnyRecord): boolean {
  const [own, its] = [parts?.(sent) ?? [], parts?.(listed) ?? []];
  return own.length > 0 && its.length > 0 && !own.some((one) => its.some((other) => isAlike(one, other)));
}

/** Each save may make another cipher of the same number. */
const isCipher = (name: string, value: unknown): boolean => /aadha?ar/i.test(name) && !isAadhaarNumber(value);

const beginsAlike = (...names: unknown[]): boolean => {
  const [one, other] = names.map((name) => /^\p{L}[\p{L}\p{M}]/u.exec(String(name))?.[0].toLowerCase());
  return !!one && one === other;
};

/**
 * Whether both have the same whole Aadhaar number: hers as she has typed it, before it went out as a cipher. One that
 * comes with another answer, as a newborn's with its mother, is that of several.
 */
function isSamePerson(
  { aadhaar = [], together = [] }: RecordKind,
  { json }: LostRecord,
  { aadharNo }: AnyRecord,
): boolean {
  const typed = readRecord(json ?? null) ?? {};
  const isOwn = (name: string) => !together.some((names) => names.includes(name));
  return isAadhaarNumber(aadharNo) && aadhaar.some((name) => isOwn(name) && isAlike(typed[name], aadharNo));
}

/** The names of the answers that went out, but for what the server sets itself. */
const answersSent = ({ body, outgoing }: LostRecord): string[] =>
  Object.entries(outgoing ?? body).flatMap(([name, value]) => {
    const isAnswer = !isNothing(value) || value === false;
    return isAnswer && !noAnswers.includes(name) && !isCipher(name, value) ? name : [];
  });

/** `sent` is what `answersSent` gives: hundreds of records are compared with each request. */
function likeness(
  kind: RecordKind,
  request: LostRecord,
  record: AnyRecord,
  sent: readonly string[],
): Likeness | undefined {
  const { body } = request;
  const listed = echoOf(kind, record);
  if (!isAlike(kind.sortOf?.(body), kind.sortOf?.(listed))) return undefined;
  const links = (kind.needs ?? []).map(({ link }) => link).filter((link) => !isNothing(body[link]));
  const owners = links.flatMap((link) => saysOf(kind, link, request, listed) ?? []);
  const identity = identityOf(kind, body).filter((name) => !isNothing(body[name]));
  const names = identity.filter((name) => !links.includes(name));
  const isNamed = names.some((name) => /\p{L}{2}/u.test(String(body[name])));
  if (owners.includes('other')) {
    // The list of one household has none of the others' members, though many share a name or a birthday.
    if (kind.each) return undefined;
    // A visit is never given to another woman. But a child can have been, and may be called after its new mother since.
    const same = names.filter((name) => saysOf(kind, name, request, listed) === 'hers');
    const isNear = isNamed && 2 * same.length >= names.length;
    return isNear || isSamePerson(kind, request, record) ? 'near' : undefined;
  }
  // The server may fill in a blank, but it turns no "no" into a "yes".
  const tells = (name: string) => (request.outgoing ?? body)[name] !== false || listed[name] === true;
  const said = sent.flatMap((name) => (tells(name) && saysOf(kind, name, request, listed)) || []);
  // What the server has planned may be listed before she fills it in.
  const isPlan = !!Number(body.id) && kind.isFilledIn?.(record) === false;
  const wrongNames = identity.filter((name) => saysOf(kind, name, request, listed) !== 'hers').length;
  const wrong = said.filter((one) => one === 'other').length;
  if (identity.length > 0 && wrongNames === 0) {
    if (isAboutOthers(kind, body, listed)) return kind.partsStay ? undefined : 'together';
    return wrong === 0 && !isPlan ? 'same' : 'names';
  }
  // A correction has a moment of its own.
  const isLater = !isNothing(body.entryDate) && saysOf(kind, 'entryDate', request, listed) === 'other';
  const isNear = (wrongNames === 1 && identity.length > 1) || mayDiffer(wrong - Number(isLater), said.length);
  if (isNear || isSamePerson(kind, request, record)) return 'near';
  // Of the members of a household, a list tells little more than the name, which may be spelled better by now.
  const isSpelledAnew = isNamed && names.some((name) => beginsAlike(body[name], listed[name]));
  return owners.length > 0 && (isSpelledAnew || said.length > 2 * wrong) ? 'together' : undefined;
}

/** Whether a record tells when it was saved last, and not only the day. */
export const tellsMoment = ({ entryDate }: AnyRecord): boolean => isMoment(entryDate);

/** Whether both were entered at the same moment: no second save has that, and a correction has one of its own. */
const isSameMoment = (one: AnyRecord, listed: AnyRecord): boolean =>
  [one, listed].every(tellsMoment) && isAlike(one.entryDate, listed.entryDate);

const isOnlyNear = (like: Likeness): boolean => like === 'near' || like === 'together';

interface Candidate {
  id: number;
  record: AnyRecord;
  like: Likeness;
  /** It says all that was sent, and is not only proven by its moment. */
  saysAll: boolean;
  /** Whether it is hers for certain, if no other says the same. */
  isSure: boolean;
}

/** The listed records that could be a lost one, but for those that are `taken`. */
function candidatesFor(
  kind: RecordKind,
  one: LostRecord,
  records: readonly AnyRecord[],
  held: ReadonlySet<number>,
  taken: ReadonlySet<number>,
): Candidate[] {
  const { body, highest = Infinity, doubt, isThere } = one;
  // What the server has planned, as a newborn's first visit, is filled in under the number that it has there.
  const planned = Number(body.id);
  const found: Candidate[] = [];
  const sent = answersSent(one);
  for (const record of records) {
    const id = Number(record.id);
    if (!id || (planned ? id !== planned : taken.has(id))) continue;
    const isNew = !!planned || id > highest;
    const mayBeNew = isNew || !!doubt?.includes(id);
    if (held.has(id) && !mayBeNew) continue;
    const like = likeness(kind, one, record, sent);
    if (!like || (isOnlyNear(like) && !mayBeNew) || (planned && like !== 'same')) continue;
    const isProven = !isOnlyNear(like) && ((kind.single && like === 'same') || isSameMoment(body, record));
    found.push({
      id,
      record,
      like: isProven ? 'same' : like,
      saysAll: like === 'same',
      isSure: isNew || isProven,
    });
    // After an upload hundreds of records may be looked for, and as a rule each is the next in the list.
    if (like === 'same' && isThere) break;
  }
  return found;
}

/** In how many answers a listed record agrees with a request. The same Aadhaar number tells more than all others. */
function agreement(kind: RecordKind, one: LostRecord, record: AnyRecord): number {
  const listed = echoOf(kind, record);
  const isHers = (name: string) => !isNothing(one.body[name]) && saysOf(kind, name, one, listed) === 'hers';
  return Object.keys(one.body).filter(isHers).length + (isSamePerson(kind, one, record) ? 1000 : 0);
}

/** The one among them that it is for certain. What the server is known to have is the one that comes nearest. */
function matchAmong(
  kind: RecordKind,
  found: readonly Candidate[],
  one: LostRecord,
  { records, requestedAt, now }: Listing,
  taken: ReadonlySet<number>,
) {
  const { isThere, sentAt = 0, doubt } = one;
  const proven = found.filter(({ like }) => like === 'same');
  // The server enters twins at one moment, and many newborns share a name: hers is the one that says all.
  const saying = proven.filter(({ saysAll }) => saysAll);
  // Where somebody has corrected that one since, it has another moment, and only its twin has hers.
  const isOfTwins = saying.length === 0 && found.some(({ like, isSure }) => like === 'names' && isSure);
  const same = saying.length > 0 ? saying : isOfTwins ? [] : proven;
  if (!isThere) return same.length === 1 && same[0]?.isSure ? same[0] : undefined;
  // A list that is older than the request need not hold its record: what only resembles it is another's.
  const isTooEarly = sentAt > requestedAt && sentAt <= now;
  // She was asked about those in doubt, and has found it.
  const alike = isTooEarly ? [] : found.filter(({ like, id }) => like !== 'together' || doubt?.includes(id));
  const byAgreement = (some: readonly Candidate[]) =>
    some
      .map((each) => ({ each, score: agreement(kind, one, each.record) }))
      .sort((here, there) => there.score - here.score);
  const [namesake] = byAgreement(alike.filter(({ like }) => !isOnlyNear(like)));
  const sure = same[0] ?? namesake?.each;
  if (sure || alike.length === 0) return sure;
  // Taken for another's, a child would be visited in her name: it has to come nearer than any other new record.
  const isNew = ({ id }: AnyRecord) =>
    Number(id) > (one.highest ?? Infinity) || !!doubt?.includes(Number(id));
  const nearest = byAgreement(alike)[0]!;
  const others = records.filter(
    (record) => record !== nearest.each.record && isNew(record) && !taken.has(Number(record.id)),
  );
  // One that the server took earlier is the likelier to be hers.
  const lead = ({ id }: AnyRecord) => (Number(id) < nearest.each.id ? 8 : 1);
  return others.every((record) => agreement(kind, one, record) + lead(record) <= nearest.score)
    ? nearest.each
    : undefined;
}

interface Looked {
  one: LostRecord;
  match?: Candidate;
  found: Candidate[];
}

/**
 * Two records that she has found in her list, as the twins of one household, and of which each may be either of the two
 * that are left there: they are shared out as they agree best.
 */
function pairAmong(
  kind: RecordKind,
  all: readonly Looked[],
  { requestedAt, now }: Listing,
  taken: ReadonlySet<number>,
): { each: Looked; match: Candidate }[] {
  const isTold = ({ sentAt = 0 }: LostRecord) => sentAt <= requestedAt || sentAt > now;
  const open = all.filter(({ one, match }) => one.isThere && !match && isTold(one));
  const left = [...new Set(open.flatMap(({ found }) => found.map(({ id }) => id)))].filter(
    (id) => !taken.has(id),
  );
  if (open.length !== 2 || left.length !== 2) return [];
  const ways = [left, [...left].reverse()].map((ids) =>
    open.flatMap((each, place) => {
      const match = each.found.find(({ id }) => id === ids[place]);
      return match ? { each, match } : [];
    }),
  );
  const [first = 0, second = 0] = ways.map((way) =>
    way.reduce((sum, { each, match }) => sum + agreement(kind, each.one, match.record), 0),
  );
  const best = first > second ? ways[0]! : ways[1]!;
  return first !== second && best.length === 2 ? best : [];
}

/** Looks for lost records in a list, and says of each what that tells. */
export function findLost(kind: RecordKind, lost: readonly LostRecord[], listing: Listing): Told[] {
  const records = [...listing.records].sort((one, other) => Number(one.id) - Number(other.id));
  // A listed record that belongs to another row of this phone is never a match.
  const taken = new Set(listing.owned);
  // Records that the server is known to have choose first, in the order in which it took them. Then those with the
  // most fields filled in: one with a blank agrees with the record of its namesake, too.
  const rank = ({ isThere, body }: LostRecord) =>
    isThere ? Number.MAX_SAFE_INTEGER : Object.values(body).filter((value) => !isNothing(value)).length;
  const all = lost.map((one): Looked => ({ one, found: [] }));
  for (const each of [...all].sort((a, b) => rank(b.one) - rank(a.one))) {
    each.found = candidatesFor(kind, each.one, records, listing.held, taken);
    each.match = matchAmong(kind, each.found, each.one, listing, taken);
    if (each.match) taken.add(each.match.id);
  }
  for (const { each, match } of pairAmong(kind, all, listing, taken)) {
    each.match = match;
    taken.add(match.id);
  }
  return all.map(({ match, found }) => ({
    match: match?.record,
    doubt: match ? [] : found.map(({ id }) => id).filter((id) => !taken.has(id)),
  }));
}
