import { storedDay, type DateInput } from '@/base/dates';
import { without, withOnly } from '@/base/values';
import { acting } from '@/records/acting';
import { isLeftAsWas, isNothing } from '@/records/alike';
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

/** The key under which a draft holds the values with which the form of a correction began. */
const BEGAN = '@began';

/** The key under which a draft tells that she had typed an Aadhaar number, which it does not hold. */
const LACKS = '@lacks';

/**
 * The key under which a draft holds what her answers had brought with them,
 * as the names of a couple that she has chosen.
 */
const BROUGHT = '@brought';
export const broughtIn = (draft: AnyValues): AnyValues => (draft[BROUGHT] ?? {}) as AnyValues;
export const lacksNumber = (draft: AnyValues): boolean => LACKS in draft;

/**
 * Whether a form begins with rows that the server has: one of a day adds to them, and is no correction of one record.
 */
export const hasKnownRows = (start: AnyValues): boolean =>
  Object.values(start).some((value) => Array.isArray(value) && value.some((row) => !!row?.id));

/** The days that a new form has as today's: gone on with tomorrow, it is still of the day on which she began it. */
const daysOfToday = (fields: readonly AnyField[], values: AnyValues): AnyValues =>
  withOnly(
    values,
    flatFields(fields).flatMap((field) =>
      field.kind === 'date' && storedDay(values[field.name] as DateInput) === storedDay(new Date())
        ? [field.name]
        : [],
    ),
  );

/** What the user has changed, as a text that may be stored; nothing when there is nothing to keep. */
export function draftText(
  fields: readonly AnyField[],
  start: AnyValues,
  values: AnyValues,
  { brought = {}, isEdit = false }: { brought?: AnyValues; isEdit?: boolean } = {},
): string | undefined {
  const secret = new Set(secretNames(fields));
  const isSecret = (key: string) => secret.has(key) || SECRET_NAME.test(key);
  const withoutSecrets = (key: string, value: unknown) => (isSecret(key) ? undefined : value);
  const changed = Object.fromEntries(
    Object.entries(values).filter(([key, value]) => JSON.stringify(value) !== JSON.stringify(start[key])),
  );
  if (Object.keys(changed).length === 0) return undefined;
  // With a network, the number has become its cipher as soon as it was typed.
  const isNumber = ([key, value]: [string, unknown]) => NUMBER_NAME.test(key) && !isNothing(value);
  const lacks = takesNumber(fields) && Object.entries(changed).some(isNumber);
  const still = Object.entries(brought).filter(([key, value]) => key in changed && value === changed[key]);
  const days = isEdit ? {} : without(daysOfToday(fields, values), Object.keys(changed));
  const text = JSON.stringify(
    {
      ...days,
      ...changed,
      ...(isEdit && { [BEGAN]: start }),
      ...(lacks && { [LACKS]: true }),
      ...(still.length > 0 && { [BROUGHT]: Object.fromEntries(still) }),
    },
    withoutSecrets,
  );
  const typed = without(JSON.parse(text) as AnyValues, [BEGAN, ...Object.keys(days)]);
  return JSON.stringify(typed) === '{}' ? undefined : text;
}

/** What she had typed. */
export const typedIn = (draft: AnyValues): AnyValues => without(draft, [BEGAN, LACKS, BROUGHT]);

/**
 * The values on which a draft stands, where the record reads otherwise by now. What she had changed, and what belongs
 * `together` with that, is as it was when she began: if somebody has changed it since, she is told at her save.
 */
export function standsOn(
  draft: AnyValues,
  start: AnyValues,
  together: RecordKind['together'] = [],
): AnyValues | undefined {
  const typed = Object.keys(typedIn(draft));
  const groups = together.map((names) => names.map((name) => name.split(/[./]/, 1)[0]!));
  const names = [...typed, ...groups.filter((group) => group.some((name) => typed.includes(name))).flat()];
  const then = Object.entries((draft[BEGAN] ?? {}) as AnyValues).filter(([name]) => names.includes(name));
  const began = { ...start, ...Object.fromEntries(then) };
  return isLeftAsWas(began, start) && isLeftAsWas(start, began) ? undefined : began;
}

/** The record that a form has opened: one straight from the server, as a report shows it, has no `sync_status`. */
export interface OpenedRow {
  rowKey: number;
  sync_status?: number | null;
}

/**
 * The key of a draft. `user` is in it, so that nobody is offered what another one typed on this phone. A correction
 * that `waits` has one of its own: the server's record, which a report shows beside it, reads otherwise.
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
