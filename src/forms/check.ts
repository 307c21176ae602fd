import { withoutInvisible } from '@/base/values';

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

/** What is wrong with one field, by the first of its rules that fails. */
export function messageOf(field: AnyValueField, at: AnySituation): string | undefined {
  const value = at.values[field.name];
  if (isEmpty(value)) return resolve(field.required, at);
  for (const rule of field.rules ?? ownRules[field.kind] ?? []) {
    const message = rule(value, at);
    if (message) return message;
  }
  return undefined;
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

/** What stays in a list of rows that were taken out: those that the server knows, with a mark for it. */
export const marked = <Row extends object>(rows: readonly Row[], removedKey: string | undefined): Row[] =>
  removedKey === undefined
    ? []
    : rows.filter((row) => 'id' in row && row.id).map((row) => ({ ...row, [removedKey]: true }));

/** The messages of all fields that are shown, in the order of the screen; those of a row under "members.0.name". */
function messagesOf(fields: readonly AnyField[], at: AnySituation, path = ''): Record<string, string> {
  const messages: Record<string, string> = {};
  for (const field of fields) {
    if (!('name' in field) || !isShown(field, at)) continue;
    const message = messageOf(field, at);
    if (message) messages[path + field.name] = message;
    if (field.kind !== 'rows') continue;
    rowsOf(field, at).forEach((row, index) => {
      if (isRemoved(field, row)) return;
      const rowPath = `${path}${field.name}.${index}.`;
      Object.assign(messages, messagesOf(field.fields, { ...at, values: row, index }, rowPath));
    });
  }
  return messages;
}

/** The values with everything worked out that nobody types. */
function settled(fields: readonly AnyField[], about: Surroundings, typed: AnyValues): AnyValues {
  const values = { ...typed };
  const at = { ...about, values, index: -1 };
  for (const field of fields) {
    if (!('name' in field) || !isShown(field, at)) continue;
    const value = values[field.name];
    if (field.kind === 'name' && typeof value === 'string') values[field.name] = withoutInvisible(value);
    if (field.kind === 'shown' && field.value) values[field.name] = field.value(at);
    if (field.kind === 'rows') values[field.name] = rowsOf(field, at);
  }
  return values;
}

export interface Verdict {
  values: AnyValues;
  messages: Record<string, string>;
  /** The first check of the whole form that complains. */
  complaint?: Complaint;
}

/** Runs everything that is checked before a save. */
export function checkForm(form: AnyForm, about: Surroundings, typed: AnyValues): Verdict {
  const values = settled(form.fields, about, typed);
  const at = { ...about, values, index: -1 };
  const messages = messagesOf(form.fields, at);
  const isHidden = (name: string) => {
    const named = form.fields.filter((field) => 'name' in field && field.name === name);
    return named.length > 0 && !named.some((field) => isShown(field, at));
  };
  for (const check of form.checks ?? []) {
    const complaint = check({ ...at, messages, isHidden });
    if (complaint) return { values, messages, complaint };
  }
  return { values, messages };
}

/** The same for a form of a known type: what a feature's own tests call. */
export const check = <Values extends object, Given>(
  form: FormDeclaration<Values, Given>,
  about: Surroundings<Given>,
  values: Values,
): Verdict => checkForm(form as unknown as AnyForm, about, values as unknown as AnyValues);

const complaint =
  (how: Complaint['how']) =>
  (texts: string | readonly string[], field?: string): Complaint => ({
    how,
    texts: typeof texts === 'string' ? [texts] : texts,
    field,
  });

export const alert = complaint('alert');
export const toast = complaint('toast');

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
