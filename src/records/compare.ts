// Whether the server has what was sent. No list hands a record back as it was: some values it names otherwise, some it
// does not tell at all.
import { isAlike, isAnsweredInOne, isNameOfId, isNothing, isNumberedThere } from './alike';
import type { AnyRecord, RecordKind } from './kinds';

/** A request that went out. */
export interface Request {
  body: AnyRecord;
  /** The body that left the phone for it, where the kind's `save` has made another of it. */
  outgoing?: AnyRecord;
  /** The server's copy over which an edit was laid, where that is not the one from which she began it. */
  over?: AnyRecord;
}

/** What a list says to a value that was sent: that it has it, or has another. It may not tell. */
export type Says = 'hers' | 'other' | undefined;

/** A listed record under the keys of its request. */
export const echoOf = (kind: RecordKind, listed: AnyRecord): AnyRecord => ({
  ...listed,
  ...kind.echo?.(listed),
});

const isGroup = (value: unknown): value is AnyRecord =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/**
 * Whether a listed value holds what was sent. It may hold more, as a disease its earlier follow-ups, and may not tell all,
 * unless `isWhole`: then what it leaves out is blank there.
 */
function holds(listed: unknown, sent: unknown, isWhole = false): boolean {
  if (Array.isArray(sent) && Array.isArray(listed)) {
    const left = [...listed];
    return sent.every((entry) => {
      const place = left.findIndex((one) => holds(one, entry, isWhole));
      if (place >= 0) left.splice(place, 1);
      return place >= 0;
    });
  }
  if (!isGroup(sent) || !isGroup(listed)) return isAlike(sent, listed);
  return Object.entries(sent).every(
    ([name, value]) =>
      isNumberedThere(name, value) ||
      isNameOfId(name, sent) ||
      (!(name in listed) && (!isWhole || isNothing(value))) ||
      holds(listed[name], value, isWhole),
  );
}

/** Whether a value is just as it was. Where that lacked a field, any answer there is a change. */
export function isAsItWas(value: unknown, then: unknown): boolean {
  if (Array.isArray(value) && Array.isArray(then)) {
    return value.length === then.length && value.every((one, place) => isAsItWas(one, then[place]));
  }
  if (!isGroup(value) || !isGroup(then)) return isAlike(value, then) && !isAnsweredInOne(value, then);
  return Object.entries(value).every(
    ([name, one]) => isNumberedThere(name, one) || isAsItWas(one, then[name]),
  );
}

/** One thing that is not as sent tells against it, and else one that is. */
export const together = (said: readonly Says[]): Says =>
  said.includes('other') ? 'other' : said.includes('hers') ? 'hers' : undefined;

const hersIf = (isHers: boolean): Says => (isHers ? 'hers' : 'other');

/** A server may write "no" as a blank: then the list does not tell which of them it has. */
const saysToValue = (sent: unknown, listed: unknown): Says =>
  isAlike(sent, listed) && isAnsweredInOne(sent, listed) ? undefined : hersIf(isAlike(sent, listed));

/** What a list says to a value that she has changed from what it was `then`. What she left alone may be another's. */
function saysToChange(sent: unknown, listed: unknown, then: unknown, key = 'id'): Says {
  if (listed === undefined) return undefined;
  // What she has changed back was there before the request, too.
  if (isAsItWas(sent, then)) return isAlike(sent, listed) ? undefined : 'other';
  if (Array.isArray(sent) && Array.isArray(listed)) {
    return saysToRows(sent, listed, Array.isArray(then) ? then : [], key);
  }
  if (!isGroup(sent) || !isGroup(listed)) return saysToValue(sent, listed);
  const before = isGroup(then) ? then : {};
  const changed = Object.entries(sent).filter(
    ([name, value]) =>
      !isNumberedThere(name, value) && !isNameOfId(name, sent) && !isAsItWas(value, before[name]),
  );
  return together(changed.map(([name, value]) => saysToChange(value, listed[name], before[name])));
}

function saysToRows(
  sent: readonly unknown[],
  listed: readonly unknown[],
  then: readonly unknown[],
  key: string,
) {
  const numberOf = (row: unknown) => (isGroup(row) && !isNothing(row[key]) ? String(row[key]) : undefined);
  // A server may number all rows anew at a save, and some requests name no numbers. What she has chosen stays.
  const reads = (row: unknown) => (isGroup(row) && key === 'id' ? { ...row, id: null } : row);
  const twinIn = (rows: readonly unknown[], row: unknown) =>
    rows.find((one) =>
      numberOf(row) && numberOf(one) ? numberOf(one) === numberOf(row) : isAlike(reads(row), one),
    );
  const kept = sent.filter((row) => !(isGroup(row) && row.isDeleted === true));
  const free = listed.filter((one) => !numberOf(one) || !twinIn(then, one));
  const said = kept.map((row): Says => {
    const before = twinIn(then, row);
    if (before && isAsItWas(row, before)) return undefined;
    const now = before && twinIn(listed, row);
    if (now) return saysToChange(row, now, before);
    const place = free.findIndex((one) => holds(one, reads(row), true));
    if (place >= 0) free.splice(place, 1);
    return hersIf(place >= 0);
  });
  // A request that only adds rows leaves the earlier ones to the server.
  const isWhole = sent.length === 0 || sent.some((row) => twinIn(then, row));
  const takenOut = isWhole ? then.filter((row) => !twinIn(kept, row)) : [];
  return together([
    ...said,
    ...takenOut.map((row) => hersIf(!twinIn(listed, row) && !listed.some((one) => isAlike(reads(row), one)))),
  ]);
}

/** What a listed record says to a value of a request. For an edit, `then` is the record from which it was begun. */
export function saysOf(
  kind: RecordKind,
  name: string,
  { body, outgoing }: Request,
  listed: AnyRecord,
  then?: AnyRecord,
): Says {
  const echo = echoOf(kind, listed);
  if (!(name in echo)) return undefined;
  const before = then && echoOf(kind, then)[name];
  const said = [outgoing, body].flatMap((one): Says[] => {
    if (!one || !(name in one)) return [];
    const [sent, now] = [one[name], echo[name]];
    if (then) return [saysToChange(sent, now, before, kind.rows?.[name])];
    const isAsLong = !Array.isArray(sent) || !Array.isArray(now) || sent.length === now.length;
    return [hersIf(isAsLong && holds(now, sent))];
  });
  if (said.includes('hers')) return 'hers';
  if (isNameOfId(name, body)) return undefined;
  // What did not leave the phone says nothing of the request.
  return outgoing && !(name in outgoing) ? undefined : said[0];
}
