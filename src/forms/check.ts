import { canBeTakenOut, type FileValue } from '@/base/fileTypes';
import { withoutInvisible } from '@/base/values';

import { boundsMessage } from './bounds';
import type {
  Check,
  Complaint,
  Field,
  FormDeclaration,
  RowsField,
  Rule,
  Situation,
  ValueField,
  When,
} from './declaration';
import { flatFields, isOnPage, pagesOf, type AnyPage } from './layout';
import { aadhaarNumber, letters, mobileNumber } from './rules';

/** A form's values where their type does not matter. */
export type AnyValues = Record<string, unknown>;
export type AnyField = Field<AnyValues, unknown>;
export type AnyValueField = ValueField<AnyValues, unknown>;
export type AnySituation = Situation<AnyValues, unknown>;
export type AnyForm = FormDeclaration<AnyValues, unknown>;

/** What stays the same while the user fills the form. */
export type Surroundings<Given = unknown> = Pick<
  Situation<AnyValues, Given>,
  'mode' | 'role' | 'urban' | 'given'
>;

export const resolve = <Result>(when: When<Result, AnyValues, unknown>, at: AnySituation): Result =>
  typeof when === 'function' ? (when as (at: AnySituation) => Result)(at) : when;

export const isEmpty = (value: unknown): boolean =>
  value === undefined ||
  value === null ||
  (typeof value === 'string' && value.trim() === '') ||
  (Array.isArray(value) && value.length === 0);

export const isShown = (field: AnyField, at: AnySituation): boolean => field.show?.(at) ?? true;

export const isLocked = (field: AnyValueField, at: AnySituation): boolean =>
  at.mode === 'view' || at.mode === 'approve' || (field.lock?.(at) ?? false);

/** The default rules of each kind of field, used where the field declares none. */
const ownRules: { [Kind in AnyValueField['kind']]?: readonly Rule<AnyValues, unknown>[] } = {
  name: [letters()],
  mobile: [mobileNumber()],
  aadhaar: [aadhaarNumber],
};

/**
 * What is wrong with one field, by the first of its rules that fails, or by its bounds. `before` is the stored record.
 */
export function problemWith(
  field: AnyValueField,
  at: AnySituation,
  before?: AnySituation,
): string | undefined {
  const value = at.values[field.name];
  if (isEmpty(value)) return resolve(field.required, at);
  for (const rule of field.rules ?? ownRules[field.kind] ?? []) {
    const message = rule(value, at);
    if (message) return message;
  }
  // A locked value may lie outside its bounds: she could not put it right.
  return isLocked(field, at) ? undefined : boundsMessage(field, at, before);
}

type AnyRows = RowsField<AnyValues, unknown> & { name: string };

/** The rows that stand on the screen, those that were taken out included. */
export function rowsOf(field: AnyRows, at: AnySituation): readonly AnyValues[] {
  const rows = (at.values[field.name] ?? []) as readonly AnyValues[];
  const count = field.count?.(at);
  if (count === undefined) return rows;
  return Array.from({ length: count }, (_, place) => rows[place] ?? (field.newRow?.() as AnyValues) ?? {});
}

export const isRemoved = ({ removedKey }: { removedKey?: string }, row: AnyValues): boolean =>
  removedKey !== undefined && row[removedKey] === true;

/** Taken-out rows as they stay in their list: those that the server knows, with a mark for it. */
export const marked = <Row extends object>(rows: readonly Row[], removedKey: string | undefined): Row[] =>
  removedKey === undefined
    ? []
    : rows.filter((row) => 'id' in row && row.id).map((row) => ({ ...row, [removedKey]: true }));

/** The messages of all fields that are shown, in the order of the screen; those of a row under "members.0.name". */
function messagesOf(fields: readonly AnyField[], at: AnySituation, before?: AnySituation, path = '') {
  const messages: Record<string, string> = {};
  for (const field of flatFields(fields)) {
    if (!('name' in field) || !isShown(field, at)) continue;
    const message = problemWith(field, at, before);
    if (message) messages[path + field.name] = message;
    if (field.kind !== 'rows') continue;
    rowsOf(field, at).forEach((row, index) => {
      if (isRemoved(field, row)) return;
      const stored = (before?.values[field.name] as readonly AnyValues[] | null | undefined)?.[index];
      const then = before && stored && inRow(before, stored, index);
      const rowPath = `${path}${field.name}.${index}.`;
      Object.assign(messages, messagesOf(field.fields, inRow(at, row, index), then, rowPath));
    });
  }
  return messages;
}

function inRow(at: AnySituation, values: AnyValues, index: number): AnySituation {
  return { ...at, values, index, record: at.record ?? at.values };
}

/** The values with everything worked out that nobody types, in rows too. */
function settled(fields: readonly AnyField[], typed: AnySituation): AnyValues {
  const values = { ...typed.values };
  const at = { ...typed, values };
  for (const field of flatFields(fields)) {
    if (!('name' in field) || !isShown(field, at)) continue;
    const value = values[field.name];
    if (field.kind === 'name' && typeof value === 'string') values[field.name] = withoutInvisible(value);
    if (field.kind === 'shown' && field.value) values[field.name] = field.value(at);
    if (field.kind !== 'rows') continue;
    values[field.name] = rowsOf(field, at).map((row, index) =>
      isRemoved(field, row) ? row : settled(field.fields, inRow(at, row, index)),
    );
  }
  return values;
}

/** A file whose field has gone from the screen is not sent: she can neither see it nor take it out. */
export function withoutHiddenFiles(fields: readonly AnyField[], at: AnySituation): AnyValues {
  const values = { ...at.values };
  const files = flatFields(fields).flatMap((one) =>
    one.kind === 'photo' || one.kind === 'file' ? [one] : [],
  );
  for (const { name } of files) {
    const file = values[name] as FileValue | null | undefined;
    const isSeen = files.some((one) => one.name === name && isShown(one, at));
    if (canBeTakenOut(file) && !isSeen) values[name] = null;
  }
  return values;
}

interface Verdict {
  values: AnyValues;
  messages: Record<string, string>;
  /** The first check of the whole form that complains. */
  complaint?: Complaint;
  /** What she is asked before the save, where there is something. */
  questions?: readonly Complaint[];
}

/**
 * Runs everything that is checked before a save, before she leaves one `step`, or what concerns her `changes` alone.
 */
export function checkForm(
  form: AnyForm,
  about: Surroundings,
  typed: AnyValues,
  stored?: AnyValues,
  part?: AnyPage | 'changes',
): Verdict {
  const step = part === 'changes' ? undefined : part;
  const workedOut = settled(form.fields, { ...about, values: typed, index: -1 });
  const values = withoutHiddenFiles(form.fields, { ...about, values: workedOut, index: -1 });
  const at = { ...about, values, index: -1 };
  const all = messagesOf(form.fields, at, stored && { ...at, values: stored });
  const { pages } = pagesOf(form.fields);
  const isChanged = (path: string) => {
    const [name = ''] = path.split('.', 1);
    return JSON.stringify(typed[name]) !== JSON.stringify(stored?.[name]);
  };
  const isDue = (path: string) =>
    part === 'changes'
      ? isChanged(path)
      : !step || isOnPage(step, path) || !pages.some((page) => isOnPage(page, path));
  const messages = Object.fromEntries(Object.entries(all).filter(([path]) => isDue(path)));
  const fields = flatFields(form.fields);
  const isHidden = (name: string) => {
    const named = fields.filter((field) => 'name' in field && field.name === name);
    return named.length > 0 && !named.some((field) => isShown(field, at));
  };
  const checks = (step ? [step] : [...pages.filter((page) => isShown(page, at)), form]).flatMap(
    (owner) => owner.checks ?? [],
  );
  const questions: Complaint[] = [];
  for (const check of checks) {
    const complaint = check({ ...at, messages, isHidden });
    if (!complaint || (part === 'changes' && complaint.field && !isChanged(complaint.field))) continue;
    if (complaint.how !== 'ask') return { values, messages, complaint };
    questions.push(complaint);
  }
  return { values, messages, ...(questions.length > 0 && { questions }) };
}

/** Does what `checkForm` does, for a feature's own tests. `stored` is the record that was opened. */
export const check = <Values extends object, Given>(
  form: FormDeclaration<Values, Given>,
  about: Surroundings<Given>,
  values: Values,
  stored?: Values,
): Verdict =>
  checkForm(
    form as unknown as AnyForm,
    about,
    values as unknown as AnyValues,
    stored as AnyValues | undefined,
  );

const complaint =
  (how: Complaint['how']) =>
  (texts: string | readonly string[], field?: string): Complaint => ({
    how,
    texts: typeof texts === 'string' ? [texts] : texts,
    field,
  });

export const alert = complaint('alert');
export const toast = complaint('toast');

/** Asks, once nothing else is wrong, and saves when she agrees. Several questions follow one another. */
export const askFirst = (question: string, agree?: string): Complaint => ({
  how: 'ask',
  texts: [question],
  agree,
});

type Name<Values> = NoInfer<keyof Values & string>;

const when =
  (say: typeof alert) =>
  <Values, Given>(
    name: Name<Values>,
    isWrong: (at: Situation<Values, Given>) => unknown,
    texts: string | readonly string[],
  ): Check<Values, Given> =>
  (at) =>
    !at.isHidden(name) && !!isWrong(at) && say(texts, name);

/** Complains where a condition holds, and brings the named field into view. A hidden field passes. */
export const alertIf = when(alert);
export const toastIf = when(toast);

const whenEmpty =
  (complain: typeof alertIf) =>
  <Values, Given>(name: Name<Values>, texts: string | readonly string[]) =>
    complain<Values, Given>(name, ({ values }) => isEmpty(values[name]) || values[name] === 0, texts);

/** Complains of a field without a value. 0 is none: the server writes it for an id or a number that is missing. */
export const alertIfEmpty = whenEmpty(alertIf);
export const toastIfEmpty = whenEmpty(toastIf);

/** Says the message that stands under the first of these fields that has one. */
export const alertIfWrong =
  <Values, Given>(...names: Name<Values>[]): Check<Values, Given> =>
  ({ messages }) => {
    const wrong = names.find((name) => messages[name]);
    return wrong && alert(messages[wrong]!, wrong);
  };

/** Reports the message of the first invalid field on the screen: for a form without an order of its own. */
export const firstWrong: Check<unknown, unknown> = ({ messages }) => {
  const [wrong] = Object.entries<string | undefined>(messages);
  return wrong?.[1] && alert(wrong[1], wrong[0]);
};
