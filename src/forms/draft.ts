import { acting } from '@/records/acting';
import { isAlike, isLeftAsWas, isNothing, isOpen } from '@/records/alike';
import { ApprovalLevel, stepOf } from '@/records/chain';
import { workedOutAgain } from '@/records/edits';
import { chosenByBoth, fieldsOver, rowsOver, twinIn } from '@/records/innerRows';
import type { RecordKind } from '@/records/kinds';
import { formerLinks } from '@/records/needs';
import { drafts } from '@/store/drafts';
import { keysOfRecord } from '@/store/road';

import type { AnyField, AnyValues } from './check';
import { flatFields } from './layout';

/** Numbers and words that must not lie about in the clear, under whatever name a record holds them. */
const SECRET_NAME = /aadha?ar|otp|password/i;
const NUMBER_NAME = /aadha?ar/i;

function secretNames(fields: readonly AnyField[]): string[] {
  return flatFields(fields).flatMap((field) => {
    if (!('name' in field)) return [];
    if (field.kind === 'rows') return secretNames(field.fields);
    return field.secret || field.kind === 'aadhaar' ? [field.name] : [];
  });
}

/** Whether she can type an Aadhaar number. Those that a form only shows are filled in again from her other records. */
const takesNumber = (fields: readonly AnyField[]): boolean =>
  flatFields(fields).some((field) =>
    field.kind === 'rows' ? takesNumber(field.fields) : field.kind === 'aadhaar' && !field.lock,
  );

/** What a form's draft needs of the record's kind. */
type Kind = Pick<RecordKind, 'rows' | 'follows'>;

/**
 * The key under which a draft holds, as they were when she began, the lists that she has changed, and what the form works out
 * with all from which it does so.
 */
const BEGAN = '@began';

/** The key under which a draft tells that she had typed an Aadhaar number, which it does not hold. */
const LACKS = '@lacks';

/** The key under which a draft holds what her answers had brought with them, as the names of a couple that she has chosen. */
const BROUGHT = '@brought';
export const broughtIn = (draft: AnyValues): AnyValues => (draft[BROUGHT] ?? {}) as AnyValues;
export const lacksNumber = (draft: AnyValues): boolean => LACKS in draft;

type Rows = AnyValues[];
const isList = (value: unknown): value is Rows => Array.isArray(value);

/** What the form works out by itself. What she has entered below an answer is hers, and she sees that answer. */
const workedOut = ({ follows = [] }: Kind) => follows.filter(({ called }) => !called);

/** What the user has changed, as a text that may be stored; nothing when there is nothing to keep. */
export function draftText(
  fields: readonly AnyField[],
  start: AnyValues,
  values: AnyValues,
  kind: Kind = {},
  brought: AnyValues = {},
): string | undefined {
  const secret = new Set(secretNames(fields));
  const isSecret = (key: string) => secret.has(key) || SECRET_NAME.test(key);
  const withoutSecrets = (key: string, value: unknown) => (isSecret(key) ? undefined : value);
  const changed = Object.fromEntries(
    Object.entries(values).filter(([key, value]) => JSON.stringify(value) !== JSON.stringify(start[key])),
  );
  if (Object.keys(changed).length === 0) return undefined;
  const following = new Set(workedOut(kind).flatMap(({ from, gives }) => [...from, ...gives]));
  const began = Object.entries(start).filter(
    ([key, value]) => following.has(key) || (key in changed && isList(value)),
  );
  // With a network, the number has become its cipher as soon as it was typed.
  const isNumber = ([key, value]: [string, unknown]) => NUMBER_NAME.test(key) && !isNothing(value);
  const lacks = takesNumber(fields) && Object.entries(changed).some(isNumber);
  const still = Object.entries(brought).filter(([key, value]) => key in changed && value === changed[key]);
  const text = JSON.stringify(
    {
      ...changed,
      ...(began.length > 0 && { [BEGAN]: Object.fromEntries(began) }),
      ...(lacks && { [LACKS]: true }),
      ...(still.length > 0 && { [BROUGHT]: Object.fromEntries(still) }),
    },
    withoutSecrets,
  );
  return text === '{}' ? undefined : text;
}

/** Her rows with the one that a form begins in each, as the next follow-up of an illness: no number tells that it is the same. */
function withBegunRows(rows: readonly AnyValues[], then: AnyValues[], now: AnyValues[], key: string) {
  const inForm = (own: unknown, before: unknown, newest: unknown) => {
    const all = [own, before, newest];
    const isBegun = all.every(isList) && all.every((one) => one.length === 1 && !one[0]!.id);
    if (!isBegun) return own;
    const [[row], [old], [fresh]] = all as [[AnyValues], [AnyValues], [AnyValues]];
    return [fieldsOver(row, old, fresh, [row])];
  };
  return rows.map((row) => {
    const [before, newest] = [twinIn(key, then, row), twinIn(key, now, row)];
    if (!before || !newest) return row;
    return Object.fromEntries(
      Object.entries(row).map(([name, own]) => [name, inForm(own, before[name], newest[name])]),
    );
  });
}

/**
 * What she had typed, for a form that has opened on a newer copy of the record: her rows are laid over those that the
 * server has by now, and what the form works out from both is worked out again.
 */
export function overNewer(
  { [BEGAN]: began, [LACKS]: _lacks, [BROUGHT]: _brought, ...typed }: AnyValues,
  start: AnyValues,
  kind: Kind = {},
): AnyValues {
  const before = (began ?? {}) as AnyValues;
  const valueOf = (name: string, own: unknown) => {
    const [then, now] = [before[name], start[name]];
    if (!isList(own) || !isList(then) || !isList(now) || isLeftAsWas(now, then)) return own;
    const key = kind.rows?.[name] ?? 'id';
    // Nothing numbers what she has ticked: there a row is told by all that it says.
    if (!now.some((row) => row[key])) return chosenByBoth({ own, then, now }, isAlike).chosen;
    // A form may show empty rows to fill in. They are nobody's.
    const isEmpty = (row: AnyValues) => Object.values(row).every(isNothing);
    const filled = (rows: Rows) => rows.filter((row) => !isEmpty(row));
    const [began, newest] = [filled(then), filled(now)];
    const hers = rowsOver({ key, own: filled(own), then: began, now: newest, typed: [], hasCome: false });
    // What was approved since, as a day of a plan, can no longer be changed in the form.
    const all = hers.map((row) => {
      const its = twinIn(key, newest, row);
      return its && stepOf(its) === ApprovalLevel.FullyApproved ? its : row;
    });
    const empty = own.filter(isEmpty).slice(0, Math.max(0, own.length - all.length));
    return [...withBegunRows(all, began, newest, key), ...empty];
  };
  // Somebody has given the same answer since: a blank below it is only what her form had made of it.
  const isLeftOpen = (name: string) =>
    isOpen(typed[name]) &&
    !isOpen(start[name]) &&
    (kind.follows ?? []).some(
      ({ from, gives, by }) =>
        !by &&
        gives.includes(name) &&
        from.some((one) => one in typed) &&
        from.every((one) => !(one in typed) || isAlike(typed[one], start[one])),
    );
  const own = Object.fromEntries(
    Object.entries(typed)
      .filter(([name]) => !isLeftOpen(name))
      .map(([name, value]) => [name, valueOf(name, value)]),
  );
  // A draft of an older app does not hold what these follow from.
  const follows = workedOut(kind).filter(({ from }) => from.every((name) => name in before));
  const laid = workedOutAgain({ follows }, { ...before, ...typed }, { ...start, ...own }, start);
  return Object.fromEntries(
    Object.entries(laid).filter(([name, value]) => name in own || value !== start[name]),
  );
}

/** The record that a form has opened: one straight from the server, as a report shows it, has no `sync_status`. */
export interface OpenedRow {
  rowKey: number;
  sync_status?: number | null;
}

/**
 * The key of a draft. `user` is in it, so that nobody is offered what another one typed on this phone. A correction that `waits`
 * has one of its own: the server's record, which a report shows beside it, reads otherwise.
 */
export const draftKey = (form: string, user: string, record?: number, waits = false): string =>
  `@draft/${form}/${user}/${record ?? 'new'}${waits ? '/waits' : ''}`;

/**
 * The keys under which a draft of the same form may lie: the record, or the person that it is about, may have had no
 * number yet when it was typed. `subject` ends the name of the form.
 */
export async function formerDraftKeys(
  kind: RecordKind,
  form: string,
  subject: string | undefined,
  opened: OpenedRow | undefined,
): Promise<string[]> {
  const { user, userCode } = acting();
  const own = user?.userCode ?? '';
  const records = opened?.rowKey ? await keysOfRecord(kind, opened.rowKey) : [undefined];
  const isListed = typeof opened?.sync_status === 'number';
  const parts = subject === undefined ? [] : subject.split('/');
  const subjects = [parts];
  for (const [place, part] of parts.entries()) {
    for (const need of /^\d+$/.test(part) ? (kind.needs ?? []) : []) {
      const links = await formerLinks(need, part, { worker: userCode, user: own });
      subjects.push(...links.map((link) => parts.map((one, at) => (at === place ? String(link) : one))));
    }
  }
  const names = subjects.flatMap((one) =>
    records.flatMap((key) =>
      (isListed ? [false, true] : [false]).map((waits) =>
        draftKey([form, ...one].join('/'), `${own}/${userCode}`, key, waits),
      ),
    ),
  );
  return [...new Set(names)];
}

export async function readDraft(key: string): Promise<AnyValues | undefined> {
  const text = await drafts.get(key);
  return text ? (JSON.parse(text) as AnyValues) : undefined;
}

export const writeDraft = (key: string, text: string | undefined): Promise<void> =>
  text ? drafts.set(key, text) : drafts.remove(key);
