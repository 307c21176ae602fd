// Whether the server has what was sent. No list hands a record back as it was: some values it names otherwise, some it
// does not tell at all.
import { without } from '@/base/values';

import { isAlike, isGroup, isNameOfId, isNumberedThere } from './alike';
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
type Says = 'hers' | 'other' | undefined;

/** A listed record under the keys of its request. */
export const echoOf = (kind: RecordKind, listed: AnyRecord): AnyRecord => ({
  ...listed,
  ...kind.echo?.(listed),
});

/**
 * Whether a listed value holds what was sent, as far as it tells. It may hold more, as a disease its earlier follow-ups.
 */
export function holds(listed: unknown, sent: unknown): boolean {
  if (Array.isArray(sent) && Array.isArray(listed)) {
    const left = [...listed];
    return sent.every((entry) => {
      const place = left.findIndex((one) => holds(one, entry));
      if (place >= 0) left.splice(place, 1);
      return place >= 0;
    });
  }
  if (!isGroup(sent) || !isGroup(listed)) return isAlike(sent, listed);
  return Object.entries(sent).every(
    ([name, value]) =>
      isNumberedThere(name, value) ||
      isNameOfId(name, sent) ||
      !(name in listed) ||
      holds(listed[name], value),
  );
}

const hersIf = (isHers: boolean): Says => (isHers ? 'hers' : 'other');

/** What a listed record says to a value of a request for a new one. `now` is its `echoOf`. */
export function saysOf(kind: RecordKind, name: string, { body, outgoing }: Request, now: AnyRecord): Says {
  if (!(name in now)) return undefined;
  // What a form works out in a row may be another once the record is opened again: it tells nothing.
  const bare = (row: unknown) => (isGroup(row) ? without(row, kind.workedOut ?? []) : row);
  const said = [outgoing, body].flatMap((one): Says[] => {
    if (!one || !(name in one)) return [];
    const isAsLong =
      !Array.isArray(one[name]) || !Array.isArray(now[name]) || one[name].length === now[name].length;
    const sent = Array.isArray(one[name]) ? one[name].map(bare) : one[name];
    return [hersIf(isAsLong && holds(now[name], sent))];
  });
  if (said.includes('hers')) return 'hers';
  if (isNameOfId(name, body)) return undefined;
  // What did not leave the phone says nothing of the request.
  return outgoing && !(name in outgoing) ? undefined : said[0];
}
